#pragma once
// The land around a shop's map, so that the shop stands in a town: streets, pavements and lawns that end at the edge of the map
// go on, and between them lie the neighbours' homes and gardens. Nobody can go there.

#include "world/tables/Places.h"

namespace lumistra {

class Map;
class MapchipData;

// The ground of one tile, in one of its chip's looks.
void InsertGround(Tile place, const MapchipData& chip, CameraPoint at, int brightness);

class MapLand {
public:
    explicit MapLand(const Map& map);
    void InsertTile(Tile place) const; // one outside the map

private:
    static constexpr int PLOT = 3; // tiles to a side; the last ones are lawn

    const MapchipData* WayAt(Tile place) const;
    bool IsPlot(Tile corner) const;
    bool IsOnPlot(Tile place) const;
    void InsertPlot(Tile corner, CameraPoint at) const;

    const Map& map_;
    const MapchipData *lawn_ = nullptr, *neighbours_ = nullptr;
};

} // namespace lumistra
