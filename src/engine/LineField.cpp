/*
 * Draws an editable line and turns pointer positions into cursor positions. Draw derives the text
 * style, the scroll offset and the cursor's place from the given box and stores them; Point and
 * CursorPlace work with these stored values, so they refer to the last Draw.
 */
#include "engine/LineField.h"

#include "engine/Clock.h"
#include "engine/OverlayStyle.h"

#include <algorithm>
#include <cmath>

namespace lumistra::engine {

namespace {

using overlay::INK;
constexpr ColorF SELECTION{0.62f, 0.78f, 0.95f, 1};

bool IsCursorLit() {
    constexpr long long BLINK = 500'000'000; // nanoseconds
    // Half a second lit, half a second dark: 0.7 seconds give 1 and dark, 1.2 seconds give 2 and
    // lit.
    return Clock::SteadyNanos() / BLINK % 2 == 0;
}

} // namespace

void LineField::Point(float x, bool isSelecting) {
    if (!editor_.Composition().empty()) return;
    std::size_t position = 0;
    for (std::size_t next = 0; position < Text().size(); position = next) {
        next = editor_.Next(position);
        // The middle of a character divides its two sides. If it reaches from 10 to 20 and the
        // line begins at 100, an x below 115 puts the cursor before it. Beyond the last character
        // the loop ends at the end of the text.
        if (x < textX_ + (WidthUntil(position) + WidthUntil(next)) / 2) break;
    }
    editor_.MoveTo(position, isSelecting);
}

void LineField::Draw(const BoxF& place, bool hasFocus) {
    const float margin = std::floor(place.height / 7), thickness = std::max(1.0f, std::floor(place.height / 24));
    const BoxF inside{place.x + margin, place.y + margin, place.width - 2 * margin, place.height - 2 * margin};
    style_ = overlay::StyleOf(inside.height, INK);

    // From the line's beginning: where the composition starts, the cursor behind it, and the end of the line.
    const std::string_view text = Text(), composition = editor_.Composition();
    const float start = WidthUntil(editor_.Cursor()), cursor = start + Gui::TextWidth(composition, style_);
    const float end = cursor + Gui::TextWidth(text.substr(editor_.Cursor()), style_) + thickness;
    // The lower bound brings the cursor's right edge into view, the upper one its left edge. With
    // a width of 100, a cursor at 150 and a thickness of 2, scroll_ lies between 52 and 150. The
    // inside must be at least as wide as the cursor is thick, or the bounds would cross.
    scroll_ = std::clamp(scroll_, std::max(0.0f, cursor + thickness - inside.width), cursor);
    // After a deletion the line moves back, so that no needless gap stays on the right: an end at
    // 120 in a width of 100 allows a scroll of 20 at most.
    scroll_ = std::min(scroll_, std::max(0.0f, end - inside.width));
    textX_ = inside.x - scroll_;
    cursorPlace_ = {textX_ + cursor, inside.y, thickness, inside.height};

    Gui::Fill(place, overlay::PAPER);
    Gui::BeginGroup({inside.x, place.y, inside.width, place.height}); // accents and tails reach into the margins
    // The selection is measured in the text without the composition, which shifts all that stands
    // behind the cursor.
    if (hasFocus && composition.empty()) {
        const float left = WidthUntil(editor_.SelectionStart()), right = WidthUntil(editor_.SelectionEnd());
        Gui::Fill({left - scroll_, margin, right - left, inside.height}, SELECTION);
    }
    Gui::Label(-scroll_, margin, text.substr(0, editor_.Cursor()), style_);
    Gui::Label(start - scroll_, margin, composition, style_);
    Gui::Fill({start - scroll_, margin + inside.height - thickness, cursor - start, thickness}, INK);
    Gui::Label(cursor - scroll_, margin, text.substr(editor_.Cursor()), style_);
    if (hasFocus && IsCursorLit()) Gui::Fill({cursor - scroll_, margin, thickness, inside.height}, INK);
    Gui::EndGroup();
}

} // namespace lumistra::engine
