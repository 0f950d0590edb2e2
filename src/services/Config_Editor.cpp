// What a developer chooses: for the engine's editor which build it plays and for which platform, and settings of the engine.

#include "base/JCalendar.h"
#include "base/StringUtil.h"
#include "base/TimeUtil.h"
#include "engine/Files.h"
#include "services/Config.h"
#include "services/Preferences.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <vector>

namespace lumistra {

using engine::Files;
using util::StringUtil;
namespace fs = std::filesystem;

namespace {

// The project files in the working folder, but not those of the editor's own tools.
std::vector<fs::directory_entry> ProjectsNewestFirst() {
    constexpr std::string_view PROJECT = ".project", TOOLS = "editor.project";
    std::vector<fs::directory_entry> projects;
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(".", error)) {
        std::string name = entry.path().filename().string();
        std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
        if (name.ends_with(PROJECT) && name.find(TOOLS) == std::string::npos) projects.push_back(entry);
    }
    std::ranges::sort(projects, std::greater(),
                      [&error](const fs::directory_entry& entry) { return entry.last_write_time(error); });
    return projects;
}

// The text between <definitions> and </definitions>, or none.
OptText Definitions(const fs::path& project) {
    constexpr std::string_view BEGIN = "<definitions>", END = "</definitions>";
    const OptBytes file = Files::Read(project.string());
    const std::string text = file ? StringUtil::GetString(*file) : "";
    const std::size_t begin = text.find(BEGIN), end = text.find(END, begin);
    if (begin == std::string::npos || end == std::string::npos) return std::nullopt;
    return text.substr(begin + BEGIN.size(), end - begin - BEGIN.size());
}

} // namespace

void Config::FindEditorPlatform() {
    // A project that names several is for the one that stands last here.
    constexpr std::pair<const char*, Platforms> TARGETS[] = {{"TARGET_DESKTOP", Platforms::x86},
                                                             {"TARGET_ANDROID", Platforms::Android},
                                                             {"TARGET_IOS", Platforms::iOS},
                                                             {"TARGET_PS4", Platforms::PS4},
                                                             {"TARGET_SWITCH", Platforms::NSwitch}};
    for (const fs::directory_entry& project : ProjectsNewestFirst()) {
        const OptText definitions = Definitions(project.path());
        if (!definitions) continue;
        for (const auto& [name, target] : TARGETS) {
            if (definitions->find(name) != std::string::npos) editorPlatform_ = static_cast<int>(target);
        }
        return;
    }
}

void Config::EmulateBuild() {
    const std::string build = Preferences::GetString("BUILD_EMULATION");
    if (build == "mu") LANGUAGE = -1; // several languages, of which one is chosen at start
    if (build == "ja") LANGUAGE = 0;
    if (build == "en") LANGUAGE = 1;
    if (BUILD_TIMESTAMP.empty()) BUILD_TIMESTAMP = JCalendar(TimeUtil::TimeZone()).GetString("[YY]/[M]/[D] [HH]:[mm]");
}

OptText Config::GetConfigValue(std::string_view key) {
    const OptBytes file = Files::Read(Files::DataFolder() + "/engine.conf");
    if (!file) return std::nullopt;
    for (const std::string& line : StringUtil::Split(StringUtil::GetString(*file), "\n")) {
        const std::size_t equals = line.find('=');
        if (equals == std::string::npos || StringUtil::Trim(std::string_view(line).substr(0, equals)) != key) continue;
        const std::string_view value = StringUtil::Trim(std::string_view(line).substr(equals + 1));
        // Only a single word counts as a value; a line with another one is passed over.
        const auto isPlain = [](unsigned char sign) { return std::isalnum(sign) != 0; };
        if (!value.empty() && std::ranges::all_of(value, isPlain)) return std::string(value);
    }
    return std::nullopt;
}

} // namespace lumistra
