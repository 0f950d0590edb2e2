#pragma once
// A town chip, one tile of the town's picture. Large buildings consist of several.

#include "core/Array.h"
#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"
#include "world/tables/columns/MapchipTownColumns.h"

#include <span>
#include <string_view>
#include <vector>

namespace lumistra {

class MapchipTownData : public MapchipTownColumns {
public:
    struct Part {
        Tile offset; // from the building's first tile
        int order;   // the number of the part, dataIndex_: its chip is so many rows behind that of part 0
    };
    // The parts of a building by DRAWTYPE_..., in the order in which they are drawn, and their offsets by the number of the part.
    static const Ints<int, DRAWTYPE_MAX, std::span<const Part>> DRAWTYPE_ADDRESS;
    static const Ints<int, DRAWTYPE_MAX, std::span<const Tile>> DRAWTYPE_ADDRESS_DATAINDEX;

    inline static Ptr<MapchipTownData> mapchipTownData_vacant, mapchipTownData_plain;
    inline static std::vector<Ptr<MapchipTownData>> initBuildingList, storeList; // of new towns; of shops

    MapchipTownData() = default;
    explicit MapchipTownData(std::string_view line) { TableRow(line).Read(*this); }

    Ptr<TownTenantData> townTenantData_; // the building that it belongs to, or none

    Ptr<TownTenantData> GetTownTenantData() const { return townTenantData_; }
    static Ptr<MapchipTownData> GetRoadDataFromInfo(int roadInfo); // the road of this shape, or none
    CameraPoint GetDrawCenterOffPos() const;                       // from the first tile to the middle of the building
};

} // namespace lumistra
