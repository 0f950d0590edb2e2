/*
 * Checks that channels are limited to 0 to 255, so 300 becomes 255 and -5 becomes 0, and that
 * alpha leads the packed form.
 */
#include "base/spare/Color.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(Color, PacksChannels) {
    Color color(300, -5, 128);
    EXPECT_EQ(color.ToString(), "ARGB(255,255,0,128)");
    color = Color(16, 32, 48, 255);
    color.SetR(511);
    EXPECT_EQ(color.GetArgb(), static_cast<int>(0xFFFF2030));
    EXPECT_EQ(Color(color.GetColor()), color);
}

} // namespace
} // namespace lumistra
