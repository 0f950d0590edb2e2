#pragma once
// The pictures and keys of the pad, as its sheets have them.

#include "game/map/GamePad.h"

namespace lumistra {

enum PadPictures {
    TEX_BG_SHOW,
    TEX_BG_HIDE1,
    TEX_BG_HIDE2_TOP,
    TEX_BG_HIDE2_BOTTOM,
    TEX_BUTTON, // L: pressed, H: disabled
    TEX_BUTTON_L,
    TEX_BUTTON_H,
    TEX_SBUTTON,
    TEX_SBUTTON_L,
    TEX_SBUTTON_H,
    TEX_UP_L,
    TEX_DOWN_L,
    TEX_LEFT_L,
    TEX_RIGHT_L,
    TEX_SELECT_L,
    TEX_ZELUN1,
    TEX_ZELUN2,
    TEX_COPYLIGHT,
    TEX_COPYLIGHT_EN,
    TEX_PAD_ON,
    TEX_PAD_OFF,
    TEX_SOFT1_FRAME,
    TEX_SOFT2_FRAME,
    TEX_AM,
    TEX_PM,
    TEX_0,
    TEX_COLON = TEX_0 + 10,
    TEX_BATTERY0,
    TEX_BATTERY_CHARGE = TEX_BATTERY0 + 14,
};

struct GamePad::Texture {
    int image, x, y; // drawn at this distance from the given point
    int u, v, w, h;  // its part of the image
};

struct GamePad::Key {
    int id;
    Padding margin; // around the pressed picture, which is what can be touched
    int picture, pressed, disabled;

    Box TouchArea() const; // from the point at which the key is drawn
};

// The widths of the sheets for which the tables are written.
inline constexpr int PAD_IMAGE_WIDTH[] = {512, 512, 128};

} // namespace lumistra
