#pragma once
// The picture of the town.

#include "game/draw/MapPicture.h"
#include "world/tables/Names.h"

namespace lumistra {

class Train;

void DrawTown(Graphics& g); // the sky at once, everything else into the draw list
void InsertTrain(const Train& train);
void DrawTileFrame(Graphics& g, const Tile& tile, int corners); // WHITE_CORNERS or RED_CORNERS; at once
void InsertBorderOfTown(const Border& border);                  // unused: only the roads in a border of the view

} // namespace lumistra
