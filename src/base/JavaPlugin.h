#pragma once
// What the base library asks the device: its locale, its time zone and the memory of the program. The platform's own classes
// answer, in the desktop game those of native/desktop; without them (editor, tests, tools) the answers are fixed.

#include "core/Ref.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace lumistra {

namespace engine {
class NativeClass;
}

class JavaPlugin {
public:
    // Finds the platform's classes: at the start, or else with the first question.
    static void Init();

    struct LocaleNames {
        std::string language, country;
    };

    static LocaleNames GetDefaultLocale();
    static std::string GetDefaultTimeZone();
    static int GetUtcOffset(std::string_view timezone); // in milliseconds; 0 for an unknown id
    static std::int64_t FreeMemory();
    static std::int64_t TotalMemory();

    // The offset from the program's own table of 623 zones. The desktop's plugin answers with it, too.
    static int GetTableOffset(std::string_view timezone);

    static Ptr<engine::NativeClass> Locale, TimeZone, Runtime; // none without a device
};

} // namespace lumistra
