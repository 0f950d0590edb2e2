#pragma once
// What the world around this build has: a site, a store page, support, adverts, offers. Screens ask here whether they show the
// way to it; without it there is neither label nor banner nor question.

#include "services/ServiceSettings.h"
#include "world/MyConfig.h"

namespace lumistra {

class Offers {
public:
    static bool Site() { return !service_settings::SITE_ANDROID.empty(); }
    static bool StorePage() { // in the store that the program is built for
        return !(MyConfig::IsAmazon() ? service_settings::STORE_AMAZON_PAGE : service_settings::STORE_APP_PAGE).empty();
    }
    static bool Support() { return !service_settings::PORTAL_HOST.empty(); }
    static bool Adverts() { return !service_settings::INTERSTITIAL_ID.empty(); }
    static bool OfferWall() { return !service_settings::OFFER_WALL_KEY.empty(); }
};

} // namespace lumistra
