#pragma once
// The look of a shop: its roof, floor and walls.

#include "world/save/SavedFields.h"
#include "world/tables/columns/LayoutColumns.h"

namespace lumistra {

class LayoutData : public LayoutColumns, public SavedRecord<LayoutData> {
public:
    enum { STATE_UNFINDED, STATE_FINDED };

    LayoutData() = default;
    explicit LayoutData(std::string_view line) { TableRow(line).Read(*this); }

    void Init();
    void NewGame();
    void ChangeState(int state);
    static void SavedFields(auto& io, auto& self) { io.Short(self.state_), io.Bool(self.new_); }
};

} // namespace lumistra
