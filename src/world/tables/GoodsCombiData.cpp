/*
 * Finds the recipe that goods and items make together, and tells whether any found recipe still
 * bears its new mark. Both scan the table in AppData, and the lookup hands out a pointer to the
 * row itself, not a copy.
 */
#include "world/tables/GoodsCombiData.h"

#include "world/AppData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"

#include <algorithm>
#include <vector>

namespace lumistra {

namespace {

constexpr int FULL_RECIPE = 3; // ingredients

bool IsMadeOf(const GoodsCombiData& recipe, std::span<const Ptr<ItemData>> items) {
    // Works on a copy of the ingredients and strikes them out: for {4, 4}, the items 4, 7, 4 leave
    // {4}, {4}, then {}, a match.
    std::vector<int> missing(recipe.itemList_.begin(), recipe.itemList_.end());
    for (const Ptr<ItemData>& item : items) {
        if (!item) continue;
        const auto found = std::ranges::find(missing, item->id_);
        if (found != missing.end()) missing.erase(found); // once: an item may be needed twice
    }
    return missing.empty() && !items.empty();
}

} // namespace

bool GoodsCombiData::IsExistNewMarkAll() {
    return std::ranges::any_of(AppData::GetInstance().tables.goodsCombiData_,
                               [](const GoodsCombiData& recipe) { return recipe.state_ == STATE_FINDED && recipe.new_; });
}

// Recipes with all three ingredients come first: they ask for more.
Ptr<GoodsCombiData> GoodsCombiData::ChGoodsCombiData(const GoodsData& goodsData, std::span<const Ptr<ItemData>> itemDatas) {
    // The items 1, 2, 3 thus give recipe {1, 2, 3} even where {1, 2} stands earlier in the table.
    for (const bool isFull : {true, false}) {
        for (GoodsCombiData& recipe : AppData::GetInstance().tables.goodsCombiData_)
            if ((recipe.itemList_.Length() == FULL_RECIPE) == isFull && recipe.goods_material_ == goodsData.id_ &&
                IsMadeOf(recipe, itemDatas))
                return &recipe;
    }
    return nullptr;
}

} // namespace lumistra
