/*
 * Keeps the rules on the company's saved numbers: event flags in two words, item groups on sale in
 * four, and crowding within its limits. Flags and groups are both turned into a word and a bit
 * before they are tested or changed.
 */
#include "world/company/Company.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/ItemTrade.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr std::int64_t SECOND_WORD = 1LL << 32; // from this flag on

auto& WordOf(std::int64_t id, auto& company) {
    return id >= SECOND_WORD ? company.eventActFlg2_ : company.eventActFlg_;
}
// Flags of the second word move down by 32 bits: 1LL << 33 becomes 2. In an id that mixes both
// words the lower flags would be lost here.
std::int32_t MaskOf(std::int64_t id) {
    return static_cast<std::int32_t>(id >= SECOND_WORD ? id >> 32 : id);
}

constexpr int SELL_GROUPS = 128, GROUPS_OF_WORD = 32;

int BitOfGroup(int group) {
    return 1 << (group % GROUPS_OF_WORD);
}

} // namespace

bool Company::ChEventFlg(std::int64_t id) const {
    // Compared with 0 and not for being greater, as bit 31 makes the result negative.
    return (WordOf(id, *this) & MaskOf(id)) != 0;
}

void Company::OnEventFlg(std::int64_t id) {
    WordOf(id, *this) |= MaskOf(id);
}

void Company::OffEventFlg(std::int64_t id) {
    WordOf(id, *this) &= ~MaskOf(id);
}

bool Company::ChFlgSellStartGroup(int group) const {
    if (group < 0 || group >= SELL_GROUPS) return false;
    // Group 70 is bit 6 of word 2.
    return (figures_.sellStart[group / GROUPS_OF_WORD] & BitOfGroup(group)) != 0;
}

void Company::OnFlgSellStartGroup(int group) {
    if (group < 0 || group >= SELL_GROUPS) return;
    figures_.sellStart[group / GROUPS_OF_WORD] |= BitOfGroup(group);
    ItemTrade::ReceiveShopGoods();
}

void Company::Update_souvenirShopFind() {
    constexpr int SOUVENIRS = 10; // the list of shelves to which they belong
    AppData& game = AppData::GetInstance();
    const auto form = std::ranges::find(game.tables.storeFormData_, StoreFormData::REGITYPE_ADMISSION, &StoreFormData::regiType_);
    if (form == game.tables.storeFormData_.end()) return;
    const auto holds = [](const auto& list, int value) { return std::ranges::find(list, value) != list.end(); };
    // Only shelves not yet found change; a later state is never set back.
    for (ShelfData& shelf : game.tables.shelfData_)
        if (shelf.state_ == ShelfData::STATE_UNFINDED && holds(shelf.belongStoreFormData_, form->id_) &&
            holds(shelf.listUpId_, SOUVENIRS))
            shelf.ChangeState(ShelfData::STATE_FINDED);
}

void Company::AddFullCustomerValue(int add, bool isZeroStop) {
    int& value = figures_.crowding;
    // With isZeroStop, 30 less 50 ends at 0 instead of -20. A value of exactly 0 counts as
    // positive and can then only rise.
    const int lowest = isZeroStop && value >= 0 ? 0 : -100;
    const int highest = isZeroStop && value < 0 ? 0 : 100;
    value = RuleMath::Clamp(value + add, lowest, highest);
}

int Company::GetPolicyDamage() const {
    return RuleMath::RateConvert(UserData::GetInstance().mayor.GetMayorParamEva(PolicyData::POLICYTYPE_EVENT), 0, 1000,
                                 POLICY_DAMAGE[0], POLICY_DAMAGE[1]);
}

} // namespace lumistra
