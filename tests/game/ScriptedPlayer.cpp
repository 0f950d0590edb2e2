#include "tests/game/ScriptedPlayer.h"

#include "app/ApplicationHost.h"
#include "engine/DebugLog.h"
#include "game/data/GuestData.h"
#include "game/data/StoreFormData.h"
#include "game/data/TownMapData.h"
#include "game/data/TownTenantData.h"
#include "game/main/AppData.h"
#include "game/sim/GameClock.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/town/MapTown.h"
#include "game/sim/town/MapchipTown.h"
#include "game/sim/town/Store.h"
#include "game/system/MyConfig.h"
#include "native/desktop/DesktopPlugin.h"
#include "services/AssetReader.h"
#include "services/Encrypter.h"
#include "services/RecordStore.h"
#include "services/ScramblingKey.h"
#include "text/language/Language.h"

#include <algorithm>
#include <cstdio>

namespace lumistra::test {

std::string ScriptedPlayer::Month::Head() {
    return "month      money visitors     sales     costs fame staff shops shelves failures\n";
}

std::string ScriptedPlayer::Month::ToString() const {
    char line[128];
    std::snprintf(line, sizeof line, "%5d %10lld %8d %9d %9d %4d %5d %5d %7d %8d\n", number, static_cast<long long>(money),
                  visitors, sales, costs, fame, staff, shops, shelves, failures);
    return line;
}

void ScriptedPlayer::Program::OnConfigure() {
    MyConfig::Apply();
    Encrypter::SetEncryptionKey(ScramblingKeyBytes());
    AssetReader::SetSecurity(true);
}

ScriptedPlayer::ScriptedPlayer(int seed)
    : app(AppData::GetInstance()), udat(UserData::GetInstance()), own_(static_cast<unsigned>(seed)) {
    Language::InitStaticFields();
    native::DesktopPlugin::Install({"lumistra"});
    engine::Resources::SetFolder(content_);
    host_.Start<ApplicationHost>(program_);
    RecordStore::SetPreferenceMode(true);
    RecordStore::Setup();
    const RecordStore saves = RecordStore::OpenRecordStore(AppData::RS_SYSTEM);
    while (saves.GetNumRecords() < static_cast<int>(AppData::SAVE_RECORD_NAMES.size())) saves.AddRecord();

    world_ = std::make_unique<TestWorld>(seed);
    app.NewGame(0, "test");
    AppData::random.SetSeed(seed);
}

void ScriptedPlayer::OpenShop() {
    const bool isFirst = app.maps_.empty() && udat.clerkDataList_.IsEmpty();
    const auto isFree = [](const Ref<Store>& store) { return store->type_ == Store::TYPE_VACANT; };
    const auto plots = udat.storeList_.Elements();
    const auto plot = std::ranges::find_if(plots, isFree);
    const Tile place = plot == plots.end() ? MapTown::MYSTORE_INIT_ADDRESS : (*plot)->address_;
    MapchipTown& tile = app.mapchipTown_.At(place);
    StoreFormData& form = *app.newGame_.newGameStoreFormData_;
    const int size = StoreFormData::GetMapFileIndex(tile);
    udat.save_quota = tile.GetLandPriceQuotaValue();
    TownTenantData::Build(place, app.townTenantData_[form.mapTownTenant_.At(size)], true, MapchipTown::STATE_MAIN,
                          Store::TYPE_STORE_MY, nullptr, false, false);
    const int index = static_cast<int>(app.maps_.size());
    app.maps_.emplace_back();
    Map::CreateMap(index, form, size);
    const Ref<Map>& shop = app.maps_[index];
    shop->SetStore(tile.store_.Lock(), form);
    tile.map_ = shop;
    udat.Update_storeNo();
    form.ChangeState(StoreFormData::STATE_FINDED);
    tile.store_->Update_townPoint(shop.Get());
    tile.store_->Update_popularGeneration();
    udat.SetInitMapObjCommon(*shop);
    udat.ReceiveShopGoods(false, false);
    tile.store_->SetQuota(isFirst);
    if (!isFirst) return;
    udat.SetInitClerk(shop);
    app.ExecuteScript(udat.GetTownMapData().execsScript2_);
}

// What closing a window would have done.
void ScriptedPlayer::AnswerWindows() {
    constexpr int NEW_CUSTOMERS = 8;
    if (GameClock::timeDay_disp_hour != NEW_CUSTOMERS) return;
    for (const Ref<Map>& map : app.maps_)
        for (const Ref<GuestData>& kind : app.guestData_)
            if (kind->charaType_ == GuestData::CHARATYPE_GUEST && kind->state_ == GuestData::STATE_FINDED &&
                kind->comeEventState_ == GuestData::COMEEVENT_STATE_NOTEVENT && map->store_->ChAppearTerm(*kind))
                kind->comeEventState_ = GuestData::COMEEVENT_STATE_COME;
}

bool ScriptedPlayer::Step() {
    if (app.StepEvents()) return false;
    udat.Update();
    for (MapchipTown& tile : app.mapchipTown_) tile.Update();
    app.UpdatePopupMessage();
    GameClock::Step();
    AnswerWindows();
    return true;
}

ScriptedPlayer::Month ScriptedPlayer::PlayMonth() {
    Month month;
    month.number = UserData::GetNowMonthNum();
    const int failures = engine::Failures::Count(), row = app.Int(AppData::SAVEI_MONTH);
    const auto sum = [&](int kind) {
        int all = 0;
        for (const Ref<Map>& map : app.maps_) all += map->store_->record_[Store::RECORD_THIS_YEAR][row][kind];
        return all;
    };
    // The new month clears what this one has counted.
    while (UserData::GetNowMonthNum() == month.number) {
        month.visitors = 0;
        for (const Ref<Map>& map : app.maps_) month.visitors += map->store_->storeP_[Store::STOREP_MONTH_NUM_GUEST];
        month.sales = sum(Store::RECORD_INCOME);
        month.costs = sum(Store::RECORD_EXPENSE);
        Step();
    }
    month.money = app.Long(AppData::SAVEL_MONEY);
    month.fame = udat.shopManageP_[UserData::SHOPMANAGEP_STORE_REPUTATION];
    month.staff = udat.clerkDataList_.Size();
    month.shops = static_cast<int>(app.maps_.size());
    for (const Ref<Map>& map : app.maps_) month.shelves += map->shelfList_.Size();
    month.failures = engine::Failures::Count() - failures;
    return month;
}

} // namespace lumistra::test
