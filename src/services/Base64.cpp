/*
 * Turns bytes into Base64 signs and back, with a table made at compile time for the way back.
 * Decode skips blanks but is strict otherwise: a foreign sign, a sign after "=" or an incomplete
 * last group yields none.
 */
#include "services/Base64.h"

#include <array>
#include <vector>

namespace lumistra {

namespace {

constexpr std::string_view SIGNS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr int NO_SIGN = -1;

constexpr std::array<std::int8_t, 256> MakeValues() {
    std::array<std::int8_t, 256> values{};
    values.fill(NO_SIGN);
    for (std::size_t i = 0; i < SIGNS.size(); ++i) values[static_cast<unsigned char>(SIGNS[i])] = static_cast<std::int8_t>(i);
    return values;
}
constexpr std::array<std::int8_t, 256> VALUES = MakeValues();

bool IsBlank(char sign) {
    return sign == ' ' || sign == '\t' || sign == '\r' || sign == '\n';
}

} // namespace

// Three bytes become four signs of six bits each; at the end "=" stands for signs without a byte.
std::string Base64::Encode(std::span<const std::uint8_t> data) {
    std::string text;
    text.reserve((data.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < data.size(); i += 3) {
        const std::size_t count = std::min<std::size_t>(3, data.size() - i);
        std::uint32_t group = 0;
        for (std::size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? data[i + k] : 0u);
        // So many bytes give one sign more than their number: the single byte 77 becomes the group
        // 0x4D0000, the values 19 and 16, and the text "TQ==".
        for (std::size_t k = 0; k < 4; ++k) text += k <= count ? SIGNS[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

OptBytes Base64::Decode(std::string_view text) {
    std::vector<std::uint8_t> data;
    data.reserve(text.size() / 4 * 3);
    std::uint32_t group = 0;
    int signs = 0, padding = 0;
    for (const char sign : text) {
        if (IsBlank(sign)) continue;
        const int value = VALUES[static_cast<unsigned char>(sign)];
        // Must be tested first, since "=" has no value in the table either.
        if (sign == '=')
            ++padding;
        else if (value == NO_SIGN || padding > 0)
            return std::nullopt;
        group = group << 6 | (sign == '=' ? 0u : static_cast<std::uint32_t>(value));
        if (++signs % 4 != 0) continue;
        // Counted over the whole text, so a further group of nothing but "=" is refused, too.
        if (padding > 2) return std::nullopt;
        for (int k = 0; k < 3 - padding; ++k) data.push_back(static_cast<std::uint8_t>(group >> (16 - 8 * k)));
        group = 0;
    }
    // An empty or blank text passes and gives empty bytes, not none.
    if (signs % 4 != 0) return std::nullopt;
    return Bytes(std::span<const std::uint8_t>(data));
}

} // namespace lumistra
