/*
 * Trades items at a counter and restocks the shop. The basket is tempShopUse in the shared item
 * table, so it belongs to no particular counter: what is left in it would be traded at the next
 * one unless EmptyBasket runs in between. Total and Settle take the basket as it stands, so
 * whoever fills it has to keep to IsOffered and MostOf.
 */
#include "world/company/ItemTrade.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/ItemData.h"
#include "world/time/GameClock.h"

#include <algorithm>
#include <utility>

namespace lumistra {

bool ItemTrade::IsSelling() const {
    return counter == ItemData::TYPE_SELL;
}
bool ItemTrade::IsOffered(const ItemData& item) const {
    if (IsSelling()) return item.haveNum_ > 0;
    return item.restNum_ > 0 && item.type_ == counter && UserData::GetInstance().company.ChFlgSellStartGroup(item.sellGroup_);
}
int ItemTrade::MostOf(const ItemData& item) const {
    // With 5 in stock and room for 2 more, 2 can be bought.
    return IsSelling() ? item.haveNum_ : std::min(item.restNum_, ItemData::HAVE_MAX - item.haveNum_);
}
int ItemTrade::PriceOf(const ItemData& item) const {
    return item.GetPrice(IsSelling() ? ItemData::PRICE_SELL : ItemData::PRICE_BUY);
}

void ItemTrade::EmptyBasket() {
    for (ItemData& item : AppData::GetInstance().tables.itemData_) item.tempShopUse = 0;
}
bool ItemTrade::IsBasketEmpty() {
    return std::ranges::none_of(AppData::GetInstance().tables.itemData_,
                                [](const ItemData& item) { return item.tempShopUse > 0; });
}

Cost ItemTrade::Total() const {
    Cost total;
    for (const ItemData& item : AppData::GetInstance().tables.itemData_) {
        const int price = PriceOf(item) * item.tempShopUse;
        // Sales bring money even for items that are bought with hearts or coins.
        if (IsSelling() || item.currencyType_ == ItemData::CURRENCYTYPE_MONEY)
            total.money += price;
        else if (item.currencyType_ == ItemData::CURRENCYTYPE_HEART)
            total.hearts += price;
        else
            total.coins += price;
    }
    return total;
}

bool ItemTrade::Settle() const {
    constexpr bool IS_NEW = false;
    AppData& game = AppData::GetInstance();
    // Has to be summed before the loop below, which empties the basket. If the payment fails,
    // basket and stock stay as they were.
    const Cost total = Total();
    if (IsSelling())
        game.save.AddMoney(total.money, Purse::RECORD_ID_ELSE);
    else if (!total.Pay(Purse::RECORD_ID_ELSE))
        return false;
    for (ItemData& item : game.tables.itemData_) {
        const int chosen = std::exchange(item.tempShopUse, 0);
        if (chosen == 0) continue;
        // A sale goes in as a negative number; what is sold does not add to the shop's stock.
        item.AddItem(IS_NEW, IsSelling() ? -chosen : chosen);
        if (!IsSelling()) item.restNum_ = std::max(item.restNum_ - chosen, 0);
    }
    return true;
}

// --- Deliveries

namespace {

// The better the item, the fewer.
int NewStock(const ItemData& item) {
    // Rank 0 starts from 5 and the top rank from 2, each shifted by -1 to 1. So the lowest rank
    // brings 1 to 6 pieces and the highest 1 to 3.
    const int most = RuleMath::RateConvert(item.rankItem_, 0, ItemData::RANK_MAX, 5, 2, false) + RuleMath::Random(3) - 1;
    return 1 + (most < 1 ? 0 : RuleMath::Random(most));
}

} // namespace

void ItemTrade::ReceiveShopGoods(bool popup, bool ch_month) {
    AppData& game = AppData::GetInstance();
    const Company& company = UserData::GetInstance().company;
    const bool isDeliveryMonth = game.save.Int(GameSave::SAVEI_MONTH) % 2 == 0;
    // Leaves before the stock is cleared, so in odd months the old goods stay on sale.
    if (ch_month && !isDeliveryMonth) return;

    const bool bringsAll = GameClock::GetNowMonthNum() == 0; // in the first month of a game
    // Clears every row first, so that items which miss their chance below, or whose group is not
    // on sale, run out.
    for (ItemData& item : game.tables.itemData_) item.restNum_ = 0;
    bool received = false;
    for (ItemData& item : game.tables.itemData_) {
        if (!company.ChFlgSellStartGroup(item.sellGroup_)) continue;
        // From 50 percent at rank 0 down to 15 at the top rank.
        const int chance = RuleMath::RateConvert(item.rankItem_, 0, ItemData::RANK_MAX, 50, 15);
        if (!bringsAll && !Happens(chance)) continue;
        item.restNum_ = NewStock(item);
        received = true;
    }
    if (received && popup) game.popups.AddPopupMessage(PopupMessages::PUPID_RECEIVE_SHOPGOODS, "");
}

void ItemTrade::RefreshNewItem() {
    for (ItemData& item : AppData::GetInstance().tables.itemData_) item.new_ = false;
}

} // namespace lumistra
