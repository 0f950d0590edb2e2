#pragma once
// Decides when and where the game is saved; a game derives from it and writes its own formats. All saves run on the UI thread,
// one at a time. One that is reserved runs at the end of the frame. A large state can also be packed by a worker while the game
// goes on: section by section, again and again, until all of them belong to one moment.

#include "app/SaveRecorderBase.h"
#include "base/JThread.h"
#include "services/Property.h"

#include <array>
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <vector>

namespace lumistra {

class FormBase;

class SaveRecorder : public SaveRecorderBase {
public:
    using Sections = Array<Ref<Bytes>>;
    struct PackMethods {
        std::function<Ref<Bytes>(int index)> pack; // one section, at any time, on the worker
        std::function<void()> preSave;
        std::function<void(const Bytes& record)> postSave; // takes the finished record
        std::function<void()> prePack;                     // right before each look at the state
        std::function<void(const Sections&)> postPack;
        bool log = false; // developers read how long it took
    };

    explicit SaveRecorder(bool existAutoSave) : existAutoSave_(existAutoSave) {}
    ~SaveRecorder() override { CancelAutoSave(); }

    // From any thread; immediate: it returns when the game is saved, or throws what failed.
    void SaveGame(bool isAuto, bool immediate);
    void SaveSystem();

    // Automatic ones are packed while the game goes on.
    template <class Cells>
    void SaveGame(bool isAuto, const Ref<PropertyRecord<Cells>>& property, PackMethods methods) {
        Pack(
            isAuto, [property] { return property->ToProperty(); }, std::move(methods));
    }
    void CancelAutoSave(); // and waits for the worker
    bool IsAutoSaving() const;
    bool IsBreak() const { return asCancel_ || asRedo_; } // for long pack methods

    // Of one thread, as often as it likes. Forced gives it up wholly, and then runs what was reserved.
    void Lock() final;
    void Unlock() { Unlock(false); }
    void Unlock(bool forced) final;
    void DropReserved() final;

protected:
    virtual void OnSaveGame(bool isAuto) = 0;
    virtual void OnSaveSystem() = 0;
    virtual void PreSaveGame() {}
    virtual void PostSaveGame() {}

    const bool existAutoSave_;
    std::array<std::int64_t, 2> lastSaveTime_{}; // by hand, and automatic

private:
    using Snapshot = std::function<Property()>; // the state as a plain record
    class Packing;

    void SaveNow(bool isAuto);
    void SaveReserved(bool isAuto);
    bool TryReserved(bool isAuto);
    void Pack(bool isAuto, Snapshot snapshot, PackMethods methods);
    void PackNow(const Snapshot& snapshot, const PackMethods& methods);
    void AutoSaveRun();
    void RunOnce();
    bool GoesOn();
    bool CheckSaveForm() const;
    void WaitSaveForm() const;

    std::array<bool, 2> saveReserve_{};
    std::array<std::int64_t, 2> lastFailure_{}; // of a reserved save that waits for its next try; 0 for none
    std::recursive_mutex SaveGame_lock;

    std::mutex lock_;
    std::condition_variable unlocked_;
    JThread lockThread_;
    int lockThreadCount_ = 0;

    // The packed save. Starting a worker and its end exclude each other, so that no request falls between them.
    mutable std::mutex runLock_;
    JThread asThread_;
    std::atomic<bool> isRunning_{false}, asRedo_{false}, asCancel_{false}, asCheckSaveForm_{false};
    Snapshot asSnapshot_;
    PackMethods asMethods_;
    std::vector<Weak<FormBase>> asForms_; // the save waits while another form is on top
};

} // namespace lumistra
