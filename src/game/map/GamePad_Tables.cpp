/*
 * Holds the constant tables by which the pad is drawn and touched: where each picture lies in its
 * sheet, and which pictures and margins belong to a key. A key names its pictures by their index
 * in TEXTURES, so the TEX_ numbers tie the two tables together. Each is filled once by a lambda
 * called on the spot and is constant from then on.
 */
#include "game/map/GamePad_Tables.h"

#include <algorithm>
#include <functional>

namespace lumistra {

// The index is the TEX_ number, so the order of these lines is free. A number left out would keep
// zeros, a picture without size. The highest index is TEX_BATTERY_CHARGE, 50, hence 51 rows.
const std::array<GamePad::Texture, 51> GamePad::TEXTURES = [] {
    std::array<Texture, 51> textures = {};
    textures[TEX_BG_SHOW] = {0, 0, 0, 0, 0, 320, 160};
    textures[TEX_BG_HIDE1] = {1, 0, 0, 0, 0, 320, 65};
    textures[TEX_BG_HIDE2_TOP] = {1, 0, 0, 0, 67, 320, 50};
    textures[TEX_BG_HIDE2_BOTTOM] = {1, 0, 0, 0, 118, 320, 90};
    textures[TEX_BUTTON] = {0, 0, 0, 1, 161, 73, 37};
    textures[TEX_BUTTON_L] = {0, -5, -7, 75, 161, 81, 47};
    textures[TEX_BUTTON_H] = {0, -1, 1, 237, 161, 73, 34};
    textures[TEX_SBUTTON] = {0, 0, 0, 0, 198, 75, 20};
    textures[TEX_SBUTTON_L] = {0, -5, -2, 320, 230, 82, 22};
    textures[TEX_SBUTTON_H] = {0, -1, 0, 237, 196, 73, 17};
    textures[TEX_UP_L] = {0, 0, 0, 322, 1, 109, 57};
    textures[TEX_DOWN_L] = {0, 0, 0, 322, 59, 109, 57};
    textures[TEX_LEFT_L] = {0, 0, 0, 322, 117, 56, 109};
    textures[TEX_RIGHT_L] = {0, 0, 0, 379, 117, 56, 109};
    textures[TEX_SELECT_L] = {0, 0, 0, 157, 161, 78, 78};
    textures[TEX_ZELUN1] = {0, 0, 0, 434, 13, 21, 19};
    textures[TEX_ZELUN2] = {0, 0, 0, 456, 13, 21, 19};
    textures[TEX_COPYLIGHT] = {0, 0, 0, 432, 0, 52, 12};
    textures[TEX_COPYLIGHT_EN] = {0, 0, 0, 432, 53, 52, 12};
    textures[TEX_PAD_ON] = {0, 0, 0, 432, 65, 22, 12};
    textures[TEX_PAD_OFF] = {0, 0, 0, 453, 65, 22, 12};
    textures[TEX_SOFT1_FRAME] = {1, -1, 0, 320, 0, 85, 46};
    textures[TEX_SOFT2_FRAME] = {1, 1, 0, 320, 46, 85, 46};
    textures[TEX_AM] = {2, 0, 0, 106, 1, 10, 5};
    textures[TEX_PM] = {2, 0, 0, 106, 7, 10, 5};
    // Digits stand 10 apart and are 8 wide: 7 begins at u = 72, and 9 ends at 100, before the
    // colon at 102.
    for (int digit = 0; digit < 10; ++digit) textures[TEX_0 + digit] = {2, 0, 0, 2 + 10 * digit, 1, 8, 10};
    textures[TEX_COLON] = {2, 0, 0, 102, 1, 3, 10};
    for (int level = 0; level <= TEX_BATTERY_CHARGE - TEX_BATTERY0; ++level)
        textures[TEX_BATTERY0 + level] = {2, 0, 0, 21 * (level % 5), 15 + 12 * (level / 5), 21, 11};
    return textures;
}();

const std::array<GamePad::Key, GamePad::ID_END> GamePad::KEYS = [] {
    // No index into TEXTURES: test for it before looking the picture up.
    constexpr int NONE = -1;
    // A negative number brings that side inside the edge of the pressed picture.
    constexpr Padding LEFT_KEY(10, 10, -7, 10), RIGHT_KEY(-6, 10, 10, 10), SMALL_KEY(1, 0, 1, 0);
    const auto soft = [](int id, const Padding& margin) { return Key{id, margin, TEX_BUTTON, TEX_BUTTON_L, TEX_BUTTON_H}; };
    const auto small = [](int id, const Padding& margin) { return Key{id, margin, TEX_SBUTTON, TEX_SBUTTON_L, TEX_SBUTTON_H}; };
    constexpr std::array<Key, ID_END> ROWS = {{
        soft(ID_SOFT1, LEFT_KEY),
        soft(ID_SOFT2, RIGHT_KEY),
        soft(ID_SOFT3, LEFT_KEY),
        soft(ID_SOFT4, RIGHT_KEY),
        soft(ID_SOFTM, Padding(10)),
        soft(ID_WEB, LEFT_KEY),
        {ID_UP, {25, 0, 29, -9}, TEX_UP_L, TEX_UP_L, NONE},
        {ID_DOWN, {27, -5, 27, 20}, TEX_DOWN_L, TEX_DOWN_L, NONE},
        {ID_LEFT, {30, 27, -8, 27}, TEX_LEFT_L, TEX_LEFT_L, NONE},
        {ID_RIGHT, {-7, 25, 30, 26}, TEX_RIGHT_L, TEX_RIGHT_L, NONE},
        {ID_SELECT, {-16, -16, -15, -15}, TEX_SELECT_L, TEX_SELECT_L, NONE},
        small(ID_DEBUG, SMALL_KEY),
        small(ID_SKIP, SMALL_KEY),
        small(ID_DIALOG, SMALL_KEY),
        small(ID_HITTEST, SMALL_KEY),
        small(ID_SLOW, SMALL_KEY),
        small(ID_OPTION, SMALL_KEY),
        small(ID_LAYOUT, SMALL_KEY),
        small(ID_PAUSE, SMALL_KEY),
        small(ID_CAPTCHA, SMALL_KEY),
        small(ID_HIDE, SMALL_KEY),
        small(ID_PAD_ON, Padding(10)),
        small(ID_PAD_OFF, Padding(10)),
    }};
    // Rows must rise strictly by id. A forgotten row leaves a zeroed one at the end, whose id 0
    // breaks the rise and stops the build.
    static_assert(std::ranges::adjacent_find(ROWS, std::greater_equal(), &Key::id) == ROWS.end(), "the row tells the id");
    return ROWS;
}();

} // namespace lumistra
