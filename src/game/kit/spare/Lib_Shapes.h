#pragma once
// Boxes, gradients, patterns and meters for screens. Colours are 0xRRGGBB and always opaque.

#include "base/Rect.h"
#include "core/Ref.h"

#include <functional>
#include <optional>
#include <span>

namespace lumistra {
class Graphics;
class Seb;
} // namespace lumistra

namespace lumistra::Lib {

// --- Colour and translucency
void SetColor(Graphics& g, int color);
inline void SetGraphicsColor(Graphics& g, int color) {
    SetColor(g, color);
}
int GetColorOfRGB(int r, int g, int b);                         // each between 0 and 255
int GetGradationColor(int startColor, int endColor, int ratio); // so many percent of the way
void SetAlpha(Graphics& g, int alpha);                          // until ClearAlpha
void SetHalfDarkAlpha(Graphics& g);
void ClearAlpha(Graphics& g);
void SetBlendColor(Graphics& g, int cr, int cg, int cb); // until ClearBlendColor
void ClearBlendColor(Graphics& g);
bool IsLowBit(const Graphics& g);                                     // depths of what is drawn there are coarse
void SetCenterOrigin(Graphics& g, int width = 240, int height = 240); // of an area in the middle of the view

// The part that lies in the clip, in whole pixels; none where nothing is left.
std::optional<Rect> ClipArea(const RectF& clip, const RectF& area);
std::optional<Rect> ClipArea(const Graphics& g, const RectF& area); // in the clip that is set
void FillRect(Graphics& g, float x, float y, float w, float h);     // these two draw that part only
void DrawRect(Graphics& g, float x, float y, float w, float h);

// --- Boxes. A rounded one has an outer edge, an inner edge and a filling; a nested one a ring for each colour.
void DrawRoundBox(Graphics& g, int x, int y, int w, int h, int color1, int color2, int color3);
enum { CORNER_TOP_LEFT, CORNER_TOP_RIGHT, CORNER_BOTTOM_LEFT, CORNER_BOTTOM_RIGHT };
// Of a rounded box. A ring whose colour is -1 takes the one that is set.
void DrawCorner(Graphics& g, int x, int y, int frame, int color1, int color2, int color3);
void DrawBox(Graphics& g, float x, float y, float w, float h, std::span<const int> colors, std::optional<int> shadow = {});

// --- Gradients in steps of so many pixels. They reach the end colour at maxRatio percent of the way; reversed they begin at
// the far edge.
void FillGradationRectV(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step, int maxRatio = 100,
                        bool reverse = false);
void FillCenterGradationRectV(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step,
                              int maxRatio = 100); // from both edges to the middle
void FillGradationRectU(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step); // to the right

// --- Lines and patterns
void DrawLine(Graphics& g, float x1, float y1, float x2, float y2); // of whole pixels
void DrawBrokenLine(Graphics& g, int x, int y, int w, int step);
void FillCheck(Graphics& g, int x, int y, int w, int h, int color1, int color2, int ofx = 0, int ofy = 0, int size = 5);
void FillCross(Graphics& g, int x, int y, int w, int h, int lineColor, int startColor, int endColor);
void FillFade(Graphics& g, int frame, int length); // darkens the view from its edges

// --- Made of sprites. Bars have a frame for their start, their middle, which is repeated, and their end; panels three rows of
// such frames. A meter's frame 0 has its background and over it the bar.
void DrawWide(Graphics& g, const Ref<Seb>& seb, int x, int y, int width, int anchor = 0, int height = -1, int layer = 0);
void DrawHeight(Graphics& g, const Ref<Seb>& seb, int x, int y, int height);
void DrawRepeat(Graphics& g, const Ref<Seb>& seb, int x, int y, int w); // frame 0 alone
void DrawRepeatBox(Graphics& g, const Ref<Seb>& seb, float x, float y, int w, int h, float scale);
void DrawMoveBack(Graphics& g, int x, int y, int w, int h, const Ref<Seb>& seb, int frame, int sx, int sy); // tiles that scroll
void DrawMater(Graphics& g, const Ref<Seb>& seb, float x, float y, int ratio, std::optional<int> blendColor = {});
void DrawMaterReverse(Graphics& g, const Ref<Seb>& seb, float x, float y, int ratio); // from the right
void DrawMaterV(Graphics& g, const Ref<Seb>& seb, float x, float y, int ratio);       // from below

// --- Around drawings of the caller. Each piece of a wave answers its width and is lifted as the table says, a little later than
// the one before.
using DrawWaveFunc = std::function<int(float x, float y)>;
void DrawWave(float x, float y, std::span<const int> table, int frame, int interval, std::span<const DrawWaveFunc> draw);
// An animation of objW by objH, scaled into the middle of the box. A plain image would not keep its place there.
using DrawScaleCenterRender = std::function<void(float x, float y)>;
void DrawScaleCenter(Graphics& g, const RectF& box, int objW, int objH, float mul, const DrawScaleCenterRender& render);

} // namespace lumistra::Lib
