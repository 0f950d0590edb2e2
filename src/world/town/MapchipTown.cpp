/*
 * Keeps the life of a single tile: its building or waiting time, its people, its tax and its pull
 * on the generations. The chip id picks a row of the chip table, and that row leads to the tenant,
 * so changing the id changes what stands here. Update moves the state on and raises the event for
 * an attraction, while the other methods derive their values from town points and neighbouring
 * tiles. In a saved game the store and the shop map are plain numbers, which DeserializeFinal
 * turns back into references.
 */
#include "world/town/MapchipTown.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int PLAIN_ROW = 34; // of mapchip_town.tsv: a tile without a chip is bare ground
constexpr Range INIT_POPULATION = {5, 15};
constexpr int POPULATION_MIN = 10;           // where people live at all
constexpr Range POPULATION_UPRATE = {20, 5}; // steps to the goal in a poor and in a rich environment

// By town point.
constexpr TownPointWeights w_population = {0.7f, 0, 0, 0, 0.1f, 0.1f, 0.1f, 0};
constexpr TownPointWeights W_TAX = {0, 0, 0, 0, 0, 0.9f, 0, 0}; // only the assets of the place count

// A category that is not listed counts as inhabited, so a new one without people must be added
// here.
bool HasInhabitants(const TownTenantDataCategory& category) {
    switch (category.id_) {
    case TownTenantDataCategory::ID_ELSE:
    case TownTenantDataCategory::ID_ROAD:
    case TownTenantDataCategory::ID_VACANT:
    case TownTenantDataCategory::ID_MYSTORE: return false;
    default: return true;
    }
}

} // namespace

// Bare ground draws people too. They stay out of the counts until an inhabited building stands on
// the tile.
MapchipTown::MapchipTown() : population_(INIT_POPULATION.Draw()) {}

// The row belongs to the table and is shared by all tiles with this chip, so a change through the
// reference affects them all.
MapchipTownData& MapchipTown::GetMapchipTownData() const {
    return AppData::GetInstance().tables.mapchipTownData_[mapchipDataId_ == -1 ? PLAIN_ROW : mapchipDataId_];
}

TownTenantData* MapchipTown::GetTenant() const {
    return GetMapchipTownData().townTenantData_.Get();
}

// Call once per frame, as the waiting times are counted in calls. The result is true only when an
// event has been raised.
bool MapchipTown::Update() {
    ++stateCnt_;
    if (state_ == STATE_BUILD) {
        TownTenantData* tenant = GetTenant();
        const bool takesTime = !tenant || tenant->Check(TownTenantData::FLAG_EXIST_BUILDTIME);
        // A tenant without FLAG_EXIST_BUILDTIME is finished at the first update; a tile without a
        // tenant waits the full time.
        if (takesTime && stateCnt_ < BUILD_TIME) return false;
        ChangeState(STATE_MAIN);
        if (tenant) UserData::GetInstance().town.Finish_townTenantBuild(*tenant);
    } else if (IsAwaited()) {
        AppData& game = AppData::GetInstance();
        const TownTenantData* tenant = attractionDataId_ == -1 ? nullptr : &game.tables.townTenantData_[attractionDataId_];
        // The attraction time is in hours of the game. Without a tenant id there is nothing to
        // wait for: the tile returns to STATE_MAIN at once and raises no event.
        if (tenant && stateCnt_ < tenant->attractionTime_ * GameConstants::ONEHOUR_FRAMENUM) return false;
        // Chosen before ChangeState, which overwrites the state that holds the outcome.
        const int event =
            state_ == STATE_ATTRACTION_SUCCESS ? EventIds::EVENT_ATTRACTION_SUCCESS : EventIds::EVENT_ATTRACTION_FAIL;
        ChangeState(STATE_MAIN);
        if (!tenant || GetMapchipTownData().dataIndex_ != 0) return false; // the first tile tells it for the whole building
        // Set before the event is raised, so that the address is there for whatever the event
        // runs.
        UserData::GetInstance().town.removalStoreAddress_ = address_;
        game.events.ExecEvent(event, tenant->name_);
        return true;
    }
    return false;
}

bool MapchipTown::IsRoad() const {
    const TownTenantData* tenant = GetTenant();
    return tenant && tenant->GetCategory().id_ == TownTenantDataCategory::ID_ROAD;
}

// A shop takes its tile out of the count, whatever the category of the tenant.
bool MapchipTown::IsNormalPopulationMapchip() const {
    const TownTenantData* tenant = GetTenant();
    return tenant && !(store_ && store_->IsShop()) && HasInhabitants(tenant->GetCategory());
}

// An open shop keeps its points in its store, and writing through the reference changes those
// instead of the tile's.
TownPoints& MapchipTown::GetTownPoint() {
    return map_ && store_ ? store_->townPoint_ : townPoint_;
}

// Reads the points of the tile under each shop, not those of the store. Each value is rated before
// it is added, and each map must have its store set.
int MapchipTown::GetTownPointValueStoreEva(int element) {
    int sum = 0;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        sum += Mayor::GetParamEva(map->store_->GetMapchipTown().townPoint_[element]);
    return sum;
}

// An ordinary tile answers for its own people, but a plot in the store list, parks excepted, or
// any tile under investigation answers for the whole RIVAL_AREA around it. Each tile is scaled and
// rounded down before the sum.
int MapchipTown::GetPopulation(bool isInvestigate) const {
    const auto counted = [](const MapchipTown& mapchip) {
        return mapchip.IsNormalPopulationMapchip() ? mapchip.population_ * POPULATION_MULTI_RATE / 100 : 0;
    };
    const auto isPlotHere = [this](const Ref<Store>& store) {
        return store->address_ == address_ && store->type_ != Store::TYPE_PARK;
    };
    if (!isInvestigate && std::ranges::none_of(UserData::GetInstance().town.storeList_.Elements(), isPlotHere))
        return counted(*this);
    int sum = 0; // of the neighbourhood
    for (const Tile& step : TownGrowth::RIVAL_AREA)
        if (const MapchipTown* mapchip = MapTown::GetMapchip(address_ + step)) sum += counted(*mapchip);
    return sum;
}

// Of a tile with a building. Nobody ever moves away: one that is full, or has become poorer, still gains somebody now and then.
void MapchipTown::Update_population() {
    // The caller has to make sure that there is a tenant.
    const Range& range = GetTenant()->population_;
    const int goal = range.AtRating(Mayor::GetParamEva(MeanTownPoint(townPoint_, w_population)));
    const int environment = Mayor::GetParamEva(townPoint_[TownTenantData::TP04_ENVIRONMENT]);
    // With a goal of 100, 40 people and a divisor of 20, three move in; with a divisor of 5 it is
    // twelve. A gap smaller than the divisor gives 0 and leaves growth to chance.
    const int step = (goal - population_) / POPULATION_UPRATE.AtRating(environment);
    if (step > 0)
        population_ += step;
    else if (Happens(30))
        ++population_;
    if (range.low > 0) population_ = std::max(population_, POPULATION_MIN);
}

// Only one weight is not zero, so the weighted mean is that town point itself, whatever the size
// of the weight.
int MapchipTown::GetTownTenantTax() const {
    const TownTenantData* tenant = GetTenant();
    return tenant ? tenant->tax_.AtRating(Mayor::GetParamEva(MeanTownPoint(GetTownPoint(), W_TAX))) : 0;
}

// Counts tiles, so a large building weighs in with each of its tiles in the area. Rivals, roads
// and buildings still awaited add nothing. The bonus grows from 100 with no building to its full
// rate at 30.
MapchipTown::GenerationPull MapchipTown::GetGenerationPull(const Tile& center) {
    constexpr int BUILDNUM_FULL_BONUS = 30;
    GenerationPull pull;
    for (const Tile& step : TownGrowth::RIVAL_AREA) {
        const MapchipTown* mapchip = MapTown::GetMapchip(center + step);
        const TownTenantData* tenant = mapchip ? mapchip->GetTenant() : nullptr;
        if (!tenant || mapchip->IsAwaited()) continue;
        const bool isRival = mapchip->store_ && mapchip->store_->type_ == Store::TYPE_STORE_RIVAL;
        const int category = tenant->GetCategory().id_;
        if (isRival || category == TownTenantDataCategory::ID_ELSE || category == TownTenantDataCategory::ID_ROAD) continue;
        for (int i = 0; i < GENERATIONS; ++i) pull.sum[i] += tenant->popularGeneration_[i];
        ++pull.buildNum;
    }
    pull.bonusRate = RuleMath::RateConvert(pull.buildNum, 0, BUILDNUM_FULL_BONUS, 100, Store::POPULARGENERATION_BUILDNUM_BONUS);
    return pull;
}

void MapchipTown::Update_popularGeneration() {
    const GenerationPull pull = GetGenerationPull(address_);
    // With no building counted there is nothing to average, and the pull is 0.
    for (int i = 0; i < GENERATIONS; ++i) popularGeneration_[i] = pull.buildNum == 0 ? 0 : pull.MeanOf(pull.sum[i]);
}

// --- Saved games

void MapchipTown::SavedFields(auto& io, auto& self, auto& links) {
    // Writing and reading share this list, so its order and widths are the format of the saved
    // game; changing either makes existing saves unreadable.
    io.Shorts(self.townPoint_), io.Int(self.population_);
    io.Byte(links.storeType), io.Short(links.storeUid), io.Byte(links.map);
    io.Byte(self.state_), io.Int(self.stateCnt_), io.Short(self.attractionDataId_);
    io.Short(self.mapchipDataId_), io.Short(self.mapchipDataIdOld_);
}

void MapchipTown::Serialize(OutputStream& stream) const {
    SaveWriter io(stream);
    SavedLinks links;
    // Without a store or a map, the starting values of SavedLinks are written.
    if (store_) {
        links.storeType = static_cast<std::int16_t>(store_->type_);
        links.storeUid = static_cast<std::int16_t>(store_->typeUId_);
    }
    if (map_) links.map = static_cast<std::int16_t>(map_->mapIndex_);
    SavedFields(io, *this, links);
}

// Only notes the numbers of the store and the map; the references are not usable before
// DeserializeFinal.
void MapchipTown::Deserialize(InputStream& stream) {
    SaveReader io(stream);
    SavedFields(io, *this, savedLinks_);
}

// Must run after the stores and maps have been loaded. A number that matches none of them leaves
// the reference null.
void MapchipTown::DeserializeFinal() {
    store_ = nullptr;
    map_ = nullptr;
    for (const Ref<Store>& store : UserData::GetInstance().town.storeList_)
        if (!store_ && store->type_ == savedLinks_.storeType && store->typeUId_ == savedLinks_.storeUid) store_ = store;
    const auto& maps = AppData::GetInstance().world.maps_;
    if (savedLinks_.map >= 0 && savedLinks_.map < std::ssize(maps)) map_ = maps[savedLinks_.map];
}

} // namespace lumistra
