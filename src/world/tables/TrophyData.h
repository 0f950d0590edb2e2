#pragma once
// An achievement. Each level asks for more than the one before; whoever meets it waits some months for the next.

#include "core/Array.h"
#include "world/tables/FoundRow.h"
#include "world/tables/columns/TrophyColumns.h"

#include <array>
#include <cstdint>
#include <string>

namespace lumistra {

class TrophyData : public FoundRow<TrophyColumns, TrophyData> {
public:
    enum { STATE_UNFINDED, STATE_FINDED, STATE_ACHIEVE_MONTHWAIT, STATE_ACHIEVE_FINISH };
    static constexpr std::array<int, 4> TROPHYICON = {1, 2, 3, 4}, TROPHYICON_AY = {-2, -1, 0, 0}; // by grade
    struct Unit {
        const char *prefix, *suffix;
    };
    static const std::array<Unit, TERMMODE_MAX> TERMMODE_UNIT_NAME;

    // What brings the shops fame
    enum ReputationAdd {
        REPUTATION_ADD_SHELF,
        REPUTATION_ADD_NEWSHELF,
        REPUTATION_ADD_GOODS,
        REPUTATION_ADD_NEWGOODS,
        REPUTATION_ADD_CUSTOMERLV,
        REPUTATION_ADD_NEWCUSTOMER,
        REPUTATION_ADD_ITEM,
        REPUTATION_ADD_LAYOUT,
        REPUTATION_ADD_TEAMWORK,
        REPUTATION_ADD_RIVAL,
        REPUTATION_ADD_TROPHY_ACHIEVE,
        REPUTATION_ADD_SALE,
        REPUTATION_ADD_MAX,
    };
    // How much fame each of them brings. Those with an "x" are replaced at the start by the rows fame_... of trophy.tsv.
    inline static Ints<ReputationAdd, REPUTATION_ADD_MAX> REPUTATION_ADD_DATA = {
        1,  // x SHELF
        10, // x NEWSHELF
        1,  // x GOODS
        20, // x NEWGOODS
        5,  // x CUSTOMERLV
        10, // x NEWCUSTOMER
        1,  // ITEM
        5,  // LAYOUT
        10, // x TEAMWORK
        50, // x RIVAL
        0,  // TROPHY_ACHIEVE
        1,  // SALE
    };

    using FoundRow::FoundRow;

    int termIndex_ = 0; // level, from 0 on
    int achiveMonthWait_ = 0;
    bool chTermOk_ = false; // met, and not yet confirmed by the player

    void Init();
    void ChangeState(int state);
    static bool IsExistNew();

    static void UpdateTermValue(int termMode, std::int64_t value); // notes progress
    // Whether open achievements of the kind are met. They are promised, which a banner tells, and with setInfo awarded.
    static bool ChTerm(int termMode, bool setNewMark = true, bool setInfo = false);
    static void Report(int termMode, std::int64_t value); // both at once
    static void ReportStaff();                            // their levels, and how many managers there are

    std::int64_t GetTermValue() const { return GetTermValue(termIndex_); }
    std::int64_t GetTermValue(int termIndex) const;
    std::string GetMessage() const { return GetMessage(termIndex_); }
    std::string GetMessage(int termIndex) const;
    int GetReputationPoint() const { return GetReputationPoint(termIndex_); }
    int GetReputationPoint(int termIndex) const;
    int GetTrophyIndex() const { return GetTrophyIndex(termIndex_); } // grade, 0 to 3
    int GetTrophyIndex(int termIndex) const;
    std::int64_t GetTrophyTermNowValue() const;
    int GetProgress() const; // percent of the way to the goal
    void OfferNextLevel();

    static void SavedFields(auto& io, auto& self) {
        io.Short(self.state_), io.Bool(self.new_), io.Int(self.termIndex_), io.Short(self.achiveMonthWait_);
        io.Bool(self.chTermOk_);
    }

private:
    bool UseTerm(); // is it met? What counts for one goal only is used up
};

} // namespace lumistra
