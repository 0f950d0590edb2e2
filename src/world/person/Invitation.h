#pragma once
// Guests of whom the player has only heard can be invited, one kind at a time. Arrivals brings them.

#include "world/tables/Names.h"

namespace lumistra {

// Pays for it. False: it is too dear, or another invitation is under way, and the player hears so.
bool Invite(const GuestData& kind);

} // namespace lumistra
