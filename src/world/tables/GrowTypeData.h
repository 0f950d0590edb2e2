#pragma once
// The career of a staff member: how parameters grow, what he earns and how he does as a mayor.

#include "world/tables/FoundRow.h"
#include "world/tables/columns/GrowTypeColumns.h"

namespace lumistra {

class GrowTypeData : public FoundRow<GrowTypeColumns, GrowTypeData> {
public:
    using FoundRow::FoundRow;
};

} // namespace lumistra
