#include "base/URLDecoder.h"

#include "base/JInteger.h"
#include "base/StringEx.h"

#include <vector>

namespace lumistra {

std::string URLDecoder::Decode(std::string_view text, std::string_view encoding) {
    std::vector<std::uint8_t> bytes;
    bytes.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) {
        if (text[i] == '%') {
            CheckIndex(i + 2, text.size());
            bytes.push_back(static_cast<std::uint8_t>(JByte::ParseByte(text.substr(i + 1, 2), 16)));
            i += 3;
        } else if (text[i] == '+') {
            bytes.push_back(' ');
            ++i;
        } else {
            const std::size_t end = std::min(text.size(), text.find_first_of("%+", i));
            const Bytes plain = StringEx::GetBytes(text.substr(i, end - i), encoding);
            bytes.insert(bytes.end(), plain.begin(), plain.end());
            i = end;
        }
    }
    return JString::New(bytes, 0, static_cast<int>(bytes.size()), encoding);
}

} // namespace lumistra
