#pragma once
// What the game's client of the services keeps.

#include "game/kit/Work.h"
#include "game/service/CoinManager.h"
#include "game/service/FriendData.h"
#include "game/service/InstallManager.h"
#include "game/service/Migration.h"
#include "game/service/MyLineup.h"
#include "game/service/MyNotify.h"
#include "game/service/Offers.h"
#include "game/service/Tapjoy.h"
#include "game/service/ZelunService.h"
#include "game/service/store/MyBilling.h"

#include <memory>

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
