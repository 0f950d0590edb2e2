/*
 * Plans a training as a list of loads and reckons its price and experience before anything is
 * spent. Add judges an item against the load before it and stores the new combo and bonus in its
 * own load. The last load thus holds the present state, and StepBack undoes an item just by
 * removing it. Stock and money change only in Pay.
 */
#include "world/company/Training.h"

#include "world/RuleMath.h"
#include "world/company/Cost.h"
#include "world/company/Purse.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"

#include <algorithm>

namespace lumistra {

bool Training::Admits(int cart, int size) {
    // Carts beyond the table follow its last row.
    const std::size_t row = std::min<std::size_t>(static_cast<std::size_t>(cart), ItemData::PUP_CART_SELECTINDEX.size() - 1);
    return std::ranges::count(ItemData::PUP_CART_SELECTINDEX[row], size) > 0;
}

std::int64_t Training::Cost() const {
    std::int64_t cost = 0;
    for (const Load& load : loads_) cost += load.item->GetPupCost(level_);
    // Each cart up to the present one is charged, even if it is still empty.
    for (int cart = 0; cart <= cart_; ++cart) cost += ItemData::PUP_CART_COST[cart];
    return cost;
}

int Training::Experience(const Load& load) {
    return load.item->clerkPupGetExp_ * ItemData::PUP_CART_EXPRATE[load.cart];
}
std::int64_t Training::Experience() const {
    std::int64_t sum = 0;
    for (const Load& load : loads_) sum += Experience(load);
    return sum;
}

// The first item of a further cart always goes well.
int Training::Evaluate(const ItemData& item) const {
    if (loads_.empty()) return ItemData::CLERKPUPITEM_EVA_USUALLY;
    const Load& last = loads_.back();
    if (last.cart != cart_) return ItemData::CLERKPUPITEM_EVA_GOOD;
    return ItemData::GetClerkPupItemCombi(last.item.Get(), item, last.evaluation);
}

// In an empty cart no size stands out.
int Training::EvaluateSize(int size) const {
    if (IsCartEmpty()) return ItemData::CLERKPUPITEM_EVA_USUALLY;
    const Load& last = loads_.back();
    return ItemData::GetClerkPupTypeCombi(last.item->clerkPupType_, size, last.evaluation);
}

int Training::LeftOf(const ItemData& item) const {
    return item.haveNum_ - static_cast<int>(std::ranges::count(loads_, &item, [](const Load& load) { return load.item.Get(); }));
}

int Training::Help(int quality) {
    constexpr int BEST = 1000;
    return RuleMath::RateConvert(quality, 0, BEST, TownTenantData::TP_PUPBONUS_MIN, TownTenantData::TP_PUPBONUS_MAX);
}

void Training::Add(ItemData& item) {
    constexpr int VERY_GOOD_GAIN = 15, GOOD_GAIN = 10, BAD_LOSS = 5, TOO_BAD_LOSS = 20;
    const int evaluation = Evaluate(item);
    // An ordinary item ends the combo but leaves the bonus as it was. A bad one also lowers it.
    int combo = 0, bonus = Bonus();
    if (evaluation >= ItemData::CLERKPUPITEM_EVA_GOOD) {
        combo = Combo() + 1;
        int gain = evaluation == ItemData::CLERKPUPITEM_EVA_VERYGOOD ? VERY_GOOD_GAIN : GOOD_GAIN;
        if (pusher_ && pusher_->clerkRoom_) gain += Help(pusher_->clerkRoom_->param_.At(ShelfData::PARAM_QUALITY));
        gain += Help(MapchipTown::GetTownPointValueStoreEva(TownTenantData::TP02_INDUSTRY));
        // The factor grows from 1 at the second good item to 3 at the twentieth. At the eleventh
        // it is 2, so a gain of 10 adds 20 percent.
        bonus += ToInt(RuleMath::RateConvert(static_cast<float>(combo), 2.0F, 20.0F, 1.0F, 3.0F) * static_cast<float>(gain));
    } else if (evaluation == ItemData::CLERKPUPITEM_EVA_TOOBAD) {
        bonus -= TOO_BAD_LOSS;
    } else if (evaluation == ItemData::CLERKPUPITEM_EVA_BAD) {
        bonus -= BAD_LOSS;
    }
    loads_.push_back({&item, cart_, combo, std::max(bonus, 0), evaluation});
}

bool Training::StepBack() {
    if (IsCartEmpty() && cart_ == 0) return false;
    // An empty cart is taken back before the last item of the cart before it, so undoing runs in
    // the exact reverse of the player's steps.
    if (IsCartEmpty())
        --cart_;
    else
        loads_.pop_back();
    return true;
}

bool Training::Pay() const {
    // Money comes first: if it is refused, no item has been touched. An item that was loaded twice
    // is then used up twice.
    if (!lumistra::Cost{.money = Cost()}.Pay(Purse::RECORD_ID_CLERK)) return false;
    for (const Load& load : loads_) load.item->SubItem();
    return true;
}

} // namespace lumistra
