#pragma once
// The career of a staff member: how parameters grow, what he earns and how he does as a mayor.

#include "world/save/SavedFields.h"
#include "world/tables/columns/GrowTypeColumns.h"

namespace lumistra {

class GrowTypeData : public GrowTypeColumns, public SavedRecord<GrowTypeData> {
public:
    enum { STATE_UNFINDED, STATE_FINDED };

    GrowTypeData() = default;
    explicit GrowTypeData(std::string_view line) { TableRow(line).Read(*this); }

    void Init();
    void NewGame();
    void ChangeState(int state);
    static void SavedFields(auto& io, auto& self) { io.Short(self.state_), io.Bool(self.new_); }
};

} // namespace lumistra
