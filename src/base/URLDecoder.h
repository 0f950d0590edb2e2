#pragma once
// Reads what URLEncoder wrote, and the common form too.

#include <string>
#include <string_view>

namespace lumistra {

class URLDecoder {
public:
    // A "%" without two characters behind it is an OutOfRangeException, without hexadecimal ones a FormatException.
    static std::string Decode(std::string_view text, std::string_view encoding = "UTF-8");
};

} // namespace lumistra
