#pragma once
// The town: the grid of tiles on which shops, parks, roads and buildings stand. World::mapchipTown_ holds the tiles,
// World::mapTown_ this map.

#include "base/Vector3D.h"
#include "world/save/SavedFields.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <cstdint>
#include <span>

namespace lumistra {

class MapTown : public SavedRecord<MapTown> {
public:
    MapTown() = default;

    static constexpr int STEP_W = 40, STEP_H = 20; // a tile on the screen
    // The places to touch over signs of parks and of free plots.
    static constexpr int TOWN_GETCHANCE_RECT_W = 47, TOWN_GETCHANCE_RECT_H = 13;
    static constexpr int TOWN_VACANT_RECT_W = 47, TOWN_VACANT_RECT_H = 13;

    // --- The tiles of the current town
    inline static int MAPCHIP_WNUM = 0, MAPCHIP_HNUM = 0;
    inline static Tile MYSTORE_INIT_ADDRESS; // where the map file wants the first shop
    // The drawing point of a tile, at the left corner of its diamond's middle line.
    static constexpr ScreenPoint MAPCHIP_SPOS(const Tile& tile) {
        return {STEP_W / 2 * (tile.x + tile.y), STEP_H / 2 * (tile.y - tile.x) + 10};
    }
    static CameraPoint ToCamera(const Tile& tile); // the same in the view
    static ScreenPoint MAPCHIP_TOP_SPOS() { return {0, MAPCHIP_SPOS({0, MAPCHIP_HNUM - 1}).y + 100}; }
    static ScreenPoint MAPCHIP_BTM_SPOS() { return {0, MAPCHIP_SPOS({MAPCHIP_WNUM - 1, 0}).y - 100}; }
    static bool IsInMap(int x, int y) { return GetMapchip(x, y) != nullptr; }
    static bool IsInMap(const Tile& tile) { return IsInMap(tile.x, tile.y); }
    static MapchipTown* GetMapchip(int x, int y); // none outside the town
    static MapchipTown* GetMapchip(const Tile& tile) { return GetMapchip(tile.x, tile.y); }
    static int GetTownTenantCategoryNum(const TownTenantDataCategory& category); // tiles, not buildings

    // --- Building the town
    static void CreateMap(int townMapDataId); // into AppData, from the map archive
    void LoadMap(std::span<const std::uint8_t> data);
    static void UpdateAllRoadSeb(); // gives each road the piece that joins its neighbours
    static int GetInitBuildingLandPoint(const MapchipTownData& mapchip, int element);

    // --- The view when the town was left; the zoom is always that of the view, whatever was set
    Vector3D saveCameraPos_, saveCursorPos_; // read directly: the functions are unused
    int saveScale_ = 100;
    void SetSaveCameraPos(const Vector3D& pos) { saveCameraPos_ = pos; }
    void SetSaveCursorPos(const Vector3D& pos) { saveCursorPos_ = pos; }
    void SetSaveScale(int scale) { saveScale_ = scale; }
    const Vector3D& BackSaveCameraPos() const { return saveCameraPos_; }
    const Vector3D& BackSaveCursorPos() const { return saveCursorPos_; }
    static int BackSaveScale();

    static void SavedFields(auto& io, auto& self) { io.Object(self.saveCameraPos_), io.Object(self.saveCursorPos_); }
};

} // namespace lumistra
