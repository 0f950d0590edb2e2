/*
 * Holds the tiles that make up each shape of town chip, once in drawing order and once by part
 * number. The second set is computed from the first at compile time, so a shape is changed in its
 * PARTS table alone. Both public tables list the shapes in the same order and must stay in step.
 */
#include "world/tables/MapchipTownData.h"

#include "world/AppData.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

using Part = MapchipTownData::Part;

// The parts of each shape in the order in which they are drawn.
constexpr Part PARTS_1[] = {{{0, 0}, 0}};
constexpr Part PARTS_2[] = {{{0, 1}, 1}, {{0, 0}, 0}};
// Tile {0, 1} is drawn first but has number 2, so TILES_4 reads {0, 0}, {1, 0}, {0, 1}, {1, 1}.
constexpr Part PARTS_4[] = {{{0, 1}, 2}, {{1, 1}, 3}, {{0, 0}, 0}, {{1, 0}, 1}};
constexpr Part PARTS_6[] = {{{0, 2}, 4}, {{1, 2}, 5}, {{0, 1}, 2}, {{1, 1}, 3}, {{0, 0}, 0}, {{1, 0}, 1}};
constexpr Part PARTS_4_2[] = {{{0, 0}, 0}, {{1, 0}, 1}, {{0, -1}, 2}, {{1, -1}, 3}};

template <std::size_t N>
constexpr std::array<Tile, N> OffsetsByNumber(const Part (&parts)[N]) {
    // The numbers must be 0 to N - 1, each used once: a repeated one would leave another entry at
    // its default.
    std::array<Tile, N> offsets{};
    for (const Part& part : parts) offsets[part.order] = part.offset;
    return offsets;
}
constexpr auto TILES_1 = OffsetsByNumber(PARTS_1);
constexpr auto TILES_2 = OffsetsByNumber(PARTS_2);
constexpr auto TILES_4 = OffsetsByNumber(PARTS_4);
constexpr auto TILES_6 = OffsetsByNumber(PARTS_6);
constexpr auto TILES_4_2 = OffsetsByNumber(PARTS_4_2);

} // namespace

using PartsOf = std::span<const Part>;
using TilesOf = std::span<const Tile>;
// The spans only point at the constant arrays above, which live as long as the program.
constinit const Ints<int, MapchipTownData::DRAWTYPE_MAX, PartsOf> MapchipTownData::DRAWTYPE_ADDRESS = {
    PartsOf(PARTS_1), PartsOf(PARTS_2), PartsOf(PARTS_4), PartsOf(PARTS_6), PartsOf(PARTS_4_2)};
constinit const Ints<int, MapchipTownData::DRAWTYPE_MAX, TilesOf> MapchipTownData::DRAWTYPE_ADDRESS_DATAINDEX = {
    TilesOf(TILES_1), TilesOf(TILES_2), TilesOf(TILES_4), TilesOf(TILES_6), TilesOf(TILES_4_2)};

Ptr<MapchipTownData> MapchipTownData::GetRoadDataFromInfo(int roadInfo) {
    auto& chips = AppData::GetInstance().tables.mapchipTownData_;
    const auto found = std::ranges::find(chips, roadInfo, &MapchipTownData::roadInfo_);
    // Points into the table itself; null if no chip has this roadInfo.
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
