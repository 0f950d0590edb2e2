#include "world/UserData.h"

#include "EventIds.h"
#include "core/Lasting.h"
#include "engine/DebugLog.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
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
#include "world/tables/TableLinks.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TrophyData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int FIRST_STRENGTH = 30; // of the first mayor
constexpr int ANY = -1;

void ResetTables(AppData& game) {
    const auto reset = [](auto&... tables) { (std::ranges::for_each(tables, [](auto& row) { row.NewGame(); }), ...); };
    for (const Ref<GuestData>& row : game.guestData_) row->NewGame();
    reset(game.itemData_, game.materialData_, game.goodsCombiData_, game.goodsData_, game.shelfData_, game.storeFormData_,
          game.trophyData_, game.growTypeData_, game.contestData_, game.policyData_, game.townMapData_, game.townTenantData_,
          game.layoutData_, game.openingHoursData_);
    for (TrophyData& trophy : game.trophyData_) trophy.new_ = false;
}

// The first row that passes the test, or the first of all.
template <class Row>
int FirstRow(const Array<Row>& rows, auto test) {
    const auto found = std::ranges::find_if(rows, test);
    return found == rows.end() ? 0 : found->id_;
}

void ReportFirstProgress(UserData& player) {
    AppData& game = AppData::GetInstance();
    TrophyData::ReportStaff();
    const auto goods = std::ranges::count(game.goodsData_, GoodsData::STATE_FINDED, &GoodsData::state_);
    TrophyData::UpdateTermValue(TrophyData::TERMMODE_DISCOVERGOODS_NUM, goods);
    TrophyData::UpdateTermValue(TrophyData::TERMMODE_MAYOR_APPROVALRATING100, player.company_.fame);
    for (const int mode : {TrophyData::TERMMODE_DISCOVERGOODS_NUM, TrophyData::TERMMODE_MAYOR_APPROVALRATING100})
        TrophyData::ChTerm(mode);

    // Ranks count down, so the first value is one that every rank beats.
    const auto ranking = std::ranges::find(game.trophyData_, TrophyData::TERMMODE_YEAR_RANKING, &TrophyData::termMode_);
    player.trophyTermValue_[TrophyData::TERMMODE_YEAR_RANKING] =
        ranking == game.trophyData_.end() ? 2000 : static_cast<int>(2 * ranking->termModeValue_[TrophyData::IDX_INIT]);
}

} // namespace

UserData& UserData::GetInstance() {
    static UserData& instance = Lasting(new UserData);
    return instance;
}

void UserData::Setting() {
    LinkTables();
}

void UserData::NewGame() {
    AppData& game = AppData::GetInstance();
    const NewGameChoice& choice = game.newGame_;
    ResetTables(game);
    if (std::ranges::find(game.goodsCombiData_, GoodsCombiData::STATE_FINDED, &GoodsCombiData::state_) !=
        game.goodsCombiData_.end())
        OnEventFlg(EVENTFLG_MENUOPEN_RECIPE_DICTIONARY);

    const TownMapData& town = choice.newGameTownMapData_ ? *choice.newGameTownMapData_ : game.townMapData_[0];
    company_.townMap = town.id_;
    company_.rank = 1;
    company_.rankPrize =
        FirstRow(game.rankUpPrizeData_, [](const auto& prize) { return prize.Check(RankUpPrizeData::FLAG_INITPRIZE); });
    company_.rivalWithin = town.rivalAppearSecurity_;
    company_.yearRank = NO_YEARRANKING;
    Update_storeNo();
    mayor_ = MAYORP_INIT;
    Set_mayorPData(MAYORPSTATE_TERM, MAYOR_TENURE_MONTHNUM_INIT, ANY, ANY, ANY, ANY, ANY, FIRST_STRENGTH, false);

    if (choice.refrectContinueGameDataSlot_ != -1) try {
            ReflectContinueGameData(choice.refrectContinueGameDataSlot_);
        } catch (const std::exception&) {
            engine::Failures::Report("what the last play left");
        }
    if (!game.maps_.empty()) {
        SetInitClerk(game.maps_[0]);
        SetInitMapObjCommon(*game.maps_[0]);
    }
    ReportFirstProgress(*this);

    company_.nextOpeningHours =
        FirstRow(game.openingHoursData_, [](const auto& hours) { return hours.Check(OpeningHoursData::FLAG_INIT_TIME); });
    SetOpeningHour();
    OnEventFlg(EVENTFLG_MENUOPEN_SHOP_ITEM | EVENTFLG_RIVAL_APPEAR | EVENTFLG_MAYOR | EVENTFLG_CONTEST);
    OnEventFlg(EVENTFLG_NEWMARK_BUILD);
    OnEventFlg(EVENTFLG_NEWMARK_TICKET);
}

void UserData::SetInitMapObjCommon(Map& map) {
    for (const Ref<Shelf>& shelf : map.shelfList_) {
        shelf->GetShelfData().isNewSet_ = true;
        if (GoodsData* goods = shelf->GetGoodsData()) goods->isNewSet_ = true;
    }
    for (const Ref<Shelf>& shelf : map.shelfList_) {
        ShelfData& kind = shelf->GetShelfData();
        kind.ChangeState(ShelfData::STATE_FINDED, false);
        kind.new_ = false;
        if (GoodsData* goods = shelf->GetGoodsData()) {
            goods->ChangeState(GoodsData::STATE_FINDED);
            goods->new_ = false;
        }
        if (shelf->material_.id >= 0) {
            MaterialData& material = shelf->GetMaterialData();
            material.ChangeState(MaterialData::STATE_FINDED);
            material.new_ = false;
        }
    }
    Update_miniNodeInfo(map);
    ShelfData::Update_shelfSurroundEff(map, false);
    map.Update_provideMenuNum();
    map.Update_cookAbleShelf();
}

void UserData::Update_storeNo() {
    int number = 0;
    for (const Ref<Map>& map : AppData::GetInstance().maps_) {
        ++number;
        if (map->store_) map->store_->figures_.number = number;
    }
    for (StoreLeave& store : storeLeaveList_) store.storeNo = ++number;
}

// --- Asking for a review

bool UserData::Is_review() {
    return AppData::GetInstance().Int(AppData::SYSSAVEI_REVIEWED) == 0;
}

bool UserData::Is_review_getPrezent() {
    return AppData::GetInstance().Int(AppData::SYSSAVEI_REVIEWED_GET_PREZENT) == 0;
}

void UserData::Proc_review_chAndAct() {
    AppData& game = AppData::GetInstance();
    if (game.CheckAlreadyEvent(EventIds::EVENT_REVIEW_PLEASE) || Is_review() || game.maps_.size() < GameConstants::MAP_MAX)
        return;
    game.ExecEvent(EventIds::EVENT_REVIEW_PLEASE, std::to_string(growth_.lastQuotaStore));
}

} // namespace lumistra
