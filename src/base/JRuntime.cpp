#include "base/JRuntime.h"

#include <cstdio>
#include <cstdlib>

namespace lumistra {

JRuntime& JRuntime::GetRuntime() {
    static JRuntime instance;
    return instance;
}

void JRuntime::Exit(int status) {
    std::fflush(nullptr);
    std::_Exit(status);
}

} // namespace lumistra
