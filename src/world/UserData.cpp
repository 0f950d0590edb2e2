/*
 * Brings the player's whole state to the start of a new game and keeps a few rules that concern
 * several of its parts. NewGame resets the tables first, then sets the company and the mayor, lays
 * over them what an earlier play left, and finally deals with the first shop and the first
 * progress. The order matters, because later steps change or count what earlier ones have set. The
 * rest numbers the stores, marks the first furnishings as known and handles the request for a
 * review.
 */
#include "world/UserData.h"

#include "EventIds.h"
#include "core/Lasting.h"
#include "engine/DebugLog.h"
#include "world/AppData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/ContestData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/RankUpPrizeData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int FIRST_STRENGTH = 30; // of the first mayor

void ResetTables(AppData& game) {
    // Goes through every row of each table given and lets the row reset itself; a table missing
    // from the call below would carry its state into the next game.
    const auto reset = [](auto&... tables) { (std::ranges::for_each(tables, [](auto& entry) { RowOf(entry).NewGame(); }), ...); };
    reset(game.tables.guestData_, game.tables.itemData_, game.tables.materialData_, game.tables.goodsCombiData_,
          game.tables.goodsData_, game.tables.shelfData_, game.tables.storeFormData_, game.tables.trophyData_,
          game.tables.growTypeData_, game.tables.contestData_, game.tables.policyData_, game.tables.townMapData_,
          game.tables.townTenantData_, game.tables.layoutData_, game.tables.openingHoursData_);
    // Done after the reset, so that no trophy begins the game marked as new, whatever its NewGame
    // has set.
    for (TrophyData& trophy : game.tables.trophyData_) trophy.new_ = false;
}

// The first row that passes the test, or the first of all.
template <class Row>
int FirstRow(const Array<Row>& rows, auto test) {
    const auto found = std::ranges::find_if(rows, test);
    // No match gives 0 and not an error. What comes back is the id of the row, not its position.
    return found == rows.end() ? 0 : found->id_;
}

// What cannot be read costs only itself.
void TakeOver(UserData& player, int slot) {
    // A failure is reported and the new game goes on; whatever had been taken over before it
    // stays.
    try {
        player.ReflectContinueGameData(slot);
    } catch (const std::exception&) {
        engine::Failures::Report("what the last play left");
    }
}

void ReportFirstProgress(UserData& player) {
    AppData& game = AppData::GetInstance();
    TrophyData::ReportStaff();
    TrophyData::Report(TrophyData::TERMMODE_DISCOVERGOODS_NUM, GoodsData::CountDiscovered());

    // Ranks count down, so the first value is one that every rank beats.
    const auto ranking = std::ranges::find(game.tables.trophyData_, TrophyData::TERMMODE_YEAR_RANKING, &TrophyData::termMode_);
    // Twice the trophy's first limit is surely worse than the limit itself: a limit of 100 would
    // start the value at 200. Without such a trophy 2000 serves.
    player.reputation.trophyTermValue_[TrophyData::TERMMODE_YEAR_RANKING] =
        ranking == game.tables.trophyData_.end() ? 2000 : static_cast<int>(2 * ranking->termModeValue_[TrophyData::IDX_INIT]);
}

} // namespace

UserData& UserData::GetInstance() {
    // Created at the first call and shared by all callers from then on.
    static UserData& instance = Lasting(new UserData);
    return instance;
}

void UserData::NewGame() {
    AppData& game = AppData::GetInstance();
    const NewGameChoice& choice = game.save.newGame_;
    // This has to come first: the steps below mark goods, shelves and materials as found, and a
    // later reset would wipe that out.
    ResetTables(game);
    // If a combination counts as found right after the reset, the recipe dictionary must be open
    // from the start.
    if (std::ranges::find(game.tables.goodsCombiData_, GoodsCombiData::STATE_FINDED, &GoodsCombiData::state_) !=
        game.tables.goodsCombiData_.end())
        company.OnEventFlg(company.EVENTFLG_MENUOPEN_RECIPE_DICTIONARY);

    const TownMapData& town = choice.newGameTownMapData_ ? *choice.newGameTownMapData_ : game.tables.townMapData_[0];
    company.figures_.townMap = town.id_;
    company.figures_.rank = 1;
    company.figures_.rankPrize =
        FirstRow(game.tables.rankUpPrizeData_, [](const auto& prize) { return prize.Check(RankUpPrizeData::FLAG_INITPRIZE); });
    company.figures_.rivalWithin = town.rivalAppearSecurity_;
    company.figures_.yearRank = company.NO_YEARRANKING;
    Update_storeNo();
    mayor.mayor_ = mayor.MAYORP_INIT;
    // The strength is set after the assignment above, which replaces the whole record and would
    // overwrite it.
    mayor.mayor_.strength = FIRST_STRENGTH;
    constexpr int NOBODY_OF_THE_STAFF = -1;
    mayor.Set_mayorPData(mayor.MAYORPSTATE_TERM, mayor.MAYOR_TENURE_MONTHNUM_INIT, NOBODY_OF_THE_STAFF);

    // The defaults are already in place here, so what is taken over replaces them. If it fails,
    // the game still has its starting values.
    if (choice.refrectContinueGameDataSlot_ != -1) TakeOver(*this, choice.refrectContinueGameDataSlot_);
    // The first shop gets its staff and known furnishings only if a map exists already; otherwise
    // both steps are left out.
    if (!game.world.maps_.empty()) {
        staff.SetInitClerk(game.world.maps_[0]);
        SetInitMapObjCommon(*game.world.maps_[0]);
    }
    // Comes after the shop is set up, so that the goods on its shelves are already marked as found
    // when the discovered ones are counted.
    ReportFirstProgress(*this);

    company.figures_.nextOpeningHours =
        FirstRow(game.tables.openingHoursData_, [](const auto& hours) { return hours.Check(OpeningHoursData::FLAG_INIT_TIME); });
    GameClock::SetOpeningHour();
    company.OnEventFlg(company.EVENTFLG_MENUOPEN_SHOP_ITEM | company.EVENTFLG_RIVAL_APPEAR | company.EVENTFLG_MAYOR |
                       company.EVENTFLG_CONTEST);
    company.OnEventFlg(company.EVENTFLG_NEWMARK_BUILD | company.EVENTFLG_NEWMARK_TICKET); // of the second word
}

void UserData::SetInitMapObjCommon(Map& map) {
    for (const Ref<Shelf>& shelf : map.shelfList_) {
        ShelfData& kind = shelf->GetShelfData();
        // What stands in the shop at the start is known to the player, so it is found but not
        // shown as new. The same goes for the goods and the material below.
        kind.ChangeState(ShelfData::STATE_FINDED, false);
        kind.new_ = false;
        kind.isNewSet_ = true;
        // A shelf may hold no goods, in which case the pointer is null.
        if (GoodsData* goods = shelf->GetGoodsData()) {
            goods->ChangeState(GoodsData::STATE_FINDED);
            goods->new_ = false;
            goods->isNewSet_ = true;
        }
        // A negative id means that the shelf has no material, so there is no row to fetch.
        if (shelf->material_.id >= 0) {
            MaterialData& material = shelf->GetMaterialData();
            material.ChangeState(MaterialData::STATE_FINDED);
            material.new_ = false;
        }
    }
    // These three work on the map as a whole, so they run once after the loop and not for each
    // shelf.
    routes.Update_miniNodeInfo(map);
    ShelfData::Update_shelfSurroundEff(map);
    map.Update_menu();
}

void UserData::Update_storeNo() {
    int number = 0;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) {
        // Counted even for a map without a store, so the numbers follow the places in the list.
        ++number;
        if (map->store_) map->store_->figures_.number = number;
    }
    // These go on where the maps ended: two maps and one entry here give the numbers 1, 2 and 3.
    for (Staff::StoreLeave& store : staff.storeLeaveList_) store.storeNo = ++number;
}

// --- Asking for a review

bool UserData::Is_review() {
    return AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_REVIEWED) == 0;
}

bool UserData::Is_review_getPrezent() {
    return AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_REVIEWED_GET_PREZENT) == 0;
}

void UserData::Proc_review_chAndAct() {
    AppData& game = AppData::GetInstance();
    if (game.events.CheckAlreadyEvent(EventIds::EVENT_REVIEW_PLEASE) || Is_review() || Plots::HasRoomForStore()) return;
    // The event takes its argument as text, hence the conversion of the number.
    game.events.ExecEvent(EventIds::EVENT_REVIEW_PLEASE, std::to_string(town.growth_.lastQuotaStore));
}

} // namespace lumistra
