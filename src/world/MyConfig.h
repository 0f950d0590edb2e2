#pragma once
// What this game sets in the framework, and a few values that only the game reads.

#include <string>

namespace lumistra {

class MyConfig {
public:
    static constexpr int APPLI_TYPE = 2, APPLI_VERSION = 119, PID = 111;
    static constexpr const char* APPLI_NAME = "LumistraSp";
    static constexpr const char* APPLI_NAME_MANUAL = "ルミナ通りSP";

    // Replaces the framework's switches. Called once, before anything else starts.
    static void Apply();

    static const std::string& GetShareUrl(); // the game's page for shared photos, empty without a host

    static constexpr bool IsAndroidAppli() { return APPLI_TYPE == 2; }
    static constexpr bool IsiOSAppli() { return APPLI_TYPE == 3; }
    static constexpr bool IsHostEditor() { return false; }
    static bool IsAmazon();

    static constexpr int PAD_AD_OFF_H = 0; // what a banner adds to the height of the game pad; there are none
};

} // namespace lumistra
