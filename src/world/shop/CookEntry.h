#pragma once
// A dish on its way from the pot to the table. The person who carries it and the shelf that holds it share the entry.

#include "core/Array.h"

namespace lumistra {

enum CookIndex {
    COOK_STATE,
    COOK_STATECNT,
    COOK_UID,
    COOK_DATA, // goods id of the dish
    COOK_ICONID,
    COOK_ICONINDEX,
    COOK_ADDEXP,
    COOK_STOCKNUM, // units left of a portion that is sold from stock
    COOK_NUMBER,   // portions
    COOK_MAX,
};

enum CookState {
    COOKSTATE_P0_GENERATEEFF,
    COOKSTATE_P1_GENERATE,
    COOKSTATE_P2_MOVE,
    COOKSTATE_P3_ARRIVE,
    COOKSTATE_P4_DISAPPEAR,
    COOKSTATE_P5_DELETE,
};

struct CookEntry : Ints<CookIndex, COOK_MAX> {};

} // namespace lumistra
