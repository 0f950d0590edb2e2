/*
 * Turns input events into the choice of a button. Pointer events are matched against the places
 * that the last Layout computed; keys go to the line first while it has the focus, and then move
 * the focus, scroll or choose. Handle answers NONE until a button is chosen, so the caller keeps
 * passing events and drawing in turn.
 */
#include "engine/DialogBox.h"

#include "engine/Keys.h"
#include "engine/Screen.h"

#include <algorithm>

namespace lumistra::engine {

DialogBox::DialogBox(std::string title, std::string message, std::vector<std::string> buttons)
    : title_(std::move(title)), message_(std::move(message)), buttons_(std::move(buttons)) {}

DialogBox::DialogBox(std::string title, std::string text, std::string hint, std::string cancel, std::string confirm)
    : title_(std::move(title)), message_(std::move(hint)), buttons_{std::move(cancel), std::move(confirm)},
      line_(std::move(text)), focus_(NONE) {}

int DialogBox::Handle(const InputEvent& event) {
    switch (event.type) {
    case InputEvent::Type::PointerDown:
    case InputEvent::Type::PointerMove:
    case InputEvent::Type::PointerUp: return HandlePointer(event);
    case InputEvent::Type::Wheel: Scroll(-event.notches * messagePlace_.height / 4); return NONE;
    default: break;
    }
    // What the line does not take goes on to the box's own keys.
    if (line_ && focus_ == NONE && line_->Handle(event)) return NONE;
    return event.type == InputEvent::Type::KeyDown ? HandleKey(event) : NONE;
}

int DialogBox::ButtonOfKey(int key) const {
    switch (key) {
    case keys::Return:
    // While the line has the focus, Return confirms it; Space has no button to choose then, as
    // focus_ itself is NONE.
    case keys::KeypadEnter: return focus_ == NONE ? CONFIRM : focus_;
    case keys::Space: return focus_;
    case keys::Escape: return line_ ? CANCEL : static_cast<int>(buttons_.size()) - 1;
    default: return NONE;
    }
}

int DialogBox::HandleKey(const InputEvent& event) {
    const float step = messagePlace_.height / 2;
    switch (event.key) {
    case keys::Tab: MoveFocus(event.isShift ? -1 : 1, true); break;
    case keys::Left: MoveFocus(-1); break;
    case keys::Right: MoveFocus(1); break;
    case keys::Up:
        if (line_)
            SetFocus(NONE);
        else if (isStacked_)
            MoveFocus(-1);
        else
            Scroll(-step);
        break;
    case keys::Down:
        if (line_ || isStacked_)
            MoveFocus(1);
        else
            Scroll(step);
        break;
    case keys::PageUp: Scroll(-step); break;
    case keys::PageDown: Scroll(step); break;
    // A held key may go on moving the focus or scrolling, but its repetitions choose nothing.
    default: return event.isRepeated ? NONE : ButtonOfKey(event.key);
    }
    return NONE;
}

void DialogBox::MoveFocus(int step, bool isAround) {
    const int first = line_ ? NONE : 0; // the line comes before button 0
    const int last = static_cast<int>(buttons_.size()) - 1;
    focus_ += step;
    // With a line and two buttons the range is -1 to 1: from button 1, Tab steps to 2 and wraps to
    // the line, while Right stays at 1.
    if (focus_ < first) focus_ = isAround ? last : first;
    if (focus_ > last) focus_ = isAround ? first : last;
}

int DialogBox::ButtonAt(float x, float y) const {
    const auto place = std::ranges::find_if(buttonPlaces_, [=](const BoxF& box) { return box.Contains(x, y); });
    return place == buttonPlaces_.end() ? NONE : static_cast<int>(place - buttonPlaces_.begin());
}

int DialogBox::HandlePointer(const InputEvent& event) {
    // Events count y from the lower edge of the screen, the boxes from the upper one.
    const float x = event.x, y = static_cast<float>(Screen::Height()) - event.y;
    pointed_ = ButtonAt(x, y);
    if (event.type == InputEvent::Type::PointerDown) {
        pressed_ = pointed_;
        isWriting_ = line_ && linePlace_.Contains(x, y);
        isScrolling_ = messagePlace_.Contains(x, y);
        if (isWriting_) {
            focus_ = NONE;
            line_->Point(x, event.isShift);
        }
    } else {
        if (isWriting_) line_->Point(x, true);
        // Dragging upwards makes y smaller, so the distance is positive and the text follows the
        // pointer.
        if (isScrolling_) Scroll(pointerY_ - y);
    }
    pointerY_ = y;
    if (event.type != InputEvent::Type::PointerUp) return NONE;
    isWriting_ = isScrolling_ = false;
    // Only a button on which the pointer went down and up again is chosen. Clearing pressed_ keeps
    // a further release from choosing it once more.
    const int pressed = std::exchange(pressed_, NONE);
    return pressed == pointed_ ? pressed : NONE;
}

} // namespace lumistra::engine
