/*
 * Checks masks and the joining and splitting of integers at several widths, negative values
 * included.
 */
#include "base/BitUtil.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(BitUtil, MasksBits) {
    // One common bit is enough: 6 and 3 share the 2, while 4 and 3 share none.
    EXPECT_TRUE(BitUtil::Check(6, 3));
    EXPECT_FALSE(BitUtil::Check(4, 3));
    EXPECT_TRUE(BitUtil::Check(std::int64_t(1) << 40, std::int64_t(1) << 40));
    EXPECT_EQ(BitUtil::Off(BitUtil::On(4, 3), 1), 6);
    EXPECT_EQ(BitUtil::On(std::int8_t(-128), std::int8_t(1)), -127);
    EXPECT_EQ(BitUtil::Off(std::uint8_t(255), std::uint8_t(15)), 240);
}

TEST(BitUtil, JoinsAndSplitsHalves) {
    EXPECT_EQ(BitUtil::Join(std::uint8_t(0x12), std::uint8_t(0xFF)), 0x12FF);
    // The low half must not spread its sign into the high one.
    EXPECT_EQ(BitUtil::Join(std::int16_t(3), std::int16_t(-1)), 0x3FFFF);
    EXPECT_EQ(BitUtil::Join(-1, -2), -2);

    // Split returns a reference to a result that the next call of this width overwrites, as the
    // last check on first shows.
    const auto& first = BitUtil::Split(-2);
    EXPECT_EQ(first.high, -1);
    EXPECT_EQ(first.low, -2);
    const auto [high, low] = BitUtil::Split(0x50006);
    EXPECT_EQ(high, 5);
    EXPECT_EQ(low, 6);
    EXPECT_EQ(first.low, 6);

    const std::int64_t wide = -0x123456789ABCDEF;
    const auto [left, right] = BitUtil::Split(wide);
    EXPECT_EQ(BitUtil::Join(left, right), wide);
}

} // namespace
} // namespace lumistra
