// How a shop fights in the monthly battle of sales.

#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int FULL_SALE = 5000000, FULL_DAMAGE = 4000, LEAST_DAMAGE = 5;

// Up to a tenth more or less; small values stay.
int Spread(int value) {
    // Random(n) gives 0 to n - 1, so 1000 becomes 900 to 1099: 1000 + Random(200) - 100. Below 5
    // the range is under 100 and Random would be asked for 0.
    constexpr int PERCENT = 20;
    const int range = value * PERCENT;
    return range < 100 ? value : value + RuleMath::Random(range / 100) - range / 200;
}

} // namespace

// How strong a rival's new shop is, and how its manager looks.
void Store::SetInitRivalBattleP() {
    const auto& common = UserData::GetInstance().battle.rivalLevel_;
    // The base is kept without spread. UpdateRivalBattleSale draws from it anew each time, so
    // chance does not pile up over the months.
    battle_.baseSale = static_cast<int>(common.sale);
    // A new rival has no opponents listed yet, so its place does not count here and the percentage
    // stays 100.
    UpdateRivalBattleSale();
    // Rounded down to tens, 1057 to 1050. Less than 10 would give 0, so stamina is held at 1 or
    // more, while recovery may be 0.
    const int physical = Spread(static_cast<int>(common.stamina)) / 10 * 10;
    battle_.staminaMax = battle_.stamina = std::max(physical, 1);
    battle_.recovery = Spread(static_cast<int>(common.recovery)) / 10 * 10;

    // This manager is made only for the looks; nothing else of it is kept.
    const Ref<GuestData> manager = GuestData::CreateClerkData(*GuestData::GetEmployClerkData(GuestData::CATEGORY_MANAGER),
                                                              GuestData::BY_CHANCE, GuestData::EXPERIENCED);
    battle_.face = manager->faceImg_;
    battle_.body = manager->bodyImg_;
    battle_.gender = manager->gender_;
}

// The entries are weak and do not keep a plot alive. SetRivalBattleDamage and
// UpdateRivalBattleSale use them without a check, so the list must be current when those run.
void Store::Set_rivalBattleStoreList() {
    const int opponent = type_ == TYPE_STORE_MY ? TYPE_STORE_RIVAL : TYPE_STORE_MY;
    rivalBattleStoreList_.clear();
    for (const Ref<Store>& store : UserData::GetInstance().town.storeList_)
        if (store->type_ == opponent && AreWithin(RIVALBATTLE_ADDRESS_DIS, store->address_, address_))
            rivalBattleStoreList_.push_back(store);
}

// Sales are income alone, without expenses, and belong to the month of the report rather than the
// running one. Free plots and parks sell 0.
int Store::GetRivalBattleParam(int rivalBattlePId) const {
    switch (rivalBattlePId) {
    case RIVALBATTLEPID_SALE: {
        if (type_ == TYPE_STORE_RIVAL) return battle_.sale;
        if (type_ != TYPE_STORE_MY) return 0;
        // December's income has become last year's when its report ends.
        const int month = UserData::GetInstance().report.monthReport_.month;
        return record_[month == GameConstants::DECEMBER ? RECORD_LAST_YEAR : RECORD_THIS_YEAR][month][RECORD_INCOME];
    }
    case RIVALBATTLEPID_PHYSICAL_NOW: return battle_.stamina;
    case RIVALBATTLEPID_PHYSICAL_MAX: return battle_.staminaMax;
    case RIVALBATTLEPID_PHYSICAL_RECOVER: return battle_.recovery;
    default: return 0;
    }
}

int Store::GetRivalBattleDamageEva(int sale) {
    return RuleMath::Easing(LEAST_DAMAGE, FULL_DAMAGE, FULL_SALE, sale, 80);
}

void Store::SetRivalBattleDamage() {
    const int own = GetRivalBattleDamageEva(GetRivalBattleParam(RIVALBATTLEPID_SALE));
    for (const Weak<Store>& opponent : rivalBattleStoreList_) {
        const int other = GetRivalBattleDamageEva(opponent->GetRivalBattleParam(RIVALBATTLEPID_SALE));
        // If own is 1000, an opponent who sells less takes 1200 before the spread, one who sells
        // more takes 600, an equal one 1000.
        int damage = own; // more from the one who sells more
        if (own > other) damage = own * 120 / 100;
        if (own < other) damage = own * 60 / 100;
        const int spread = damage <= 10 ? 1 : RuleMath::Random(damage / 10);
        // Only adds up damage and leaves stamina alone, so the order in which shops strike does
        // not matter. 1200 ends between 1140 and 1259.
        opponent->battle_.damage += damage - damage / 20 + spread; // a twentieth more or less
    }
}

void Store::UpdateRivalBattleSale() {
    const int sale = Spread(battle_.baseSale);
    int percent = 100; // as its place compares with those of its opponents
    if (!rivalBattleStoreList_.empty()) {
        int sum = 0;
        for (const Weak<Store>& opponent : rivalBattleStoreList_) sum += opponent->GetMapchipTown().GetPopulation();
        const int mean = sum / static_cast<int>(rivalBattleStoreList_.size());
        // 300 inhabitants against a mean of 200 give 150 percent. A mean of 0 cannot divide and
        // leaves 100.
        if (mean >= 1) percent = RuleMath::Clamp(GetMapchipTown().GetPopulation() * 100 / mean, 30, 300);
    }
    // In 64 bits, because at 300 percent a sale above about 7.1 million would not fit an int
    // before the division.
    battle_.sale = static_cast<int>(std::int64_t{percent} * sale / 100);
}

} // namespace lumistra
