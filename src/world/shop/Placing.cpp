// Where an object may stand or hang, cell by cell. Each rule answers with the reason against it, which the player reads.

#include "world/shop/Placing.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/shop/Walls.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

Ptr<ShelfData> Placing::GetSelectShelfData() {
    const int index = ShelfData::buildGameDataIndex;
    if (index < 0) return nullptr;
    return &AppData::GetInstance().tables.shelfData_[index];
}
// While an object is being moved, its own type counts and the chosen index is ignored; in other
// modes the index decides.
Ptr<ShelfData> Placing::GetObjectInHand() {
    if (ShelfData::buildMode != ShelfData::TBMODE_M_TENANT2) return GetSelectShelfData();
    return ShelfData::buildSelectShelf ? &ShelfData::buildSelectShelf->GetShelfData() : nullptr;
}

bool Placing::HasRange(const ShelfData& type) {
    return type.effRangeType_ != -1;
}

namespace {

using Reason = const char*; // none where the object may stand; empty: it may not, and nothing is said

bool IsAtDoor(const Map& map, HalfTile place) {
    return std::ranges::any_of(map.autoDoorList_, [place](const AutoDoor& door) { return door.IsInTrigger(place); });
}

// --- On the floor

Reason WhyNotOnFloor(const Map& map, HalfTile place, const ShelfData& type) {
    // The message goes by the ground that the type needs, so the messages must lie in the order of
    // the setPlace_ values, counted from the INSTORE one.
    if (map.GroundAt(place.InTile()) != type.setPlace_)
        return ShelfData::TBMODE_HELPMSG_NOTBUILD.at(ShelfData::TMMODE_HELPMSG_NOTBUILD_INSTORE + type.setPlace_);
    const MapchipData& floor = *map.GetMapchipData(place.InTile());
    if (type.setPlace_ == ShelfData::SETPLACE_OUTSTORE &&
        (!floor.Check(MapchipData::FLAG_GROUND_ABLE_MOVE) || floor.type_ == MapchipData::TYPE_FLOOR_OUT))
        return ShelfData::TBMODE_HELPMSG_NOTBUILD[ShelfData::TMMODE_HELPMSG_NOTBUILD_OUTSTORE_WALK];
    const auto isSameLayer = [&type](const Shelf* other) { return other->GetShelfData().setType_ == type.setType_; };
    return std::ranges::any_of(map.ShelvesAt(place), isSameLayer) ? ShelfData::TBMODE_HELPMSG_NOTSELECT : nullptr;
}

// --- On a wall

// A wall piece of the tile itself shows the room, one of the tile behind it the front of the shop.
bool HasWall(const Map& map, HalfTile place, int slot, bool isOutside) {
    // From outside, the wall belongs to the neighbouring tile, so the check steps one tile over
    // and takes the slot that WALL_SLOTS pairs with this one. Frames 0 and 1 count as inside, 2
    // and above as outside.
    const WallSlot& wall = WALL_SLOTS[slot];
    const Tile tile = isOutside ? place.InTile() + FACING_STEPS[SideOfWallSlot(slot)] : place.InTile();
    const int piece = isOutside ? wall.behind : slot;
    const Mapchip* const chip = map.GetMapchip(tile);
    constexpr int FIRST_OUTER_FRAME = 2; // with a door in it a wall has the frames of the other kind: nothing hangs there
    return chip && chip->HasWalls() && chip->wallData_[piece] != Mapchip::NO_WALL &&
           (chip->wallFrame_[piece] >= FIRST_OUTER_FRAME) == isOutside;
}

// The side of the place on which it would hang; in a corner the one that the player has turned it to.
int FindHangingSide(const Map& map, HalfTile place, const ShelfData& type) {
    // Tries two walls, one for each axis. The first found stays unless the second is on the side
    // in buildMapchipDirect: with sides 0 and 1 found in that order, direction 1 gives 1 and
    // direction 3 gives 0. Without a wall the result is NO_SIDE.
    int side = Placing::NO_SIDE;
    for (const bool isAcrossX : {false, true}) {
        const int slot = FindWallSlot(place, isAcrossX);
        if (!WALL_SLOTS[slot].isInner) continue; // it would face away
        if (!HasWall(map, place, slot, type.setPlace_ == ShelfData::SETPLACE_OUTSTORE)) continue;
        if (side == Placing::NO_SIDE || SideOfWallSlot(slot) == ShelfData::buildMapchipDirect) side = SideOfWallSlot(slot);
    }
    return side;
}

Reason WhyNotOnWall(const Map& map, HalfTile place, const ShelfData& type) {
    const int side = FindHangingSide(map, place, type);
    // In a corner two decorations can share a half-tile, as only one on the same side blocks.
    const auto isInTheWay = [side](const Shelf* other) {
        return other->GetShelfData().setType_ == ShelfData::SETTYPE_WALLHANGING && other->direct_ == side;
    };
    const bool isFree = side != Placing::NO_SIDE && map.GroundAt(place.InTile()) == type.setPlace_ &&
                        std::ranges::none_of(map.ShelvesAt(place), isInTheWay);
    return isFree ? nullptr : ShelfData::TBMODE_HELPMSG_NOTSELECT;
}

// Looks only at the tile of the second cell, on the axis in which the two differ. Cells of one
// tile have no wall between them.
bool IsWallBetween(const Map& map, HalfTile from, HalfTile to) {
    const Mapchip* const chip = map.GetMapchip(to.InTile());
    return from.InTile() != to.InTile() && chip && chip->HasWalls() &&
           chip->wallData_[FindWallSlot(to, from.x != to.x)] != Mapchip::NO_WALL;
}

// Null means that nothing speaks against the place, also when nothing is in hand. Doors are
// checked first, so near one the player reads that reason even if the ground is wrong too.
Reason WhyNot(const Map& map, HalfTile place, int buildMode) {
    switch (buildMode) {
    case ShelfData::TBMODE_B_TENANT:
    case ShelfData::TBMODE_M_TENANT2: {
        const Ptr<ShelfData> type = Placing::GetObjectInHand();
        if (!type) return nullptr;
        if (IsAtDoor(map, place)) return ShelfData::TBMODE_HELPMSG_NEAR_DOOR;
        return type->setType_ == ShelfData::SETTYPE_WALLHANGING ? WhyNotOnWall(map, place, *type)
                                                                : WhyNotOnFloor(map, place, *type);
    }
    case ShelfData::TBMODE_B_ROAD1:
        return map.GroundAt(place.InTile()) == Placing::GetSelectShelfData()->setPlace_ ? nullptr
                                                                                        : ShelfData::TBMODE_HELPMSG_NOTSELECT;
    // In this mode the place must hold an object. The empty text refuses without a message, since
    // Explain passes over it.
    case ShelfData::TBMODE_M_TENANT1: return map.ShelvesAt(place).empty() ? "" : nullptr;
    default: return nullptr;
    }
}

// A wide decoration hangs on one straight piece of wall.
bool IsOnOneWall(const Map& map, const std::vector<HalfTile>& cells, const ShelfData& type) {
    // Equal sides are not enough, as a cross wall may stand between the cells. The caller must
    // pass at least two cells.
    return FindHangingSide(map, cells[0], type) == FindHangingSide(map, cells[1], type) &&
           !IsWallBetween(map, cells[0], cells[1]);
}

// What has just been built stays told.
void Explain(std::string_view reason) {
    if (!reason.empty() && ShelfData::tbmode_helpMsg != ShelfData::TBMODE_HELPMSG_BUILD) ShelfData::SetHelpMsg(reason);
}

} // namespace

// Tests the pointer and not the text, so an empty reason still refuses. A place off the map is
// refused without a message.
bool Placing::ChBuild(Map& map, const HalfTile& place, int buildMode, bool updateHelpMsg) {
    if (!map.IsInMap2(place)) return false;
    const Reason reason = WhyNot(map, place, buildMode);
    if (reason && updateHelpMsg) Explain(reason);
    return !reason;
}

// Reaching the limit exactly is allowed: with a limit of 100, a cost of 95 takes an object of 5
// but not one of 6.
bool Placing::HasRoomFor(const Map& map, const ShelfData& type) {
    return map.GetStoreBuildCost() + type.buildCostPt_ <= map.GetStoreBuildCostMax();
}

bool Placing::ChBuild_shlef(Map& map, bool chBuildCost) {
    const HalfTile place = Camera::camera_address2;
    if (!map.IsInMap2(place)) return false;
    const Ptr<ShelfData> type = GetObjectInHand();
    if (!type) return ChBuild(map, place, ShelfData::buildMode, true);
    // A move skips the cost, as it adds no object. For a new one the cost comes before the cells,
    // so its message wins.
    if (chBuildCost && ShelfData::buildMode != ShelfData::TBMODE_M_TENANT2 && !HasRoomFor(map, *type)) {
        AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_INIT_BUILDCOST_MAX);
        ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_OVERCOST);
        return false;
    }
    const std::vector<HalfTile> cells = ShelfData::GetFootprint(*type, ShelfData::buildMapchipDirect, place);
    const bool isFree =
        std::ranges::all_of(cells, [&map](const HalfTile& cell) { return ChBuild(map, cell, ShelfData::buildMode, true); });
    // Each cell can be free by itself while the two hang round a corner, so a wide decoration is
    // checked once more as a whole.
    const bool isWideDecoration = type->setType_ == ShelfData::SETTYPE_WALLHANGING && cells.size() >= 2;
    if (!isFree || !isWideDecoration || IsOnOneWall(map, cells, *type)) return isFree;
    Explain(ShelfData::TBMODE_HELPMSG_NOTSELECT);
    return false;
}

void Placing::TurnToWall(const Map& map) {
    const Ptr<ShelfData> type = GetObjectInHand();
    if (!type || type->setType_ != ShelfData::SETTYPE_WALLHANGING || !map.IsInMap2(Camera::camera_address2)) return;
    // The present direction is preferred, so a corner keeps the player's choice. ChBuild_shlef
    // lays the footprint by it, so a turn can change the cells checked.
    const int side = FindHangingSide(map, Camera::camera_address2, *type);
    if (side != NO_SIDE) ShelfData::buildMapchipDirect = side;
}

// --- Marks

void Placing::ClearMarks(Map& map) {
    constexpr int MARKS = 0xFF;
    for (Mapchip& chip : map.mapchip_) chip.flag_ &= ~MARKS;
}
void Placing::Mark(Map& map, const HalfTile& place, int firstFlag) {
    // firstFlag must be the flag of quarter 0. Odd x and even y give quarter 2, so
    // FLAG_BUILD_NOT_ENTRANCE0 becomes 16 << 2 = 64, which is FLAG_BUILD_NOT_ENTRANCE2.
    constexpr int QUARTERS[2][2] = {{3, 0}, {2, 1}}; // by odd x and odd y
    if (Mapchip* const chip = map.GetMapchip(place.InTile())) chip->flag_ |= firstFlag << QUARTERS[place.x & 1][place.y & 1];
}

// Doors stay free; what hangs shows where it can.
void Placing::Update_buildable() {
    Map& map = *AppData::GetInstance().world.GetNowMap();
    // Comes before the early return, or marks would remain after the hand is emptied.
    ClearMarks(map);
    const Ptr<ShelfData> type = GetObjectInHand();
    if (!type) return;
    const bool hangs = type->setType_ == ShelfData::SETTYPE_WALLHANGING;
    for (int y = 0; y < map.MAPCHIP_HNUM2; ++y)
        for (int x = 0; x < map.MAPCHIP_WNUM2; ++x) {
            const HalfTile place = {x, y};
            if (IsAtDoor(map, place)) Mark(map, place, Mapchip::FLAG_BUILD_NOT_ENTRANCE0);
            // Asks without messages, or the scan would overwrite what the player is being told.
            if (hangs && ChBuild(map, place, ShelfData::buildMode, false)) Mark(map, place, Mapchip::FLAG_BUILD_ABLE0);
        }
}

} // namespace lumistra
