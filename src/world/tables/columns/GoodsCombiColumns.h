#pragma once
// What the table says about a recipe: goods and items that together make new goods.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct GoodsCombiColumns : BaseData {
    static constexpr const char* TABLE = "goodsCombiData";
    static constexpr int FLAG_INIT = 1; // known from the start

    std::string name_;
    int goods_product_ = 0;  // what it makes
    int goods_material_ = 0; // of what
    Array<int> itemList_;    // with which items; one may be needed twice
    std::string explain_;

    COLUMNS(id_, name_, goods_product_, goods_material_, itemList_, explain_, flag_);
};

} // namespace lumistra
