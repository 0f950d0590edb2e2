#pragma once
// The box with which the program asks its player something outside its own screens: a message with buttons, or one line to
// write. It lies in the middle of the screen, over the dimmed picture.

#include "core/Box.h"
#include "engine/LineField.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::engine {

class DialogBox {
public:
    static constexpr int NONE = -1;
    static constexpr int CANCEL = 0, CONFIRM = 1; // the buttons below a line

    DialogBox(std::string title, std::string message, std::vector<std::string> buttons);
    // With a line to write, which has the focus as long as no button has. The message is a hint for it.
    DialogBox(std::string title, std::string text, std::string hint, std::string cancel, std::string confirm);
    DialogBox(const DialogBox&) = delete;

    // The button that the event chooses, or NONE. Escape chooses the last one, or cancels the line.
    int Handle(const InputEvent& event);
    void Draw();

    void SetFocus(int button) { focus_ = button; }
    int Focus() const { return focus_; }
    const std::optional<LineField>& Line() const { return line_; }

private:
    int HandleKey(const InputEvent& event);
    int ButtonOfKey(int key) const; // that Return, Space or Escape chooses
    int HandlePointer(const InputEvent& event);
    int ButtonAt(float x, float y) const;
    void MoveFocus(int step, bool isAround = false);
    void Scroll(float distance);

    void Layout();
    float TextHeight() const; // of the whole message
    float FitButtons();       // into the width of the box, in a row or stacked; answers their own
    float ButtonsHeight() const;
    void PlaceBox(float wantedHeight);
    void PlaceButtons(float y, float width);
    void DrawTitle() const;
    void DrawMessage() const;
    void DrawButton(int button) const;

    const std::string title_, message_;
    const std::vector<std::string> buttons_;
    std::optional<LineField> line_;

    int focus_ = 0;                                // the button that Return chooses; NONE: the line
    int pressed_ = NONE, pointed_ = NONE;          // buttons below the pointer: when it went down, and now
    bool isWriting_ = false, isScrolling_ = false; // with the pointer
    float pointerY_ = 0;
    float scroll_ = 0; // how much of the message is hidden above its place

    // As in the last picture, in pixels from the upper left corner.
    float scale_ = 1;
    BoxF box_, messagePlace_, linePlace_;
    std::vector<BoxF> buttonPlaces_;
    bool isStacked_ = false; // the buttons, for want of room in a row
    std::vector<std::string_view> messageLines_;
};

} // namespace lumistra::engine
