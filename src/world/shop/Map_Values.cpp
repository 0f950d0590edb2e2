// The figures in which a shop's staff and objects are summed up: team work, the fee that guests find right, the evaluation of the
// year, the strength against rivals.

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"
#include "world/town/Store.h"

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
    return RuleMath::RateConvert(FilledSlots(*this), 3, CLERK_SLOTS, 100, 120, true);
}

int Map::GetTeamWorkValue() const {
    constexpr int KNOWN_AFTER = 3; // months
    int value = 0;
    for (const Weak<GuestData>& clerk : clerkDatas_)
        if (clerk && BelongsHere(*this, *clerk)) value += clerk->teamWork_.months;
    for (const Weak<GuestData>& clerk : clerkDatas_) {
        if (!clerk) continue;
        const int months = clerk->teamWork_.months;
        const int rate = BelongsHere(*this, *clerk) ? RuleMath::RateConvert(months, 0, KNOWN_AFTER, FROM_OTHER_SHOP, 100, true)
                                                    : FROM_OTHER_SHOP;
        value = value * rate / 100;
    }
    return value;
}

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

int Map::GetIdealAdmissionFees() const {
    constexpr int LEAST = 1000, MOST = 30000, STEP = 100;
    int quality = 0;
    for (const Ref<Shelf>& shelf : shelfList_) quality += shelf->GetParamEva(ShelfData::PARAM_QUALITY);
    return RuleMath::RateConvert(quality, 50, 10000, LEAST, MOST, true) / STEP * STEP;
}

int Map::GetAdmissionFees(bool isMonth) const {
    return isMonth ? store_->figures_.monthFees : store_->figures_.fees;
}

int Map::GetAdmissionFeesCustomerRate(bool isMonth) const {
    const float ratio = static_cast<float>(GetAdmissionFees(isMonth)) / static_cast<float>(GetIdealAdmissionFees());
    return ToInt(ratio >= 1 ? RuleMath::RateConvert(ratio, 1.f, 3.f, 100.f, 10.f, true)
                            : RuleMath::RateConvert(ratio, 1.f, 0.333f, 100.f, 170.f, true));
}

int Map::GetStoreYearEva() const {
    constexpr float W_STAFF = 0.3f, W_OBJECTS = 0.3f, W_INCOME = 0.4f;
    int staffCost = 0;
    for (const Weak<GuestData>& clerk : clerkDatas_)
        if (clerk) staffCost += clerk->GetBelongCost();
    const int staff = RuleMath::RateConvert(staffCost, 0, 270, 0, 1000, true);
    const int objects = RuleMath::RateConvert(GetStoreBuildCost(), 0, 135, 0, 1000, true);

    int income = 0;
    for (const auto& month : store_->record_[Store::RECORD_THIS_YEAR]) income += month[Store::RECORD_INCOME];
    const auto& ranking = AppData::GetInstance().tables.yearRanking_;
    const int last = std::max(ranking.Length() - 1, 0);
    int place = std::min(1, last);
    while (place < last && income >= ranking[place][1] / 3) ++place;
    const int incomeEva = RuleMath::RateConvert(place, 0, last, 0, 1000, true);

    return ToInt((W_STAFF * static_cast<float>(staff) + W_OBJECTS * static_cast<float>(objects) +
                  W_INCOME * static_cast<float>(incomeEva)) /
                 (W_STAFF + W_OBJECTS + W_INCOME));
}

int Map::GetRBPhysical() const {
    constexpr int OF_EVERY_SHOP = 10;
    int stamina = OF_EVERY_SHOP;
    for (const Ref<Shelf>& shelf : shelfList_) {
        shelf->Update_param(*this);
        stamina += shelf->param_[ShelfData::PARAM_RB_PHYSICAL];
    }
    return stamina;
}

} // namespace lumistra
