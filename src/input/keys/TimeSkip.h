#pragma once
// Developers do not wait: after a quick click of the secondary mouse button, a second press that is held turns the program's
// clock forward, the faster the longer. Another form ends it.

#include "core/Ref.h"

#include <cstdint>

namespace lumistra {

class FormBase;

class TimeSkip {
public:
    void Press(const Ref<FormBase>& top);
    void Release();
    void Update(const Ref<FormBase>& top); // once a frame

    bool IsRunning() const { return isRunning_; }
    std::int64_t GetBeginTime() const { return beginTime_; } // of the program's clock

private:
    void Stop();

    std::int64_t pressTime_ = 0, releaseTime_ = 0; // of the first click, in ms; 0: none
    bool isRunning_ = false;
    int frames_ = 0;
    Weak<FormBase> form_; // over which it began
    std::int64_t beginTime_ = 0;
};

} // namespace lumistra
