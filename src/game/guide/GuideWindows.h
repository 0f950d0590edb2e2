#pragma once
// The windows about goals of the management guide. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

namespace lumistra {

Ref<SubForm> MakeGuideGoal(const TrophyData& goal);
Ref<SubForm> MakeMetGoal(const TrophyData& goal, int fameBefore); // its fame has been given already

} // namespace lumistra
