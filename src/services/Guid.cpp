#include "services/Guid.h"

#include <array>
#include <cstdint>
#include <random>

namespace lumistra {

std::string MakeGuid() {
    static constexpr char DIGITS[] = "0123456789abcdef";
    std::random_device source;
    std::array<std::uint8_t, 16> bytes;
    for (std::uint8_t& byte : bytes) byte = static_cast<std::uint8_t>(source());
    // These bits say that it is a random one.
    bytes[6] = (bytes[6] & 0x0F) | 0x40;
    bytes[8] = (bytes[8] & 0x3F) | 0x80;
    std::string text;
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
        text += DIGITS[bytes[i] >> 4];
        text += DIGITS[bytes[i] & 15];
    }
    return text;
}

} // namespace lumistra
