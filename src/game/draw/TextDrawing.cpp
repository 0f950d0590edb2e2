/*
 * Draws text that gives way to the room it has. The fitting methods go through DrawFitting, which
 * tries fonts from 12 downwards and hands the final height to a small drawing function, so plain
 * and bold text share one loop. Fonts form a stack in Graphics, so a push here needs its pop
 * before the method returns; PushFontSize and BackFontSize leave that duty to their caller.
 */
#include "game/draw/TextDrawing.h"

#include "base/StringUtil.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/Font.h"
#include "text/language/Language.h"
#include "text/richtext/TextFormat.h"

namespace lumistra {

namespace {

constexpr int DESIGN_SIZE = 12, SMALLEST = 4;

// Smaller texts stand as high as those they replace.
float Lowered(int y, int size) {
    // Half of the lost height goes above the text: size 8 at y = 50 is drawn at 52, and size 9 at
    // 51, as the half is cut to a whole number.
    return static_cast<float>(y + (DESIGN_SIZE - size) / 2);
}

template <class Draw>
void DrawFitting(Graphics& g, std::string_view str, int dy, int width, Draw draw) {
    int size = DESIGN_SIZE;
    g.PushFont(size);
    // One pushed font is on the stack at any time, so a single pop after drawing is enough. At
    // size 4 the loop gives up, and the text may still be wider than the room.
    while (size > SMALLEST && g.StringWidth(str) > width) {
        g.PopFont();
        g.PushFont(--size);
    }
    draw(Lowered(dy, size));
    g.PopFont();
}

} // namespace

Ptr<const TextFormat> TextDrawing::LF(std::string_view format) {
    return TextFormat::Create(format);
}
Ptr<const TextFormat> TextDrawing::LF(std::string_view format, Graphics& g, std::string_view text, int width) {
    if (Jp()) return nullptr;
    int size = g.GetFont().GetHeight();
    std::string x;
    if (!format.empty()) {
        const Ptr<const TextFormat> own = TextFormat::Create(format);
        if (g.StringWidth({text, own}) <= width) return own;
        // The format's own size has just failed, so the search begins one below it.
        if (own->GetFont() != TextFormat::UNSET) size = own->GetFont() - 1;
        if (const auto fields = util::StringUtil::Pieces(format, ","); fields.size() > 1) x = fields[1];
    }
    // Stays null if the search would begin at size 1 or less; otherwise the last format tried is
    // returned, even if it is too wide.
    Ptr<const TextFormat> smaller;
    for (; size > 1; --size) { // as "9,5,+2": lower by half of what it lacks, rounded up
        smaller = TextFormat::Create(std::to_string(size) + "," + x + ",+" + std::to_string((DESIGN_SIZE + 1 - size) / 2));
        if (g.StringWidth({text, smaller}) <= width) break;
    }
    return smaller;
}

void TextDrawing::PushFontSize(Graphics& g, int size) {
    g.PushFont(size);
}
void TextDrawing::BackFontSize(Graphics& g) {
    g.PopFont();
}

void TextDrawing::DrawString(Graphics& g, std::string_view str, int dx, int dy, int fontSize) {
    if (Language::GetLanguageCode() != "en-US") return g.DrawString(str, dx, dy); // the size is for English
    DrawString(g, str, dx, dy, Graphics::ANCHOR_LEFT_TOP, fontSize);
}
void TextDrawing::DrawString(Graphics& g, std::string_view str, int dx, int dy, int anchor, int fontSize) {
    if (Jp()) return g.DrawString(str, dx, dy, anchor);
    PushFontSize(g, fontSize);
    g.DrawString(str, dx, Lowered(dy, fontSize), anchor);
    BackFontSize(g);
}
void TextDrawing::DrawStringWidth(Graphics& g, std::string_view str, int dx, int dy, int width) {
    if (Jp()) return g.DrawString(str, dx, dy);
    DrawStringWidth(g, str, dx, dy, Graphics::ANCHOR_LEFT_TOP, width);
}
void TextDrawing::DrawStringWidth(Graphics& g, std::string_view str, int dx, int dy, int anchor, int width) {
    DrawFitting(g, str, dy, width, [&](float y) { g.DrawString(str, dx, y, anchor); });
}
void TextDrawing::DrawStringWidthBold(Graphics& g, std::string_view str, int dx, int dy, int width, int color) {
    if (Jp()) return g.DrawStringBold(str, dx, dy, color);
    DrawFitting(g, str, dy, width, [&](float y) { g.DrawStringBold(str, dx, y, color); });
}

} // namespace lumistra
