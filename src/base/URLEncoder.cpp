#include "base/URLEncoder.h"

#include "base/StringEx.h"

namespace lumistra {

std::string URLEncoder::Encode(std::string_view text, std::string_view encoding) {
    constexpr std::string_view DIGITS = "0123456789ABCDEF", PLAIN = "*-._";
    std::string result;
    for (std::size_t position = 0; position < text.size();) {
        const std::size_t begin = position;
        const char32_t character = utf8::Next(text, position);
        if (character == U' ') {
            result += '+';
        } else if (character < 0x80 && PLAIN.find(static_cast<char>(character)) != PLAIN.npos) {
            result += static_cast<char>(character);
        } else {
            for (const std::uint8_t byte : StringEx::GetBytes(text.substr(begin, position - begin), encoding))
                result.append({'%', DIGITS[byte >> 4], DIGITS[byte & 15]});
        }
    }
    return result;
}

} // namespace lumistra
