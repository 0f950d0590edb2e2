#pragma once
// What a guest takes home from a visit. It is gathered in the shop and shown in a gauge when the guest leaves; then its kind
// has it.

namespace lumistra {

class GuestData;

struct Experience { // saved in this order
    int state = 0, stateCount = 0;
    int shown = 0;    // as the gauge shows it
    int start = 0;    // only saved
    int gathered = 0; // in the shop, and not yet shown
    int added = 0;    // of this visit
    int level = 0;
    int levelUpState = 0, levelUpCount = 0; // only for saved games
    int waitTime = 0;

    enum { // the gauge appears, shows the sum, takes it in and goes
        EXPSTATE_0_NONE,
        EXPSTATE_05_WAIT,
        EXPSTATE_1_START,
        EXPSTATE_2_WAIT,
        EXPSTATE_3_DISPADD,
        EXPSTATE_4_WAIT,
        EXPSTATE_5_ANIME,
        EXPSTATE_6_WAIT,
        EXPSTATE_END,
    };

    void Start(const GuestData& kind, int percent, int wait);
    int Update(); // what the kind gets now: all of it, when the gauge has shown it
    int Finish(); // what the kind gets if the guest leaves before that
    void ChangeState(int next) { state = next, stateCount = 0; }
    bool IsLvUp() const;
};

} // namespace lumistra
