#pragma once
// What the game's client of the services keeps.

#include "game/system/CoinManager.h"
#include "game/system/FriendData.h"
#include "game/system/InstallManager.h"
#include "game/system/Migration.h"
#include "game/system/MyLineup.h"
#include "game/system/MyNotify.h"
#include "game/system/Offers.h"
#include "game/system/Tapjoy.h"
#include "game/system/ZelunService.h"
#include "game/system/store/MyBilling.h"
#include "game/util/Work.h"

namespace lumistra {

struct ZelunService::Managers {
    MyBilling store;
    MyFriend friends;
    MyLineup lineup;
    InstallManager install;
    MyCoin coins;
    MyNotify notices;
    Migration migration;

    // Only where the platform has the service's library, and this game an account there.
    std::unique_ptr<Tapjoy> offers = Tapjoy::library && Offers::OfferWall() ? std::make_unique<Tapjoy>() : nullptr;

    Work<bool> refresh; // of the store, after the start
};

} // namespace lumistra
