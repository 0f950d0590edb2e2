#include "engine/UrlOpener.h"

#include "engine/Files.h"

#include <array>
#include <cctype>
#include <string_view>

#include <spawn.h>
#include <sys/wait.h>
#include <thread>

extern char** environ;

namespace lumistra::engine {

namespace {

std::function<bool(const std::string&)>& Launcher() {
    static auto& launcher = *new std::function<bool(const std::string&)>;
    return launcher;
}

bool Launch(const std::string& argument) {
    if (Launcher()) return Launcher()(argument);
    std::string program = "xdg-open", copy = argument;
    const std::array<char*, 3> arguments{program.data(), copy.data(), nullptr};
    pid_t process = 0;
    if (::posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments.data(), environ) != 0) return false;
    std::thread([process] { ::waitpid(process, nullptr, 0); }).detach();
    return true;
}

bool HasScheme(std::string_view address, std::string_view scheme) {
    if (address.size() <= scheme.size()) return false;
    for (std::size_t i = 0; i < scheme.size(); ++i) {
        if (std::tolower(static_cast<unsigned char>(address[i])) != scheme[i]) return false;
    }
    return true;
}

bool IsClean(std::string_view address) {
    for (const char sign : address) {
        if (static_cast<unsigned char>(sign) <= ' ' || sign == 127) return false;
    }
    return true;
}

} // namespace

bool UrlOpener::Open(const std::string& address) {
    const bool isAllowed = HasScheme(address, "http://") || HasScheme(address, "https://") || HasScheme(address, "mailto:");
    return isAllowed && IsClean(address) && Launch(address);
}

bool UrlOpener::OpenFolder(const std::string& path) {
    return !path.empty() && path[0] == '/' && Files::IsFolder(path) && Launch(path);
}

void UrlOpener::SetLauncher(std::function<bool(const std::string&)> launcher) {
    Launcher() = std::move(launcher);
}

} // namespace lumistra::engine
