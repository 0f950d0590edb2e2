#pragma once
// The marks on a shop's floor: the frame around an object's place, outlines of half-tiles, the arrow that shows which way an
// object faces.

#include "world/tables/Names.h"
#include "world/tables/Places.h"

namespace lumistra {

class BuildMarks {
public:
    enum RectTypes { RECTTYPE_SELECT, RECTTYPE_INTEREST };

    // The frame of an object of this size (ShelfData::MAPCHIPPATTERN_) at the camera point of its half-tile, white or red. The
    // red one may have a hammer, which swings with the count.
    static void Draw_buildRect(Graphics& g, int ox, int oy, int mapchipPattern, int direct, bool isDestruct = false,
                               int count = 0, bool isHammer = true);
    static void Draw_buildRect(Graphics& g, const Shelf& shelf);
    // isInsert: sorted among what stands on the floor, instead of over it.
    static void Draw_selectRect(Graphics& g, const HalfTile& place, bool red = false, RectTypes type = RECTTYPE_SELECT,
                                bool isInsert = false, int count = 0);
    static void Draw_buildArrow(Graphics& g, const CameraPoint& place, int buildDirect, const ShelfData& shelfData,
                                bool isInsert = false);
    static void Draw_buildSelectEffect(Graphics& g, const HalfTile& place, int count); // swells and fades
    static void Draw_roadDestructLine(Graphics& g, HalfTile address_end, int count);   // the path that would be taken away

    static CameraPoint ToCamera(const HalfTile& place); // where a half-tile of the shown shop is drawn
};

} // namespace lumistra
