#pragma once
// A dish on its way from the pot to the table. The person who carries it and the shelf that holds it share the entry.

namespace lumistra {

enum CookState {
    COOKSTATE_P0_GENERATEEFF, // appears in the kitchen
    COOKSTATE_P1_GENERATE,    // ready there
    COOKSTATE_P2_MOVE,        // on its way to where dishes are kept
    COOKSTATE_P3_ARRIVE,      // kept there
    COOKSTATE_P4_DISAPPEAR,
    COOKSTATE_P5_DELETE,
};

struct CookEntry { // saved in this order
    int state = 0, stateCount = 0, uid = 0;
    int dish = 0; // by goods id
    int iconId = 0, iconIndex = 0, exp = 0;
    int stock = 0; // units left of a portion that is sold from stock
    int portions = 0;
    bool operator==(const CookEntry&) const = default;
};

} // namespace lumistra
