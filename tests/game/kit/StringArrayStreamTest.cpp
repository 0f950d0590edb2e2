/*
 * Reads one line of tab-separated fields from front to back, each call taking up where the last
 * one stopped, so the order of the checks is the order of the fields.
 */
#include "game/kit/StringArrayStream.h"

#include "core/Errors.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(StringArrayStreamTest, FieldsAreReadAsTheirTypes) {
    StringArrayStream stream("a\t\t 12 \t200\t2\t5\t6\t-1\t1\t2\t7\t8\t2|x | y");
    EXPECT_EQ(stream.GetString(), "a");
    EXPECT_EQ(stream.GetString(), "");
    EXPECT_EQ(stream.GetInt(), 12);
    // 200 does not fit into eight signed bits and wraps to 200 - 256 = -56.
    EXPECT_EQ(stream.Get<std::int8_t>(), -56);
    // Arrays carry their length in front: "2 5 6" is {5, 6}, and the -1 after it stands for no
    // array at all.
    EXPECT_EQ(stream.Get<Array<int>>(), (Array<int>{5, 6}));
    EXPECT_EQ(stream.Get<std::optional<Array<int>>>(), std::nullopt);
    EXPECT_EQ(stream.Get<Array<Array<int>>>()[0], (Array<int>{7, 8}));
    EXPECT_EQ(stream.GetStringArray(), (Array<std::string>{"x", "y"}));
    EXPECT_FALSE(stream.IsRead());
    EXPECT_THROW(stream.GetInt(), OutOfRangeException);
}

} // namespace
} // namespace lumistra
