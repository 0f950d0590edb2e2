#pragma once
// A form of shop: bakery, bookshop, stall, museum.

#include "world/tables/FoundRow.h"
#include "world/tables/Names.h"
#include "world/tables/columns/StoreFormColumns.h"

#include <array>
#include <cstdint>

namespace lumistra {

class StoreFormData : public FoundRow<StoreFormColumns, StoreFormData> {
public:
    enum { STATE_UNFINDED, STATE_UNFINDED_SELECTABLE, STATE_FINDED }; // on offer; a shop of it was opened
    static constexpr std::array<const char*, 4> TYPENAME = {"飲食系", "販売系", "露店系", "展示系"};
    static constexpr std::array<const char*, SCALES> MAPSCALE_NAME = {"Lv1 小型店", "Lv2 中型店", "Lv3 大型店", "Lv4 ｽｰﾊﾟｰ大型店",
                                                                      "Lv5 ｳﾙﾄﾗ大型店"};

    using FoundRow::FoundRow;

    void NewGame();
    void ChangeState(int state);
    bool IsForSale() const { return state_ == STATE_UNFINDED && !Check(FLAG_TESTDATA); } // the right to open such shops
    // What opening a shop there takes; nothing is paid for the form of the first one.
    std::int64_t GetCostAt(const MapchipTown& plot, bool isFirst) const;
    static int GetMapFileIndex(const MapchipTown& mapchipTown); // the size of shop that a place in town allows
};

} // namespace lumistra
