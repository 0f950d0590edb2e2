#include "game/kit/spare/BlurEffect.h"

#include "graphics/screen/Blur.h"
#include "graphics/screen/Offscreen.h"

#include <algorithm>

namespace lumistra {

BlurEffect::BlurEffect(const Ref<Offscreen>& offscreen) : offscreen_(offscreen), blur_(offscreen->AddBlurEffect()) {
    Reset();
}
BlurEffect::~BlurEffect() {
    offscreen_->RemoveBlurEffect(blur_);
}

void BlurEffect::Reset() {
    frame_ = -1;
    Stop();
}
void BlurEffect::Stop() {
    blur_->enabled = false;
}
void BlurEffect::Update() {
    if (++frame_ == 0) blur_->enabled = true;
    if (frame_ > BLUR_FRAME_COUNT) Stop();
    frame_ = std::min(frame_, BLUR_FRAME_COUNT);
}

} // namespace lumistra
