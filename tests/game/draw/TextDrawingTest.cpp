/*
 * Checks how numbers, money, times and padded texts are written. Most cases compare a value with
 * its finished text; the one about times first sets a text table of its own, so that its words are
 * known.
 */
#include "game/draw/TextDrawing.h"

#include "game/draw/NumberDrawing.h"
#include "tests/world/TestWorld.h"
#include "text/language/Language.h"
#include "world/Words.h"

#include <gtest/gtest.h>

#include <cstdint>

namespace lumistra {
namespace {

TEST(TextDrawingTest, NumbersAreGroupedInThrees) {
    const struct {
        std::int64_t value;
        const char* text;
    } cases[] = {{0, "0"}, {999, "999"}, {1000, "1,000"}, {-1000, "-1,000"}, {-999, "-999"}, {-1234567, "-1,234,567"}};
    for (const auto& [value, text] : cases) EXPECT_EQ(TextDrawing::Comma(value), text);
    EXPECT_EQ(TextDrawing::Unit(-5, false), "-5");
    EXPECT_EQ(NumberDrawing::GetFig(9), 1);
    EXPECT_EQ(NumberDrawing::GetFig(10), 2);
    // The sign is not counted as a figure.
    EXPECT_EQ(NumberDrawing::GetFig(-5), 1);
}

TEST(TextDrawingTest, MoneyHasAUnitWhereItIsNoYen) {
    // Twelve times ten thousand is 120,000, which is written as 120k.
    EXPECT_EQ(TextDrawing::YEN("万円", 12), "120k");
    EXPECT_EQ(TextDrawing::YEN(1500), "1,500");
    EXPECT_EQ(TextDrawing::YEN(1500, false), "1500");
    EXPECT_EQ(TextDrawing::YEN(1500, "pt"), "1,500pt");
}

TEST(TextDrawingTest, TimesAreReadInYearsAndMonths) {
    const test::TestWorld world; // speaks English
    Language::SetTextTable({{"<0>年_2", "<0> yr"}, {"<0>ヶ月", "<0> mo"}});
    // 27 months are 2 * 12 + 3; a part that is zero is left out, as the next two lines show.
    EXPECT_EQ(Words::YearsAndMonths(27), "2 yr 3 mo");
    EXPECT_EQ(Words::YearsAndMonths(24), "2 yr");
    EXPECT_EQ(Words::YearsAndMonths(3), "3 mo");
}

TEST(TextDrawingTest, TextsArePaddedByTheirBytes) {
    EXPECT_EQ(TextDrawing::Format(std::int64_t{7}, 3), "  7");
    // The sign takes three bytes in UTF-8, so a width of 4 leaves room for one blank only.
    EXPECT_EQ(TextDrawing::Format("円", 4), " 円");
}

} // namespace
} // namespace lumistra
