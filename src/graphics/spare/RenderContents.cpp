/*
 * Draws a frame of a sprite animation and then what a function paints over it, both under the same
 * blend mode. The constructors settle the rectangle that Draw later moves to the place of drawing
 * and hands to the function.
 */
#include "graphics/spare/RenderContents.h"

#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"

#include <utility>

namespace lumistra {

// Rectangle asks the member Seb, as the parameter has been moved from by then. This relies on Seb
// being declared before Rectangle, and the animation must not be null.
RenderContents::RenderContents(Ref<lumistra::Seb> seb, int frame, RenderMethodDelegate method, int blendMode, int blendColor)
    : Seb(std::move(seb)), Frame(frame), BlendMode(blendMode), BlendColor(blendColor), Rectangle(Seb->GetBRect(frame)),
      RenderMethod(std::move(method)) {}

RenderContents::RenderContents(RenderMethodDelegate method, const Rect& rect, int blendMode, int blendColor)
    : BlendMode(blendMode), BlendColor(blendColor), Rectangle(rect), RenderMethod(std::move(method)) {}

void RenderContents::Draw(Graphics& g, float x, float y) const {
    if (BlendMode != Graphics::BLEND_NONE) g.PushBlendMode(BlendMode, BlendColor);
    if (Seb) Seb->Draw(g, x, y, Frame, Seb::ALL);
    if (RenderMethod) {
        // This gets the addresses of x and y, which are the call's own copies, so the rectangle
        // must be worked out after it.
        g.BeginLocalCoordination(&x, &y);
        RenderMethod(g, {x + static_cast<float>(Rectangle.X), y + static_cast<float>(Rectangle.Y),
                         static_cast<float>(Rectangle.Width), static_cast<float>(Rectangle.Height)});
        g.EndLocalCoordination();
    }
    if (BlendMode != Graphics::BLEND_NONE) g.PopBlendMode();
}

std::string RenderContents::ToString() const {
    return Seb ? Seb->GetName() : "RenderContents";
}

} // namespace lumistra
