#pragma once
// Content staff work better, in steps of a tenth.

namespace lumistra {

class GuestData;

class StaffBonus {
public:
    enum Step { NONE, SMALL, GREAT }; // after a great one they glow for a while
    // What a change of satisfaction brings, once for each step that somebody reaches: who falls back and recovers hears nothing.
    static Step Reach(GuestData& clerk, int before, int after);
    static Step Please(GuestData& clerk, int points); // a guest's thanks please everybody; nobody has a window of his own
};

} // namespace lumistra
