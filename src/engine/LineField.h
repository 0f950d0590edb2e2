#pragma once
// A line to write as the player sees it: paper, text, selection and cursor. Long lines move so that the cursor is in view.

#include "core/Box.h"
#include "engine/Gui.h"
#include "engine/LineEditor.h"

#include <string>

namespace lumistra::engine {

class LineField {
public:
    explicit LineField(std::string text) : editor_(std::move(text)) {}

    std::string WholeText() const { return editor_.WholeText(); }
    bool Handle(const InputEvent& event) { return editor_.Handle(event); }
    // The pointer touches the line at x, in the coordinates of the last picture.
    void Point(float x, bool isSelecting);

    // The place is given in whole pixels; the text fills its height.
    void Draw(const BoxF& place, bool hasFocus);
    BoxF CursorPlace() const { return cursorPlace_; }

private:
    std::string_view Text() const { return editor_.Text(); }
    float WidthUntil(std::size_t position) const { return Gui::TextWidth(Text().substr(0, position), style_); }

    LineEditor editor_;
    TextStyle style_;
    BoxF cursorPlace_;
    float textX_ = 0;  // where the line begins
    float scroll_ = 0; // how much of it is hidden on the left
};

} // namespace lumistra::engine
