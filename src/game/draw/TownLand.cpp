/*
 * Adds a tile of scenery beyond the town's map if it can be seen. What the tile looks like is read
 * from the map each time and not stored: the nearest edge tile is asked first, then the tile
 * mirrored at the edge, and plain ground is the rest. Only after the test of the view does the
 * tile go to DrawMapchipTown.
 */
#include "game/draw/TownLand.h"

#include "app/ResourceManager.h"
#include "game/draw/Chips.h"
#include "game/draw/MapPicture.h"
#include "game/draw/PictureSets.h"
#include "graphics/image/Image.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"

#include <algorithm>

namespace lumistra {

namespace {

// Clamping keeps both indices on the map, which the unchecked use of the tile needs.
const MapchipTownData& ChipAt(int x, int y) {
    return MapTown::GetMapchip(std::clamp(x, 0, MapTown::MAPCHIP_WNUM - 1), std::clamp(y, 0, MapTown::MAPCHIP_HNUM - 1))
        ->GetMapchipTownData();
}

// As far beyond the edge as the place that it shows is within.
int Mirrored(int index, int count) {
    // With a count of 30, index -2 shows 1 and index 31 shows 28.
    return index < 0 ? -1 - index : index >= count ? 2 * count - 1 - index : index;
}

// Sea and rails are taken from the edge itself, as a mirrored tile could break their line. From
// the mirrored place only woods are used, so no copies of buildings appear outside.
const MapchipTownData& LandAt(Tile place) {
    const MapchipTownData& edge = ChipAt(place.x, place.y);
    if (edge.Check(MapchipTownData::FLAG_SEA) || edge.Check(MapchipTownData::FLAG_LINE)) return edge;
    const MapchipTownData& within = ChipAt(Mirrored(place.x, MapTown::MAPCHIP_WNUM), Mirrored(place.y, MapTown::MAPCHIP_HNUM));
    return within.Check(MapchipTownData::FLAG_FOREST) ? within : *MapchipTownData::mapchipTownData_plain;
}

} // namespace

void InsertTownLand(Graphics& g, Tile place, int brightness) {
    constexpr int BELOW_POINT = 19;
    const ResourceManager& pictures = *PictureSets::GetInstance().resMapChipTown_;
    const MapchipTownData& chip = LandAt(place);
    const CameraPoint at = MapTown::ToCamera(place);
    const Ptr<Image> image = pictures.GetImage(chip.img_);
    const int height = image ? image->GetHeight() : 0;
    // The box ends 19 below the drawing point and is as high as the picture; without a picture its
    // height is 0.
    if (!IsInView(Camera::townView_, at.x, at.y - height + BELOW_POINT, MapTown::STEP_W, height)) return;
    DrawMapchipTown(g, at.x, at.y, LookOf(place, *pictures.seb[chip.seb_]), chip, DISPMODE_INSERT, at.y + 10, brightness);
}

} // namespace lumistra
