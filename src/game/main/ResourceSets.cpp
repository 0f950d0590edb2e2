/*
 * Swaps the town's map-chip pictures for those of another season, disposing of the old set before
 * loading the new one.
 */
#include "game/main/ResourceSets.h"

#include "app/ResourceManager.h"
#include "game/main/GameConstants.h"

namespace lumistra {

ResourceSets::ResourceSets() = default;
ResourceSets::~ResourceSets() = default;

void ResourceSets::ChangeMapchipTownResourceManager(int season) {
    if (!resCom_) return; // the game has not loaded its pictures yet
    if (resMapChipTown_) resMapChipTown_->Dispose();
    resMapChipTown_ = New<ResourceManager>();
    // The season is an offset, so the seasons' resource numbers must follow one another from
    // RSRES_MAPCHIPTOWN00.
    resMapChipTown_->Load(GameConstants::RS_RESOURCE, GameConstants::RSRES_MAPCHIPTOWN00 + season);
}

} // namespace lumistra
