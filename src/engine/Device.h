#pragma once
// Facts about the machine and its player that steer branches of the program. From any thread.

#include <string>
#include <string_view>

namespace lumistra::engine {

class Device {
public:
    static std::string_view Version() { return "2022.1.0"; } // of the engine
    static std::string_view Model() { return "desktop"; }
    static int AntiAliasing() { return 0; }
    static int QualityLevel() { return 0; } // the lower, the faster
    static std::string_view QualityName(int level) { return level <= 0 ? "Plain" : "Fine"; }
    static int ProcessorCount();
    static bool HasNetworkAddress(); // one by which others could reach it, whether anybody answers there or not

    // The player's language and country, like "ja-JP": the environment's unless the program was started with another.
    static const std::string& Language();
    static void SetLanguage(std::string language); // before anybody asks
};

} // namespace lumistra::engine
