/*
 * Works out from items and cook what a research demands, and changes nothing.
 */
#include "world/company/ResearchNeeds.h"

#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

namespace lumistra {

int ResearchNeeds::HeartsFor(std::span<const Ptr<ItemData>> items) {
    int hearts = 0;
    for (const Ptr<ItemData>& item : items) hearts += item->researchCost_;
    return hearts;
}

// With a full strength of 300, 60 left make 20 percent, which still counts as too tired.
bool ResearchNeeds::IsTooTired(const GuestData& clerk) {
    constexpr int WHOLE = 100, TIRED = 20;
    return Div(clerk.nowPhysical_ * WHOLE, clerk.GetParam(GuestData::PARAM_PHYSICAL)) <= TIRED;
}

// A full strength of 900 costs 3 + 2 = 5.
int ResearchNeeds::CoinsToRecover(const GuestData& clerk) {
    constexpr int LEAST = 2, FOR_A_COIN = 300;
    return clerk.GetParam(GuestData::PARAM_PHYSICAL) / FOR_A_COIN + LEAST;
}

} // namespace lumistra
