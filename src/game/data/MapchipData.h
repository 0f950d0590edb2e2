#pragma once
// A chip, one kind of floor, wall, door or object of a shop, and how it is drawn.

#include "base/Vector3D.h"
#include "core/Ref.h"
#include "game/data/Names.h"
#include "game/data/columns/MapchipColumns.h"

#include <array>
#include <vector>

namespace lumistra {

class MapchipData : public MapchipColumns {
public:
    enum { DISPMODE_INSERT, DISPMODE_NOW }; // into the list of what stands on the map; at once, in windows
    static constexpr int AUTODOOR_ALPHA = 200, AUTODOOR_ALPHA_DARK = 28, WALL_ALPHA = 100, WALL_ALPHA_DARK = 28, ROOF_ALPHA = 130,
                         ROOF_ALPHA_DARK = 155;
    // By facing, for those who draw what belongs to an object
    static constexpr std::array<CameraPoint, FACINGS> SALE_POS = {{{22, -16}, {23, -13}, {17, -13}, {18, -16}}};
    static constexpr std::array<CameraPoint, FACINGS> KITCHENCOOKING_POS = {{{2, 0}, {7, 7}, {-8, 6}, {-3, 0}}};
    // Parked bicycles: the first one, the way to the next, the frame.
    struct ParkedBicycle {
        CameraPoint at, step;
        int frame;
    };
    static constexpr std::array<ParkedBicycle, FACINGS> BICYCLE_POS = {
        {{{24, 16}, {6, 3}, 0}, {{24, 16}, {6, 3}, 0}, {{36, 5}, {-6, 3}, 3}, {{36, 5}, {-6, 3}, 3}}};

    // Special chips
    inline static Ptr<MapchipData> mapchipData_door, mapchipData_wallIn, mapchipData_wallOut, mapchipData_wallInBase,
        mapchipData_wallOutBase, mapchipData_outRoad;
    using List = std::vector<Ptr<MapchipData>>;
    inline static List mapchipData_roofList, mapchipData_groundInStoreList, mapchipData_wallInList, mapchipData_wallList;

    MapchipData() = default;
    explicit MapchipData(std::string_view line) { TableRow(line).Read(*this); }

    Ptr<ShelfData> shelfData_; // the type of object that it shows, or none
    // The offsets of the table as ways on the ground.
    using GroundOffsets = std::array<Vector3D, FACINGS>;
    GroundOffsets offGPos{}, offGPos2{}, offGPosClerk{};
    static void Setting_mapchipDataOffGPos();

    Ptr<ShelfData> GetShelfData() const { return shelfData_; }
    int GetTopLandPIdex() const;   // the town point of which it gives most
    int GetBelongLayoutNo() const; // the layout that it comes from, from 1 on
    bool IsTableObject() const { return spShelfInfo_ == SPSHELFINFO_TABLE || spShelfInfo_ == SPSHELFINFO_ONE_TABLE; }

    // A chip of the map, or the placed object that it shows.
    static void Draw_mapchip(Graphics& g, int ox, int oy, int frame, const MapchipData& mapchipData, int dispMode, int depth,
                             int draw_alpha, const Shelf* shelf, int shelfDirect, bool isOutStore = false);
    // An object that is not placed yet, with the goods that it would show.
    static void Draw_mapchip2(Graphics& g, int ox, int oy, int frame, const MapchipData& mapchipData, int dispMode, int depth,
                              int draw_alpha, const ShelfData& shelfData, int shelfDirect, bool isOutStore, int goodsDataId);
};

} // namespace lumistra
