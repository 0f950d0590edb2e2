/*
 * Goes through the network interfaces of the machine and looks for an IPv4 or IPv6 address on one
 * that is up and is not the loopback.
 */
#include "engine/Network.h"

#include <memory>

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

namespace lumistra::engine {

bool HasNetworkAddress() {
    ifaddrs* first = nullptr;
    if (::getifaddrs(&first) != 0) return true; // nothing is known: let the request find out
    // Frees the list on every way out of the function.
    const std::unique_ptr<ifaddrs, decltype(&::freeifaddrs)> addresses(first, &::freeifaddrs);
    for (const ifaddrs* address = first; address; address = address->ifa_next) {
        const bool isUp = address->ifa_flags & IFF_UP, isLoopback = address->ifa_flags & IFF_LOOPBACK;
        // An interface can be listed without an address, so the pointer is tested before its
        // family is read.
        if (!address->ifa_addr || !isUp || isLoopback) continue;
        if (address->ifa_addr->sa_family == AF_INET || address->ifa_addr->sa_family == AF_INET6) return true;
    }
    return false;
}

} // namespace lumistra::engine
