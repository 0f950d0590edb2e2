#pragma once
// What the pictures of the shop floor and of the town have in common: the sky behind the map and the question what is in view.

#include "world/tables/Places.h"

#include <array>

namespace lumistra {

class Graphics;
class Seb;
struct MapViewState;

// The columns from left to right and the rows from bottom to top that hold every tile in view. As the map lies aslant, they hold
// others, too.
struct VisibleTiles {
    int left, top, right, bottom;

    bool Contains(const Tile& tile) const { return tile.x >= left && tile.x <= right && tile.y >= bottom && tile.y <= top; }
};
// `tileAt` says which tile lies at a point of the world picture.
VisibleTiles GetVisibleTiles(const MapViewState& view, Tile (*tileAt)(const ScreenPoint&));

bool IsInView(const MapViewState& view, int x, int y, int width, int height);
// Unused: a border of the view; its widths are those at the top, right, bottom and left, 0 for none.
using Border = std::array<int, 4>;
bool IsInBorder(const MapViewState& view, const Border& border, int x, int y, int width, int height);

// Which frame a tile shows: one of its chip's looks, scattered so that neighbours differ and each tile keeps its own.
int LookOf(const Tile& tile, const Seb& looks);

// The frame around a place has four corners: the upper, right, lower and left one. In RESCOM_SEB_BUILDRECT they begin here.
constexpr int WHITE_CORNERS = 0, RED_CORNERS = 4;

// Marks and signs hop twice in each round of steps and rest for what is left of it. How high they are now.
int HopOfMark(int count, int round, float height);

bool HasNightLight(); // lamps and windows are lit

// The season that the town shows, as the shop's pictures count it: 0 summer, autumn, winter, 3 spring.
int GetSeasonOfPictures();

// The sky runs from the top of the map to its bottom, given as heights in the world picture, so it moves with the camera.
void DrawSky(Graphics& g, const MapViewState& view, int mapTop, int mapBottom);

} // namespace lumistra
