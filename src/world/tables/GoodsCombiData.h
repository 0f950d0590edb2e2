#pragma once
// A recipe: which goods and items together make new goods.

#include "core/Ref.h"
#include "world/save/SavedFields.h"
#include "world/tables/Names.h"
#include "world/tables/columns/GoodsCombiColumns.h"

#include <span>

namespace lumistra {

class GoodsCombiData : public GoodsCombiColumns, public SavedRecord<GoodsCombiData> {
public:
    enum { STATE_UNFINDED, STATE_FINDED };

    GoodsCombiData() = default;
    explicit GoodsCombiData(std::string_view line) { TableRow(line).Read(*this); }

    void NewGame();
    void ChangeState(int state);
    static bool IsExistNewMarkAll();
    // The recipe that these make, or none. More items than it takes do no harm; some may be missing.
    static Ptr<GoodsCombiData> ChGoodsCombiData(const GoodsData& goodsData, std::span<const Ptr<ItemData>> itemDatas);

    static void SavedFields(auto& io, auto& self) { io.Short(self.state_), io.Int(self.stateCnt_), io.Bool(self.new_); }
};

} // namespace lumistra
