#include "services/Masked.h"

#include <random>

namespace lumistra {

std::uint32_t NextMask() {
    constexpr std::uint32_t ALWAYS_SET = 0x29;
    thread_local std::uint32_t state = std::random_device()() | 1;
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return (state & 0x7FFFFFFF) | ALWAYS_SET;
}

} // namespace lumistra
