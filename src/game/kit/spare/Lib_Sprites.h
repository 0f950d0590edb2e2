#pragma once
// Sprites and pictures in ways that animations do not draw themselves: single cells, turned like a card, as a shadow, with a
// glint that sweeps over them.
//
// An animation (Seb) has frames, and each frame its layers. On every layer lies one sprite: a cut from a picture (Image), with
// the place where it is drawn.

#include "base/Rect.h"
#include "core/Ref.h"
#include "graphics/sprite/Sprite.h"

#include <vector>

namespace lumistra {
class Graphics;
class Image;
class Seb;
} // namespace lumistra

namespace lumistra::Lib {

std::vector<std::vector<Sprite>> GetCopySeb(const Seb& seb); // by frame and layer

// The first sprite's picture as a sheet of cells of that sprite's size. Another picture may take its place.
void DrawSebUV(Graphics& g, const Ref<Seb>& seb, float x, float y, int column, int row, int flip = 0, const Ref<Image>& img = {});
void DrawSprite(Graphics& g, Ptr<Image> img, const Sprite& sprite, float x, float y, float offsetScale);
void DrawSprite(Graphics& g, const Ref<Seb>& seb, const Sprite& sprite, float x, float y, float offsetScale); // with its picture

void drawClipSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame); // only what lies in the clip
void drawTranslateSeb(Graphics& g, const Ref<Seb>& seb, int frame);          // at the origin

// A frame, or one layer of it, placed by the size of its bounds, as if a frame's began at 0, 0 (Seb::DrawAnchor asks where they
// do). Answers the place and the size.
Rect DrawAnchorSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame, int layer, int anchor);
inline Rect DrawAnchorSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame, int anchor) {
    return DrawAnchorSeb(g, seb, x, y, frame, -1, anchor);
}
void DrawCenterSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int w, int h, int frame); // by the bounds of all frames
void DrawScaleSeb(Graphics& g, const Ref<Seb>& seb, float x, float y, int frame, float scaleW, float scaleH, int layer = -1);
void DrawSilhouette(Graphics& g, int x, int y, const Ref<Seb>& seb, int frame, int color); // 0xAARRGGBB

// A frame with a bright band over it, which begins bandOffset to the right of x; and of a picture only what lies in such a band.
void DrawSlashShining(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame, int bandWidth, int bandOffset);
void DrawSlashShiningImg(Graphics& g, Ptr<Image> img, int x, int y, const Rect& source, int bandWidth, int bandX);

// Each sprite turned around its middle: flat like a picture, or around an axis like a card, whose face shows at 90 degrees and
// nothing at 0.
enum { FLIP_HORIZONTAL, FLIP_VERTICAL, FLIP_ROTATE };
void DrawRotate(Graphics& g, const Ref<Seb>& seb, float x, float y, int frame, float scale, int rotateMode, float angle);
void DrawRotateImage(Graphics& g, Ptr<Image> img, float x, float y, const Rect& source, int rotateMode, float angle,
                     float scale = 1);

} // namespace lumistra::Lib
