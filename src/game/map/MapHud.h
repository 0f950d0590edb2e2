#pragma once
// What stands around the world in both map views: clock, date and purse at the upper right, the strip of menu icons at the left
// edge, and for the shop floor the bar at the bottom.

#include "world/tables/Names.h"

namespace lumistra {

class MapHud {
public:
    static void Draw_topBar(Graphics& g);  // with the menu strip
    static void Draw_topBar2(Graphics& g); // the month's report, and the area that changes the map
    static void Draw_buildCost(Graphics& g, int ox, int oy, int mapIndex); // used and possible
    static void Draw_bottomBar(Graphics& g, int stateCnt);
    static void Draw_quota(Graphics& g); // what the shop has yet to earn, if anything

private:
    static void DrawClock(Graphics& g, int right);
    static void DrawPurse(Graphics& g, int right);
    static void DrawRightColumn(Graphics& g, int right);
    static void DrawSpeedButton(Graphics& g, int x, int y);
    static void DrawMenuStrip(Graphics& g);
    static void DrawShopName(Graphics& g);
};

} // namespace lumistra
