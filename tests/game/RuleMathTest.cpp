// The arithmetic of the rules, with the results that the game's balance relies on.

#include "game/main/RuleMath.h"

#include <gtest/gtest.h>

#include <array>

namespace lumistra {
namespace {

// Fixed inputs are run through the static functions of RuleMath and compared with known results,
// so that a change of rounding or of an edge case is noticed. The tests need no game and no order
// among themselves. What they share is the one random generator of RuleMath, which the test of the
// weights seeds for itself.
TEST(RuleMathTest, RangesAreMappedWithTruncationAndTheirEndsHold) {
    struct Case {
        int x, c1min, c1max, c2min, c2max;
        bool limit;
        int result;
    };
    for (const Case& c : {Case{5, 0, 10, 0, 100, true, 50},
                          {7, 0, 3, 0, 10, false, 23},
                          {-1, 0, 3, 0, 10, false, -3},
                          {-3, 0, 10, 0, 100, true, 0},
                          {12, 0, 10, 0, 100, true, 100},
                          {-3, 0, 10, 0, 100, false, -30},
                          {1, 4, 0, 0, 100, true, 75},
                          {5, 4, 0, 0, 100, true, 0},
                          {-1, 4, 0, 0, 100, true, 100},
                          {9, 3, 3, 10, 20, false, 10}})
        EXPECT_EQ(RuleMath::RateConvert(c.x, c.c1min, c.c1max, c.c2min, c.c2max, c.limit), c.result) << c.x;
    EXPECT_EQ(RuleMath::RateConvert(216000LL, 0LL, 432000LL, 0LL, 1440LL, true), 720);
    EXPECT_EQ(RuleMath::Clamp(5, 10, 0), 10);
}

TEST(RuleMathTest, PicksFollowTheirWeightsAndAnEmptyChoiceDrawsNothing) {
    EXPECT_EQ(RuleMath::Random(-1), 0);
    EXPECT_LT(RuleMath::Random(-6), 6);
    RuleMath::random.SetSeed(7);
    const int next = JRandom(7).NextInt();
    EXPECT_EQ(RuleMath::GetAryRateIndex2(std::array{0, 0}), 0);
    EXPECT_EQ(RuleMath::GetAryRateIndex2({}), 0);
    // Random(0) hands out the raw next number. It equals the first one after seed 7 only if both
    // choices without weight drew nothing.
    EXPECT_EQ(RuleMath::Random(0), next);
    EXPECT_EQ(RuleMath::GetAryRateIndex2(std::array{0, 5}), 1);
    EXPECT_EQ(RuleMath::GetAryRateIndex(std::array{0, 0, 3}), 2);
}

TEST(RuleMathTest, CurvesOfMovementEndWhereTheyShould) {
    EXPECT_EQ(RuleMath::Easing(0, 100, 10, 5, 100), 81);
    EXPECT_EQ(RuleMath::Easing(100, 0, 4, 1, 0), 75);
    EXPECT_FLOAT_EQ(RuleMath::GetParabolaValue(4, 6, 1), 8.0f / 3);
    EXPECT_EQ(RuleMath::GetParabolaValue(4, 6, 5), 0);
    EXPECT_EQ(RuleMath::GetParabolaValue(4, 3, 1), 0);
    // The steps shrink, 6 then 3 then 0, and add up to 9.
    EXPECT_EQ(RuleMath::SetMoveData1(9, 3), (std::vector<float>{6, 9, 9}));
    EXPECT_EQ(RuleMath::SetMoveData1(10, 1), (std::vector<float>{0}));
}

TEST(RuleMathTest, GeometryOfTheGround) {
    EXPECT_TRUE(RuleMath::ChRectHitRect(0, 0, 10, 10, 10, 0, 5, 5, false));
    EXPECT_FALSE(RuleMath::ChRectHitRect(0, 0, 10, 10, 11, 0, 5, 5, false));
    const Vector3D a(0, 9, 0), b(10, 0, 0);
    EXPECT_EQ(RuleMath::GetDistanceFromPos(a, b, {5, 7, 3}), 3);
    // The nearest point is the end at 0, not the endless line: sides 3 and 4 give 5. Height plays
    // no part.
    EXPECT_EQ(RuleMath::GetDistanceFromPos(a, b, {-3, 0, 4}), 5);
    EXPECT_EQ(RuleMath::GetCrossPoint(a, b, {4, 0, 9}, true).x_, 4);
    EXPECT_EQ(RuleMath::GetCrossPoint(a, b, {14, 0, 9}, true).x_, 10);
}

} // namespace
} // namespace lumistra
