#include "game/draw/PictureSets.h"

#include "app/ResourceManager.h"
#include "core/Lasting.h"
#include "world/GameConstants.h"

namespace lumistra {

PictureSets::PictureSets() = default;
PictureSets::~PictureSets() = default;

// Never destroyed: whatever still runs at the end of the program may ask for it.
PictureSets& PictureSets::GetInstance() {
    static PictureSets& instance = Lasting(new PictureSets);
    return instance;
}

void PictureSets::ChangeMapchipTownResourceManager(int season) {
    if (!resCom_) return; // the game has not loaded its pictures yet
    if (resMapChipTown_) resMapChipTown_->Dispose();
    resMapChipTown_ = New<ResourceManager>();
    resMapChipTown_->Load(GameConstants::RS_RESOURCE, GameConstants::RSRES_MAPCHIPTOWN00 + season);
}

} // namespace lumistra
