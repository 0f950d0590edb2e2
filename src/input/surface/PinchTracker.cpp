/*
 * Sums up how the gap between two fingers changes from one record to the next. Follow must measure
 * the old gap before it empties now_, since Gap reads the places from there.
 */
#include "input/surface/PinchTracker.h"

#include "core/IntMath.h"
#include "input/surface/MotionEvent.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

int PinchTracker::Gap() const {
    const int dx = now_[1].X - now_[0].X, dy = now_[1].Y - now_[0].Y;
    return ToInt(std::sqrt(static_cast<double>(dx * dx + dy * dy)));
}

void PinchTracker::Follow(const MotionEvent& event, int touchOffset) {
    const int action = event.GetAction() & 255; // without the numbers of further fingers
    const bool hadBoth = HasBoth();
    const int before = hadBoth ? Gap() : 0;
    now_.fill(Point::Null);
    const bool isOver = action == MotionEvent::ACTION_CANCEL || action == MotionEvent::ACTION_OUTSIDE ||
                        action == MotionEvent::ACTION_POINTER_UP; // with whichever finger goes
    if (isOver) return ClearDistance();

    const int count = std::min(event.GetPointerCount(), static_cast<int>(now_.size()));
    for (int i = 0; i < count; ++i) {
        const MotionEvent::Pointer& pointer = event.GetPointer(i);
        if (pointer.id <= 1) now_[i] = {ToInt(pointer.x), ToInt(pointer.y) + touchOffset, 0}; // in any order
    }
    if (HasBoth() && hadBoth) {
        // Gaps of 100, 130 and 120 add 30 and then -10, which leaves 20.
        distance_ += Gap() - before;
        return;
    }
    // Both fingers are new together here, or one is absent; in either case an old sum must not
    // count for the next pinch.
    ClearDistance();
    if (!HasBoth()) return;
    begin_ = now_;
    isStart = true;
}

} // namespace lumistra
