// Packing a large state while it changes.

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/SaveRecorder.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "core/Finally.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Property.h"

#include <algorithm>
#include <utility>

namespace lumistra {

namespace {

// Leaves a packing that is not wanted any more.
struct GivenUp {};

void Call(const auto& method, const auto&... arguments) {
    if (method) method(arguments...);
}

Ptr<FormManagerBase> Forms() {
    return FormManagerBase::GetInstance();
}

void MoveScalars(Property& dst, Property&& src) {
    dst.ints = std::move(src.ints);
    dst.lngs = std::move(src.lngs);
    dst.strs = std::move(src.strs);
    const int count = src.pros && dst.pros ? std::min(src.pros->Length(), dst.pros->Length()) : 0;
    for (int i = 0; i < count; ++i) {
        Ref<Property>&to = (*dst.pros)[i], &from = (*src.pros)[i];
        if (!to || !from) to = from ? New<Property>() : nullptr;
        if (from) MoveScalars(*to, std::move(*from));
    }
}

std::string Report(const SaveRecorder::AutoSaveLogData& log, std::int64_t packTime, std::int64_t totalTime) {
    std::string text = "try : " + std::to_string(log.TryCount) + "\npack : " + std::to_string(packTime) +
                       " ms\ntotal : " + std::to_string(totalTime) + " ms";
    std::string misses;
    for (std::size_t i = 0; i < log.DataIds.size(); ++i)
        if (log.DataMis[i] != 0) misses += (misses.empty() ? "" : ",") + std::to_string(log.DataIds[i]);
    if (!misses.empty()) text += "\nmiss : " + misses;
    if (log.LockTotalTime >= 1)
        text += "\nlock : " + std::to_string(log.LockTime) + " / " + std::to_string(log.LockTotalTime) + " ms";
    return text;
}

} // namespace

// One packing. First it hopes to get through all sections between two frames, twice. Where that fails it has two rows of all
// sections, which belong to one moment when they agree. Until they do, the sections that have changed are packed again, now while
// the frame loop stands still, and the others freely; in the last try the frame loop stands still for all. Say section B changes:
//     A1 B1 C1 and A1 B2 C1    they differ in B
//     A1 B3 C1 and A1 B3 C1    B was packed at a standstill; A and C, packed after it, are still what they were before it
// So all three are as they were at the standstill.
class SaveRecorder::Packing {
public:
    Packing(SaveRecorder& recorder, const PropertyBase& property, const PackMethods& methods)
        : recorder_(recorder), property_(property), methods_(methods), record_(property.ToProperty()) {
        const int count = record_.bins ? record_.bins->Length() : 0;
        first_ = second_ = Sections(count);
        for (int id = 0; id < count; ++id) order_.push_back({id, 0});
    }

    // None when it was given up.
    std::optional<Property> Run() {
        try {
            if (PackFreely(first_) || PackFreely(second_)) return record_;
            for (; !Agree(); ++tries_) {
                std::ranges::stable_sort(order_, std::ranges::greater(), &Section::misses);
                if (tries_ >= MAX_TRIES) throw Exception("serialize failure (full syncro)");
                if (tries_ + 1 >= MAX_TRIES) { // in the last try all count as changed
                    for (Section& section : order_) ++section.misses;
                }
                PackHeld();
            }
            return SetBin(record_, second_);
        } catch (const GivenUp&) {
            return std::nullopt;
        }
    }

    AutoSaveLogData Log() const {
        AutoSaveLogData log{lockTotal_, lockLast_, tries_, {}, {}};
        for (const Section& section : order_) {
            log.DataIds.push_back(section.id);
            log.DataMis.push_back(section.misses);
        }
        return log;
    }

private:
    static constexpr int MAX_TRIES = 5;
    struct Section {
        int id, misses; // how often the two rows differed in it
    };

    void LeaveIfUnwanted() const {
        if (recorder_.IsBreak()) throw GivenUp();
    }
    void Wait() const {
        recorder_.WaitSaveForm(); // comes first: the frame loop may answer it right before the next update
        if (!Forms()->WaitLateUpdate()) throw GivenUp();
        LeaveIfUnwanted();
    }
    void BeginLook() {
        Call(methods_.prePack);
        LeaveIfUnwanted();
        CopyProperty(record_, property_);
    }
    Ref<Bytes> PackSection(int id) const {
        LeaveIfUnwanted();
        Ref<Bytes> section = methods_.pack(id);
        LeaveIfUnwanted();
        return section;
    }

    // True: it was quick enough to fall between two frames, and so is of one moment.
    bool PackFreely(Sections& row) {
        Wait();
        const std::int64_t stamp = Forms()->GetUpdateStartTime();
        BeginLook();
        bool isWhole = true;
        for (const Section& section : order_) {
            try {
                row[section.id] = PackSection(section.id);
            } catch (const std::exception&) {
                isWhole = false;
            }
        }
        Call(methods_.postPack, row);
        LeaveIfUnwanted();
        if (!isWhole || Forms()->GetUpdateStartTime() != stamp) return false;
        SetBin(record_, row);
        return true;
    }

    void PackHeld() {
        Wait();
        const auto firstFree = std::ranges::find(order_, 0, &Section::misses); // before it stand those that have changed
        {
            Forms()->LockUpdate();
            const Finally end{[this] { lockTotal_ += lockLast_ = Forms()->UnlockUpdate(); }};
            BeginLook();
            for (auto section = order_.begin(); section != firstFree; ++section)
                first_[section->id] = second_[section->id] = PackSection(section->id);
        }
        for (auto section = firstFree; section != order_.end(); ++section) { // compared with how it was before the standstill
            first_[section->id] = second_[section->id];
            second_[section->id] = PackSection(section->id);
        }
        Call(methods_.postPack, second_);
        LeaveIfUnwanted();
    }

    bool Agree() {
        bool agree = true;
        for (Section& section : order_) {
            const Ref<Bytes>&a = first_[section.id], &b = second_[section.id];
            if (a && b && *a == *b) continue;
            ++section.misses;
            agree = false;
        }
        return agree;
    }

    SaveRecorder& recorder_;
    const PropertyBase& property_;
    const PackMethods& methods_;
    Property record_;
    Sections first_, second_;
    std::vector<Section> order_;
    int tries_ = 1;
    std::int64_t lockLast_ = 0, lockTotal_ = 0; // how long the frame loop stood still
};

std::optional<Property> SaveRecorder::MakeSaveData(const PropertyBase& src, AutoSaveLogData& log) {
    Packing packing(*this, src, asMethods_);
    std::optional<Property> record = packing.Run();
    log = packing.Log();
    return record;
}

void SaveRecorder::CopyProperty(Property& dst, const PropertyBase& src) {
    MoveScalars(dst, src.ToProperty());
}
Property& SaveRecorder::SetBin(Property& dst, const Sections& src) {
    dst.bins = src;
    return dst;
}

void SaveRecorder::SaveGame(bool isAuto, const Ref<PropertyBase>& property, PackMethods methods) {
    if (!isAuto || IApplication::GetCurrentApp()->IsTermination()) return PackNow(*property, methods);
    const std::lock_guard lock(runLock_);
    asForms_.clear();
    for (int i = 0; i < Forms()->GetFormsNum(); ++i)
        if (const Ref<FormBase> form = Forms()->GetForm(i); form->IsAlive()) asForms_.push_back(form);
    if (isRunning_) {
        asRedo_ = true; // with the methods that it has; a game always gives the same ones
        return;
    }
    asProperty_ = property;
    asMethods_ = std::move(methods);
    asRedo_ = false;
    isRunning_ = true;
    asThread_ = JThread([this] { AutoSaveRun(); });
    asThread_.Start();
}

void SaveRecorder::PackNow(const PropertyBase& property, const PackMethods& methods) {
    CancelAutoSave();
    Call(methods.preSave);
    Call(methods.prePack);
    Property record = property.ToProperty();
    for (int i = 0; record.bins && i < record.bins->Length(); ++i) (*record.bins)[i] = methods.pack(i);
    Call(methods.postPack, record.bins ? *record.bins : Sections());
    Call(methods.postSave, record.ToByteArray());
}

void SaveRecorder::AutoSaveRun() {
    try {
        do RunOnce();
        while (GoesOn());
    } catch (const ThreadAbort&) {
        isRunning_ = false; // the saves at the end of the program must not wait for it
        throw;
    }
}

void SaveRecorder::RunOnce() {
    try {
        SavePacked();
    } catch (const std::exception&) {
        if (Config::PRINT) Log::Info("AutoSave", std::current_exception());
        if (asMethods_.log) ZelunPlugin::ShowToast(ErrorText(std::current_exception()));
    }
}

// Whether there was another request meanwhile; if not, the worker ends.
bool SaveRecorder::GoesOn() {
    const std::lock_guard lock(runLock_);
    const bool isWanted = asRedo_.exchange(false) && !asCancel_;
    if (!isWanted) isRunning_ = false;
    return isWanted;
}

void SaveRecorder::SavePacked() {
    const std::int64_t start = JSystem::CurrentTimeMillis();
    asCheckSaveForm_ = true;
    PreSaveGame();
    Call(asMethods_.preSave);
    asRedo_ = false; // this save still takes in whatever was asked for until now
    if (asCancel_) return;
    const std::int64_t packStart = JSystem::CurrentTimeMillis();
    AutoSaveLogData log;
    const std::optional<Property> record = MakeSaveData(*asProperty_, log);
    const std::int64_t packTime = JSystem::CurrentTimeMillis() - packStart;
    if (!CheckSaveForm() || IsBreak()) return;
    asCheckSaveForm_ = false;
    if (!record) return;
    Call(asMethods_.postSave, record->ToByteArray());
    PostSaveGame();
    if (asMethods_.log && !IsBreak()) ZelunPlugin::ShowToast(Report(log, packTime, JSystem::CurrentTimeMillis() - start));
}

void SaveRecorder::CancelAutoSave() {
    constexpr int PAUSE = 1, NO_TIME_OUT = 0; // ms
    if (!isRunning_) return;
    asCancel_ = true;
    IApplication::GetCurrentApp()->Wait([this] { return !isRunning_; }, PAUSE, NO_TIME_OUT);
    asCancel_ = false;
}
bool SaveRecorder::IsAutoSaving() const {
    return isRunning_ && asCheckSaveForm_ && CheckSaveForm();
}

bool SaveRecorder::CheckSaveForm() const {
    const Ref<FormBase> top = OnUiThread([] { return Forms() ? Forms()->GetTopForm() : nullptr; });
    const std::lock_guard lock(runLock_);
    return top && std::ranges::any_of(asForms_, [&](const Weak<FormBase>& form) { return form.Lock() == top; });
}

void SaveRecorder::WaitSaveForm() const {
    constexpr int PAUSE = 100; // milliseconds
    while (!asCancel_ && !CheckSaveForm()) {
        const bool isReplaced = OnUiThread([] { return Forms()->GetFormsNum(); }) < 2; // not covered by another form
        if (isReplaced) throw Exception("serialize failure (changed form)");
        JThread::Sleep(PAUSE);
    }
}

} // namespace lumistra
