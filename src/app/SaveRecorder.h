#pragma once
// Decides when and where the game is saved; a game derives from it and writes its own formats. All saves run on the UI thread,
// one at a time. One that is reserved runs at the end of the frame. A large state, which this game does not have, can also be
// packed by a worker while the game goes on: section by section, again and again, until all of them belong to one moment.

#include "app/SaveRecorderBase.h"
#include "base/JThread.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "services/PropertyNames.h"

#include <array>
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>
#include <vector>

namespace lumistra {

class FormBase;

class SaveRecorder : public SaveRecorderBase {
public:
    using Sections = Array<Ref<Bytes>>;
    using PackMethod = std::function<Ref<Bytes>(int index)>; // one section, at any time, on the worker
    using PreSaveMethod = std::function<void()>;
    using PostSaveMethod = std::function<void(const Bytes& record)>; // takes the finished record
    using PrePackMethod = std::function<void()>;                     // right before each look at the state
    using PostPackMethod = std::function<void(const Sections&)>;
    struct PackMethods {
        PackMethod pack;
        PreSaveMethod preSave;
        PostSaveMethod postSave;
        PrePackMethod prePack;
        PostPackMethod postPack;
        bool log = false; // developers read how long it took
    };
    // How a packing went.
    struct AutoSaveLogData {
        std::int64_t LockTotalTime = 0, LockTime = 0; // ms in which the frame loop stood still: in all, and the last time
        int TryCount = 0;
        std::vector<int> DataIds, DataMis; // the sections, the worst first, and how often each had changed
    };

    explicit SaveRecorder(bool existAutoSave) : existAutoSave_(existAutoSave) {}
    ~SaveRecorder() override { CancelAutoSave(); }

    // From any thread; immediate: it returns when the game is saved, or throws what failed.
    void SaveGame(bool isAuto, bool immediate);
    void SaveSystem();

    // Automatic ones are packed while the game goes on.
    void SaveGame(bool isAuto, const Ref<PropertyBase>& property, PackMethods methods);
    void CancelAutoSave(); // and waits for the worker
    bool IsAutoSaving() const;
    bool IsBreak() const { return asCancel_ || asRedo_; } // for long pack methods
    bool CheckSaveForm() const;                           // one of the forms that are saved is on top
    void WaitSaveForm() const;
    // The record with all sections of one moment, packed on this worker; none when it was given up.
    std::optional<Property> MakeSaveData(const PropertyBase& src, AutoSaveLogData& log);
    static void CopyProperty(Property& dst, const PropertyBase& src); // all but the byte sections
    static Property& SetBin(Property& dst, const Sections& src);

    // Lets other threads wait with their saves. A thread that locks several times unlocks as often, or once with forced, as at
    // the end of each update: that also runs the saves that were reserved.
    void Lock() final;
    void Unlock() { Unlock(false); }
    void Unlock(bool forced) final;
    void DropReserved() final;

protected:
    virtual void OnSaveGame(bool isAuto) = 0;
    virtual void OnSaveSystem() = 0;
    virtual void PreSaveGame() {}
    virtual void PostSaveGame() {}

    // For derived recorders: whether there are automatic saves, and the time of the last save by hand and the last automatic one.
    const bool existAutoSave_;
    std::array<std::int64_t, 2> lastSaveTime_{};

private:
    class Packing;

    void SaveNow(bool isAuto);
    void SaveReserved(bool isAuto);
    bool TryReserved(bool isAuto);
    void PackNow(const PropertyBase& property, const PackMethods& methods);
    void AutoSaveRun();
    void RunOnce();
    void SavePacked();
    bool GoesOn();

    std::array<bool, 2> saveReserve_{};         // a save by hand or an automatic one is reserved
    std::array<std::int64_t, 2> lastFailure_{}; // of a reserved save that waits for its next try; 0 for none

    std::mutex lock_;
    std::condition_variable unlocked_;
    JThread lockThread_;
    int lockThreadCount_ = 0;

    // The packed save. Starting a worker and its end exclude each other, so that no request falls between them.
    mutable std::mutex runLock_;
    JThread asThread_;
    std::atomic<bool> isRunning_{false};
    std::atomic<bool> asRedo_{false};          // another request came: it begins anew
    std::atomic<bool> asCancel_{false};        // it is to end without a save
    std::atomic<bool> asCheckSaveForm_{false}; // it still looks at the state
    Ref<PropertyBase> asProperty_;
    PackMethods asMethods_;
    std::vector<Weak<FormBase>> asForms_; // the save waits while another form is on top
};

} // namespace lumistra
