#include "services/Masked.h"

#include "base/JRandom.h"

#include <random>

namespace lumistra {

std::int32_t XConfig::NextInt() {
    thread_local JRandom random(std::random_device{}());
    return random.NextInt();
}

} // namespace lumistra
