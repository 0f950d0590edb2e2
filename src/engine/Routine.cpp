#include "engine/Routine.h"

#include "core/Lasting.h"
#include "engine/DebugLog.h"
#include "engine/Engine.h"

#include <list>

namespace lumistra::engine {

namespace {

struct Started {
    Routine routine;
    long long frame; // of the first step
};

constexpr auto& Running = Only<std::list<Started>>;

// False when the routine has ended, on its own or by a failure.
bool StepSafely(Routine& routine) {
    bool goesOn = false;
    Failures::Contain("Routine", [&] { goesOn = routine.Step(); });
    return goesOn;
}

} // namespace

void Routine::Start(Routine routine) {
    if (StepSafely(routine)) Running().push_back({std::move(routine), Engine::FrameCount()});
}

void Routine::StepAll() {
    for (auto i = Running().begin(); i != Running().end();) {
        const bool hadItsStep = i->frame == Engine::FrameCount();
        i = hadItsStep || StepSafely(i->routine) ? std::next(i) : Running().erase(i);
    }
}

void Routine::EndAll() {
    Running().clear();
}

// The innermost routine that is awaited goes on. When one ends, the one that awaited it goes on at once, until one pauses or the
// outermost has ended.
bool Routine::Step() {
    auto active = handle_;
    while (active.promise().child) active = active.promise().child;
    for (;;) {
        active.resume();
        if (active.promise().child) {
            active = active.promise().child; // it awaits another routine, which begins at once
        } else if (!active.done()) {
            return true;
        } else if (active == handle_) {
            if (handle_.promise().failure) std::rethrow_exception(handle_.promise().failure);
            return false;
        } else {
            active = active.promise().parent;
            active.promise().child = nullptr;
        }
    }
}

void Routine::await_suspend(std::coroutine_handle<promise_type> parent) {
    handle_.promise().parent = parent;
    parent.promise().child = handle_;
}
void Routine::await_resume() {
    if (handle_.promise().failure) std::rethrow_exception(handle_.promise().failure);
}

} // namespace lumistra::engine
