#pragma once
// The check value that stands before every stored record: 32 significant bits, kept as 8 bytes.

#include <cstdint>
#include <span>

namespace lumistra {

class CRC64 {
public:
    static constexpr int SIZE = 8;

    static std::int64_t Update(std::int64_t crc, std::span<const std::uint8_t> data);
    static std::int64_t GetValue(std::span<const std::uint8_t> data);
};

} // namespace lumistra
