/*
 * Checks a growing list whose size and capacity are separate, and in which slots behind the last
 * element can still be read. Lists are filled by adding one element at a time, so they also get
 * the capacity that growth gives them. Numbers and references are tested apart, because a removed
 * reference has to be let go.
 */
#include "base/FastVector.h"
#include "core/Ref.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

// Compared by its text, so two objects can be equal without being the same.
struct Name {
    std::string text;
    bool operator==(const Name&) const = default;
};

template <class T>
FastVector<T> Make(std::initializer_list<T> elements) {
    FastVector<T> vector;
    for (const T& element : elements) vector.AddElement(element);
    return vector;
}

template <class T>
std::vector<T> Contents(const FastVector<T>& vector) {
    const auto elements = vector.Elements();
    return {elements.begin(), elements.end()};
}

TEST(FastVector, GrowsByItsIncrement) {
    FastVector<int> vector;
    std::vector<int> capacities{vector.Capacity()};
    for (int i = 0; i < 5; ++i) {
        vector.AddElement(i);
        capacities.push_back(vector.Capacity());
    }
    // Capacity rises by 2 when a slot is lacking: 0, 2, 2, 4, 4, 6.
    EXPECT_EQ(capacities, (std::vector{0, 2, 2, 4, 4, 6}));
    // The size in this text is the capacity 6, not the count of 5.
    EXPECT_TRUE(vector.ToString().ends_with(":size=6"));
    vector.RemoveAllElements();
    EXPECT_EQ(vector.Capacity(), 0);

    // An increment of 0 forbids growth; the failed add leaves the contents alone.
    FastVector<int> fixed(1, 0);
    fixed.AddElement(7);
    EXPECT_THROW(fixed.AddElement(8), OutOfRangeException);
    EXPECT_EQ(Contents(fixed), std::vector{7});
}

TEST(FastVector, InsertsAndRemovesInOrder) {
    auto vector = Make({1, 2, 4});
    vector.InsertElementAt(3, 2);
    // An index equal to the size appends, one beyond it throws.
    vector.InsertElementAt(5, 4);
    EXPECT_EQ(Contents(vector), (std::vector{1, 2, 3, 4, 5}));
    EXPECT_TRUE(vector.RemoveElement(1));
    EXPECT_FALSE(vector.RemoveElement(1));
    vector.RemoveElementAt(3);
    EXPECT_EQ(Contents(vector), (std::vector{2, 3, 4}));
    EXPECT_THROW(vector.InsertElementAt(9, 4), OutOfRangeException);
    EXPECT_THROW(vector.RemoveElementAt(3), OutOfRangeException);
    EXPECT_THROW(FastVector<int>().LastElement(), OutOfRangeException);
}

TEST(FastVector, KeepsRemovedNumbersReadableButNoRemovedObject) {
    auto numbers = Make({1, 2, 3});
    numbers.RemoveElementAt(0);
    // The list is now 2, 3 with the old 3 still in slot 2. Reading is bounded by the capacity of
    // 4, so index 4 is the first to throw.
    EXPECT_EQ(numbers.ElementAt(2), 3);
    numbers.RemoveAllElementsKeep();
    EXPECT_EQ(numbers.ElementAt(0), 2);
    EXPECT_THROW(numbers.ElementAt(4), OutOfRangeException);

    const auto name = New<Name>("a");
    auto objects = Make({name, New<Name>("b")});
    objects.RemoveElementAt(0);
    // Only the local variable still holds the object: the slot behind the end was set to null.
    EXPECT_EQ(name.UseCount(), 1);
    EXPECT_EQ(objects.ElementAt(1), nullptr);
    objects.AddElement(name);
    objects.RemoveAllElementsKeep();
    EXPECT_EQ(name.UseCount(), 1);
}

TEST(FastVector, FindsEqualObjectsOrTheSame) {
    const auto a = New<Name>("a"), b = New<Name>("b"), otherA = New<Name>("a");
    const auto vector = Make({Ref<Name>(), a, b, a});
    // IndexOf compares contents and steps over the null in front; IndexOfFast wants the very same
    // object.
    EXPECT_EQ(vector.IndexOf(otherA), 1);
    EXPECT_EQ(vector.LastIndexOf(otherA), 3);
    // The second argument is where the search begins, here going backwards from index 2.
    EXPECT_EQ(vector.LastIndexOf(otherA, 2), 1);
    EXPECT_EQ(vector.IndexOf(otherA, 2), 3);
    EXPECT_EQ(vector.IndexOfFast(otherA), -1);
    EXPECT_EQ(vector.IndexOfFast(a, 2), 3);
    EXPECT_EQ(vector.IndexOfFast(a, 4), -1);
    EXPECT_EQ(vector.LastIndexOfFast(a, -1), -1);
    EXPECT_TRUE(vector.ContainsFast(nullptr));
}

TEST(FastVector, MayChangeDuringAWalk) {
    auto vector = Make({1, 2, 3, 4});
    std::vector<int> seen;
    // The walk goes by index up to the size it began with, 4. Removing 1 while at index 1 moves
    // the rest down, so 3 is skipped and index 2 holds 4; index 3 then holds the added 11.
    for (const int element : vector) {
        seen.push_back(element);
        vector.AddElement(element + 10);
        if (element == 2) vector.RemoveElement(1);
    }
    EXPECT_EQ(seen, (std::vector{1, 2, 4, 11}));
    // Emptying the list ends the walk without an exception.
    for ([[maybe_unused]] const int element : vector) vector.RemoveAllElements();
    EXPECT_TRUE(vector.IsEmpty());
}

TEST(FastVector, SetsItsSize) {
    auto vector = Make({1, 2, 3});
    vector.SetSize(2);
    // Shrinking gives up the spare capacity too.
    EXPECT_EQ(vector.Capacity(), 2);
    vector.SetSize(5);
    EXPECT_EQ(Contents(vector), (std::vector{1, 2, 0, 0, 0}));
    vector.RemoveElementAt(4);
    vector.TrimToSize();
    EXPECT_EQ(vector.Capacity(), 4);

    Array<int> target(3);
    EXPECT_THROW(vector.CopyInto(target), OutOfRangeException);
    // The copy stops where the target is full, so a failed call still leaves elements in it.
    EXPECT_EQ(target[1], 2);
}

} // namespace
} // namespace lumistra
