/*
 * Hands the framework its table of named settings and answers two questions about the build and
 * the share page. Apply has to run before code that reads these settings.
 */
#include "world/MyConfig.h"

#include "core/Lasting.h"
#include "services/Config.h"
#include "services/ServiceSettings.h"

#include <array>

namespace lumistra {

void MyConfig::Apply() {
    // The values have different types, a number, a switch or a text, which is why each is wrapped
    // as a Config::Value.
    Config::Create(std::to_array<Config::Value>({
        {"APPLI_TYPE", APPLI_TYPE},
        {"APPLI_VERSION", APPLI_VERSION},
        {"PID", PID},
        {"APPLI_NAME", APPLI_NAME},
        {"LANGUAGE", -1}, // chosen at start
        {"AD_SIZE", 4},   // the banner's own height, which is 0 without adverts
        {"AD_UNIT_ID", service_settings::BANNER_ID},

        {"FORM_LANGUAGESELECT", true},
        {"HTTPS", true},
        {"ICLOUD", true},
        {"TRACE_URL", true},
        {"ADMOB_ENABLE", true},

        {"HOST_EDITOR", false},
        {"DEBUG", false},
        {"PTW", false},
        {"PRINT", false},
        {"COUNT_ENABLE", false},
        {"DEBUG_CMD", false},
        {"DEBUG_FAST", false},
        {"DEBUG_SLOW", false},
        {"SHOW_DEBUG", false},
        {"SHOW_FPS", false},
        {"SHOW_MEM", false},
        {"LOWDEPTH_TEST", false},
        {"FULLSCREEN", false},
        {"LOCALIZE_FONT_SCALE", false},
    }));
}

const std::string& MyConfig::GetShareUrl() {
    // Built at the first call and then kept, so callers may hold on to the reference.
    static const std::string& url = Lasting(new std::string([] {
        const std::string_view page = service_settings::GAME_PAGE_HOST;
        // Without a host the whole address stays empty, not just its front. With one, PID adds
        // ?gid=111&lh=en to it.
        return page.empty() ? std::string() : std::string(page) + "?gid=" + std::to_string(PID) + "&lh=en";
    }()));
    return url;
}

bool MyConfig::IsAmazon() {
    // This is independent of APPLI_TYPE, so IsAndroidAppli stays true in such a build.
    return Config::BUILD_TYPE == Config::BUILDTYPE_AMAZON;
}

} // namespace lumistra
