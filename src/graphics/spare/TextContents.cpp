/*
 * Fills in the settings of a label's text and draws it: the font is shrunk to the width limit,
 * then come the shadow and the text itself.
 */
#include "graphics/spare/TextContents.h"

#include "graphics/fonts/Font.h"

namespace lumistra {

constexpr int SHADOW = 64 << 24; // translucent black

TextContents::TextContents(OptText text, int color, Styles style, int color2) : TextContents(std::move(text), color) {
    SetStyle(style);
    // SetStyle has just put in the style's usual second colour, so this must follow it. 0 means
    // that the usual one stays.
    if (color2 != 0) Color2 = color2;
}
TextContents::TextContents(OptText text, int color, Styles style, int color2, int size)
    : TextContents(std::move(text), color, style, color2) {
    SetFontSize(size);
}
TextContents::TextContents(const Graphics& g, OptText label)
    : TextContents(std::move(label), g.GetColor(), g.GetFont().GetSize()) {}
TextContents::TextContents(const Graphics& g, OptText label, Styles style, int color2)
    : TextContents(std::move(label), g.GetColor(), style, color2, g.GetFont().GetSize()) {}

// A style sets one flag at most and clears the other. To have both, set the fields themselves
// afterwards.
void TextContents::SetStyle(Styles style) {
    IsBold = style == Styles::Bold;
    IsShadow = style == Styles::Shadow;
    Color2 = style == Styles::Plain ? 0 : style == Styles::Bold ? Graphics::BLACK : SHADOW;
    IsStyleDefault = false;
}

void TextContents::Draw(Graphics& g, float x, float y, int anchor) const {
    constexpr int SMALLEST = 3;
    constexpr bool PRESET = true;
    if (!Text) return;
    Font font = g.GetFont();
    font.SetSize(fontSize_, PRESET);
    // One step of height at a time until the text fits, but not below 3, where it may still be too
    // wide. From height 12 to 9, y moves down by 1.5 unless the anchor is a lower one.
    while (WidthMax > 0 && font.StringWidth(*Text) > WidthMax && font.GetHeight() > SMALLEST) {
        font.SetHeight(font.GetHeight() - 1);
        if (!(anchor & Graphics::ANCHORS_LOWER)) y += 0.5f; // stays in the middle of its line
    }
    g.PushFont(font);
    if (IsShadow) {
        g.SetColor(SHADOW);
        // Right, diagonal and below, before the text itself, which then lies on top.
        for (const auto& [dx, dy] : {std::pair(1.0f, 0.0f), {1.0f, 1.0f}, {0.0f, 1.0f}})
            g.DrawString(*Text, x + dx, y + dy, anchor);
    }
    g.SetColor(color_);
    if (IsBold)
        g.DrawStringBold(*Text, x, y, Color2, anchor);
    else
        g.DrawString(*Text, x, y, anchor);
    g.PopFont();
}

} // namespace lumistra
