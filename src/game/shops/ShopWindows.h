#pragma once
// The windows about one of the player's shops, or the next one. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

namespace lumistra {

Ref<SubForm> MakeShopMenu(const Ref<Map>& shop);
Ref<SubForm> MakeOpeningHours(const Ref<Map>& shop); // from whose menu they are changed for all
Ref<SubForm> MakeDishMenu(const Ref<Map>& shop);
Ref<SubForm> MakeShopFormChoice(const MapchipTown& plot); // answers 0 once the town knows the kind

// --- Shops that managers run alone
Ref<SubForm> MakeHandOver(const Ref<Map>& shop);
Ref<SubForm> MakeNewOwner(const Ref<Map>& shop);
Ref<SubForm> MakeDelegatedShop(int index); // in Staff::storeLeaveList_; answers 0 when the player has closed it

} // namespace lumistra
