#pragma once
// The picture of a shop. Nearly all of it goes into the draw list, which sorts by depth.

#include "game/draw/MapPicture.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

namespace lumistra {

void DrawShopFloor(Graphics& g, const Map& map);               // the sky at once, ground, walls, doors and objects into the list
void InsertBorderOfShop(const Map& map, const Border& border); // unused: only what lies in a border of the view
int BrightnessAt(const Map& map, Tile tile);                   // 0 to 255

// --- ShopFloor_Objects.cpp
void InsertObject(const Map& map, const Shelf& shelf);

// --- ShopFloor_Items.cpp
void InsertPeopleAndItems(const Map& map);
void DrawHearts(Graphics& g, const Map& map); // at once: they fly over everything

} // namespace lumistra
