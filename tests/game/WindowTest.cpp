#include "tests/game/WindowTest.h"

#include "engine/DebugLog.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "game/staff/ApplicantWindow.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/ContestData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/RankUpPrizeData.h"
#include "world/tables/RouletteData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TrophyData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <cstdlib>

namespace lumistra::test {

WindowTest::WindowTest(const TestHost::Options& options) : GameRun(options) {
    WaitFor("TitleForm");
    AppData& game = AppData::GetInstance();
    game.newGame_.newGame_faceImg_ = game.guestData_[TestWorld::RowOf("guestData", "hero")]->faceImg_;
    TestWorld::StartGame();
    // The player has come from town, so that scripts may turn to it.
    UserData::GetInstance().isTownField_ = true;
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmTown_);
    host.Frames();
    CloseAll();
}

// Another shop floor than that of an earlier window, too.
void WindowTest::CloseAll() {
    constexpr int UNTIL_IT_SHOWS = 5;
    AppData& game = AppData::GetInstance();
    if (game.maps_.empty()) TestWorld::StartGame(); // the player has given up the only shop
    UserData::GetInstance().isTownField_ = false;
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmGame_);
    Screens::GetInstance().frmGame_->ChangeState(GameForm::STATE_MAIN);
    host.Frames(UNTIL_IT_SHOWS);
}

namespace {

// The first row that the player knows, or else the first one.
template <class Rows>
auto Known(Rows& rows) {
    for (auto& row : rows)
        if (row.state_ != 0) return Ptr(&row);
    return Ptr(&rows[0]);
}

bool IsAboutGuests(int type) {
    for (const int about : {SubForm::TYPE_GUEST_INFO_FROM_GAMEFORM, SubForm::TYPE_GUEST_INFO_FROM_ALL,
                            SubForm::TYPE_GUEST_ADVERTISE, SubForm::TYPE_GUEST_INVITE_START, SubForm::TYPE_GUEST_INVITE_END,
                            SubForm::TYPE_EVENT_NEWCUSTOMER_ANIME, SubForm::TYPE_EVENT_GUEST_THANKS})
        if (type == about) return true;
    return false;
}

Ref<GuestData> KnownGuest() {
    for (const Ref<GuestData>& kind : AppData::GetInstance().guestData_)
        if (kind->state_ == GuestData::STATE_FINDED && kind->GuestColumns::charaType_ == GuestData::CHARATYPE_GUEST) return kind;
    return nullptr;
}

} // namespace

void WindowTest::GiveFields(SubForm& window) {
    AppData& game = AppData::GetInstance();
    const Ref<Map> shop = game.maps_.at(0);
    window.map_ = shop;
    for (const Ref<Shelf>& shelf : shop->shelfList_)
        if (!window.shelf_ || shelf->GetShelfData().IsDisplayShelfData()) window.shelf_ = shelf;
    window.shelfData_ = window.shelfData2_ = &window.shelf_->GetShelfData();
    window.store_ = shop->store_.Lock();
    window.mapchipTown_ = &game.mapchipTown_.At(MapTown::MYSTORE_INIT_ADDRESS);
    window.mapchipTownData_ = &window.mapchipTown_->GetMapchipTownData();
    window.storeFormData_ = &shop->store_->GetStoreFormData();
    window.guestData_ = IsAboutGuests(window.type_) ? KnownGuest() : UserData::GetInstance().clerkDataList_.ElementAt(0);
    window.chara_ = shop->humans_.ElementAt(0);
    window.itemData_ = Known(game.itemData_);
    if (window.type_ == SubForm::TYPE_ITEM_ALL_CLERK_TYPECHANGE || window.type_ == SubForm::TYPE_ITEM_ALL_CLERK_TYPECHANGE2)
        for (ItemData& item : game.itemData_)
            if (item.useType_ == ItemData::USETYPE_CHANGE_GROWTYPE) window.itemData_ = &item;
    window.goodsData_ = Known(game.goodsData_);
    window.goodsCombiData_ = Known(game.goodsCombiData_);
    window.townTenantData_ = Known(game.townTenantData_);
    window.policyData_ = Known(game.policyData_);
    const bool isForGoods =
        window.type_ == SubForm::TYPE_CONTEST_SELECT_SHOP || window.type_ == SubForm::TYPE_CONTEST_SELECT_GOODS;
    for (ContestData& contest : game.contestData_)
        if (!window.contestData_ && contest.joinType_ == isForGoods) window.contestData_ = &contest;
    window.trophyData_ = &game.trophyData_[0];
    window.rankUpPrizeData_ = &game.rankUpPrizeData_[0];
    window.rouletteData_ = &game.rouletteData_[0];
    if (const Ptr<ApplicantWindow> hiring = dynamic_cast<ApplicantWindow*>(&window)) hiring->applicants_ = {window.guestData_};
}

void WindowTest::Open(int type, const std::function<void(SubForm&)>& setFields) {
    constexpr int UNTIL_IT_SHOWS = 8;
    window = SubForm::Make(type);
    GiveFields(*window);
    if (setFields) setFields(*window);
    Screens::Push(window);
    host.Frames(UNTIL_IT_SHOWS);
}

void WindowTest::Press(std::initializer_list<int> keys) {
    for (const int key : keys) host.Press(key);
}

void WindowTest::ShowPicture(const std::string& name) const {
    if (const char* folder = std::getenv("PICTURES")) host.Save(std::string(folder) + "/" + name + ".png");
}

} // namespace lumistra::test
