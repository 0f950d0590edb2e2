// How a shop is made from its map file.

#include "services/JarInflater.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/shop/ShopMapFile.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>

namespace lumistra {

namespace {

// The grid is indexed by row first, but address_ holds x first. The size comes from the file, so
// every tile gets its address, kind and frame here.
Grid<Mapchip> TilesOf(const ShopMapFile& file) {
    Grid<Mapchip> tiles(file.width, file.height);
    for (int y = 0; y < file.height; ++y) {
        for (int x = 0; x < file.width; ++x) {
            Mapchip& tile = tiles[y][x];
            tile.address_ = {x, y};
            tile.mapchipDataId_ = file.ground[y][x].id;
            tile.mapchipFrame_ = file.ground[y][x].frame;
        }
    }
    return tiles;
}

// The cells of an area, from its smallest y on. Column 1 of the text is x = 0. The x right before the right edge counts as the
// edge itself, where people come and go.
void AddAppearPlaces(const ShopMapFile::Area& area, int number, const Map& map, std::vector<AppearPlace>& places) {
    const int edge = map.MAPCHIP_WNUM2 - 1;
    // With 20 columns edge is 19. Cell 1 becomes x 0 and cell 18 becomes x 17, but cell 19 becomes
    // 19 instead of 18, as does cell 20.
    const auto column = [edge](int cell) { return cell == edge ? edge : cell - 1; };
    // The file may name the two corners in either order, so they are sorted before the loops run
    // from small to large.
    const auto [minColumn, maxColumn] = std::minmax(area.column1, area.column2);
    const auto [minRow, maxRow] = std::minmax(area.row1, area.row2);
    // Rows of the text count from the opposite end to y. With 20 rows, rows 1 to 3 become y 16 to
    // 18, so the largest row gives the first y.
    for (int y = map.MAPCHIP_HNUM2 - 1 - maxRow; y <= map.MAPCHIP_HNUM2 - 1 - minRow; ++y)
        for (int x = column(minColumn); x <= column(maxColumn); ++x) places.push_back({{x, y}, number});
}

// The shared record is one archive with all maps in it, and name picks one entry. A name that is
// not in it ends in an IOException, so callers get the bytes or nothing at all.
Bytes ReadMapFile(const std::string& name) {
    const RecordStore store = RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE);
    const JarInflater maps(store.ReadSharedRecord(GameConstants::RSRES_MAP));
    OptBytes map = maps.GetData(name);
    if (!map) throw IOException("there is no map " + name);
    return std::move(*map);
}

void StockShelf(Shelf& shelf, const StoreFormData& storeFormData) {
    ShelfData& type = shelf.GetShelfData();
    if (type.Check(ShelfData::FLAG_WAREHOUSE_SHELF)) {
        // A reference into the table, so that the new state is kept there for the whole game and
        // not in a copy.
        MaterialData& material = AppData::GetInstance().tables.materialData_[storeFormData.initMaterial_];
        material.ChangeState(MaterialData::STATE_FINDED);
        shelf.material_ = {material.id_, Shelf::MATERIALNUM_MAX};
    } else if (type.IsDisplayShelfData() && !type.discoverAddGoods2_.IsEmpty()) {
        // There may be no goods that suit the store. The rack then stays without goods, and
        // nothing is marked as found.
        const Ptr<GoodsData> goods = type.GetLoadMapSetGoods(storeFormData);
        if (!goods) return;
        shelf.goods_.id = goods->id_;
        goods->ChangeState(GoodsData::STATE_FINDED);
    }
}

void PlaceObject(Map& map, const ShopMapEntry& entry, ShelfData& type, const StoreFormData& storeFormData) {
    // Comes before the check of the place, so the type counts as found even if the object itself
    // is not put up.
    type.ChangeState(ShelfData::STATE_FINDED, false);
    // If the file puts two objects on one place, the first one read stays and the later is
    // skipped.
    if (!map.ShelvesAt(entry.at).empty()) return;
    constexpr bool REFRESH = false, TAKES_TIME = false;
    const Ref<Shelf> shelf = ShelfData::Build(map, entry.at.InTile(), entry.at, type, entry.frame, REFRESH, TAKES_TIME);
    StockShelf(*shelf, storeFormData);
}

} // namespace

void Map::CreateMap(int mapIndex, StoreFormData& storeFormData, int mapDataIndex) {
    const Ref<Map> map = New<Map>(mapIndex, mapDataIndex);
    // The map goes into the world before it is filled, and takes the place of the one that had
    // this index. at() throws if there is no such slot.
    AppData::GetInstance().world.maps_.at(mapIndex) = map;
    map->Init();
    const Bytes text = ReadMapFile(storeFormData.mapFileName_[mapDataIndex] + ".gmap");
    map->LoadMap(AsText(text), storeFormData);
}

void Map::LoadMap(std::string_view text, StoreFormData& storeFormData) {
    const ShopMapFile file = ShopMapFile::Read(text);
    // A file that breaks off is only logged, and the shop is built from what could be read.
    // Without a size there is nothing to build on, so that case throws.
    if (!file.error.empty()) Log::Error("the map of a shop ends early: " + file.error);
    if (file.width == 0 || file.height == 0) throw FormatException("the map of a shop has no size: " + file.error);

    MAPCHIP_WNUM = file.width;
    MAPCHIP_HNUM = file.height;
    // People and objects stand on half tiles, so 10 by 8 tiles give 20 by 16 places. Both sizes
    // must be set before AddAppearPlaces, which turns rows and columns around with them.
    MAPCHIP_WNUM2 = 2 * file.width;
    MAPCHIP_HNUM2 = 2 * file.height;
    mapchip_ = TilesOf(file);
    appearAddressList_.clear();
    int area = 0;
    // Areas are numbered from 0 in the order of the file, and each of their places carries that
    // number.
    for (const ShopMapFile::Area& corners : file.areas) AddAppearPlaces(corners, area++, *this, appearAddressList_);
    Routes::Create_miniNode(MAPCHIP_WNUM2, MAPCHIP_HNUM2, *this);

    mapDoorList_.clear();
    for (const ShopMapEntry& entry : file.entries) {
        MapchipData& chip = AppData::GetInstance().tables.mapchipData_[entry.id];
        // Doors are only noted down here. They do not become shelves as the other objects do.
        if (chip.type_ == MapchipData::TYPE_DOOR) {
            mapDoorList_.push_back(entry);
        } else if (chip.Check(MapchipData::FLAG_ROAD)) {
            ShelfData::firstSelectAddress2 = entry.at; // a road of one piece
            ShelfData::BuildRoad(entry.at, *chip.shelfData_, *this, false);
        } else {
            PlaceObject(*this, entry, *chip.shelfData_, storeFormData);
        }
    }

    Set_wallInfo(true);
    appearAddressList_clerk_.clear(); // staff come in through the doors in the left edge
    // The first column of the shop is x 0, so -1 is the place just outside the left edge.
    for (const AutoDoor& door : autoDoorList_)
        if (door.First().x == -1) appearAddressList_clerk_.push_back(door.First());
    LoadMapAfterCommonProc();
    UserData::GetInstance().camera.SetInitCameraStore(*this);
}

// The steps that a shop needs whether it comes from its map file or from a saved game: LoadMap and
// Deserialize both end with them. Anything that can be worked out from shelves and tiles belongs
// here, not in the record.
void Map::LoadMapAfterCommonProc() {
    ShelfData::Update_shelfSurroundEff(*this);
    RefreshPlaces();
    Update_clerkOutWorkAddressList();
    UserData::GetInstance().camera.UpdateCameraRect();
}

} // namespace lumistra
