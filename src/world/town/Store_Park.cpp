// What a park asks of a company trip: how hard, how long and how dear it is.

#include "world/RuleMath.h"
#include "world/town/MapchipTown.h"
#include "world/town/Mayor.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// Only the reserve of the place counts.
constexpr TownPointWeights W_SEARCHDIFFICULT = {0, 0, 0, 0, 0, 0, 0, 0.9F};
constexpr std::array PARKSEARCHDIFFICULT_TERM = {50, 150, 250, 350, 500, 650, 800};

} // namespace

int Store::GetParkSearchDifficultEva() const {
    constexpr int HARDEST = 5000;
    return Mayor::GetParamEva(MeanTownPoint(GetMapchipTown().townPoint_, W_SEARCHDIFFICULT), HARDEST);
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
