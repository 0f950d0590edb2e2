/*
 * Tests how numbers are read from and written to text, how boxed numbers compare, how characters
 * are classed, and what the mathematical helpers do at the edges. Malformed text raises
 * FormatException, and a number too large for its type raises OverflowException. A fraction too
 * small for a float quietly becomes 0.
 */
#include "base/BoxedNumber.h"
#include "base/JCharacter.h"
#include "base/JDouble.h"
#include "base/JInteger.h"
#include "base/JMath.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(Numbers, ReadsWholeNumbers) {
    EXPECT_EQ(JInteger::ParseInt(" -5 "), -5);
    EXPECT_EQ(JInteger::ParseInt("+2147483647"), JInteger::MAX_VALUE);
    // With base 8 the digits still count in tens.
    EXPECT_EQ(JInteger::ParseInt("12", 8), 12);
    EXPECT_EQ(JInteger::ParseInt("ff", 16), 255);
    // Hexadecimal digits are taken as the bits of the type: eight of them fill an int, so FFFFFFFF
    // is -1, and 80 is -128 as a byte. A byte has no room for 100.
    EXPECT_EQ(JInteger::ParseInt("FFFFFFFF", 16), -1);
    EXPECT_EQ(JByte::ParseByte("80", 16), -128);
    EXPECT_EQ(JShort::ParseShort("-32768"), -32768);
    EXPECT_EQ(JLong::ParseLong("-9223372036854775808"), JLong::MIN_VALUE);

    // Blanks may surround a decimal number but not split it, and the wide digit １ is no digit
    // here, although JCharacter::IsDigit accepts its like.
    for (const char* text : {"", " ", "-", "+-5", "1 2", "5-", "1.0", "１", "abc"})
        EXPECT_THROW(JInteger::ParseInt(text), FormatException) << text;
    // Base 16 is stricter and takes neither sign, prefix nor blanks.
    for (const char* text : {"", "0x10", "-1", "+1", " f", "g"})
        EXPECT_THROW(JInteger::ParseInt(text, 16), FormatException) << text;
    EXPECT_THROW(JInteger::ParseInt("2147483648"), OverflowException);
    EXPECT_THROW(JByte::ParseByte("128"), OverflowException);
    EXPECT_THROW(JByte::ParseByte("100", 16), OverflowException);
}

TEST(Numbers, ReadsFractions) {
    // Grouping commas, a minus at the end and a missing digit on one side of the point are all
    // accepted.
    const std::pair<const char*, double> cases[] = {{"1,234.5", 1234.5}, {"5-", -5}, {" -.5 ", -0.5}, {"+7.", 7}, {"0.1", 0.1}};
    for (const auto& [text, value] : cases) {
        EXPECT_EQ(JDouble::ParseDouble(text), value) << text;
        EXPECT_EQ(JFloat::ParseFloat(text), static_cast<float>(value)) << text;
    }
    // The reader refuses an exponent, so ToString has to write even 1e-300 in plain digits for the
    // value to come back.
    for (const double value : {100'000.0, 1e-300, JDouble::MIN_VALUE})
        EXPECT_EQ(JDouble::ParseDouble(JDouble::ToString(value)), value);
    for (const char* text : {"", ".", "-", "1e3", "-5-", "1.2.3", "1.2,3", ",5", "nan"})
        EXPECT_THROW(JDouble::ParseDouble(text), FormatException) << text;
    // This is 1e39, above the largest float of about 3.4e38.
    EXPECT_THROW(JFloat::ParseFloat("1" + std::string(39, '0')), OverflowException);
    EXPECT_EQ(JFloat::ParseFloat("0." + std::string(60, '0') + "1"), 0);
}

TEST(Numbers, WritesDigitsOfEveryBase) {
    EXPECT_EQ(JInteger::ToHexString(255), "ff");
    // The named bases show the 32 bits without a sign. In octal these make ten groups of three and
    // two bits over, hence the leading 3. ToString with a base writes a minus and the magnitude
    // instead.
    EXPECT_EQ(JInteger::ToHexString(-1), "ffffffff");
    EXPECT_EQ(JInteger::ToOctalString(-1), "37777777777");
    EXPECT_EQ(JInteger::ToBinaryString(5), "101");
    EXPECT_EQ(JInteger::ToBinaryString(0), "0");
    EXPECT_EQ(JInteger::ToString(-255, 16), "-ff");
    EXPECT_EQ(JLong::ToString(JLong::MIN_VALUE, 16), "-8000000000000000");
}

TEST(Numbers, EqualOnlyTheirOwnClass) {
    EXPECT_TRUE(JInteger(3).Equals(JInteger(3)));
    EXPECT_FALSE(JInteger(3).Equals(JLong(3)));
    EXPECT_FALSE(JDouble(JDouble::NaN).Equals(JDouble(JDouble::NaN)));
    // The two zeros compare equal, so their hash codes have to agree.
    EXPECT_EQ(JDouble(0.0).GetHashCode(), JDouble(-0.0).GetHashCode());
    EXPECT_EQ(JBoolean(true).ToString(), "True");
    EXPECT_EQ(JCharacter(u'あ').ToString(), "あ");
    // MIN_VALUE is the most negative float, not the smallest positive one.
    EXPECT_LT(JFloat::MIN_VALUE, -1e38f);
}

TEST(Numbers, KnowsCharacters) {
    EXPECT_TRUE(JCharacter::IsDigit(u'5') && JCharacter::IsDigit(u'５'));
    EXPECT_TRUE(JCharacter::IsLowerCase(u'ß') && JCharacter::IsUpperCase(u'Ā'));
    // The Roman numeral is a number by its Unicode class and so not an upper-case letter, yet it
    // has a lower-case form.
    EXPECT_FALSE(JCharacter::IsLowerCase(u'あ') || JCharacter::IsUpperCase(u'Ⅰ') || JCharacter::IsDigit(u'①'));
    EXPECT_EQ(JCharacter::ToLowerCase(u'Ⅰ'), u'ⅰ');
}

TEST(JMath, ComparesNumbersThatAreNone) {
    // If the limits are crossed, the lower one wins.
    EXPECT_EQ(JMath::Clamp(5, 10, 0), 10);
    EXPECT_EQ(JMath::Clamp(5, 0, 2.5), 2.5);
    // A comparison with NaN is false, and Max then gives its second argument, so the order of the
    // arguments matters.
    EXPECT_EQ(JMath::Max(JDouble::NaN, 1.0), 1.0);
    EXPECT_TRUE(std::isnan(JMath::Max(1.0, JDouble::NaN)));
    // The positive counterpart, 2147483648, does not fit an int.
    EXPECT_EQ(JMath::Abs(JInteger::MIN_VALUE), JInteger::MIN_VALUE);
    EXPECT_EQ(JMath::ToDegrees(JMath::PI), 180);
}

} // namespace
} // namespace lumistra
