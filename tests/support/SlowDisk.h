#pragma once
// As long as one lives, every wait of this process for the disk takes longer.

#include <chrono>

namespace lumistra::test {

class SlowDisk {
public:
    explicit SlowDisk(std::chrono::milliseconds wait);
    ~SlowDisk();
    SlowDisk(const SlowDisk&) = delete;
};

} // namespace lumistra::test
