#include "app/SaveRecorder.h"

#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "base/Hooks.h"
#include "online/ZelunBase.h"
#include "services/Log.h"

#include <algorithm>
#include <utility>

namespace lumistra {

void SaveRecorder::SaveGame(bool isAuto, bool immediate) {
    OnUiThread([&] {
        const std::lock_guard monitor(SaveGame_lock);
        if (immediate)
            SaveNow(isAuto);
        else
            saveReserve_[isAuto] = true;
    });
    if (immediate) IApplication::GetCurrentApp()->StartAsyncConnectThread();
}

void SaveRecorder::SaveNow(bool isAuto) {
    struct Guard {
        explicit Guard(SaveRecorder& recorder) : recorder(recorder) { recorder.Lock(); }
        ~Guard() { recorder.Unlock(false); }
        SaveRecorder& recorder;
    } guard(*this);
    if (!isAuto) CancelAutoSave();
    const Ptr<ZelunBase> service = ZelunBase::GetInstance();
    if (service) service->OnSaveGameBegin();
    PreSaveGame();
    OnSaveGame(isAuto);
    PostSaveGame();
    if (service) service->OnSaveGameEnd();
}

void SaveRecorder::SaveSystem() {
    OnUiThread([&] {
        const std::lock_guard monitor(SaveGame_lock);
        OnSaveSystem();
    });
}

void SaveRecorder::Lock() {
    const JThread thread = JThread::CurrentThread();
    std::unique_lock lock(lock_);
    unlocked_.wait(lock, [&] { return lockThreadCount_ < 1 || lockThread_ == thread; });
    lockThread_ = thread;
    ++lockThreadCount_;
}

void SaveRecorder::Unlock(bool forced) {
    {
        const std::lock_guard lock(lock_);
        if (--lockThreadCount_ < 1 || forced) {
            lockThreadCount_ = 0;
            lockThread_ = JThread();
        }
    }
    unlocked_.notify_all();
    if (!forced) return;
    for (const bool isAuto : {false, true}) {
        if (!std::exchange(saveReserve_[isAuto], false)) continue;
        try {
            SaveGame(isAuto, true);
        } catch (const std::exception&) {
            Log::Info("SaveGame", std::current_exception());
        }
    }
}

} // namespace lumistra
