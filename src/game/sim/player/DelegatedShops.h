#pragma once
// Where in town the shops lie that a manager runs alone.

#include "game/data/Places.h"
#include "game/sim/player/Staff.h"

namespace lumistra {

Tile PlaceOfDelegated(const Staff::StoreLeave& shop);
const Staff::StoreLeave* FindDelegatedShop(const Tile& address); // none: there is no such shop

} // namespace lumistra
