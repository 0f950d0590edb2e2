/*
 * Splits a text file from the cached jar into entries at each bar, and lets a talk's wordings take
 * turns.
 */
#include "game/talk/Book.h"

#include "app/ResourceManager.h"
#include "base/StringUtil.h"
#include "services/JarInflater.h"
#include "services/Log.h"
#include "world/GameConstants.h"

#include <map>

namespace lumistra {

std::vector<std::string> ReadBook(std::string_view file) {
    try {
        const JarInflater& tables = ResourceManager::OpenJarCache(GameConstants::RS_RESOURCE, GameConstants::RSRES_XLS);
        return util::StringUtil::Split(AsText(tables.GetData(file).value()), "|");
    } catch (const std::exception&) {
        Log::Error(file, std::current_exception());
        return {};
    }
}

std::vector<std::string> NextWording(int talk, const std::vector<std::string>& pages) {
    static std::map<int, std::size_t> told;
    std::vector<std::vector<std::string>> wordings(1);
    for (const std::string& page : pages)
        if (page.empty())
            wordings.emplace_back();
        else
            wordings.back().push_back(page);
    // Pages a, b, empty, c make the wordings {a, b} and {c}, told in turn. The counts last only as
    // long as the program runs, and a single wording needs none.
    return wordings[wordings.size() > 1 ? told[talk]++ % wordings.size() : 0];
}

} // namespace lumistra
