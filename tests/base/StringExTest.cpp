/*
 * Tests text functions that count in UTF-16 units although the strings hold UTF-8. Positions and
 * lengths therefore match neither the bytes nor the visible characters.
 */
#include "base/StringEx.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

// The emoji is a surrogate pair and takes positions 2 and 3, so b is at 4.
const std::string TEXT = "aあ😀b"; // five units

TEST(StringEx, CountsUnits) {
    EXPECT_EQ(StringEx::Length(TEXT), 5);
    EXPECT_EQ(StringEx::Length(OptText()), 0);
    EXPECT_EQ(StringEx::CharAt(TEXT, 2), 0xD83D);
    EXPECT_EQ(StringEx::CharAt(TEXT, 4), u'b');
    EXPECT_THROW(StringEx::CharAt(TEXT, 5), OutOfRangeException);
    EXPECT_EQ(StringEx::IndexOf(TEXT, u'b'), 4);
    EXPECT_EQ(StringEx::IndexOf(TEXT, u'a', 1), -1);
    EXPECT_EQ(StringEx::LastIndexOf("abab", u'a'), 2);
    // The search runs backward from position 1 and so misses the later match at 2.
    EXPECT_EQ(StringEx::LastIndexOf("abab", u'a', 1), 0);
}

TEST(StringEx, NeverCutsACharacter) {
    // Length 3 would end inside the emoji, so the emoji is left out. A start inside it, at 3,
    // takes it in whole.
    const std::string firstUnits[] = {"", "a", "aあ", "aあ", "aあ😀", TEXT};
    for (int length = 0; length <= 5; ++length) EXPECT_EQ(StringEx::SubstringJ(TEXT, 0, length), firstUnits[length]);
    EXPECT_EQ(StringEx::SubstringJ(TEXT, 3), "😀b");
    EXPECT_EQ(StringEx::SubstringJ(TEXT, 5), "");
    EXPECT_THROW(StringEx::SubstringJ(TEXT, 0, 6), OutOfRangeException);
    EXPECT_THROW(StringEx::SubstringJ(TEXT, -1), OutOfRangeException);
    EXPECT_THROW(StringEx::SubstringJ(TEXT, 2, 1), OutOfRangeException);
}

TEST(StringEx, FindsAPrefixAnywhere) {
    EXPECT_TRUE(StringEx::StartsWith("abc", "bc", 1));
    EXPECT_FALSE(StringEx::StartsWith("abc", "bcd", 1));
    EXPECT_FALSE(StringEx::StartsWith("abc", "c", 3));
    // An empty prefix matches even beyond the end, but a negative position still throws.
    EXPECT_TRUE(StringEx::StartsWith("abc", "", 7));
    EXPECT_THROW(StringEx::StartsWith("abc", "a", -1), OutOfRangeException);
}

TEST(StringEx, KnowsLettersOfAllScripts) {
    EXPECT_EQ(StringEx::ToLowerCase("ABC Ä ЖΩ Ａ あ😀"), "abc ä жω ａ あ😀");
    // ß has no single capital letter and stays.
    EXPECT_EQ(StringEx::ToUpperCase("abc ä жω ａ ß"), "ABC Ä ЖΩ Ａ ß");
    EXPECT_TRUE(StringEx::EqualsIgnoreCase("abc", "ABC"));
    EXPECT_FALSE(StringEx::EqualsIgnoreCase("abc", "abcd"));
}

} // namespace
} // namespace lumistra
