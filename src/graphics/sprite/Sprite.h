#pragma once
// What one layer of a sprite animation shows at one frame: a piece of a picture, or a shape.

#include "core/Errors.h"

namespace lumistra {

struct Sprite {
    // Texture ids from 0 on are pictures.
    static constexpr int TEXID_NONE = -1, TEXID_FRECT = -2, TEXID_RECT = -3, TEXID_LINE = -4;
    // Marks that divide the layers by depth and are not drawn.
    static constexpr int TEXID_HIDELINE = -8, TEXID_HIDERECT = -9;
    static constexpr int BLEND_NONE = 0, BLEND_TRANSLUCENT = 1, BLEND_ADD = 2, BLEND_SUB = 3;

    // Its values by number, for callers who choose one.
    static constexpr int SP_FRAME_NO = 0, SP_TEX_ID = 1, SP_U = 2, SP_V = 3, SP_W = 4, SP_H = 5, SP_TRANS_X = 6, SP_TRANS_Y = 7,
                         SP_REVERS_U = 8, SP_REVERS_V = 9, SP_BLEND = 10, SP_COLOR = 11, SP_END = 12;

    int FrameNo = -1;
    int TexId = TEXID_NONE;
    int U = 0, V = 0;               // upper left corner in the picture; of TEXID_HIDELINE the way of a first line from X, Y
    int W = 0, H = 0;               // size; of lines the way from X, Y
    int X = 0, Y = 0;               // from the point at which the animation is drawn
    int ReverseU = 0, ReverseV = 0; // 1: mirrored
    int Blend = BLEND_NONE;
    int Color = 0; // packed; of pictures only the alpha counts

    bool IsEmpty() const { return FrameNo < 0; } // the layer shows nothing
    explicit operator bool() const { return !IsEmpty(); }
    int TransX() const { return X; }
    int TransY() const { return Y; }
    int& operator[](int index) { return this->*Value(index); }
    int operator[](int index) const { return this->*Value(index); }
    bool IsPicture() const { return TexId >= 0; }
    bool IsShape() const { return TexId <= TEXID_FRECT && TexId >= TEXID_LINE; }

    friend bool operator==(const Sprite&, const Sprite&) = default;

private:
    static int Sprite::*Value(int index) {
        static constexpr int Sprite::*VALUES[SP_END] = {&Sprite::FrameNo,  &Sprite::TexId,    &Sprite::U,     &Sprite::V,
                                                        &Sprite::W,        &Sprite::H,        &Sprite::X,     &Sprite::Y,
                                                        &Sprite::ReverseU, &Sprite::ReverseV, &Sprite::Blend, &Sprite::Color};
        CheckIndex(index, SP_END);
        return VALUES[index];
    }
};

} // namespace lumistra
