/*
 * Draws numbers as rows of frames from a digit set, in two ways. The DrawNumImage functions
 * measure their characters with a DigitRow, shift the start by the anchor and then draw part after
 * part, while the row moves its own x along. DrawNumImageComma walks through the separated text
 * itself, with a fixed step of 8 pixels. Both measure before they draw, so a changed step must be
 * changed in the width as well.
 */
#include "game/draw/NumberDrawing.h"

#include "ContentIds.h"
#include "game/draw/WindowDrawing.h"
#include "graphics/sprite/Seb.h"

namespace lumistra {

namespace {

using namespace content;

// Frames of signs. Plain numbers have MINUS, where the set has so many frames, and numbers with commas COMMON_MINUS.
constexpr int MINUS = 45, COMMON_MINUS = 15, COMMA = 10;

int FrameOf(char character) {
    // '7' gives frame 7 and 'D' gives 68 - 48 = 20. A '-' would give -3, so a number's minus is
    // drawn apart from its digits.
    return character - '0';
}
// How much of a width lies to the left of the anchor, and of a height above it.
int LeftOf(int width, int anchor) {
    if (anchor & Graphics::ANCHOR_CENTER) return width / 2;
    return anchor & Graphics::ANCHOR_RIGHT ? width : 0;
}
int Above(int height, int anchor) {
    if (anchor & Graphics::ANCHOR_MIDDLE) return height / 2;
    return anchor & Graphics::ANCHOR_BOTTOM ? height : 0;
}

// A row of characters, each as wide as the set's digits and the padding.
class DigitRow {
public:
    DigitRow(Graphics& g, int seb, int padding)
        : g_(g), seb_(seb), advance_(NumberDrawing::GetDigitSize(seb).width + padding), padding_(padding) {}

    // Padding stands between characters only, so the last one is taken off: 3 digits of width 8
    // with padding 1 take 3 * 9 - 1 = 26 pixels.
    int Width(std::size_t characters) const { return static_cast<int>(characters) * advance_ - padding_; }
    void MoveTo(int x, int y) { x_ = x, y_ = y; }
    void Draw(std::string_view text) {
        for (const char character : text) {
            if (character != ' ') WindowDrawing::DrawComSeb(g_, x_, y_, seb_, FrameOf(character));
            x_ += advance_;
        }
    }
    void DrawMinus() {
        if (WindowDrawing::GetComSeb(seb_)->GetMaxFrame() > MINUS) {
            WindowDrawing::DrawComSeb(g_, x_, y_, seb_, MINUS);
        } else { // as a text with a light rim
            // White goes first, one pixel to the lower right, so that the black stroke lies over
            // it. The colour of g stays black afterwards.
            g_.SetColor(Graphics::WHITE);
            g_.DrawString("-", x_ + 1, y_ + 1);
            g_.SetColor(Graphics::BLACK);
            g_.DrawString("-", x_, y_);
        }
        x_ += advance_;
    }

private:
    Graphics& g_;
    const int seb_, advance_, padding_;
    int x_ = 0, y_ = 0;
};

} // namespace

int NumberDrawing::GetFig(std::int64_t value) {
    int digits = 1;
    // A negative value ends this loop at once, so whoever wants its digits counted passes the
    // absolute value.
    for (; value >= 10; value /= 10) ++digits;
    return digits;
}
NumberDrawing::DigitSize NumberDrawing::GetDigitSize(int seb) {
    const Sprite digit = WindowDrawing::GetComSeb(seb)->GetSprite(0, 0);
    return {digit.W, digit.H};
}

void NumberDrawing::DrawNumImage(Graphics& g, int seb, std::string_view header, std::int64_t value, std::string_view footer,
                                 int x, int y, int padding, int anchor) {
    std::string digits = std::to_string(value);
    if (value < 0) digits.erase(0, 1);
    DigitRow row(g, seb, padding);
    const int width = row.Width(header.size() + (value < 0) + digits.size() + footer.size());
    row.MoveTo(x - LeftOf(width, anchor), y - Above(GetDigitSize(seb).height, anchor));
    row.Draw(header);
    if (value < 0) row.DrawMinus();
    row.Draw(digits);
    row.Draw(footer);
}
int NumberDrawing::DrawNumImage(Graphics& g, int seb, std::string_view value, int x, int y, int padding, int anchor) {
    DigitRow row(g, seb, padding);
    const int width = row.Width(value.size());
    row.MoveTo(x - LeftOf(width, anchor), y - Above(GetDigitSize(seb).height, anchor));
    row.Draw(value);
    return width;
}

void NumberDrawing::DrawNumImageComma(Graphics& g, int seb, std::int64_t in_value, int x, int y, int padding, int comma_padding,
                                      int anchor) {
    constexpr int ADVANCE = 8;
    const int length = static_cast<int>(std::to_string(in_value).size()); // a minus counts as a digit
    // 1234567 with padding 0 and comma_padding 2 takes 7 * 8 + 2 * 2 = 60 pixels: a comma adds
    // comma_padding, but no step of its own.
    const int width = length * (padding + ADVANCE) - padding + comma_padding * ((length - 1) / 3);
    if (anchor == Graphics::ANCHOR_RIGHT || anchor == Graphics::ANCHOR_CENTER) x -= LeftOf(width, anchor);
    bool isBehindComma = false;
    for (const char character : CommaSeparate(in_value)) {
        if (character == ',') {
            isBehindComma = true;
            continue;
        }
        if (isBehindComma) x += comma_padding;
        WindowDrawing::DrawComSeb(g, x, y, seb, character == '-' ? COMMON_MINUS : FrameOf(character));
        // The comma waits for the digit behind it and is drawn after that digit, so it lies on top
        // where the two overlap.
        if (isBehindComma) WindowDrawing::DrawComSeb(g, x - 2, y, seb, COMMA);
        x += padding + ADVANCE;
        isBehindComma = false;
    }
}

} // namespace lumistra
