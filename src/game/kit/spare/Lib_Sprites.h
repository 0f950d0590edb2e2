#pragma once
// Sprites and pictures in ways that animations do not draw themselves: single cells, turned like a card, as a shadow, with a
// glint that sweeps over them.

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

std::vector<std::vector<Sprite>> GetCopySeb(const Seb& seb); // of each frame the sprite of each layer

// A cell of a sheet whose cells are as large as the animation's first sprite. Without a picture it is the sprite's own.
void DrawSebUV(Graphics& g, const Ref<Seb>& seb, float x, float y, int imgU, int imgV, int flip = 0, const Ref<Image>& img = {});
void DrawSprite(Graphics& g, const Ref<Image>& img, const Sprite& sprite, float x, float y,
                float spScale); // scales its offset only

// Each sprite by itself: only what lies in the clip, or at the origin.
void drawClipSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame);
void drawTranslateSeb(Graphics& g, const Ref<Seb>& seb, int frame);

// The whole frame, or a layer of it, placed by its bounds. Answers where they are.
Rect DrawAnchorSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame, int layer, int anchor);
inline Rect DrawAnchorSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame, int anchor) {
    return DrawAnchorSeb(g, seb, x, y, frame, -1, anchor);
}
void DrawCenterSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int w, int h, int frame); // by the bounds of all frames
void DrawScaleSeb(Graphics& g, const Ref<Seb>& seb, float x, float y, int frame, float scaleW, float scaleH, int layer = -1);
void DrawSilhouette(Graphics& g, int dx, int dy, const Ref<Seb>& seb, int frame, int color); // in a packed colour

// Brightens a band that begins moveX to the right of x.
void DrawSlashShining(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame, int shineW, int moveX);
void DrawSlashShiningImg(Graphics& g, const Ref<Image>& img, int x, int y, const Rect& source, int shineW, int bandX);

// Turned around the middle: flat like a picture, or around an axis like a card.
enum { FLIP_HORIZONTAL, FLIP_VERTICAL, FLIP_ROTATE };
void DrawRotate(Graphics& g, const Ref<Seb>& seb, float x, float y, int frame, float scale, int rotateMode, float angle);
void DrawRotateImage(Graphics& g, const Ref<Image>& img, float x, float y, const Rect& source, int rotateMode, float angle,
                     float scale = 1);

} // namespace lumistra::Lib
