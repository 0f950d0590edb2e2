#pragma once
// A seeded source of random numbers: the same seed gives the same sequence. Not for use by several threads at once.

#include "base/JSystem.h"
#include "core/IntMath.h"

#include <atomic>
#include <cstdint>
#include <iterator>
#include <utility>

namespace lumistra {

class JRandom {
public:
    JRandom() : JRandom(JSystem::CurrentTimeMillis()) {}
    explicit JRandom(std::int64_t seed) { SetSeed(seed); }

    // Only the low 32 bits count.
    void SetSeed(std::int64_t seed) { state_ = fix_ ? 0 : static_cast<std::uint32_t>(seed); }

    // 0 to 2147483646.
    std::int32_t NextInt() {
        // The state only counts on; mixing makes a number of it in which every bit depends on all of them.
        state_ += 0x9E3779B97F4A7C15;
        std::uint64_t mixed = state_;
        mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
        mixed ^= mixed >> 31;
        return static_cast<std::int32_t>((mixed >> 32) * 2147483647 >> 32);
    }
    // 0 to |n| - 1; for 0 as without n.
    std::int32_t NextInt(std::int32_t n) { return n == 0 ? NextInt() : Mod(NextInt(), n); }
    std::int64_t NextLong() { return NextInt(); } // no more different numbers than that
    // Each element changes places with one drawn from the whole list.
    void Shuffle(auto& list) {
        const int count = static_cast<int>(std::size(list));
        for (auto& element : list) std::swap(element, list[NextInt(count)]);
    }

    // While set, every generator that is made or seeded starts from 0, so that a recorded play can be replayed.
    inline static std::atomic<bool> fix_{false};

private:
    std::uint64_t state_;
};

} // namespace lumistra
