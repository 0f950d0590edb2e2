#pragma once
// A heart on its way from a shelf or a staff member to a person.

namespace lumistra {

struct HeartFlight { // saved in this order
    int state = 0;
    int stateCount = 0; // below 0: waits unseen
    int endTime = 0;    // steps of the flight
    int shelfUid = 0, humanUid = 0, clerkUid = 0, color = 0;
    int size = 0;   // 0 small
    int damage = 0; // what it is worth to the person
    int from = 0;   // EffHeart::EFFHEARTFROMINFO_...
};

// Positions in the world; heights in pixels.
struct HeartPlace { // saved in this order
    float x = 0, y = 0, z = 0;
    float startX = 0, startY = 0, startZ = 0;
    float appearX = 0, appearY = 0, appearZ = 0;
    float endY = 0, speedY = 0, accelerationY = 0;
};

struct EffHeart {
    enum {
        EFFHEARTSTATE_APPEAR,       // bounces on the spot
        EFFHEARTSTATE_MOVE,         // flies to its person
        EFFHEARTSTATE_APPEAR_CLERK, // rises out of a staff member, before it bounces
    };
    // Who has thrown it: a shelf, staff inside or outside the shop, or a shelf at which the person looks just now.
    enum { EFFHEARTFROMINFO_SHELF, EFFHEARTFROMINFO_CLERK_IN, EFFHEARTFROMINFO_CLERK_OUT, EFFHEARTFROMINFO_SHELFBONUS };

    HeartFlight flight_;
    HeartPlace place_;
};

} // namespace lumistra
