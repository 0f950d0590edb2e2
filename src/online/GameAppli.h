#pragma once

#include <string>

namespace lumistra {

// One of the maker's applications, in the stores of both phones.
struct GameAppli {
    int Pid = 0;
    std::string Language; // "ja", "en" or empty for all
    std::string Name;
    std::string AndPkg;
    int AndPrice = 0, AndDate = -1; // -1: not released
    std::string IOSPkg, IOSId;
    int IOSPrice = 0, IOSDate = -1;

    bool IsReleaseAndroid() const { return AndDate != -1; }
    bool IsReleaseIOS() const { return IOSDate != -1; }
};

} // namespace lumistra
