#pragma once
// How far a long transfer is, in percent; its owner writes it, others read it on any thread.

#include <atomic>

namespace lumistra {

class Progress {
public:
    std::atomic<int> Value{0};
};

} // namespace lumistra
