#include "input/surface/PinchTracker.h"

#include "core/IntMath.h"
#include "input/surface/MotionEvent.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

namespace lumistra {

namespace {

// Whether this finger, one of the first two, counts as gone. The first does when any further finger goes: it ends the pinch.
bool IsLifted(int id, int action) {
    const int up = id == 0 ? MotionEvent::ACTION_POINTER_1_UP : MotionEvent::ACTION_POINTER_2_UP;
    return (action & up) == up;
}

} // namespace

int PinchTracker::Gap() const {
    const int dx = now_[1].X - now_[0].X, dy = now_[1].Y - now_[0].Y;
    return ToInt(std::sqrt(static_cast<double>(dx * dx + dy * dy)));
}

void PinchTracker::Follow(const MotionEvent& event, int touchOffset) {
    const int action = event.GetAction();
    const bool hadBoth = HasBoth();
    const int before = hadBoth ? Gap() : 0;
    now_.fill(Point::Null);
    if (action == MotionEvent::ACTION_CANCEL || action == MotionEvent::ACTION_OUTSIDE) return ClearDistance();

    const int count = std::min(event.GetPointerCount(), static_cast<int>(now_.size()));
    for (int i = 0; i < count; ++i) {
        const MotionEvent::Pointer& pointer = event.GetPointer(i);
        if (pointer.id > 1 || IsLifted(pointer.id, action)) continue;
        now_[i] = {ToInt(pointer.x), ToInt(pointer.y) + touchOffset, 0};
    }
    if (HasBoth() && hadBoth) {
        distance_ += Gap() - before;
        return;
    }
    ClearDistance();
    if (!HasBoth()) return;
    begin_ = now_;
    isStart = true;
}

} // namespace lumistra
