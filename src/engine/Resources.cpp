/*
 * Answers requests for files below one folder, which is searched for on first use and stays until
 * SetFolder replaces it. A path is judged by its text alone before the disk is touched. A refused
 * path and a failed read both give none, but only the failed read is logged.
 */
#include "engine/Resources.h"

#include "core/Errors.h"
#include "core/Lasting.h"
#include "engine/DebugLog.h"
#include "engine/Files.h"

#include <filesystem>

namespace lumistra::engine {

namespace {

// The build puts the packed files beside the program; an installed program has them in a folder of its own.
std::string FindFolder() {
    std::error_code ignored;
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path();
    // The first folder that holds "Data" wins, so packed files beside the program go before
    // installed ones.
    for (const std::filesystem::path& folder : {program, program.parent_path(), program / "../share/lumistra"}) {
        if (std::filesystem::is_directory(folder / "Data", ignored)) return folder.string();
    }
    return program.string();
}

std::string& TheFolder() {
    static std::string& folder = Lasting(new std::string(FindFolder()));
    return folder;
}

// The added slashes let ".." be found only as a whole part: "a/.." becomes "/a/../" and is
// refused, while "a..b" passes.
bool IsInside(std::string_view path) {
    return !path.empty() && path[0] != '/' && ("/" + std::string(path) + "/").find("/../") == std::string::npos;
}

} // namespace

OptBytes Resources::Read(std::string_view path) {
    if (!IsInside(path)) return std::nullopt;
    try {
        return Files::Read(Folder() + "/" + std::string(path));
    } catch (const IOException& e) {
        DebugLog::Write("unreadable: " + e.Message());
        return std::nullopt;
    }
}

bool Resources::Exists(std::string_view path) {
    return IsInside(path) && Files::Length(Folder() + "/" + std::string(path)) >= 0;
}

const std::string& Resources::Folder() {
    return TheFolder();
}
void Resources::SetFolder(std::string folder) {
    TheFolder() = std::move(folder);
}

} // namespace lumistra::engine
