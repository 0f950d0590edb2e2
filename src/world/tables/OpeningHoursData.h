#pragma once
// Opening hours that the player can choose for the shops.

#include "world/save/SavedFields.h"
#include "world/tables/columns/OpeningHoursColumns.h"

namespace lumistra {

class OpeningHoursData : public OpeningHoursColumns, public SavedRecord<OpeningHoursData> {
public:
    enum { STATE_UNFINDED, STATE_FINDED };
    static constexpr int NEVER_CLOSES = -1; // instead of the closing hour of shops that are open all day

    OpeningHoursData() = default;
    explicit OpeningHoursData(std::string_view line) { TableRow(line).Read(*this); }

    void Init();
    void NewGame();
    void ChangeState(int state);
    static bool IsExistNew();
    static void ForgetNew();
    std::string GetOpeningHourStr() const; // "9:00〜20:00"
    static void SavedFields(auto& io, auto& self) { io.Short(self.state_), io.Bool(self.new_); }
};

} // namespace lumistra
