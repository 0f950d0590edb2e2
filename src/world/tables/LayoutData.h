#pragma once
// The look of a shop: its roof, floor and walls.

#include "world/tables/FoundRow.h"
#include "world/tables/columns/LayoutColumns.h"

namespace lumistra {

class LayoutData : public FoundRow<LayoutColumns, LayoutData> {
public:
    using FoundRow::FoundRow;
};

} // namespace lumistra
