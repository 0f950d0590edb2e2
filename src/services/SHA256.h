#pragma once
// The SHA-256 digest of a text.

#include <string>
#include <string_view>

namespace lumistra {

struct SHA256 {
    static std::string GetValue(std::string_view text); // 64 lower-case hexadecimal digits
};

} // namespace lumistra
