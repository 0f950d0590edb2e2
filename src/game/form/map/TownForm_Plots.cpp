// What may be built where in town, and how the player's shops come to be there.

#include "EventIds.h"
#include "engine/DebugLog.h"
#include "game/data/GuestData.h"
#include "game/data/MapchipTownData.h"
#include "game/data/ShelfData.h"
#include "game/data/StoreFormData.h"
#include "game/data/TownMapData.h"
#include "game/data/TownTenantData.h"
#include "game/data/TownTenantDataCategory.h"
#include "game/data/TrophyData.h"
#include "game/form/frame/SubForm.h"
#include "game/form/map/TownForm.h"
#include "game/form/view/GameView.h"
#include "game/form/view/TouchEffect.h"
#include "game/main/AppData.h"
#include "game/main/GameConstants.h"
#include "game/main/RuleMath.h"
#include "game/sim/player/DelegatedShops.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/town/MapTown.h"
#include "game/sim/town/MapchipTown.h"
#include "game/sim/town/Store.h"
#include "services/Log.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <vector>

namespace lumistra {

// --- On offer

bool TownForm::IsNewOpenStoreMapchip(Ptr<const MapchipTown> chip) {
    // Any store object on the tile rules it out, a vacant lot from storeList_ included, and so do
    // railway and a shop run by others. A null chip gives false, so callers may pass a lookup that
    // found nothing.
    if (!chip || chip->store_ || chip->GetMapchipTownData().Check(MapchipTownData::FLAG_LINE) ||
        FindDelegatedShop(chip->address_))
        return false;
    // Ground without a tenant is free. A tenant must carry FLAG_BUILD_ATTRACTION and must not
    // belong to the attraction category.
    const TownTenantData* const tenant = chip->GetTenant();
    return !tenant || (tenant->GetCategory().id_ != TownTenantDataCategory::ID_ATTRACTION &&
                       tenant->Check(TownTenantData::FLAG_BUILD_ATTRACTION));
}

// Managers who are mayor or went with a shop that left do not count, but those at work in the
// player's own shops do. That is why the count is compared with the number of shops and not with
// zero: 3 managers and 2 shops allow another one, 3 managers and 3 shops do not.
bool TownForm::IsNumManagerOpenStore() {
    const UserData& player = UserData::GetInstance();
    const auto isFree = [&player](const Ref<GuestData>& clerk) {
        const int belongs = player.GetBelongId(*clerk);
        return clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER && belongs != UserData::BELONG_MAYOR &&
               belongs != UserData::BELONG_LEAVESTORE;
    };
    const auto managers = std::ranges::count_if(player.clerkDataList_.Elements(), isFree);
    return managers > static_cast<std::ptrdiff_t>(AppData::GetInstance().maps_.size());
}

namespace {

// Larger shops stand where large buildings are: of each size the place that costs least.
std::vector<Ptr<MapchipTown>> FindLargerSites() {
    // One slot for each size index, empty until a site is found. Slot 0 stays empty because only
    // sizes above 0 are stored.
    std::array<Ptr<MapchipTown>, StoreFormData::SCALES> sites;
    for (MapchipTown& chip : AppData::GetInstance().mapchipTown_) {
        if (chip.state_ != MapchipTown::STATE_MAIN || !TownForm::IsNewOpenStoreMapchip(&chip)) continue;
        const int size = StoreFormData::GetMapFileIndex(chip);
        // at() throws if the size index does not fit the array, so a new size needs SCALES to grow
        // with it.
        Ptr<MapchipTown>& site = sites.at(static_cast<std::size_t>(size));
        const auto cost = [](const MapchipTown& place) { return place.GetLandPriceQuotaCost_openStore(false); };
        // The comparison is strict, so of equally cheap places the first one met stays. With costs
        // of 500, 300 and 300 the second is kept.
        if (size > 0 && (!site || cost(chip) < cost(*site))) site = &chip;
    }
    std::vector<Ptr<MapchipTown>> found;
    // Drops the sizes without a site; the rest stay in order of size.
    std::ranges::copy_if(sites, std::back_inserter(found), [](const Ptr<MapchipTown>& site) { return bool(site); });
    return found;
}

} // namespace

// Rebuilds the list that the player leafs through. Lots or parks from storeList_ come first; for
// vacant lots the larger sites and the tile passed in may follow. Any id other than
// VACANTLIST_VACANT gives the parks.
void TownForm::Update_vacantList(int vacantListId, Ptr<MapchipTown> chip) {
    UserData& player = UserData::GetInstance();
    const int type = vacantListId == VACANTLIST_VACANT ? Store::TYPE_VACANT : Store::TYPE_PARK;
    player.vacantList_.clear();
    // The new list may be shorter, so an old index or page could point past its end.
    vacantIndex_ = page_ = 0;
    for (const Ref<Store>& store : player.storeList_)
        if (store->type_ == type) player.vacantList_.push_back(MapTown::GetMapchip(store->address_));
    if (vacantListId != VACANTLIST_VACANT) return;
    // While the first shop is being built, the larger sites are held back.
    if (GetState() != STATE_FIRST_BUILD_MYSTORE) std::ranges::copy(FindLargerSites(), std::back_inserter(player.vacantList_));
    // The tile may be null, which the first test rejects. It may also be one of the larger sites
    // just added, hence the search for a duplicate.
    if (IsNewOpenStoreMapchip(chip) && std::ranges::find(player.vacantList_, chip) == player.vacantList_.end())
        player.vacantList_.push_back(chip);
}

// --- What stands there

void TownForm::PushMapchipInfo(MapchipTown& chip) {
    // Chooses between the window of a shop run by others, the menu of an own shop and the general
    // information. At most one window is pushed.
    MapchipTown* shown = &chip;
    if (const TownTenantData* const tenant = chip.GetTenant()) {
        const int category = tenant->GetCategory().id_;
        // Roads and the ID_ELSE category open nothing, unless they may be built over.
        if ((category == TownTenantDataCategory::ID_ELSE || category == TownTenantDataCategory::ID_ROAD) &&
            !tenant->Check(TownTenantData::FLAG_BUILD_ATTRACTION))
            return;
        if (const Staff::StoreLeave* const shop = FindDelegatedShop(chip.address_)) {
            const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_STORE_LEAVEINFO);
            // The pointer found lies inside storeLeaveList_, so the distance from its start is the
            // index the window needs: the third shop gives 2. This holds only as long as
            // FindDelegatedShop returns an element of that very list.
            window->select_ = static_cast<int>(shop - UserData::GetInstance().storeLeaveList_.data());
            AppData::Push(window);
            return;
        }
        if (chip.map_ && chip.store_ && chip.store_->type_ == Store::TYPE_STORE_MY) {
            const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_STORE_MENU);
            window->map_ = ThisRef(&*chip.map_);
            AppData::Push(window);
            return;
        }
        // The first tile of a large building knows everything about it.
        const MapchipTownData& type = chip.GetMapchipTownData();
        // The table tells how far this tile lies from the first one. A tile at (5, 3) with offset
        // (1, 0) leads back to (4, 3).
        const Tile offset =
            MapchipTownData::DRAWTYPE_ADDRESS_DATAINDEX[type.drawType_][static_cast<std::size_t>(type.dataIndex_)];
        // If no tile is found there, the information is about the tile that was touched.
        if (MapchipTown* const first = MapTown::GetMapchip(chip.address_ - offset)) shown = first;
    }
    const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_TOWNTENANT_INFO);
    window->mapchipTown_ = shown;
    window->mapchipTownData_ = &shown->GetMapchipTownData();
    AppData::Push(window);
}

// --- May it be built?

namespace {

// Judges a single tile of the building. The index of the part matters only for stations, where
// some tiles must lie on the railway.
bool MayBuild(const Tile& address, const TownTenantData& tenant, std::size_t part) {
    const MapchipTown* const chip = MapTown::GetMapchip(address);
    if (!chip || chip->IsAwaited() || chip->isFestival_) return false;
    // Compares by the order of the store types: everything from TYPE_STORE_MY upwards blocks the
    // tile, lower types do not. A new type must be placed with this in mind.
    if (chip->store_ && chip->store_->type_ >= Store::TYPE_STORE_MY) return false;
    const TownTenantData* const old = chip->GetTenant();
    if (old && !old->Check(TownTenantData::FLAG_BUILD_ATTRACTION)) return false;
    const bool isRailway = chip->GetMapchipTownData().Check(MapchipTownData::FLAG_LINE);
    // Buildings other than stations must keep off the railway.
    if (!tenant.GetMapchipTownData().Check(MapchipTownData::FLAG_STATION_OBJECT)) return !isRailway;
    // A station stands on the railway with two of its tiles.
    const std::size_t second = UserData::GetInstance().IsTrainHorizontal() ? 1 : 2;
    return isRailway || (part != 0 && part != second);
}

} // namespace

// The address is that of the first tile, and the others follow from the offsets of the draw type.
// One tile that fails is enough to refuse the whole building.
bool TownForm::ChBuild_townTenant(Ptr<const TownTenantData> tenant, const Tile& address) {
    if (!tenant) return false;
    const auto parts = MapchipTownData::DRAWTYPE_ADDRESS[tenant->GetMapchipTownData().drawType_];
    for (std::size_t i = 0; i < parts.size(); ++i)
        if (!MayBuild(address + parts[i].offset, *tenant, i)) return false;
    return true;
}

// Whether the building will come is decided here and kept as the state of its tiles. The player
// learns it only when the matching scene is played.
void TownForm::Attract(TownTenantData& tenant, const Tile& address) {
    const bool succeeds = RuleMath::Random(100) < udat_->GetAttractionSuccessRate(tenant);
    TownTenantData::Build(address, tenant, true,
                          succeeds ? MapchipTown::STATE_ATTRACTION_SUCCESS : MapchipTown::STATE_ATTRACTION_FAIL, Store::TYPE_NONE,
                          nullptr, false, false);
    tenant.SubTenant();
    // These three values describe the attraction under way: its phase, a counter starting from
    // zero and the id of the building.
    udat_->shopManageP_[UserData::SHOPMANAGEP_ATTRACTION_STATE] = UserData::SHOPMANAGEP_ATTRACTIONSTATE_START;
    udat_->shopManageP_[UserData::SHOPMANAGEP_ATTRACTION_STATECNT] = 0;
    udat_->shopManageP_[UserData::SHOPMANAGEP_ATTRACTION_DATA] = tenant.id_;
    udat_->Update_storeList();
    ChangeState(STATE_MAIN);
    ShowBuilt(tenant, address);
}

void TownForm::ShowBuilt(const TownTenantData& tenant, const Tile& address) {
    ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_BUILD);
    apdat_->PlaySe(GameConstants::RESSOUND_SND_SE_BU);
    // There may be no effect to show; the help message and the sound come regardless.
    if (const Ptr<TouchEffect> effect = view_->AddEffect(TouchEffect::ID_MAPCHIPTOWN, address.x, address.y, -1, nullptr))
        effect->mapchip_ = tenant.mapchip_;
}

// --- A shop of the player

namespace {

// None when it could not be made.
Ref<Map> CreateShopMap(StoreFormData& storeForm, int size) {
    auto& maps = AppData::GetInstance().maps_;
    // The new map takes the last slot, so its index equals the number of shops before it.
    const std::size_t index = maps.size();
    maps.emplace_back();
    try {
        // CreateMap is given only the index and has to fill that slot itself, as the slot is what
        // gets returned.
        Map::CreateMap(static_cast<int>(index), storeForm, size);
        return maps[index];
    } catch (const std::exception&) {
        // Takes the empty slot away again. Code such as ChooseShop dereferences every entry of
        // maps_, so none may stay null.
        maps.resize(index);
        Log::Error("opening a shop", std::current_exception());
        engine::Failures::Report("opening a shop");
        return nullptr;
    }
}

} // namespace

// Makes the map first, because that is the step that can fail. If it returns false, no money has
// been spent and the tile is unchanged. Everything after it assumes success, in an order where
// later calls use what earlier ones stored.
bool TownForm::BuildMyStore(MapchipTown& chip, StoreFormData& storeForm, bool isFirst) {
    const int size = StoreFormData::GetMapFileIndex(chip);
    // Cost and quota are taken from the tile as it is now, before Build puts another building on
    // it.
    const std::int64_t cost = storeForm.GetCostAt(chip, isFirst);
    const std::int64_t quota = chip.GetLandPriceQuotaValue();
    const Ref<Map> map = CreateShopMap(storeForm, size);
    if (!map) return false;
    apdat_->SubMoney(cost, UserData::RECORD_ID_ELSE);
    udat_->save_quota = quota;
    // A vacant lot already has a store, which is passed on to Build; a larger site has none and
    // passes nullptr.
    const Ref<Store> plot = chip.store_ ? ThisRef(&*chip.store_) : nullptr;
    // The same size index chose the map above, so the building in town and the shop inside belong
    // together.
    TownTenantData::Build(chip.address_, apdat_->townTenantData_[storeForm.mapTownTenant_[size]], true, MapchipTown::STATE_MAIN,
                          Store::TYPE_STORE_MY, plot, false, false);
    // Can be taken only after Build, since a larger site had no store until then.
    Store& store = *chip.store_;
    map->SetStore(ThisRef(&store), storeForm);
    chip.map_ = map;
    // Must come before the next line, which reads the store number.
    udat_->Update_storeNo();
    udat_->shopManageP_[UserData::SHOPMANAGEP_NEWOPEN_STORENO] = store.storeP_[Store::STOREP_STORENO];
    udat_->shopManageP_[UserData::SHOPMANAGEP_NEWOPEN_MAPINDEX] = map->mapIndex_;
    storeForm.ChangeState(StoreFormData::STATE_FINDED);
    store.Update_townPoint(&*map);
    store.Update_popularGeneration();
    // The new shop is already in maps_, so it is counted: 4 own shops and 2 run by others make 6.
    const std::size_t shops = apdat_->maps_.size() + udat_->storeLeaveList_.size(); // others run some of them
    TrophyData::UpdateTermValue(TrophyData::TERMMODE_NEWOPEN_NUMBER, static_cast<std::int64_t>(shops));
    TrophyData::ChTerm(TrophyData::TERMMODE_NEWOPEN_NUMBER);

    ChangeState(STATE_MAIN);
    GoMainForm(map->mapIndex_, STATE_MAIN);
    udat_->SetInitMapObjCommon(*map);
    udat_->ReceiveShopGoods(false, false);
    // Later shops have their quota explained and are congratulated. The first one instead gets its
    // clerk, has its quota set directly and starts the script of the town.
    if (!isFirst) {
        store.ExplainQuota();
        apdat_->ExecEvent(EventIds::EVENT_CONGRATS_NEWOPEN);
        return true;
    }
    udat_->SetInitClerk(map);
    store.SetQuota(true);
    apdat_->ExecuteScript(udat_->GetTownMapData().execsScript2_);
    return true;
}

} // namespace lumistra
