#pragma once
// How much a person is drawn to a shop. Hearts fill the meter step by step; each hundred excites the person.

namespace lumistra {

struct Interest { // saved in this order
    int state = 0, stateCount = 0;
    int value = 0;        // how far the meter is filled
    int from = 0, to = 0; // what it fills from and to
    int joy = 0;
    int shelfUid = 0; // of the shelf that filled it last

    static constexpr int KEEN = 500; // who is so keen is not excited again

    // What the meter does: nothing, or fill up, seen or unseen.
    enum { BUYINTERESTMETERSTATE_NONE, BUYINTERESTMETERSTATE_MAIN, BUYINTERESTMETERSTATE_MAIN_NOTMETER };
    // Joy: none, kept for the next object that is used, or felt while it is used.
    enum { BUYINTERESTMETERUKIUKISTATE_NONE, BUYINTERESTMETERUKIUKISTATE_PRI_USE, BUYINTERESTMETERUKIUKISTATE_USING };

    // True: the person gets excited.
    bool Regist(int uid, int addValue, bool dispMeter);
    bool Update();
    bool Set(int now);
};

} // namespace lumistra
