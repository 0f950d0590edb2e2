/*
 * Recognises a quick click and a second press soon after it from two time stamps, and while that
 * press lasts adds a growing step to TimeUtil::TimeOffset in each Update. Press and Release set
 * the stamps in turn, and a call that does not fit the pattern ends in Stop, which zeroes both.
 */
#include "input/keys/TimeSkip.h"

#include "app/FormBase.h"
#include "base/JSystem.h"
#include "base/TimeUtil.h"

namespace lumistra {

namespace {

constexpr std::int64_t MINUTE = 60000;

struct Speed {
    int frames; // up to which it holds
    std::int64_t step;
};
constexpr Speed SPEEDS[] = {{20, MINUTE}, {40, 5 * MINUTE}, {60, 10 * MINUTE}, {80, 30 * MINUTE}, {160, 60 * MINUTE}};
constexpr std::int64_t HIGHEST_STEP = 180 * MINUTE;

std::int64_t StepAt(int frames) {
    for (const Speed& speed : SPEEDS) {
        if (frames < speed.frames) return speed.step;
    }
    return HIGHEST_STEP;
}

// Two moments that belong to one double click.
bool IsQuick(std::int64_t from, std::int64_t to) {
    constexpr std::int64_t LIMIT = 151; // ms
    return to - from < LIMIT;
}

} // namespace

void TimeSkip::Press(const Ref<FormBase>& top) {
    const std::int64_t now = JSystem::CurrentTimeMillis();
    if (pressTime_ == 0) {
        pressTime_ = now;
    } else if (releaseTime_ != 0 && IsQuick(releaseTime_, now)) {
        isRunning_ = true;
        frames_ = 0;
        form_ = top;
        beginTime_ = TimeUtil::GetTimeMillis();
    } else {
        Stop();
    }
}

void TimeSkip::Release() {
    const std::int64_t now = JSystem::CurrentTimeMillis();
    if (releaseTime_ == 0 && pressTime_ != 0 && IsQuick(pressTime_, now))
        releaseTime_ = now;
    else
        Stop();
}

void TimeSkip::Update(const Ref<FormBase>& top) {
    if (!isRunning_) return;
    if (form_.Get() != top.Get()) return Stop();
    // The counter rises first, so updates 1 to 19 add a minute each, the 20th adds five, and from
    // the 160th on each adds three hours.
    TimeUtil::TimeOffset += StepAt(++frames_);
}

void TimeSkip::Stop() {
    isRunning_ = false;
    pressTime_ = releaseTime_ = 0;
}

} // namespace lumistra
