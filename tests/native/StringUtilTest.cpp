/*
 * Checks how lists of texts are written as one text and read back, with missing, empty and quoted
 * entries.
 */
#include "native/util/StringUtil.h"

#include <gtest/gtest.h>

namespace lumistra::native::util {
namespace {

using Texts = StringUtil::Texts;

TEST(NativeStringUtil, ReadsBackWhatItWrote) {
    const Texts texts{"a", std::nullopt, "", "x,y&z@\\", "\"quoted\"", "お店"};
    const std::string list = StringUtil::GetString(texts);
    EXPECT_TRUE(list.starts_with("\"a\",,\"\","));
    EXPECT_EQ(StringUtil::GetStrArray(list), texts);
    // Not an exact mirror: an empty list is written as "", which reads as one missing entry.
    EXPECT_EQ(StringUtil::GetStrArray(""), Texts{std::nullopt});
    EXPECT_FALSE(StringUtil::GetStrArray(std::nullopt));
    EXPECT_EQ(StringUtil::GetString(Texts()), "");
    EXPECT_EQ(StringUtil::Split("a,b\\", ',').back(), "b\\");
}

TEST(NativeStringUtil, NestsItsReadersTheOtherWayRound) {
    const std::string text = StringUtil::GetString(std::vector<Texts>{{"a", "b"}, {"c", "d"}});
    // The reader splits first at the mark the writer put inside the inner lists.
    EXPECT_EQ(StringUtil::GetStrArray2(text), (std::vector<Texts>{{"a"}, {"b", "c"}, {"d"}}));
}

} // namespace
} // namespace lumistra::native::util
