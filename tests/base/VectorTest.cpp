/*
 * Checks the index limits, the search by value, the guarded walk and the capacity of a growing
 * list. Numbers() supplies lists that count up from 1, so each expected result can be followed
 * from the edits before it.
 */
#include "base/Vector.h"
#include "core/Ref.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

Vector<int> Numbers(int count) {
    Vector<int> vector;
    for (int i = 1; i <= count; ++i) vector.AddElement(i);
    return vector;
}

TEST(Vector, ChecksEveryIndex) {
    auto vector = Numbers(3);
    // Inserting at the size itself appends. The list goes 1 2 3, then 1 2 3 4, 9 2 3 4 and finally
    // 9 3 4.
    vector.InsertElementAt(4, 3);
    vector.SetElementAt(9, 0);
    vector.RemoveElementAt(1);
    EXPECT_EQ(vector.List(), (std::vector{9, 3, 4}));
    EXPECT_THROW(vector.ElementAt(3), OutOfRangeException);
    EXPECT_THROW(vector.ElementAt(-1), OutOfRangeException);
    EXPECT_THROW(vector.SetElementAt(0, 3), OutOfRangeException);
    EXPECT_THROW(vector.InsertElementAt(0, 4), OutOfRangeException);
    EXPECT_THROW(vector.RemoveElementAt(3), OutOfRangeException);
}

TEST(Vector, HasNoEndsWhenEmpty) {
    Vector<Ref<int>> vector;
    EXPECT_EQ(vector.FirstElement(), nullptr);
    EXPECT_EQ(vector.LastElement(), nullptr);
    vector.AddElement(New<int>(1));
    vector.AddElement(New<int>(2));
    EXPECT_EQ(*vector.LastElement(), 2);
    // The search compares the objects behind the references, so a fresh 2 finds the stored one.
    EXPECT_EQ(vector.IndexOf(New<int>(2)), 1);
    EXPECT_FALSE(vector.Contains(nullptr));
    EXPECT_TRUE(vector.RemoveElement(New<int>(1)));
    EXPECT_EQ(vector.Size(), 1);
}

TEST(Vector, FailsAWalkThatItsChangeDisturbs) {
    auto vector = Numbers(3);
    int sum = 0;
    for (const int element : vector) sum += element;
    EXPECT_EQ(sum, 6);
    const auto changeInWalk = [&vector] {
        // The first addition succeeds and the walk fails on its next step, hence 4 elements.
        for (const int element : vector) vector.AddElement(element);
    };
    EXPECT_THROW(changeInWalk(), InvalidOperationException);
    EXPECT_EQ(vector.Size(), 4);
}

TEST(Vector, CopiesWhatFits) {
    auto vector = Numbers(5);
    Array<int> target(2);
    vector.CopyInto(target);
    EXPECT_EQ(target, (Array<int>{1, 2}));
    // Shrinking forgets the 3, so growing again brings a 0.
    vector.SetSize(2);
    vector.SetSize(3);
    EXPECT_EQ(vector.ToArray(), (Array<int>{1, 2, 0}));
    vector.EnsureCapacity(100);
    EXPECT_EQ(vector.Capacity(), 100);
    vector.TrimToSize();
    EXPECT_EQ(vector.Capacity(), 3);
}

} // namespace
} // namespace lumistra
