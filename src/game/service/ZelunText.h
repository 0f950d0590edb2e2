#pragma once
// The texts of the online screens in the player's language.

#include <string>
#include <string_view>

namespace lumistra {

class ZelunText {
public:
    static std::string LT(std::string_view text);
    // "<0>", "<1>", ... stand for the pieces of `arguments` between its tabs.
    static std::string LT(std::string_view text, std::string_view arguments);
    static std::string LT(std::string_view text, int number) { return LT(text, std::to_string(number)); }
};

} // namespace lumistra
