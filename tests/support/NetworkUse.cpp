// Stands before the system's own functions, which go on doing the work.

#include "tests/support/NetworkUse.h"

#include <atomic>

#include <dlfcn.h>
#include <netdb.h>
#include <sys/socket.h>

namespace {

// Atomic, since several threads may use the network at once.
std::atomic<int> uses = 0;

// The first parameter just lends its type, so the pointer found has the signature of the function
// that stands before it.
template <class Function>
Function* Next(Function&, const char* symbol) {
    return reinterpret_cast<Function*>(::dlsym(RTLD_NEXT, symbol));
}

} // namespace

int getaddrinfo(const char* node, const char* service, const addrinfo* hints, addrinfo** found) {
    static const auto next = Next(getaddrinfo, "getaddrinfo");
    ++uses;
    return next(node, service, hints, found);
}

int connect(int socket, const sockaddr* address, socklen_t length) {
    static const auto next = Next(connect, "connect");
    // Local sockets, such as Unix ones, don't count, but connections to this machine by IP address
    // do.
    if (address->sa_family == AF_INET || address->sa_family == AF_INET6) ++uses;
    return next(socket, address, length);
}

namespace lumistra::test {

// The count is never set back, so compare two readings.
int CountNetworkUses() {
    return uses;
}

} // namespace lumistra::test
