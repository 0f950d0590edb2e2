#pragma once
// How the chips of shops and of the town are drawn: at once in windows, or into the list of what stands on the map.

#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <array>

namespace lumistra {

enum { DISPMODE_INSERT, DISPMODE_NOW };

inline constexpr int AUTODOOR_ALPHA = 200, AUTODOOR_ALPHA_DARK = 28, WALL_ALPHA = 100, WALL_ALPHA_DARK = 28, ROOF_ALPHA = 130,
                     ROOF_ALPHA_DARK = 155;
// By facing, for those who draw what belongs to an object
inline constexpr std::array<CameraPoint, FACINGS> SALE_POS = {{{22, -16}, {23, -13}, {17, -13}, {18, -16}}};
inline constexpr std::array<CameraPoint, FACINGS> KITCHENCOOKING_POS = {{{2, 0}, {7, 7}, {-8, 6}, {-3, 0}}};
// Parked bicycles: the first one, the way to the next, the frame.
struct ParkedBicycle {
    CameraPoint at, step;
    int frame;
};
inline constexpr std::array<ParkedBicycle, FACINGS> BICYCLE_POS = {
    {{{24, 16}, {6, 3}, 0}, {{24, 16}, {6, 3}, 0}, {{36, 5}, {-6, 3}, 3}, {{36, 5}, {-6, 3}, 3}}};

// A chip of the map, or the placed object that it shows.
void DrawMapchip(Graphics& g, int ox, int oy, int frame, const MapchipData& mapchipData, int dispMode, int depth, int draw_alpha,
                 const Shelf* shelf, int shelfDirect, bool isOutStore = false);
// An object that is not placed yet, with the goods that it would show.
void DrawMapchip2(Graphics& g, int ox, int oy, int frame, const MapchipData& mapchipData, int dispMode, int depth, int draw_alpha,
                  const ShelfData& shelfData, int shelfDirect, bool isOutStore, int goodsDataId);
void DrawMapchipTown(Graphics& g, int ox, int oy, int frame, const MapchipTownData& mapchipData, int dispMode, int depth,
                     int town_drawAlpha = 255);

// How far a window moves the picture of an object, so that it stands in the middle of a box of 80 x 49.
CameraPoint GetWindowDrawOffPos(const ShelfData& shelfData);

} // namespace lumistra
