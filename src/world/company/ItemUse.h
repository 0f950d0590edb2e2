#pragma once
// Items that are used up: for one of the staff, or at the cursor on what stands in a shop, which brings a sale, more goods on
// display or faster hearts.

#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <vector>

namespace lumistra {

struct ItemUse {
    static void GiveTo(GuestData& clerk, ItemData& item);
    static int StrengthOf(const ItemData& refreshment, const GuestData& clerk); // that a rest for all gives back

    // --- In the shop that is shown
    static bool IsUseItem(const Shelf& shelf, const ItemData& item); // it would change something
    static std::vector<HalfTile> GetItemUseEffAddressList(const ItemData& item);
    static bool IsPutItemUse(const ItemData& item);
    static void ReflectionItemUseEff(ItemData& item);
    static void Update_buildable_itemUse(const ItemData& item); // the marks of what it can be used on
};

} // namespace lumistra
