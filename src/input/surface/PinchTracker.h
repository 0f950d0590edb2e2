#pragma once
// Follows two fingers for a surface and sums up how far they move apart until the surface makes an event of the sum.

#include "base/Point.h"

#include <array>

namespace lumistra {

class MotionEvent;

class PinchTracker {
public:
    using Pair = std::array<Point, 2>; // screen pixels

    void Follow(const MotionEvent& event, int touchOffset);

    int GetDistance() const { return distance_; } // positive when they moved apart
    void ClearDistance() { distance_ = 0; }
    const Pair& GetBegin() const { return begin_; }
    const Pair& GetNow() const { return now_; } // an absent finger is an empty point
    bool isStart = false;                       // a pinch began; the surface clears it when it has told so

private:
    bool HasBoth() const { return now_[0] && now_[1]; }
    int Gap() const;

    Pair now_{Point::Null, Point::Null}, begin_;
    int distance_ = 0;
};

} // namespace lumistra
