#pragma once
// One tile of a shop: its floor and the walls around it.

#include "core/Array.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <cstdint>

namespace lumistra {

class Mapchip {
public:
    static constexpr int WALLS = 8; // two on each side, in the order of the facings
    static constexpr int NO_WALL = 255;
    static constexpr int FLAG_WALL_EDGE = 1, FLAG_WALL_ALPHA = 2;
    // Marks for each quarter of the tile, which are from 0 on the upper, right, lower and left one on the screen: what is in hand
    // may be hung or used here; a door must stay free.
    static constexpr int FLAG_BUILD_ABLE0 = 1, FLAG_BUILD_ABLE1 = 2, FLAG_BUILD_ABLE2 = 4, FLAG_BUILD_ABLE3 = 8,
                         FLAG_BUILD_ABLE_ALL = FLAG_BUILD_ABLE0 | FLAG_BUILD_ABLE1 | FLAG_BUILD_ABLE2 | FLAG_BUILD_ABLE3,
                         FLAG_BUILD_NOT_ENTRANCE0 = 16, FLAG_BUILD_NOT_ENTRANCE1 = 32, FLAG_BUILD_NOT_ENTRANCE2 = 64,
                         FLAG_BUILD_NOT_ENTRANCE3 = 128;

    Tile address_;
    int mapchipDataId_ = -1;
    int mapchipFrame_ = 0;
    // Of each wall slot: chip, sprite frame and flags. All three are empty while the tile has no walls.
    Array<std::uint8_t> wallData_, wallFrame_;
    Array<std::int32_t> wallFlag_;
    int flag_ = 0;

    MapchipData* GetMapchipData() const; // none without a chip
    bool HasWalls() const { return !wallData_.IsEmpty(); }
    void Setting_wallData(); // gives a tile without walls eight empty slots

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
};

} // namespace lumistra
