#pragma once
// A touch area: a rectangle of a surface with an id and a value, registered anew by whatever draws it. Two areas with the
// same id and value are the same area from frame to frame.

#include "base/BitUtil.h"
#include "core/Box.h"
#include "core/Ref.h"
#include "input/surface/TouchOption.h"

#include <cstdint>
#include <limits>
#include <span>

namespace lumistra {

class SurfaceBase;
class UIComponent;

class TouchComponent {
public:
    static constexpr int NO_PAINT = std::numeric_limits<int>::max();

    std::int64_t GetKey() const { return GetKey(id, value); }
    static std::int64_t GetKey(int id, int value) { return BitUtil::Join(id, value); }
    static int GetId(std::int64_t key) { return static_cast<int>(key >> 32); }
    static int GetValue(std::int64_t key) { return static_cast<int>(key); }

    int GetPriority() const; // the highest is touched first
    // Ascending; equal ones keep their order. Needs no memory, and hardly any time where little is out of order.
    static void SortByPriority(std::span<Ptr<TouchComponent>> components);
    bool Check(int bit) const { return option && option->Check(bit); }
    bool Contains(int px, int py) const { return Box{x, y, width, height}.Contains(px, py); } // surface units

    void SetPaint(int px, int py) { paintX = px, paintY = py; }
    void SetPaint(int px, int py, int frame) { paintX = px, paintY = py, paintFrame = frame; }

    Ptr<SurfaceBase> surface_;
    int id = -1;
    int x = 0, y = 0, width = 0, height = 0;
    int value = 0;
    Ptr<TouchOption> option;
    int paintX = NO_PAINT, paintY = NO_PAINT, paintFrame = 0; // where it shows a mark
    Weak<UIComponent> component;                              // that drew it

    bool isLock = false; // in use
    int hasCount = 0;    // offscreen pictures that keep it, to register it wherever they show
};

} // namespace lumistra
