#pragma once
// A competition that the shop enters with a staff member or with goods.

#include "world/tables/FoundRow.h"
#include "world/tables/Names.h"
#include "world/tables/columns/ContestColumns.h"

namespace lumistra {

class ContestData : public FoundRow<ContestColumns, ContestData> {
public:
    enum { STATE_UNFINDED, STATE_FINDED, STATE_ACHIEVE }; // achieved: won at least once

    using FoundRow::FoundRow;

    int nextPrizeType_ = 0, nextPrizeValue_ = 0; // of the next win, after the first one

    void Init() { FoundRow::Init(), nextPrizeType_ = nextPrizeValue_ = 0; }
    static void ChAllAppear(); // announces all contests whose conditions hold

    // Scores from 0 to 1000.
    int GetContestEva(const GuestData& clerkData) const;
    int GetContestEva(const GoodsData& goodsData, const Map* map = nullptr) const;
    void SetNextPrize();

    static void SavedFields(auto& io, auto& self) {
        io.Short(self.state_), io.Bool(self.new_), io.Short(self.nextPrizeType_), io.Int(self.nextPrizeValue_);
    }
};

} // namespace lumistra
