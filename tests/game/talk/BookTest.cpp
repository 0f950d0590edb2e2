#include "game/talk/Book.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(Book, TellsOneWordingAfterTheOther) {
    using Pages = std::vector<std::string>;
    const Pages often = {"Thank you!", "", "Thanks!", "Come again!"};
    const Pages first = NextWording(often);
    EXPECT_EQ(NextWording({"Hello!", "Sit down."}), (Pages{"Hello!", "Sit down."}));
    const Pages second = NextWording(often);
    EXPECT_NE(first, second);
    EXPECT_EQ(first.size() + second.size(), 3u);
    EXPECT_EQ(NextWording(often), first);
}

} // namespace
} // namespace lumistra
