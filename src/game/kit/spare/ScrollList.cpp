/*
 * Keeps a selection and a pixel offset for a list and moves the two together. Control first
 * changes the value by the keys; Scroll then shifts camY_ or camX_ until the row of that value
 * shows. Dragging writes the same offsets: OnTouchCamera moves them under the finger and leaves a
 * speed, which CameraUpdate uses up frame by frame. scrollValue_ is derived from the offset in
 * Scroll alone, so after a drag it is right again only with the next update. Steps and column
 * counts are divisors and must not be 0.
 */
#include "game/kit/spare/ScrollList.h"

#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchEvent.h"
#include "input/surface/TouchOption.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace lumistra {

// select_ keeps its old index. ResetCamera scrolls to it, and the next Update cuts it to the end
// of a shorter list.
void ScrollList::Init(Items list, int showMax, int step, int div, int stepX) {
    list_ = std::move(list);
    showMax_ = showMax;
    STEP_Y = step;
    div_ = div;
    STEP_X = stepX;
    ResetCamera();
}
// Control reads the keys here too, but its answer is dropped, so select_ stays.
void ScrollList::ResetCamera() {
    ForceUpdateSlipScroll();
    Control(VERTICAL, OwnLayout(), select_);
}
void ScrollList::ResetSlipCameraValue() {
    speed_ = rest_ = {};
    lastDrag_.reset();
    touchDragCamera_ = false;
    touchStart_.reset();
    camX_ = camY_ = 0;
    ForceUpdateSlipScroll();
}

Ref<Object> ScrollList::GetSelectItem(int index) const {
    const bool exists = index >= 0 && index < static_cast<int>(list_.size());
    return exists ? list_[index] : nullptr;
}

int ScrollList::Update() {
    return select_ = Control(VERTICAL, OwnLayout(), select_);
}
int ScrollList::SlipScrollControl(int add) {
    // The highest row that may stand at the top: 10 items in one column with 4 visible give 10 - 4
    // = 6.
    const int rows = (static_cast<int>(list_.size()) + div_ - 1) / div_, last = std::max(rows - showMax_ / div_, 0);
    camY_ = static_cast<float>(std::clamp(GetSlipScrollValue(STEP_Y) + add, 0, last) * STEP_Y);
    // Only the upper end is cut here, to -1 for an empty list; MoveSelection raises what is left
    // below 0.
    select_ = std::min(select_ + add * div_, static_cast<int>(list_.size()) - 1);
    return Update();
}

int ScrollList::Control(Axis axis, const Layout& layout, int value) {
    const int moved = MoveSelection(axis, layout, value);
    Scroll(axis, layout, moved);
    return moved;
}

// Along the list it goes around; across it, with several columns, it stays in its row.
int ScrollList::MoveSelection(Axis axis, const Layout& layout, int value) {
    Canvas& canvas = Canvas::GetInstance();
    const bool up = canvas.CheckKeyRepeat(Canvas::KEY_UP), down = canvas.CheckKeyRepeat(Canvas::KEY_DOWN);
    const bool left = canvas.CheckKeyRepeat(Canvas::KEY_LEFT), right = canvas.CheckKeyRepeat(Canvas::KEY_RIGHT);
    const auto [back, forth, sideBack, sideForth] =
        axis == VERTICAL ? std::array{up, down, left, right} : std::array{left, right, up, down};
    const int last = layout.listSize - 1, div = layout.div;
    if (div >= 2 && (sideBack || sideForth)) {
        // Adding div keeps the step to the left of column 0 positive: item 3 in 3 columns gives (0
        // + 3 - 1) % 3 = 2, and so item 5.
        const int column = (value % div + div - sideBack + sideForth) % div;
        value = value / div * div + column;
    } else if (back) {
        // Past the top it is the very last item, not the same column: item 1 of 7 in 3 columns
        // goes to 6.
        value = value - div < 0 ? last : value - div;
    } else if (forth) {
        value = value + div > last ? 0 : value + div;
    }
    // In a last row that is not full, a step across can point past the end and becomes the last
    // item. An empty list has last = -1 and answers 0.
    return std::max(std::min(value, last), 0);
}

// Brings the selected row into view, by the shortest way, when it is another one than before; until then the list stays where a
// finger put it. A list of another size begins at its top.
void ScrollList::Scroll(Axis axis, const Layout& layout, int value) {
    const auto [listSize, showMax, step, div] = layout;
    float& camera = axis == VERTICAL ? camY_ : camX_;
    // Rows are compared, not items, so a step across the columns does not scroll.
    const Seen now = {value / div, listSize};
    if (seen_ != now) {
        if (!seen_ || seen_->listSize != listSize) {
            scrollValue_ = 0;
            camera = 0;
        }
        seen_ = now;
        const int row = now.row - scrollValue_ / div;
        if (row < 0) camera = static_cast<float>(now.row * step);
        // Puts the row at the bottom of the view: value 7 with showMax 4, div 1 and step 32 gives
        // 4 * 32 = 128, which shows items 4 to 7.
        if (row >= showMax / div) camera = static_cast<float>((value - showMax + div) / div * step);
        camera = std::max(camera, 0.0f);
    }
    // Done without a new selection too, so that it follows a drag: camera 70 with step 32 and div
    // 2 gives item 4.
    scrollValue_ = static_cast<int>(camera) / step * div;
}

void ScrollList::AddTouchSlipScroll(Graphics& g, int x, int y, int w, int h, int step, int num, int showMax, int div) {
    constexpr int ANYWHERE = 1000;
    // 10 items in 3 columns with 6 visible give (10 - 6 + 3) / 3 = 2, and 3 with the row that is
    // not full.
    int rows = (num - showMax + div) / div; // the hidden ones, and one of room below the last
    if (div >= 2 && num % div != 0) ++rows; // the last one is not full
    const int limit = std::max(rows * step, 0);
    if (GameView::GetInstance()->CheckFirstTouch(GameView::ID_CAMERA))
        GameView::AddTouch(g, GameView::ID_CAMERA, -ANYWHERE, -ANYWHERE, 2 * ANYWHERE, 2 * ANYWHERE, limit,
                           TouchOption::Drag(1, 1, TouchOption::FLAG_CANCEL_SCREEN_LIMIT));
    else
        GameView::AddTouch(g, GameView::ID_CAMERA, x, y, w, h, limit, TouchOption::Drag(1, 1));
}

void ScrollList::OnTouchCamera(int type, int limit, const TouchEvent& e) {
    // 3 and 2 pixels make 13, still a tap; 4 and 0 make 16, a drag.
    constexpr int TAP = 15; // the square of the distance from which on it is a drag
    if (type == TouchEvent::TYPE_DOWN) {
        lastDrag_.reset();
        speed_ = {};
        touchDragCamera_ = true;
        touchStart_ = {e.x, e.y};
        isDrag_ = false;
    }
    if (type == TouchEvent::TYPE_GRID_DRAG) {
        if (touchDragCamera_) SetCamera(camX_ - static_cast<float>(e.dx), camY_ - static_cast<float>(e.dy), limit);
        if (touchDragCamera_ && touchStart_) {
            const int dx = e.x - touchStart_->x, dy = e.y - touchStart_->y;
            isDrag_ = isDrag_ || dx * dx + dy * dy >= TAP;
        }
        lastDrag_ = {e.dx, e.dy};
    }
    if (type == TouchEvent::TYPE_UP) {
        // lastDrag_ is empty when no drag came since the finger went down, so a tap leaves no
        // speed.
        if (touchDragCamera_ && lastDrag_) {
            speed_ = {static_cast<float>(e.dx - lastDrag_->x), 0, static_cast<float>(e.dy - lastDrag_->y)};
            rest_ = {};
        }
        touchDragCamera_ = isDrag_ = false;
        touchStart_.reset();
    }
}

void ScrollList::CameraUpdate() {
    constexpr float SLOWING = 1.25f, SLOWEST = 0.5f;
    if (speed_.x_ == 0 && speed_.z_ == 0) return;
    // The offset moves by whole pixels and the fraction is carried on: a speed of 3 moves 3, then
    // 2 of 2.4, then 2 of 0.4 + 1.92.
    rest_.Add(speed_);
    speed_ = speed_ / SLOWING;
    for (float* speed : {&speed_.x_, &speed_.z_})
        if (std::abs(*speed) < SLOWEST) *speed = 0;
    const Vector3D whole(std::trunc(rest_.x_), 0, std::trunc(rest_.z_));
    rest_ = rest_ - whole;
    SetCamera(camX_ + whole.x_, camY_ + whole.z_);
}
// Both offsets share limit_, which is 0 until the other overload sets it; until then this puts
// them to 0. Scroll writes them without this bound.
void ScrollList::SetCamera(float x, float y) {
    camX_ = std::clamp(x, 0.0f, static_cast<float>(limit_));
    camY_ = std::clamp(y, 0.0f, static_cast<float>(limit_));
}
void ScrollList::SetCamera(float x, float y, int limit) {
    limit_ = limit;
    SetCamera(x, y);
}

} // namespace lumistra
