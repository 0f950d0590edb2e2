/*
 * Fetches a text from the resource archive and cuts it at each bar. A standard exception on the
 * way is logged and gives an empty list, so callers need no handler.
 */
#include "game/form/talk/Book.h"

#include "app/ResourceManager.h"
#include "base/StringUtil.h"
#include "game/main/AppData.h"
#include "services/JarInflater.h"
#include "services/Log.h"

namespace lumistra {

std::vector<std::string> ReadBook(std::string_view file) {
    try {
        const JarInflater& tables = ResourceManager::OpenJarCache(AppData::RS_RESOURCE, AppData::RSRES_XLS);
        return util::StringUtil::Split(AsText(tables.GetData(file).value()), "|");
    } catch (const std::exception&) {
        Log::Error(file, std::current_exception());
        return {};
    }
}

} // namespace lumistra
