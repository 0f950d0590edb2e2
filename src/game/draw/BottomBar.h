#pragma once
// The strip at the lower edge of the town and of the main menu: what the shops did this month, or the shop under the cursor.

#include "world/tables/Names.h"

#include <array>

namespace lumistra {

class BottomBar {
public:
    enum { BTMBAR_TYPE_POPUP = 2 };
    static constexpr int BOTTOM_INFO_BAR = 22;

    // The line above which messages stand in this form: over the bar and what lies on it. The type makes no difference.
    static int GetOyBtmBar(int type, int fromForm);
    // cnt: steps since the menu opened or the town came to rest
    static void Draw_btmBarCommonStoreInfo(Graphics& g, bool isMenuWindow, int cnt);

    // --- What it is made of
    static void Draw_bar(Graphics& g, int left, int right, int bottom);
    // A figure that has just changed jumps, by its counter.
    struct Figure {
        int value = 0, counter = 0;
    };
    static int GetJump(int counter); // in pixels
    struct Month {
        Figure guests, treasures, hearts, money;
    };
    static void Draw_month(Graphics& g, int left, int right, int bottom, const Month& month);

    // A part of a picture and the place for it.
    struct ImagePart {
        int dx = 0, dy = 0, sx = 0, sy = 0, w = 0, h = 0;
    };
    // The second part fills its width with pieces of at most repeatImgW pixels.
    static void Draw_repeatImg(Graphics& g, Image& img, int repeatImgW, const std::array<ImagePart, 3>& parts);
};

} // namespace lumistra
