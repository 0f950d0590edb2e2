#pragma once
// How the chips of shops and of the town are drawn: at once in windows, or into the list of what stands on the map.

#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <array>

namespace lumistra {

// Opacities, by day and in the dark, of what may be seen through
inline constexpr int AUTODOOR_ALPHA = 200, AUTODOOR_ALPHA_DARK = 28, WALL_ALPHA = 100, WALL_ALPHA_DARK = 28, ROOF_ALPHA = 130,
                     ROOF_ALPHA_DARK = 155;
// Where the sign of a sale and ready dishes stand on an object, by its facing
inline constexpr std::array<CameraPoint, FACINGS> SALE_POS = {{{22, -16}, {23, -13}, {17, -13}, {18, -16}}};
inline constexpr std::array<CameraPoint, FACINGS> KITCHENCOOKING_POS = {{{2, 1}, {7, -1}, {-8, -2}, {-3, 1}}}; // on its top

// --- At once. The chip of an object, with what lies on it where it is placed.
void DrawMapchip(Graphics& g, int x, int y, int facing, const MapchipData& chip, const Shelf* placed = nullptr);
// An object that is not placed yet, with the goods that it would show.
void DrawMapchip2(Graphics& g, int x, int y, int facing, const ShelfData& type, int goods);
void DrawMapchipTown(Graphics& g, int x, int y, int frame, const MapchipTownData& chip); // a building whole, from its first tile

// --- Into the list. A chip of the map, or the object that it shows, whose facing comes from the shelf. The frame is that of the
// chip's picture.
void InsertMapchip(CameraPoint at, int frame, const MapchipData& chip, int depth, int brightness, bool isOutside,
                   const Shelf* shelf = nullptr);
void InsertBicycles(const Shelf& shed, CameraPoint at, int depth, int brightness); // parked ones, the first at this depth
void InsertMapchipTown(CameraPoint at, int frame, const MapchipTownData& chip, int brightness);

// How high the box of an object is, without what stands on it.
int GetHeightOfSides(const MapchipData& chip);

// How far a window moves the picture of an object, so that it stands in the middle of a box of this size.
inline constexpr int OBJECT_BOX_WIDTH = 80, OBJECT_BOX_HEIGHT = 49;
CameraPoint GetWindowDrawOffPos(const ShelfData& shelfData);

} // namespace lumistra
