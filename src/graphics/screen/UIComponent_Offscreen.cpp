// What a component does for its offscreen picture.

#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Offscreen.h"
#include "graphics/screen/UIComponent.h"

#include <algorithm>

namespace lumistra {

// While the lock is set a request is dropped, not kept for later. Otherwise the larger request
// wins, and it stays until DynamicRender has drawn.
void UIComponent::Refresh(bool dynamicOnly) {
    if (!RefreshLock) refresh_ = std::max(refresh_, dynamicOnly ? Refreshes::Dynamic : Refreshes::All);
}

bool UIComponent::GetBlur() const {
    return offscreen_.Object() && offscreen_.Object()->GetBlur();
}
void UIComponent::SetBlur(bool blur) {
    if (!offscreen_.Object()) return;
    // This must come before SetBlur below, because GetBlur asks the picture itself for its present
    // state.
    forceRender_ |= GetBlur() && !blur; // a sharp picture
    offscreen_.Object()->SetBlur(blur);
}

Offscreen::Layout UIComponent::OffscreenLayout() {
    Offscreen::Layout layout{ToInt(size_.Width), ToInt(size_.Height), Image::Format::ARGB32, Image::Filter::Point};
    OnOffscreenLayout(layout);
    return layout;
}

bool UIComponent::StaticRender(Graphics& g, Offscreen& offscreen) {
    OnStaticRender(g, offscreen);
    return true;
}

bool UIComponent::IsRenderNeeded(const Offscreen& offscreen) const {
    // A forced render passes over the checks below, even those for a form and for RenderEnable.
    if (forceRender_) return true;
    if (!Form || drawCall_ == 0 || !RenderEnable) return false;
    return refresh_ != Refreshes::None || offscreen.IsEmpty() || IsOfTopForm();
}

bool UIComponent::DynamicRender(Graphics& g, Offscreen& offscreen) {
    // It runs even when nothing is drawn afterwards, and before the check, so a Refresh made in it
    // still counts for this picture.
    OnPreDynamicRender(g, offscreen);
    if (!IsRenderNeeded(offscreen)) return false;
    // Cleared before the drawing, so that a render forced from within OnDynamicRender is kept for
    // the next time.
    forceRender_ = false;
    g.GLClear(true, true, true, BackColor);
    if (refresh_ == Refreshes::All) offscreen.RenderStatics();
    OnDynamicRender(g, offscreen);
    refresh_ = Refreshes::None;
    return true;
}

} // namespace lumistra
