#include "game/draw/MapLand.h"

#include "app/ResourceManager.h"
#include "core/IntMath.h"
#include "game/draw/Chips.h"
#include "game/draw/MapPicture.h"
#include "game/draw/PictureSets.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipData.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int WAYS = 3;         // rows in front of each shop: the street, a lawn, the pavement
constexpr int ABOVE_POINT = 10; // of the picture of a tile

int LookAt(Tile place, const MapchipData& chip) {
    return LookOf(place, *PictureSets::GetInstance().resMapChip_->seb[chip.seb_]);
}

void InsertGroundLook(int look, const MapchipData& chip, CameraPoint at, int brightness) {
    constexpr int BELOW_THINGS = -50, AMONG_THINGS = 20;
    const int depth = at.y + (chip.Check(MapchipData::FLAG_GROUND) ? BELOW_THINGS : AMONG_THINGS) + chip.depth_;
    InsertMapchip(at, look, chip, depth, brightness, chip.Check(MapchipData::FLAG_OUT_MAPCHIP));
}

} // namespace

void InsertGround(Tile place, const MapchipData& chip, CameraPoint at, int brightness) {
    InsertGroundLook(LookAt(place, chip), chip, at, brightness);
}

// The table of chips has several grounds to walk on, of which the last one is the lawn, and among those that are no part of a
// shop the neighbours' homes, once for each season.
MapLand::MapLand(const Map& map) : map_(map) {
    int earlierSeasons = GetSeasonOfPictures();
    for (const MapchipData& chip : AppData::GetInstance().tables.mapchipData_) {
        if (chip.type_ == MapchipData::TYPE_FLOOR_OUT_WALK) lawn_ = &chip;
        if (chip.type_ != MapchipData::TYPE_NONE || chip.img_ == -1) continue;
        if (earlierSeasons-- == 0) neighbours_ = &chip;
    }
}

void MapLand::InsertTile(Tile place) const {
    const CameraPoint at = Camera::ConvertAddressToCamera(place);
    const MapchipData* const way = WayAt(place);
    const MapchipData* const ground = way ? way : lawn_;
    constexpr int BARE_LAWN = 4; // the first look without plants, which would stick out below what stands there
    if (ground && IsInView(Camera::floorView_, at.x, at.y - ABOVE_POINT, Map::STEP_W, Map::STEP_H))
        InsertGroundLook(IsOnPlot(place) ? BARE_LAWN : LookAt(place, *ground), *ground, at, Camera::floorView_.outStoreAlpha_);
    if (neighbours_ && IsPlot(place)) InsertPlot(place, at);
}

// The chip of a way that leaves the map toward that tile, or none. A way has the same chip on the last two tiles before the edge.
const MapchipData* MapLand::WayAt(Tile place) const {
    const Tile edge = {std::clamp(place.x, 0, map_.MAPCHIP_WNUM - 1), std::clamp(place.y, 0, map_.MAPCHIP_HNUM - 1)};
    const Tile inward = {(edge.x > place.x) - (edge.x < place.x), (edge.y > place.y) - (edge.y < place.y)};
    const MapchipData* const chip = map_.GetMapchipData(edge);
    const bool leaves = chip && chip->Check(MapchipData::FLAG_OUT_MAPCHIP) && chip == map_.GetMapchipData(edge + inward);
    return leaves ? chip : nullptr;
}

bool MapLand::IsPlot(Tile corner) const {
    if (Mod(corner.x, PLOT) != 0 || Mod(corner.y - WAYS, PLOT) != 0) return false;
    for (const Tile step : {Tile{0, 0}, Tile{1, 0}, Tile{0, 1}, Tile{1, 1}})
        if (map_.IsInMap(corner + step) || WayAt(corner + step)) return false;
    return true;
}

bool MapLand::IsOnPlot(Tile place) const {
    return IsPlot(place) || IsPlot(place - Tile{1, 0}) || IsPlot(place - Tile{0, 1}) || IsPlot(place - Tile{1, 1});
}

// Homes stand behind the shop only, so that they hide nobody.
void MapLand::InsertPlot(Tile corner, CameraPoint at) const {
    constexpr int WIDTH = 160, HEIGHT = 160, BELOW_POINT = 50;
    constexpr int HOMES = 5, GARDENS = 4; // looks
    if (!IsInView(Camera::floorView_, at.x, at.y + BELOW_POINT - HEIGHT, WIDTH, HEIGHT)) return;
    const bool isBehind = corner.y >= WAYS && corner.x < map_.MAPCHIP_WNUM;
    int look = LookAt({corner.x / PLOT, corner.y / PLOT}, *neighbours_);
    if (!isBehind) look = HOMES + look % GARDENS;
    InsertMapchip(at, look, *neighbours_, at.y + BELOW_POINT / 2, Camera::floorView_.outStoreAlpha_, true);
}

} // namespace lumistra
