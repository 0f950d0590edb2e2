#pragma once
// The mayor's windows that are told what they show. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

namespace lumistra {

class Election;

Ref<SubForm> MakePetitionCard(PolicyData& policy); // answers 0 when it is carried out
Ref<SubForm> MakePoll(const Election& election);

} // namespace lumistra
