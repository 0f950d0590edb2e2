// What a park asks of a company trip: how hard, how long and how dear it is.

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// Only the reserve of the place counts.
constexpr TownPointWeights W_SEARCHDIFFICULT = {0, 0, 0, 0, 0, 0, 0, 0.9F};
constexpr std::array PARKSEARCHDIFFICULT_TERM = {50, 150, 250, 350, 500, 650, 800};

} // namespace

// Rises as Mayor::GetParamEva does, but is at its top with half the points.
int Store::GetParkSearchDifficultEva() const {
    const int value = MeanTownPoint(GetMapchipTown().townPoint_, W_SEARCHDIFFICULT);
    return value < 1000 ? RuleMath::RateConvert(value, 0, 1000, 0, 700) : RuleMath::RateConvert(value, 1000, 5000, 700, 1000);
}

int Store::GetParkSearchDifficultEvaicon() const {
    return std::min(RuleMath::FirstAbove(GetParkSearchDifficultEva(), PARKSEARCHDIFFICULT_TERM),
                    static_cast<int>(PARKSEARCHDIFFICULT_TERM.size()) - 1);
}

int Store::GetParkSearchCost() const {
    const int hundredths = RuleMath::RateConvert(GetParkSearchDifficultEva(), 0, 1000, 50, 7000, false);
    return park_.stage * 3 + std::max(hundredths / 100 - 3, 0);
}

} // namespace lumistra
