#include "base/ClockTime.h"

#include "base/Hooks.h"
#include "base/JSystem.h"
#include "base/JThread.h"
#include "core/Errors.h"
#include "core/Finally.h"
#include "core/Lasting.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>
#include <atomic>
#include <memory>
#include <mutex>

namespace lumistra {

namespace {

constexpr int RETRY_SECONDS[] = {5, 15, 30, 60};
constexpr std::int64_t LONGEST_STEP = 1000;

// Follows the device's clock, but never back and never more than a second in a step.
class ClockTimeCounter {
public:
    void SetTime(std::int64_t time, int precision) {
        const std::lock_guard guard(lock_);
        now_ = time;
        lastUpdateTime_ = JSystem::CurrentTimeMillis();
        precision_ = precision;
    }
    std::int64_t Step() {
        const std::lock_guard guard(lock_);
        const std::int64_t time = JSystem::CurrentTimeMillis();
        now_ += std::clamp<std::int64_t>(time - lastUpdateTime_, 0, LONGEST_STEP);
        lastUpdateTime_ = time;
        return now_;
    }
    int Precision() const { return precision_; }

private:
    std::mutex lock_;
    std::int64_t now_ = 0, lastUpdateTime_ = 0;
    std::atomic<int> precision_{10};
};

struct State {
    std::mutex lock;
    std::shared_ptr<ClockTimeCounter> counter; // none: the device keeps the time, or nobody told one yet
    std::atomic<bool> isSetTime{false}, isServerConnection{true}, isUpdating{false};

    std::shared_ptr<ClockTimeCounter> Counter() {
        const std::lock_guard guard(lock);
        return counter;
    }
};

constexpr auto& TheState = Only<State>;

// Each question for the time is a step. This makes those in between, so that no time is lost when nobody asks.
void RunCounter(const std::weak_ptr<ClockTimeCounter>& counter) {
    while (const std::shared_ptr<ClockTimeCounter> running = counter.lock()) {
        running->Step();
        JThread::Sleep(std::max(running->Precision(), 100));
    }
}

// True when there is nothing more to ask: the server has told the time, or never will.
bool AskServer() {
    try {
        hooks.requestServerTime();
        return true;
    } catch (const std::exception& error) {
        const std::string message = ErrorMessage(std::current_exception());
        const bool tellsNoTime = message.find("404") != std::string::npos;
        if (!tellsNoTime) return false; // the network may come back
        if (Config::PRINT) Log::Info("time.php : " + message);
        TheState().isServerConnection = false;
        return true;
    }
}

} // namespace

void ClockTime::SetTime(std::int64_t time, int precision) {
    State& state = TheState();
    if (!hooks.setClockTime || !hooks.setClockTime(time, precision)) {
        const std::lock_guard guard(state.lock);
        const bool isNew = !state.counter;
        if (isNew) state.counter = std::make_shared<ClockTimeCounter>();
        state.counter->SetTime(time, precision);
        if (isNew) JThread([counter = std::weak_ptr(state.counter)] { RunCounter(counter); }).Start();
    }
    state.isSetTime = true;
}

std::int64_t ClockTime::GetTime() {
    State& state = TheState();
    if (!state.isSetTime) return JSystem::CurrentTimeMillis();
    if (const std::shared_ptr<ClockTimeCounter> counter = state.Counter()) return counter->Step();
    return hooks.getClockTime ? hooks.getClockTime() : JSystem::CurrentTimeMillis();
}

void ClockTime::Destroy() {
    const std::lock_guard guard(TheState().lock);
    TheState().counter.reset();
}

void ClockTime::UpdateServerTime() {
    State& state = TheState();
    if (!state.isSetTime || !state.Counter() || !hooks.requestServerTime || state.isUpdating.exchange(true)) return;
    JThread([&state] {
        const Finally end{[&state] { state.isUpdating = false; }};
        for (std::size_t tries = 0; !AskServer(); ++tries) {
            JThread::Sleep(RETRY_SECONDS[std::min(tries, std::size(RETRY_SECONDS) - 1)] * 1000);
        }
    }).Start();
}

bool ClockTime::IsServerConnection() {
    return TheState().isServerConnection;
}

} // namespace lumistra
