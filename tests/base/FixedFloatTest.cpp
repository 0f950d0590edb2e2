/*
 * Checks a number with two decimal places that is kept as a 64-bit count of hundredths. Most
 * checks look at that raw count, because rounding shows there. Floats, text and arithmetic each
 * have their own rules for what becomes of further places.
 */
#include "base/FixedFloat.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"

#include <gtest/gtest.h>

#include <limits>

namespace lumistra {
namespace {

// Passing the argument uses the implicit conversion, which treats floats differently from an
// explicit construction.
FixedFloat Converted(FixedFloat value) {
    return value;
}
FixedFloat Raw(std::int64_t raw) {
    return FixedFloat::FromRaw(raw);
}

TEST(FixedFloat, TakesFloatsInTwoWays) {
    EXPECT_EQ(Converted(0.53f).Value(), 53);
    // The float nearest to 0.53 lies just below it, so cutting off leaves 52 where rounding gives
    // 53.
    EXPECT_EQ(FixedFloat(0.53f).Value(), 52);
    EXPECT_EQ(Converted(0.53).Value(), 53);
    EXPECT_EQ(Converted(-2.5f).Value(), -250);
    EXPECT_EQ(Converted(-0.5f).Value(), -50);
    EXPECT_EQ(Converted(0.999f).Value(), 0);
    // Adding takes the float as 52 and subtracting as 53: 100 - 52 = 48, 100 - 53 = 47.
    EXPECT_EQ((FixedFloat(1) + -0.53f).Value(), 48);
    EXPECT_EQ((FixedFloat(1) - 0.53f).Value(), 47);
}

TEST(FixedFloat, CalculatesWithTwoPlaces) {
    constexpr std::int64_t LEAST = std::numeric_limits<std::int64_t>::min();
    // 105 * 105 / 100 = 110.25, cut to 110; the negative product is cut towards zero as well.
    EXPECT_EQ(FixedFloat(1, 5) * FixedFloat(1, 5), Raw(110));
    EXPECT_EQ(FixedFloat(-1, 5) * FixedFloat(1, 5), Raw(-110));
    EXPECT_EQ(FixedFloat(2) / FixedFloat(3), Raw(66));
    // Division by zero gives 0 and does not throw.
    EXPECT_EQ(FixedFloat(1) / FixedFloat(), Raw(0));
    EXPECT_EQ(FixedFloat(1) / 0, Raw(0));
    // The true quotient does not fit into 64 bits, so the value stays as it is.
    EXPECT_EQ(Raw(LEAST) / -1, Raw(LEAST));
    // An int on the left makes the result an int, cut off: 9.99 becomes 9, 20.93 becomes 20 and
    // 2.8 becomes 2.
    EXPECT_EQ(7 + Raw(299), 9);
    EXPECT_EQ(7 * Raw(299), 20);
    EXPECT_EQ(7 / Raw(250), 2);
}

TEST(FixedFloat, PartsCarryTheSign) {
    FixedFloat value = Raw(-150);
    EXPECT_EQ(value.Integer(), -1);
    EXPECT_EQ(value.Decimal(), -50);
    // The fraction of 50 is kept and takes the sign of the new integer part.
    value.SetInteger(2);
    EXPECT_EQ(value, Raw(250));
    // The amount may exceed 99 and brings its own sign: 200 + 150, negative.
    value.SetDecimal(-150);
    EXPECT_EQ(value, Raw(-350));
}

TEST(FixedFloat, ComparesWithOtherNumbers) {
    EXPECT_TRUE(FixedFloat(1) == 1);
    EXPECT_TRUE(Raw(150) > 1 && Raw(150) < 2LL);
    EXPECT_TRUE(Raw(53) > 0.53f);
    EXPECT_FALSE(Raw(53).Equals(0.53f));
    EXPECT_EQ(FixedFloat(1).CompareTo(1), 0);
    EXPECT_EQ(FixedFloat(1).CompareTo(2LL), -1);
    EXPECT_EQ(FixedFloat(1).CompareTo("1"), 0);
    // NaN also gives 0, so a 0 from here does not prove equality.
    EXPECT_EQ(FixedFloat(1).CompareTo(std::numeric_limits<float>::quiet_NaN()), 0);
}

TEST(FixedFloat, ReadsItsOwnTextExceptBelowZeroPointSomething) {
    struct Case {
        std::int64_t raw;
        const char* text;
    };
    for (const Case& c : {Case{0, "0.00"}, {5, "0.05"}, {150, "1.50"}, {-1234, "-12.34"}}) {
        EXPECT_EQ(Raw(c.raw).ToString(), c.text);
        EXPECT_EQ(FixedFloat::Parse(c.text), Raw(c.raw));
    }
    EXPECT_EQ(Raw(-5).ToString(), "-0.05");
    // The digits behind the point are read as a count of hundredths, so "1.5" is 1.05; a second
    // point ends the reading.
    EXPECT_EQ(FixedFloat::Parse("1.5"), Raw(105));
    EXPECT_EQ(FixedFloat::Parse("1.2.3"), Raw(102));
    EXPECT_EQ(FixedFloat::Parse("12"), Raw(1200));

    FixedFloat result = 7;
    for (const OptText& text : {OptText("abc"), OptText("1."), OptText(""), OptText()}) {
        EXPECT_FALSE(FixedFloat::TryParse(text, result));
        // Failure overwrites the result with 0; the 7 does not survive.
        EXPECT_EQ(result, 0);
    }
}

TEST(FixedFloat, IsStoredInEightBytes) {
    ByteArrayOutputStream output;
    Raw(125).Serialize(output);
    const Bytes data = output.ToByteArray();
    // The highest byte comes first: 125 is 0x7D in the last place.
    EXPECT_EQ(data, (Bytes{0, 0, 0, 0, 0, 0, 0, 0x7D}));
    ByteArrayInputStream input(data);
    FixedFloat read;
    read.Deserialize(input);
    EXPECT_EQ(read, Raw(125));
}

} // namespace
} // namespace lumistra
