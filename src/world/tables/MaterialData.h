#pragma once
// A material that dishes are made of and store rooms keep.

#include "world/save/SavedFields.h"
#include "world/tables/columns/MaterialColumns.h"

namespace lumistra {

class MaterialData : public MaterialColumns, public SavedRecord<MaterialData> {
public:
    enum { STATE_UNFINDED, STATE_FINDED };

    MaterialData() = default;
    explicit MaterialData(std::string_view line) { TableRow(line).Read(*this); }

    void Init() { state_ = STATE_UNFINDED; }
    void NewGame();
    void ChangeState(int state);
    static void SavedFields(auto& io, auto& self) { io.Short(self.state_), io.Bool(self.new_); }
};

} // namespace lumistra
