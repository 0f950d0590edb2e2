// How workers make the frame loop stand still: for as long as they need it, or to the end of its next step.

#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/JSystem.h"

namespace lumistra {

// Asks for a standstill, as soon as no other worker has one, and waits for it. The frame loop begins it at the end of a step.
void FormManagerBase::BeginSynchronize() {
    if (CheckUiThread()) return;
    const auto sleep = [] {
        try {
            JThread::Sleep(1);
        } catch (const InterruptedException&) {
            // The wait goes on.
        }
    };
    while (synchronizing_ || requestSynchronize_.exchange(true)) sleep();
    try {
        while (!synchronizing_) sleep();
    } catch (...) { // the program ends
        requestSynchronize_ = false;
        throw;
    }
}
void FormManagerBase::EndSynchronize() {
    if (!CheckUiThread()) requestSynchronize_ = false;
}

// Until the worker that asked for it has done its work. Its own tasks for this thread are served.
void FormManagerBase::StandStill() {
    IApplication& app = *IApplication::instance_;
    synchronizing_ = true;
    app.Wait([&] { return !requestSynchronize_ || app.IsTermination(); }, 1, 0);
    if (app.IsTermination()) requestSynchronize_ = false;
    synchronizing_ = false;
}

bool FormManagerBase::WaitLateUpdate() {
    if (CheckUiThread()) return true;
    for (waitLateUpdate_ = true; waitLateUpdate_; JThread::Sleep(1)) {
        if (IApplication::instance_->IsWaiting()) {
            waitLateUpdate_ = false;
            return false;
        }
    }
    return true;
}

void FormManagerBase::LockUpdate() {
    const std::lock_guard guard(lockUpdateLock_);
    if (!lockUpdate_) lockUpdateTime_ = 0;
    lockUpdate_ = true;
    ++lockUpdateCount_;
}
std::int64_t FormManagerBase::UnlockUpdate() {
    const std::lock_guard guard(lockUpdateLock_);
    if (--lockUpdateCount_ > 0) return 0;
    lockUpdateCount_ = 0;
    lockUpdate_ = false;
    return lockUpdateTime_ == 0 ? 0 : JSystem::CurrentTimeMillis() - lockUpdateTime_;
}
// Serves no tasks: whoever holds the lock must not wait for this thread.
void FormManagerBase::AwaitUnlock() {
    for (; lockUpdate_; JThread::Sleep(1)) {
        if (lockUpdateTime_ == 0) lockUpdateTime_ = JSystem::CurrentTimeMillis();
    }
}

} // namespace lumistra
