/*
 * Builds the town's grid from a map file and answers questions about its tiles. CreateMap fetches
 * the file from the archive and hands it to LoadMap, which replaces the grid in AppData, reads the
 * cells one by one and puts up the buildings that they name. Only when everything stands are the
 * store list, the road pieces, the railway and the camera brought up to date, since these depend
 * on the finished tiles. The grid is shared by the whole game, so pointers to tiles must not be
 * kept across LoadMap.
 */
#include "world/town/MapTown.h"

#include "services/JarInflater.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"
#include "world/town/TownMapFile.h"

#include <algorithm>

namespace lumistra {

namespace {

Grid<MapchipTown>& Tiles() {
    return AppData::GetInstance().world.mapchipTown_;
}

// Puts a building into a new town, with the town points of its table. One that wants a road then gets others on its first tile,
// by chance, as if it had stood there for a while.
void BuildFromStart(const Tile& address, TownTenantData& tenant, int storeType) {
    // Build comes first, because the points drawn below replace those that it sets.
    TownTenantData::Build(address, tenant, {.storeType = storeType, .mapRefresh = false, .setInit8Point = true});
    ++tenant.initExistNum_;
    if (!tenant.Check(TownTenantData::FLAG_TENANT_ROADBUILD)) return;
    MapchipTown& mapchip = Tiles().At(address);
    for (int i = 0; i < TownPoints::Length(); ++i)
        mapchip.GetTownPoint()[i] = MapTown::GetInitBuildingLandPoint(mapchip.GetMapchipTownData(), i);
}

void ReadCell(MapchipTown& mapchip, const TownMapFile::Cell& cell) {
    // Set before the returns below, so a tile without a chip or under a large building gets its
    // frame too.
    mapchip.mapchipFrame_ = cell.frame;
    if (cell.chip == TownMapFile::NO_CHIP) {
        Log::Info("a tile of the town has no chip");
        return;
    }
    if (mapchip.mapchipDataId_ != TownMapFile::NO_CHIP) return; // a building that began elsewhere covers it
    mapchip.SetMapchipDataId(cell.chip);
    TownTenantData* tenant = mapchip.GetTenant();
    // Only the part with index 0 starts the building; the other parts just keep their chip.
    if (!tenant || mapchip.GetMapchipTownData().dataIndex_ != 0) return;
    if (tenant->GetCategory().id_ == TownTenantDataCategory::ID_MYSTORE) {
        mapchip.SetMapchipDataId(MapchipTownData::mapchipTownData_plain->id_);
        // The shop itself is not built here: its tile becomes bare ground and only the address is
        // remembered. If a map marks several, the last one read counts.
        MapTown::MYSTORE_INIT_ADDRESS = mapchip.address_;
    } else {
        BuildFromStart(mapchip.address_, *tenant, Store::TYPE_NONE);
    }
}

// Buildings around the player's shop, and a piece of road beside each. Only a town that is made around an existing shop gets
// them, and the present table marks none for it.
void PlaceInitBuildings() {
    // The store list has not been renewed for the new grid at this point, so a shop found here is
    // one that existed before the load.
    const Store* shop = nullptr;
    for (const Ref<Store>& store : UserData::GetInstance().town.storeList_)
        if (store->type_ == Store::TYPE_STORE_MY) shop = store.Get();
    if (!shop) return;

    std::vector<MapchipTown*> sites;
    constexpr int REACH = 3, SIDE = 2 * REACH + 1;
    for (int i = 0; i < SIDE * SIDE; ++i) {
        // Walks a square of 7 by 7 tiles: i = 0 is the corner (-3, -3), and i = 24 is the shop
        // itself, which the next line leaves out together with occupied tiles and those outside
        // the town.
        MapchipTown* mapchip = MapTown::GetMapchip(shop->address_ + Tile{i % SIDE - REACH, i / SIDE - REACH});
        if (mapchip && mapchip->address_ != shop->address_ && !mapchip->GetTenant()) sites.push_back(mapchip);
    }
    Shuffle(sites);

    auto site = sites.begin();
    for (const Ptr<MapchipTownData>& chip : MapchipTownData::initBuildingList) {
        // Each building uses up one site; when they run out, the remaining buildings are dropped.
        if (site == sites.end()) return;
        MapchipTown& mapchip = **site++;
        mapchip.SetMapchipDataId(chip->id_);
        if (TownTenantData* tenant = mapchip.GetTenant()) {
            const bool isShop = tenant->GetCategory().id_ == TownTenantDataCategory::ID_MYSTORE;
            BuildFromStart(mapchip.address_, *tenant, isShop ? Store::TYPE_STORE_MY : Store::TYPE_NONE);
        }
        const MapchipTown* next = MapTown::GetMapchip(mapchip.address_ + GameConstants::DIRECT[RuleMath::Random(FACINGS)]);
        // One side is drawn and not drawn again: if it is outside the town, occupied or railway,
        // this building gets no road. The road starts in STATE_BUILD, so MapchipTown::Update
        // finishes it.
        if (next && !next->GetTenant() && !next->GetMapchipTownData().Check(MapchipTownData::FLAG_LINE))
            TownTenantData::Build(next->address_, *TownTenantData::townTenantData_road, {.initState = MapchipTown::STATE_BUILD});
    }
}

// The directions in which a neighbour passes the test, as bits.
int NeighbourBits(const MapchipTown& mapchip, auto test) {
    // Bit d stands for DIRECT[d]. A side beyond the edge of the town leaves its bit at 0.
    int bits = 0;
    for (int d = 0; d < FACINGS; ++d)
        if (const MapchipTown* next = MapTown::GetMapchip(mapchip.address_ + GameConstants::DIRECT[d]); next && test(*next))
            bits |= 1 << d;
    return bits;
}

// The two directions of each axis as one mask, in the same bits as NeighbourBits.
constexpr int ALONG_Y = 1 << GameConstants::DIRECT_UP | 1 << GameConstants::DIRECT_DOWN,
              ALONG_X = 1 << GameConstants::DIRECT_RIGHT | 1 << GameConstants::DIRECT_LEFT;

// Where a road ends it goes straight; alone it is a crossing.
int RoadShape(const MapchipTown& mapchip) {
    // A single neighbour on the right gives the full ALONG_X piece, while right and up together
    // stay as they are and make a corner.
    const int bits = NeighbourBits(
        mapchip, [](const MapchipTown& next) { return next.GetMapchipTownData().Check(MapchipTownData::FLAG_TOWNROAD); });
    if (bits == 0) return ALONG_X | ALONG_Y;
    if ((bits & ALONG_X) == 0) return ALONG_Y;
    if ((bits & ALONG_Y) == 0) return ALONG_X;
    return bits;
}

// Straight roads have a crossing here and there where people live at their side.
int CrossingOffset(const MapchipTown& mapchip, int shape) {
    constexpr int CROSSING_ALONG_X = 1, CROSSING_ALONG_Y = 3; // so many rows behind the straight road in mapchip_town.tsv
    // Leaves one tile in nine, where both coordinates are 1, 4, 7 and so on: (4, 7) may have a
    // crossing, (3, 7) may not.
    if (mapchip.address_.x % 3 != 1 || mapchip.address_.y % 3 != 1) return 0;
    const int tenants = NeighbourBits(mapchip, [](const MapchipTown& next) { return next.GetTenant() != nullptr; });
    // Only the sides across the road count. Corners and junctions match neither shape and get no
    // offset.
    if (shape == ALONG_X && (tenants & ALONG_Y) != 0) return CROSSING_ALONG_X;
    if (shape == ALONG_Y && (tenants & ALONG_X) != 0) return CROSSING_ALONG_Y;
    return 0;
}

} // namespace

CameraPoint MapTown::ToCamera(const Tile& tile) {
    return Camera::ConvertScreenToCamera(MAPCHIP_SPOS(tile));
}

MapchipTown* MapTown::GetMapchip(int x, int y) {
    return Tiles().Find(x, y);
}

int MapTown::BackSaveScale() {
    return Camera::townView_.scale_;
}

// Categories are compared by address, so the argument must be the table's own entry and not a
// copy.
int MapTown::GetTownTenantCategoryNum(const TownTenantDataCategory& category) {
    return static_cast<int>(std::ranges::count_if(Tiles(), [&](const MapchipTown& mapchip) {
        const TownTenantData* tenant = mapchip.GetTenant();
        return tenant && &tenant->GetCategory() == &category;
    }));
}

// A missing file throws before mapTown_ is replaced, so the current town remains in place.
void MapTown::CreateMap(int townMapDataId) {
    AppData& game = AppData::GetInstance();
    const std::string name = game.tables.townMapData_[townMapDataId].fileName_ + ".gmap";
    const RecordStore store = RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE);
    const OptBytes data = JarInflater(store.ReadSharedRecord(GameConstants::RSRES_MAP)).GetData(name);
    if (!data) throw IOException("there is no town " + name);
    game.world.mapTown_ = New<MapTown>();
    game.world.mapTown_->LoadMap(*data);
}

void MapTown::LoadMap(std::span<const std::uint8_t> data) {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    // The file is read before anything of the old town is cleared.
    const TownMapFile file = TownMapFile::Read(data);

    player.town.vacantList_.clear(); // its tiles go now
    // BuildFromStart counts these up again, so without the reset the buildings of the last town
    // would be included.
    for (TownTenantData& tenant : game.tables.townTenantData_) tenant.initExistNum_ = 0;
    game.world.mapchipTown_ = Grid<MapchipTown>(file.width, file.height);
    MAPCHIP_WNUM = file.width;
    MAPCHIP_HNUM = file.height;
    for (int y = 0; y < file.height; ++y) {
        for (int x = 0; x < file.width; ++x) {
            game.world.mapchipTown_[y][x].address_ = {x, y};
            // The mark for a tile not yet filled. ReadCell relies on it to notice tiles that a
            // building from another cell already covers.
            game.world.mapchipTown_[y][x].mapchipDataId_ = TownMapFile::NO_CHIP;
        }
    }
    for (int i = 0; i < std::ssize(file.cells); ++i) ReadCell(game.world.mapchipTown_.At(file.TileOf(i)), file.cells[i]);
    PlaceInitBuildings();

    player.town.Update_storeList();
    // Has to follow all building, as the shape of a road depends on its neighbours and its
    // crossings on the tenants beside it.
    UpdateAllRoadSeb();
    player.train.SetTrainAddressData(true);
    player.camera.SetInitCameraPosTown();
}

int MapTown::GetInitBuildingLandPoint(const MapchipTownData& mapchip, int element) {
    constexpr int LEAST = 3, RANGE = 6, MOST = 99;
    const TownTenantData* tenant = mapchip.townTenantData_.Get();
    // An effect of 10 gives a range of 26 and so points from 3 to 28. An effect of -5 would make
    // the range negative; it is held at 1 and the result is 3. High effects are cut at 99.
    const int range = tenant ? std::max(1, tenant->effAroundP_[element] * 2 + RANGE) : RANGE;
    return std::min(LEAST + RuleMath::Random(range), MOST);
}

void MapTown::UpdateAllRoadSeb() {
    for (MapchipTown& mapchip : Tiles()) {
        // Neighbours are judged by this flag and not by their piece, so the order of the tiles
        // does not matter as long as all road pieces carry it.
        if (!mapchip.GetMapchipTownData().Check(MapchipTownData::FLAG_TOWNROAD)) continue;
        const int shape = RoadShape(mapchip);
        // A shape that the table lacks is logged, and the tile keeps its present piece.
        if (const Ptr<MapchipTownData> road = MapchipTownData::GetRoadDataFromInfo(shape))
            mapchip.mapchipDataId_ = road->id_ + CrossingOffset(mapchip, shape);
        else
            Log::Info("there is no road of the shape " + std::to_string(shape));
    }
}

} // namespace lumistra
