/*
 * Checks an address or folder and hands it to one replaceable launcher, which by default starts
 * xdg-open as a process of its own. The checks come first in each && chain, so a refused text
 * never reaches the launcher. With the default launcher, true means that the process was started;
 * its exit status is not looked at.
 */
#include "engine/UrlOpener.h"

#include "core/Lasting.h"
#include "engine/Files.h"

#include <algorithm>
#include <string_view>
#include <thread>

#include <spawn.h>
#include <strings.h>
#include <sys/wait.h>
#include <unistd.h>

namespace lumistra::engine {

namespace {

using Launcher = std::function<bool(const std::string&)>;

// The desktop's opener goes on without this program, and also when the terminal that started both is closed.
bool Launch(const std::string& argument) {
    std::string program = "xdg-open", copy = argument;
    char* const arguments[] = {program.data(), copy.data(), nullptr};
    posix_spawnattr_t attributes;
    ::posix_spawnattr_init(&attributes);
    ::posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    pid_t process = 0;
    const bool isStarted = ::posix_spawnp(&process, program.c_str(), nullptr, &attributes, arguments, environ) == 0;
    ::posix_spawnattr_destroy(&attributes);
    // A child that has ended stays a zombie until someone waits for it; the thread does this
    // without holding up the caller.
    if (isStarted) std::thread([process] { ::waitpid(process, nullptr, 0); }).detach();
    return isStarted;
}

Launcher& TheLauncher() {
    static Launcher& launcher = Lasting(new Launcher(&Launch));
    return launcher;
}

bool HasScheme(std::string_view address, std::string_view scheme) {
    return address.size() > scheme.size() && ::strncasecmp(address.data(), scheme.data(), scheme.size()) == 0;
}

bool IsBlankOrControl(unsigned char sign) {
    return sign <= ' ' || sign == 127;
}

} // namespace

bool UrlOpener::Open(const std::string& address) {
    const bool isAllowed = HasScheme(address, "http://") || HasScheme(address, "https://") || HasScheme(address, "mailto:");
    return isAllowed && std::ranges::none_of(address, &IsBlankOrControl) && TheLauncher()(address);
}

bool UrlOpener::OpenFolder(const std::string& path) {
    return path.starts_with('/') && Files::IsFolder(path) && TheLauncher()(path);
}

void UrlOpener::SetLauncher(Launcher launcher) {
    TheLauncher() = launcher ? std::move(launcher) : Launcher(&Launch);
}

} // namespace lumistra::engine
