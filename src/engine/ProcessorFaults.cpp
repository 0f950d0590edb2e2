#include "engine/ProcessorFaults.h"

#include "core/Errors.h"

#include <csignal>

#include <ucontext.h>

namespace lumistra::engine {

namespace {

// The fault comes at a known instruction, and the program is compiled so that any instruction may throw: the exception
// leaves the handler as it would leave a call. So the handler never returns, and puts the blocked signals back itself.
void Throw(int, siginfo_t*, void* context) {
    pthread_sigmask(SIG_SETMASK, &static_cast<ucontext_t*>(context)->uc_sigmask, nullptr);
    ThrowDivisionByZero();
}

} // namespace

void ProcessorFaults::BecomeExceptions() {
    struct sigaction action {};
    action.sa_sigaction = Throw;
    action.sa_flags = SA_SIGINFO;
    sigemptyset(&action.sa_mask);
    sigaction(SIGFPE, &action, nullptr);
}

} // namespace lumistra::engine
