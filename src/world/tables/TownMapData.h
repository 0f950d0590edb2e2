#pragma once
// A town that a game can be played in.

#include "world/tables/FoundRow.h"
#include "world/tables/columns/TownMapColumns.h"

namespace lumistra {

class TownMapData : public FoundRow<TownMapColumns, TownMapData> {
public:
    using FoundRow::FoundRow;

    bool isGameStart = false; // its first script has run

    void Init() { FoundRow::Init(), isGameStart = false; }
    static int GetRivalAppearMax() { return 3; }
    Range GetRivalAppearRate() const; // percent a month without a rival in town, and with the most

    static void SavedFields(auto& io, auto& self) { io.Short(self.state_), io.Bool(self.new_), io.Bool(self.isGameStart); }
};

} // namespace lumistra
