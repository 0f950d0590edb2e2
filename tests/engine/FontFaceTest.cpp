/*
 * Checks the widths, names and drawn shapes of the game's fonts. Widths are compared with fixed
 * numbers, since the layout of text depends on them. The tests of shapes draw single characters
 * and measure their coverage instead of comparing whole pictures, so they allow small differences
 * within stated limits.
 */
#include "engine/FontFace.h"

#include <gtest/gtest.h>

namespace lumistra::engine {
namespace {

TEST(FontFace, WidthsFollowTheLayoutOfTheGame) {
    const FontFace& japanese = *FontFace::Find("Fonts/default-ja");
    const FontFace& english = *FontFace::Find("Fonts/default-en");
    const struct {
        // A kanji is 1000 wide and a half-width kana 500. The backspace and the two combining
        // marks, 0x3099 and 0x301, take no width. In the Japanese font A and i are equally wide.
        char32_t character;
        int japanese, english; // 0: not looked at
    } cases[] = {
        {U'街', 1000, 1000}, {U'あ', 1000, 1000}, {U'※', 1000, 0}, {U'剋', 1000, 0}, {U'ｶ', 500, 500},
        {U'ﾞ', 300, 300},    {U'A', 500, 667},    {U'i', 500, 0},  {U'𠮷', 1000, 0}, {U'한', 1000, 1000},
        {0x8, 0, 0},         {0x3099, 0, 0},      {0x301, 0, 0},   {U'😀', 1000, 0},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(japanese.Width(c.character), c.japanese) << static_cast<std::uint32_t>(c.character);
        if (c.english > 0) {
            EXPECT_EQ(english.Width(c.character), c.english) << static_cast<std::uint32_t>(c.character);
        }
    }
    for (const FontFace* font : {&japanese, &english}) EXPECT_EQ(font->Width(U' '), font->Width(U'.'));
}

TEST(FontFace, IsFoundByItsName) {
    EXPECT_EQ(FontFace::Find("Fonts/default")->Name(), "Fonts/default");
    // The same pointer must come back for the same name. A longer name such as default-en-us does
    // not fall back to default-en.
    EXPECT_EQ(FontFace::Find("Fonts/default-en"), FontFace::Find("Fonts/default-en"));
    EXPECT_EQ(FontFace::Find("Fonts/default-en-us"), nullptr);
}

TEST(FontFace, GlyphsOfTheJapaneseFontFillTheEnglishOnesGaps) {
    const FontFace& english = *FontFace::Find("Fonts/default-en");
    constexpr char32_t RATIO = 0x2236; // only in the Japanese font
    EXPECT_TRUE(english.HasGlyph(RATIO));
    // A character without a glyph can still have a width: the first test expects 1000 for this
    // one.
    EXPECT_FALSE(english.HasGlyph(U'한'));
    EXPECT_GT(english.Draw(RATIO, 24, FontStyle::Normal).height, 0);
}

// The ink of a character of size 12 in its em box, summed by row and column.
TEST(FontFace, KanjiFillTheirLine) {
    const FontFace& font = *FontFace::Find("Fonts/default");
    for (const int size : {12, 27, 108}) {
        const GlyphShape shape = font.Draw(U'国', size, FontStyle::Normal);
        EXPECT_GE(shape.top, 0) << size;
        EXPECT_LE(shape.top + shape.height, size) << size;
        // The ink must fill at least ten twelfths of the size, rounded down: 10 of 12, 22 of 27
        // and 90 of 108 pixels.
        EXPECT_GE(shape.height, size * 10 / 12) << size;
        const int above = shape.top, below = size - shape.top - shape.height;
        // The space above and below may differ by 1, 2 and 5 pixels for the sizes 12, 27 and 108,
        // as the division drops the remainder.
        EXPECT_LE(std::abs(above - below), 1 + size / 24) << size;
    }
}

TEST(FontFace, StylesChangeTheShapeInsideTheSameWidth) {
    const FontFace& font = *FontFace::Find("Fonts/default");
    // Gives the sum of all coverage and its horizontal centre, weighted by coverage: levels of 100
    // at x = 2 and 300 at x = 4 give 400 and 3.5. Rows are found by stride, which need not equal
    // the width.
    const auto ink = [&](FontStyle style) {
        const GlyphShape shape = font.Draw(U'H', 48, style);
        long long sum = 0, center = 0;
        for (int y = 0; y < shape.height; ++y) {
            for (int x = 0; x < shape.width; ++x) {
                const int level = shape.coverage[y * shape.stride + x];
                sum += level, center += level * (shape.left + x);
            }
        }
        return std::pair(sum, static_cast<double>(center) / static_cast<double>(sum));
    };
    const auto [plain, middle] = ink(FontStyle::Normal);
    const auto [bold, boldMiddle] = ink(FontStyle::Bold);
    const auto [italic, italicMiddle] = ink(FontStyle::Italic);
    EXPECT_GT(bold, plain * 5 / 4);
    EXPECT_NEAR(boldMiddle, middle, 1);
    // Slanting moves the ink sideways without adding any, so its sum may differ by 2 percent and
    // its centre by one pixel, whereas bold must add more than a quarter.
    EXPECT_NEAR(static_cast<double>(italic), static_cast<double>(plain), plain * 0.02);
    EXPECT_NEAR(italicMiddle, middle, 1);
}

} // namespace
} // namespace lumistra::engine
