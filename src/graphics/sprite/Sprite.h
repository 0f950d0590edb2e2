#pragma once
// What one layer of a sprite animation shows at one frame: a piece of a picture, or a shape.

namespace lumistra {

struct Sprite {
    // Texture ids from 0 on are pictures.
    static constexpr int TEXID_NONE = -1, TEXID_FRECT = -2, TEXID_RECT = -3, TEXID_LINE = -4;
    // Marks that divide the layers by depth and are not drawn.
    static constexpr int TEXID_HIDELINE = -8, TEXID_HIDERECT = -9;
    static constexpr int BLEND_NONE = 0, BLEND_TRANSLUCENT = 1, BLEND_ADD = 2, BLEND_SUB = 3;

    int FrameNo = -1;
    int TexId = TEXID_NONE;
    int U = 0, V = 0; // upper left corner in the picture; of depth lines the first vector
    int W = 0, H = 0; // of lines the vector
    int X = 0, Y = 0; // from the point at which the animation is drawn
    bool ReverseU = false, ReverseV = false;
    int Blend = BLEND_NONE;
    int Color = 0; // packed; of pictures only the alpha counts

    bool IsEmpty() const { return FrameNo < 0; } // the layer shows nothing
    bool IsPicture() const { return TexId >= 0; }
    bool IsShape() const { return TexId <= TEXID_FRECT && TexId >= TEXID_LINE; }

    friend bool operator==(const Sprite&, const Sprite&) = default;
};

} // namespace lumistra
