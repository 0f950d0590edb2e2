#pragma once
// Buildings that the player attracts to the town: whether they come is left to chance, and a row of successes brings fame.

#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <vector>

namespace lumistra {

struct BuildingInvitation {
    static void Begin(TownTenantData& tenant, const Tile& address);     // and pays for it
    static std::vector<MapchipTown*> TilesOf(const MapchipTown& place); // of a large building
    static void ClearSite(const MapchipTown& place);                    // it has not come
    static void Finish(const MapchipTown& place, bool isSuccess);
};

} // namespace lumistra
