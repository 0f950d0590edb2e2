/*
 * Seeds a generator made without a seed from the current time.
 */
#include "base/JRandom.h"

#include "base/JSystem.h"

namespace lumistra {

std::atomic<bool> JRandom::fix_{false};

JRandom::JRandom() : JRandom(JSystem::CurrentTimeMillis()) {}

} // namespace lumistra
