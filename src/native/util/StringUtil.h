#pragma once
// Several texts in one, as the plugin answers them: each in quotes, with a backslash before the signs that separate them.
// A missing text is an empty element, an empty text a pair of quotes. The toolbox for texts is lumistra::util::StringUtil.

#include "core/Utf8.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::native::util {

class StringUtil {
public:
    using Texts = std::vector<OptText>;

    static std::string Escape(const OptText& text);
    static OptText Unescape(std::string_view element);
    static std::vector<std::string> Split(std::string_view text, char separator);

    static std::string GetString(const Texts& texts);
    static std::string GetString(const std::vector<Texts>& lists);
    static std::string GetString(const std::vector<std::vector<Texts>>& lists);
    // None stays none. Lists of lists come with their separators the other way round than they are written: GetString makes
    // "a"&"b","c" of {{a, b}, {c}}, and GetStrArray2 reads the same from "a","b"&"c".
    static std::optional<Texts> GetStrArray(const OptText& text);
    static std::optional<std::vector<Texts>> GetStrArray2(const OptText& text);
    static std::optional<std::vector<std::vector<Texts>>> GetStrArray3(const OptText& text);
};

} // namespace lumistra::native::util
