#pragma once
// What the table says about a contest: who may enter, what is judged, what can be won.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct ContestColumns : BaseData {
    static constexpr const char* TABLE = "contestData";
    static constexpr int FLAG_INIT = 1; // found from the start
    enum { JOINTYPE_CLERK, JOINTYPE_GOODS };
    enum { PRIZETYPE_MONEY, PRIZETYPE_HEART, PRIZETYPE_ITEM };

    std::string name_;
    int joinType_ = 0;
    int rank_ = 0;
    Script termsScript_; // when it is announced
    int difficultEva_ = 0;
    int typeName_ = 0; // of the goods that may enter; -1: all
    int ballNum_ = 0;
    int prizeType_ = 0, prizeValue_ = 0, prizeNum_ = 0; // of the first win
    Array<int> xls_nextPrizeType_, xls_nextPrizeValue_; // of later ones: one of these
    Array<int> evaRate_; // weights: five parameters and five kinds of work of a person, three parameters of goods

    COLUMNS(id_, name_, joinType_, rank_, termsScript_, difficultEva_, typeName_, ballNum_, prizeType_, prizeValue_, prizeNum_,
            xls_nextPrizeType_, xls_nextPrizeValue_, evaRate_, flag_);
};

} // namespace lumistra
