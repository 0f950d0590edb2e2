#pragma once
// A recipe: which goods and items together make new goods.

#include "core/Ref.h"
#include "world/tables/FoundRow.h"
#include "world/tables/Names.h"
#include "world/tables/columns/GoodsCombiColumns.h"

#include <span>

namespace lumistra {

class GoodsCombiData : public FoundRow<GoodsCombiColumns, GoodsCombiData> {
public:
    using FoundRow::FoundRow;

    static bool IsExistNewMarkAll();
    // The recipe that these make, or none. More items than it takes do no harm; a slot may be empty (a null pointer).
    static Ptr<GoodsCombiData> ChGoodsCombiData(const GoodsData& goodsData, std::span<const Ptr<ItemData>> itemDatas);

    static void SavedFields(auto& io, auto& self) { io.Short(self.state_), io.Int(self.stateCnt_), io.Bool(self.new_); }
};

} // namespace lumistra
