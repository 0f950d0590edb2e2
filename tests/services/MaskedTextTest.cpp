#include "base/JSystem.h"
#include "base/StringEx.h"
#include "services/SecureString.h"
#include "services/XString.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

std::vector<std::string> Plain(const std::vector<XString>& texts) {
    return {texts.begin(), texts.end()};
}

TEST(XString, FindsTextsAmongTheUnitsThatItIsGiven) {
    const XString text("abcABCabc");
    EXPECT_EQ(text.IndexOf("ABC", ComparisonType::IgnoreCase), 0);
    EXPECT_EQ(text.IndexOf("ABC", 1, ComparisonType::IgnoreCase), 3);
    EXPECT_EQ(text.IndexOf("abc", 1, 7), -1); // it would end behind them
    EXPECT_EQ(text.IndexOf("abc", 1, 8), 6);
    EXPECT_EQ(text.IndexOf(u'a', 1, 5), -1);
    EXPECT_EQ(text.IndexOfAny(u"CB", 0, 9), 4);
    EXPECT_EQ(text.LastIndexOf("abc", 7), 0);
    EXPECT_EQ(text.LastIndexOf("abc", 7, ComparisonType::IgnoreCase), 3);
    EXPECT_EQ(text.LastIndexOf("abc", 7, 7), -1);
    EXPECT_EQ(text.LastIndexOf(u'a', 5, 5), -1);
    EXPECT_EQ(text.LastIndexOfAny(u"CB", 8), 5);
    EXPECT_EQ(XString().LastIndexOf("a", ComparisonType::Exact), -1);
    EXPECT_THROW(text.IndexOf("a", 5, 5), OutOfRangeException);
    EXPECT_THROW(text.LastIndexOf("a", 3, 5), OutOfRangeException);
    EXPECT_THROW(text.LastIndexOf(u'a', 9), OutOfRangeException);
}

TEST(XString, ComparesWithAndWithoutCase) {
    const XString text("Äpfel");
    EXPECT_TRUE(text.StartsWith("ä", ComparisonType::IgnoreCase) && text.EndsWith("FEL", true, JLocale::GERMANY));
    EXPECT_FALSE(text.StartsWith("ä", ComparisonType::Exact) || text.EndsWith("FEL", false, JLocale::GERMANY));
    EXPECT_FALSE(text.StartsWith("Äpfelchen", ComparisonType::IgnoreCase));
    EXPECT_TRUE(text.Equals("ÄPFEL", ComparisonType::IgnoreCase));
    EXPECT_FALSE(XString("A\u0308pfel").IsNormalized());
    EXPECT_EQ(XString("A\u0308pfel").Normalize(), text);
}

TEST(XString, SplitsAtCharactersTextsAndWhiteSpace) {
    using List = std::vector<std::string>;
    const XString text(",a,,b;c");
    EXPECT_EQ(Plain(text.Split(U",;")), (List{"", "a", "", "b", "c"}));
    EXPECT_EQ(Plain(text.Split(U",;", SplitOptions::RemoveEmpty)), (List{"a", "b", "c"}));
    EXPECT_EQ(Plain(text.Split(U",;", 3)), (List{"", "a", ",b;c"}));
    EXPECT_EQ(Plain(text.Split(U",;", 2, SplitOptions::RemoveEmpty)), (List{"a", "b;c"}));
    EXPECT_EQ(Plain(text.Split(std::vector<std::string>{",,", ";"}, SplitOptions::None)), (List{",a", "b", "c"}));
    EXPECT_EQ(Plain(XString("a　b c").Split(U"")), (List{"a", "b", "c"}));
    EXPECT_TRUE(text.Split(U",", 0).empty());
}

TEST(XString, TakesAndGivesUnits) {
    const XString text(u"abcd", 1, 3);
    EXPECT_EQ(text, XString("bcd"));
    EXPECT_EQ(XString(u'x', 3).Replace(u'x', u'あ').Value(), "あああ");
    EXPECT_EQ(text.ToCharArray(1, 2), u"cd");
    EXPECT_THROW(text.ToCharArray(1, 3), OutOfRangeException);
    const char16_t plain[] = {u'b', u'c'};
    char16_t masked[2];
    text.Generate(plain, masked);
    EXPECT_NE(masked[0], u'b');
    EXPECT_EQ(text.Generate(masked[1]), u'c');
    EXPECT_EQ(StringEx::Length(text), 3);
    EXPECT_EQ(XString::ValueOf(-5).Get() + XString::ValueOf(true).Get(), "-5True");
}

TEST(SecureString, IsMadeOfBytesAndMissingTexts) {
    const Bytes bytes{0x82, 0xA0, 'a'};
    EXPECT_EQ(SecureString(bytes, "Shift_JIS").Get(), "あa");
    EXPECT_EQ(SecureString(bytes, 2, 1).Get(), "a");
    EXPECT_EQ(SecureString("あa").GetBytes("Shift_JIS"), bytes);
    EXPECT_EQ((SecureString::ValueOf(OptText()) + SecureString::ValueOf("b")).Get(), "b");
    EXPECT_EQ(SecureString::Array(2, 3)[1][2]->Length(), 0);
}

TEST(JSystem, CopiesBetweenPlainAndMaskedArrays) {
    const Array<OptText> texts{"a", std::nullopt, "c"};
    Array<std::optional<XString>> masked(3);
    JSystem::Arraycopy(texts, 1, masked, 0, 2);
    EXPECT_FALSE(masked[0]);
    EXPECT_EQ(masked[1]->Get(), "c");
    Array<OptText> back(3);
    JSystem::Arraycopy(masked, 0, back, 1, 2);
    EXPECT_EQ(back, (Array<OptText>{std::nullopt, std::nullopt, "c"}));
}

} // namespace
} // namespace lumistra
