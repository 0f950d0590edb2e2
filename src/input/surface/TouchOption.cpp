/*
 * Hands out pooled records and fills the parts that need more than a plain assignment. Each
 * factory takes a record that the pool has just reset and locked, so a caller names only what
 * differs from the defaults. The setters answer the record itself, which lets calls chain.
 */
#include "input/surface/TouchOption.h"

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "core/Lasting.h"

#include <algorithm>
#include <utility>

namespace lumistra {

TouchOption::Numbers::Numbers(std::initializer_list<int> values) : length_(static_cast<int>(values.size())) {
    // Comes before the copy, which does not look at the array's end itself: nine values would run
    // past it.
    CheckRange(0, length_, CAPACITY);
    std::ranges::copy(values, values_.begin());
}

TouchPool<TouchOption>& TouchOption::Pool() {
    return Only<TouchPool<TouchOption>>();
}

Ptr<TouchOption> TouchOption::Create(int flag) {
    return Pool().Take().Flag(flag);
}

Ptr<TouchOption> TouchOption::Drag(float gridX, float gridY, int flag) {
    const Ptr<TouchOption> option = Create(flag);
    option->dragGridW = gridX;
    option->dragGridH = gridY;
    return option;
}
Ptr<TouchOption> TouchOption::Drag(int x, int y, int w, int h, int xcells, int ycells, int flag) {
    const Ptr<TouchOption> option = Create(flag);
    option->dragCell = {x, y, w, h, xcells, ycells};
    return option;
}

Ptr<TouchOption> TouchOption::Copy(const TouchOption& option) {
    TouchOption& copy = Pool().Take();
    copy = option;
    // The assignment also brings the source's lock and count. A count above 0 would keep the copy
    // locked through the next Release, though nobody has counted it yet.
    copy.isLock = true;
    copy.hasCount = 0;
    return &copy;
}

Ptr<TouchOption> TouchOption::OnTouchEvent(OnTouchEventDelegate callback) {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    const Ref<FormBase> form = forms ? forms->GetCurrentForm() : nullptr;
    onTouchEvent = std::move(callback);
    // Kept apart from the weak reference, so that IsAbandoned can tell a form that is gone from a
    // callback that was set without one.
    hasForm_ = static_cast<bool>(form);
    form_ = form;
    return this;
}

Ptr<TouchOption> TouchOption::Button(Joystick::Buttons btn, int x, int y, int anchor, int scale) {
    button.reset();
    if (btn != Joystick::Buttons::None) button = {btn, x, y, anchor, scale};
    return this;
}

void TouchOption::Dispose() {
    onTouchEvent = nullptr;
    args = {};
    margin.reset();
    dragCell.reset();
    button.reset();
    dragTop = dragBottom = dragLeft = dragRight = NO_LIMIT;
}

} // namespace lumistra
