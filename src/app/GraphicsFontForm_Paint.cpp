// From the photograph of a text to its picture: edges are smoothed, the codes of the photograph become colours.

#include "app/GraphicsFontForm.h"
#include "base/ArrayUtil.h"
#include "base/Graph.h"
#include "graphics/image/Image.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace lumistra {

// --- Pixels

ColorGrid::ColorGrid(const Image& image) : ColorGrid(image.Width(), image.Height()) {
    const Array<Image::Pixel> all = image.GetPixels(0, 0, width, height);
    std::ranges::transform(all, pixels.begin(), [](const Image::Pixel& pixel) {
        return ColorF{static_cast<float>(pixel.r) / 255, static_cast<float>(pixel.g) / 255, static_cast<float>(pixel.b) / 255,
                      static_cast<float>(pixel.a) / 255};
    });
}

Ref<Image> ColorGrid::ToImage() const {
    Array<Image::Pixel> all(static_cast<int>(pixels.size()));
    std::ranges::transform(pixels, all.begin(), [](const ColorF& color) { return engine::ToPixel(color); });
    const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
    image->SetPixels(0, 0, width, height, all);
    return image;
}

// Beyond the edges the outermost pixels go on.
ColorGrid ColorGrid::Cut(const Rect& area) const {
    ColorGrid part(area.Width, area.Height);
    for (int y = 0; y < area.Height; ++y)
        for (int x = 0; x < area.Width; ++x)
            part.At(x, y) = At(std::clamp(area.X + x, 0, width - 1), std::clamp(area.Y + y, 0, height - 1));
    return part;
}

// --- Smoothing

bool GraphicsFontForm::CheckPixel(const ColorF& p1, const ColorF& p2, float max) {
    const auto isNear = [max](float a, float b) { return std::abs(a - b) < max / 255; };
    return isNear(p1.r, p2.r) && isNear(p1.g, p2.g) && isNear(p1.b, p2.b);
}

bool GraphicsFontForm::IsRed(const ColorF& color) {
    constexpr float MORE = 30 / 255.f;
    return color.r > color.g + MORE && color.r > color.b + MORE;
}

void GraphicsFontForm::AntiAliasing(const std::vector<ColorF>& line, std::vector<bool>& check) {
    constexpr float SAME = 50, SIMILAR = 100;
    constexpr std::size_t SHORTEST = 2, LONGEST = 4;
    const std::size_t count = line.size();
    const auto goesOn = [&line](std::size_t i) { return CheckPixel(line[i - 1], line[i], SAME); };
    for (std::size_t i = 0; i < count; ++i) {
        if (IsRed(line[i])) continue;
        std::vector<bool> pattern; // one run of equal pixels and the beginning of the next
        for (std::size_t k = i + 1, ends = 0; k < count && ends < 2; ++k) {
            pattern.push_back(goesOn(k));
            if (!pattern.back()) ++ends;
        }
        const std::size_t size = pattern.size();
        if (size < SHORTEST || size > LONGEST) continue;
        for (std::size_t b = i + size; b + size < count && CheckPixel(line[b - size], line[b], SIMILAR); b += size) {
            bool isRepeated = true;
            for (std::size_t p = 0; p < size && isRepeated; ++p)
                isRepeated = !IsRed(line[b + p]) && goesOn(b + p + 1) == pattern[p];
            if (!isRepeated) break;
            std::fill_n(check.begin() + static_cast<std::ptrdiff_t>(b), size, true);
        }
    }
}

void GraphicsFontForm::Smooth(ColorGrid& picture) {
    const ColorGrid source = picture;
    // A line of pixels, each found by its place in the line.
    const auto smoothLine = [](int length, const auto& pixel, const auto& original) {
        std::vector<ColorF> line;
        for (int i = 0; i < length; ++i) line.push_back(pixel(i));
        std::vector<bool> check(line.size());
        AntiAliasing(line, check);
        for (int i = 0; i < length; ++i) {
            if (!check[i]) continue;
            ColorF sum{0, 0, 0, 1};
            float count = 0;
            for (int near = std::max(i - 1, 0); near <= std::min(i + 1, length - 1); ++near) {
                const ColorF& color = original(near);
                if (IsRed(color)) continue;
                sum.r += color.r;
                sum.g += color.g;
                sum.b += color.b;
                ++count;
            }
            if (count > 0) pixel(i) = {sum.r / count, sum.g / count, sum.b / count, 1};
        }
    };
    for (int pass = 0; pass < 2; ++pass) {
        for (int y = 0; y < picture.height; ++y)
            smoothLine(
                picture.width, [&](int x) -> ColorF& { return picture.At(x, y); },
                [&](int x) -> const ColorF& { return source.At(x, y); });
        for (int x = 0; x < picture.width; ++x)
            smoothLine(
                picture.height, [&](int y) -> ColorF& { return picture.At(x, y); },
                [&](int y) -> const ColorF& { return source.At(x, y); });
    }
}

// --- Colouring

namespace {

ColorF WithAlpha(const ColorF& color, float alpha) {
    return {color.r, color.g, color.b, alpha};
}

class Painter {
public:
    Painter(const GraphicsFont::Data& data, ColorGrid codes) : data_(data), codes_(std::move(codes)) {
        if (data.OutlineColors.size() > 0) outer_ = data.OutlineColors[0];
        if (data.OutlineColors.size() > 1) inner_ = data.OutlineColors[1];
        isSingle_ = inner_.a == 0;
        for (ColorF& code : codes_.pixels)
            if (code.r == 0 && code.g == 0 && code.b > 0 && code.a != 0)
                code = {0, 0, 0, 1 - code.b}; // the ground shines through
        FindBody();
    }

    ColorGrid Paint() const {
        ColorGrid picture(codes_.width, codes_.height);
        if (data_.ShadowColor.a > 0) CastShadow(picture);
        for (int y = 0; y < codes_.height; ++y) {
            const ColorF fill = Fill(y - top_);
            for (int x = 0; x < codes_.width; ++x)
                if (const std::optional<ColorF> color = Paint(codes_.At(x, y), fill)) Lay(*color, picture.At(x, y));
        }
        return picture;
    }

private:
    void FindBody() {
        const Rect body = ArrayUtil::GetTrimArea(codes_.width, codes_.height, [this](int x, int y) {
            const ColorF& code = codes_.At(x, y);
            return !(code.r >= 1 && code.g == 0 && code.b == 0 && code.a >= 1);
        });
        top_ = body.Y;
        rows_ = body.Height;
    }

    void CastShadow(ColorGrid& picture) const {
        constexpr int DOWN = 2;
        for (int y = 0; y + DOWN < codes_.height; ++y)
            for (int x = 0; x < codes_.width; ++x) {
                const ColorF& code = codes_.At(x, y);
                if (code.a > 0)
                    picture.At(x, y + DOWN) = WithAlpha(data_.ShadowColor, code.a == 1 && isSingle_ ? 1 - code.b : code.a);
            }
    }

    // The colour of the letters in one of their rows.
    ColorF Fill(int row) const {
        const auto& colors = data_.FontColors;
        if (colors.empty()) return {0, 0, 0, 1};
        if (colors.size() == 1) return colors[0];
        if (colors.size() == 2) return Ease(0, rows_, row);
        const int half = rows_ / 2;
        return row < half ? Ease(0, half, row) : Ease(1, rows_ - half, row - half);
    }
    ColorF Ease(std::size_t from, int length, int row) const {
        const auto& easing = data_.FontColorEasing;
        const int strength = easing.empty() ? 0 : easing[std::min(from, easing.size() - 1)];
        const ColorF &a = data_.FontColors[from], &b = data_.FontColors[from + 1];
        const auto ease = [&](float v0, float v1) { return Graph::Easing(v0, v1, length, row, strength); };
        return {ease(a.r, b.r), ease(a.g, b.g), ease(a.b, b.b), ease(a.a, b.a)};
    }

    static ColorF Mix(const ColorF& a, const ColorF& b, float share, float alpha) { // so much of a
        return WithAlpha(Image::ColorLerpUnclamped(b, a, share), alpha);
    }

    // None where the picture stays as it is.
    std::optional<ColorF> Paint(const ColorF& code, const ColorF& fill) const {
        const auto [r, g, b, a] = code;
        if (r > g && a == 1 && (r > b || (isSingle_ && outer_.a == 0))) { // the letters and their edges
            const float share = isSingle_ ? r : 1 - g;
            if (isSingle_ && outer_.a == 0) return WithAlpha(fill, share);
            return Mix(fill, isSingle_ ? outer_ : inner_, share, a);
        }
        if (r == 0 && g == 0 && b == 0) return WithAlpha(outer_, a);
        if (std::abs(r - g) < 0.5f && std::abs(r - b) < 0.5f)
            return inner_.a > 0 ? Mix(inner_, outer_, r, a) : WithAlpha(outer_, a);
        if (r == g && g < b) return isSingle_ ? WithAlpha(outer_, 1 - b) : WithAlpha(inner_, g);
        return std::nullopt;
    }

    void Lay(const ColorF& color, ColorF& place) const {
        const bool isOverShadow = color.a < 1 && data_.ShadowColor.a > 0 && place.a > 0;
        place = isOverShadow ? Mix(color, place, color.a, color.a + place.a) : color;
    }

    const GraphicsFont::Data& data_;
    ColorGrid codes_;
    ColorF outer_{0, 0, 0, 0}, inner_{0, 0, 0, 0};
    bool isSingle_ = true;
    int top_ = 0, rows_ = 0; // of the letters without their rims
};

} // namespace

Ref<Image> GraphicsFontForm::Convert(const GraphicsFont::Data& data, const Image& img) {
    const ColorGrid picture = Painter(data, ColorGrid(img)).Paint();
    return picture
        .Cut(ArrayUtil::GetTrimArea(picture.width, picture.height, [&](int x, int y) { return picture.At(x, y).a == 0; }))
        .ToImage();
}

} // namespace lumistra
