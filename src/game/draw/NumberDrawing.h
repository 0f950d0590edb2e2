#pragma once
// Numbers, signs and counted icons, drawn with the digit sets of the common pictures. In a text, digits stand for themselves and
// other characters for signs, as "D" for a slash: code 48 + k for frame k. A set is the number of its sprite animation.

#include "ContentIds.h"
#include "graphics/context/Graphics.h"
#include "world/Words.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace lumistra {

// Digits for light grounds and for dark ones. Red ones say that something is missing.
constexpr int DARK_DIGITS = content::RESCOM_SEB_NUMBER08, RED_DIGITS = content::RESCOM_SEB_NUMBER12,
              LIGHT_DIGITS = content::RESCOM_SEB_NUMBER05, RED_ON_DARK = content::RESCOM_SEB_NUMBER26;
constexpr int PriceDigits(bool canPay, bool onDark = false) {
    if (onDark) return canPay ? LIGHT_DIGITS : RED_ON_DARK;
    return canPay ? DARK_DIGITS : RED_DIGITS;
}

class NumberDrawing : public Words {
public:
    static constexpr int LEFT = Graphics::ANCHOR_LEFT;
    static constexpr int SLASH_FRAME = 'D' - '0';
    // How much wider the badges of shops are than their number.
    static constexpr int IMG_STORENUMBER1_ADDWIDTH = 6, IMG_STORENUMBER2_ADDWIDTH = 11;

    static int GetFig(std::int64_t value); // how many digits; 1 for anything below 10
    struct DigitSize {
        int width, height;
    };
    static DigitSize GetDigitSize(int seb);

    static void DrawNumImage(Graphics& g, int seb, std::int64_t value, int x, int y, int padding = 0, int anchor = LEFT) {
        DrawNumImage(g, seb, {}, value, {}, x, y, padding, anchor);
    }
    static void DrawNumImage(Graphics& g, int seb, std::string_view header, std::int64_t value, std::string_view footer, int x,
                             int y, int padding = 0, int anchor = LEFT);
    static int DrawNumImage(Graphics& g, int seb, std::string_view value, int x, int y, int padding = 0,
                            int anchor = LEFT); // width
    // With commas between the thousands. Digits stand 8 pixels apart in every set. Only a plain ANCHOR_RIGHT or ANCHOR_CENTER
    // moves the number; with any other anchor or combination it begins at x, and y is always its top.
    static void DrawNumImageComma(Graphics& g, int seb, std::int64_t in_value, int x, int y, int padding, int comma_padding,
                                  int anchor);

    // From here on y is the top of what is drawn, and anchors move along x only. Icons with a number know just left, center
    // and right: with ANCHOR_MIDDLE or ANCHOR_BOTTOM added they begin at dx.
    static void Draw_moneyBill(Graphics& g, int seb, int dx, int dy, std::int64_t value, int space, int anchor);
    static void Draw_profit(Graphics& g, int dx, int dy, std::int64_t value); // ends at dx; losses are red, without a minus
    static void Draw_moneyBill2(Graphics& g, int seb, int dx, int dy, std::int64_t value, int space, int anchor);
    static void Draw_heartNum(Graphics& g, int seb, int dx, int dy, std::int64_t value, int space, int anchor);
    static void Draw_coinNum(Graphics& g, int seb, int dx, int dy, std::int64_t value, int space, int anchor);
    static void Draw_coin(Graphics& g, int dx, int dy);

    static void Draw_plusValue(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor, int plusFrame = 14,
                               bool hasCommas = true, int plusPadding = 2);
    // A minus before a value that is given without one.
    static void Draw_minusValue(Graphics& g, int dx, int dy, std::int64_t value, int seb); // ends at dx
    static void Draw_minusValue(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor);
    static void Draw_multiValue(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor);
    static void Draw_plus(Graphics& g, int dx, int dy, int num, int seb, int anchor); // as many plus signs
    static void Draw_parsent(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor);
    // Small digits; the set is only that of the sign, and its width places it.
    static void Draw_parsentMini(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor); // unused
    // "value1/value2", ending at dx, or by an anchor with so much space at each side of the slash.
    static void Draw_div(Graphics& g, int dx, int dy, std::int64_t value1, std::int64_t value2, int seb);
    static void Draw_divValue(Graphics& g, int dx, int dy, std::int64_t value1, std::int64_t value2, int seb, int space,
                              int anchor);
    static void Draw_divValue(Graphics& g, int dx, int dy, std::int64_t value1, std::int64_t value2, int seb, int anchor) {
        Draw_divValue(g, dx, dy, value1, value2, seb, 2, anchor);
    }
    static void Draw_scoreValue(Graphics& g, int dx, int dy, std::int64_t value, int seb, int anchor);

    static void Draw_badgeNum(Graphics& g, int dx, int dy, int badgeNum, int anchor);
    static void Draw_badgeNum(Graphics& g, int dx, int dy, int badgeNum, int anchor, bool forceDispNumber, int seb);
    // Full stars, and empty ones up to starMax. Those with a padding have another picture; starValue is hundredths of a star.
    static void Draw_star(Graphics& g, int dx, int dy, int starNum, int starMax, int anchor);
    static void Draw_star01(Graphics& g, int dx, int dy, int starNum, int starMax, int padding, int anchor);
    static void Draw_star02(Graphics& g, int dx, int dy, int starValue, int starMax, int padding, int anchor);
    // How far a guest is won, in 3 to 5 hearts by how much it takes.
    static void Draw_heart02(Graphics& g, int ox, int oy, int heartValue, int heartMax, int anchor);
    static void Draw_heart(Graphics& g, int x, int y, int halves, int hearts, int padding, bool green, bool drawBack);
    // "Shop" and its number; the word is 21 or 14 pixels wide.
    static void Draw_storeNumber1(Graphics& g, int dx, int dy, int seb, int number);
    static void Draw_storeNumber2(Graphics& g, int dx, int dy, int seb, int number);

    // A speech bubble around a width or a text, with dx in its middle. The tail of a short one may be a little beside dx, unless
    // it is put together from pieces, as long ones always are.
    static void Draw_fukidashiBack(Graphics& g, int len, int dx, int dy, bool inPieces = false);
    static void Draw_fukidashi(Graphics& g, std::string_view str, int dx, int dy);
    static void Draw_fukidashi(Graphics& g, std::string_view str, int dx, int dy, int color);
};

} // namespace lumistra
