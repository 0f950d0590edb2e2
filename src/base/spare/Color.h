#pragma once
// A packed colour, taken apart into channels from 0 to 255. Colours for drawing are ColorF.

#include "core/Color.h"

#include <algorithm>
#include <cstdint>
#include <string>

namespace lumistra {

class InputStream;
class OutputStream;

struct Color {
    std::int32_t color_ = 0; // alpha in the top byte, then red, green, blue

    constexpr Color() = default;
    constexpr Color(std::int32_t argb) : color_(argb) {}
    constexpr Color(std::uint32_t argb) : color_(static_cast<std::int32_t>(argb)) {}
    constexpr Color(const ColorF& color) : color_(ColorToArgb(color)) {}
    // Every channel is clamped.
    constexpr Color(int r, int g, int b, int a = 255) { Set(r, g, b, a); }
    constexpr void Set(int r, int g, int b, int a = 255) {
        SetR(std::clamp(r, 0, 255));
        SetG(std::clamp(g, 0, 255));
        SetB(std::clamp(b, 0, 255));
        SetA(std::clamp(a, 0, 255));
    }

    constexpr int A() const { return Channel(24); }
    constexpr int R() const { return Channel(16); }
    constexpr int G() const { return Channel(8); }
    constexpr int B() const { return Channel(0); }
    // The low 8 bits of the value.
    constexpr void SetA(int a) { SetChannel(24, a); }
    constexpr void SetR(int r) { SetChannel(16, r); }
    constexpr void SetG(int g) { SetChannel(8, g); }
    constexpr void SetB(int b) { SetChannel(0, b); }

    constexpr std::int32_t GetArgb() const { return color_; }
    constexpr ColorF GetColor() const { return ArgbToColor(color_); }
    constexpr operator std::int32_t() const { return GetArgb(); }
    constexpr operator ColorF() const { return GetColor(); }

    std::string ToString() const;
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

private:
    constexpr int Channel(int shift) const { return color_ >> shift & 255; }
    constexpr void SetChannel(int shift, int value) { color_ = (color_ & ~(255 << shift)) | (value & 255) << shift; }
};

} // namespace lumistra
