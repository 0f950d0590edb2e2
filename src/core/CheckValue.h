#pragma once
// A number by which one sees whether bytes are still what they were: FNV-1a with 64 bits, which stored files rely on.
// It keeps nobody from changing them on purpose.

#include <cstdint>
#include <string_view>

namespace lumistra {

constexpr std::uint64_t CheckValue(std::string_view bytes) {
    std::uint64_t check = 0xCBF29CE484222325;
    for (const char byte : bytes) check = (check ^ static_cast<unsigned char>(byte)) * 0x100000001B3;
    return check;
}

} // namespace lumistra
