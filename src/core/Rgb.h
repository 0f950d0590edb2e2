#pragma once
// Opaque colours, written as on a palette: Rgb(0xFFA207).

namespace lumistra {

constexpr int Rgb(unsigned int color) {
    return static_cast<int>(0xFF000000u | color);
}

} // namespace lumistra
