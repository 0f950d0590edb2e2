#pragma once
// What the program keeps in memory at this moment.

#include <fstream>

namespace lumistra::bench {

inline int MegabytesInUse() {
    constexpr long PAGES = 256; // of 4 KiB
    std::ifstream file("/proc/self/statm");
    long all = 0, resident = 0;
    file >> all >> resident;
    return static_cast<int>(resident / PAGES);
}

} // namespace lumistra::bench
