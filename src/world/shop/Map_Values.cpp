// The figures in which a shop's staff and objects are summed up: the fee that guests find right, the evaluation of the year, the
// strength against rivals.

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/company/Workplaces.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/ShelfData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

// By the place that the income of this year would have in the ranking of companies. A shop needs a third of what those need.
int RateIncome(const Store& store) {
    constexpr int SHARE = 3;
    int income = 0;
    for (const auto& month : store.record_[Store::RECORD_THIS_YEAR]) income += month[Store::RECORD_INCOME];
    const auto& ranking = AppData::GetInstance().tables.yearRanking_;
    const int last = std::max(ranking.Length() - 1, 0);
    int place = std::min(1, last); // row 0 is where the scale begins
    while (place < last && income >= ranking[place].profit / SHARE) ++place;
    return RuleMath::RateConvert(place, 0, last, 0, 1000);
}

} // namespace

int Map::GetIdealAdmissionFees() const {
    constexpr int LEAST = 1000, MOST = 30000, STEP = 100;
    int quality = 0;
    for (const Ref<Shelf>& shelf : shelfList_) quality += shelf->GetParamEva(ShelfData::PARAM_QUALITY);
    return RuleMath::RateConvert(quality, 50, 10000, LEAST, MOST) / STEP * STEP;
}

int Map::GetAdmissionFees(bool isMonth) const {
    return isMonth ? store_->figures_.monthFees : store_->figures_.fees;
}

int Map::GetAdmissionFeesCustomerRate(bool isMonth) const {
    const float ratio = static_cast<float>(GetAdmissionFees(isMonth)) / static_cast<float>(GetIdealAdmissionFees());
    return ToInt(ratio >= 1 ? RuleMath::RateConvert(ratio, 1.f, 3.f, 100.f, 10.f)
                            : RuleMath::RateConvert(ratio, 1.f, 0.333f, 100.f, 170.f));
}

int Map::GetStoreYearEva() const {
    constexpr float W_STAFF = 0.3f, W_OBJECTS = 0.3f, W_INCOME = 0.4f;
    const int staff = RuleMath::RateConvert(Workplaces::CostOf(*this), 0, 270, 0, 1000);
    const int objects = RuleMath::RateConvert(GetStoreBuildCost(), 0, 135, 0, 1000);
    const int income = RateIncome(*store_);
    return ToInt(
        (W_STAFF * static_cast<float>(staff) + W_OBJECTS * static_cast<float>(objects) + W_INCOME * static_cast<float>(income)) /
        (W_STAFF + W_OBJECTS + W_INCOME));
}

int Map::GetRBPhysical() const {
    constexpr int OF_EVERY_SHOP = 10;
    int stamina = OF_EVERY_SHOP;
    for (const Ref<Shelf>& shelf : shelfList_) {
        shelf->Update_param(*this); // research may just have made its goods better
        stamina += shelf->param_[ShelfData::PARAM_RB_PHYSICAL];
    }
    return stamina;
}

} // namespace lumistra
