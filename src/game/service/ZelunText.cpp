/*
 * Translates texts, and puts arguments in only after the lookup, so that the table is asked for
 * the text with its places still open.
 */
#include "game/service/ZelunText.h"

#include "base/StringUtil.h"
#include "text/language/Language.h"

namespace lumistra {

std::string ZelunText::LT(std::string_view text) {
    return Language::TranslateText(text);
}

std::string ZelunText::LT(std::string_view text, std::string_view arguments) {
    return arguments.empty() ? LT(text) : util::StringUtil::Replace(LT(text), arguments);
}

} // namespace lumistra
