#pragma once
// What the table says about a town chip, one tile of the town's picture.

#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct MapchipTownColumns : BaseData {
    static constexpr const char* TABLE = "mapchip_town";
    static constexpr int FLAG_TOWNROAD = 1, FLAG_VACANT = 2, FLAG_LINE = 4;
    static constexpr int FLAG_STATION = 8, FLAG_STATION_OBJECT = 32; // the train stops here; a station that the player places
    static constexpr int FLAG_STATION_YOKO = 16;                     // either of them, on a railway along x
    static constexpr int FLAG_PLAIN = 64, FLAG_STORE = 128, FLAG_FOREST = 256, FLAG_SEA = 512, FLAG_NIGHT_EFFECT = 1024;
    // Shapes of buildings: one, two, four and six tiles, and four with the second row below the first.
    enum { DRAWTYPE_1, DRAWTYPE_2, DRAWTYPE_4, DRAWTYPE_6, DRAWTYPE_4_2, DRAWTYPE_MAX };

    std::string name_;
    int img_ = 0, seb_ = 0;
    int depth_ = 0;
    int dataIndex_ = 0; // which part of a building; the parts follow each other in the table
    int drawType_ = 0;
    int roadInfo_ = 0;          // neighbours that a road meets, as bits by GameConstants::DIRECT; -1: none, or a crossing
    int initBuildingIndex_ = 0; // not 0: may stand in a new town
    int tempValue_ = 0;         // second picture of the sea

    COLUMNS(id_, name_, img_, seb_, depth_, dataIndex_, drawType_, roadInfo_, initBuildingIndex_, tempValue_, flag_);
};

} // namespace lumistra
