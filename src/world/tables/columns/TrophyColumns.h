#pragma once
// What the table says about an achievement: the term that it asks for and how that grows from level to level.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <cstdint>
#include <string>

namespace lumistra {

struct TrophyColumns : BaseData {
    static constexpr const char* TABLE = "trophy";
    static constexpr int FLAG_INIT = 1;            // found from the start
    static constexpr int FLAG_GUIDE_ONLY = 2;      // tells what brings fame, and is no achievement
    static constexpr int FLAG_GUIDE_RECOMMEND = 4; // the bits from here on tell which fame
    enum {
        TERMMODE_MOMEY,
        TERMMODE_SALE,
        TERMMODE_CONTINUE_PLUSMONTH,
        TERMMODE_ONE_SALEVALUE_,
        TERMMODE_CUSTMOER_NUM,
        TERMMODE_CLERK_LV,
        TERMMODE_FRIEND_NUM,
        TERMMODE_EVENTHOLD_NUM,
        TERMMODE_DISCOVERGOODS_NUM,
        TERMMODE_RIVAL_WINNUM,
        TERMMODE_NEWOPEN_NUMBER,
        TERMMODE_YEAR_RANKING,
        TERMMODE_PLAYPOINT,
        TERMMODE_ATTRACTION_SUCCESS,
        TERMMODE_BECOME_MAYOR,
        TERMMODE_MAYOR_APPROVALRATING100,
        TERMMODE_MAX,
    };
    enum TermIndex { IDX_INIT, IDX_ADD, IDX_MAXVALUE, IDX_MULTIVALUE, IDX_END };

    std::string message1_, message2_; // title; text, in which "<0>" is the term
    int termMode_ = 0;
    // The first term, what each level adds, the last term (-1: none), percent that each level multiplies by. The table has the
    // last two the other way round.
    Ints<TermIndex, IDX_END, std::int64_t> termModeValue_;
    Array<int> clearPt_; // fame: of the first level, more for each level, at most (-1: no bound)
    Array<int> trophy_;  // grade in hundredths, in the same way
    int addCoinNum_ = 0;
    std::string explain_;

    COLUMNS(id_, message1_, message2_, termMode_, termModeValue_[IDX_INIT], termModeValue_[IDX_ADD],
            termModeValue_[IDX_MULTIVALUE], termModeValue_[IDX_MAXVALUE], clearPt_, trophy_, addCoinNum_, explain_, flag_);
};

} // namespace lumistra
