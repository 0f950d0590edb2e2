/*
 * Makes, replaces and lets go of the offscreen picture of one component. ResetOffscreen drops the
 * old picture and, if one is wanted and the component has a container, creates another whose
 * callbacks lead back to the component.
 */
#include "graphics/screen/UIOffscreen.h"

#include "base/Hooks.h"
#include "graphics/screen/Offscreen.h"
#include "graphics/screen/UIComponent.h"

#include <utility>

namespace lumistra {

Ref<Image> UIOffscreen::GetImage() const {
    return object_ ? object_->GetImage() : nullptr;
}

UIOffscreen::~UIOffscreen() {
    // The lambda holds a reference of its own, since object_ ends with this destructor and the
    // posted call may run later.
    if (object_) PostToUiThread([picture = object_] { picture->Dispose(); });
}

void UIOffscreen::ResetOffscreen() {
    if (const Ref<Offscreen> old = std::exchange(object_, nullptr)) old->Dispose();
    if (!enable_ || com_.ParentContainers.empty()) return;
    // Weak, so that the callbacks do not keep alive the component that holds their picture. Once
    // it is gone they answer false or an empty layout.
    const Weak<UIComponent> com = ThisRef(&com_);
    object_ = Offscreen::CreateOffscreen([com](Graphics& g, Offscreen& target) { return com && com->DynamicRender(g, target); },
                                         [com](Graphics& g, Offscreen& target) { return com && com->StaticRender(g, target); },
                                         [com] { return com ? com->OffscreenLayout() : Offscreen::Layout{}; }, order_, density_);
    object_->SetUseLowDepthScaling(false);
}

} // namespace lumistra
