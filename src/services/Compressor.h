#pragma once
// Shortens byte blocks by giving frequent bytes short codes. The same input always gives the same output.

#include "core/Array.h"

#include <cstdint>
#include <span>

namespace lumistra {

class Compressor {
public:
    static Bytes Compress(std::span<const std::uint8_t> data);
    static Bytes Expand(std::span<const std::uint8_t> data); // fails on damaged data
};

} // namespace lumistra
