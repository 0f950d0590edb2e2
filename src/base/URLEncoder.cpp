#include "base/URLEncoder.h"

#include "base/StringEx.h"

namespace lumistra {

std::string URLEncoder::Encode(std::string_view text, std::string_view encoding) {
    constexpr std::string_view DIGITS = "0123456789ABCDEF", PLAIN = "*-._";
    std::string result;
    for (const std::uint8_t byte : StringEx::GetBytes(text, encoding)) {
        if (byte == ' ')
            result += '+';
        else if (PLAIN.find(static_cast<char>(byte)) != PLAIN.npos)
            result += static_cast<char>(byte);
        else
            result.append({'%', DIGITS[byte >> 4], DIGITS[byte & 15]});
    }
    return result;
}

} // namespace lumistra
