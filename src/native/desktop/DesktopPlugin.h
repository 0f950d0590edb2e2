#pragma once
// The platform's own code on a desktop: it enters its functions into the table of native classes under the names by which
// the program calls them. What a desktop has works (dialogs, text entry, saves, pictures, battery, clock, clipboard);
// what it does not have gets a fixed answer.

#include "base/JavaPlugin.h"

#include <string>
#include <vector>

namespace lumistra::native {

class DesktopPlugin {
public:
    // Once, before the application is created.
    static void Install(const std::vector<std::string>& launchArguments);

    // "ja_JP.UTF-8" or "ja-JP" as language and country; "C" and "POSIX" are English without a country.
    static JavaPlugin::LocaleNames ParseLocale(const std::string& locale);

private:
    static void InstallDevice(); // DesktopPlugin_Device.cpp
    static void InstallUi();     // DesktopPlugin_Ui.cpp
    static void InstallStore();  // DesktopPlugin_Store.cpp
    static void InstallText();   // DesktopPlugin_Text.cpp
};

} // namespace lumistra::native
