#pragma once
// Makes what is drawn untouchable: switches the registration of touch areas on the surface that draws off for as long as it
// lives. What is drawn into an offscreen picture registers its areas all the same.

#include "core/Ref.h"
#include "input/surface/SurfaceManagerBase.h"

namespace lumistra {

class TouchBlock {
public:
    explicit TouchBlock(bool blocks)
        : surface_(blocks ? SurfaceManagerBase::CurrentSurface() : nullptr),
          wasEnabled_(surface_ && surface_->registTouch_) { // its own setting: IsTouchRegistEnable may answer for a picture
        if (surface_) surface_->SetTouchRegistEnable(false);
    }
    ~TouchBlock() {
        if (surface_) surface_->SetTouchRegistEnable(wasEnabled_);
    }
    TouchBlock(const TouchBlock&) = delete;

private:
    const Ptr<SurfaceBase> surface_;
    const bool wasEnabled_;
};

} // namespace lumistra
