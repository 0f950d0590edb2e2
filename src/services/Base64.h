#pragma once

#include "core/Array.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace lumistra {

class Base64 {
public:
    static std::string Encode(std::span<const std::uint8_t> data);
    static std::string Encode(std::string_view text) {
        return Encode(std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()));
    }
    static OptBytes Decode(std::string_view text); // none when the text is no valid Base64
    static OptBytes Decode(std::span<const std::uint8_t> text) {
        return Decode(std::string_view(reinterpret_cast<const char*>(text.data()), text.size()));
    }
};

} // namespace lumistra
