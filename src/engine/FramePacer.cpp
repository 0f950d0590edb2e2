/*
 * Keeps a steady frame rate with a due time that moves on by one frame's length, and spends
 * wake-ups in between on idle work.
 */
#include "engine/FramePacer.h"

#include "engine/Clock.h"
#include "engine/DebugLog.h"

#include <algorithm>

namespace lumistra::engine {

void FramePacer::Wake() {
    const std::lock_guard guard(lock_);
    isWoken_ = true;
    woken_.notify_all();
}

void FramePacer::DoIdle() {
    {
        const std::lock_guard guard(lock_);
        // The flag is cleared even when there is no work; otherwise AwaitNextFrame would spin
        // until the frame is due.
        if (!std::exchange(isWoken_, false) || !idleWork_) return;
    }
    // Runs outside the lock, so that Wake does not have to wait for the work.
    Failures::Contain("idle work", idleWork_);
}

void FramePacer::AwaitNextFrame(int framesPerSecond) {
    constexpr long long SECOND = 1'000'000'000;
    due_ = std::max(due_ + SECOND / std::max(framesPerSecond, 1), Clock::SteadyNanos());
    const auto isWoken = [this] {
        std::unique_lock guard(lock_);
        return Clock::WaitUntil(due_, guard, woken_, [this] { return isWoken_; });
    };
    while (Clock::SteadyNanos() < due_ && isWoken()) DoIdle();
}

} // namespace lumistra::engine
