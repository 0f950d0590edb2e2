#pragma once
// A material that dishes are made of and store rooms keep.

#include "world/tables/FoundRow.h"
#include "world/tables/columns/MaterialColumns.h"

namespace lumistra {

class MaterialData : public FoundRow<MaterialColumns, MaterialData> {
public:
    using FoundRow::FoundRow;
};

} // namespace lumistra
