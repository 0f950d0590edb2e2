#pragma once
// The windows about goals of the management guide. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

Ref<SubForm> MakeGuideGoal(const TrophyData& goal);
Ref<SubForm> MakeMetGoals(const std::vector<Ptr<TrophyData>>& goals, int fameBefore); // which they have raised already

} // namespace lumistra
