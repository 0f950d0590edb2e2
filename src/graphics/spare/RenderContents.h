#pragma once
// What a label shows beside its text: a frame of a sprite animation, something that is drawn by a function, or both.

#include "base/Rect.h"
#include "core/Ref.h"

#include <functional>
#include <string>

namespace lumistra {

class Graphics;
class Seb;

struct RenderContents {
    using RenderMethodDelegate = std::function<void(Graphics& g, const RectF& rect)>;

    RenderContents(Ref<lumistra::Seb> seb) : RenderContents(std::move(seb), 0, 0, 0) {}
    RenderContents(Ref<lumistra::Seb> seb, int frame, int blendMode, int blendColor)
        : RenderContents(std::move(seb), frame, nullptr, blendMode, blendColor) {}
    RenderContents(Ref<lumistra::Seb> seb, int frame, RenderMethodDelegate method, int blendMode, int blendColor);
    RenderContents(RenderMethodDelegate method, const Rect& rect, int blendMode, int blendColor);

    void Draw(Graphics& g, float x, float y) const;
    std::string ToString() const;

    Ref<lumistra::Seb> Seb;
    int Frame = 0;
    int BlendMode, BlendColor;
    Rect Rectangle; // around the frame, or of the function's picture
    RenderMethodDelegate RenderMethod;
};

} // namespace lumistra
