// Numbers and counted icons look as if each of their pictures had been drawn by itself.

#include "game/draw/NumberDrawing.h"

#include "ContentIds.h"
#include "game/draw/WindowDrawing.h"
#include "tests/game/WorldPicture.h"
#include "tests/world/TestWorld.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

using namespace content;

// All cases paint from this corner, and the helpers below add it to the x they are given.
constexpr int X = 4, Y = 8, DIGITS = RESCOM_SEB_NUMBER05;

void Cut(Graphics& g, int img, int x, const Rect& cut) {
    WindowDrawing::DrawComImage(g, img, X + x, Y, cut);
}
void Digit(Graphics& g, int x, int frame) {
    WindowDrawing::DrawComSeb(g, X + x, Y, DIGITS, frame);
}

// Each case pairs a call of NumberDrawing with the single pictures it should amount to, and both
// must look the same. The pictures are put at fixed offsets, so a change of spacing shows up here
// as well.
TEST(NumberDrawingTest, PutsItsPicturesTogether) {
    const TestWorld world; // with its packed pictures
    const int digit = 8, separator = 10;
    const auto badge = [](Graphics& g, int x) { WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_ELSE01, X + x, Y); };
    const SameLook cases[] = {
        {"a blank before a number", [](Graphics& g) { NumberDrawing::DrawNumImage(g, DIGITS, " ", 5, "", X, Y); },
         [&](Graphics& g) { Digit(g, NumberDrawing::GetDigitSize(DIGITS).width, 5); }},
        {"a million that ends at a place",
         [&](Graphics& g) {
             // Anchored at the right, 7 digits of 8 pixels end at X + 56, so the first one starts
             // at X.
             NumberDrawing::DrawNumImageComma(g, DIGITS, 1234567, X + 7 * digit, Y, 0, 0, Graphics::ANCHOR_RIGHT);
         },
         [&](Graphics& g) {
             for (int i = 0; i < 7; ++i) {
                 Digit(g, i * digit, i + 1);
                 // Separators go before the second and the fifth digit, as in 1,234,567, two
                 // pixels back at 6 and 30. They are painted after their digit and so lie over it.
                 if (i == 1 || i == 4) Digit(g, i * digit - 2, separator);
             }
         }},
        {"three badges", [](Graphics& g) { NumberDrawing::Draw_badgeNum(g, X, Y, 3, Graphics::ANCHOR_LEFT); },
         [&](Graphics& g) { badge(g, 0), badge(g, 15), badge(g, 30); }},
        {"four badges", [](Graphics& g) { NumberDrawing::Draw_badgeNum(g, X, Y, 4, Graphics::ANCHOR_LEFT); },
         [&](Graphics& g) {
             // Three badges are still painted side by side, 15 pixels apart; four become one badge
             // with the number beside it.
             badge(g, 0);
             NumberDrawing::DrawNumImage(g, DIGITS, 4, X + 15, Y + 2);
         }},
        {"two hearts and a half", [](Graphics& g) { NumberDrawing::Draw_heart(g, X, Y, 5, 3, 0, false, false); },
         [](Graphics& g) {
             Cut(g, RESCOM_IMG_HEART, 0, {0, 0, 9, 8});
             Cut(g, RESCOM_IMG_HEART, 9, {0, 0, 9, 8});
             // Five halves fill two hearts. The third place first gets the cut from 18 and then,
             // on top, the left four columns of the full heart, so the order of these two lines
             // matters.
             Cut(g, RESCOM_IMG_HEART, 18, {18, 0, 9, 8});
             Cut(g, RESCOM_IMG_HEART, 18, {0, 0, 4, 8});
         }},
        {"more than there are hearts", [](Graphics& g) { NumberDrawing::Draw_heart(g, X, Y, 7, 3, 0, false, false); },
         [](Graphics& g) { NumberDrawing::Draw_heart(g, X, Y, 6, 3, 0, false, true); }},
        {"two stars and a half", [](Graphics& g) { NumberDrawing::Draw_star02(g, X, Y, 250, 3, 0, Graphics::ANCHOR_LEFT); },
         [](Graphics& g) {
             // 250 stands for two and a half stars: two whole ones out of three, then the left
             // five columns of a star at the third place, 22 pixels along.
             NumberDrawing::Draw_star01(g, X, Y, 2, 3, 0, Graphics::ANCHOR_LEFT);
             Cut(g, RESCOM_IMG_ICON_STAR01, 22, {0, 0, 5, 12});
         }},
    };
    for (const SameLook& look : cases) look.Expect();
}

} // namespace
} // namespace lumistra::test
