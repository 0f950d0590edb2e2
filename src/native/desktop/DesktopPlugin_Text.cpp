// Texts as pictures: one line in the colour that was asked for, each pixel as opaque as it is covered.

#include "base/ByteArrayOutputStream.h"
#include "engine/FontFace.h"
#include "native/desktop/DesktopPlugin.h"
#include "native/desktop/NativeArguments.h"
#include "services/StreamUtil.h"

#include <algorithm>

namespace lumistra::native {

using engine::FontFace;
using engine::NativeValue;

namespace {

// The width limit holds for the line before its outline, which may add up to 16 pixels on each
// side.
constexpr int LARGEST_SIZE = 512, WIDEST = 8192;

// How much of each pixel is covered, the top row first.
struct Coverage {
    Coverage(int width, int height) : width(width), height(height), pixels(width * height) {}

    // Pixels outside the picture are dropped, so callers need not clip. Where shapes overlap the
    // stronger coverage stays: 200 over 90 gives 200, in either order, and nothing can overflow a
    // byte.
    void Put(int x, int y, std::uint8_t value) {
        if (x < 0 || y < 0 || x >= width || y >= height) return;
        std::uint8_t& pixel = pixels[y * width + x];
        pixel = std::max(pixel, value);
    }
    // A radius of 1 covers five pixels, the middle and its four direct neighbours; the corners
    // have 1 + 1 > 1 and stay out.
    void PutDisc(int x, int y, int radius, std::uint8_t value) {
        for (int dy = -radius; dy <= radius; ++dy)
            for (int dx = -radius; dx <= radius; ++dx)
                if (dx * dx + dy * dy <= radius * radius) Put(x + dx, y + dy, value);
    }

    int width, height;
    Bytes pixels;
};

const FontFace& TheFont() {
    return *FontFace::Find("Fonts/default");
}

// Adds the widths in font units and scales only the sum, rounding up so that the last column is
// not lost. With an EM of 1000, a sum of 1234 at size 20 is 24680, which becomes 25 pixels.
int WidthOf(std::string_view text, int size) {
    long long width = 0;
    for (std::size_t position = 0; position < text.size();) width += TheFont().Width(utf8::Next(text, position));
    // The limit is applied while the number is still a long long, so a very long text cannot
    // overflow the int.
    return static_cast<int>(std::min<long long>(WIDEST, (width * size + FontFace::EM - 1) / FontFace::EM));
}

// Letters like g reach below their line.
int HeightOf(int size) {
    // Integer division: size 20 gives 25 rows, size 3 stays at 3.
    return size + size / 4;
}

// The pen stays in font units and is scaled anew for each sign. Adding up rounded pixel positions
// would let the error grow along the line.
Coverage DrawLine(std::string_view text, int size) {
    Coverage line(WidthOf(text, size), HeightOf(size));
    long long pen = 0; // in thousandths of the size
    for (std::size_t position = 0; position < text.size();) {
        const char32_t sign = utf8::Next(text, position);
        // Half an EM is added so that the position is rounded to the nearest pixel.
        const int left = static_cast<int>((pen * size + FontFace::EM / 2) / FontFace::EM);
        // The pen does not move back, so once it is past a line cut at WIDEST, the remaining signs
        // need not be drawn.
        if (left >= line.width) break;
        const engine::GlyphShape shape = TheFont().Draw(sign, size, engine::FontStyle::Normal);
        for (int y = 0; y < shape.height; ++y) {
            for (int x = 0; x < shape.width; ++x) {
                // Rows of the shape lie stride bytes apart, not width. A sign that reaches beyond
                // the picture is cut by Put.
                line.Put(left + shape.left + x, shape.top + y, shape.coverage[y * shape.stride + x]);
            }
        }
        pen += TheFont().Width(sign);
    }
    return line;
}

// Each pixel spreads over a disc; the picture grows by it on every side.
Coverage Widen(const Coverage& line, int radius) {
    // A line of 100 by 25 with radius 2 becomes 104 by 29. The source pixel is shifted by the
    // radius below, so its whole disc fits.
    Coverage wide(line.width + 2 * radius, line.height + 2 * radius);
    for (int y = 0; y < line.height; ++y) {
        for (int x = 0; x < line.width; ++x) {
            const std::uint8_t value = line.pixels[y * line.width + x];
            // An empty pixel could not raise anything in Put, so its disc is skipped. A half
            // covered pixel spreads its own half coverage over the disc.
            if (value > 0) wide.PutDisc(x + radius, y + radius, radius, value);
        }
    }
    return wide;
}

// Writes the width, the height and then one int for each pixel. The coverage replaces the top byte
// of the colour: coverage 0x80 with colour 0xFF112233 gives 0x80112233.
NativeValue Pack(const Coverage& line, std::int32_t color) {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, line.width);
    StreamUtil::WriteInt(stream, line.height);
    for (const std::uint8_t covered : line.pixels) StreamUtil::WriteInt(stream, (covered << 24) | (color & 0xFFFFFF));
    return stream.ToByteArray();
}

// Serves both the plain and the bold method, which differ only in whether a fourth argument is
// given. A size below 1 or a text without width answers with an empty value instead of a picture.
NativeValue MakePicture(engine::NativeArguments arguments) {
    enum { TEXT, COLOR, SIZE, OUTLINE }; // only bold ones have an outline
    constexpr int WIDEST_OUTLINE = 16;
    const int size = std::min(Number(arguments, SIZE), LARGEST_SIZE);
    if (size < 1 || WidthOf(Text(arguments, TEXT), size) == 0) return {};
    const Coverage line = DrawLine(Text(arguments, TEXT), size);
    // The outline is held between 0 and 16, and 0 gives the same picture as no outline at all.
    const int outline = IsGiven(arguments, OUTLINE) ? std::clamp(Number(arguments, OUTLINE), 0, WIDEST_OUTLINE) : 0;
    return Pack(outline > 0 ? Widen(line, outline) : line, Number(arguments, COLOR));
}

// Answers width and height as two floats. They come from the same WidthOf and HeightOf as the
// picture, so they match a plain one; the margin of an outline is not in them. Size 0 or less
// measures 0 by 0.
NativeValue Measure(engine::NativeArguments arguments) {
    enum { TEXT, SIZE };
    const int size = std::clamp(Number(arguments, SIZE), 0, LARGEST_SIZE);
    ByteArrayOutputStream stream;
    StreamUtil::WriteFloat(stream, static_cast<float>(WidthOf(Text(arguments, TEXT), size)));
    StreamUtil::WriteFloat(stream, static_cast<float>(HeightOf(size)));
    return stream.ToByteArray();
}

} // namespace

void DesktopPlugin::InstallText() {
    engine::NativeClass::Find("zelun.android.plugin.Utility")
        ->Method("makeFontTexture", &MakePicture)
        .Method("makeFontTextureBold", &MakePicture)
        .Method("getFontTextureSize", &Measure);
}

} // namespace lumistra::native
