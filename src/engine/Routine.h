#pragma once
// Work that is spread over frames, written as a coroutine:
//
//     Routine Blink(Lamp& lamp) { lamp.On(); co_await NextFrame(); lamp.Off(); }
//     Routine::Start(Blink(lamp));
//
// Every started routine makes one step a frame. One that awaits another goes on in the same step in which that one ends.

#include <coroutine>
#include <exception>
#include <utility>

namespace lumistra::engine {

struct NextFrame : std::suspend_always {};

class Routine {
public:
    struct promise_type {
        std::coroutine_handle<promise_type> parent, child;
        std::exception_ptr failure;

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }
    };

    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (handle_) handle_.destroy();
    }

    // Hands the routine to the engine, which makes its first step at once.
    static void Start(Routine routine);
    // One step of every started routine; called by the frame loop. A failure ends its routine and is reported.
    static void StepAll();
    static void EndAll();

    // Advances to the next pause; false when the routine has ended. A failure of the routine comes out here.
    bool Step();

    // For co_await: the awaiting routine pauses until this one has ended, and receives its failure.
    bool await_ready() { return handle_.done(); }
    void await_suspend(std::coroutine_handle<promise_type> parent);
    void await_resume();

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}

    std::coroutine_handle<promise_type> handle_;
};

} // namespace lumistra::engine
