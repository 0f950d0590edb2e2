#pragma once
// The windows about guests that must be told whom they are about. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

using GuestKinds = std::vector<Ref<GuestData>>;

// --- Cards. The keys turn to who else is in the shop, or to the next kind that has ever come.
Ref<SubForm> MakeGuestCard(const Ref<Human>& guest);
Ref<SubForm> MakeGuestCard(const Ref<GuestData>& kind);

// --- Who may be invited, on a morning that brings new ones, and who has come for the first time
Ref<SubForm> MakeMorningAdvertising();
Ref<SubForm> MakeNewGuestList(const GuestKinds& kinds);

// --- An invited guest arrives, and leaves again.
Ref<SubForm> MakeInvitedGuest(const Ref<GuestData>& kind);
Ref<SubForm> MakeInvitationResult(const Ref<Human>& guest, const Ref<GuestData>& kind, bool hasFailed);

} // namespace lumistra
