#include "engine/Device.h"

#include "core/Lasting.h"

#include <algorithm>
#include <cstdlib>
#include <thread>
#include <utility>

namespace lumistra::engine {

namespace {

// "ja_JP.UTF-8" becomes "ja-JP".
std::string EnvironmentLanguage() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (!value || !*value) continue;
        std::string language(value);
        language.erase(std::min(language.find_first_of(".@"), language.size()));
        std::ranges::replace(language, '_', '-');
        if (language != "C" && language != "POSIX") return language;
        break;
    }
    return "en-US";
}

std::string& TheLanguage() {
    static std::string& language = Lasting(new std::string(EnvironmentLanguage()));
    return language;
}

} // namespace

int Device::ProcessorCount() {
    return static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
}

const std::string& Device::Language() {
    return TheLanguage();
}
void Device::SetLanguage(std::string language) {
    TheLanguage() = std::move(language);
}

} // namespace lumistra::engine
