#pragma once
// A change of the pointers as the Canvas reads it and hands it to the surfaces: all fingers on the screen, or the mouse.
// Positions are screen pixels from the upper left corner.

#include "core/Errors.h"

#include <algorithm>
#include <array>
#include <initializer_list>
#include <span>

namespace lumistra {

class MotionEvent {
public:
    static constexpr int ACTION_DOWN = 0, ACTION_UP = 1, ACTION_MOVE = 2, ACTION_CANCEL = 3, ACTION_OUTSIDE = 4,
                         ACTION_POINTER_DOWN = 5, ACTION_POINTER_UP = 6;
    // The upper bits tell the finger's place. Only the wheel's pinch uses these; real fingers have a bit for each id there.
    static constexpr int ACTION_POINTER_1_DOWN = 5, ACTION_POINTER_2_DOWN = 261, ACTION_POINTER_3_DOWN = 517,
                         ACTION_POINTER_4_DOWN = 773, ACTION_POINTER_5_DOWN = 1029;
    static constexpr int ACTION_POINTER_1_UP = 6, ACTION_POINTER_2_UP = 262, ACTION_POINTER_3_UP = 518, ACTION_POINTER_4_UP = 774,
                         ACTION_POINTER_5_UP = 1030;
    static constexpr int NONE = -1;
    static constexpr int MAX_POINTERS = 10; // what more fingers do is not told

    struct Pointer {
        int id = 0;
        float x = 0, y = 0;
        float dx = 0, dy = 0, dt = 0; // movement since the last record, and the seconds that it took
    };

    MotionEvent() = default; // no record
    MotionEvent(int action, std::span<const Pointer> pointers, bool isMousePointer)
        : action_(action), pointerCount_(std::min(static_cast<int>(pointers.size()), MAX_POINTERS)),
          isMousePointer_(isMousePointer) {
        std::copy_n(pointers.begin(), pointerCount_, pointers_.begin());
    }
    MotionEvent(int action, std::initializer_list<Pointer> pointers, bool isMousePointer, bool isRightClick = false)
        : MotionEvent(action, std::span(pointers.begin(), pointers.size()), isMousePointer) {
        isRightClick_ = isRightClick;
    }

    bool IsEmpty() const { return action_ == NONE; }
    int GetAction() const { return action_; }
    int GetPointerCount() const { return pointerCount_; }
    const Pointer& GetPointer(int index = 0) const {
        CheckIndex(index, pointerCount_);
        return pointers_[index];
    }
    int GetPointerId(int index) const { return GetPointer(index).id; }
    float GetX(int index = 0) const { return GetPointer(index).x; }
    float GetY(int index = 0) const { return GetPointer(index).y; }
    float GetDeltaX(int index = 0) const { return GetPointer(index).dx; }
    float GetDeltaY(int index = 0) const { return GetPointer(index).dy; }
    float GetDeltaTime(int index = 0) const { return GetPointer(index).dt; }

    bool IsMousePointer() const { return isMousePointer_; }
    bool IsRightClick() const { return isRightClick_; } // the secondary mouse button

private:
    int action_ = NONE;
    int pointerCount_ = 0;
    std::array<Pointer, MAX_POINTERS> pointers_;
    bool isMousePointer_ = false, isRightClick_ = false;
};

} // namespace lumistra
