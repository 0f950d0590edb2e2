// Numbers with a sign, a unit or an icon, and values that are shown as stars and hearts.

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "graphics/sprite/Seb.h"
#include "world/RuleMath.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra {

namespace {

using namespace content;

constexpr int LEFT = Graphics::ANCHOR_LEFT, CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
constexpr int PLUS_FRAME = 14, MINUS_FRAME = 15, TIMES_FRAME = 16, SCORE_FRAME = 21, MINI_PERCENT_FRAME = 14;
// Frames of RESCOM_SEB_MENURT01
constexpr int PERCENT = 0, SLASH = 3, DARK_SLASH = 5, DARK_PERCENT = 6;
constexpr int DIGIT = 8; // how far digits stand apart in numbers with commas
constexpr int SIGN = 10; // a sign and the room beside it

// Slash and percent come from RESCOM_SEB_MENURT01 and not from the digit set, so their shade must
// be chosen to match. A new light set has to be added here, or it gets the dark signs.
bool AreLight(int digits) {
    return digits == RESCOM_SEB_NUMBER04 || digits == LIGHT_DIGITS || digits == RED_ON_DARK;
}

// Where something of a width begins.
int Start(int x, int width, int anchor) {
    // CENTER wins if both bits are set. Halves are rounded down: a width of 25 around x = 100
    // begins at 88.
    if (anchor & CENTER) return x - width / 2;
    return anchor & RIGHT ? x - width : x;
}
// The same for those who know three anchors only; with a bottom or a middle they begin at x.
int StartExactly(int x, int width, int anchor) {
    // Without the top bit, RIGHT with ANCHOR_TOP still compares equal to RIGHT below.
    anchor &= ~Graphics::ANCHOR_TOP;
    return anchor == CENTER || anchor == RIGHT ? Start(x, width, anchor) : x;
}
// GetFig needs a value from 0 up, so the minus is counted apart, as one more digit: -250 in a set
// 8 pixels wide gives (3 + 1) * 8 = 32. Numbers with commas step by DIGIT whatever the set, so
// this width fits them if the set's digits are 8 pixels wide.
int NumberWidth(int seb, std::int64_t value) {
    return (NumberDrawing::GetFig(std::abs(value)) + (value < 0)) * NumberDrawing::GetDigitSize(seb).width;
}
void DrawWithCommas(Graphics& g, int seb, std::int64_t value, int x, int y, int anchor = LEFT) {
    // With both paddings 0 a comma takes no room: 1234567 is 7 * 8 = 56 pixels wide, which is why
    // the widths in this file count digits alone.
    NumberDrawing::DrawNumImageComma(g, seb, value, x, y, 0, 0, anchor);
}

} // namespace

void NumberDrawing::Draw_moneyBill(Graphics& g, int seb, int dx, int dy, std::int64_t value, int space, int anchor) {
    constexpr int BILL = 12;
    // Icon, space and number are placed as one block. With 8-pixel digits, 1500 with space 2 and
    // RIGHT at 100 takes 32 + 2 + 12 = 46 pixels: the block begins at 54 and the number runs from
    // 68 to 100.
    const int x = StartExactly(dx, NumberWidth(seb, value) + space + BILL, anchor);
    Icons::Draw_icon(g, x - 1, dy - 2, Icons::ICON_MONEYBILL, 0);
    DrawWithCommas(g, seb, value, x + space + BILL, dy);
}
void NumberDrawing::Draw_profit(Graphics& g, int dx, int dy, std::int64_t value) {
    // The colour alone carries the sign, so the absolute value goes on. Zero counts as no loss and
    // is dark.
    Draw_moneyBill(g, value < 0 ? RED_DIGITS : DARK_DIGITS, dx, dy, std::abs(value), 0, RIGHT);
}
void NumberDrawing::Draw_moneyBill2(Graphics& g, int seb, int dx, int dy, std::int64_t value, int space, int anchor) {
    constexpr int BILL = 16;
    const int x = StartExactly(dx, NumberWidth(seb, value) + space + BILL, anchor);
    Icons::Draw_icon(g, x, dy - 3, Icons::ICON_MONEYBILL2, 0);
    DrawWithCommas(g, seb, value, x + space + BILL, dy);
}
void NumberDrawing::Draw_heartNum(Graphics& g, int seb, int dx, int dy, std::int64_t value, int space, int anchor) {
    constexpr int HEART = 9;
    const int x = StartExactly(dx, NumberWidth(seb, value) + space + HEART, anchor);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_HEART, x, dy + 1, {0, 0, HEART, 8});
    // Drawn without commas, so the digits step by the set's own width, the same that NumberWidth
    // has measured.
    DrawNumImage(g, seb, value, x + space + HEART, dy);
}
void NumberDrawing::Draw_coinNum(Graphics& g, int seb, int dx, int dy, std::int64_t value, int space, int anchor) {
    constexpr int COIN = 11;
    const int x = StartExactly(dx, NumberWidth(seb, value) + space + COIN, anchor);
    WindowDrawing::DrawComSeb(g, x + 5, dy + 10, RESCOM_SEB_S_COIN, 0);
    DrawNumImage(g, seb, value, x + space + COIN, dy);
}
void NumberDrawing::Draw_coin(Graphics& g, int dx, int dy) {
    WindowDrawing::DrawComSeb(g, dx + 5, dy + 11, RESCOM_SEB_S_COIN, 0);
}

void NumberDrawing::Draw_plusValue(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor, int plusFrame,
                                   bool hasCommas, int plusPadding) {
    // The plus gets the width of one digit. For 50 in 8-pixel digits with plusPadding 2 the width
    // is 2 + 16 + 8 = 26; centered on 100, the plus begins at 87 and the number runs from 97 to
    // 113.
    const int width = plusPadding + NumberWidth(seb, value) + GetDigitSize(seb).width, x = Start(dx, width, anchor);
    if (hasCommas)
        DrawWithCommas(g, seb, value, x + width, dy, RIGHT);
    else
        DrawNumImage(g, seb, value, x + width, dy, 0, RIGHT);
    WindowDrawing::DrawComSeb(g, x, dy, seb, plusFrame);
}
void NumberDrawing::Draw_minusValue(Graphics& g, int dx, int dy, std::int64_t value, int seb) {
    DrawWithCommas(g, seb, value, dx, dy, RIGHT);
    // The minus takes the 8 pixels before the first digit: 250 ending at 100 begins at 76, with
    // the sign at 68. The value must not be negative, as GetFig would then count a single digit.
    WindowDrawing::DrawComSeb(g, dx - DIGIT * GetFig(value) - DIGIT, dy, seb, MINUS_FRAME);
}
void NumberDrawing::Draw_minusValue(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor) {
    // Unlike the overload above, which sets the sign close to the digits, this one keeps SIGN
    // pixels for it and so leaves a small gap.
    const int width = NumberWidth(seb, value) + SIGN, x = Start(dx, width, anchor);
    DrawWithCommas(g, seb, value, x + width, dy, RIGHT);
    WindowDrawing::DrawComSeb(g, x, dy, seb, MINUS_FRAME);
}
void NumberDrawing::Draw_multiValue(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor) {
    const int x = Start(dx, NumberWidth(seb, value) + SIGN, anchor);
    DrawWithCommas(g, seb, value, x + 9, dy);
    WindowDrawing::DrawComSeb(g, x, dy + 1, seb, TIMES_FRAME);
}
void NumberDrawing::Draw_plus(Graphics& g, int dx, int dy, int num, int seb, int anchor) {
    if (num == 0) return;
    const int x = Start(dx, num * WindowDrawing::GetComSeb(seb)->GetSprite(PLUS_FRAME, 0).W, anchor);
    for (int i = 0; i < num; ++i) WindowDrawing::DrawComSeb(g, x + 8 * i, dy, seb, PLUS_FRAME);
}
void NumberDrawing::Draw_parsent(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor) {
    // Measured by DIGIT and not by NumberWidth, since the commas version steps by 8 in every set.
    // 75 at x = 0 takes 16 + 10 = 26 pixels and the percent sign begins at 16, right behind the
    // digits.
    const int width = DIGIT * GetFig(value) + SIGN, x = Start(dx, width, anchor);
    DrawWithCommas(g, seb, value, x, dy);
    WindowDrawing::DrawComSeb(g, x + width - SIGN, dy, RESCOM_SEB_MENURT01, AreLight(seb) ? PERCENT : DARK_PERCENT);
}
void NumberDrawing::Draw_parsentMini(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor) {
    const int digits = NumberWidth(seb, value), x = Start(dx, digits + SIGN, anchor);
    DrawNumImage(g, RESCOM_SEB_NUMBER20, value, x, dy);
    WindowDrawing::DrawComSeb(g, x + digits, dy, seb, MINI_PERCENT_FRAME);
}

void NumberDrawing::Draw_div(Graphics& g, int dx, int dy, std::int64_t value1, std::int64_t value2, int seb) {
    DrawWithCommas(g, seb, value2, dx, dy, RIGHT);
    // Built from right to left, each part ending where the one before it begins. 5/20 at 100 with
    // 8-pixel digits puts the 20 at 84, the slash at 74 and the 5 at 66.
    const int x = dx - NumberWidth(seb, value2) - SIGN;
    WindowDrawing::DrawComSeb(g, x, dy, RESCOM_SEB_MENURT01, AreLight(seb) ? SLASH : DARK_SLASH);
    DrawWithCommas(g, seb, value1, x, dy, RIGHT);
}
void NumberDrawing::Draw_divValue(Graphics& g, int dx, int dy, std::int64_t value1, std::int64_t value2, int seb, int space,
                                  int anchor) {
    // 7 pixels are for the slash. 5/20 with space 2 takes 8 + 16 + 4 + 7 = 35 pixels: from x = 0
    // the slash is at 10 and the 20 runs from 19 to 35.
    const int width1 = NumberWidth(seb, value1), width = width1 + NumberWidth(seb, value2) + 2 * space + 7;
    const int x = Start(dx, width, anchor);
    DrawWithCommas(g, seb, value1, x, dy);
    WindowDrawing::DrawComSeb(g, x + space + width1, dy, RESCOM_SEB_MENURT01, AreLight(seb) ? SLASH : DARK_SLASH);
    DrawWithCommas(g, seb, value2, x + width, dy, RIGHT);
}
void NumberDrawing::Draw_scoreValue(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor) {
    // The 11 pixels are a gap of 1 and 10 for the sign, which therefore begins at digits + 1.
    const int digits = NumberWidth(seb, value), x = Start(dx, digits + 11, anchor);
    DrawWithCommas(g, seb, value, x, dy);
    WindowDrawing::DrawComSeb(g, x + digits + 1, dy, seb, SCORE_FRAME);
}

void NumberDrawing::Draw_badgeNum(Graphics& g, int dx, int dy, int badgeNum, int anchor) {
    Draw_badgeNum(g, dx, dy, badgeNum, anchor, false, LIGHT_DIGITS);
}
void NumberDrawing::Draw_badgeNum(Graphics& g, int dx, int dy, int badgeNum, int anchor, bool forceDispNumber, int seb) {
    constexpr int BADGE = 15, SHOWN_ALONE = 3;
    // Up to three badges are drawn one by one, and none at all for 0. From 4 on, or if forced, one
    // badge and the number stand for them, so a forced 0 is visible.
    if (forceDispNumber || badgeNum > SHOWN_ALONE) {
        const int x = StartExactly(dx, DIGIT * GetFig(badgeNum) + BADGE, anchor);
        WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_ELSE01, x, dy);
        DrawNumImage(g, seb, badgeNum, x + BADGE, dy + 2);
        return;
    }
    // The last badge needs no gap behind it, hence the -1: three of them measure 3 * 15 - 1 = 44
    // pixels.
    const int x = StartExactly(dx, BADGE * badgeNum - 1, anchor);
    for (int i = 0; i < badgeNum; ++i) WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_ELSE01, x + BADGE * i, dy);
}

void NumberDrawing::Draw_star(Graphics& g, int dx, int dy, int starNum, int starMax, int anchor) {
    constexpr int FULL = 0, EMPTY = 1;
    const int width = WindowDrawing::GetComSeb(RESCOM_SEB_ICON_STAR00)->GetSprite(FULL, 0).W;
    const int x = Start(dx, starMax * width, anchor);
    // The loop runs over starMax, so a larger starNum just fills the whole row.
    for (int i = 0; i < starMax; ++i)
        WindowDrawing::DrawComSeb(g, x + i * width, dy, RESCOM_SEB_ICON_STAR00, i < starNum ? FULL : EMPTY);
    g.SetColor(WindowTools::SC_WINDOW_BLACK); // for a text behind them
}

namespace {

// A row of cells from one picture, each full, empty, or full up to a width.
struct CellRow {
    // Filled by position in StarRow and in both heart functions, so the order of these fields must
    // not change without them. The distance runs from the start of one cell to the next and
    // includes the padding.
    Graphics& g;
    int img, x, y, distance;
    int width, height, full, empty; // of a cell, and where the cells begin in the picture

    void DrawFull(int index, int part) const { Draw(index, full, part); }
    void DrawEmpty(int index) const { Draw(index, empty, width); }

private:
    void Draw(int index, int u, int part) const {
        // A part of 0 draws nothing. Callers rely on this when they pass the rest of a division:
        // in a row that is exactly full, the index already lies one behind the last cell.
        if (part > 0) WindowDrawing::DrawComImage(g, img, x + index * distance, y, {u, 0, part, height});
    }
};

CellRow StarRow(Graphics& g, int dx, int dy, int starMax, int padding, int anchor) {
    constexpr int STAR = 11;
    // Five stars with padding 2 take 55 + 8 = 63 pixels and stand 13 apart.
    const int width = STAR * starMax + padding * (starMax - 1);
    int x = dx; // unlike in Start, both anchors may apply
    if (anchor & CENTER) x -= width / 2;
    if (anchor & RIGHT) x -= width;
    return {g, RESCOM_IMG_ICON_STAR01, x, dy, STAR + padding, STAR, 12, 0, STAR};
}

} // namespace

void NumberDrawing::Draw_star01(Graphics& g, int dx, int dy, int starNum, int starMax, int padding, int anchor) {
    const CellRow row = StarRow(g, dx, dy, starMax, padding, anchor);
    for (int i = 0; i < starMax; ++i)
        if (i < starNum)
            row.DrawFull(i, row.width);
        else
            row.DrawEmpty(i);
}
void NumberDrawing::Draw_star02(Graphics& g, int dx, int dy, int starValue, int starMax, int padding, int anchor) {
    const CellRow row = StarRow(g, dx, dy, starMax, padding, anchor);
    for (int i = 0; i < starMax; ++i) row.DrawEmpty(i);
    // The full stars cover the empty ones drawn before. This loop does not look at starMax, so
    // starValue must stay within 100 * starMax. 250 gives two full stars, and the next line fills
    // 50 / 9 = 5 pixels of the third.
    for (int i = 0; i < starValue / 100; ++i) row.DrawFull(i, row.width);
    row.DrawFull(starValue / 100, starValue % 100 / 9); // 99 of 100 fill all 11 pixels
}

void NumberDrawing::Draw_heart02(Graphics& g, int ox, int oy, int heartValue, int heartMax, int anchor) {
    constexpr int HEART = 11;
    const int largest = GuestData::data_allInviteHeartExpMax_;
    int hearts = 3; // more for guests who are hard to win
    // Both conditions add up: if the largest need is 90, guests below 30 have 3 hearts, from 30 on
    // 4, and from 60 on 5.
    if (heartMax >= largest / 3) ++hearts;
    if (heartMax >= 2 * largest / 3) ++hearts;
    const int width = HEART * hearts;
    const CellRow row = {g, RESCOM_IMG_HEART02, StartExactly(ox, width, anchor), oy, HEART, HEART, HEART, HEART, 0};
    for (int i = 0; i < hearts; ++i) row.DrawEmpty(i);
    // With a heartMax of 1 the range from 0 to heartMax - 1 below would have no length, so the row
    // stays empty here.
    if (heartValue != heartMax && heartMax == 1) return; // nothing lies between empty and full
    // Only the exact maximum fills the row; the last value before it leaves 2 pixels free, so that
    // it does not look finished. With 3 hearts and a heartMax of 10, a value of 9 gives 31 pixels:
    // two full hearts and 9 pixels of the third.
    const int filled = heartValue == heartMax ? width : RuleMath::RateConvert(heartValue, 0, heartMax - 1, 0, width - 2);
    for (int i = 0; i < filled / HEART; ++i) row.DrawFull(i, HEART);
    row.DrawFull(filled / HEART, filled % HEART);
}
void NumberDrawing::Draw_heart(Graphics& g, int x, int y, int halves, int hearts, int padding, bool green, bool drawBack) {
    constexpr int HEART = 9, HEIGHT = 8, HALF = 4;
    const CellRow row = {g, RESCOM_IMG_HEART, x, y, HEART + padding, HEART, HEIGHT, green ? HEART : 0, 2 * HEART};
    if (drawBack)
        for (int i = 0; i < hearts; ++i) row.DrawEmpty(i);
    // Ends at whichever comes first, the row or the halves. 5 halves in 3 hearts give two full
    // ones, and at i = 2 a half one, as 5 == 2 * 2 + 1.
    for (int i = 0; i < hearts && 2 * i < halves; ++i) {
        const bool isHalf = halves == 2 * i + 1;
        // The right side of a half heart must show an empty one even if drawBack is off.
        if (isHalf) row.DrawEmpty(i);
        row.DrawFull(i, isHalf ? HALF : HEART);
    }
}

void NumberDrawing::Draw_storeNumber1(Graphics& g, int dx, int dy, int seb, int number) {
    WindowDrawing::DrawComSeb(g, dx, dy - 1, RESCOM_SEB_CHMAP_STR, 1);
    // The number begins 6 + 21 = 27 pixels right of dx, at the same place as in Draw_storeNumber2
    // with 11 + 16.
    DrawNumImage(g, seb, number, dx + IMG_STORENUMBER1_ADDWIDTH + 21, dy);
}
void NumberDrawing::Draw_storeNumber2(Graphics& g, int dx, int dy, int seb, int number) {
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_TOWN03, dx, dy);
    DrawNumImage(g, seb, number, dx + IMG_STORENUMBER2_ADDWIDTH + 16, dy);
}

namespace {

constexpr int BUBBLE_HEIGHT = 21, CAP = 6; // of RESCOM_IMG_FUKIDASHI_BACK

void DrawBubbleMiddle(Graphics& g, int len, int dx, int dy) {
    constexpr int BODY = 27, TAIL_AT = 33, TAIL = 5;
    // Adding len to the start, rather than half of it to dx, keeps the odd pixel: 71 around 100
    // runs from 65 to 136.
    const int end = dx - len / 2 + len;
    // The body cut from the picture ends at 6 + 27 = 33, just where the tail begins, so repeating
    // it does not repeat the tail. A len of 70 gives pieces of 27, 27 and 16 pixels. The tail is
    // laid over them afterwards.
    for (int x = dx - len / 2; x < end; x += BODY)
        WindowDrawing::DrawComImage(g, RESCOM_IMG_FUKIDASHI_BACK, x, dy, {CAP, 0, std::min(BODY, end - x), BUBBLE_HEIGHT});
    WindowDrawing::DrawComImage(g, RESCOM_IMG_FUKIDASHI_BACK, dx - 2, dy, {TAIL_AT, 0, TAIL, BUBBLE_HEIGHT});
}

} // namespace

void NumberDrawing::Draw_fukidashiBack(Graphics& g, int len, int dx, int dy, bool inPieces) {
    // A single cut around PICTURE_MIDDLE brings the tail along. At 60 it begins at 36 - 30 = 6,
    // right behind the left cap; a longer one would soon reach into the cap, so pieces take over.
    constexpr int PICTURE_MIDDLE = 36, LARGEST_CUT = 60;
    if (inPieces || len > LARGEST_CUT)
        DrawBubbleMiddle(g, len, dx, dy);
    else
        WindowDrawing::DrawComImage(g, RESCOM_IMG_FUKIDASHI_BACK, dx - len / 2, dy,
                                    {PICTURE_MIDDLE - len / 2, 0, len, BUBBLE_HEIGHT});
    // The caps lie outside len and make the bubble 12 pixels wider. For an odd len the right one
    // covers the last pixel of the middle.
    WindowDrawing::DrawComSeb(g, dx - len / 2 - CAP, dy, RESCOM_SEB_FUKIDASHI_BACK, 0);
    WindowDrawing::DrawComSeb(g, dx + len / 2, dy, RESCOM_SEB_FUKIDASHI_BACK, 1);
}
void NumberDrawing::Draw_fukidashi(Graphics& g, std::string_view str, int dx, int dy) {
    Draw_fukidashi(g, str, dx, dy, WindowTools::SC_WINDOW_BLACK);
}
void NumberDrawing::Draw_fukidashi(Graphics& g, std::string_view str, int dx, int dy, int color) {
    // The text is measured and drawn with the font that g already has, so that must be set before
    // the call. The bubble comes first, as it would cover the text, and the given colour stays set
    // in g.
    Draw_fukidashiBack(g, g.StringWidth(str), dx, dy);
    g.SetColor(color);
    g.DrawString(str, dx, dy + 3, Graphics::ANCHOR_CENTER);
}

} // namespace lumistra
