// The arithmetic of the rules, with the results that the game's balance relies on.

#include "world/RuleMath.h"

#include <gtest/gtest.h>

#include <array>

namespace lumistra {
namespace {

TEST(RuleMathTest, RangesAreMappedWithTruncationAndTheirEndsHold) {
    struct Case {
        int x, c1min, c1max, c2min, c2max;
        bool limit;
        int result;
    };
    // Truncation goes toward zero: 7 of 0..3 onto 0..10 is 23.3 and gives 23, while -1 gives -3,
    // not -4. A source range may run backwards, so 1 in 4..0 is three quarters of the way, 75. An
    // empty one, 3..3, yields the target's start rather than dividing by zero.
    for (const Case& c : {Case{5, 0, 10, 0, 100, true, 50},
                          {7, 0, 3, 0, 10, false, 23},
                          {-1, 0, 3, 0, 10, false, -3},
                          {-3, 0, 10, 0, 100, true, 0},
                          {12, 0, 10, 0, 100, true, 100},
                          {-3, 0, 10, 0, 100, false, -30},
                          {12, 0, 10, 0, 100, false, 120},
                          {1, 4, 0, 0, 100, true, 75},
                          {5, 4, 0, 0, 100, true, 0},
                          {-1, 4, 0, 0, 100, true, 100},
                          {9, 3, 3, 10, 20, false, 10}})
        EXPECT_EQ(RuleMath::RateConvert(c.x, c.c1min, c.c1max, c.c2min, c.c2max, c.limit), c.result) << c.x;
    EXPECT_EQ(RuleMath::RateConvert(216000LL, 0LL, 432000LL, 0LL, 1440LL), 720);
    // With crossed bounds the lower one wins; std::clamp would be undefined here.
    EXPECT_EQ(RuleMath::Clamp(5, 10, 0), 10);
}

TEST(RuleMathTest, PicksFollowTheirWeightsAndAnEmptyChoiceDrawsNothing) {
    for (const int nothingToChoose : {-1, 1}) EXPECT_EQ(RuleMath::Random(nothingToChoose), 0);
    EXPECT_LT(RuleMath::Random(-6), 6);
    // The generator is shared, so it is seeded before the order of draws matters. Random(0)
    // returns the raw next integer, which matches the first value of a fresh JRandom(7) only if
    // neither all-zero nor empty weights consumed a draw.
    RuleMath::random.SetSeed(7);
    const int next = JRandom(7).NextInt();
    EXPECT_EQ(RuleMath::GetAryRateIndex2(std::array{0, 0}), 0);
    EXPECT_EQ(RuleMath::GetAryRateIndex2({}), 0);
    EXPECT_EQ(RuleMath::Random(0), next);
    // Entries of weight zero can't be picked, so these results hold whatever is drawn.
    EXPECT_EQ(RuleMath::GetAryRateIndex2(std::array{0, 5}), 1);
    EXPECT_EQ(RuleMath::GetAryRateIndex(std::array{0, 0, 3}), 2);
}

TEST(RuleMathTest, CurvesOfMovementEndWhereTheyShould) {
    // Frames outside the run hold the end value, as -1 does. At half time positive edging is ahead
    // of the linear 50, negative behind it.
    const struct {
        int from, to, length, frame, edging, result;
    } easings[] = {{0, 100, 10, 10, 80, 100}, {0, 100, 10, -1, 80, 0},  {0, 100, 4, 1, 0, 25},
                   {100, 0, 4, 1, 0, 75},     {0, 100, 10, 5, 100, 81}, {0, 100, 10, 5, -100, 18}};
    for (const auto& [from, to, length, frame, edging, result] : easings)
        EXPECT_EQ(RuleMath::Easing(from, to, length, frame, edging), result) << "frame " << frame << ", " << edging;

    // The curve is back at zero on frame length - 1, not on length.
    for (const auto& [frame, height] : {std::pair{0, 0}, {1, 4}, {2, 4}, {3, 0}})
        EXPECT_EQ(RuleMath::GetParabolaValue(4, 4, frame), height);
    EXPECT_FLOAT_EQ(RuleMath::GetParabolaValue(4, 6, 1), 8.0f / 3);
    for (const int tooShort : {2, 3}) EXPECT_EQ(RuleMath::GetParabolaValue(4, tooShort, 1), 0);

    using Ways = std::vector<float>;
    // Steps shrink by weights length - 1 down to 0: 10 over 5 frames moves 4, 3, 2, 1, 0. A single
    // frame has no weight to share out and stays at 0.
    EXPECT_EQ(RuleMath::SetMoveData1(10, 1), Ways{0});
    EXPECT_EQ(RuleMath::SetMoveData1(10, 2), (Ways{10, 10}));
    EXPECT_EQ(RuleMath::SetMoveData1(9, 3), (Ways{6, 9, 9}));
    EXPECT_EQ(RuleMath::SetMoveData1(10, 5), (Ways{4, 7, 9, 10, 10}));
}

TEST(RuleMathTest, GeometryOfTheGround) {
    // Touching edges count as a hit.
    EXPECT_TRUE(RuleMath::ChRectHitRect(0, 0, 10, 10, 10, 0, 5, 5, false));
    EXPECT_FALSE(RuleMath::ChRectHitRect(0, 0, 10, 10, 11, 0, 5, 5, false));
    const Vector3D a(0, 9, 0), b(10, 0, 0);
    // Height is ignored, and distance is to the segment: beyond its end at x = 0, offsets 3 and 4
    // give 5.
    EXPECT_EQ(RuleMath::GetDistanceFromPos(a, b, {5, 7, 3}), 3);
    EXPECT_EQ(RuleMath::GetDistanceFromPos(a, b, {-3, 0, 4}), 5);
    EXPECT_EQ(RuleMath::GetCrossPoint(a, b, {4, 0, 9}, true).x_, 4);
    EXPECT_EQ(RuleMath::GetCrossPoint(a, b, {14, 0, 9}, true).x_, 10);
}

} // namespace
} // namespace lumistra
