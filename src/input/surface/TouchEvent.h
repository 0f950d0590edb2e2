#pragma once
// What happened to one touch area in one frame, as its surface tells it to whoever drew the area. An event is valid until the
// surface's next frame; whoever wants to keep something of it copies that.

#include "base/Point.h"
#include "core/Ref.h"

#include <array>
#include <string>

namespace lumistra {

class TouchComponent;

class TouchEvent {
public:
    static constexpr int TYPE_DOWN = 0;  // a touch began on the area
    static constexpr int TYPE_UP = 1;    // released over it
    static constexpr int TYPE_ENTER = 2; // the pointer came onto it
    static constexpr int TYPE_LEAVE = 3; // it is not touched any more
    static constexpr int TYPE_MOVE = 4;  // the pointer moves over it, but began elsewhere
    static constexpr int TYPE_CLICK = 5; // pressed and released without a drag
    static constexpr int TYPE_LOST = 6;  // after TYPE_LEAVE: the touch had begun on it
    static constexpr int TYPE_DRAG = 7;
    static constexpr int TYPE_GRID_DRAG = 8;    // by whole steps of the area's grid
    static constexpr int TYPE_CELL_DRAG = 9;    // over a cell of the area's table
    static constexpr int TYPE_CANCEL = 10;      // it vanished while it was touched
    static constexpr int TYPE_PINCH_START = 11; // two fingers
    static constexpr int TYPE_PINCH = 12;
    static constexpr int TYPE_ON = 13; // still touched at the end of the frame

    TouchEvent() = default;
    TouchEvent(int eventType, Ptr<TouchComponent> area) : type(eventType), component(area) {}

    // The area is being touched.
    static constexpr bool IsPositive(int type) {
        return type == TYPE_DOWN || type == TYPE_ENTER || type == TYPE_MOVE || (type >= TYPE_DRAG && type <= TYPE_CELL_DRAG);
    }
    bool IsPositive() const { return IsPositive(type); }
    bool IsPinch() const { return type == TYPE_PINCH_START || type == TYPE_PINCH; }
    std::string ToString() const;

    int type = 0;
    int x = 0, y = 0;   // the pointer at the end of the frame, in surface units
    int dx = 0, dy = 0; // TYPE_DRAG: since the start; TYPE_GRID_DRAG: steps since the last one; TYPE_CELL_DRAG: the cell
    float speedX = 0, speedY = 0; // pixels a second
    int pinch = 0;                // change of the distance between the fingers since the last TYPE_PINCH, in surface units
    std::array<Point, 2> pinchPointBegin, pinchPointNow; // both fingers, in screen pixels
    Ptr<TouchComponent> component;
};

} // namespace lumistra
