#pragma once
// Colours as the engine takes them: four floats from 0 to 1 with straight alpha, and the packed form with alpha in the top
// byte, then red, green, blue.

#include "core/IntMath.h"

#include <cstdint>

namespace lumistra {

struct ColorF {
    float r = 1, g = 1, b = 1, a = 1;

    friend constexpr bool operator==(const ColorF&, const ColorF&) = default;
};

constexpr ColorF ArgbToColor(std::int32_t argb) {
    const auto part = [argb](int shift) {
        return static_cast<float>((static_cast<std::uint32_t>(argb) >> shift) & 255) / 255.0f;
    };
    return {part(16), part(8), part(0), part(24)};
}

// Levels are cut off, not rounded. The small addition brings back exactly what ArgbToColor was given.
constexpr std::int32_t ColorToArgb(const ColorF& color) {
    const auto part = [](float value, int shift) {
        const int level = ToInt(value * 255.0f + 0.001f);
        return static_cast<std::uint32_t>(level < 0 ? 0 : level > 255 ? 255 : level) << shift;
    };
    return static_cast<std::int32_t>(part(color.a, 24) | part(color.r, 16) | part(color.g, 8) | part(color.b, 0));
}

} // namespace lumistra
