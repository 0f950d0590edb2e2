#pragma once
// The maker's companion program on the phone.

#include "base/Hooks.h"
#include "native/ZelunPlugin.h"
#include "services/ServiceSettings.h"

#include <string>

namespace lumistra {

struct ZelunClub {
    static std::string PACKAGE_NAME() { return std::string(service_settings::CLUB_PACKAGE); }
    static std::string MAIN_CLASS() { return PACKAGE_NAME() + ".Main"; }
    static std::string LOBI_CLASS() { return PACKAGE_NAME() + ".LobiMain"; }
    // Its guide.
    static std::string SITE_URL() {
        return std::string(IsJapanese() ? service_settings::CLUB_PAGE_JA : service_settings::CLUB_PAGE);
    }
    // Closes its screen. True: one was open, and the forms must be drawn anew.
    static bool FinishActivity() { return ZelunPlugin::CloseZelunClub(); }
};

} // namespace lumistra
