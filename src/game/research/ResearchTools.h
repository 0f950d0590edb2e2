#pragma once
// What the windows of research share: goods that may not be known yet, the chosen items, the way to the recipes.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <span>

namespace lumistra {

class ResearchTools {
public:
    using Items = std::span<const Ptr<ItemData>>;

    static void DrawGoodsIcon(Graphics& g, const GoodsData& goods, int x, int y); // a question mark for unknown ones
    static const char* NameOf(const GoodsData& goods);                            // unknown goods have none yet
    static void DrawGoodsLine(Graphics& g, const GoodsData& goods);               // icon, name and level, above the lists
    // How well the item suits the form, as a mark; one that is used already does little.
    static void DrawSuitability(Graphics& g, const StoreFormData& form, Ptr<ItemData> item, Items usedBefore, int x, int y);
    static void DrawItems(Graphics& g, const StoreFormData& form, Items items, int x, int y);

    static bool OpenDictionary(); // if the player has pressed its key
};

} // namespace lumistra
