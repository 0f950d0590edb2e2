/*
 * Checks a grid that files rectangles under the cells they cover and finds them again by area. The
 * map keeps pointers to its objects and notes their cells in each object's key, which later calls
 * to Update and Remove rely on. Hence the boxes must outlive their use in the map and stay at one
 * address.
 */
#include "base/spare/BspMap.h"

#include <gtest/gtest.h>

#include <list>

namespace lumistra {
namespace {

struct Box : IBspObject {
    explicit Box(RectF rect) : rect(rect) {}
    RectF GetBspRect() const override { return rect; }
    BspKey GetBspKey() const override { return key; }
    void SetBspKey(const BspKey& newKey) override { key = newKey; }

    RectF rect;
    BspKey key;
};

TEST(BspMap, FilesObjectsUnderTheCellsTheyCover) {
    const BspMap<Box> map(10, 10);
    struct Case {
        RectF rect;
        BspRange expected;
    };
    // The last cell follows from position + size - 1: 0 + 10 - 1 = 9 stays in cell 0, while 10
    // reaches cell 1. Negative cells start at -1, and -10 already belongs to -2.
    for (const Case& c : {Case{{0, 0, 10, 10}, {0, 0, 0, 0}},
                          {{0, 0, 11, 10}, {0, 0, 1, 0}},
                          {{-5, -5, 10, 10}, {-1, -1, 0, 0}},
                          {{-10, 0, 1, 1}, {-2, 0, -2, 0}}})
        EXPECT_EQ(map.GetBspPoints(c.rect), c.expected) << c.rect.ToString();
    EXPECT_THROW(BspMap<Box>(0, 10), ArgumentException);
}

TEST(BspMap, ReportsEveryObjectOnce) {
    BspMap<Box> map(10, 10);
    Box wide(RectF(-25, -25, 60, 60)), small(RectF(2, 2, 1, 1)), absent(RectF::Null), flat(RectF(10, 0, 0, 10));
    for (Box* box : {&wide, &small, &absent, &flat}) map.Add(*box);
    // The null rectangle is not taken in. The flat one is counted, but no area finds it.
    EXPECT_EQ(map.Count(), 3);
    EXPECT_EQ(map.GetRange(-100, -100, 200, 200), (Array<Ptr<Box>>{&wide, &small}));
    EXPECT_EQ(map.GetRange(500, 0, 10, 10).Length(), 0);
    EXPECT_EQ(map.GetRange(10, 0, 0, 10).Length(), 0);

    map.Add(small);
    EXPECT_EQ(map.GetRange(5, 5, 1, 1), (Array<Ptr<Box>>{&wide, &small, &small}));
    EXPECT_EQ(&map[2], &flat);
    EXPECT_THROW(map[4], OutOfRangeException);
}

TEST(BspMap, FollowsMovingObjects) {
    BspMap<Box> map(10, 10);
    Box box(RectF(0, 0, 15, 5));
    map.Remove(box);
    map.Update(box);
    EXPECT_EQ(map.Count(), 1);
    box.rect.X = 10;
    // The key still names the old cells, so Update can clear cell 0 before the box is found in
    // cells 1 and 2.
    map.Update(box);
    EXPECT_EQ(map.GetRange(0, 0, 5, 5).Length(), 0);
    EXPECT_EQ(map.GetRange(20, 0, 5, 5).Length(), 1);
    map.Remove(box);
    EXPECT_EQ(map.Count(), 0);
    EXPECT_EQ(map.GetRange(-100, -100, 200, 200).Length(), 0);
}

TEST(BspMap, KnowsNothingOfAnotherMapsObjects) {
    BspMap<Box> map(10, 10), other(10, 10);
    Box box(RectF(500, 500, 5, 5));
    map.Add(box);
    EXPECT_THROW(other.Remove(box), std::exception);
}

TEST(BspMap, ResultListIsShared) {
    BspMap<Box> map(10, 10);
    std::list<Box> boxes;
    // A std::list keeps its elements in place as it grows.
    for (int i = 0; i < 12; ++i) map.Add(boxes.emplace_back(RectF(i < 3 ? 0 : 10, 0, 1, 1)));
    std::span<const Ptr<Box>> list;
    EXPECT_EQ(map.GetRange(0, 0, 20, 5, list), 12);
    EXPECT_EQ(map.GetRange(0, 0, 5, 5, list), 3);
    // The later, shorter result overwrites only the front of the shared list, so just the first 3
    // entries belong to it.
    EXPECT_EQ(list.size(), 12u);
    EXPECT_EQ(list[11], &boxes.back());
}

} // namespace
} // namespace lumistra
