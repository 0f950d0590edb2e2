#pragma once
// The switches of the framework, one static value each. The game's table replaces the defaults when the program starts;
// afterwards they are read from any thread and hardly ever written.

#include "core/Utf8.h"

#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace lumistra {

enum class Platforms { Android = 0, iOS = 1, NSwitch = 2, PS4 = 3, x86 = 4 };

class Config {
public:
    static constexpr int APPLITYPE_DOCOMO = 0, APPLITYPE_SOFTBANK = 1, APPLITYPE_ANDROID = 2, APPLITYPE_IPHONE = 3,
                         APPLITYPE_STEAM = 4;
    static bool IsPhone(int appliType) { return appliType == APPLITYPE_ANDROID || appliType == APPLITYPE_IPHONE; }
    static constexpr int BUILDTYPE_NORMAL = 0, BUILDTYPE_AMAZON = 1, BUILDTYPE_AU = 2, BUILDTYPE_SUGO = 3, BUILDTYPE_HATCH = 4,
                         BUILDTYPE_ARCADE = 5;
    static constexpr int SAFEAREA_B_NONE = 0, SAFEAREA_B_PORTRAIT = 1, SAFEAREA_B_LANDSCAPE = 2, SAFEAREA_B_ALL = 3;

    static Platforms Platform();
    static std::string GetPlatform(); // the device's model, such as "desktop"
    static bool IsConsole() { return Platform() >= Platforms::NSwitch; }
    static bool IsXbox() { return false; }
    static bool IsXboxConsole() { return false; }
    static bool IsXboxDesktop() { return false; }
    static bool CheckVRAM() { return false; }

    using Text = std::string;
#define SETTING(type, name, value) inline static constinit type name = value;
#define OWN_SETTING SETTING
#include "services/ConfigSettings.def"
#undef OWN_SETTING
#undef SETTING

    // Addresses of the services, derived by Init.
    inline static constinit Text URL_RANKING, URL_REGIST_SCORE, URL_GET_SCORE, URL_DATA, URL_SITE, URL_SP, URL_PACKAGE,
        URL_REVIEW, URL_PHP, ZELUN_ACOUNT_SERVER, NUMB_SERVER, ZELUN_NOTIFICATION_SERVER;
    // Nobody sets these: an address of updates, and what all queries begin with.
    inline static constinit Text URL_VERSIONUP, CGI_COMMON_QUERY;

    // Drawing statistics of the present frame, the area of all images, and the number of painted frames, by which images age.
    inline static constinit int drawImageCount_ = 0, drawStringCount_ = 0, drawShapeCount_ = 0, drawImageArea_ = 0,
                                drawSourceImageArea_ = 0, createImageArea_ = 0, checkCount_ = 0;

    // A row of the game's own table.
    struct Value {
        std::string_view name;
        std::variant<bool, int, std::string_view> value;
    };

    // Applies the game's table. Names that the framework does not know belong to the game and are passed over.
    static void Create(std::span<const Value> game, bool isRootApplication = true);
    // Derives the addresses of the services from platform, build and product id, and the switches that follow from these.
    static void Init(std::string_view sourceUrl);

    // A developer's setting of the engine, from "engine.conf" beside the saves.
    static OptText GetConfigValue(std::string_view key);

    // The name under which a picture or sound is packed.
    static std::string ConvertExtension(std::string_view file);

    inline static constinit int editorPlatform_ = -1; // what the editor pretends to be, if anything: one of Platforms

private:
    // A program of today, and not one of the old phones.
    static bool IsFromStore() {
        return APPLI_TYPE >= APPLITYPE_ANDROID && APPLI_TYPE <= APPLITYPE_STEAM;
    }
    static void EmulateBuild();
    static void FindEditorPlatform();
};

} // namespace lumistra
