// The touch frame, which makes touch events of what the pointers did:
//     DoBegin cancels touches whose areas are gone,
//     DoEvent offers the pointer to one area after the other, and collects what that means for the area in taskBuffer_,
//     DoEnd settles which of these events are told and on which areas the touch now lies, and delivers them.
// startTouchList_ holds the areas on which a touch began, lastTouchList_ those that it lay on in the last frame. Their areas are
// of earlier repaints, so that they are found by key.

#include "core/Finally.h"
#include "core/IntMath.h"
#include "input/surface/SurfaceBase.h"
#include "input/surface/TouchValueAccessor.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace lumistra {

namespace {

constexpr float CLICK_RADIUS = 15; // surface units; whoever moves farther drags

template <class List>
auto FindKey(List& points, std::int64_t key) {
    return std::ranges::find_if(points, [key](const auto& point) { return point.GetKey() == key; });
}
template <class List>
bool HasKey(const List& points, std::int64_t key) {
    return FindKey(points, key) != points.end();
}

// The area as the last repaint registered it. Where several share id and value, like the arrows of a table's rows, it is the
// one in the same place.
Ptr<TouchComponent> FindAgain(const SurfaceBase& surface, const TouchComponent& area) {
    for (int i = 0; i < surface.GetComponentLength(); ++i) {
        const Ptr<TouchComponent> now = surface.GetComponent(i);
        if (now->GetKey() == area.GetKey() && now->x == area.x && now->y == area.y) return now;
    }
    return surface.GetComponent(area.id, area.value);
}

} // namespace

Ptr<TouchEvent> SurfaceBase::CreateTouchEvent(int type, Ptr<TouchComponent> component) {
    if (eventCount_ == eventPool_.size()) eventPool_.emplace_back();
    TouchEvent& event = eventPool_[eventCount_++];
    event = TouchEvent(type, component);
    return &event;
}
TouchEvent& SurfaceBase::AddTask(int type, TouchComponent& component) {
    taskBuffer_.push_back(CreateTouchEvent(type, &component));
    return *taskBuffer_.back();
}
void SurfaceBase::AddTasks(std::initializer_list<int> types, TouchComponent& component) {
    for (const int type : types) AddTask(type, component);
}

void SurfaceBase::AddStartPoint(TouchComponent& component, const Point& point) {
    startTouchList_.push_back(MakeTouchPoint(component, point));
}
SurfaceBase::TouchPoint SurfaceBase::MakeTouchPoint(TouchComponent& component, const Point& point) {
    const auto x = static_cast<float>(point.X), y = static_cast<float>(point.Y);
    return {&component, x, y, x, y};
}

void SurfaceBase::DoBegin() {
    BeginFrame();
    touchEvents_.clear();
    taskBuffer_.clear();
    eventCount_ = 0;
    CancelVanished(startTouchList_);
    CancelVanished(lastTouchList_);
    TouchComponent::SortByPriority(components_);
    if (last_.IsEmpty()) return;
    const Point point = ToLocal(last_);
    lastTouchX = point.X;
    lastTouchY = point.Y;
}

// As long as one area of the list is still there, all of its points stay.
void SurfaceBase::CancelVanished(TouchPoints& points) {
    if (std::ranges::any_of(components_, [&](const auto& component) { return HasKey(points, component->GetKey()); })) return;
    for (auto point = points.rbegin(); point != points.rend(); ++point)
        touchEvents_.push_back(CreateTouchEvent(TouchEvent::TYPE_CANCEL, point->component));
    points.clear();
}

bool SurfaceBase::DoEvent(TouchComponent& component) {
    if (last_.IsEmpty()) return false;
    const Point point = ToLocal(last_);
    const int action = last_.event.GetAction();
    if (!component.Contains(point.X, point.Y)) return false;
    const bool beganElsewhere = touchDownComponentId_ != -1 && touchDownComponentId_ != component.id;
    if (component.Check(TouchOption::FLAG_SAME_ID) && action != MotionEvent::ACTION_DOWN && beganElsewhere) return false;

    const std::size_t firstTask = taskBuffer_.size();
    if (action == MotionEvent::ACTION_DOWN) Press(component, point);
    if (action == MotionEvent::ACTION_UP) Release(component, point);
    if (action == MotionEvent::ACTION_MOVE) Move(component, point);
    Pinch(component, firstTask);
    return !component.Check(TouchOption::FLAG_THROUGH);
}

// The frame began with a press on the area.
bool SurfaceBase::IsPressedNow(const TouchComponent& component) const {
    if (start_.event.GetAction() != MotionEvent::ACTION_DOWN) return false;
    const Point point = ToLocal(start_);
    return component.Contains(point.X, point.Y);
}

void SurfaceBase::Press(TouchComponent& component, const Point& point) {
    const std::int64_t key = component.GetKey();
    if (HasKey(lastTouchList_, key)) return;
    AddTask(TouchEvent::TYPE_ENTER, component);
    if (HasKey(startTouchList_, key)) return;
    touchDownComponentId_ = component.id;
    AddTask(TouchEvent::TYPE_DOWN, component);
    AddStartPoint(component, point);
}

void SurfaceBase::Release(TouchComponent& component, const Point& point) {
    const std::int64_t key = component.GetKey();
    if (!HasKey(lastTouchList_, key)) {
        if (!IsPressedNow(component)) // came and was lifted in this frame, pressed elsewhere
            return AddTasks({TouchEvent::TYPE_ENTER, TouchEvent::TYPE_UP, TouchEvent::TYPE_LEAVE}, component);
        // Pressed and released within one frame, in which nobody hears that the pointer came.
        touchDownComponentId_ = component.id;
        return AddTasks(
            {TouchEvent::TYPE_DOWN, TouchEvent::TYPE_CLICK, TouchEvent::TYPE_UP, TouchEvent::TYPE_LEAVE, TouchEvent::TYPE_LOST},
            component);
    }
    if (const auto start = FindKey(startTouchList_, key); start != startTouchList_.end()) {
        const float dx = start->x - static_cast<float>(point.X), dy = start->y - static_cast<float>(point.Y);
        if (dx * dx + dy * dy < CLICK_RADIUS * CLICK_RADIUS)
            AddTask(TouchEvent::TYPE_CLICK, component);
        else
            Drag(component, *start, point);
    }
    AddTask(TouchEvent::TYPE_UP, component); // AddLeaves tells the rest
}

void SurfaceBase::Move(TouchComponent& component, const Point& point) {
    const std::int64_t key = component.GetKey();
    const auto start = FindKey(startTouchList_, key);
    const bool hasStart = start != startTouchList_.end();
    if (HasKey(lastTouchList_, key)) {
        if (hasStart)
            Drag(component, *start, point);
        else
            AddTask(TouchEvent::TYPE_MOVE, component);
        return;
    }
    AddTask(TouchEvent::TYPE_ENTER, component);
    if (!IsPressedNow(component)) return;
    // Pressed and moved within one frame. This drag counts from the press, those that follow count from here.
    touchDownComponentId_ = component.id;
    AddTask(TouchEvent::TYPE_DOWN, component);
    const Point from = ToLocal(start_);
    TouchEvent& drag = AddTask(TouchEvent::TYPE_DRAG, component);
    drag.dx = point.X - from.X;
    drag.dy = point.Y - from.Y;
    if (hasStart) startTouchList_.erase(start);
    AddStartPoint(component, point);
}

// Within one step of its grid an area is dragged like one without a grid.
void SurfaceBase::Drag(TouchComponent& component, TouchPoint& start, const Point& point) {
    const Ptr<TouchOption> option = component.option;
    const bool hasGrid = option && (option->dragGridW > 0 || option->dragGridH > 0);
    if (hasGrid && DragByGrid(component, start, point)) return;
    if (option && option->dragCell) return DragInCells(component, point);
    TouchEvent& drag = AddTask(TouchEvent::TYPE_DRAG, component);
    drag.dx = ToInt(static_cast<float>(point.X) - start.x);
    drag.dy = ToInt(static_cast<float>(point.Y) - start.y);
}

namespace {

// The limit counts only where it is set; NO_LIMIT compares as false.
float Limit(int position, float first, float last) {
    int limited = position;
    if (static_cast<float>(limited) < first) limited = ToInt(first);
    if (static_cast<float>(limited) > last) limited = ToInt(last);
    return static_cast<float>(limited);
}

// Whole steps from the base to the position; the base follows.
int TakeSteps(float position, float step, float& base) {
    const int steps = step > 0 ? ToInt((position - base) / step) : 0;
    base += step * static_cast<float>(steps);
    return steps;
}

// The column or row under the position. The cells of the gap count as one: with gapCell 2 and gapSpan 3, the cells 2, 3 and 4 are
// cell 2, and 5 is cell 3.
int FindCell(int position, int begin, int length, int count, const TouchOption::CellGrid& grid) {
    if (count < 2) return 0;
    const float size = static_cast<float>(length) / static_cast<float>(count);
    int cell = ToInt(static_cast<float>(position - begin) / size);
    if (cell >= grid.gapCell + grid.gapSpan)
        cell -= grid.gapSpan - 1;
    else if (cell > grid.gapCell)
        cell = grid.gapCell;
    return std::clamp(cell, 0, count - 1);
}

} // namespace

// False: the pointer is still in the same step.
bool SurfaceBase::DragByGrid(TouchComponent& component, TouchPoint& start, const Point& point) {
    TouchOption& option = *component.option;
    SetScrollLimits(component, start); // in the option
    const float x = Limit(point.X, option.dragLeft, option.dragRight), y = Limit(point.Y, option.dragTop, option.dragBottom);
    const int columns = TakeSteps(x, option.dragGridW, start.dragBaseX), rows = TakeSteps(y, option.dragGridH, start.dragBaseY);
    if (columns == 0 && rows == 0) return false;
    TouchEvent& drag = AddTask(TouchEvent::TYPE_GRID_DRAG, component);
    drag.dx = columns;
    drag.dy = rows;
    return true;
}

// An area that scrolls a list, of which args tells the number of entries and how many are visible, cannot be dragged beyond
// the list's ends: with the entries 3 to 6 of 10 visible, by 3 steps either way.
void SurfaceBase::SetScrollLimits(const TouchComponent& component, const TouchPoint& start) {
    constexpr float SLACK = 1;
    TouchOption& option = *component.option;
    const bool isLimited = !std::isnan(option.dragTop) || !std::isnan(option.dragLeft);
    const bool hasSetting = component.value != 0 && component.value != -1;
    if (isLimited || !hasSetting || option.args.IsEmpty()) return;
    const int first = GetTouchValue(component, TouchSetting::KindOf(component.value)); // the entry at the top
    const int total = option.args[0], visible = option.args[1], after = total - first - visible;
    const auto limit = [&](float base, float step, float& low, float& high) {
        low = static_cast<float>(ToInt(base - step * static_cast<float>(first) - SLACK));
        high = static_cast<float>(ToInt(step * static_cast<float>(after) + base + SLACK));
    };
    if (option.dragGridH > 0)
        limit(start.dragBaseY, option.dragGridH, option.dragTop, option.dragBottom);
    else
        limit(start.dragBaseX, option.dragGridW, option.dragLeft, option.dragRight);
}

void SurfaceBase::DragInCells(TouchComponent& component, const Point& point) {
    const TouchOption::CellGrid& grid = *component.option->dragCell;
    TouchEvent& drag = AddTask(TouchEvent::TYPE_CELL_DRAG, component);
    drag.dx = FindCell(point.X, grid.x, grid.w, grid.xcells, grid);
    drag.dy = FindCell(point.Y, grid.y, grid.h, grid.ycells, grid);
}

// Its events come after the area's first positive ones.
void SurfaceBase::Pinch(TouchComponent& component, std::size_t firstTask) {
    if (pinch_.GetDistance() == 0) return;
    for (const Point& finger : pinch_.GetBegin()) {
        const Point point = ToLocal(static_cast<float>(finger.X), static_cast<float>(finger.Y));
        if (!component.Contains(point.X, point.Y)) return;
    }
    auto place = std::find_if(taskBuffer_.begin() + static_cast<std::ptrdiff_t>(firstTask), taskBuffer_.end(),
                              [](const auto& event) { return !event->IsPositive(); });
    const auto insert = [&](int type, int distance) {
        const Ptr<TouchEvent> event = CreateTouchEvent(type, &component);
        event->pinch = distance;
        event->pinchPointBegin = pinch_.GetBegin();
        event->pinchPointNow = pinch_.GetNow();
        place = taskBuffer_.insert(place, event) + 1;
    };
    if (pinch_.isStart) insert(TouchEvent::TYPE_PINCH_START, 0);
    insert(TouchEvent::TYPE_PINCH, ToInt(pinch_.GetDistance() / GetScale()));
    pinch_.ClearDistance();
}

void SurfaceBase::DoEnd() {
    const Finally end{[this] { EndFrame(); }}; // also when a receiver fails: the pointer must not act twice

    const bool isCleared = std::exchange(clearTouchEvent_, false);
    if (isCleared) EndTouch();
    if (invalidTouchFrames_ > 0) { // nobody hears of the pointers, but for the end of the touch
        --invalidTouchFrames_;
        last_ = {};
        ClearTouchPoints();
        if (!isCleared) touchEvents_.clear();
    }
    const std::size_t frameBegin = touchEvents_.size();
    if (!last_.IsEmpty()) Settle();
    AddStillTouched(frameBegin);
    PlaceEvents();
    Deliver();
}

bool SurfaceBase::IsTouchedNow(const Ptr<TouchComponent>& component) const {
    return std::ranges::any_of(taskBuffer_,
                               [&](const auto& event) { return event->component == component && event->IsPositive(); });
}

// What was asked for by ClearTouchEvent: the touched areas learn that it is over.
void SurfaceBase::EndTouch() {
    for (const Ptr<TouchComponent>& component : components_) {
        if (IsTouchedNow(component) && !HasKey(lastTouchList_, component->GetKey()))
            lastTouchList_.push_back(MakeTouchPoint(*component, Point()));
    }
    AddLeaves(true);
    ClearTouchPoints();
    touchEvents_.assign(taskBuffer_.begin(), taskBuffer_.end());
}

void SurfaceBase::Settle() {
    AddLeaves(false);
    FindTouchedAreas();
    pinch_.isStart = false;
    ChooseEvents();

    const int action = last_.event.GetAction();
    touch_ = action == MotionEvent::ACTION_DOWN || action == MotionEvent::ACTION_MOVE;
    if (!touch_) ClearTouchPoints();
}

void SurfaceBase::FindTouchedAreas() {
    const Point point = ToLocal(last_);
    lastTouchList_.clear();
    for (const Ptr<TouchComponent>& component : components_) {
        if (IsTouchedNow(component)) lastTouchList_.push_back(MakeTouchPoint(*component, point));
    }
    std::erase_if(startTouchList_, [this](const TouchPoint& start) { return !HasKey(lastTouchList_, start.GetKey()); });
}

// A pinch is nothing else at the same time.
void SurfaceBase::ChooseEvents() {
    const bool isPinch = std::ranges::any_of(taskBuffer_, [](const auto& event) { return event->IsPinch(); });
    for (const Ptr<TouchEvent>& event : taskBuffer_) {
        const bool isEnd = event->type == TouchEvent::TYPE_LEAVE || event->type == TouchEvent::TYPE_LOST;
        if (!isPinch || event->IsPinch() || isEnd) touchEvents_.push_back(event);
    }
}

// For every touched area whose last event in this frame, if any, does not say that it is still touched. At the end of the touch
// (isEnd) for all of them.
void SurfaceBase::AddLeaves(bool isEnd) {
    for (auto point = lastTouchList_.rbegin(); point != lastTouchList_.rend(); ++point) {
        const std::int64_t key = point->GetKey();
        const auto last = std::find_if(taskBuffer_.rbegin(), taskBuffer_.rend(),
                                       [key](const auto& event) { return event->component->GetKey() == key; });
        if (!isEnd && last != taskBuffer_.rend() && (*last)->IsPositive()) continue;
        const Ptr<TouchComponent> component = FindAgain(*this, *point->component);
        if (!component) continue;
        const auto place = last == taskBuffer_.rend() ? taskBuffer_.end() : last.base(); // behind the area's last event
        const auto leave = taskBuffer_.insert(place, CreateTouchEvent(TouchEvent::TYPE_LEAVE, component));
        if (HasKey(startTouchList_, key)) taskBuffer_.insert(leave + 1, CreateTouchEvent(TouchEvent::TYPE_LOST, component));
    }
}

// Their events come behind the first positive one of this frame, whose events begin at frameBegin, and so the last area's first;
// without one they come at the end.
void SurfaceBase::AddStillTouched(std::size_t frameBegin) {
    for (const TouchPoint& point : lastTouchList_) {
        const Ptr<TouchComponent> now = FindAgain(*this, *point.component);
        auto place = std::find_if(touchEvents_.begin() + static_cast<std::ptrdiff_t>(frameBegin), touchEvents_.end(),
                                  [](const auto& event) { return event->IsPositive(); });
        if (place != touchEvents_.end()) ++place;
        touchEvents_.insert(place, CreateTouchEvent(TouchEvent::TYPE_ON, now ? now : point.component));
    }
}

void SurfaceBase::PlaceEvents() {
    const MotionEventRecord& record = last_.IsEmpty() ? last2_ : last_;
    if (record.IsEmpty()) return;
    const Point point = ToLocal(record);
    const MotionEvent::Pointer& pointer = record.event.GetPointer();
    for (const Ptr<TouchEvent>& event : touchEvents_) {
        if (event->type == TouchEvent::TYPE_CANCEL) continue;
        event->x = point.X;
        event->y = point.Y;
        event->speedX = pointer.dt > 0 ? pointer.dx / pointer.dt : 0;
        event->speedY = pointer.dt > 0 ? pointer.dy / pointer.dt : 0;
    }
}

} // namespace lumistra
