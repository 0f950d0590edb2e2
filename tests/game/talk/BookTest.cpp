/*
 * Checks that repeated calls for one talk rotate through its wordings and that talks keep separate
 * places.
 */
#include "game/talk/Book.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(Book, TellsOneWordingAfterTheOther) {
    using Pages = std::vector<std::string>;
    // The empty page parts two wordings, one of a single page and one of two, hence three pages in
    // all without the separator.
    const Pages often = {"Thank you!", "", "Thanks!", "Come again!"};
    constexpr int OFTEN = 3, ONCE = 4, ALSO_OFTEN = 5;
    const Pages first = NextWording(OFTEN, often);
    EXPECT_EQ(NextWording(ONCE, {"Hello!", "Sit down."}), (Pages{"Hello!", "Sit down."}));
    EXPECT_EQ(NextWording(ALSO_OFTEN, often), first) << "each talk by itself";
    const Pages second = NextWording(OFTEN, often);
    EXPECT_NE(first, second);
    EXPECT_EQ(first.size() + second.size(), 3u);
    EXPECT_EQ(NextWording(OFTEN, often), first);
}

} // namespace
} // namespace lumistra
