// Pointer records arrive here. The next touch frame makes events of the first and the last one.

#include "app/IApplication.h"
#include "core/IntMath.h"
#include "engine/Screen.h"
#include "input/surface/SurfaceBase.h"
#include "native/ZelunPlugin.h"

namespace lumistra {

// Fingers hide what they point at.
int SurfaceBase::GetTouchOffset() const {
    // Both values belong together: at 320 dpi and a scale ratio of 100 the offset is -18 pixels,
    // at 640 dpi it is -36.
    constexpr float OFFSET = -18, OFFSET_DPI = 320;
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    int offset = 0;
    if (app && app->IsTouchOffset())
        offset = ToInt(engine::Screen::Dpi() * OFFSET / OFFSET_DPI * app->GetResolutionScaleRatio() / 100);
    // Applies with or without the finger offset, so the result can be just the negative height of
    // the status bar.
    if (ZelunPlugin::HasStatusBarAbove()) offset -= ZelunPlugin::GetStatusBarHeight();
    return offset;
}

void SurfaceBase::OnReceiveTouchEvent(const MotionEvent& event) {
    const MotionEventRecord record{event, event.IsMousePointer() ? 0 : GetTouchOffset()};
    const std::scoped_lock lock(receiveLock_);
    Receive(record);
}

// Takes no lock itself: OnReceiveTouchEvent and EndFrame call it with receiveLock_ held.
void SurfaceBase::Receive(const MotionEventRecord& record) {
    // During a frame start_ and last_ must stay as they are, so new records wait in delay_ until
    // EndFrame.
    if (isBusy_) {
        delay_.push_back(record);
        return;
    }
    // After records A, B and C, start_ is still A and last_ is C, while pinch_ has followed all
    // three.
    if (start_.IsEmpty()) start_ = record;
    last_ = record;
    pinch_.Follow(record.event, record.touchOffset);
}

void SurfaceBase::BeginFrame() {
    const std::scoped_lock lock(receiveLock_);
    isBusy_ = true;
}

void SurfaceBase::EndFrame() {
    const std::scoped_lock lock(receiveLock_);
    // An idle frame leaves last2_ alone, so it holds the latest record of an earlier frame that
    // had one.
    if (!last_.IsEmpty()) last2_ = last_;
    start_ = last_ = {};
    // Has to come before the loop: while busy, Receive would append to the very list that is being
    // walked.
    isBusy_ = false;
    for (const MotionEventRecord& record : delay_) Receive(record);
    delay_.clear();
    ForgetPressedId();
}

} // namespace lumistra
