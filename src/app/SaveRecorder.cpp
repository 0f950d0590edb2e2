#include "app/SaveRecorder.h"

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "core/Finally.h"
#include "engine/DebugLog.h"
#include "native/ZelunPlugin.h"
#include "online/ZelunBase.h"
#include "text/language/Language.h"

#include <cstdlib>

namespace lumistra {

void SaveRecorder::SaveGame(bool isAuto, bool immediate) {
    OnUiThread([&] {
        if (immediate) {
            SaveNow(isAuto);
            IApplication::GetCurrentApp()->StartAsyncConnectThread(); // a good time for requests that were put off
        } else {
            saveReserve_[isAuto] = true;
            lastFailure_[isAuto] = 0;
        }
    });
}

void SaveRecorder::SaveNow(bool isAuto) {
    Lock();
    const Finally end{[this] { Unlock(false); }};
    if (!isAuto) CancelAutoSave();
    ZelunBase& service = *ZelunBase::GetInstance();
    service.OnSaveGameBegin();
    PreSaveGame();
    OnSaveGame(isAuto);
    PostSaveGame();
    saveReserve_[isAuto] = false; // it would only write the same again
    service.OnSaveGameEnd();
}

void SaveRecorder::SaveSystem() {
    OnUiThread([this] { OnSaveSystem(); });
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
    for (const bool isAuto : {false, true}) SaveReserved(isAuto);
}

// One that fails is kept and tried anew every minute and at the next request; at the end of the program a few times at once. All
// wait for a moment that can be saved.
void SaveRecorder::SaveReserved(bool isAuto) {
    constexpr int LAST_ATTEMPTS = 3, PAUSE = 500;
    constexpr std::int64_t LATER = 60000;
    if (!saveReserve_[isAuto] || !ZelunBase::GetInstance()->MaySaveGame()) return;
    if (IApplication::GetCurrentApp()->IsTermination()) {
        for (int i = 1; !TryReserved(isAuto) && i < LAST_ATTEMPTS; ++i) JThread::Sleep(PAUSE);
        return;
    }
    const std::int64_t failed = lastFailure_[isAuto];
    if (failed == 0 || std::abs(JSystem::CurrentTimeMillis() - failed) >= LATER) TryReserved(isAuto);
}

bool SaveRecorder::TryReserved(bool isAuto) {
    saveReserve_[isAuto] = false;
    try {
        SaveGame(isAuto, true);
        return true;
    } catch (const std::exception&) {
        saveReserve_[isAuto] = true;
        lastFailure_[isAuto] = JSystem::CurrentTimeMillis();
        engine::Failures::Report("reserved save");
        ZelunPlugin::ShowToast(Language::LT("セーブに失敗しました【<0>】", std::current_exception()));
        return false;
    }
}

void SaveRecorder::DropReserved() {
    saveReserve_ = {};
    Unlock(true); // each step of the frame has taken it
}

} // namespace lumistra
