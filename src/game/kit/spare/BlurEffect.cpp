/*
 * Switches the blur of an offscreen on with the first update after Reset and off a few updates
 * later; without an offscreen the updates do nothing.
 */
#include "game/kit/spare/BlurEffect.h"

#include "graphics/screen/Blur.h"
#include "graphics/screen/Offscreen.h"
#include "services/Log.h"

#include <algorithm>

namespace lumistra {

BlurEffect::BlurEffect(const Ref<Offscreen>& offscreen) : offscreen_(offscreen) {
    if (offscreen)
        blur_ = offscreen->AddBlurEffect();
    else
        Log::DebugLog("BlurEffect.Init: 初期化に失敗しました。offscreen が null です。");
    Reset();
}
BlurEffect::~BlurEffect() {
    if (blur_) offscreen_->RemoveBlurEffect(blur_);
}

void BlurEffect::Reset() {
    frame_ = -1;
    Stop();
}
void BlurEffect::Stop() {
    if (blur_) blur_->enabled = false;
}
void BlurEffect::Update() {
    if (!blur_) return;
    if (++frame_ == 0) blur_->enabled = true;
    // Frames 0 to 3 are blurred, and the fifth update stops it. The cap below keeps the counter
    // from growing on.
    if (frame_ > BLUR_FRAME_COUNT) Stop();
    frame_ = std::min(frame_, BLUR_FRAME_COUNT);
}

} // namespace lumistra
