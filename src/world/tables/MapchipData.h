#pragma once
// A chip, one kind of floor, wall, door or object of a shop.

#include "base/Vector3D.h"
#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/columns/MapchipColumns.h"

#include <array>
#include <string_view>
#include <vector>

namespace lumistra {

class MapchipData : public MapchipColumns {
public:
    // Special chips
    inline static Ptr<MapchipData> mapchipData_door, mapchipData_wallIn, mapchipData_wallOut, mapchipData_wallInBase,
        mapchipData_wallOutBase, mapchipData_outRoad;
    using List = std::vector<Ptr<MapchipData>>;
    inline static List mapchipData_roofList, mapchipData_groundInStoreList, mapchipData_wallInList;
    inline static List mapchipData_wallList; // outer walls

    MapchipData() = default;
    explicit MapchipData(std::string_view line) { TableRow(line).Read(*this); }

    Ptr<ShelfData> shelfData_; // the type of object that it shows, or none
    // The offsets of the table as ways on the ground.
    using GroundOffsets = std::array<Vector3D, FACINGS>;
    GroundOffsets offGPos{}, offGPos2{}, offGPosClerk{};
    static void Setting_mapchipDataOffGPos();

    Ptr<ShelfData> GetShelfData() const { return shelfData_; }
    int GetTopLandPIdex() const;   // the town point of which it gives most; also 0 where it gives none
    int GetBelongLayoutNo() const; // the layout that it comes from, from 1 on; also 1 where it is in none
    bool IsTableObject() const { return spShelfInfo_ == SPSHELFINFO_TABLE || spShelfInfo_ == SPSHELFINFO_ONE_TABLE; }
};

} // namespace lumistra
