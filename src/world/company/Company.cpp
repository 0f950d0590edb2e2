#include "world/company/Company.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/ItemData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr std::int64_t SECOND_WORD = 1LL << 32; // from this flag on

std::int32_t MaskOf(std::int64_t id) {
    return static_cast<std::int32_t>(id >= SECOND_WORD ? id >> 32 : id);
}

constexpr int SELL_GROUPS = 128, GROUPS_OF_WORD = 32;
constexpr int BEST_ITEM_RANK = 10;

int NewStock(const ItemData& item) {
    const int most = RuleMath::RateConvert(item.rankItem_, 0, BEST_ITEM_RANK, 5, 2, false) + RuleMath::Random(3) - 1;
    return 1 + (most < 1 ? 0 : RuleMath::Random(most));
}

} // namespace

bool Company::ChEventFlg(std::int64_t id) const {
    return ((id >= SECOND_WORD ? eventActFlg2_ : eventActFlg_) & MaskOf(id)) != 0;
}

void Company::OnEventFlg(std::int64_t id) {
    (id >= SECOND_WORD ? eventActFlg2_ : eventActFlg_) |= MaskOf(id);
}

void Company::OffEventFlg(std::int64_t id) {
    (id >= SECOND_WORD ? eventActFlg2_ : eventActFlg_) &= ~MaskOf(id);
}

void Company::SetOpeningHour() {
    const OpeningHoursData& hours = AppData::GetInstance().tables.openingHoursData_[figures_.nextOpeningHours];
    const bool allDay = std::abs(hours.close_hour_ - hours.open_hour_) > 23;
    figures_.openingHours = hours.id_;
    figures_.opens = hours.open_hour_;
    figures_.closes = allDay ? OpeningHoursData::NEVER_CLOSES : hours.close_hour_;
}

bool Company::ChFlgSellStartGroup(int group) const {
    if (group < 0 || group >= SELL_GROUPS) return false;
    const int word = figures_.sellStart[group / GROUPS_OF_WORD];
    return (word >> group % GROUPS_OF_WORD & 1) != 0;
}

void Company::OnFlgSellStartGroup(int group) {
    if (group < 0 || group >= SELL_GROUPS) return;
    figures_.sellStart[group / GROUPS_OF_WORD] |= 1 << group % GROUPS_OF_WORD;
    ReceiveShopGoods();
}

void Company::ReceiveShopGoods(bool popup, bool ch_month) {
    AppData& game = AppData::GetInstance();
    const int month = game.save.Int(GameSave::SAVEI_MONTH);
    if (ch_month && month % 2 != 0) return;

    const bool first = GameClock::GetNowMonthNum() == 0;
    for (ItemData& item : game.tables.itemData_) item.restNum_ = 0;
    bool received = false;
    for (ItemData& item : game.tables.itemData_) {
        if (!ChFlgSellStartGroup(item.sellGroup_)) continue;
        const int chance = RuleMath::RateConvert(item.rankItem_, 0, BEST_ITEM_RANK, 50, 15);
        if (!first && !Happens(chance)) continue;
        item.restNum_ = NewStock(item);
        received = true;
    }
    if (received && popup) game.popups.AddPopupMessage(PopupMessages::PUPID_RECEIVE_SHOPGOODS, "");
}

void Company::RefreshNewItem() {
    for (ItemData& item : AppData::GetInstance().tables.itemData_) item.new_ = false;
}

void Company::Update_souvenirShopFind() {
    constexpr int SOUVENIRS = 10; // the list of shelves to which they belong
    AppData& game = AppData::GetInstance();
    const auto form = std::ranges::find(game.tables.storeFormData_, StoreFormData::REGITYPE_ADMISSION, &StoreFormData::regiType_);
    if (form == game.tables.storeFormData_.end()) return;
    const auto holds = [](const auto& list, int value) { return std::ranges::find(list, value) != list.end(); };
    for (ShelfData& shelf : game.tables.shelfData_)
        if (shelf.state_ == ShelfData::STATE_UNFINDED && holds(shelf.belongStoreFormData_, form->id_) &&
            holds(shelf.listUpId_, SOUVENIRS))
            shelf.ChangeState(ShelfData::STATE_FINDED);
}

void Company::AddFullCustomerValue(int add, bool isZeroStop) {
    int& value = figures_.crowding;
    const int lowest = isZeroStop && add < 0 && value >= 0 ? 0 : -100;
    const int highest = isZeroStop && add >= 0 && value < 0 ? 0 : 100;
    value = RuleMath::Clamp(value + add, lowest, highest);
}

int Company::GetPolicyDamage() const {
    return RuleMath::RateConvert(UserData::GetInstance().mayor.GetMayorParamEva(PolicyData::POLICYTYPE_EVENT), 0, 1000,
                                 POLICY_DAMAGE[0], POLICY_DAMAGE[1]);
}

} // namespace lumistra
