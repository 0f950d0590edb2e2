// How well the staff of a shop work together: the longer they do, the better.

#include "world/RuleMath.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int FROM_OTHER_SHOP = GuestData::TEAMWORK_MULTIVALUE; // percent that a newcomer leaves of the others' team work

int FilledSlots(const Map& map) {
    return static_cast<int>(std::ranges::count_if(map.clerkDatas_, [](const Weak<GuestData>& clerk) { return bool(clerk); }));
}

// Whether the staff member has worked with the others of this shop.
bool BelongsHere(const Map& map, const GuestData& clerk) {
    return clerk.teamWork_.mapIndex == map.mapIndex_;
}

} // namespace

int Map::GetTeamWorkMaxValue() const {
    constexpr int FOR_EACH = GuestData::TEAMWORKWORKMONTH_MAX;
    return std::max(FOR_EACH * FilledSlots(*this), FOR_EACH);
}

int Map::GetTeamWorkBonusParamRate() const {
    return RuleMath::RateConvert(FilledSlots(*this), 3, CLERK_SLOTS, 100, 120);
}

// The months of all, less a part for each newcomer. One with 20 months and one from another shop: 20 * 80 / 100 = 16.
int Map::GetTeamWorkValue() const {
    constexpr int KNOWN_AFTER = 3; // months
    int value = 0;
    for (const Weak<GuestData>& clerk : clerkDatas_)
        if (clerk && BelongsHere(*this, *clerk)) value += clerk->teamWork_.months;
    for (const Weak<GuestData>& clerk : clerkDatas_) {
        if (!clerk) continue;
        const int months = clerk->teamWork_.months;
        const int rate =
            BelongsHere(*this, *clerk) ? RuleMath::RateConvert(months, 0, KNOWN_AFTER, FROM_OTHER_SHOP, 100) : FROM_OTHER_SHOP;
        value = value * rate / 100;
    }
    return value;
}

// After staff have changed shops: newcomers begin at 0, and each costs the others the same part of their own months.
void Map::Update_teamWorkValue() {
    int rate = 100;
    for (const Weak<GuestData>& clerk : clerkDatas_)
        if (clerk && !BelongsHere(*this, *clerk)) rate = rate * FROM_OTHER_SHOP / 100;
    for (const Weak<GuestData>& clerk : clerkDatas_) {
        if (!clerk) continue;
        int& months = clerk->teamWork_.months;
        months = BelongsHere(*this, *clerk) ? rate * months / 100 : 0;
    }
}

void Map::Set_teamWorkValue() {
    teamWorkValue = GetTeamWorkValue();
    teamWorkMaxValue = GetTeamWorkMaxValue();
    teamWorkBonusParamRate = GetTeamWorkBonusParamRate();
}

} // namespace lumistra
