// How the scripted player runs shops: racks, staff, research, trips, and shops that are handed over.

#include "engine/Keys.h"
#include "game/build/BuildWindows.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "tests/game/GameRun.h"
#include "tests/game/ScriptedPlayer.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra::test {

namespace keys = engine::keys;

namespace {

// Names for bare bool arguments; a call writes !SHOWS or !IS_MOVE for the opposite.
constexpr bool REFRESH = true, TAKES_TIME = true, SHOWS = true, IS_MOVE = true;

// An object without a map chip is no register. Remove uses this to leave registers standing.
bool IsRegister(const Shelf& shelf) {
    const Ptr<MapchipData> chip = shelf.GetShelfData().GetMapchipData();
    return chip && chip->spShelfInfo_ == MapchipData::SPSHELFINFO_REGI;
}

} // namespace

// The month number alone decides what is due, so several things can fall together: month 29 brings
// a move, a removal, a hiring, a trip and, with more than one shop, a handover.
void ScriptedPlayer::Manage() {
    const int month = GameClock::GetNowMonthNum();
    // Without shops there is nothing to pick from, and Random(0) would divide by zero.
    if (app.world.maps_.empty()) return;
    // A reference of its own, not one into the list, keeps the map valid if the shop is lost while
    // frames pass in BuildRack.
    const Ref<Map> map = app.world.maps_[Random(static_cast<int>(app.world.maps_.size()))];
    if (map->shelfList_.Size() < 30) BuildRack(*map);
    // Asked again because BuildRack lets frames pass, and the shop may be gone by now.
    if (!IsOpen(*map)) return;
    if (month % 2 == 1) Move(*map);
    if (month % 5 == 4) Remove(*map);
    if (month % 3 == 2) Hire();
    if (month % 7 == 6) Dismiss();
    if (month % 4 == 3) Research();
    if (month % 6 == 5) GoOnTrip();
    const bool isRich = app.save.Long(GameSave::SAVEL_MONEY) > 100000;
    if (month % 12 == 8 && isRich && app.world.maps_.size() < GameConstants::MAP_MAX) OpenShop();
    // The check for more than one shop means that a handover leaves at least one.
    if (month % 30 == 29 && app.world.maps_.size() > 1) DelegateShop();
}

// --- Objects

// Again where news have led to another view on the way.
bool ScriptedPlayer::GoToShop(const Map& map) {
    // Each attempt first waits for a view at rest, then asks for the shop and gives the change up
    // to 200 frames.
    constexpr int ATTEMPTS = 3, PATIENCE = 200;
    const auto isThere = [&] { return IsAtRest() && !udat.camera.isTownField_ && udat.camera.nowMapIndex_ == map.mapIndex_; };
    for (int attempt = 0; attempt < ATTEMPTS && Until(IsAtRest) && IsOpen(map); ++attempt) {
        if (isThere()) return true;
        udat.camera.ChangeMap(udat.camera.isTownField_, map.mapIndex_);
        Until(isThere, PATIENCE);
    }
    // The third attempt ends without another look inside the loop, so its result is checked here,
    // together with whether the shop still exists.
    return isThere() && IsOpen(map);
}

// By the keys of a player: chosen in the build window, and placed.
void ScriptedPlayer::Build(Map& map, const ShelfData& type, int contents) {
    if (!GoToShop(map)) return;
    Screens::Push(MakeBuildWindow(type.id_));
    // Set only after GoToShop, whose frames may answer unrelated windows, and cleared before the
    // closing wait, so that it covers just the way through the build window.
    isBuilding_ = true, contents_ = contents;
    const auto hasItInHand = [&] {
        return GameRun::TopForm() == "GameForm" && Screens::GetInstance().frmGame_->GetState() == GameForm::STATE_BUILD;
    };
    if (Until(hasItInHand, 200) && IsOpen(map)) PlaceInHand(map);
    isBuilding_ = false;
    // The condition acts as well as tests: while an object is still in hand, whether none fitted
    // or another one followed, it presses back until the view is at rest.
    Until([&] {
        if (hasItInHand()) Press(keys::RightShift); // back
        return IsAtRest();
    });
}

// Tries random half tiles until the game's own check accepts one. After 200 misses nothing is
// placed, and Build backs out with the object still in hand.
void ScriptedPlayer::PlaceInHand(Map& map) {
    LetGo();
    for (int attempt = 0; attempt < 200; ++attempt) {
        // Address and direction are set in static fields before the check, which is not given them
        // as arguments.
        const HalfTile place = Camera::camera_address2 = {Random(map.MAPCHIP_WNUM2), Random(map.MAPCHIP_HNUM2)};
        // Objects with two directions use only 0 and 3, hence 3 * Random(2); the others take any
        // value below FACINGS.
        ShelfData::buildMapchipDirect =
            Placing::GetObjectInHand()->Check(ShelfData::FLAG_2DIRECT) ? 3 * Random(2) : Random(FACINGS);
        if (!Placing::ChBuild_shlef(map, true)) continue;
        // Moves cursor and camera to the centre of the accepted half tile, so that they agree with
        // the address when Return is pressed.
        const ScreenPoint cursor = Camera::ConvertGlobalToScreen(Camera::ConvertAddress2ToGlobal_center(place));
        Camera::camera_cursor_pos = Camera::camera_pos = Vector3D(static_cast<float>(cursor.x), static_cast<float>(cursor.y), 0);
        return Press(keys::Return);
    }
}

void ScriptedPlayer::BuildRack(Map& map) {
    const StoreFormData& form = map.store_->GetStoreFormData();
    // What the shop's limit on build cost still leaves; a type must fit into this as well as into
    // the money.
    const int room = map.GetStoreBuildCostMax() - map.GetStoreBuildCost();
    // Candidates must cost less than a third of the money: a type for 1000 needs more than 3000 in
    // hand. Display shelves also need goods in stock to show.
    std::vector<const ShelfData*> types;
    for (const ShelfData& type : app.tables.shelfData_)
        if (type.state_ == ShelfData::STATE_FINDED && type.IsCanAppear(form) && type.buildCostPt_ <= room &&
            type.buildCost_ * 3 < app.save.Long(GameSave::SAVEL_MONEY) && type.setType_ != ShelfData::SETTYPE_ROAD &&
            (!type.Check(ShelfData::FLAG_SHELF_NUMBER) || type.haveNum_ > 0) &&
            (!type.IsDisplayShelfData() || BestInStock(GoodsFor(form, type))))
            types.push_back(&type);
    if (types.empty()) return;
    const ShelfData& type = *types[Random(static_cast<int>(types.size()))];
    const std::vector<GoodsData*> goods = GoodsFor(form, type);
    // The contents are passed as a row of the goods list: the best goods in third place give 2. An
    // empty list gives 0.
    Build(map, type, static_cast<int>(std::ranges::find(goods, BestInStock(goods)) - goods.begin()));
}

// The first one that can be paid and that a shop has a use for, which gets one.
void ScriptedPlayer::OpenLock(std::int64_t money) {
    for (const ShelfData& type : app.tables.shelfData_) {
        // Unlocking and building must be affordable together: costs of 500 and 300 need at least
        // 800.
        if (type.state_ != ShelfData::STATE_FINDED_KEY || type.unlockCost_ + type.buildCost_ > money) continue;
        const auto isOfUse = [&](const Ref<Map>& map) { return type.IsCanAppear(map->store_->GetStoreFormData()); };
        const auto shop = std::ranges::find_if(app.world.maps_, isOfUse);
        // The temporary reference holds the map while Build lets frames pass. A type that no shop
        // can use is skipped for the next one.
        if (shop != app.world.maps_.end()) return Build(*Ref<Map>(*shop), type);
    }
}

// To any free place, whoever stands in the way.
void ScriptedPlayer::Move(Map& map) {
    // An empty list would mean Random(0), a division by zero.
    if (map.shelfList_.IsEmpty()) return;
    const Ref<Shelf> old = map.shelfList_.ElementAt(Random(map.shelfList_.Size()));
    const ShelfData& type = old->GetShelfData();
    for (int attempt = 0; attempt < 200; ++attempt) {
        const HalfTile place = {Random(map.MAPCHIP_WNUM2), Random(map.MAPCHIP_HNUM2)};
        const int direct = type.Check(ShelfData::FLAG_2DIRECT) ? 3 * Random(2) : Random(FACINGS);
        // Every half tile the object would cover must have ground inside the store of the kind the
        // type needs, be unblocked and lie outside the trigger of each automatic door. A cell
        // without ground counts as taken.
        const bool isFree = std::ranges::all_of(ShelfData::GetFootprint(type, direct, place), [&](const HalfTile& cell) {
            const Ptr<MapchipData> ground = map.GetMapchipData(cell.InTile());
            return ground && ground->type_ == MapchipData::TYPE_IN_STORE && ground->setPlace_ == type.setPlace_ &&
                   !map.Blocks(cell) &&
                   std::ranges::none_of(map.autoDoorList_, [&](const AutoDoor& door) { return door.IsInTrigger(cell); });
        });
        if (!isFree) continue;
        // The new object is built first, because the copy needs both to exist; the old one goes
        // last. If no place is found in 200 attempts, the old one stays untouched.
        const Ref<Shelf> moved = ShelfData::Build(map, place.InTile(), place, type, direct, REFRESH, TAKES_TIME);
        Shelf::Copy_shelfInfo(*old, *moved, map);
        return ShelfData::DestructShelf(old, !SHOWS, map, IS_MOVE);
    }
}

// Goes from the last object to the first and removes each one that is no register with a chance of
// one in three, stopping at the first. With three such objects, none goes in 8 of 27 cases.
void ScriptedPlayer::Remove(Map& map) {
    for (int i = map.shelfList_.Size() - 1; i >= 0; --i) {
        const Ref<Shelf> shelf = map.shelfList_.ElementAt(i);
        if (IsRegister(*shelf) || Random(3) != 0) continue;
        // Returning at once also means that the loop does not go on over a list that has just
        // changed.
        return ShelfData::DestructShelf(shelf, SHOWS, map, !IS_MOVE);
    }
}

// --- Staff

void ScriptedPlayer::Hire() {
    // A manager in one case of three. If that category is full or offers nobody, the other is not
    // tried and no one is hired.
    const int category = Random(3) == 0 ? GuestData::CATEGORY_MANAGER : GuestData::CATEGORY_PARTTIMEJOB;
    const int limit = category == GuestData::CATEGORY_MANAGER ? GuestData::LIMIT_MANAGER : GuestData::LIMIT_PARTTIMEJOB;
    const Ref<GuestData> model = GuestData::GetEmployClerkData(category);
    if (model && GuestData::GetCategoryNum(category) < limit)
        udat.staff.EmployClerk(GuestData::CreateClerkData(*model, GuestData::BY_CHANCE, GuestData::EXPERIENCED));
}

void ScriptedPlayer::Dismiss() {
    const Ref<GuestData> clerk = udat.staff.clerkDataList_.LastElement();
    // The hero, and whoever is on a trip or doing research, stays, since those activities still
    // refer to the clerk.
    if (clerk->Check(GuestData::FLAG_HERO_CHARA) || udat.exploration.IsSearching(*clerk) || udat.research.IsResearching(*clerk))
        return;
    // Shops refer to a clerk through the figure walking about and through their slots. Both are
    // cleared before the clerk leaves the staff list.
    for (const Ref<Map>& map : app.world.maps_) {
        for (const Ref<Human>& human : map->humans_)
            if (human->clerkData_ == clerk) Human::DeleteClerk(*human);
        // The slot is taken by reference, because clearing a copy would leave the shop's list as
        // it was.
        for (Weak<GuestData>& slot : map->clerkDatas_)
            if (slot == clerk.Get()) slot = nullptr;
    }
    udat.staff.clerkDataList_.RemoveElementFast(clerk);
    app.world.KeepDeparted(clerk);
}

void ScriptedPlayer::Research() {
    // Nothing is started while another project is under way.
    if (udat.research.project_.state != Research::RESEARCHPSTATE_NONE) return;
    std::array<Ptr<ItemData>, Research::RESEARCH_ITEMS> items;
    // Each place is drawn on its own, so the same item may fill several.
    for (Ptr<ItemData>& item : items) item = &app.tables.itemData_[Random(app.tables.itemData_.Length())];
    const Ref<GuestData>& clerk = udat.staff.clerkDataList_.ElementAt(Random(udat.staff.clerkDataList_.Size()));
    udat.research.Regist_research(clerk, *app.save.newGame_.newGameStoreFormData_, items, app.tables.goodsData_[0]);
}

void ScriptedPlayer::GoOnTrip() {
    const auto isPark = [](const Ref<Store>& store) { return store->type_ == Store::TYPE_PARK; };
    // Kept in a local variable because the iterator found below points into it.
    const auto stores = udat.town.storeList_.Elements();
    const auto park = std::ranges::find_if(stores, isPark);
    if (park == stores.end() || udat.exploration.trip_.state != Exploration::SEARCHSTATE_NONE) return;
    // Filled before the trip is registered, as that call is given only the destination.
    udat.exploration.searchJoinList_ = {udat.staff.clerkDataList_.LastElement()};
    udat.exploration.Regist_search(**park);
}

void ScriptedPlayer::DelegateShop() {
    // Holds the last shop through the calls below, even if the first of them takes it off the
    // list.
    const Ref<Map> map = app.world.maps_.back();
    for (const Ref<GuestData>& clerk : udat.staff.clerkDataList_) {
        if (clerk->clerkCategory_ != GuestData::CATEGORY_MANAGER || clerk->Check(GuestData::FLAG_HERO_CHARA)) continue;
        // A negative id means the manager belongs to no shop, so the search goes on. If nobody
        // qualifies, no shop is handed over.
        if (udat.staff.GetBelongId(*clerk) < 0) continue;
        udat.staff.Regist_storeLeave(*map, clerk);
        udat.battle.StoreWithdrawal(map->store_.Lock());
        // The view may have pointed at the shop that was given away. Index 0 remains valid because
        // Manage calls this only with more than one shop.
        udat.camera.nowMapIndex_ = 0;
        return;
    }
}

} // namespace lumistra::test
