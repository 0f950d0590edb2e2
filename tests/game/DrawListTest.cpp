/*
 * Fills a DrawList, sorts it and reads the ids back in drawing order.
 */
#include "game/main/DrawList.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(DrawListTest, SortsFromBackToFrontAndKeepsTheOrderOfEqualDepths) {
    DrawList list;
    const auto insert = [&list](int id, int depth) {
        list.InsertDrawObject(DrawList::GOBJTYPE_COM_IMG, id, depth, 0, 0, 0, 0, 0, 255);
    };
    // The depths are 5, 3, 5 and 1: the smallest comes first, and 0 stays before 2.
    insert(0, 5), insert(1, 3), insert(2, 5), insert(3, 1);
    list.Zsort();
    std::vector<int> ids;
    for (const DrawList::DrawObject& object : list.GetDrawObjects()) ids.push_back(object.id);
    EXPECT_EQ(ids, (std::vector{3, 1, 0, 2}));
}

} // namespace
} // namespace lumistra
