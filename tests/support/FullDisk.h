#pragma once
// While it lives, no file grows beyond the size: writing fails as on a full disk.

#include <csignal>
#include <sys/resource.h>

namespace lumistra::test {

class FullDisk {
public:
    explicit FullDisk(rlim_t size = 0) {
        ::signal(SIGXFSZ, SIG_IGN); // else it ends the program
        Limit(size);
    }
    ~FullDisk() { Limit(RLIM_INFINITY); }
    FullDisk(const FullDisk&) = delete;

private:
    static void Limit(rlim_t size) {
        const rlimit limit{size, RLIM_INFINITY};
        ::setrlimit(RLIMIT_FSIZE, &limit);
    }
};

} // namespace lumistra::test
