#pragma once
// A town that a game can be played in.

#include "world/save/SavedFields.h"
#include "world/tables/columns/TownMapColumns.h"

namespace lumistra {

class TownMapData : public TownMapColumns, public SavedRecord<TownMapData> {
public:
    enum { STATE_UNFINDED, STATE_FINDED };

    TownMapData() = default;
    explicit TownMapData(std::string_view line) { TableRow(line).Read(*this); }

    bool isGameStart = false; // its first script has run

    void Init();
    void NewGame();
    void ChangeState(int state);
    static int GetRivalAppearMax() { return 3; }
    Range GetRivalAppearRate() const; // percent a month without a rival in town, and with the most

    static void SavedFields(auto& io, auto& self) { io.Short(self.state_), io.Bool(self.new_), io.Bool(self.isGameStart); }
};

} // namespace lumistra
