#include "engine/ProcessorFaults.h"

#include "core/Errors.h"

#include <csignal>

namespace lumistra::engine {

void ProcessorFaults::BecomeExceptions() {
    struct sigaction action {};
    // The fault comes at a known instruction, and the program is compiled so that any instruction may throw: the exception
    // leaves the handler as it would leave a call. SA_NODEFER, because the handler never returns to end the signal.
    action.sa_handler = [](int) { ThrowDivisionByZero(); };
    action.sa_flags = SA_NODEFER;
    sigemptyset(&action.sa_mask);
    sigaction(SIGFPE, &action, nullptr);
}

} // namespace lumistra::engine
