/*
 * Draws the chips of the town and holds the shapes of buildings that cover several tiles. A chip
 * is either drawn at once or put into the game's list of draw objects with its depth, as the
 * caller's mode demands. Drawn at once, a building comes out whole from its first tile, with its
 * parts taken from the table for its draw type. The lookup of roads searches the same table of
 * chips that the game holds.
 */
#include "game/data/MapchipTownData.h"

#include "app/ResourceManager.h"
#include "game/data/TownTenantData.h"
#include "game/main/AppData.h"
#include "game/sim/GameClock.h"
#include "game/sim/player/UserData.h"

#include <algorithm>

namespace lumistra {

namespace {

using Part = MapchipTownData::Part;

// Each part is an offset in tiles and the number added to the building's first picture. The order
// is that of drawing, from the back to the front, so that nearer parts cover farther ones.
constexpr Part PARTS_1[] = {{{0, 0}, 0}};
constexpr Part PARTS_2[] = {{{0, 1}, 1}, {{0, 0}, 0}};
constexpr Part PARTS_4[] = {{{0, 1}, 2}, {{1, 1}, 3}, {{0, 0}, 0}, {{1, 0}, 1}};
constexpr Part PARTS_6[] = {{{0, 2}, 4}, {{1, 2}, 5}, {{0, 1}, 2}, {{1, 1}, 3}, {{0, 0}, 0}, {{1, 0}, 1}};
constexpr Part PARTS_4_2[] = {{{0, 0}, 0}, {{1, 0}, 1}, {{0, -1}, 2}, {{1, -1}, 3}};

// The same tiles by their number: the part with number n above lies at entry n here. A change to
// one table needs the same change in the other.
constexpr Tile TILES_1[] = {{0, 0}};
constexpr Tile TILES_2[] = {{0, 0}, {0, 1}};
constexpr Tile TILES_4[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
constexpr Tile TILES_6[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}, {0, 2}, {1, 2}};
constexpr Tile TILES_4_2[] = {{0, 0}, {1, 0}, {0, -1}, {1, -1}};

constexpr int STEP_X = 20, STEP_Y = 10; // of a tile on the screen
constexpr int MAPCHIPTOWN_ROAD_AY = 0;  // how much lower roads lie

void DrawNow(Graphics& g, int x, int y, int seb, int frame) {
    AppData::GetInstance().resMapChipTown_->DrawSeb(g, x, y, seb, frame);
}

// A building is drawn whole, from its first tile.
void DrawBuilding(Graphics& g, int ox, int oy, int frame, const MapchipTownData& chip) {
    // The other tiles of a building draw nothing, or it would appear once per tile.
    if (chip.dataIndex_ != 0) return;
    // The ground is seen at a slant: offset {1, 1} lies 40 to the right at the same height, {0, 1}
    // lies 20 to the right and 10 up.
    for (const auto& [offset, order] : MapchipTownData::DRAWTYPE_ADDRESS[chip.drawType_])
        DrawNow(g, ox + (offset.x + offset.y) * STEP_X, oy + (offset.x - offset.y) * STEP_Y, chip.seb_ + order, frame);
}

bool IsNightDrawn() {
    const int time = GameClock::GetNowTimeDay();
    return (time == GameClock::TIMEDAY_NIGHT || time == GameClock::TIMEDAY_NIGHT2) &&
           AppData::GetInstance().Int(AppData::SYSSAVEI_QUALITY) == 1;
}

} // namespace

using PartsOf = std::span<const Part>;
using TilesOf = std::span<const Tile>;
// The entries must stand in the order of the draw types, which index them. Being
// constant-initialized, both tables are ready before code that runs at program start.
constinit const Ints<int, MapchipTownData::DRAWTYPE_MAX, PartsOf> MapchipTownData::DRAWTYPE_ADDRESS = {
    PartsOf(PARTS_1), PartsOf(PARTS_2), PartsOf(PARTS_4), PartsOf(PARTS_6), PartsOf(PARTS_4_2)};
constinit const Ints<int, MapchipTownData::DRAWTYPE_MAX, TilesOf> MapchipTownData::DRAWTYPE_ADDRESS_DATAINDEX = {
    TilesOf(TILES_1), TilesOf(TILES_2), TilesOf(TILES_4), TilesOf(TILES_6), TilesOf(TILES_4_2)};

// Takes the first chip with this value, or null if there is none.
Ptr<MapchipTownData> MapchipTownData::GetRoadDataFromInfo(int roadInfo) {
    auto& chips = AppData::GetInstance().mapchipTownData_;
    const auto found = std::ranges::find(chips, roadInfo, &MapchipTownData::roadInfo_);
    return found == chips.end() ? nullptr : &*found;
}

CameraPoint MapchipTownData::GetDrawCenterOffPos() const {
    switch (drawType_) {
    case DRAWTYPE_2: return {-10, 0};
    case DRAWTYPE_4: return {-20, 0};
    case DRAWTYPE_6: return {-30, 0};
    case DRAWTYPE_4_2: return {0, -10};
    default: return {0, 0};
    }
}

void MapchipTownData::Draw_mapchip(Graphics& g, int ox, int oy, int frame, const MapchipTownData& mapchipData, int dispMode,
                                   int depth, int town_drawAlpha) {
    if (mapchipData.Check(FLAG_TOWNROAD)) oy += MAPCHIPTOWN_ROAD_AY;
    if (dispMode == DISPMODE_NOW) return DrawBuilding(g, ox, oy, frame, mapchipData);
    if (dispMode != DISPMODE_INSERT) return;

    AppData& game = AppData::GetInstance();
    const auto insert = [&](int type, int id, int depthAdd, int img) {
        game.InsertDrawObject(type, id, depth + depthAdd, img, mapchipData.seb_, frame, ox, oy, town_drawAlpha);
    };
    if (mapchipData.Check(FLAG_SEA)) {
        constexpr int WAVE = 30; // steps
        // The sea shows img_ for 15 steps and then the picture in tempValue_ for 15. It returns
        // here and so gets no night effect.
        const bool isSecond = UserData::GetInstance().frame_ % WAVE >= WAVE / 2;
        return insert(AppData::GOBJTYPE_MAPCHIPTOWN_SEA, 0, 0, isSecond ? mapchipData.tempValue_ : mapchipData.img_);
    }
    insert(AppData::GOBJTYPE_MAPCHIPTOWN, mapchipData.id_, 0, mapchipData.img_);
    // One deeper in the order than the building, to keep the lights apart from its own picture.
    if (mapchipData.Check(FLAG_NIGHT_EFFECT) && IsNightDrawn())
        insert(AppData::GOBJTYPE_MAPCHIPTOWN_NIGHT, 0, 1, mapchipData.img_);
}

} // namespace lumistra
