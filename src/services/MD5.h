#pragma once
// The MD5 digest of data or a text.

#include "core/Array.h"

#include <cstdint>
#include <span>
#include <string>

namespace lumistra {

class MD5 {
public:
    // The digest as 32 lower-case hexadecimal digits.
    static std::string GetValue(std::span<const std::uint8_t> data);
    static std::string GetValue(std::string_view text) { return GetValue(AsBytes(text)); }
};

} // namespace lumistra
