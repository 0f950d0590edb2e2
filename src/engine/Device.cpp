/*
 * Answers questions about the machine from the system and the environment. The language is worked
 * out on first use and then lives in one shared string, to which Language hands out a reference
 * and which SetLanguage overwrites.
 */
#include "engine/Device.h"

#include "core/Lasting.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <thread>
#include <utility>

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

namespace lumistra::engine {

namespace {

// "ja_JP.UTF-8" becomes "ja-JP".
std::string EnvironmentLanguage() {
    // The first variable that is set and not empty decides. If it says "C" or "POSIX", the search
    // ends with "en-US", even if a later one names a language.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (!value || !*value) continue;
        std::string language(value);
        language.erase(std::min(language.find_first_of(".@"), language.size()));
        std::ranges::replace(language, '_', '-');
        if (language != "C" && language != "POSIX") return language;
        break;
    }
    return "en-US";
}

std::string& TheLanguage() {
    static std::string& language = Lasting(new std::string(EnvironmentLanguage()));
    return language;
}

} // namespace

int Device::ProcessorCount() {
    // The library answers 0 when it cannot tell.
    return static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
}

bool Device::HasNetworkAddress() {
    ifaddrs* first = nullptr;
    if (::getifaddrs(&first) != 0) return true; // nothing is known: let the request find out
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

const std::string& Device::Language() {
    return TheLanguage();
}
void Device::SetLanguage(std::string language) {
    TheLanguage() = std::move(language);
}

} // namespace lumistra::engine
