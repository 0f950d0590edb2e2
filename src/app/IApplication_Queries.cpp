// What others ask the application about the device and how the program was started.

#include "app/CommonControl.h"
#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "engine/KeyValueStore.h"
#include "graphics/screen/Offscreen.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"

namespace lumistra {

namespace {

// A switch that a developer sets in the engine's editor.
bool DeveloperSwitch(std::string_view key, std::string_view otherwise) {
    // Only the exact text "on" counts; "ON" or "1" leaves the switch off.
    return engine::KeyValueStore::GetText(key, otherwise) == "on";
}

} // namespace

const std::string& IApplication::GetSourceURL() {
    return Config::URL_PACKAGE;
}
OptText IApplication::GetProperty(std::string_view key) {
    return JSystem::GetProperty(key);
}
std::string IApplication::GetPackageName() {
    return ZelunPlugin::GetPackageName();
}
// GetBatteryInfo gives an array: this takes element 1, IsBatteryCharging compares element 0.
int IApplication::GetBattery() {
    return ZelunPlugin::GetBatteryInfo()[1];
}
bool IApplication::IsBatteryCharging() {
    constexpr int CHARGING = 2;
    return ZelunPlugin::GetBatteryInfo()[0] == CHARGING;
}
Ref<ResourceManager> IApplication::GetResource() {
    return R::Library::Vuvevuvu::GetResource();
}
void IApplication::SetCommonControl(std::unique_ptr<CommonControl> control) {
    commonControl_ = std::move(control);
}
// True during the application's own frame, from TouchOrDraw, and also while something is drawn
// offscreen.
bool IApplication::IsRendering() const {
    return rendering_ || Offscreen::IsRendering();
}

const std::vector<std::string>& IApplication::GetLaunchArguments() {
    // Split at the first call and kept, so the returned reference stays good and later calls do
    // not ask the plugin again.
    if (!launchArguments_) launchArguments_ = SplitArguments(ZelunPlugin::GetLaunchArguments());
    return *launchArguments_;
}

// Blanks and the wide ones of Japanese text separate; quotes keep them together.
std::vector<std::string> IApplication::SplitArguments(std::string_view text) {
    constexpr std::string_view WIDE_BLANK = "\u3000";
    std::vector<std::string> arguments;
    std::string token;
    bool isQuoted = false;
    const auto finish = [&](bool isClosing) {
        // A closing quote adds its token even when empty, so "" passes an empty argument.
        // Elsewhere blank tokens are dropped, so several blanks in a row separate only once. The
        // exchange empties the token for the next argument.
        if (isClosing || !util::StringUtil::Trim(token).empty()) arguments.push_back(std::exchange(token, {}));
    };
    while (!text.empty()) {
        // The wide blank takes several bytes and must be cut off whole to be recognised.
        // Everything else goes byte by byte; other wide characters come together again in the
        // token.
        const std::string_view sign = text.substr(0, text.starts_with(WIDE_BLANK) ? WIDE_BLANK.size() : 1);
        text.remove_prefix(sign.size());
        if (sign == "\"") {
            // A quote also separates, with no blank needed: ab"c d"e gives ab, then c d, then e.
            finish(isQuoted);
            isQuoted = !isQuoted;
        } else if ((sign == " " || sign == WIDE_BLANK) && !isQuoted) {
            finish(false);
        } else {
            token += sign;
        }
    }
    // Adds the last argument, which no blank follows. After a quote that was never closed, the
    // rest of the text becomes one argument, blanks included.
    finish(false);
    return arguments;
}

bool IApplication::IsPaintModeEnable() {
    return Config::HOST_EDITOR && DeveloperSwitch("DEVCMD_PAINTMODE", "off");
}
// Outside the editor the switch is not read and the answer is true, the reverse of the paint mode
// and the time skip.
bool IApplication::IsMetaKeyEnable() {
    return !Config::HOST_EDITOR || DeveloperSwitch("DEVCMD_METAKEY", "on");
}
bool IApplication::IsTimeSkipEnable() {
    return Config::HOST_EDITOR && DeveloperSwitch("DEVCMD_TIMESKIP", "on");
}

} // namespace lumistra
