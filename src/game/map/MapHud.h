#pragma once
// What stands around the world in both map views: clock, date and purse at the upper right, the strip of menu icons at the left
// edge, and for the shop floor the bar at the bottom.

#include "world/tables/Names.h"

namespace lumistra {

class MapHud {
public:
    static void Draw_topBar(Graphics& g);  // with the menu strip
    static void Draw_topBar2(Graphics& g); // the month's report, and the area that changes the map
    static void Draw_buildCost(Graphics& g, int ox, int oy, int mapIndex); // of the shop's objects, and what it has room for
    static void Draw_bottomBar(Graphics& g, int stateCnt);
    static void Draw_quota(Graphics& g); // what the shop has yet to earn, if anything

    static constexpr int MENU_SLIDE = 4; // repaints in which the menu strip slides in or out
};

} // namespace lumistra
