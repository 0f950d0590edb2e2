#pragma once
// Fixed facts about the machine that steer branches of the program.

#include <string_view>

namespace lumistra::engine {

enum class Platform { Desktop, Windows, Phone, Tablet };

class Device {
public:
    static Platform GetPlatform() { return Platform::Desktop; }
    static std::string_view Version() { return "2022.1.0"; }
    static std::string_view Model() { return "desktop"; }
    static int AntiAliasing() { return 0; }
    static int QualityLevel() { return 0; }
    static bool HasMultiTouch() { return true; }
    static int ProcessorCount();
};

} // namespace lumistra::engine
