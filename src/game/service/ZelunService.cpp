#include "game/service/ZelunService.h"

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/JThread.h"
#include "core/Lasting.h"
#include "engine/ByteStore.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/kit/Lib_Links.h"
#include "game/map/MapForm.h"
#include "game/service/ServiceManagers.h"
#include "game/service/ZelunText.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "services/ServiceSettings.h"
#include "world/AppData.h"

namespace lumistra {

ZelunService::ZelunService() : managers_(std::make_unique<Managers>()) {}
ZelunService::~ZelunService() = default;

// Never destroyed: workers may still ask for it at the end of the program.
ZelunService& ZelunService::GetInstance() {
    static ZelunService& instance = Lasting(new ZelunService);
    return instance;
}

bool ZelunService::CheckAppliVersion() {
    ConnectVersion();
    return GetAppliVersion() < GetLatestVersion();
}

void ZelunService::OnInit() {
    managers_->store.Init();
    On(FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA);
    On(FLAG_MIGRATION_SYSTEM_SAVE_DATA);
}

void ZelunService::Finish() {
    managers_->store.Finish();
    ZelunBase::Finish();
}

// --- The game's step of the start, on the boot's worker

void ZelunService::OnStart() {
    if (!service_settings::STORE_APP_PAGE.empty() && GetAppliVersion() < GetLatestVersion()) return AskForUpdate();
    RefreshStore();
}

// The player gets the new version from the store's page; this one ends.
void ZelunService::AskForUpdate() {
    constexpr int PAUSE = 10;
    const Ref<SubForm> dialog = SubForm::MakeDialog(ZelunText::LT("ｱﾌﾟﾘのﾊﾞｰｼﾞｮﾝｱｯﾌﾟを行います"));
    FormManager& forms = *FormManager::GetInstance();
    forms.Push(dialog);
    while (dialog->CheckUsable()) JThread::Sleep(PAUSE);
    const std::string package = IApplication::GetPackageName();
    OnUiThread([&] { Lib::OpenStorePage(package, package + "_lite"); });
    forms.RemoveAllForms();
}

void ZelunService::RefreshStore() {
    constexpr int ATTEMPTS = 3, PAUSE = 1000;
    for (int i = 0; i < ATTEMPTS; ++i) {
        if (i > 0) JThread::Sleep(PAUSE);
        const bool isAnswered = Log::InfoOnFailure("the store", [this] {
            managers_->store.UpdateBillingItems(false);
            managers_->store.UpdateApplyTask(false);
        });
        if (isAnswered) return;
    }
}

// --- Each frame

void ZelunService::Update() {
    ZelunBase::Update();
    managers_->store.TakeEvents();
    if (!IsStart()) return;
    if (managers_->refresh.Take()) managers_->store.SetDue();
    if (managers_->store.NeedsRefresh() && !managers_->refresh.IsRunning())
        managers_->refresh.Start([this] {
            managers_->store.UpdateBillingItems(false);
            return true;
        });
    DeliverPurchases();
}

// The player has a shop and looks at it or at the town, where nothing is being done or shown.
bool ZelunService::MaySaveGame() const {
    const Ptr<FormManager> forms = FormManager::GetInstance();
    if (!forms || forms->GetFormsNum() != 1 || AppData::GetInstance().world.maps_.empty()) return false;
    const Ref<MapForm> view = As<MapForm>(forms->GetDownForm());
    return view && view->CheckUsable() && view->GetState() == MapForm::STATE_MAIN;
}

// Once after each change between shop floor and town, and whenever the store has something.
void ZelunService::DeliverPurchases() {
    if (!autoProvision_ || !MaySaveGame()) return;
    const int formId = FormManager::GetInstance()->GetDownForm()->GetId();
    if (std::exchange(lastFormId_, formId) == formId && !managers_->store.IsDue()) return;
    autoProvision_ = Log::ErrorOnFailure("a delivery", [this] { managers_->store.UpdateApplyTask(true); });
}

void ZelunService::DeliverAgain() {
    autoProvision_ = true;
    managers_->store.SetDue();
}

void ZelunService::Connected(std::string_view cgi, const OptBytes& send, bool split) {
    ZelunBase::Connected(cgi, send, split);
    if (IsLogin()) Log::InfoOnFailure("the log of orders", [this] { managers_->store.ConnectRegistMarketPurchase(); });
}

// --- Saves

void ZelunService::Save() {
    AppData::GetInstance().SaveSystem();
}

void ZelunService::SaveAll() {
    OnUiThread([] {
        const engine::ByteStore::Safely safely;
        RecordStore::WriteTogether([] {
            AppData& game = AppData::GetInstance();
            if (game.save.save_)
                for (const bool isAuto : {true, false}) game.SaveGame(isAuto, true); // whichever is loaded has what was bought
            game.SaveSystem();
        });
    });
}

void ZelunService::OnSaveGameBegin() {
    managers_->coins.SendPaymentRecord(true);
}

} // namespace lumistra
