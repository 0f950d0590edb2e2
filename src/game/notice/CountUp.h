#pragma once
// A value that changes before the player's eyes: a pause, "+n" moves to it and stays, a pause, then the value runs to its end. A
// press goes on to the next pause or the end.

#include "world/RuleMath.h"

namespace lumistra {

class CountUp {
public:
    CountUp() = default;
    CountUp(int from, int to, int pause, int framesAPoint = 1)
        : value_(from), to_(to), change_(to - from), pause_(pause), framesAPoint_(framesAPoint) {}

    enum Phase { WAITS, MOVES, RESTS, RUNS, ENDS, OVER };
    static constexpr int MOVE_FRAMES = 8;

    void Step() {
        if (phase_ == OVER) return;
        ++count_;
        if (phase_ == RUNS) {
            if (count_ % framesAPoint_ == 0) value_ += value_ < to_ ? 1 : -1;
            if (value_ == to_) Enter(ENDS);
        } else if (count_ >= (phase_ == MOVES ? MOVE_FRAMES : pause_)) {
            const bool hasNothingToRun = phase_ == RESTS && value_ == to_;
            Enter(hasNothingToRun ? ENDS : static_cast<Phase>(phase_ + 1));
        }
    }
    // True when everything had been told already.
    bool Press() {
        if (phase_ == OVER) return true;
        if (phase_ < RESTS) {
            Enter(RESTS);
        } else {
            value_ = to_;
            Enter(phase_ < ENDS ? ENDS : OVER);
        }
        return false;
    }

    int Value() const { return value_; }
    int Change() const { return change_; }
    Phase GetPhase() const { return phase_; }
    int Count() const { return count_; } // frames in the phase
    bool ShowsChange() const { return phase_ != WAITS; }
    bool HasBegunToMove() const { return phase_ == MOVES && count_ == 0; } // in this step
    int Hop() const {                                                      // how high "+n" is while it moves
        return phase_ == MOVES ? ToInt(RuleMath::GetParabolaValue(MOVE_FRAMES, MOVE_FRAMES, count_)) : 0;
    }
    bool IsEnding() const { return phase_ == ENDS; } // the last pause, which some windows let nobody cut short
    bool IsOver() const { return phase_ == OVER; }

private:
    void Enter(Phase phase) { phase_ = phase, count_ = 0; }

    int value_ = 0, to_ = 0, change_ = 0;
    int pause_ = 0, framesAPoint_ = 1; // frames; the second while the value runs
    int count_ = 0;
    Phase phase_ = WAITS;
};

} // namespace lumistra
