#pragma once
// The windows of a treasure hunt, which are told the park that it goes to. The caller pushes them.

#include "core/Ref.h"
#include "world/company/Treasures.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

// --- Before: the staff are called, those who come are looked at, and the party sets off.
Ref<SubForm> MakeTripCall(const Ref<Store>& park);
Ref<SubForm> MakeTripGathering(const Ref<Store>& park);
Ref<SubForm> MakeParticipants(const Ref<Store>& park);
Ref<SubForm> MakeTripDeparture(const Ref<Store>& park);

// --- Afterwards: what it has found is opened and taken home.
Ref<SubForm> MakeTreasureOpening(const Ref<Store>& park);
Ref<SubForm> MakeTreasureList(const Store& park, const std::vector<Treasure>& found);

} // namespace lumistra
