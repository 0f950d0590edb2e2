// How other threads reach the UI thread, and how long operations wait without stopping it.

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "core/Finally.h"
#include "engine/Clock.h"
#include "engine/DebugLog.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Routine.h"
#include "engine/WebRequest.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Http.h"
#include "services/Log.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int SLEEP_SLICE = 50;

// Where nobody hears of a task's failure, it is reported.
void LogFailure(const char* where, const MethodTask& task) {
    if (Config::PRINT) Log::Info(std::string(where) + ":" + ErrorText(task.error));
    if (!task.waiter) engine::Failures::Report(where, task.error);
}

// The screen keeps its shape while the UI thread waits.
void AdjustLayout() {
    Canvas& canvas = Canvas::GetInstance();
    try {
        if (const Ptr<SurfaceManagerBase> surfaces = canvas.GetSurfaceManager()) surfaces->DoAdjustSurfaceLayout();
    } catch (const std::exception&) {
        canvas.LockAndUnlock();
    }
}

} // namespace

bool IApplication::CheckUiThread() {
    if (!instance_ || !instance_->created_) {
        Log::Info("アプリケーションの初期化が完了していません。MyConfigでstatic変数の初期値に関数を指定してませんか？");
    }
    return lumistra::CheckUiThread();
}

// On the UI thread a waited task runs at once, since queueing it would make the thread wait for
// itself; without waiting it is posted. From other threads it goes into the queue that
// ExecuteUIMethods serves.
void IApplication::RunOnUiThread(std::function<void()> task, bool wait) {
    if (CheckUiThread()) return wait ? task() : PostToUiThread(std::move(task));
    // An empty JThread marks a task without a waiter, which LogFailure tests.
    const Ref<MethodTask> queued = New<MethodTask>(std::move(task), wait ? JThread::CurrentThread() : JThread());
    {
        const std::lock_guard guard(lockUITask_);
        uiMethodTasks_.push_back(queued);
        // Changed only with the lock held, together with the queue, so that it can be read without
        // the lock as a quick test for work.
        ++uiTaskCount_;
    }
    // Two wakes, for two places where the UI thread may rest: the engine's idle time and the pause
    // inside Wait.
    engine::Engine::WakeIdle();
    uiThread_.Wake();
    if (wait) AwaitTask(queued);
}

void IApplication::AwaitTask(const Ref<MethodTask>& task) {
    try {
        JThread::Await([&] { return task->finished.load(); });
    } catch (...) {
        // The wait was broken off, but the task may still use objects on this stack, so it has to
        // be gone before the exception leaves.
        Withdraw(task);
        throw;
    }
    if (task->error) std::rethrow_exception(task->error);
}

// The task refers to its thread's own objects, so that thread must not go before the task has.
void IApplication::Withdraw(const Ref<MethodTask>& task) {
    std::unique_lock guard(lockUITask_);
    const auto place = std::ranges::find(uiMethodTasks_, task);
    if (place != uiMethodTasks_.end()) {
        uiMethodTasks_.erase(place);
        --uiTaskCount_;
    } else {
        // Already taken by the UI thread: it can no longer be stopped, only waited for. The wait
        // gives up the lock, which RunTask needs to set finished.
        uiTaskFinished_.wait(guard, [&] { return task->finished.load(); });
    }
}

Ref<MethodTask> IApplication::TakeTask() {
    if (uiTaskCount_ == 0) return nullptr;
    const std::lock_guard guard(lockUITask_);
    // The count was read without the lock; Withdraw may have removed the last task since.
    if (uiMethodTasks_.empty()) return nullptr;
    Ref<MethodTask> task = std::move(uiMethodTasks_.front());
    uiMethodTasks_.pop_front();
    --uiTaskCount_;
    return task;
}

bool IApplication::RunTask(MethodTask& task) {
    try {
        task.method();
    } catch (...) {
        task.error = std::current_exception();
        LogFailure("ExecuteUIMethods", task);
    }
    const bool isSuccess = !task.error;
    // Destroys the captures while the waiter still stands; once finished is true, the objects they
    // refer to may go.
    task.method = nullptr;
    {
        // Under the lock, so that Withdraw cannot miss the change between its test and its sleep.
        const std::lock_guard guard(lockUITask_);
        task.finished = true;
    }
    uiTaskFinished_.notify_all();
    task.waiter.Wake();
    return isSuccess;
}

// Those that wait now, and for a while those that come meanwhile: busy threads bring new ones all the time, and the frame has
// to go on.
int IApplication::ServeTasks(long long nanos) {
    int count = 0;
    const long long end = engine::Clock::WorkNanos() + nanos;
    // waiting counts down the tasks that were there at the start.
    for (int waiting = uiTaskCount_; waiting > 0 || engine::Clock::WorkNanos() < end; --waiting) {
        // With three tasks at the start and the time used up by the first, the other two still run
        // and a fourth is left.
        const Ref<MethodTask> task = TakeTask();
        if (!task) return count;
        count += RunTask(*task);
    }
    // Time is up and tasks may remain, so the idle work is asked to come again.
    engine::Engine::WakeIdle();
    return count;
}
int IApplication::ExecuteUIMethods() {
    constexpr long long LONGEST_SERVICE = 10'000'000;
    return uiTaskCount_ == 0 ? 0 : ServeTasks(LONGEST_SERVICE);
}

bool IApplication::RunOnUpdate(std::function<void()> action) {
    if (!update_) {
        updateMethodTasks_.push_back(std::move(action));
        return false;
    }
    action();
    return true;
}

int IApplication::ExecuteUpdateMethods() {
    int count = 0;
    // Each action leaves the queue before it runs, so one that throws is not tried again, and one
    // added to the queue meanwhile still runs in this pass.
    for (; !updateMethodTasks_.empty(); ++count) {
        const std::function<void()> action = std::move(updateMethodTasks_.front());
        updateMethodTasks_.pop_front();
        try {
            action();
        } catch (const std::exception&) {
            if (Config::PRINT) Log::Info("ExecuteUpdateMethods:" + ErrorText(std::current_exception()));
            throw; // the others wait for the next frame
        }
    }
    return count;
}

// In whole slices, at least one: Sleep(100) takes 150 milliseconds.
void IApplication::Sleep(int ms) {
    const std::int64_t start = JSystem::CurrentTimeMillis();
    for (std::int64_t now = start; now >= start && now - start <= ms; now = JSystem::CurrentTimeMillis()) {
        AdjustLayout();
        const std::int64_t layoutTime = JSystem::CurrentTimeMillis() - now; // below 0 when the clock was set back
        // A layout of 20 milliseconds leaves 30 to sleep, one of 70 leaves none.
        JThread::Sleep(std::clamp<std::int64_t>(SLEEP_SLICE - layoutTime, 0, SLEEP_SLICE));
        JThread::Yield();
    }
}

bool IApplication::Wait(const WaitMethod& condition, std::int64_t interval, std::int64_t timeout) {
    const bool isUi = CheckUiThread();
    const Finally end{[&] {
        if (isUi) isWaiting_ = false;
    }};
    const std::int64_t start = JSystem::CurrentTimeMillis();
    while (!condition()) {
        // The condition is tested first, so one met late still counts as met. A timeout of 0 or
        // less sets no limit.
        if (timeout > 0 && JSystem::CurrentTimeMillis() - start > timeout) return false;
        if (isUi) {
            // Set anew in each turn, because a task run below may itself call Wait, whose end
            // clears it.
            isWaiting_ = true;
            ExecuteUIMethods();
            AdjustLayout();
        }
        // On the UI thread a new task cuts the pause short; for other threads this test never
        // holds.
        if (interval > 0) JThread::Await([&] { return isUi && uiTaskCount_ > 0; }, interval);
    }
    return true;
}

void IApplication::StartAsyncConnectThread() {
    const Ptr<ZelunBase> client = ZelunBase::GetInstance();
    if (ExecuteAsyncConnectThread_ || !client->IsLogin() || client->GetAsyncConnectNum() <= 0) return;
    ExecuteAsyncConnectThread_ = JThread([this, client] {
        try {
            const auto connection = client->ReadyConnection();
            ZelunBase::ExecuteAsyncConnects();
        } catch (const std::exception&) {
            engine::Failures::Report("deferred requests");
        }
        ExecuteAsyncConnectThread_ = JThread();
        OnUiThread([client] { client->Save(); });
    });
    ExecuteAsyncConnectThread_.Start();
}

engine::Routine IApplication::DoProcOnSrv(std::string url, std::vector<std::string> keys) {
    constexpr float TIMEOUT_SEC = 10;
    std::vector<std::pair<std::string, std::string>> form;
    // Two keys are sent as keyword1 and keyword2.
    for (std::string& key : keys) form.emplace_back("keyword" + std::to_string(form.size() + 1), std::move(key));
    engine::WebRequest request = engine::WebRequest::PostForm(Http::GetHttpsUrl(url), form);
    co_await CheckTimeOut(request, TIMEOUT_SEC);
    const Bytes reply = request.IsDone() && request.Error().empty() ? request.TakeReply() : Bytes();
    // A timeout or an error leaves ret_ empty, just like an empty reply.
    instance_->ret_.assign(reply.begin(), reply.end());
    request.Detach();
}

// The caller must keep the request alive until this routine ends, as it is held by reference;
// DoProcOnSrv does so by awaiting it.
engine::Routine IApplication::CheckTimeOut(const engine::WebRequest& request, float timeout) {
    const float start = engine::Engine::FrameTime();
    while (!request.IsDone() && engine::Engine::FrameTime() - start < timeout) co_await engine::NextFrame();
    if (!request.IsDone()) engine::DebugLog::Write("TimeOut");
    co_await engine::NextFrame();
}

Bytes IApplication::LoadBytes(const std::string& path) {
    OptBytes bytes = engine::Files::Read(path);
    if (!bytes) throw IOException("there is no file " + path);
    return std::move(*bytes);
}

} // namespace lumistra
