#pragma once
// What the program keeps in memory at this moment, that of the graphics driver included.

#include <malloc.h>

namespace lumistra::bench {

inline double MegabytesInUse() {
    constexpr double MEGABYTE = 1024 * 1024;
    const struct mallinfo2 heap = ::mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd) / MEGABYTE;
}

} // namespace lumistra::bench
