#include "world/tables/MapchipTownData.h"

#include "world/AppData.h"

#include <algorithm>

namespace lumistra {

namespace {

using Part = MapchipTownData::Part;

constexpr Part PARTS_1[] = {{{0, 0}, 0}};
constexpr Part PARTS_2[] = {{{0, 1}, 1}, {{0, 0}, 0}};
constexpr Part PARTS_4[] = {{{0, 1}, 2}, {{1, 1}, 3}, {{0, 0}, 0}, {{1, 0}, 1}};
constexpr Part PARTS_6[] = {{{0, 2}, 4}, {{1, 2}, 5}, {{0, 1}, 2}, {{1, 1}, 3}, {{0, 0}, 0}, {{1, 0}, 1}};
constexpr Part PARTS_4_2[] = {{{0, 0}, 0}, {{1, 0}, 1}, {{0, -1}, 2}, {{1, -1}, 3}};

constexpr Tile TILES_1[] = {{0, 0}};
constexpr Tile TILES_2[] = {{0, 0}, {0, 1}};
constexpr Tile TILES_4[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
constexpr Tile TILES_6[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}, {0, 2}, {1, 2}};
constexpr Tile TILES_4_2[] = {{0, 0}, {1, 0}, {0, -1}, {1, -1}};

constexpr bool Agree(std::span<const Part> parts, std::span<const Tile> tiles) {
    return parts.size() == tiles.size() &&
           std::ranges::all_of(parts, [tiles](const Part& part) { return tiles[part.order] == part.offset; });
}
static_assert(Agree(PARTS_1, TILES_1) && Agree(PARTS_2, TILES_2) && Agree(PARTS_4, TILES_4) && Agree(PARTS_6, TILES_6) &&
              Agree(PARTS_4_2, TILES_4_2));

} // namespace

using PartsOf = std::span<const Part>;
using TilesOf = std::span<const Tile>;
constinit const Ints<int, MapchipTownData::DRAWTYPE_MAX, PartsOf> MapchipTownData::DRAWTYPE_ADDRESS = {
    PartsOf(PARTS_1), PartsOf(PARTS_2), PartsOf(PARTS_4), PartsOf(PARTS_6), PartsOf(PARTS_4_2)};
constinit const Ints<int, MapchipTownData::DRAWTYPE_MAX, TilesOf> MapchipTownData::DRAWTYPE_ADDRESS_DATAINDEX = {
    TilesOf(TILES_1), TilesOf(TILES_2), TilesOf(TILES_4), TilesOf(TILES_6), TilesOf(TILES_4_2)};

Ptr<MapchipTownData> MapchipTownData::GetRoadDataFromInfo(int roadInfo) {
    auto& chips = AppData::GetInstance().tables.mapchipTownData_;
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

} // namespace lumistra
