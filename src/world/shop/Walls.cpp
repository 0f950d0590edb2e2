// The walls of a shop follow from its floor: they stand where the rooms end, and doors are let into them.

#include "world/shop/Walls.h"

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/shop/Map.h"
#include "world/shop/ShopMapFile.h"
#include "world/tables/MapchipData.h"

#include <algorithm>

namespace lumistra {

namespace {

bool IsIndoors(const Mapchip& tile) {
    return tile.mapchipDataId_ != -1 &&
           AppData::GetInstance().tables.mapchipData_[tile.mapchipDataId_].type_ == MapchipData::TYPE_IN_STORE;
}

// Between two rooms stands one wall, that of the tile whose inside it shows.
bool HasWallToward(const Map& map, const Mapchip& tile, int side) {
    const Mapchip* neighbour = map.GetMapchip(tile.address_ + FACING_STEPS[side]);
    if (!neighbour) return true;
    const bool showsInside = WALL_SLOTS[2 * side].isInner;
    return neighbour->mapchipDataId_ != tile.mapchipDataId_ && (showsInside || !IsIndoors(*neighbour));
}

void RaiseWalls(Map& map) {
    for (Mapchip& tile : map.mapchip_) {
        if (!IsIndoors(tile)) continue;
        for (int slot = 0; slot < Mapchip::WALLS; ++slot) {
            if (!HasWallToward(map, tile, SideOfWallSlot(slot))) continue;
            const WallSlot& wall = WALL_SLOTS[slot];
            tile.Setting_wallData();
            tile.wallData_[slot] = static_cast<std::uint8_t>(map.GetWallDataId(wall.isInner));
            tile.wallFrame_[slot] = static_cast<std::uint8_t>(wall.frame);
        }
    }
}

// All pieces have an edge, except the last outer ones at the two ends of the shop's front: no room follows behind them.
void MarkEdges(Map& map) {
    constexpr int UPPER_RIGHT = 2, LOWER_LEFT = 5; // the outer pieces next to those ends
    const auto isRoom = [&map](Tile place) {
        const Mapchip* tile = map.GetMapchip(place);
        return tile && IsIndoors(*tile);
    };
    for (Mapchip& tile : map.mapchip_) {
        if (!tile.HasWalls()) continue;
        for (int slot = 0; slot < Mapchip::WALLS; ++slot) {
            bool isEdge = true;
            if (slot == UPPER_RIGHT) isEdge = isRoom(tile.address_ + Tile{0, 1});
            if (slot == LOWER_LEFT) isEdge = isRoom(tile.address_ + Tile{-1, 0});
            int& flags = tile.wallFlag_[slot];
            flags = isEdge ? flags | Mapchip::FLAG_WALL_EDGE : flags & ~Mapchip::FLAG_WALL_EDGE;
        }
    }
}

// The shop's rear walls never hide anybody.
void MarkSeeThrough(Map& map) {
    int minX = map.MAPCHIP_WNUM, maxY = -1;
    for (const Mapchip& tile : map.mapchip_) {
        if (!tile.HasWalls()) continue;
        minX = std::min(minX, tile.address_.x);
        maxY = std::max(maxY, tile.address_.y);
    }
    for (Mapchip& tile : map.mapchip_) {
        for (int slot = 0; slot < tile.wallData_.Length(); ++slot) {
            const int side = SideOfWallSlot(slot);
            const bool isRear = (side == GameConstants::DIRECT_UP && tile.address_.y == maxY) ||
                                (side == GameConstants::DIRECT_LEFT && tile.address_.x == minX);
            if (tile.wallData_[slot] != Mapchip::NO_WALL && !isRear) tile.wallFlag_[slot] |= Mapchip::FLAG_WALL_ALPHA;
        }
    }
}

// Turns the wall piece at a door into one with a gap. The piece belongs to the tile on either side of the door.
void OpenWall(Mapchip& tile, Mapchip& behind, int slot, int chip, int frame) {
    const int slotBehind = WALL_SLOTS[slot].behind;
    const auto open = [&](Mapchip& owner, int at) {
        if (!owner.HasWalls() || owner.wallData_[at] == Mapchip::NO_WALL) return false;
        owner.wallData_[at] = static_cast<std::uint8_t>(chip);
        owner.wallFrame_[at] = static_cast<std::uint8_t>(frame);
        return true;
    };
    if (!open(tile, slot)) open(behind, slotBehind);
}

} // namespace

void Map::Set_wallInfo(bool isRegistAutoDoor) {
    RaiseWalls(*this);
    MarkEdges(*this);
    for (const ShopMapEntry& door : mapDoorList_) {
        const bool leadsAlongX = door.frame == AutoDoor::ALONG_X;
        const HalfTile behind = door.at + (leadsAlongX ? Tile{1, 0} : Tile{0, -1});
        if (!IsInMap2(behind)) continue;
        Mapchip& farTile = mapchip_.At(behind.InTile());
        const bool leadsInside = IsIndoors(farTile);
        // With a gap a wall has the frames that whole pieces of its kind leave free: 0 and 1 at the street, 2 and 3 inside.
        const int frame = (leadsInside ? 2 : 0) + (leadsAlongX ? 0 : 1);
        // A door in the left edge, at x = -1, counts as on tile 0. That has no wall on its right, so the one on its left opens.
        if (leadsAlongX || door.frame == AutoDoor::ALONG_Y) // others leave the wall as it is
            OpenWall(mapchip_.At(door.at.InTile()), farTile, FindWallSlot(door.at, leadsAlongX), GetWallDataId(leadsInside),
                     frame);
        if (isRegistAutoDoor) Regist_autoDoor(door, !leadsInside);
    }
    MarkSeeThrough(*this);
}

void Map::SetDoorInData(const MapchipData& wallInData) {
    doorInData_ = wallInData.doorInData_;
}

} // namespace lumistra
