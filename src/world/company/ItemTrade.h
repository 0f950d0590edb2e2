#pragma once
// The item shop: at each counter a basket is filled and paid as a whole. What lies in it stands in ItemData::tempShopUse.

#include "world/company/Cost.h"
#include "world/tables/Names.h"

namespace lumistra {

struct ItemTrade {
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
