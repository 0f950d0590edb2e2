#pragma once
// The shops that a manager runs alone: where in town they lie, and what they earn for the player. Each month their visitors
// follow a trend that wanders, and with them the income.

#include "core/Ref.h"
#include "world/company/Staff.h"
#include "world/tables/Places.h"

#include <span>

namespace lumistra {

Tile PlaceOfDelegated(const Staff::StoreLeave& shop);
const Staff::StoreLeave* FindDelegatedShop(const Tile& address); // none: there is no such shop
int SumUpDelegated(std::span<const Staff::StoreLeave> shops);    // what they have earned since it was last collected
int CollectFromDelegated(std::span<Staff::StoreLeave> shops);    // the same, and it is the player's now

// What the player does. One step changes all of it, so that no saved game has the shop twice.
bool MayBeDelegated(const Store& shop); // once it is a year old
void DelegateShop(const Ref<Map>& shop, const Ref<GuestData>& manager);
void GiveUpDelegated(int index); // what it has earned is paid first

} // namespace lumistra
