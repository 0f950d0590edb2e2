/*
 * Passes requests for the time, the device's model and the program's end on to the engine and to
 * the JRuntime object, keeping no state.
 */
#include "base/JSystem.h"

#include "base/JRuntime.h"
#include "engine/Clock.h"
#include "engine/Device.h"

namespace lumistra {

std::int64_t JSystem::CurrentTimeMillis() {
    return engine::Clock::WallMillis();
}

void JSystem::Exit(int status) {
    JRuntime::GetRuntime().Exit(status);
}

OptText JSystem::GetProperty(std::string_view key) {
    if (key == "Platform" || key == "microedition.platform") return std::string(engine::Device::Model());
    return std::nullopt;
}

} // namespace lumistra
