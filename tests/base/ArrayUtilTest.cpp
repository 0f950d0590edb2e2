/*
 * Checks sorting, searching and copying on small lists whose results can be followed by hand. The
 * same functions are used on Array, Vector and FastVector. Ranges are given as a start and a
 * length, where -1 stands for the rest of the list. Functions that build an array return a new
 * one, while sorting and shuffling change the list they are given.
 */
#include "base/ArrayUtil.h"
#include "base/FastVector.h"
#include "base/Vector.h"
#include "core/Ref.h"

#include <gtest/gtest.h>

#include <numeric>
#include <string>

namespace lumistra {
namespace {

using Pair = std::pair<std::string, int>;

TEST(ArrayUtil, SortKeepsEqualElementsInOrder) {
    Array<Pair> pairs{{"b", 2}, {"a", 1}, {"c", 2}};
    // Compares the numbers alone, so "b" and "c" count as equal and must stay in the order they
    // came in.
    ArrayUtil::Sort(pairs, [](const Pair& a, const Pair& b) { return a.second - b.second; });
    EXPECT_EQ(pairs, (Array<Pair>{{"a", 1}, {"b", 2}, {"c", 2}}));

    Vector<int> numbers;
    for (const int number : {9, 8, 3, 1, 2}) numbers.AddElement(number);
    // Sorts from index 2 to the end; 9 and 8 stay in front.
    ArrayUtil::Sort(numbers, 2, -1);
    EXPECT_EQ(numbers.ToArray(), (Array<int>{9, 8, 1, 2, 3}));
    // Start 3 and length 3 would need six elements, and there are five.
    EXPECT_THROW(ArrayUtil::Sort(numbers, 3, 3), OutOfRangeException);
}

TEST(ArrayUtil, QuickSortReportsItsExchanges) {
    Array<int> numbers{3, 1, 2};
    std::vector<std::pair<int, int>> exchanges;
    // With a callback the exchange is left to it, so it has to do the swap itself. Here 3 1 2
    // becomes 2 1 3 and then 1 2 3. The nullptr asks for the natural order.
    ArrayUtil::QuickSort(numbers, nullptr, [&](int a, int b) {
        exchanges.emplace_back(a, b);
        ArrayUtil::Change(numbers, a, b);
    });
    EXPECT_EQ(numbers, (Array<int>{1, 2, 3}));
    EXPECT_EQ(exchanges, (std::vector<std::pair<int, int>>{{0, 2}, {0, 1}}));

    // Equal elements are not exchanged, so the callback must not run.
    ArrayUtil::QuickSort(
        numbers, [](int, int) { return 0; }, [](int, int) { FAIL(); });
}

TEST(ArrayUtil, QuickSortHandlesEveryShapeOfList) {
    for (const int step : {1, 7, 9999}) {
        FastVector<int> numbers;
        // Step 1 gives the rising list 0, 0, 1, 1; step 9999 gives 0 and then the falling 4999,
        // 4999, 4998; step 7 mixes them. Each number occurs twice.
        for (int i = 0; i < 10000; ++i) numbers.AddElement(i * step % 10000 / 2);
        ArrayUtil::QuickSort(numbers);
        EXPECT_TRUE(std::ranges::is_sorted(numbers.Elements())) << step;
    }
}

TEST(ArrayUtil, SearchesByOrderOrEquality) {
    const Array<int> numbers{5, 7, 7};
    // Of several equal elements the first in the range is found.
    EXPECT_EQ(ArrayUtil::Search(numbers, 7), 1);
    EXPECT_EQ(ArrayUtil::Search(numbers, 8), -1);
    EXPECT_EQ(ArrayUtil::Search(numbers, 7, 2, -1), 2);
    // With an equality the key may be of another type than the elements.
    EXPECT_EQ(ArrayUtil::Search(numbers, std::string("7"), [](int a, const std::string& b) { return std::to_string(a) == b; }),
              1);
    EXPECT_EQ(ArrayUtil::Search(Array<Ref<int>>(), Ref<int>(), 0, 0), -1);
}

TEST(ArrayUtil, NaturalOrderNeedsElementsThatHaveOne) {
    EXPECT_LT(ArrayUtil::GetCompareMethod(Array<OptText>())(std::nullopt, "a"), 0);
    try {
        // The lack of an order is reported when the method is asked for, not at the first
        // comparison.
        ArrayUtil::GetCompareMethod(Array<Ref<int>>());
        FAIL();
    } catch (const Exception& e) {
        EXPECT_EQ(e.Message(), "比較メソッドを指定してください。");
    }
}

TEST(ArrayUtil, BuildsNewArrays) {
    const Array<int> numbers{1, 2};
    // New cells are filled with 0; a smaller length cuts the end off.
    EXPECT_EQ(ArrayUtil::Expand(numbers, 3), (Array<int>{1, 2, 0}));
    EXPECT_EQ(ArrayUtil::Expand(numbers, 1), Array<int>{1});
    EXPECT_EQ(ArrayUtil::Insert(numbers, 1, 9), (Array<int>{1, 9, 2}));
    EXPECT_EQ(ArrayUtil::Add(numbers, 9), (Array<int>{1, 2, 9}));
    EXPECT_EQ(ArrayUtil::Remove(numbers, 0), Array<int>{2});
    EXPECT_EQ(ArrayUtil::Remove(Array<int>{1}, 0).Length(), 0);
    EXPECT_TRUE(ArrayUtil::Equals(numbers, {1, 2}));
    EXPECT_FALSE(ArrayUtil::Equals(numbers, {1, 3}));
    EXPECT_THROW(ArrayUtil::Remove(numbers, 2), OutOfRangeException);
    EXPECT_THROW(ArrayUtil::Insert(numbers, 3, 9), OutOfRangeException);
}

TEST(ArrayUtil, ShuffleLosesNothing) {
    Array<int> numbers(100);
    std::iota(numbers.begin(), numbers.end(), 0);
    const Array<int> before = numbers;
    ArrayUtil::Shuffle(numbers);
    // Could fail only if the shuffle happened to return the old order, one chance in 100
    // factorial.
    EXPECT_NE(numbers, before);
    ArrayUtil::QuickSort(numbers);
    EXPECT_EQ(numbers, before);
}

TEST(ArrayUtil, FindsExtremes) {
    const Array<int> numbers{3, 1, 1};
    EXPECT_EQ(ArrayUtil::GetHigh(numbers), 3);
    EXPECT_EQ(ArrayUtil::GetLowIndex(numbers), 1);
    EXPECT_EQ(ArrayUtil::GetLowIndices(numbers), (Array<int>{1, 2}));
    // An empty list gives the least int, which may also be a real element; the index -1 is the
    // clear sign.
    EXPECT_EQ(ArrayUtil::GetHigh({}), std::numeric_limits<int>::min());
    EXPECT_EQ(ArrayUtil::GetLowIndex({}), -1);
}

TEST(ArrayUtil, TrimsEmptyCells) {
    // The function says whether a cell is empty, and the result is the smallest rectangle around
    // the others. In the second case these are (1, 0), (0, 1) and (3, 2), which span the whole
    // grid.
    EXPECT_EQ(ArrayUtil::GetTrimArea(4, 3, [](int x, int y) { return x != 2 || y != 1; }), Rect(2, 1, 1, 1));
    EXPECT_EQ(ArrayUtil::GetTrimArea(4, 3, [](int x, int y) { return (x + y) % 4 != 1; }), Rect(0, 0, 4, 3));
    // With nothing left the position is -1, -1 but the size is still 1 by 1, so the size does not
    // tell.
    EXPECT_EQ(ArrayUtil::GetTrimArea(4, 3, [](int, int) { return true; }), Rect(-1, -1, 1, 1));
}

} // namespace
} // namespace lumistra
