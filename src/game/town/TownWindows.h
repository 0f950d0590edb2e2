#pragma once
// The windows about one place of the town. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

namespace lumistra {

Ref<SubForm> MakeTownTileCard(MapchipTown& place);
Ref<SubForm> MakeTownPointCard(int point); // TownTenantData::TP..

int RankOfTownPoint(int value); // 0 to 7, for the icon beside one of a place's values

} // namespace lumistra
