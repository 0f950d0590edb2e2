/*
 * Tests the text helpers: guessing an encoding, splitting, replacing, padding, joining, cutting
 * decimals and coding for URLs. The placeholder test also goes through hooks.translateText and
 * StringUtil::SanSanRemove, which are shared by the program and therefore set back after use.
 */
#include "base/StringUtil.h"
#include "base/Extensions.h"
#include "base/Hooks.h"
#include "base/StringEx.h"
#include "base/URLDecoder.h"
#include "base/URLEncoder.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

using util::StringUtil;
using Texts = std::vector<std::string>;

// UTF-8 is tried first and Shift_JIS next. Bytes that fit neither count as UTF-8, with a
// replacement character for what is damaged. A byte order mark is left out of the text.
TEST(StringUtil, GuessesTheEncoding) {
    struct Case {
        std::vector<std::uint8_t> bytes;
        std::string code, text;
    };
    const Case cases[] = {
        {{}, "UTF-8", ""},
        {{0xE3, 0x81, 0x82}, "UTF-8", "あ"},
        {{0x82, 0xA0}, "Shift_JIS", "あ"},
        {{0xEF, 0xBB, 0xBF}, "UTF-8", ""},
        {{'a', 0x82}, "UTF-8", "a\uFFFD"}, // neither
    };
    for (const Case& c : cases) {
        EXPECT_EQ(StringUtil::GetCode(c.bytes), c.code);
        EXPECT_EQ(StringUtil::GetString(c.bytes), c.text);
    }
    // A replacement character that is really in the text must not be taken for a sign of failed
    // decoding.
    const std::string damaged = "\uFFFDあ";
    EXPECT_EQ(StringUtil::GetString(StringEx::GetBytes(damaged)), damaged);
}

// Parts are trimmed and empty ones kept by default; the third argument drops those that are empty
// after trimming. An empty text has no parts, but a separator at the end adds an empty one.
TEST(StringUtil, Splits) {
    EXPECT_EQ(StringUtil::Split("a, b,,c", ","), (Texts{"a", "b", "", "c"}));
    EXPECT_EQ(StringUtil::Split("a, b, ,c", ",", true), (Texts{"a", "b", "c"}));
    EXPECT_EQ(StringUtil::Split("", ","), Texts{});
    EXPECT_EQ(StringUtil::Split("abc,", ","), (Texts{"abc", ""}));
    // An empty separator gives the text back whole and untrimmed.
    EXPECT_EQ(StringUtil::Split("\u3000a\n", ""), Texts{"\u3000a"});
    EXPECT_EQ(StringUtil::Split(" a<br>b ", "<br>", false, false, false), (Texts{" a", "b "}));

    const auto splitEscaped = [](std::string_view text) { return StringUtil::Split(text, ",", false, false, true); };
    // An escaped comma belongs to its part. Two backslashes stand for one, so the comma after them
    // separates again. \t becomes a tab, and a lone backslash at the end is dropped.
    EXPECT_EQ(splitEscaped(R"(a\,b,c)"), (Texts{"a,b", "c"}));
    EXPECT_EQ(splitEscaped(R"(a\\,b,c)"), (Texts{"a\\", "b", "c"}));
    EXPECT_EQ(splitEscaped(R"(a\tb,\)"), (Texts{"a\tb", ""}));
    EXPECT_EQ(splitEscaped(R"(\,\,)"), Texts{",,"});

    EXPECT_EQ(StringUtil::SplitIntegers("1, -2,,3", ","), (std::vector{1, -2, 3}));
    EXPECT_THROW(StringUtil::SplitIntegers("1,x", ","), FormatException);
    EXPECT_EQ(StringUtil::Escape("a\\あb\\n\\\\"), "ab\n\\");
}

TEST(StringUtil, Replaces) {
    // Text that was put in is not searched again, or this would never end.
    EXPECT_EQ(StringUtil::Replace("x-x", "x", "xx"), "xx-xx");
    EXPECT_EQ(StringUtil::Replace("x", "", "y"), "x");
    // Matches are taken from the left and do not overlap.
    EXPECT_EQ(StringUtil::Replace("aaa", "aa", "b"), "ba");
}

TEST(StringUtil, FillsPlaceholdersWithTranslations) {
    // The values are separated by tabs and numbered from 0. A placeholder without a value stays as
    // it is.
    EXPECT_EQ(StringUtil::Replace("<0> and <1>", "A\tB"), "A and B");
    EXPECT_EQ(StringUtil::Replace("<0> and <1>", "A"), "A and <1>");
    EXPECT_EQ(StringUtil::Replace("<0>", ""), "<0>");

    // A value is translated before it is put in, and a placeholder within the translation is
    // filled too: 客 brings <1>, which becomes 7.
    hooks.translateText = [](std::string_view text, bool) { return text == "客" ? "guest <1>" : std::string(text); };
    EXPECT_EQ(StringUtil::Replace("<0>!", "客\t7"), "guest 7!");
    hooks.translateText = nullptr;

    EXPECT_EQ(StringUtil::Replace("<0>さん", "花子さん"), "花子さんさん");
    // With the switch on, a さん after the placeholder is dropped if the value already ends in it,
    // also before </co>. The value さんさん is left alone.
    StringUtil::SanSanRemove = true;
    EXPECT_EQ(StringUtil::Replace("<0>さん", "花子さん"), "花子さん");
    EXPECT_EQ(StringUtil::Replace("<0>さん", "花子さん</co>"), "花子さん</co>");
    EXPECT_EQ(StringUtil::Replace("<0>さん", "さんさん"), "さんさんさん");
    StringUtil::SanSanRemove = false;
}

TEST(StringUtil, PadsToAWidthInBytes) {
    EXPECT_EQ(StringUtil::FormatString("12", 5), "   12");
    // The width counts UTF-8 bytes: あ takes three of the five, which leaves two blanks. The wide
    // blank also takes three, so two of them fill 7 - 1 = 6.
    EXPECT_EQ(StringUtil::FormatString("あ", 5), "  あ");
    EXPECT_EQ(StringUtil::FormatString("123456", 3), "123456");
    EXPECT_EQ(StringUtil::FormatString("1", 7, U'\u3000'), "\u3000\u30001");
    EXPECT_EQ(StringUtil::FormatString("1", 3, U'-', true), "1--");
    // The filling goes before the minus sign.
    EXPECT_EQ(StringUtil::FormatString(-5, 4, U'0'), "00-5");
    EXPECT_EQ(StringUtil::ToWideString("A b~あ"), "Ａ ｂ～あ");
}

TEST(StringUtil, JoinsItemsAndLists) {
    // No separator is written while the result is still empty, so the first "" leaves no trace.
    // The absent text further on does leave an empty place. Nested lists are flattened.
    EXPECT_EQ(StringUtil::Join(",", "", "a", std::vector<std::vector<int>>{{1, 2}, {3}}, OptText(), 'x' == 'x'), "a,1,2,3,,True");
}

TEST(Extensions, CutsDecimals) {
    struct Case {
        double value;
        int figures, decimals;
        const char* text;
    };
    // Decimals are cut, not rounded. As a double, 3.05 lies just below its decimal value, so its
    // hundredths come out as 4. The figures give the least width of the whole part, the sign
    // included.
    const Case cases[] = {{3.75, 3, 2, "  3.75"}, {1.5, 1, 2, "1.50"},  {3.7, 1, 1, "3.7"},   {3.7, 1, 0, "3"},
                          {3.05, 1, 2, "3.04"},   {0.29, 1, 2, "0.28"}, {-0.5, 3, 1, " -0.5"}};
    for (const Case& c : cases) EXPECT_EQ(Extensions::ToString(c.value, c.figures, c.decimals), c.text);
    EXPECT_EQ(Extensions::GetDecimals(-1.5f), -0.5f);
}

TEST(UrlCoding, CodesEverythingButFourSigns) {
    EXPECT_EQ(URLEncoder::Encode("a b"), "%61+%62");
    EXPECT_EQ(URLEncoder::Encode("-_.*"), "-_.*");
    EXPECT_EQ(URLEncoder::Encode("あ😀"), "%E3%81%82%F0%9F%98%80");
    // The second byte of ダ in Shift_JIS is 5F, the code of the underscore. It is still written as
    // %5F, while a real underscore stays plain.
    EXPECT_EQ(URLEncoder::Encode("ダ_", "Shift_JIS"), "%83%5F_");
    // Characters that are not coded pass through unchanged, whatever the encoding.
    EXPECT_EQ(URLDecoder::Decode("%83%5F_ダ+", "Shift_JIS"), "ダ_ダ ");
    EXPECT_EQ(URLDecoder::Decode("%61+%62 c"), "a b c");
    EXPECT_EQ(URLDecoder::Decode("%e3%81%82"), "あ");
    EXPECT_EQ(URLDecoder::Decode("%82%A0", "Shift_JIS"), "あ");
    EXPECT_THROW(URLDecoder::Decode("a%4"), OutOfRangeException);
    EXPECT_THROW(URLDecoder::Decode("%4g"), FormatException);
    EXPECT_THROW(URLEncoder::Encode("a", "EUC-JP"), ArgumentException);
}

} // namespace
} // namespace lumistra
