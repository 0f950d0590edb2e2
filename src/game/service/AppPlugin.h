#pragma once
// The calls into the game's own part of the native plugin: its log viewer, its mailer and the bonus of other games.

#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class AppPlugin {
public:
    static void Init(int language, bool log);
    static void Finish();
    // 1 when the player has sent the log, which may then be emptied. The plugin alone knows what num and log are for.
    static int ShowPurchaseLog(std::string_view title, int num, std::string_view text, bool log);
    static void LaunchMailer(std::string_view subject, std::string_view text);
    // Waits for the player. InstallManager calls the one of ZelunPlugin.
    static std::vector<std::string> LaunchBonusFlow(std::string_view data, int requestCode);
};

} // namespace lumistra
