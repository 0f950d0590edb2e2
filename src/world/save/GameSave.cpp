/*
 * Holds the record of the running game, builds it for a new one, and moves money in and out of it.
 * The slot and money functions work directly on save_, so InitSaveData or a loaded game must have
 * set it before. NewGame goes from the chosen slot to an empty record, then to the town, the
 * player, the shops and the clock, and last to the stored records; later steps use or overwrite
 * what earlier ones made, so their order matters.
 */
#include "world/save/GameSave.h"

#include "online/ZelunBase.h"
#include "services/Property.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/ItemTrade.h"
#include "world/save/SaveRecords.h"
#include "world/shop/Map.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

namespace lumistra {

// The reference leads into the record itself, so writing to it changes the game. Do not keep it
// across InitSaveData, which replaces the record.
std::int32_t& GameSave::Int(SaveInt slot) {
    return (*save_->ints)[slot];
}
std::int64_t& GameSave::Long(SaveLong slot) {
    return (*save_->lngs)[slot];
}
std::string& GameSave::Text(SaveText slot) {
    return *(*save_->strs)[slot];
}
int GameSave::Get_saveDataVersion() const {
    // Before a game is started or loaded there is no record, and the version of the running
    // program stands in.
    return save_ ? (*save_->ints)[SAVEI_SAVEVER] : GameConstants::SAVEDATA_VERSION;
}

void GameSave::InitSaveData(std::string name) {
    Array<std::int32_t> ints(SAVEI_END);
    ints[SAVEI_TIME] = ints[SAVEI_TIME_OLD] = GameConstants::WEEK_SECOND; // the first step begins a week
    ints[SAVEI_REPORT] = 1;
    // Nothing reads these; saved games have them.
    ints[SAVEI_FLAG] = 255;
    ints[SAVEI_RIDE_TALK_CHARA] = -1;
    ints[SAVEI_LOGIN_FOLLOW] = 3;
    constexpr std::int64_t START_MONEY = 50000; // until NewGame gives what the town's table says
    Array<Ref<Bytes>> blocks(SAVEB_END);
    // Each block gets an empty object of its own, so no slot is null before the first save.
    for (Ref<Bytes>& block : blocks) block = New<Bytes>();
    // The counters of events have no length of their own: they take that of the stored ones.
    save_ = New<Property>(Array<Ref<Property>>{New<Property>()}, ints, Array<std::int64_t>{START_MONEY},
                          Array<OptText>{std::move(name)}, blocks);
}

void GameSave::ResetViews() {
    GameClock::Reset();
    Camera::floorView_.scale_ = Camera::townView_.scale_ = 100;
    Camera::floorView_.inStoreAlpha_ = Camera::floorView_.outStoreAlpha_ = 0;
    AppData::GetInstance().popups.ClearPopupMessages();
    AppData::GetInstance().effects.RemoveeEffect();
}

namespace {

// A new town has no shops yet, whatever its map file says.
void RemoveShops(AppData& game, UserData& player) {
    // The tiles have links of their own to map and store; emptying the lists alone would leave
    // them with shops that are no longer in the town.
    game.world.maps_.clear();
    player.town.storeList_.Clear();
    player.staff.storeLeaveList_.clear();
    for (MapchipTown& tile : game.world.mapchipTown_) {
        tile.map_ = nullptr;
        tile.store_ = nullptr;
    }
}

// Whoever brings shelves along has at least one of each kind that is counted.
void GiveCountedShelves(AppData& game) {
    // -1 means that nothing is taken over. Otherwise only found kinds with a count of 0 get one;
    // larger counts stay.
    if (game.save.newGame_.refrectContinueGameDataSlot_ == -1) return;
    for (ShelfData& shelf : game.tables.shelfData_)
        if (shelf.state_ == ShelfData::STATE_FINDED && shelf.Check(ShelfData::FLAG_SHELF_NUMBER) && shelf.haveNum_ == 0)
            shelf.AddShelf(1);
}

void UpdateShops(AppData& game, UserData& player) {
    for (const Ref<Store>& store : player.town.storeList_) store->Update_popularGeneration();
    for (const Ref<Map>& map : game.world.maps_) map->Update_menu();
}

} // namespace

void GameSave::NewGame(int slot, const std::string& name) {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    game.DropReserved(); // of the game that was played before
    currentSaveSlot_ = slot;
    game.system.Int(SystemSave::SYSSAVEI_CURRENT_SAVE) = slot;
    game.SaveSystem(); // the slot stays chosen even when the new game cannot be made
    InitSaveData(name);
    game.events.ClearEvents();
    // Without a choice the first entry of each table is taken. This has to come before the town is
    // created and the money set, as both use the choice unchecked.
    if (!newGame_.newGameStoreFormData_) newGame_.newGameStoreFormData_ = &game.tables.storeFormData_[0];
    if (!newGame_.newGameTownMapData_) newGame_.newGameTownMapData_ = &game.tables.townMapData_[0];

    player.Clear();
    for (TownTenantDataCategory& category : game.tables.townTenantDataCategory_) category.Init();
    MapTown::CreateMap(newGame_.newGameTownMapData_->id_);
    RemoveShops(game, player);
    game.world.ReleaseDeparted();
    ResetViews();
    player.NewGame();
    GiveCountedShelves(game);
    // Written directly instead of through AddMoney, so the starting money is neither recorded as
    // income nor compared with the high score here.
    Long(SAVEL_MONEY) = newGame_.newGameTownMapData_->initHaveMoney_;
    player.camera.NewGame_camera();
    UpdateShops(game, player);
    constexpr bool IS_TOLD = false, IS_NEW_MONTH = true;
    ItemTrade::ReceiveShopGoods(IS_TOLD, IS_NEW_MONTH);
    GameClock::UpdateSeason(true);
    ZelunBase::GetInstance()->NewGame(true);

    SaveRecords::BeginAnew(slot);
    game.SaveSystem();
    // ResetViews has cleared the messages already; this removes those that came up during the
    // steps since.
    game.popups.ClearPopupMessages();
}

std::int64_t GameSave::AddMoney(std::int64_t add, int recordId) {
    AppData& game = AppData::GetInstance();
    std::int64_t& money = Long(SAVEL_MONEY);
    money += add;
    UserData::GetInstance().purse.RecordAddMoney(recordId, add);
    // Only a higher sum counts, so a tie keeps the earlier name. With a high score of 80000, going
    // from 79000 to 80500 sets both name and sum.
    if (Int(SAVEI_ENDING) == 0 && game.system.GetMoneyHighScore() < money) {
        game.system.Text(SystemSave::SYSSAVES_MONEY_HIGHSCORE_NAME) = Text(SAVES_NAME);
        game.system.SetMoneyHighScore(money);
    }
    TrophyData::ChTerm(TrophyData::TERMMODE_MOMEY);
    return money;
}
// The amount is not compared with what is there: 300 less 500 leaves -200. Whoever must not
// overdraw asks ChPayMoney first.
std::int64_t GameSave::SubMoney(std::int64_t sub, int recordId) {
    Long(SAVEL_MONEY) -= sub;
    UserData::GetInstance().purse.RecordSubMoney(recordId, sub);
    return Long(SAVEL_MONEY);
}
bool GameSave::ChPayMoney(std::int64_t cost) {
    // What costs nothing can be had even when the money is below zero.
    return cost == 0 || Long(SAVEL_MONEY) >= cost;
}

} // namespace lumistra
