// Boxes, marks and meters.

#include "game/frame/WindowTools.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/map/GameView.h"
#include "graphics/image/Image.h"

#include <algorithm>

namespace lumistra {

using namespace content;

void WindowTools::FillBox(Graphics& g, int x, int y, int width, int height, int rgb) {
    g.FillRect(x, y, width, height, Rgb(rgb));
}
void WindowTools::OutlineBox(Graphics& g, int x, int y, int width, int height, int rgb) {
    g.DrawRect(x, y, width, height, Rgb(rgb));
}
void WindowTools::DrawPanel(Graphics& g, int x, int y, int width, int height, int edge, int ground) {
    OutlineBox(g, x, y, width, height, edge);
    // The outline covers width + 1 by height + 1 pixels, and the ground fills exactly what lies
    // inside. With x = 10 and width = 20 the edge is at columns 10 and 30, the ground at 11 to 29.
    FillBox(g, x + 1, y + 1, width - 1, height - 1, ground);
}

// Builds a row of any width from a strip that holds two looks side by side, each 85 wide: an end
// of 5, a middle of 75 and an end of 5. The ends keep their shape while the middle repeats. Below
// a width of 9 the ends would overlap.
void WindowTools::Draw_winSelectBoxAddH(Graphics& g, int ox, int oy, int width, bool isSelect, int type, int value,
                                        Ptr<TouchOption> opt, int addH) {
    constexpr int HEIGHT = 23, CAP = 5, MIDDLE = 75, LOOK_WIDTH = 85; // the box is width + 1 wide
    const Ref<Image>& strip = WindowDrawing::GetComImage(RESCOM_IMG_WIN_SELECTBOX);
    const int look = isSelect ? 0 : LOOK_WIDTH, height = HEIGHT + addH;
    // Only the height is stretched, from 23 to 23 + addH; widths are copied one to one.
    const auto draw = [&](int x, int source, int w) { g.DrawScaledImage(strip, x, oy, w, height, look + source, 0, w, HEIGHT); };
    // The last piece is cut to what is left. A width of 84 needs one piece of 75, a width of 200
    // needs 75, 75 and 41.
    for (int x = ox + CAP, rest = width - 2 * CAP + 1; rest > 0; x += MIDDLE, rest -= MIDDLE)
        draw(x, CAP, std::min(rest, MIDDLE));
    draw(ox, 0, CAP);
    draw(ox + width - CAP + 1, CAP + MIDDLE, CAP);
    if (type == -1) return;
    if (!opt) opt = TouchOption::Create();
    // Type and value share one number, so their bits must not overlap. The margins are set here on
    // a caller's opt as well.
    GameView::AddTouch(g, GameView::ID_RECT, ox, oy, width, height, type | value, opt->Margin(30, 30, 10, 10));
}

void WindowTools::Draw_baseWinBtmBox(Graphics& g, int ox, int oy, int w, int h) {
    constexpr int RIM = Rgb(0xE6F0D3), SHADOW = Rgb(0x191504), EDGE = Rgb(0xC54D00);
    const auto fill = [&](int x, int y, int width, int height, int color) { g.FillRect(x, y, width, height, color); };
    // From outside in: a rim of one pixel, an edge of one pixel, then the gradation. The rims stop
    // short of the corners, which have pieces of their own.
    fill(ox + 3, oy, w - 7, 1, RIM);
    fill(ox, oy + 3, 1, h - 6, RIM);
    fill(ox + w - 1, oy + 3, 1, h - 6, RIM);
    fill(ox + 3, oy + h - 1, w - 7, 1, RIM);
    // Lies one row below the box, so the whole takes h + 1 rows; with the default values that row
    // is 226.
    fill(ox + 4, oy + h, w - 8, 1, SHADOW);
    g.DrawRect(ox + 1, oy + 1, w - 3, h - 3, EDGE);
    WindowDrawing::Draw_gradation(g, ox + 2, oy + 2, w - 4, h - 4, 0xFC7815, 0xC54D00);
    const int corners[][2] = {{ox, oy}, {ox + w - 4, oy}, {ox + w - 4, oy + h - 4}, {ox, oy + h - 4}};
    // Drawn last, over the ends of the lines. Frames 0 to 3 go clockwise from the upper left.
    for (int i = 0; i < 4; ++i) WindowDrawing::DrawComSeb(g, corners[i][0], corners[i][1], RESCOM_SEB_WIN_CONNER00, i);
}

void WindowTools::Draw_charaBackRect(Graphics& g, int dx, int dy) {
    constexpr int SIZE = 16, GROUND = Rgb(0xC4ECA9), EDGE = Rgb(0xCCCCCC);
    g.FillRect(dx, dy, SIZE, SIZE, GROUND);
    g.DrawRect2(dx, dy, SIZE, SIZE, EDGE);
}

void WindowTools::Draw_newMark(Graphics& g, int dx, int dy, int updateCnt) {
    WindowDrawing::DrawComSeb(g, dx, dy, RESCOM_SEB_WND_NEW, StepOf(updateCnt));
}
void WindowTools::Draw_btmCursor(Graphics& g, int dx, int dy, int frame) {
    constexpr int BLINK = 25, SHOWN = 15;
    // Of 25 frames it shows in the first 15: frame 14 shows it, frame 40 gives 15 and does not.
    if (frame % BLINK < SHOWN) WindowDrawing::DrawComSeb(g, dx, dy, RESCOM_SEB_ARROW01, 0);
}

void WindowTools::Draw_clerkLv(Graphics& g, int ox, int oy, int clerkLv) {
    // The number ends at ox and grows to the left, so a third digit pushes the label 10 further
    // away.
    const int room = clerkLv >= 100 ? 45 : 35;
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_CLERK03, ox - room, oy + 1);
    NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER09, clerkLv, ox, oy, 0, Graphics::ANCHOR_RIGHT);
}

void WindowTools::DrawMeter(Graphics& g, int x, int y, int length, int filled) {
    constexpr int METER = RESCOM_IMG_GAMEPROCESS_METER, RIGHT_EDGE = 51;
    // The picture holds the frame in rows 0 to 9 and the filling below it. The piece is cut at
    // length + 2, so its last column is then replaced by the real right edge, column 51. That
    // allows a length of 50 at most. The caller keeps filled between 0 and length.
    WindowDrawing::DrawComImage(g, METER, x, y, {0, 0, length + 2, 10});
    WindowDrawing::DrawComImage(g, METER, x + 1, y + 1, {1, 10, filled, 8});
    WindowDrawing::DrawComImage(g, METER, x + length + 1, y, {RIGHT_EDGE, 0, 1, 10});
}

void WindowTools::Draw_clerkExpMeter(Graphics& g, int ox, int oy, int drawLen, int maxLen) {
    constexpr int HEIGHT = 8, MIDDLE = 83, FILL_HEIGHT = 6;
    const auto draw = [&](int x, int y, int sx, int sy, int w, int h) {
        // An empty meter has no filling to draw.
        if (w > 0) WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_CLERK06, x, y, {sx, sy, w, h});
    };
    // The ground repeats in pieces of 83 between two edges of one pixel. A maxLen of 100 gives 83
    // and 15, with the edges at ox and ox + 99.
    for (int x = ox + 1, rest = maxLen - 2; rest > 0; x += MIDDLE, rest -= MIDDLE)
        draw(x, oy, 1, 0, std::min(rest, MIDDLE), HEIGHT);
    draw(ox, oy, 0, 0, 1, HEIGHT);
    draw(ox + maxLen - 1, oy, MIDDLE + 1, 0, 1, HEIGHT);
    // Experience beyond the end is cut, so the filling never covers the right edge.
    draw(ox + 1, oy + 1, 1, HEIGHT, std::min(drawLen, maxLen - 2), FILL_HEIGHT);
}

} // namespace lumistra
