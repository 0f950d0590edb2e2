#pragma once
// A heart on its way from a shelf or a staff member to a person.

#include "core/Array.h"

namespace lumistra {

enum EffHeartInt {
    EFFHEART_STATE,
    EFFHEART_STATECNT, // below 0: waits unseen
    EFFHEART_ENDTIME,  // steps of the flight
    EFFHEART_SHELF_UID,
    EFFHEART_HUMAN_UID,
    EFFHEART_CLERK_UID,
    EFFHEART_COLOR,
    EFFHEART_SIZE,   // 0 small
    EFFHEART_DAMAGE, // what it is worth to the person
    EFFHEART_FROMINFO,
    EFFHEART_I_MAX,
};

// Positions in the world; heights in pixels.
enum EffHeartFloat {
    EFFHEART_PX,
    EFFHEART_PY,
    EFFHEART_PZ,
    EFFHEART_INIT_PX,
    EFFHEART_INIT_PY,
    EFFHEART_INIT_PZ,
    EFFHEART_APPEAR_PX,
    EFFHEART_APPEAR_PY,
    EFFHEART_APPEAR_PZ,
    EFFHEART_END_PY,
    EFFHEART_VY,
    EFFHEART_AY,
    EFFHEART_F_MAX,
};

struct EffHeart {
    enum { EFFHEARTSTATE_APPEAR, EFFHEARTSTATE_MOVE, EFFHEARTSTATE_APPEAR_CLERK };
    enum { EFFHEARTFROMINFO_SHELF, EFFHEARTFROMINFO_CLERK_IN, EFFHEARTFROMINFO_CLERK_OUT, EFFHEARTFROMINFO_SHELFBONUS };

    Ints<EffHeartInt, EFFHEART_I_MAX> i_;
    Ints<EffHeartFloat, EFFHEART_F_MAX, float> f_;
};

} // namespace lumistra
