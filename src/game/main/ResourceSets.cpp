#include "game/main/ResourceSets.h"

#include "app/ResourceManager.h"
#include "game/main/AppData.h"
#include "game/sim/GameClock.h"
#include "game/sim/player/UserData.h"

namespace lumistra {

ResourceSets::ResourceSets() = default;
ResourceSets::~ResourceSets() = default;

void ResourceSets::ChangeMapchipTownResourceManager(bool isForceUpdate) {
    const int season = GameClock::GetSeason(AppData::GetInstance().Int(AppData::SAVEI_MONTH));
    std::int32_t& shown = UserData::GetInstance().shopManageP_[UserData::SHOPMANAGEP_TOWN_RESOURCE];
    if (season == shown && !isForceUpdate) return;
    shown = season;
    if (!resCom_) return; // a game without a screen
    if (resMapChipTown_) resMapChipTown_->Dispose();
    resMapChipTown_ = New<ResourceManager>();
    resMapChipTown_->Load(GameConstants::RS_RESOURCE, GameConstants::RSRES_MAPCHIPTOWN00 + season);
}

} // namespace lumistra
