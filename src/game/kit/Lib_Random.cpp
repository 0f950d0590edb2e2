/*
 * All draws come from the one generator that Generator() makes at its first call, so each moves on
 * the sequence for the others.
 */
#include "game/kit/Lib_Random.h"

#include <algorithm>
#include <numeric>

namespace lumistra::Lib {

JRandom& Generator() {
    static JRandom generator;
    return generator;
}

int GetRand(int range) {
    return Generator().NextInt(range);
}
int GetRand(int range1, int range2) {
    const auto [low, high] = std::minmax(range1, range2);
    return low == high ? low : low + GetRand(high - low + 1);
}
std::vector<int> GetRandTable(int min, int max) {
    // An empty range would give an empty list; equal ends give that one number instead. From 3 to
    // 6 the list holds 3, 4 and 5.
    if (min == max) return {min};
    std::vector<int> table(static_cast<std::size_t>(std::abs(max - min)));
    std::iota(table.begin(), table.end(), std::min(min, max));
    Generator().Shuffle(table);
    return table;
}
int RandomChoice(std::span<const int> ratio) {
    return RandomChoice(ratio, std::accumulate(ratio.begin(), ratio.end(), 0));
}
int RandomChoice(std::span<const int> ratio, int ratioTotal) {
    if (ratioTotal == 0) return -1;
    // With weights 2, 3 and 5, a drawn 4 falls to 2 and then to -1, which gives index 1.
    int drawn = Random(ratioTotal);
    for (std::size_t i = 0; i < ratio.size(); ++i)
        if ((drawn -= ratio[i]) < 0) return static_cast<int>(i);
    return -1;
}
int GetRatioValue(int value, int minRatio, int maxRatio) {
    const int scaled = value * GetRand(minRatio, maxRatio);
    if (value != 0 && std::abs(scaled) < 100) return value > 0 ? 1 : -1;
    return scaled / 100;
}

} // namespace lumistra::Lib
