/*
 * Draws the frames of windows and boxes, marks chosen commands and registers the touch areas of
 * scroll bars. Windows are centred on a screen 240 wide and high and put together from the same
 * bars and body; they differ in the number of bars and in whether body or bar is painted first.
 * Boxes take their corners from the caller instead. Later painting covers earlier painting, so the
 * order of calls within a method is part of the picture. Apart from the graphics context no state
 * is kept here.
 */
#include "game/draw/WindowDrawing.h"

#include "ContentIds.h"
#include "app/FormManagerBase.h"
#include "core/IntMath.h"
#include "core/Rgb.h"
#include "game/draw/TextDrawing.h"
#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "native/ZelunPlugin.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra {

namespace {

using namespace content;

constexpr int SCREEN = 240, CENTER = SCREEN / 2;

constexpr int TITLE = Rgb(0xFFFFFF), BODY_OUTER = Rgb(0x864C43), BODY_MIDDLE = Rgb(0xFFF9EB), BODY_INNER = Rgb(0xE1936F);

void DrawTitle(Graphics& g, std::string_view title, int y) {
    g.SetColor(TITLE);
    g.DrawString(title, CENTER, y, Graphics::ANCHOR_CENTER);
}

int BarHeight() {
    return WindowDrawing::GetComImage(RESCOM_IMG_WND_BAR)->GetHeight();
}
// Both ends are 2 wide and come from the ends of the picture, so that they look the same at any
// width. A bar of 200 begins at 20 and has its right end at 218. The middle is cut out and not
// stretched, so the picture must be wide enough for it.
void DrawBar(Graphics& g, int width, int y) {
    constexpr int CAP = 2;
    const Image& bar = *WindowDrawing::GetComImage(RESCOM_IMG_WND_BAR);
    const int left = (SCREEN - width) / 2, h = bar.GetHeight();
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_BAR, left, y, {0, 0, CAP, h});
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_BAR, left + CAP, y, {CAP, 0, width - 2 * CAP, h});
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_BAR, left + width - CAP, y, {bar.GetWidth() - CAP, 0, CAP, h});
}
// Three frames, one pixel each, lie inside one another. They take 3 from each side, which is why
// the gradient is 6 narrower and 6 lower than the body.
void DrawBody(Graphics& g, int x, int y, int w, int h) {
    g.DrawRect2(x, y, w, h, BODY_OUTER);
    g.DrawRect2(x + 1, y + 1, w - 2, h - 2, BODY_MIDDLE);
    g.DrawRect2(x + 2, y + 2, w - 4, h - 4, BODY_INNER);
    WindowDrawing::Draw_gradation(g, x + 3, y + 3, w - 6, h - 6, 0xFFCD58, 0xFEDE93);
}

} // namespace

void WindowDrawing::Draw_gradation(Graphics& g, int x, int y, int w, int h, int r1, int g1, int b1, int r2, int g2, int b2) {
    // A weak device gets one rectangle in the first colour instead of one rectangle for each row.
    if (ZelunPlugin::IsWeakDrawDevice()) return g.FillRect(x, y, w, h, Graphics::GetColorOfRGB(r1, g1, b1));
    for (int i = 0; i < h; ++i) {
        // The last row has i = h - 1 and so gets exactly the second colour: from 0 to 100 over 5
        // rows the values are 0, 25, 50, 75 and 100. A height of 1 would divide by zero and keeps
        // the first colour.
        const auto between = [&](int c1, int c2) { return h == 1 ? c1 : c1 + i * (c2 - c1) / (h - 1); };
        g.FillRect(x, y + i, w, 1, Graphics::GetColorOfRGB(between(r1, r2), between(g1, g2), between(b1, b2)));
    }
}

// Cuts the colours into red, green and blue: 0xFFCD58 becomes 255, 205 and 88. The mask drops
// whatever lies above the 8 bits of a part.
void WindowDrawing::Draw_gradation(Graphics& g, int x, int y, int w, int h, int top, int bottom) {
    const auto part = [](int rgb, int shift) { return rgb >> shift & 0xFF; };
    Draw_gradation(g, x, y, w, h, part(top, 16), part(top, 8), part(top, 0), part(bottom, 16), part(bottom, 8), part(bottom, 0));
}

void WindowDrawing::DrawWindow(Graphics& g, int width, int height, int offsetY, const OptText& title, int addY) {
    constexpr int BAR = 19;
    // offsetY moves the window by its full value, addY by half of it, as if the screen were that
    // much higher: at a height of 100 the top is 70, and with an addY of 20 it is 80.
    const int left = CENTER - width / 2, top = offsetY + (addY + SCREEN) / 2 - height / 2;
    g.SetColor(Rgb(0x252844));
    g.DrawRect(left - 1, top - 2, width + 1, height + 2);
    g.FillRect(left, top - 1, width, height + 1, Rgb(0xF5F4BA));
    // The cut is centred at 121 in the picture, so a narrower window loses the same on both sides:
    // at a width of 200 it starts at 21. It is painted after the filling, whose upper rows it
    // covers.
    DrawComImage(g, RESCOM_IMG_WND_BAR, left, top - 1, {121 - width / 2, 1, width, BAR});
    // The frame is complete by now; a window without a title must leave before the optional text
    // is read.
    if (!title) return;
    g.SetColor(Rgb(0xF7FDF7));
    g.DrawString(*title, CENTER - g.StringWidth(*title) / 2, top + 2);
}

// The pieces join without gaps or overlap. At a height of 160 with bars 20 high, the top is 40,
// the upper bar starts at 44, the body fills 64 to 184, and the lower bar starts at 184. Whoever
// moves one of them by some pixels must move the others, too.
void WindowDrawing::DrawWindow2(Graphics& g, int width, int height, int offsetY, std::string_view title) {
    constexpr int TITLE_WIDTH = 185;
    const int left = (SCREEN - width) / 2, top = offsetY + (SCREEN - height) / 2, bar = BarHeight();
    DrawBar(g, width, top + 4);
    // Japanese titles keep their size; others shrink until they fit into 185.
    if (Language::Japanese()) {
        DrawTitle(g, title, top + 8);
    } else {
        g.SetColor(TITLE);
        TextDrawing::DrawStringWidth(g, title, CENTER, top + 8, Graphics::ANCHOR_CENTER, TITLE_WIDTH);
    }
    DrawBar(g, width, top + height - bar + 4);
    DrawBody(g, left + 2, top + bar + 4, width - 4, height - 2 * bar);
}
void WindowDrawing::DrawWindow2_btm2(Graphics& g, int width, int height, std::string_view title) {
    // The second lower bar makes the window one bar higher than the given height, so that bar is
    // included when the window is centred.
    const int left = (SCREEN - width) / 2, bar = BarHeight(), top = (SCREEN - height - bar) / 2;
    DrawBar(g, width, top + 4);
    DrawTitle(g, title, top + 8);
    DrawBar(g, width, top + height - bar + 4);
    // Begins where the bar above it ends.
    DrawBar(g, width, top + height + 4);
    DrawBody(g, left + 2, top + bar + 4, width - 4, height - 2 * bar);
}
void WindowDrawing::DrawWindow2_dialog(Graphics& g, int width, int height, std::string_view title, int offsetY) {
    const int left = (SCREEN - width) / 2, top = offsetY + (SCREEN - height) / 2, bar = BarHeight();
    DrawBar(g, width, top + 6);
    DrawTitle(g, title, top + 10);
    // There is no lower bar, so the body gets its room and ends at top + height + 6.
    DrawBody(g, left + 2, top + bar + 6, width - 4, height - bar);
}
void WindowDrawing::DrawWindow2_talk(Graphics& g, int width, int height, std::string_view title) {
    const int left = (SCREEN - width) / 2, top = (SCREEN - height) / 2, bar = BarHeight();
    // The body begins 10 above the lower end of the bar and must therefore be painted first; the
    // bar and the title then cover its upper rows.
    DrawBody(g, left + 2, top + bar - 4, width - 4, height - bar + 10);
    DrawBar(g, width, top + 6);
    DrawTitle(g, title, top + 10);
}
void WindowDrawing::DrawWindow2_manual(Graphics& g, int width, int height, int bodyWidth, std::string_view title) {
    const int top = (SCREEN - height) / 2, bar = BarHeight();
    // The body has its own width and is centred by itself. As with the talk window it reaches 10
    // under the bar and so comes first.
    DrawBody(g, (SCREEN - bodyWidth) / 2, top + bar + 1, bodyWidth, height - bar + 10);
    DrawBar(g, width, top + 11);
    DrawTitle(g, title, top + 15);
}

void WindowDrawing::DrawBox(Graphics& g, int x1, int y1, int x2, int y2, int mode) {
    constexpr int CORNER = 6;
    const int img = mode == CONNER_TALK ? RESCOM_IMG_WND_OBJ05 : RESCOM_IMG_WND_OBJ04;
    // The box covers x1 to x2 - 1 but y1 to y2 inclusive, hence the + 1 for the bottom and the
    // height only. From 0 to 100 the right corners start at 94 and the lower ones at 95.
    const int right = x2 - CORNER, bottom = y2 - CORNER + 1;
    const int width = x2 - x1 - 2 * CORNER, height = y2 - y1 - 2 * CORNER + 1;
    g.FillRect(x1 + CORNER, y1 + CORNER, width, height, Rgb(0xFBFBFF));

    DrawSeb(g, x1, y1, RESCOM_SEB_WND_OBJ04, img, 0);
    DrawSeb(g, right, y1, RESCOM_SEB_WND_OBJ04, img, 1);
    DrawSeb(g, x1, bottom, RESCOM_SEB_WND_OBJ04, img, 2);
    DrawSeb(g, right, bottom, RESCOM_SEB_WND_OBJ04, img, 3);

    // The edges are cut from the same picture as the corners.
    constexpr int TOP = 24, LEFT = 30, BOTTOM = 36, RIGHT = 42;
    // The pieces are 6 long and the last is cut to what remains, so the edge does not run into the
    // corner: a width of 88 takes 14 whole pieces and one of 4.
    for (int x = 0; x < width; x += CORNER) {
        const int piece = std::min(width - x, CORNER);
        DrawComImage(g, img, x1 + CORNER + x, y1, {TOP, 0, piece, CORNER});
        DrawComImage(g, img, x1 + CORNER + x, bottom, {BOTTOM, 0, piece, CORNER});
    }
    for (int y = 0; y < height; y += CORNER) {
        const int piece = std::min(height - y, CORNER);
        DrawComImage(g, img, x1, y1 + CORNER + y, {LEFT, 0, CORNER, piece});
        DrawComImage(g, img, right, y1 + CORNER + y, {RIGHT, 0, CORNER, piece});
    }
}

// Here x2 and y2 belong to the box. With each frame one pixel further in, the filling runs from x1
// + 3 to x2 - 3.
void WindowDrawing::DrawBox3(Graphics& g, int x1, int y1, int x2, int y2) {
    const int w = x2 - x1, h = y2 - y1;
    g.DrawRect2(x1, y1, w + 1, h + 1, Rgb(0xE1AF8F));
    g.DrawRect2(x1 + 1, y1 + 1, w - 1, h - 1, Rgb(0xF0F0F0));
    g.DrawRect2(x1 + 2, y1 + 2, w - 3, h - 3, Rgb(0xF1D3BE));
    g.FillRect(x1 + 3, y1 + 3, w - 5, h - 5, Rgb(0xF4F1EF));
}

void WindowDrawing::DrawBox_talk(Graphics& g, int x1, int y1, int x2, int y2) {
    constexpr int LINE = Rgb(0xDCCAB5), SHADOW = Rgb(0xB7A995);
    // Both ends are included, hence the + 1 in the lengths.
    const auto across = [&](int color, int from, int to, int y) { g.FillRect(from, y, to - from + 1, 1, color); };
    const auto down = [&](int color, int x, int from, int to) { g.FillRect(x, from, 1, to - from + 1, color); };
    across(LINE, x1 + 3, x2 - 4, y1);
    down(LINE, x1, y1 + 3, y2 - 5);
    down(LINE, x2, y1 + 3, y2 - 3);
    across(LINE, x1 + 3, x2 - 4, y2);
    across(SHADOW, x1 + 4, x2 - 4, y2 + 1);
    down(SHADOW, x2 + 1, y1 + 3, y2 - 3);

    g.DrawRect2(x1 + 1, y1 + 1, x2 - x1 - 1, y2 - y1 - 1, Rgb(0xF2EADB));
    g.FillRect(x1 + 2, y1 + 2, x2 - x1 - 3, y2 - y1 - 3, Rgb(0xFEFEFE));
    g.FillRect(x1 + 1, y1 + 1, 1, 1, Rgb(0xFFCE5E));

    constexpr int TAIL = 4;
    // The corners and the tail come last. The straight lines stop short of the corners, which
    // these pictures complete, and the tail starts one row above the lower line to cover it.
    const auto draw = [&](int x, int y, int frame) { DrawComSeb(g, x, y, RESCOM_SEB_WIN_CONNER01, frame); };
    draw(x1, y1, 0);
    draw(x2 - 5, y1, 1);
    draw(x2 - 5, y2 - 5, 2);
    draw(x1, y2 - 5, 3);
    draw(x2 - 42, y2 - 1, TAIL);
}

namespace {

// accessType: the kind of the selection that moves along with the rows.
void AddScrollBar(Graphics& g, int id, int x, int y, int w, int h, int maximum, int largeChange, int accessType) {
    // A list shorter than a page counts as a full page: with a maximum of 3 and pages of 8, last
    // is 7. The ordinary bar then passes 8 rows, those with several lines pass 7.
    const int last = std::max(maximum, largeChange - 1), rows = id == GameView::ID_VSCROLLBAR ? last + 1 : last;
    // The area is as high as the list's window until last exceeds h; from there on it is last + 1
    // high.
    GameView::AddTouch(g, id, x, y, w - 1, last <= h ? h : last + 1, GameView::VALUE_SCROLL,
                       TouchOption::Create({rows, largeChange, accessType}));
}

} // namespace

// For lists whose rows move together with the ordinary selection.
void WindowDrawing::DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum, int largeChange) {
    DrawVerticalScroll(g, x, y, w, h, value, maximum, largeChange, GameView::VALUE_SELECT);
}
// The value is not used, here or in the forms for several lines; these differ only in the id under
// which the area is registered.
void WindowDrawing::DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int /*value*/, int maximum, int largeChange,
                                       int gameViewValue) {
    AddScrollBar(g, GameView::ID_VSCROLLBAR, x, y, w, h, maximum, largeChange, gameViewValue);
}
void WindowDrawing::DrawVerticalScroll_2line(Graphics& g, int x, int y, int w, int h, int /*value*/, int maximum, int largeChange,
                                             int accessType) {
    AddScrollBar(g, GameView::ID_VSCROLLBAR_2LINE, x, y, w, h, maximum, largeChange, accessType);
}
void WindowDrawing::DrawVerticalScroll_4line(Graphics& g, int x, int y, int w, int h, int /*value*/, int maximum, int largeChange,
                                             int accessType) {
    AddScrollBar(g, GameView::ID_VSCROLLBAR_4LINE, x, y, w, h, maximum, largeChange, accessType);
}
void WindowDrawing::DrawVerticalScroll_6line(Graphics& g, int x, int y, int w, int h, int /*value*/, int maximum, int largeChange,
                                             int accessType) {
    AddScrollBar(g, GameView::ID_VSCROLLBAR_6LINE, x, y, w, h, maximum, largeChange, accessType);
}

namespace {

constexpr int HIGHLIGHT = Rgb(0xCDEB6F);

struct TextPlace {
    Point corner;
    int width, height;
};
// Turns the anchor into the upper left corner once, so that the text and the area behind it start
// from the same point.
TextPlace PlaceText(const Graphics& g, std::string_view str, int x, int y, int anchor) {
    const int width = g.StringWidth(str), height = g.GetFont().GetHeight();
    return {Graphics::GetAnchorPosition(x, y, width, height, anchor), width, height};
}
void DrawHighlighted(Graphics& g, std::string_view str, const TextPlace& text, const Rect& area, bool active) {
    // The colour must be laid down before the text, which it would otherwise cover.
    if (active) g.FillRect(area.X, area.Y, area.Width, area.Height, HIGHLIGHT);
    g.DrawString(str, text.corner.X, text.corner.Y);
}

} // namespace

// The margin widens the area only sideways; above and below it is one pixel. Text of 40 by 12 at
// (100, 50) with a margin of 4 gives an area at (96, 49) of 48 by 14. The area is returned for
// commands that are not active as well.
Rect WindowDrawing::DrawCommand(Graphics& g, std::string_view str, int x, int y, int anchor, bool active, int margin) {
    const TextPlace text = PlaceText(g, str, x, y, anchor);
    const Rect area(text.corner.X - margin, text.corner.Y - 1, text.width + 2 * margin, text.height + 2);
    DrawHighlighted(g, str, text, area, active);
    return area;
}
// Here the width is fixed and x is the middle of the highlight, whatever the anchor of the text: x
// = 120 and w = 80 mark 80 to 160.
void WindowDrawing::DrawCommand(Graphics& g, std::string_view str, int x, int y, int w, int anchor, bool active) {
    const TextPlace text = PlaceText(g, str, x, y, anchor);
    DrawHighlighted(g, str, text, {x - w / 2, text.corner.Y - 1, w, text.height + 2}, active);
}

bool WindowDrawing::IsTopForm(const FormBase& form) {
    // Compares addresses, so only the very same form counts and not another of its type.
    return FormManagerBase::GetInstance()->GetTopForm().Get() == &form;
}
bool WindowDrawing::IsJapaneseStyle() {
    return Language::IsJapaneseStyleCalendar();
}
WindowDrawing::Span WindowDrawing::GetEvenlyDivisionArea(int left, int right, int padding, int index, int max) {
    // From 10 to 110 with a padding of 5, three parts are (100 - 10) / 3 = 30 wide, and index 1
    // spans 45 to 75. What the division leaves over stays free at the right. With no parts the
    // width is 0, which avoids dividing by zero.
    const int width = max == 0 ? 0 : (right - left - padding * (max - 1)) / max;
    const int start = left + index * (padding + width);
    return {start, start + width};
}

} // namespace lumistra
