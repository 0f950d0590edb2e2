#include "tests/support/SlowDisk.h"

#include <atomic>
#include <thread>

#include <sys/syscall.h>
#include <unistd.h>

namespace {
std::atomic<std::chrono::milliseconds> extraWait{std::chrono::milliseconds(0)};
}

// Takes the place of the system's own in every program that uses the class.
extern "C" int fsync(int file) {
    std::this_thread::sleep_for(extraWait.load());
    return static_cast<int>(::syscall(SYS_fsync, file));
}

namespace lumistra::test {

SlowDisk::SlowDisk(std::chrono::milliseconds wait) {
    extraWait = wait;
}
SlowDisk::~SlowDisk() {
    extraWait = std::chrono::milliseconds(0);
}

} // namespace lumistra::test
