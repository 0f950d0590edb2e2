// What it costs people to cross each half-tile of a shop, and where there is no way.

#include "world/shop/Routes.h"

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/shop/Walls.h"
#include "world/tables/MapchipData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int COST_CLERK = 100;
constexpr int COST_INSTORE_DOOR = 10000000; // guests stay out of the back yard
constexpr int COST_OUT_ROAD = 1050, COST_OUT_ROAD_NIGHT = 50;
constexpr int HOURS_BEFORE = 5; // the road is busy from so long before opening until so long before closing

void Close(Map& map, MiniNode& node, int direction) {
    node.isNotRoute_[direction] = true;
    if (MiniNode* next = map.miniNode_.Find(node.address2_ + GameConstants::DIRECT[direction]))
        next->isNotRoute_[Opposite(direction)] = true;
}

// People keep off the road outside while the shop draws guests, and take it at night. One row serves all shops.
void SetCostOfRoadOutside() {
    const UserData& player = UserData::GetInstance();
    const int open = player.company.figures_.opens;
    const int close = player.company.figures_.closes;
    const int hour = GameClock::timeDay_disp_hour;
    const bool isBusy = close == OpeningHoursData::NEVER_CLOSES || (open - HOURS_BEFORE <= hour && hour <= close - HOURS_BEFORE);
    MapchipData::mapchipData_outRoad->walkCost_ = isBusy ? COST_OUT_ROAD : COST_OUT_ROAD_NIGHT;
}

void SetCostsOfGround(Map& map) {
    for (MiniNode& node : map.miniNode_) {
        const MapchipData* ground = node.roadDataId_ == -1 ? map.GetMapchipData(node.address2_.InTile())
                                                           : &AppData::GetInstance().tables.mapchipData_[node.roadDataId_];
        node.haveCost_base.fill(ground ? ground->walkCost_ : 0);
        node.haveCost_base_clerk.fill(COST_CLERK);
    }
}

// Guests hardly walk against an arrow: away from its object, over two rows of three cells.
void AddCostsOfArrows(Map& map) {
    constexpr std::int64_t COST_MAX = COST_INSTORE_DOOR * 10; // where several arrows meet
    for (const Ref<Shelf>& shelf : map.shelfList_) {
        if (!shelf->GetShelfData().Check(ShelfData::FLAG_ARROW_SHELF)) continue;
        const int arrow = 3 - shelf->direct_; // an arrow with facing d points to 3 - d
        const int direction = Opposite(arrow);
        const Tile along = GameConstants::DIRECT[direction], across = {along.y, along.x};
        for (int row = 1; row <= 2; ++row) {
            for (int side = -1; side <= 1; ++side) {
                const HalfTile place = shelf->address2_ + Tile{along.x * row + across.x * side, along.y * row + across.y * side};
                MiniNode* node = map.miniNode_.Find(place);
                if (!node) continue;
                int& cost = node->haveCost_base[direction];
                cost = static_cast<int>(std::min(cost * std::int64_t{Map::BASECOSTMULTI_ARROW_REVERSE}, COST_MAX));
            }
        }
    }
}

void SetCostsOfThings(Map& map) {
    const auto set = [&map](const HalfTile& place, int cost) {
        MiniNode* node = map.miniNode_.Find(place);
        if (!node) return;
        node->haveCost_base.fill(cost);
        node->haveCost_base_clerk.fill(cost);
    };
    for (const Ref<Item>& item : map.itemList_)
        if (item->type_ == Item::TYPE_TRASH && item->state_ != Item::STATE_DELETE) set(item->address2_, Map::BASECOST_TRASH);
    for (const Ref<Shelf>& shelf : map.shelfList_)
        for (const HalfTile& place : shelf->GetBelongAddress2()) set(place, Map::BASECOST_SHELF);
}

void SetCostsOfInnerDoors(Map& map) {
    // A shop without a plot is being built and counts as one with rooms.
    if (map.store_ && map.store_->GetStoreFormData().regiType_ == StoreFormData::REGITYPE_FOODSTAND) return;
    for (const AutoDoor& door : map.autoDoorList_) {
        if (door.IsEntrance() || door.First().x == -1) continue;
        const int direction = door.frame == AutoDoor::ALONG_X ? GameConstants::DIRECT_LEFT : GameConstants::DIRECT_UP;
        map.miniNode_.At(door.First()).haveCost_base[direction] = COST_INSTORE_DOOR;
    }
}

// Walls of the street side have the frames 2 and 3, those of the rooms 0 and 1 (WALL_SLOTS). The other two frames of each have a
// door in them.
bool IsWallBlocking(const Mapchip& tile, int slot) {
    const int wall = tile.wallData_[slot], frame = tile.wallFrame_[slot];
    if (wall == Mapchip::NO_WALL) return false;
    const int type = AppData::GetInstance().tables.mapchipData_[wall].type_;
    if (type == MapchipData::TYPE_WALL_OUT) return frame != 0 && frame != 1;
    if (type == MapchipData::TYPE_WALL_IN) return frame != 2 && frame != 3;
    return true;
}

void CloseWalls(Map& map) {
    for (const Mapchip& tile : map.mapchip_) {
        for (int slot = 0; slot < tile.wallData_.Length(); ++slot) {
            if (!IsWallBlocking(tile, slot)) continue;
            const WallSlot& wall = WALL_SLOTS[slot];
            Close(map, map.miniNode_[2 * tile.address_.y + wall.y][2 * tile.address_.x + wall.x], SideOfWallSlot(slot));
        }
    }
}

void CloseGroundWithoutWay(Map& map) {
    for (MiniNode& node : map.miniNode_) {
        const MapchipData* ground = map.GetMapchipData(node.address2_.InTile());
        if (ground && ground->Check(MapchipData::FLAG_GROUND_ABLE_MOVE)) continue;
        for (int d = 0; d < FACINGS; ++d) Close(map, node, d);
    }
}

} // namespace

void Routes::Update_miniNodeInfo(Map& map) {
    SetCostOfRoadOutside();
    SetCostsOfGround(map);
    AddCostsOfArrows(map);
    SetCostsOfThings(map);
    SetCostsOfInnerDoors(map);
    CloseWalls(map);
    CloseGroundWithoutWay(map);
}

} // namespace lumistra
