#pragma once
// Bytes as Base64 texts, and back.

#include "core/Array.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace lumistra {

class Base64 {
public:
    static std::string Encode(std::span<const std::uint8_t> data);
    static std::string Encode(std::string_view text) { return Encode(AsBytes(text)); }
    static OptBytes Decode(std::string_view text); // none when the text is no valid Base64
    static OptBytes Decode(std::span<const std::uint8_t> text) { return Decode(AsText(text)); }
};

} // namespace lumistra
