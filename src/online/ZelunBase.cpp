/*
 * Carries the online client from Init through Start to Restart. Init resets the state, loads the
 * save and chooses the servers; Start then works through processList_, whose named steps log in,
 * refresh the application list and call the game's own OnStart. Start throws before Init, and both
 * do nothing when repeated until Restart clears their flags. processNow_ marks the current step
 * and also feeds GetStartProgress.
 */
#include "online/ZelunBase.h"

#include "app/ActionReplay.h"
#include "app/Dialog.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "base/JThread.h"
#include "core/Lasting.h"
#include "engine/Device.h"
#include "native/ZelunPlugin.h"
#include "online/AnalyticsTracker.h"
#include "online/NotifyManager.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/Log.h"
#include "services/Preferences.h"
#include "services/ServiceHooks.h"
#include "services/ServiceSettings.h"
#include "services/Storage.h"

#include <algorithm>

namespace lumistra {

using ui::Dialog;

namespace {

// The client that GetInstance gives out when there is no other. Its constructor leaves instance_
// and the time hook alone, and its saves do nothing, so it cannot overwrite a player's data.
class ZelunDummy : public ZelunBase {
public:
    ZelunDummy() : ZelunBase(nullptr) {}
    void Save() override {}
    void SaveAll() override {}
};

void EndProgram() {
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    // Removing the forms is wrapped separately, so that a failure there does not keep the program
    // from terminating.
    Log::ErrorOnFailure("the end of the program", [&] {
        if (const Ptr<FormManagerBase> forms = app->GetFormManager()) forms->RemoveAllForms();
    });
    app->Terminate();
}

int Ask(int type, std::string_view text) {
    return Dialog(type, "ﾒｯｾｰｼﾞ", text).Show();
}

} // namespace

ZelunBase::ZelunBase() {
    instance_ = this;
    hooks.requestServerTime = [] {
        const ConnectObject connection;
        GetInstance()->ConnectTime();
    };
}

ZelunBase::ZelunBase(std::nullptr_t) {}

ZelunBase::~ZelunBase() {
    // The dummy, or a client that a newer one has replaced, must not clear the registration of the
    // current one.
    if (instance_ != this) return;
    instance_ = nullptr;
    hooks.requestServerTime = nullptr;
}

// Never returns null, which is why callers use the result without a test.
Ptr<ZelunBase> ZelunBase::GetInstance() {
    static ZelunDummy& nobody = Lasting(new ZelunDummy);
    return instance_ ? instance_ : Ptr<ZelunBase>(&nobody);
}

// --- Init

void ZelunBase::Init(int ver, std::string_view devHost, std::string_view pubHost, const Bytes& data, int networkLevel) {
    if (init_) return;
    // The mark is read here but deleted only after the save below. If the program stops in
    // between, the next Init resets again instead of loading the old save.
    const bool isReset = Preferences::GetInt(PREF_RESET) == 1;
    Finish();
    appliVersion_ = ver;
    networkLevel_ = networkLevel;
    accountType_ = UNKNOWN;
    publicHost_ = pubHost;
    developHost_ = devHost;
    accessCounter_.Clear();
    userCounter_.Clear();
    for (std::atomic<int>& progress : prgStart_) progress = 0;
    processNow_ = 0;

    MakeStartProcesses();
    LoadAppList();
    if (!isReset) Load(data);
    // Follows Load because the choice depends on accountType_, which was set to UNKNOWN above. On
    // false the program is ending, and nothing is counted or saved.
    if (!ChooseHost()) {
        init_ = true; // Start must not fail while the program ends
        return;
    }
    // A save comes only when everything is there, or it would store a client without a player.
    if (startCount_ == 0) AccessCounter(ACCESSCOUNT_COMMON, "first_boot", 1, false);
    AccessCounter(ACCESSCOUNT_COMMON, "boot", 1, false);
    // Stops at the largest int instead of overflowing.
    if (startCount_ < std::numeric_limits<int>::max()) ++startCount_;
    init_ = true;
    Save();
    if (isReset) {
        Preferences::DeleteKey(PREF_RESET);
        Preferences::Save();
    }
}

// The game adds its own steps when it is initialised.
void ZelunBase::MakeStartProcesses() {
    processList_ = {{"login", 2, 2}, {"applist"}, {"start"}};
    const std::size_t ownSteps = processList_.size();
    OnInit();
    // Compared before "end" is added, so only steps from OnInit switch the progress to weights.
    processProgressOn_ = processList_.size() != ownSteps;
    AddStartProcess("end");
}

// Who has an account on one of both servers stays there.
bool ZelunBase::ChooseHost() {
    const bool hasBoth = !publicHost_.empty() && !developHost_.empty();
    if (hasBoth && !OfflineMode() && !SettleServer()) return false;
    // The account comes before the build: a PUBLIC account in a debug build gets the public host,
    // and only an UNKNOWN one follows IsDevelopment.
    const bool isDevelopment = accountType_ == DEVELOPMENT || (accountType_ == UNKNOWN && IsDevelopment());
    const std::string& host = isDevelopment ? developHost_ : publicHost_;
    const std::string_view common = isDevelopment ? service_settings::COMMON_HOST_DEVELOPMENT : service_settings::COMMON_HOST;
    commonServer_ = common.empty() ? "" : BaseAddress(common);
    const std::lock_guard guard(lock_);
    host_.Set(host.empty() ? "" : BaseAddress(host));
    return true;
}

// Tells a player, or asks a developer, about a save that comes from the other kind of build.
bool ZelunBase::SettleServer() {
    if (!IsDevelopment()) {
        if (accountType_ == DEVELOPMENT) Ask(Dialog::DIALOG_INFO, "開発サーバーのユーザーIDです。\n開発サーバーへ接続します。");
        return true;
    }
    if (accountType_ != PUBLIC) return true;
    if (Config::GUI_DIALOG) { // nobody waits for a dialog that is a form: it can only tell
        Ask(Dialog::DIALOG_INFO, "本番サーバーのユーザーIDです。\n本番サーバーへ接続します。");
        return true;
    }
    // Yes and No each need a second confirmation; declining it starts the question again. A
    // confirmed No changes accountType_, from which ChooseHost then takes the development host.
    for (;;) {
        const int answer = Ask(Dialog::DIALOG_YESNOCANCEL, "本番サーバーのユーザーIDです。\n本番サーバーへ接続しますか？");
        if (answer == Dialog::BUTTON_CANCEL) {
            EndProgram();
            return false;
        }
        if (answer == Dialog::BUTTON_YES && Ask(Dialog::DIALOG_YESNO, "本番サーバーへ接続します。") == Dialog::BUTTON_YES)
            return true;
        if (answer == Dialog::BUTTON_NO && Ask(Dialog::DIALOG_YESNO, "開発サーバーへ接続します。") == Dialog::BUTTON_YES) {
            accountType_ = DEVELOPMENT;
            return true;
        }
    }
}

// --- Start

namespace {

// Asks the player until there is a network, or they have had enough.
bool AwaitNetwork() {
    constexpr int PAUSE = 500;
    const bool isJapanese = IsJapanese();
    const char* text = isJapanese ? "ネットワークが検出されませんでした。\n電波が無いか、通信が許可されていない可能性があります。"
                                  : "Network was not detected. \nOr radio waves do not, there is a possibility that the "
                                    "communication is not permitted.";
    // Asks at once the first time and pauses 500 ms before each further check. With a network
    // present it returns true without asking.
    for (bool isFirst = true; !ZelunBase::CheckNetwork(); isFirst = false) {
        if (!isFirst) JThread::Sleep(PAUSE);
        if (!serviceHooks.askRetry(isJapanese ? "接続確認" : "Connection", text, isJapanese ? "再接続,中止" : "Retry,Cancel"))
            return false;
    }
    return true;
}

// Some countries block addresses of digits and those of rented servers.
void WarnOfBlockedHost(const std::string& host) {
    // Looks only at what follows "//", so that the letters of the scheme do not hide an address of
    // digits.
    const std::string_view name = std::string_view(host).substr(host.find("//") == host.npos ? 0 : host.find("//") + 2);
    const bool isNumber = !name.empty() && name.find_first_not_of("0123456789.:/") == name.npos;
    const std::string_view rented = service_settings::BLOCKED_DOMAIN;
    // The empty name needs its own test, since find would report it in every host.
    if (!isNumber && (rented.empty() || host.find(rented) == host.npos)) return;
    ZelunPlugin::ShowToast("『" + host + "』は海外でブロックされる可能性があります。\n別の名前でドメインを登録しましょう。");
}

} // namespace

void ZelunBase::Start() {
    if (!init_) throw Exception("ZelunServiceが初期化されていません");
    if (start_) return;
    for (std::atomic<int>& progress : prgStart_) progress = 0;
    // The question is asked only above NETLEVEL_LOW. Giving up ends the program and leaves start_
    // false.
    if (!OfflineMode() && networkLevel_ > NETLEVEL_LOW && !OnUiThread(&AwaitNetwork)) return OnUiThread(&EndProgram);
    if (!OfflineMode() && IsDevelopment()) WarnOfBlockedHost(publicHost_);
    // The size is read anew each round because a step may add others. processNow_ is a member that
    // moves on only after a step has returned, so if one throws, the next Start repeats that step
    // and not the finished ones.
    for (; processNow_ < processList_.size(); ++processNow_)
        RunStartProcess(std::string(processList_[processNow_].Name)); // a copy, since a step may add others
}

void ZelunBase::RunStartProcess(const std::string& name) {
    if (name == "login") {
        constexpr std::int64_t HUNG = 50000; // nearly as long as a request may take
        const std::int64_t begun = JSystem::CurrentTimeMillis();
        ConnectLogin(false, NeedsNetwork());
        // Slow means both without a login and longer than HUNG; a late success does not count.
        // UpdateAppList uses it to request the list without automatic login.
        isLoginSlow_ = !login_ && JSystem::CurrentTimeMillis() - begun > HUNG;
        SetSystemStartProgress(50); // also when it has failed
    } else if (name == "applist") {
        UpdateAppList();
        SetSystemStartProgress(100);
    } else if (name == "start") {
        OnStart();
    } else if (name == "end") {
        SetOnStartProgress(100);
        // Set only in the last step, so a Start that broke off earlier can be called again.
        start_ = true;
        zelun::analytics::AnalyticsTracker::DispatchPageView();
    } else {
        OnStart(name);
    }
}

// A server that has just hung through the login is not asked for another one.
void ZelunBase::UpdateAppList() {
    Log::InfoOnFailure(APPLIST_FILE, [this] {
        OptBytes data = ConnectAppList(GetAppListDate(), !isLoginSlow_);
        if (!data) return;
        // Parsing precedes encoding, which changes the bytes in place. A list that cannot be
        // parsed throws here and leaves the stored file untouched.
        TakeAppList(ServiceRequests::LoadAppList(*data));
        Encrypter::Encode(*data);
        Storage::Write(Storage::MEDIA_DATAFOLDER, true, APPLIST_FILE, data);
    });
}

void ZelunBase::RaiseProgress(std::size_t part, int progress) {
    std::atomic<int>& own = prgStart_.at(part);
    // Progress only rises and ends at 100: after 50, a report of 30 changes nothing and one of 120
    // gives 100.
    own = std::max(own.load(), std::min(progress, 100));
}

int ZelunBase::GetStartProgress() const {
    // Without steps of the game's own, the two parts are averaged: 100 and 50 give 75.
    if (!processProgressOn_) return (prgStart_[OWN_PART] + prgStart_[GAMES_PART]) / 2;
    int all = 0, done = 0;
    for (std::size_t i = 0; i < processList_.size(); ++i) {
        const StartProcess& step = processList_[i];
        all += step.Weight;
        if (i < processNow_) done += step.Weight;
        // Adds the finished share of the current step in whole numbers. With weights 2, 1, 3, 1
        // and the third step at task 1 of 2, done is 2 + 1 + 1 = 4 of 7, which gives 57.
        if (i == processNow_ && step.TaskCount > 0) done += step.Weight * step.TaskIndex / step.TaskCount;
    }
    return all == 0 ? 0 : done * 100 / all;
}

// --- Again from the beginning

void ZelunBase::Reset() {
    // Only leaves a mark; the next Init acts on it by skipping Load.
    Preferences::Keep(PREF_RESET, 1);
}

void ZelunBase::Restart(std::string_view userId) {
    const bool wasInit = init_;
    // Runs before the ids below are replaced.
    ExecuteAsyncConnects();
    Reset();
    if (!wasInit) return;
    init_ = start_ = login_ = false;
    flag_ = 0;
    {
        // The block releases lock_ before Init, where ChooseHost takes it again.
        const std::lock_guard guard(lock_);
        userId_.Set(userId);
        friendId_.Set("");
        netUserId_.Set("");
    }
    // Init takes views and assigns these same host members, so it is given copies. The mark from
    // Reset makes it skip loading, hence no data.
    OnUiThread([this] { Init(appliVersion_, std::string(developHost_), std::string(publicHost_), {}, networkLevel_); });
    // A cancelled server question also leaves init_ true, so without this check Start would run
    // while the program ends.
    if (IApplication::GetCurrentApp()->IsTermination()) return;
    Start();
    Save();
}

// --- Switches

void ZelunBase::SetOfflineMode(bool offline) {
    offlineMode_ = offline;
    // Going online turns both list updates on again, even if they had been switched off
    // separately.
    IsUpdateAppList = IsUpdateLineup = !offline;
}

bool ZelunBase::CheckNetwork() {
    return engine::Device::HasNetworkAddress();
}

bool ZelunBase::IsDevelopment() {
    // A replay in any mode counts as development, also in a release build.
    return Config::DEBUG || ActionReplay::Mode() != ActionReplay::Modes::None;
}

void ZelunBase::SetGameState(bool playing) {
    // exchange returns the former state, so repeated calls with the same value do nothing and only
    // the change to playing cancels notifications.
    if (isPlaying_.exchange(playing) == playing) return;
    const Ptr<NotifyManager> notices = NotifyManager::GetInstance();
    if (playing && notices) notices->DoCancel();
}

} // namespace lumistra
