#pragma once
// Building in a shop: where the object in hand may stand, what the work costs, and the work itself. All of it happens at the
// cursor; BuildingWork keeps what the player is at.

#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <cstdint>

namespace lumistra {

class Placing {
public:
    static constexpr int NO_SIDE = -1;
    static Ptr<ShelfData> GetSelectShelfData();  // that is built; none while moving or removing
    static Ptr<ShelfData> GetObjectInHand();     // the same, or what is moved
    static bool HasRange(const ShelfData& type); // people feel its hearts
    // Pays for its key, so the caller asks first whether the player can. The first goods for it are found, too.
    static void Unlock(const Map& map, ShelfData& type);

    // --- Where it may stand. The player hears why not.
    static bool HasRoomFor(const Map& map, const ShelfData& type); // a shop takes only so much
    // May the present work be done? chBuildCost: also whether the shop has room left for it.
    static bool ChBuild_shlef(Map& map, bool chBuildCost);
    static bool ChBuild(Map& map, const HalfTile& place, int buildMode, bool updateHelpMsg); // the same for one half-tile
    static void TurnToWall(const Map& map); // what hangs, to the wall at the cursor
    static void Update_buildable();         // the marks of where it may go
    static void ClearMarks(Map& map);
    static void Mark(Map& map, const HalfTile& place, int firstFlag); // of the flags for the quarters of a tile

    // --- The work (Placing_Work.cpp)
    static std::int64_t GetBuildPrice(Map& map);
    static void Turn();
    static bool BuildNew(Map& map); // false: another one like it cannot follow
    static void BuildRoad(Map& map);
    static void Remove(Map& map, const Ref<Shelf>& shelf);
    static void RemoveRoad(Map& map);
    static void TakeForMove(const Ref<Shelf>& shelf);
    static void PlaceMoved(Map& map);
    static void FinishMove(Map& map); // it stands, or stays where it was
};

} // namespace lumistra
