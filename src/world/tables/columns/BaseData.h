#pragma once
// What every row of a table has: its number, its marks and, during a game, how far the player has found it.

namespace lumistra {

struct BaseData {
    int id_ = 0;       // place in the table
    int flag_ = 0;     // FLAG_... of the class
    int state_ = 0;    // STATE_... of the class; 0: not found yet
    int stateCnt_ = 0; // restarts when the state changes
    bool new_ = false; // the player has not looked at it yet

    bool Check(int bits) const { return (flag_ & bits) != 0; }
};

} // namespace lumistra
