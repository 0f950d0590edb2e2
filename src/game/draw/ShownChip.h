#pragma once
// A chip of a shop that is drawn part by part: at once, as in windows, or into the list of what stands on the map.

#include "game/draw/DrawList.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <climits>

namespace lumistra {

// The box around all that would be drawn, but for its shadows.
struct Extent {
    int left = INT_MAX, top = INT_MAX, right = INT_MIN, bottom = INT_MIN;

    void Add(const Seb& picture, int frame, const CameraPoint& at);
};

struct ShownChip {
    const MapchipData& chip;
    int frame = 0;
    // The object that it shows: a placed one, or only its type with the goods that it would have.
    const Shelf* shelf = nullptr;
    const ShelfData* type = nullptr;
    int goodsId = -1;
    int direct = 0; // its facing

    // Without graphics it joins the list; with an extent it is only measured, as it would be drawn at once.
    Graphics* graphics = nullptr;
    Extent* extent = nullptr;
    CameraPoint at = {};
    int depth = 0, brightness = DrawList::FULL_BRIGHTNESS; // in the list
    bool isOutside = false;

    bool IsNow() const { return graphics || extent; }

    struct Picture {
        int img, seb;
    };
    // At once or into the list, as the case may be: the chip's own picture, and one of what belongs to it.
    void DrawChip(int facing, int depthAdd = 0, const CameraPoint& offset = {}) const;
    void DrawPart(const Picture& part, int partFrame, int partDepth, const CameraPoint& offset) const;
    // Only into the list.
    void Insert(int listType, int id, int partDepth, const Picture& part, int partFrame, const CameraPoint& offset = {}) const;
};

// Tables with their chairs and dishes (Chips_Tables.cpp)
void DrawTable(const ShownChip& table); // for two
void DrawBackyardTable(const ShownChip& table);
void DrawTableForOne(const ShownChip& table);

} // namespace lumistra
