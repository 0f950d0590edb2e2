#pragma once
// A material that dishes are made of and store rooms keep.

#include "world/tables/FoundRow.h"
#include "world/tables/columns/MaterialColumns.h"

namespace lumistra {

class MaterialData : public FoundRow<MaterialColumns, MaterialData> {
public:
    using FoundRow::FoundRow;

    void NewGame() {
        state_ = STATE_UNFINDED;
        if (Check(FLAG_INIT)) state_ = STATE_FINDED, new_ = false;
    }
};

} // namespace lumistra
