/*
 * Turns the bytes of a saved pack into UTF-8, trying 32-bit and 16-bit signs in both byte orders
 * by the mark in front.
 */
#include "text/language/PackText.h"

#include "base/JString.h"

#include <optional>

namespace lumistra::text {

namespace {

template <class Sign>
std::optional<std::basic_string<Sign>> ReadSigns(std::span<const std::uint8_t> data, bool isLittleEndian) {
    constexpr Sign MARK = 0xFEFF;
    constexpr std::size_t SIZE = sizeof(Sign);
    std::basic_string<Sign> signs;
    for (std::size_t at = 0; at + SIZE <= data.size(); at += SIZE) {
        Sign sign = 0;
        for (std::size_t i = 0; i < SIZE; ++i)
            sign = static_cast<Sign>(sign << 8 | data[at + (isLittleEndian ? SIZE - 1 - i : i)]);
        if (at == 0 && sign != MARK) return std::nullopt;
        if (at > 0) signs += sign;
    }
    // Nothing behind the mark counts as no match, too.
    return signs.empty() ? std::nullopt : std::optional(signs);
}

} // namespace

std::string ReadPack(std::span<const std::uint8_t> data) {
    for (const bool isLittleEndian : {true, false}) {
        // The wide form goes first: FF FE 00 00 marks little-endian UTF-32, but its first two
        // bytes alone would pass as the UTF-16 mark.
        if (const auto signs = ReadSigns<char32_t>(data, isLittleEndian)) return utf8::FromCodePoints(*signs);
        if (const auto units = ReadSigns<char16_t>(data, isLittleEndian)) return utf8::FromUnits(*units);
    }
    return JString::New(data);
}

} // namespace lumistra::text
