/*
 * Gives access to the one process object, ends the process and passes memory questions on to
 * JavaPlugin.
 */
#include "base/JRuntime.h"

#include "base/JavaPlugin.h"

#include <cstdio>
#include <cstdlib>

namespace lumistra {

JRuntime& JRuntime::GetRuntime() {
    static JRuntime instance;
    return instance;
}

void JRuntime::Exit(int status) {
    // _Exit runs no destructors or exit handlers and need not flush, so buffered output is written
    // first.
    std::fflush(nullptr);
    std::_Exit(status);
}

std::int64_t JRuntime::FreeMemory() {
    return JavaPlugin::FreeMemory();
}
std::int64_t JRuntime::TotalMemory() {
    return JavaPlugin::TotalMemory();
}

} // namespace lumistra
