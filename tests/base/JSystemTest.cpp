/*
 * Checks array copies, repeatable random numbers and arrays built from a list of sizes. The random
 * tests compare short runs of draws, since equal seeds must give equal runs. One of them switches
 * a setting shared by all generators and has to switch it back.
 */
#include "base/JSystem.h"
#include "base/ArrayUtil.h"
#include "base/JRandom.h"
#include "base/JTool.h"
#include "base/Vector.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

// Takes the generator by value, so a caller's own one would not move on.
std::vector<int> Draws(JRandom random) {
    std::vector<int> draws;
    for (int i = 0; i < 5; ++i) draws.push_back(random.NextInt());
    return draws;
}

TEST(JSystem, CopiesOverlappingRanges) {
    Array<int> numbers{1, 2, 3, 4};
    // The result must be as if the source had been read first; a plain forward copy would spread
    // the 1 over the array.
    JSystem::Arraycopy(numbers, 0, numbers, 1, 3);
    EXPECT_EQ(numbers, (Array<int>{1, 1, 2, 3}));
    JSystem::Arraycopy(numbers, 1, numbers, 0, 3);
    EXPECT_EQ(numbers, (Array<int>{1, 2, 3, 3}));
    Bytes bytes(2);
    EXPECT_THROW(JSystem::Arraycopy(numbers, 2, bytes, 0, 3), OutOfRangeException);
    EXPECT_THROW(JSystem::Arraycopy(numbers, -1, bytes, 0, 1), OutOfRangeException);
    EXPECT_THROW(JSystem::Arraycopy(numbers, 0, bytes, 0, -1), OutOfRangeException);
    EXPECT_EQ(JSystem::GetProperty("Platform"), JSystem::GetProperty("microedition.platform"));
    // Names of properties are case-sensitive, and an unknown one gives no value.
    EXPECT_EQ(JSystem::GetProperty("platform"), std::nullopt);
}

TEST(JRandom, RepeatsItselfForASeed) {
    // Adding 2 to the 32nd changes nothing: just the low 32 bits of the seed count.
    EXPECT_EQ(Draws(JRandom(12345)), Draws(JRandom(12345 + (1LL << 32))));
    EXPECT_NE(Draws(JRandom(1)), Draws(JRandom(2)));
    JRandom random(-1);
    for (int i = 0; i < 1000; ++i) {
        // A negative limit works like its positive one, giving 0 to 9; a limit of 0 still gives a
        // number that is not negative.
        const int draw = random.NextInt(i % 2 ? 10 : -10);
        EXPECT_TRUE(draw >= 0 && draw < 10);
        EXPECT_GE(random.NextInt(0), 0);
    }
    // While this is set, a generator without a seed draws like one with 12345.
    JRandom::fix_ = true;
    EXPECT_EQ(Draws(JRandom()), Draws(JRandom(12345)));
    JRandom::fix_ = false;
}

TEST(JTool, MakesNestedArrays) {
    using Grid = Array<Array<int>>;
    EXPECT_EQ(JTool::MakeArray<Grid>({2, 3}), (Grid{{0, 0, 0}, {0, 0, 0}}));
    // With fewer sizes than dimensions the inner arrays stay empty; surplus sizes are ignored.
    EXPECT_EQ(JTool::MakeArray<Grid>({2}), (Grid{{}, {}}));
    EXPECT_EQ(JTool::MakeArray<Grid>({}), Grid());
    EXPECT_EQ(JTool::MakeArray<Array<std::string>>({2, 3}), (Array<std::string>{"", ""}));
    const int counts[] = {5, 1, 2};
    // Starts at index 1 and skips the 5: one row of two.
    EXPECT_EQ(JTool::MakeArrayRecursive<Grid>(counts, 1), (Grid{{0, 0}}));
    EXPECT_THROW(JTool::MakeArray<Grid>({2, -1}), ArgumentException);

    enum class Gap { A, B, C = 5 };
    // The length is the highest value plus one, 5 + 1, so that each value can serve as an index.
    EXPECT_EQ(EnumArray::GetLength({Gap::A, Gap::C, Gap::B}), 6);
    EXPECT_THROW(VList<int>().FirstElement(), OutOfRangeException);
    EXPECT_EQ(VList<int>(std::vector{3, 4}).LastElement(), 4);
}

} // namespace
} // namespace lumistra
