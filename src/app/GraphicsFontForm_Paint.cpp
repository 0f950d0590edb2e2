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

namespace {

using Line = std::vector<ColorF>;

// The letters themselves, whose edges are smooth already.
bool IsRed(const ColorF& color) {
    constexpr float MORE = 30 / 255.f;
    return color.r > color.g + MORE && color.r > color.b + MORE;
}

// The pixel looks like the one before it.
bool GoesOn(const Line& line, std::size_t i) {
    constexpr float SAME = 50;
    return GraphicsFontForm::CheckPixel(line[i - 1], line[i], SAME);
}

// Whether each pixel behind this one looks like the one before it, up to the second that does not. From the start of the line
// "aabba" that is: yes, no, yes, no.
std::vector<bool> FindPattern(const Line& line, std::size_t i) {
    std::vector<bool> pattern;
    for (std::size_t k = i + 1, ends = 0; k < line.size() && ends < 2; ++k) {
        pattern.push_back(GoesOn(line, k));
        if (!pattern.back()) ++ends;
    }
    return pattern;
}

bool HasPattern(const Line& line, std::size_t from, const std::vector<bool>& pattern) {
    for (std::size_t p = 0; p < pattern.size(); ++p)
        if (IsRed(line[from + p]) || GoesOn(line, from + p + 1) != pattern[p]) return false;
    return true;
}

// Smooths one row or column, whose pixels lie a step apart: where AntiAliasing has marked one, it becomes the mean of itself and
// its neighbours in the source.
void SmoothLine(ColorGrid& picture, const ColorGrid& source, std::size_t first, std::size_t step, int length) {
    Line line;
    for (int i = 0; i < length; ++i) line.push_back(picture.pixels[first + i * step]);
    std::vector<bool> check(line.size());
    GraphicsFontForm::AntiAliasing(line, check);
    for (int i = 0; i < length; ++i) {
        if (!check[i]) continue;
        ColorF sum{0, 0, 0, 1};
        float count = 0;
        for (int near = std::max(i - 1, 0); near <= std::min(i + 1, length - 1); ++near) {
            const ColorF& color = source.pixels[first + near * step];
            if (IsRed(color)) continue;
            sum = {sum.r + color.r, sum.g + color.g, sum.b + color.b, 1};
            ++count;
        }
        if (count > 0) picture.pixels[first + i * step] = {sum.r / count, sum.g / count, sum.b / count, 1};
    }
}

} // namespace

// Equal letters are similar pixels, x marks the result. The first four are only the pattern with which the others are compared:
//     line   aabbaabba
//     check  ....xxxx.
void GraphicsFontForm::AntiAliasing(const std::vector<ColorF>& line, std::vector<bool>& check) {
    constexpr float SIMILAR = 100;
    constexpr std::size_t SHORTEST = 2, LONGEST = 4;
    for (std::size_t i = 0; i < line.size(); ++i) {
        if (IsRed(line[i])) continue;
        const std::vector<bool> pattern = FindPattern(line, i);
        const std::size_t size = pattern.size();
        if (size < SHORTEST || size > LONGEST) continue;
        for (std::size_t next = i + size; next + size < line.size(); next += size) {
            if (!CheckPixel(line[next - size], line[next], SIMILAR) || !HasPattern(line, next, pattern)) break;
            std::fill_n(check.begin() + static_cast<std::ptrdiff_t>(next), size, true);
        }
    }
}

void GraphicsFontForm::Smooth(ColorGrid& picture) {
    const ColorGrid source = picture;
    const std::size_t width = picture.width;
    for (int pass = 0; pass < 2; ++pass) {
        for (int y = 0; y < picture.height; ++y) SmoothLine(picture, source, y * width, 1, picture.width);
        for (int x = 0; x < picture.width; ++x) SmoothLine(picture, source, x, width, picture.height);
    }
}

// --- Colouring

namespace {

ColorF WithAlpha(const ColorF& color, float alpha) {
    return {color.r, color.g, color.b, alpha};
}

// Gives each pixel of a photograph the colour that its code stands for. Shades between two codes become shades of their colours.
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
                if (const std::optional<ColorF> color = ColorOf(codes_.At(x, y), fill)) Lay(*color, picture.At(x, y));
        }
        return picture;
    }

private:
    // The rows of the letters, between whose ends their colours change.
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
                if (code.a > 0) // under a single rim, blue is the ground behind an edge; under two it may belong to white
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

    // The first rule that fits a code counts; where none does, the picture stays as it is.
    //     code                  stands for                              becomes
    //     red                   a letter                                the fill
    //     red to white, black   its edge at the rim                     the fill mixed with the rim's colour
    //     red to blue           its edge, where there are no rims       the fill, less opaque
    //     black                 the outer rim, or the ground (alpha 0)  the outer colour, as opaque as the code
    //     white to black        the inner rim, and its edge at the      both rims' colours mixed
    //                           outer one
    //     white to blue         the inner rim's edge at the ground      the inner colour, less opaque; the paler half counts
    //                                                                   as white to black
    std::optional<ColorF> ColorOf(const ColorF& code, const ColorF& fill) const {
        const auto [r, g, b, a] = code;
        const bool hasRim = !isSingle_ || outer_.a != 0;
        const bool isLetter = r > g && a == 1 && (r > b || !hasRim);
        const bool isBlack = r == 0 && g == 0 && b == 0;
        const bool isGrey = std::abs(r - g) < 0.5f && std::abs(r - b) < 0.5f;
        const bool isPaleBlue = r == g && g < b;
        if (isLetter) {
            if (!hasRim) return WithAlpha(fill, r);
            return isSingle_ ? Mix(fill, outer_, r, a) : Mix(fill, inner_, 1 - g, a); // to black red falls, to white green rises
        }
        if (isBlack) return WithAlpha(outer_, a);
        if (isGrey) return inner_.a > 0 ? Mix(inner_, outer_, r, a) : WithAlpha(outer_, a);
        if (isPaleBlue) return isSingle_ ? WithAlpha(outer_, 1 - b) : WithAlpha(inner_, g);
        return std::nullopt;
    }

    void Lay(const ColorF& color, ColorF& place) const {
        const bool isOverShadow = color.a < 1 && data_.ShadowColor.a > 0 && place.a > 0;
        place = isOverShadow ? Mix(color, place, color.a, color.a + place.a) : color;
    }

    const GraphicsFont::Data& data_;
    ColorGrid codes_;
    ColorF outer_{0, 0, 0, 0}, inner_{0, 0, 0, 0}; // of the rims
    bool isSingle_ = true;                         // no inner one; without any rim outer_ is transparent, too
    int top_ = 0, rows_ = 0;                       // of the letters without their rims
};

} // namespace

Ref<Image> GraphicsFontForm::Convert(const GraphicsFont::Data& data, const Image& img) {
    const ColorGrid picture = Painter(data, ColorGrid(img)).Paint();
    return picture
        .Cut(ArrayUtil::GetTrimArea(picture.width, picture.height, [&](int x, int y) { return picture.At(x, y).a == 0; }))
        .ToImage();
}

} // namespace lumistra
