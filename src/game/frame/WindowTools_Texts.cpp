// Texts in a colour and size of their own.

#include "game/draw/TextDrawing.h"
#include "game/frame/WindowTools.h"

namespace lumistra {

namespace {

// Draws and measures text in a colour and font size given per call. The drawing functions pass
// their draw call to InSize, which sets the colour, pushes the size, runs the call and takes the
// size back. The size is therefore restored after each text, while the colour stays set for
// whatever is drawn next. Get_strLen uses the same push and pop, and Get_strFitLen_fontSize calls
// it repeatedly.
template <class Draw>
void InSize(Graphics& g, int fontSize, int color, Draw draw) {
    g.SetColor(color);
    TextDrawing::PushFontSize(g, fontSize);
    draw();
    TextDrawing::BackFontSize(g);
}

} // namespace

void WindowTools::DrawString_colorAndFontSize(Graphics& g, std::string_view str, int ox, int oy, int color, int fontSize,
                                              int anchor) {
    InSize(g, fontSize, color, [&] { g.DrawString(str, ox, oy, anchor); });
}
void WindowTools::DrawString2_colorAndFontSize(Graphics& g, std::string_view str, int ox, int oy, int color, int fontSize,
                                               int anchor) {
    InSize(g, fontSize, color, [&] { g.DrawString2(str, ox, oy, anchor); });
}
void WindowTools::DrawStringBold_colorAndFontSize(Graphics& g, std::string_view str, int ox, int oy, int color1, int color2,
                                                  int fontSize, int anchor, float outline) {
    // The outline width belongs to Graphics as a whole, not to g, so it is saved here and put back
    // after the draw call.
    const float usual = Graphics::GetOutlineWidth();
    Graphics::SetOutlineWidth(outline);
    InSize(g, fontSize, color1, [&] { g.DrawStringBold(str, ox, oy, color2, anchor); });
    Graphics::SetOutlineWidth(usual);
}
void WindowTools::DrawStringBold2_colorAndFontSize(Graphics& g, std::string_view str, int ox, int oy, int color1, int color2,
                                                   int fontSize, int anchor) {
    InSize(g, fontSize, color1, [&] { g.DrawStringBold2(str, ox, oy, color2, anchor); });
}
void WindowTools::DrawString_shadow(Graphics& g, std::string_view str, int ox, int oy, int color1, int color2, int fontSize,
                                    int anchor) {
    // The shadow goes first and one unit lower, so that the text in color1 covers it.
    DrawString2_colorAndFontSize(g, str, ox, oy + 1, color2, fontSize, anchor);
    DrawString2_colorAndFontSize(g, str, ox, oy, color1, fontSize, anchor);
}

int WindowTools::Get_strLen(Graphics& g, std::string_view str, int fontSize) {
    TextDrawing::PushFontSize(g, fontSize);
    const int width = g.StringWidth(str);
    TextDrawing::BackFontSize(g);
    return width;
}
int WindowTools::Get_strFitLen_fontSize(Graphics& g, std::string_view str, int initFontSize, int termLen) {
    constexpr int SMALLEST = 6;
    // The width must be strictly below termLen: with a limit of 50, a width of 50 still shrinks
    // the text. At size 6 the loop ends even if the text is too wide, and a starting size of 6 or
    // less is returned unchanged.
    int size = initFontSize;
    while (size > SMALLEST && Get_strLen(g, str, size) >= termLen) --size;
    return size;
}

} // namespace lumistra
