#pragma once
// The list of a menu: keys move the selection around, a finger drags the rows, and the selected one stays in view. It draws
// nothing; the screen asks it where it stands.

#include "base/Vector3D.h"
#include "core/Ref.h"

#include <functional>
#include <optional>
#include <vector>

namespace lumistra {

class Graphics;
class TouchEvent;

class ScrollList {
public:
    using Items = std::vector<Ref<Object>>;
    using SetList = std::function<Items()>;

    // showMax items are visible at once, in div columns of rows `step` high. stepX is only kept.
    ScrollList(Items list, int showMax, int step, int div = 1, int stepX = 0) {
        Init(std::move(list), showMax, step, div, stepX);
    }
    ScrollList(const SetList& set, int showMax, int step, int div = 1, int stepX = 0)
        : ScrollList(set(), showMax, step, div, stepX) {}
    void Init(Items list, int showMax, int step, int div, int stepX);
    void ResetCamera();                             // Update from the top of the list, but without a change of select_
    void ResetSlipCameraValue();                    // back to the top, and nothing moves any more
    void ForceUpdateSlipScroll() { seen_.reset(); } // the next update begins at the top of the list

    int scrollValue_ = 0;       // the first visible item
    float camX_ = 0, camY_ = 0; // by how many pixels the list is moved

    // --- With its own items and selection
    Items list_;
    int showMax_ = 1, STEP_X = 0, STEP_Y = 1, div_ = 1;
    int select_ = 0;
    int Update();                   // once a frame in which the list takes keys; answers select_
    int SlipScrollControl(int add); // a page of so many rows on, or back
    // The same with other sizes, and to the side.
    int SlipScrollControl(int listSize, int showMax, int stepH) { return SlipScrollControl(listSize, showMax, stepH, div_); }
    int SlipScrollControl(int listSize, int showMax, int stepH, int div) {
        return select_ = SlipScrollControl(listSize, showMax, stepH, div, select_);
    }
    int SlipHorizontallScrollControl(int listSize, int showMax, int stepW, int div = 1) {
        return select_ = SlipHorizontallScrollControl(listSize, showMax, stepW, div, select_);
    }
    void SlipScrollUpdate(int listSize, int showMax, int stepH) { SlipScrollUpdate(select_, listSize, showMax, stepH); }
    // Of four numbers the last is div here; those of SlipScrollUpdate begin with the value.
    void SlipHorizontallScrollUpdate(int listSize, int showMax, int stepW, int div = 1) {
        SlipHorizontallScrollUpdate(select_, listSize, showMax, stepW, div);
    }
    // None where there is no such item; one of another type is a failure.
    Ref<Object> GetSelectItem(int index) const;
    template <class T>
    Ref<T> GetSelectItem() const {
        return Cast<T>(GetSelectItem(select_));
    }

    // --- With items and a selection that the screen keeps:
    //         selected = scroll.SlipScrollControl(size, 4, 32, 1, selected);
    // Control reads the keys, brings the selection into view and answers it; Update only brings it into view.
    int SlipScrollControl(int listSize, int showMax, int stepH, int div, int value) {
        return Control(VERTICAL, {listSize, showMax, stepH, div}, value);
    }
    int SlipHorizontallScrollControl(int listSize, int showMax, int stepW, int div, int value) {
        return Control(HORIZONTAL, {listSize, showMax, stepW, div}, value);
    }
    void SlipScrollUpdate(int value, int listSize, int showMax, int stepH, int div = 1) {
        Scroll(VERTICAL, {listSize, showMax, stepH, div}, value);
    }
    void SlipHorizontallScrollUpdate(int value, int listSize, int showMax, int stepW, int div) {
        Scroll(HORIZONTAL, {listSize, showMax, stepW, div}, value);
    }
    int GetSlipScrollValue(int stepH) const { return static_cast<int>(camY_) / stepH; } // the first visible row
    int GetSlipHorizontallScrollValue(int stepW) const { return static_cast<int>(camX_) / stepW; }

    // --- Dragging. The area goes on while the finger is outside of it.
    static void AddTouchSlipScroll(Graphics& g, int x, int y, int w, int h, int step, int num, int showMax, int div = 1);
    void OnTouchCamera(int type, int limit, const TouchEvent& e); // limit: in pixels, the value of the area
    void CameraUpdate();                                          // once a frame: what is left of a drag
    void SetCamera(float x, float y);
    void SetCamera(float x, float y, int limit);
    bool IsDrag() const { return isDrag_; } // the finger has moved too far for a tap

private:
    enum Axis { HORIZONTAL, VERTICAL };
    struct Layout {
        int listSize, showMax, step, div;
    };
    Layout OwnLayout() const { return {static_cast<int>(list_.size()), showMax_, STEP_Y, div_}; }
    int Control(Axis axis, const Layout& layout, int value);
    static int MoveSelection(Axis axis, const Layout& layout, int value);
    void Scroll(Axis axis, const Layout& layout, int value);

    struct Seen {
        int row, listSize;
        friend bool operator==(const Seen&, const Seen&) = default;
    };
    std::optional<Seen> seen_; // at the last scrolling; meanwhile the list stays where a finger put it

    struct Delta {
        int x, y;
    };
    bool touchDragCamera_ = false, isDrag_ = false;
    std::optional<Delta> touchStart_, lastDrag_;
    Vector3D speed_, rest_; // after a drag, in x and z: pixels a frame, and the part of a pixel that is still due
    int limit_ = 0;         // of both offsets
};

} // namespace lumistra
