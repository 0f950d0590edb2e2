#pragma once
// Codes the values of a query. Letters and digits are coded as well, a blank becomes "+", and only "*", "-", "." and "_" stay.

#include <string>
#include <string_view>

namespace lumistra {

class URLEncoder {
public:
    static std::string Encode(std::string_view text, std::string_view encoding = "UTF-8");
};

} // namespace lumistra
