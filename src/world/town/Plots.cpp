/*
 * Decides where in town something may be built, and opens and closes shops there. The questions
 * about plots, managers and room change nothing, while OfferPlots and OfferParks refill the one
 * shared vacantList_. A shop of the player comes about in two steps: BuildMyStore makes the map,
 * takes the money and ties map, store and tile together, then OpenMyStore stocks it and tells the
 * player. Withdraw starts the way out, and FinishWithdrawal clears the flags in player.battle and
 * raises the event that follows.
 */
#include "world/town/Plots.h"

#include "EventIds.h"
#include "engine/DebugLog.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/company/ItemTrade.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <utility>

namespace lumistra {

// A tile without a tenant is free unless a railway, a store or a delegated shop is on it. A tile
// with a tenant counts only if that tenant may be built over and does not belong to the attraction
// category.
bool Plots::IsNewOpenStoreMapchip(Ptr<const MapchipTown> chip) {
    if (!chip || chip->store_) return false;
    const bool isRailway = chip->GetMapchipTownData().Check(MapchipTownData::FLAG_LINE);
    if (isRailway || FindDelegatedShop(chip->address_)) return false;
    const TownTenantData* const tenant = chip->GetTenant();
    if (!tenant) return true;
    const bool wasInvited = tenant->GetCategory().id_ == TownTenantDataCategory::ID_ATTRACTION;
    return !wasInvited && tenant->Check(TownTenantData::FLAG_BUILD_ATTRACTION);
}

bool Plots::HasRoomForStore() {
    return AppData::GetInstance().world.maps_.size() < GameConstants::MAP_MAX;
}

bool Plots::IsNumManagerOpenStore() {
    // This also keeps the comparison below from shutting out a player who has neither shops nor
    // managers.
    if (AppData::GetInstance().world.maps_.empty()) return true; // or nobody could ever be hired again
    const UserData& player = UserData::GetInstance();
    const auto worksHere = [&player](const Ref<GuestData>& clerk) {
        const int belongs = player.staff.GetBelongId(*clerk);
        // Managers who serve as mayor or have gone with a shop that left cannot run a new one.
        return clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER && belongs != Staff::BELONG_MAYOR &&
               belongs != Staff::BELONG_LEAVESTORE;
    };
    const auto managers = std::ranges::count_if(player.staff.clerkDataList_.Elements(), worksHere);
    // One manager has to be left over: with two shops it takes three managers, and two are not
    // enough.
    return managers > static_cast<std::ptrdiff_t>(AppData::GetInstance().world.maps_.size());
}

namespace {

void OfferAll(int type) {
    UserData& player = UserData::GetInstance();
    // The list is shared by plots and parks, so it is emptied first. Anything extra must be added
    // after this call, as OfferPlots does.
    player.town.vacantList_.clear();
    for (const Ref<Store>& store : player.town.storeList_)
        if (store->type_ == type) player.town.vacantList_.push_back(&store->GetMapchipTown());
}

// Whether one tile of the building may stand there. offset: from its first tile.
bool MayBuild(const Tile& address, const TownTenantData& tenant, const Tile& offset) {
    const MapchipTown* const chip = MapTown::GetMapchip(address);
    // An address outside the map has no tile and is refused here, as is a tile that is awaited or
    // taken by a festival.
    if (!chip || chip->IsAwaited() || chip->isFestival_) return false;
    const Exploration& exploration = UserData::GetInstance().exploration;
    // The park that the current trip has as its goal must stay until the trip is over.
    if (exploration.IsUnderWay() && Tile{exploration.trip_.parkX, exploration.trip_.parkY} == address) return false;
    // A store that is no shop, such as a vacant plot, does not stand in the way.
    if (chip->store_ && chip->store_->IsShop()) return false;
    const TownTenantData* const old = chip->GetTenant();
    if (old && !old->Check(TownTenantData::FLAG_BUILD_ATTRACTION)) return false;
    const bool isRailway = chip->GetMapchipTownData().Check(MapchipTownData::FLAG_LINE);
    if (!tenant.GetMapchipTownData().Check(MapchipTownData::FLAG_STATION_OBJECT)) return !isRailway;
    // A station has two by two tiles. Its upper right side stands on a railway along x, its upper left side on one along y.
    const bool mustBeRailway = UserData::GetInstance().train.IsTrainHorizontal() ? offset.y == 1 : offset.x == 0;
    return isRailway || !mustBeRailway;
}

// None when it could not be made.
Ref<Map> CreateShopMap(StoreFormData& storeForm, int size) {
    auto& maps = AppData::GetInstance().world.maps_;
    const std::size_t index = maps.size();
    // CreateMap is given an index, so the place in the list has to exist before the call.
    maps.emplace_back();
    try {
        Map::CreateMap(static_cast<int>(index), storeForm, size);
        return maps[index];
    } catch (const std::exception&) {
        // The empty place is taken away again. Otherwise it would count as a shop wherever maps_
        // is counted.
        maps.resize(index);
        Log::Error("opening a shop", std::current_exception());
        engine::Failures::Report("opening a shop");
        return nullptr;
    }
}

} // namespace

void Plots::OfferPlots(MapchipTown& chosen) {
    OfferAll(Store::TYPE_VACANT);
    // Added last, because OfferAll empties the list. A tile that has a store is turned down, so a
    // vacant plot is not offered twice.
    if (IsNewOpenStoreMapchip(&chosen)) UserData::GetInstance().town.vacantList_.push_back(&chosen);
}
void Plots::OfferParks() {
    OfferAll(Store::TYPE_PARK);
}

// --- May it be built?

bool Plots::ChBuild_townTenant(Ptr<const TownTenantData> tenant, const Tile& address) {
    if (!tenant) return false;
    const auto parts = MapchipTownData::DRAWTYPE_ADDRESS[tenant->GetMapchipTownData().drawType_];
    // The draw type gives the tiles that the building covers, as offsets from its first one. A
    // single unsuitable tile is enough to refuse the whole building.
    return std::ranges::all_of(
        parts, [&](const MapchipTownData::Part& part) { return MayBuild(address + part.offset, *tenant, part.offset); });
}

// --- A shop of the player

Ref<Map> Plots::BuildMyStore(MapchipTown& chip, StoreFormData& storeForm, bool isFirst) {
    // Gives none when the map could not be made, and the caller has to check for that before
    // OpenMyStore. Whether there is room for another shop is not asked here, so HasRoomForStore
    // comes first.
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    const int size = StoreFormData::GetMapFileIndex(chip);
    const std::int64_t cost = storeForm.GetCostAt(chip, isFirst);
    const std::int64_t quota = chip.GetLandPriceQuotaValue(); // before the building changes what the land is worth
    const bool isChosen = isFirst && NewGameChoice::IsForDevelopers();
    // The map comes before the payment and before any change to the town, so a failure costs the
    // player nothing. The map number chosen for a new game replaces the size only here, while the
    // building in town still follows the plot.
    const Ref<Map> map = CreateShopMap(storeForm, isChosen ? game.save.newGame_.newGame_mapNo_ : size);
    if (!map) return nullptr;
    game.save.SubMoney(cost, Purse::RECORD_ID_ELSE);
    player.town.save_quota = quota;
    // Holds on to the store of the plot, if there is one, while the tile is rebuilt, and hands it
    // on to the new building.
    const Ref<Store> plot = chip.store_.Lock();
    TownTenantData::Build(chip.address_, game.tables.townTenantData_[storeForm.mapTownTenant_[size]],
                          {.storeType = Store::TYPE_STORE_MY, .store = plot});
    Store& store = *chip.store_;
    map->SetStore(ThisRef(&store), storeForm);
    chip.map_ = map;
    // The stores are numbered before the new shop's number is noted in the line below.
    player.Update_storeNo();
    player.company.figures_.newStoreNo = store.figures_.number;
    player.company.figures_.newMapIndex = map->mapIndex_;
    storeForm.ChangeState(StoreFormData::STATE_FINDED);
    store.Update_townPoint(&*map);
    store.Update_popularGeneration();
    const std::size_t shops = game.world.maps_.size() + player.staff.storeLeaveList_.size(); // others run some of them
    TrophyData::Report(TrophyData::TERMMODE_NEWOPEN_NUMBER, static_cast<std::int64_t>(shops));
    return map;
}

void Plots::OpenMyStore(const Ref<Map>& map, bool isFirst) {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    player.SetInitMapObjCommon(*map);
    // The goods come for each new shop. After that the ways part: a later shop gets its quota
    // explained and a congratulation, the first one gets its clerks, its quota and the script of
    // the town.
    ItemTrade::ReceiveShopGoods();
    if (!isFirst) {
        map->store_->ExplainQuota();
        game.events.ExecEvent(EventIds::EVENT_CONGRATS_NEWOPEN);
        return;
    }
    player.staff.SetInitClerk(map);
    map->store_->SetQuota(true);
    game.events.ExecuteScript(player.mayor.GetTownMapData().execsScript2_);
}

// --- A shop leaves, or a park has no more treasures

void Plots::Withdraw(MapchipTown& place) {
    UserData& player = UserData::GetInstance();
    // The win over a rival is counted while the tile still tells whose store it was, before the
    // withdrawal starts.
    if (place.store_ && place.store_->type_ == Store::TYPE_STORE_RIVAL) {
        TrophyData::Report(TrophyData::TERMMODE_RIVAL_WINNUM, 1);
        player.reputation.AddFame(TrophyData::REPUTATION_ADD_RIVAL);
    }
    if (place.store_)
        player.battle.StoreWithdrawal(place.store_.Lock(), true);
    else
        place.SetMapchipDataId(MapchipTownData::mapchipTownData_plain->id_);
}

void Plots::FinishWithdrawal() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    player.battle.isWithdrawalProc_ = false;
    // The flag is read and cleared in one step, so the rival's manager appears once for each
    // withdrawal. When he does, the event for having no shops left is not raised in the same call.
    if (std::exchange(player.battle.isWithdrawalProcRival_, false))
        game.events.ExecEvent(EventIds::EVENT_RIVALMANAGER_APPEAR);
    else if (game.world.maps_.empty())
        game.events.ExecEvent(EventIds::EVENT_STORE_NO_LONGER);
}

} // namespace lumistra
