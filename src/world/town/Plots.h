#pragma once
// What may stand where in town, and how the player's shops come to be there. Shops that close leave their place to others.

#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

namespace lumistra {

struct Plots {
    static bool IsNewOpenStoreMapchip(Ptr<const MapchipTown> chip); // a shop may open there though it is no free plot
    static bool HasRoomForStore();                                  // the player runs fewer than can be run at once
    static bool IsNumManagerOpenStore();                            // enough managers for one more shop
    static bool ChBuild_townTenant(Ptr<const TownTenantData> tenant, const Tile& address);

    // Fill TownGrowth::vacantList_, from which the player chooses in the town view.
    static void OfferPlots(MapchipTown& chosen); // free ones, and the chosen one
    static void OfferParks();

    // Pays for a shop and builds it. None: it could not be made, and all is as before.
    static Ref<Map> BuildMyStore(MapchipTown& chip, StoreFormData& storeForm, bool isFirst);
    static void OpenMyStore(const Ref<Map>& map, bool isFirst); // with goods, and staff for the first one

    static void Withdraw(MapchipTown& place); // whatever stands there
    static void FinishWithdrawal();           // the town view has shown it
};

} // namespace lumistra
