/*
 * Makes a window of any type for the tests, filled from the game that is currently loaded.
 * MakeAnyWindow first asks MakeTold, which picks arguments for the types that need them, and
 * otherwise leaves the work to SubForm::Make. The helpers search AppData and UserData for a
 * fitting row, guest, shop or shelf, so a game with such things must be loaded before a call.
 * GoToShopFloor stands apart and switches the game to the shop view.
 */
#include "tests/game/AnyWindow.h"

#include "game/build/BuildWindows.h"
#include "game/contest/ContestWindows.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/goods/GoodsWindows.h"
#include "game/guests/GuestWindows.h"
#include "game/guide/GuideWindows.h"
#include "game/items/ItemWindows.h"
#include "game/map/GameForm.h"
#include "game/mayor/MayorWindows.h"
#include "game/notice/Notices.h"
#include "game/notice/ViewChange.h"
#include "game/research/ResearchWindows.h"
#include "game/service/ArrivalReport.h"
#include "game/shops/ShopWindows.h"
#include "game/staff/StaffWindows.h"
#include "game/town/TownWindows.h"
#include "game/trip/TripWindows.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Gift.h"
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
#include "world/tables/RouletteData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TrophyData.h"
#include "world/town/Election.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra::test {

namespace {

// The first row that the player knows, or else the first one.
template <class Rows>
auto Known(Rows& rows) {
    // By reference, since the pointer that is returned must lead to the row in the table and not
    // to a copy.
    for (auto& row : rows)
        if (row.state_ != 0) return Ptr(&row);
    // Needs at least one row in the table.
    return Ptr(&rows[0]);
}

// Unlike Known this has no substitute: without a discovered kind of guest it returns null. A
// discovered kind of another character type does not count.
Ref<GuestData> KnownGuest() {
    // The class name picks the field of GuestColumns, even if GuestData has one of the same name.
    for (const Ref<GuestData>& kind : AppData::GetInstance().tables.guestData_)
        if (kind->state_ == GuestData::STATE_FINDED && kind->GuestColumns::charaType_ == GuestData::CHARATYPE_GUEST) return kind;
    return nullptr;
}

// One who is in the shop.
Ref<Human> SomeGuest() {
    // Nobody is looked up. A known guest is made to arrive in the first shop, so each call acts on
    // the world instead of only reading it.
    return Arrivals::AppearInvited(KnownGuest(), AppData::GetInstance().world.maps_.at(0));
}

// The first park in the town, or null if there is none. The treasure list dereferences the result,
// so that window needs a town with a park.
Ref<Store> SomePark() {
    for (const Ref<Store>& store : UserData::GetInstance().town.storeList_)
        if (store->type_ == Store::TYPE_PARK) return store;
    return nullptr;
}

// A policy counts as a festival when it names an event. The search result is used without a check,
// so the table must hold at least one.
PolicyData& SomeFestival() {
    return *std::ranges::find_if(AppData::GetInstance().tables.policyData_,
                                 [](const PolicyData& policy) { return !policy.eventName_.empty(); });
}

// Compares the joinType_ of each row and returns the first match, as the row in the table itself.
// The type asked for must occur there.
ContestData& ContestFor(int joinType) {
    return *std::ranges::find(AppData::GetInstance().tables.contestData_, joinType, &ContestData::joinType_);
}

// Used twice, to choose a shop and then to find the rack in it. As both searches share the test,
// the second succeeds whenever the first did.
bool IsRack(const Ref<Shelf>& object) {
    return object->GetShelfData().IsDisplayShelfData();
}
// The first shop with a display shelf, or null. MakeTold uses the result right away, so it needs
// such a shop for every type, even for windows that show no rack.
Ref<Map> ShopWithRack() {
    for (const Ref<Map>& shop : AppData::GetInstance().world.maps_)
        if (std::ranges::any_of(shop->shelfList_.Elements(), IsRack)) return shop;
    return nullptr;
}

// Carts with whatever the player has.
TrainingPlan LoadedCarts(const Ref<GuestData>& clerk, const Ptr<ItemData>& gear = nullptr) {
    // Without gear the plan is for the clerk, with gear for that item. Either way the training
    // starts out from the lowest level.
    TrainingPlan plan{clerk, gear, Training(clerk, GuestData::LV_MIN)};
    // Each row is visited once, so an item goes in once however many the player has. Admits is
    // asked again for every row, with the earlier items already loaded.
    for (ItemData& item : AppData::GetInstance().tables.itemData_)
        if (item.type_ == ItemData::TYPE_STRENGTHEN && item.haveNum_ > 0 && plan.training_.Admits(item.clerkPupType_))
            plan.training_.Add(item);
    // A player without fitting items gets a plan with nothing loaded.
    return plan;
}

// The first item with this use, again without a check for none. The callers ask for the recovery
// and the career change items.
ItemData& ItemFor(int useType) {
    return *std::ranges::find(AppData::GetInstance().tables.itemData_, useType, &ItemData::useType_);
}

// One plan for the researcher, item and question windows, so all three show the same research. It
// needs a shop, a row of goods and an employee.
ResearchPlan FirstResearch() {
    AppData& game = AppData::GetInstance();
    // Filled by position: shop form, goods, researcher, and last the items, of which none are
    // chosen yet.
    return {&game.world.maps_.at(0)->store_->GetStoreFormData(),
            Known(game.tables.goodsData_),
            UserData::GetInstance().staff.clerkDataList_.ElementAt(0),
            {}};
}

// A window that is told what it shows as it is made. None: it takes what it needs from its fields.
Ref<SubForm> MakeTold(int type) {
    // What follows is looked up on every call, before the type is known. A missing rack, employee
    // or piece of gear therefore matters to every window, not just to those that show it.
    AppData& game = AppData::GetInstance();
    const Ref<GuestData> clerk = UserData::GetInstance().staff.clerkDataList_.ElementAt(0);
    const Ref<Map> inside = ShopWithRack();
    // Holds the store itself for the length of the call, as the shop only leads to it through a
    // reference that has to be locked.
    const Ref<Store> shop = inside->store_.Lock();
    const Ref<Shelf> rack = *std::ranges::find_if(inside->shelfList_.Elements(), IsRack);
    // The kind of shelf, as opposed to the one that stands in the shop. Windows about building
    // take the kind, windows about a standing shelf take the rack.
    ShelfData& kind = rack->GetShelfData();
    // Turns the iterator into a pointer to the row. The first piece of equipment is taken, whether
    // the player owns it or not.
    const Ptr<ItemData> gear = &*std::ranges::find(game.tables.itemData_, ItemData::TYPE_EQUIP, &ItemData::type_);
    MapchipTown& place = game.world.mapchipTown_.At(MapTown::MYSTORE_INIT_ADDRESS);
    // Shared between cases: POINTS, for one, goes to the coin bonus, the contented staff and the
    // approval window.
    constexpr int FRAMES = 10, HEARTS = 10, POINTS = 5, FAME = 100, LEVELS = 3;
    // A type needs a case here only if its window must be given something. The type values come
    // from SubForm, and each case returns at once.
    switch (type) {
    case SubForm::TYPE_GETCOINBONUS: return ArrivalReport::Make(POINTS);
    case SubForm::TYPE_BUILD_UNLOCKKEY: return MakeUnlockObject(inside, kind);
    // One function makes three of these lists, so the type goes along to tell them apart. The same
    // kind appears several times, as the entries need not differ.
    case SubForm::TYPE_SELECT_DESTRUCT: return MakeStackedObjects(type, {&kind, &kind});
    case SubForm::TYPE_SELECT_BUILDMOVE: return MakeStackedObjects(type, {&kind, &kind});
    case SubForm::TYPE_SELECT_SHELFINFO: return MakeStackedObjects(type, {&kind, &kind, &kind});
    case SubForm::TYPE_LAYOUT_SELECT1: return MakeRemodelledParts(inside);
    // Unlike the other cases this one writes a static field of Map itself, before the window is
    // made. The value stays there after the call.
    case SubForm::TYPE_LAYOUT_SELECT2: Map::LAYOUT_CHANGEP = inside->layout_; return MakePartLooks(inside, Map::LAYOUT_ROOF);
    case SubForm::TYPE_LAYOUT_CHANGE: return MakeRemodelWork(inside);
    case SubForm::TYPE_SHELF_INFO: return MakeShelfCard(inside, rack);
    case SubForm::TYPE_SHELF_INFO_DATA: return MakeShelfCard(inside, kind);
    case SubForm::TYPE_SHELF_INFO_GOODSCHANGE: return MakeGoodsChange(inside, rack);
    // The shelf is not built yet, so there is only a kind to pass, where the case above passes the
    // rack.
    case SubForm::TYPE_SHELF_INFO_GOODSCHANGE_BUILD: return MakeGoodsForNewShelf(inside, kind);
    case SubForm::TYPE_MATERIAL_SELECT: return MakeMaterialList(inside, rack);
    // Without a rack, for the same reason: the shelf is still to be built.
    case SubForm::TYPE_MATERIAL_SELECT_BUILD: return MakeMaterialList(inside);
    case SubForm::TYPE_GOODS_ALL_GOODS: return MakeAllGoods(shop->GetStoreFormData());
    case SubForm::TYPE_TICKET: return MakeAdmissionPrice(inside);
    case SubForm::TYPE_CLERK_MANAGE_ACT: return MakeStaffMenu(clerk);
    case SubForm::TYPE_CLERK_PUP_ITEM: return MakeTrainingCarts(clerk);
    // The same function as above; the gear makes it the training of an item instead of the clerk.
    case SubForm::TYPE_ITEM_PUP_ITEM_NEWVER: return MakeTrainingCarts(clerk, gear);
    case SubForm::TYPE_CLERK_PUP_EFF_STARTINFO: return MakeTrainingQuestion(LoadedCarts(clerk));
    case SubForm::TYPE_CLERK_PUP_EFF: return MakeTrainingScene(LoadedCarts(clerk));
    // The gear is put into the plan, so the scene itself needs no second argument.
    case SubForm::TYPE_ITEM_PUP_EFF: return MakeTrainingScene(LoadedCarts(clerk, gear));
    case SubForm::TYPE_CLERK_PUP_EFF2: return MakeTrainingPoints(clerk, LEVELS);
    case SubForm::TYPE_CLERK_INFO: return MakeStaffCard(clerk);
    case SubForm::TYPE_CLERK_INFO_EQUIPCHANGE: return MakeEquipmentList(clerk, 0);
    case SubForm::TYPE_CLERK_DISMISSAL_EFF: return MakeFarewell(clerk);
    // The list of applicants holds just one, and that is a clerk who is already employed.
    case SubForm::TYPE_CLERK_EMPLOY3: return MakeApplicantCard({clerk}, 0);
    case SubForm::TYPE_CLERK_EMPLOY3_RIVALMANAGER: return MakeRivalManagerCard(clerk);
    case SubForm::TYPE_CLERK_EMPLOY3_NAME: return MakeApplicantName(clerk);
    case SubForm::TYPE_CLERK_GET_SATISFY: return MakeContentStaff(POINTS);
    case SubForm::TYPE_CLERK_SATISFYPARAMUP: return MakeRaisedAbilities(clerk, 0, GuestData::SATISFACTION_MAXVALUE, true);
    // Takes the first object in the shop, whatever it is. The list cannot be empty, as a rack was
    // found in it.
    case SubForm::TYPE_SHELF_CLERKROOMSELECT: return MakeStaffRoom(inside, inside->shelfList_.ElementAt(0));
    case SubForm::TYPE_YEARREPORT_CLERK: return MakeYearOfStaff(clerk);
    case SubForm::TYPE_ITEM_ALL_CLERK_EQUIP: return MakeEquip(*gear);
    case SubForm::TYPE_ITEM_ALL_CLERK: return MakeStrengthen(ItemFor(ItemData::USETYPE_STREN_RECOVER));
    case SubForm::TYPE_ITEM_ALL_CLERK_TYPECHANGE: return MakeNewCareer(ItemFor(ItemData::USETYPE_CHANGE_GROWTYPE));
    // The preview is for one clerk, while the list above is given only the item.
    case SubForm::TYPE_ITEM_ALL_CLERK_TYPECHANGE2: return MakeCareerPreview(clerk, ItemFor(ItemData::USETYPE_CHANGE_GROWTYPE));
    case SubForm::TYPE_ITEM_ALL_EFF: return MakeItemScene(clerk, ItemFor(ItemData::USETYPE_STREN_RECOVER));
    case SubForm::TYPE_SHOP_ITEM2: return MakeItemCounter(ItemData::TYPE_BUSINESS);
    case SubForm::TYPE_COIN_CONFIRM: return MakeRecoveryQuestion(clerk);
    case SubForm::TYPE_RESEARCH_GOODS_GOODS: return MakeResearchGoods(shop->GetStoreFormData());
    case SubForm::TYPE_RESEARCH_GOODS_CHARA: return MakeResearcher(FirstResearch());
    case SubForm::TYPE_RESEARCH_GOODS_ITEM: return MakeResearchItems(FirstResearch());
    case SubForm::TYPE_RESEARCH_START_CONFIRM: return MakeResearchQuestion(FirstResearch());
    case SubForm::TYPE_RESEARCH_RESULT_COMBI:
        return MakeNewGoods(*Known(game.tables.goodsData_), clerk, Known(game.tables.goodsCombiData_));
    // The same window as for a combination, but the last argument is left out because no
    // combination led to these goods.
    case SubForm::TYPE_RESEARCH_RESULT_LVUPGOODS: return MakeNewGoods(*Known(game.tables.goodsData_), clerk);
    case SubForm::TYPE_RESEARCH_RESULT_EXP: return MakeResearchResult(shop->GetStoreFormData(), FAME);
    case SubForm::TYPE_EVENT_ITEMUSE_PHYSICALRECOVER_LIST: return MakeRestResult(*Known(game.tables.itemData_));
    // A person who walks about in the shop. The next case makes its card from the kind of guest
    // alone, so nobody has to arrive for it.
    case SubForm::TYPE_GUEST_INFO_FROM_GAMEFORM: return MakeGuestCard(SomeGuest());
    case SubForm::TYPE_GUEST_INFO_FROM_ALL: return MakeGuestCard(KnownGuest());
    case SubForm::TYPE_GUEST_INVITE_START: return MakeInvitedGuest(KnownGuest());
    // SomeGuest starts from KnownGuest as well, so the person and the kind belong together.
    case SubForm::TYPE_GUEST_INVITE_END: return MakeInvitationResult(SomeGuest(), KnownGuest(), false);
    case SubForm::TYPE_EVENT_NEWCUSTOMER_LIST: return MakeNewGuestList({KnownGuest()});
    case SubForm::TYPE_COMPANYTRIP_RECRUIT: return MakeTripCall(SomePark());
    case SubForm::TYPE_COMPANYTRIP_RECRUITANIME: return MakeTripGathering(SomePark());
    case SubForm::TYPE_COMPANYTRIP_RECRUITLIST: return MakeParticipants(SomePark());
    case SubForm::TYPE_COMPANYTRIP_RECRUITLIST_TOP: return MakeTripDeparture(SomePark());
    case SubForm::TYPE_COMPANYTRIP_NEW_GETTRESURE: return MakeTreasureOpening(SomePark());
    // The first and the last entry are equal, with money in between, so the list gets a repeated
    // item that does not stand side by side.
    case SubForm::TYPE_EVENT_COMPANYTRIP_TRESURELIST:
        return MakeTreasureList(*SomePark(), {{Treasure::ITEM, 1, 1}, {Treasure::MONEY, 600, 0}, {Treasure::ITEM, 1, 1}});
    case SubForm::TYPE_MAYOR_INAUGURATION: return MakeNewMayor(clerk);
    case SubForm::TYPE_MAYOR_APPROVALRATING100: return MakeFullApproval(clerk);
    case SubForm::TYPE_EVENT_DISCOVER_STOREFORM: return MakeNewShopForm(shop->GetStoreFormData());
    case SubForm::TYPE_EVENT_FESTIVAL_HOLD: return MakeFestivalNotice(SomeFestival());
    case SubForm::TYPE_EVENT_FESTIVAL_ANNOUNCE: return MakeFestivalVenue(SomeFestival(), false);
    case SubForm::TYPE_EVENT_ITEMUSE_PHYSICALRECOVER: return MakeStaffRest(*Known(game.tables.itemData_));
    case SubForm::TYPE_EVENT_GET_TOWNTENANT: return MakeFacilityNotice(*Known(game.tables.townTenantData_), 1);
    case SubForm::TYPE_EVENT_GET_CONTESTPRIZE: return MakeContestPrize(game.tables.contestData_[0], {Gift::ITEM});
    // The gift names the employee by number and not by reference, so it must be one whom the game
    // can find again. The clerk comes from the staff list.
    case SubForm::TYPE_EVENT_GET_OBJECT: return MakeGiftNotice({Gift::STAFF, clerk->uid_});
    case SubForm::TYPE_EVENT_MANAGE_SURVIVAL: return MakeShopCrisis(shop);
    // The next three cases differ only in the last argument, which tells how the rival manager's
    // visit goes.
    case SubForm::TYPE_EVENT_RIVALMANAGER_APPEAR: return MakeRivalManager(clerk, RivalManagerComes::FOR_WORK);
    case SubForm::TYPE_EVENT_RIVALMANAGER_APPEARFAIL: return MakeRivalManager(clerk, RivalManagerComes::IN_VAIN);
    case SubForm::TYPE_EVENT_RIVALMANAGER_APPEAR2: return MakeRivalManager(clerk, RivalManagerComes::AGAIN);
    case SubForm::TYPE_EVENT_REPUTATION100: return MakeRankUp(FAME);
    case SubForm::TYPE_EVENT_REPUTATION100_PRIZE: return MakeRankUpPresent(clerk);
    case SubForm::TYPE_EVENT_APPROVALRATINGUP: return MakeApprovalRises(*Known(game.tables.policyData_), POINTS);
    case SubForm::TYPE_EVENT_GUEST_THANKS: return MakeGuestThanks(KnownGuest(), HEARTS);
    case SubForm::TYPE_EVENT_BUDGE_PRESENT: return MakeBadgePresent(clerk);
    case SubForm::TYPE_EVENT_ROULETTE_BONUS: return MakeLuckyEvent(game.tables.rouletteData_[0]);
    case SubForm::TYPE_TOWNREPORT_QUOTA: return MakeQuotaNotice(*shop, false);
    case SubForm::TYPE_TOWNREPORT_NEWOPEN: return MakeNewShopNotice(*shop);
    // Takes the number of the shop, where the two notices above take the shop itself.
    case SubForm::TYPE_TOWNREPORT_RIVALBATTLE: return MakeShareBattle(shop->figures_.number);
    case SubForm::TYPE_STORE_GUIDELINE_INFO: return MakeGuideGoal(game.tables.trophyData_[0]);
    case SubForm::TYPE_STORE_GUIDELINE_INFO_ACHIEVE: return MakeMetGoal(game.tables.trophyData_[0], 0);
    case SubForm::TYPE_CONTEST_SELECT: return MakeContestList(ContestData::JOINTYPE_CLERK);
    case SubForm::TYPE_CONTEST_SELECT_CLERK: return MakeContestClerk(ContestFor(ContestData::JOINTYPE_CLERK));
    case SubForm::TYPE_CONTEST_SELECT_SHOP: return MakeContestShop(ContestFor(ContestData::JOINTYPE_GOODS));
    // The goods depend on the kind of shop, so the shop form goes along with the contest.
    case SubForm::TYPE_CONTEST_SELECT_GOODS:
        return MakeContestGoods(ContestFor(ContestData::JOINTYPE_GOODS), shop->GetStoreFormData());
    case SubForm::TYPE_CONTEST_MAIN: return MakeContestShow(ContestFor(ContestData::JOINTYPE_CLERK), clerk);
    case SubForm::TYPE_FADEOUT: return SubForm::MakeFade(SubForm::FADE_SPIRAL);
    case SubForm::TYPE_FADEOUT_TOWN: return MakeTownFadeOut(FRAMES);
    case SubForm::TYPE_FADEIN_TOWN: return MakeTownFadeIn(FRAMES);
    case SubForm::TYPE_CHANGE_MAINFORM: return MakeChangeToFloor();
    case SubForm::TYPE_CHANGE_TOWNFORM: return MakeChangeToTown();
    case SubForm::TYPE_TOWNTENANT_INFO: return MakeTownTileCard(place);
    case SubForm::TYPE_TOWNTENANT_INFO_EXPLAIN_8P: return MakeTownPointCard(0);
    case SubForm::TYPE_STORE_MENU: return MakeShopMenu(inside);
    case SubForm::TYPE_STORE_OPENINGHOUR: return MakeOpeningHours(inside);
    case SubForm::TYPE_STORE_SELLINFO: return MakeDishMenu(inside);
    case SubForm::TYPE_STORE_CLOSURE: return MakeHandOver(inside);
    case SubForm::TYPE_STORE_CLOSURE_CLERK: return MakeNewOwner(inside);
    case SubForm::TYPE_STORE_LEAVEINFO: return MakeDelegatedShop(0);
    case SubForm::TYPE_MAPCREATE_SHOP: return MakeShopFormChoice(place);
    case SubForm::TYPE_MAYOR_PETITION_INFO: return MakePetitionCard(*Known(game.tables.policyData_));
    // A freshly made election, not the one of the town, so the poll does not depend on how far the
    // game has come.
    case SubForm::TYPE_MAYOR_ELECTION_INFO: return MakePoll(Election());
    // Null is no failure here; it tells MakeAnyWindow to make the window from its type alone.
    default: return nullptr;
    }
}

} // namespace

// What MakeTold looks up must be there even for a type that ends at SubForm::Make, as it is always
// asked first.
Ref<SubForm> MakeAnyWindow(int type) {
    const Ref<SubForm> told = MakeTold(type);
    return told ? told : SubForm::Make(type);
}

// Three places hold which view is on: the camera's flag, the current form and the state of that
// form. All are set here, so that the camera does not stay in the town while the shop form is in
// front.
void GoToShopFloor() {
    UserData::GetInstance().camera.isTownField_ = false;
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmGame_);
    Screens::GetInstance().frmGame_->ChangeState(GameForm::STATE_MAIN);
}

} // namespace lumistra::test
