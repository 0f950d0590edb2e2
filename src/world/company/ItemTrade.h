#pragma once
// The item shop: what it has in stock, and how that is traded. At each counter a basket is filled and paid as a whole; what lies
// in it stands in ItemData::tempShopUse.

#include "world/company/Cost.h"
#include "world/tables/Names.h"

namespace lumistra {

struct ItemTrade {
    // New stock replaces the old, of the groups on sale. popup: a notice tells it; ch_month: only in every second month.
    static void ReceiveShopGoods(bool popup = false, bool ch_month = false);
    static void RefreshNewItem(); // unused: none is new any more

    int counter; // ItemData::TYPE_...; at TYPE_SELL the shop pays

    bool IsSelling() const;
    bool IsOffered(const ItemData& item) const;
    int MostOf(const ItemData& item) const; // nobody pays for what there is no room for
    int PriceOf(const ItemData& item) const;

    static void EmptyBasket();
    static bool IsBasketEmpty();
    Cost Total() const;
    bool Settle() const; // false: the player cannot pay, and was told so
};

} // namespace lumistra
