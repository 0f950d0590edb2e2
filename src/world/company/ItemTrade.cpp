#include "world/company/ItemTrade.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/ItemData.h"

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
        if (IsSelling() || item.currencyType_ == ItemData::CURRENCYTYPE_MONEY)
            total.money += price;
        else
            (item.currencyType_ == ItemData::CURRENCYTYPE_HEART ? total.hearts : total.coins) += price;
    }
    return total;
}

bool ItemTrade::Settle() const {
    constexpr bool IS_NEW = false;
    AppData& game = AppData::GetInstance();
    const Cost total = Total();
    if (IsSelling())
        game.save.AddMoney(total.money, Purse::RECORD_ID_ELSE);
    else if (!total.Pay(Purse::RECORD_ID_ELSE))
        return false;
    for (ItemData& item : game.tables.itemData_) {
        const int chosen = std::exchange(item.tempShopUse, 0);
        if (chosen == 0) continue;
        item.AddItem(IS_NEW, IsSelling() ? -chosen : chosen);
        if (!IsSelling()) item.restNum_ = std::max(item.restNum_ - chosen, 0);
    }
    return true;
}

} // namespace lumistra
