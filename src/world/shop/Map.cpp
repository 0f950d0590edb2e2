// A shop as a whole: its objects and where they are found, its look, its end, its staff, and how much of all it can hold.

#include "world/shop/Map.h"

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/Uids.h"
#include "world/UserData.h"
#include "world/person/Commands.h"
#include "world/shop/Group.h"
#include "world/shop/Item.h"
#include "world/shop/Shelf.h"
#include "world/shop/ShopMapFile.h"
#include "world/tables/GuestData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace lumistra {

namespace {

// How much each value of the place counts for what a shop may hold.
constexpr TownPointWeights W_LANDP_STOREBUILDCOST = {0, 0.1f, 0.1f, 0.8f, 0, 0, 0, 0};
// The weights of each row add up to 1.
constexpr TownPointWeights W_LANDP_STORECLERKCOST = {0, 0.8f, 0, 0, 0.1f, 0.1f, 0, 0};

// Points up to 1000 give most of the limit.
int LimitOfPlace(const MapchipTown& tile, const TownPointWeights& weights, int atThousand, int most) {
    // Both ranges meet at 1000 points with the same limit, so it does not jump there. Above, the
    // limit grows far more slowly for each point.
    const int points = MeanTownPoint(tile.GetTownPoint(), weights);
    return points < 1000 ? RuleMath::RateConvert(points, 0, 1000, 0, atThousand)
                         : RuleMath::RateConvert(points, 1000, 9999, atThousand, most);
}

// Resets the invitation only if an invited guest is in this very shop; an invited guest in another
// shop keeps it going.
void EndInvitation(const Map& map) {
    int& state = UserData::GetInstance().arrivals.invitation_.state;
    const auto isInvited = [](const Ref<Human>& human) { return human->IsGuest() && human->IsInviteGuestData(); };
    if (state == Arrivals::INVITESTATE_INSHOP && std::ranges::any_of(map.humans_.Elements(), isInvited))
        state = Arrivals::INVITESTATE_NONE;
}

// Before a shop closes for good sales come to their end, everybody pays and goes, and what lies on the floor is the player's.
void ClearOut(const Map& map) {
    for (const Ref<Human>& human : map.humans_)
        if (human->IsClerk()) commands::FinishForOthers(*human);
    for (const Ref<Human>& human : map.humans_)
        if (human->IsGuest() && human->IsLeader()) human->GoHome();
    // A thing that is being picked up is passed over.
    for (const Ref<Item>& item : map.itemList_)
        if (item->state_ != Item::STATE_GET) UserData::GetInstance().report.Receive(*item, map);
}

// The shops behind a closed one move up, and so does what remembers a shop by its place.
void CloseGap(int closed) {
    // Runs after the closed shop has left the list. If shop 1 of 0 to 3 closes, 0 stays, 2 becomes
    // 1 and 3 becomes 2, and what pointed at 1 becomes -1. The later moveUp leaves -1 alone, as it
    // is not above the closed place.
    constexpr int NO_SHOP = -1;
    UserData& player = UserData::GetInstance();
    const auto moveUp = [closed](int& place) {
        if (place > closed) --place;
    };
    const auto follow = [&](int& place) {
        if (place == closed) place = NO_SHOP;
        moveUp(place);
    };
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) moveUp(map->mapIndex_);
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_)
        follow(clerk->teamWork_.mapIndex), follow(clerk->shopWorkMapIndex_);
    for (auto& treasure : player.report.mainGetItemList_) follow(treasure.mapId);
    for (auto& page : player.report.mrGetItemList_)
        for (auto& treasure : page) follow(treasure.mapId);
    int& record = player.report.monthReport_.topRecordShop;
    if (record == closed) record = GameConstants::MAP_MAX; // no shop shows it any more, and its coin comes all the same
    moveUp(record);
    // A camera on the closed shop keeps its number and so shows the shop that moved up. DeleteMap
    // handles the case that there is none.
    moveUp(player.camera.nowMapIndex_);
}

} // namespace

Map::Map(int mapIndex, int mapDataIndex) : mapIndex_(mapIndex), mapDataIndex_(mapDataIndex) {}
Map::~Map() = default;

void Map::Init() {
    constexpr int FIRST_GUEST_AFTER = 50; // steps
    appear_rate = FIRST_GUEST_AFTER;
    appear_interval_ = Arrivals::APPEAR_INTERVAL[0];
    appear_limitGuest_ = Arrivals::APPEAR_LIMITGUEST[0];
    // The first row of each list is the look until SetStore or ChangeLayout brings another one, so
    // the lists have to be filled before this runs.
    layout_ = {MapchipData::mapchipData_roofList[0]->id_, MapchipData::mapchipData_groundInStoreList[0]->id_,
               MapchipData::mapchipData_wallList[0]->id_, MapchipData::mapchipData_wallInList[0]->id_};
}

MapchipData* Map::GetMapchipData(Tile tile) const {
    const Mapchip* mapchip = mapchip_.Find(tile);
    return mapchip ? mapchip->GetMapchipData() : nullptr;
}

// -1 where there is no mapchip, as beyond the edge.
int Map::GroundAt(Tile tile) const {
    const MapchipData* chip = GetMapchipData(tile);
    return chip ? chip->setPlace_ : -1;
}

// Taken from the camera's shared view, so it does not depend on which shop is asked.
int Map::BackSaveScale() const {
    return Camera::floorView_.scale_;
}

// --- Objects

void Map::AddShelf(Ref<Shelf> shelf) {
    shelfList_.AddElement(std::move(shelf));
    // An empty table marks the index as out of date, and the next ShelvesAt builds it anew.
    // Several changes in a row thus cost one rebuild.
    shelfIndex_.first.clear();
}

void Map::RemoveShelf(const Shelf& shelf) {
    for (int i = 0; i < shelfList_.Size(); ++i) {
        if (shelfList_.ElementAt(i).Get() != &shelf) continue;
        // Has to come before the removal: the list may hold the last reference, and the parameter
        // refers to that same object. The object is found by identity, and one that is not in the
        // list changes nothing.
        AppData::GetInstance().world.KeepDeparted(shelfList_.ElementAt(i));
        shelfList_.RemoveElementAt(i);
        shelfIndex_.first.clear();
        return;
    }
}

Ref<Shelf> Map::GetShlefFormUid(int uid) const {
    return FindByUid(shelfList_, uid);
}

// The objects of a half-tile lie side by side in one array, from its own offset to that of the
// next half-tile. The span points into the index, so do not keep it while objects are added or
// removed: the next rebuild overwrites what it shows.
std::span<Shelf* const> Map::ShelvesAt(HalfTile place) const {
    if (!IsInMap2(place)) return {};
    if (shelfIndex_.first.empty()) UpdateShelfIndex();
    const int* first = &shelfIndex_.first[place.y * MAPCHIP_WNUM2 + place.x];
    return {shelfIndex_.shelves.data() + first[0], static_cast<std::size_t>(first[1] - first[0])};
}

void Map::UpdateShelfIndex() const {
    std::vector<std::pair<int, Shelf*>> covered;
    // Objects that hang on a wall are collected in a second round. The stable sort keeps this
    // order within each half-tile, so whatever stands there comes before what hangs there, and
    // Blocks relies on that.
    for (const bool hangs : {false, true})
        for (const Ref<Shelf>& shelf : shelfList_)
            if ((shelf->GetShelfData().setType_ == ShelfData::SETTYPE_WALLHANGING) == hangs)
                for (const HalfTile& cell : shelf->GetBelongAddress2())
                    if (IsInMap2(cell)) covered.emplace_back(cell.y * MAPCHIP_WNUM2 + cell.x, shelf.Get());
    std::ranges::stable_sort(covered, {}, &std::pair<int, Shelf*>::first);

    // The counts of the half-tiles, each one place further on, add up to where the objects of each begin.
    shelfIndex_.shelves.clear();
    // One entry more than there are half-tiles, so that the last one has an end too. It also makes
    // the table non-empty in a shop without objects, which keeps ShelvesAt from rebuilding at each
    // call.
    shelfIndex_.first.assign(static_cast<std::size_t>(MAPCHIP_WNUM2 * MAPCHIP_HNUM2 + 1), 0);
    for (const auto& [cell, shelf] : covered) {
        ++shelfIndex_.first[cell + 1];
        shelfIndex_.shelves.push_back(shelf);
    }
    // Three half-tiles with 2, 0 and 1 objects are counted as 0, 2, 0, 1 and add up to 0, 2, 2, 3.
    // The first has the objects 0 and 1, the second none, the third object 2.
    std::partial_sum(shelfIndex_.first.begin(), shelfIndex_.first.end(), shelfIndex_.first.begin());
}

bool Map::Blocks(HalfTile place) const {
    const std::span<Shelf* const> shelves = ShelvesAt(place);
    // Looking at the first object is enough, because hanging ones are sorted behind the others.
    return !shelves.empty() && shelves[0]->GetShelfData().setType_ == ShelfData::SETTYPE_SHELF;
}

// --- Plot

void Map::SetStore(const Ref<Store>& store, StoreFormData& storeFormData) {
    // Comes first, since ChangeLayout below uses the store without a check. The map holds it only
    // weakly, so somebody else has to own it.
    store_ = store;
    store->figures_.form = storeFormData.id_;
    // A stall has other costs at its till, and only the plot tells what the shop is.
    Routes::Update_miniNodeInfo(*this);
    Update_menu();

    LayoutData& layout = AppData::GetInstance().tables.layoutData_[storeFormData.xlsInit_layoutData_];
    Layout first{};
    for (int i = 0; i < LAYOUT_MAX; ++i) first[i] = layout.mapchipDataList_[i];
    // The look that comes with the form counts as found from now on.
    layout.ChangeState(LayoutData::STATE_FINDED);
    ChangeLayout(first);
}

// Needs a store. The walls and the door are set from the new look before the points of the town
// are worked out.
void Map::ChangeLayout(const Layout& layout) {
    layout_ = layout;
    Set_wallInfo(false);
    SetDoorInData(AppData::GetInstance().tables.mapchipData_[layout_[LAYOUT_WALLIN]]);
    store_->Update_townPoint(this);
}

// Takes its own reference, so the map outlives its removal from the list. The order matters:
// guests, staff and things are settled while the shop still has its place and its store, and the
// other shops move up only afterwards.
void Map::DeleteMap(Ref<Map> map) {
    if (!map) return;
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    EndInvitation(*map);
    ClearOut(*map);

    // Locked here because the town's list may hold the last other reference, and the store is
    // needed again further down.
    const Ref<Store> store = map->store_.Lock();
    if (store) {
        player.town.storeList_.RemoveElementFast(store);
        game.world.KeepDeparted(store);
    }
    for (const Ref<Shelf>& shelf : map->shelfList_) shelf->GiveBack();

    // Has to come before CloseGap. Once the next shop has moved up, it would have the same index
    // and be erased as well.
    std::erase_if(game.world.maps_, [&](const Ref<Map>& other) { return other->mapIndex_ == map->mapIndex_; });
    CloseGap(map->mapIndex_);
    if (store) store->GetMapchipTown().map_ = nullptr;
    map->Dispose();
    game.world.KeepDeparted(map);
    player.camera.nowMapIndex_ =
        std::clamp(player.camera.nowMapIndex_, 0, std::max(static_cast<int>(game.world.maps_.size()) - 1, 0));
    player.Update_storeNo();
}

// Whoever still shows the closed shop sees it as it was; only its staff are free.
void Map::Dispose() {
    for (Weak<GuestData>& clerk : clerkDatas_) {
        if (!clerk) continue;
        clerk->map_ = nullptr;
        clerk->clerkRoom_ = nullptr;
        // Comes after map and room are cleared, so that the values are worked out without this
        // shop.
        clerk->Update_param();
        clerk = nullptr;
    }
}

// --- Staff

bool Map::SetClerkData(const Ref<GuestData>& clerkData) {
    // Takes the first empty place, and a place whose clerk no longer exists counts as empty. False
    // when all are taken, and then nothing has changed.
    const auto slot = std::ranges::find_if(clerkDatas_, [](const Weak<GuestData>& clerk) { return !clerk; });
    if (slot == clerkDatas_.end()) return false;
    *slot = clerkData;
    return true;
}

// Built anew from everybody in the shop, so it has to run again after staff come or go.
void Map::RefreshClerkList() {
    clerkList_.RemoveAllElementsKeep();
    for (const Ref<Human>& human : humans_)
        if (human->IsClerk()) clerkList_.AddElement(human);
}

// The first manager in the order of the places, or null if the shop has none.
GuestData* Map::GetClerkManagerData() const {
    for (const Weak<GuestData>& clerk : clerkDatas_)
        if (clerk && clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER) return clerk.Get();
    return nullptr;
}

int Map::GetStoreBuildCost() const {
    int cost = 0;
    for (const Ref<Shelf>& shelf : shelfList_) cost += shelf->GetShelfData().buildCostPt_;
    return cost;
}

// Needs a store. At 1000 points and size 2 it is 70 + 15 * 2 = 100 on top of the minimum, and the
// total is cut at STOREBUILD_COST_MAX2.
int Map::GetStoreBuildCostMax() const {
    constexpr int AT_THOUSAND = 70, FOR_EACH_SIZE = 15;
    const MapchipTown& tile = store_->GetMapchipTown();
    const int size = StoreFormData::GetMapFileIndex(tile);
    const int points = LimitOfPlace(tile, W_LANDP_STOREBUILDCOST, AT_THOUSAND, STOREBUILD_COST_MAX1);
    return std::min(points + FOR_EACH_SIZE * size + STOREBUILD_COST_MIN, STOREBUILD_COST_MAX2);
}

int Map::GetStoreClerkCostMax() const {
    constexpr int AT_THOUSAND = 105, FOR_EACH_SIZE = 40, LESS_FOR_FIRST = 10;
    const MapchipTown& tile = store_->GetMapchipTown();
    const int size = StoreFormData::GetMapFileIndex(tile);
    const int points = LimitOfPlace(tile, W_LANDP_STORECLERKCOST, AT_THOUSAND, STORECLERK_COST_MAX1);
    // Size 0 would give -10, which the inner max turns into 0. Size 1 adds 30 and size 2 adds 70.
    return std::min(points + std::max(FOR_EACH_SIZE * size - LESS_FOR_FIRST, 0) + STORECLERK_COST_MIN, STORECLERK_COST_MAX2);
}

} // namespace lumistra
