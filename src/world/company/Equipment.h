#pragma once
// What the staff wear. It comes from the player's stock of items and goes back there.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <optional>

namespace lumistra {

class Equipment {
public:
    static bool IsWorn(const ItemData& item); // by one of the staff
    static std::optional<int> FreeSlot(const GuestData& clerk);

    // What was in the slot goes back. Whoever feels better for it may get a bonus, of which a window tells.
    static void Wear(const Ref<GuestData>& clerk, int slot, ItemData& item);
    static void TakeOff(const Ref<GuestData>& clerk, int slot);
    static void GiveBackAll(GuestData& clerk);

    static int UnlockCost(int slot); // coins
    static void Unlock(GuestData& clerk, int slot);
};

} // namespace lumistra
