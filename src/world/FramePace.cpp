#include "world/FramePace.h"

#include "base/JRandom.h"
#include "base/JSystem.h"
#include "world/GameConstants.h"

#include <algorithm>

namespace lumistra {

namespace {

JRandom random; // of its own: a slow moment must not change the game

} // namespace

void FramePace::InitFpsBoost() {
    const std::vector<int> steps = std::move(frameSkipList_);
    *this = FramePace();
    frameSkipList_ = steps;
}

bool FramePace::CheckFpsBoost() {
    const std::int64_t now = JSystem::CurrentTimeMillis();
    if (now <= nextTime_) {
        ++fpsCount_;
        return frameSkip_;
    }
    nextTime_ = now + 1000;
    fpsAve_[fpsAveFocus_] = fpsCount_;
    fpsAveFocus_ = (fpsAveFocus_ + 1) % FPS_SECONDS;
    fpsCount_ = 1;

    int sum = 1, seconds = 0; // an average that lacks a single frame still counts as whole
    for (const int frames : fpsAve_) {
        if (frames == 0) continue;
        sum += frames;
        ++seconds;
    }
    frameSkip_ = false;
    if (seconds == 0) return false;
    aveFps_ = sum / seconds;
    constexpr int SLOW = 15;
    frameSkip_ = aveFps_ < SLOW;
    SetFrameSkipList();
    return frameSkip_;
}

// A slow machine shows fewer frames a second than the game has steps. Some of them, which chance spreads, run two steps, and so
// make up for half of what is missing: 14 frames run 17 steps. On the slowest machines all of them do.
void FramePace::SetFrameSkipList() {
    constexpr int SLOWEST = 12, FAST = 18;
    if (aveFps_ <= SLOWEST || aveFps_ >= FAST) {
        frameSkipList_ = {aveFps_ <= SLOWEST ? 2 : 1};
        frameSkipCount_ = 0;
        return;
    }
    frameSkipList_.assign(aveFps_, 1);
    std::fill_n(frameSkipList_.begin(), (GameConstants::BASE_FRAMERATE - aveFps_) / 2, 2);
    random.Shuffle(frameSkipList_);
    frameSkipCount_ = 0;
}

int FramePace::GetFpsSkipNum() {
    frameSkipCount_ = (frameSkipCount_ + 1) % static_cast<int>(frameSkipList_.size());
    return frameSkipList_[frameSkipCount_];
}

} // namespace lumistra
