/*
 * Checks the course of a map effect, the speeds it is given and the choice of its picture from a
 * table of times.
 */
#include "world/MapEffects.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(MapEffectsTest, MoneyWaitsRisesAndGoes) {
    MapEffects effects;
    // It waits 5 steps, rises for 7 and stays for 17; the thirtieth step removes it. Positions
    // count in hundredths, so 20 is held as 2000.
    effects.AddEffectVStop(MapEffects::EFID_GETMONEY, 0, 40, 20, 5, 100);
    const auto step = [&effects](int times) {
        for (; times > 0; --times) effects.UpdateEffect();
    };
    step(5);
    EXPECT_EQ(effects.GetEffects()[0].count, 0);
    EXPECT_EQ(effects.GetEffects()[0].y, 2000); // has not moved yet
    step(7);
    const int top = effects.GetEffects()[0].y;
    EXPECT_NEAR(top, 3000, 20);
    step(17);
    EXPECT_EQ(effects.GetEffects().at(0).y, top);
    step(1);
    EXPECT_TRUE(effects.GetEffects().empty());
}

TEST(MapEffectsTest, MovesThatStopHaveTheirSpeed) {
    EXPECT_EQ(MapEffects::GetEffectV0(MapEffects::EFID_GETMONEY), 333);
    // Losing 47 a step, the speed runs 286, 239 and so on down to 4, which adds up to 1015 in
    // seven steps.
    EXPECT_EQ(MapEffects::GetEffectA(MapEffects::EFID_GETMONEY), -47);
    EXPECT_EQ(MapEffects::GetEffectV0(MapEffects::EFID_OPEN), 0);
    // Times too short for a movement give 0.
    EXPECT_EQ(MapEffects::SetVStop(10, 1), 0);
    EXPECT_EQ(MapEffects::SetAStop(10, 0), 0);
}

TEST(MapEffectsTest, TheFrameFollowsTheTable) {
    EXPECT_EQ(MapEffects::FrameAt(MapEffects::EFTIME_OPEN, 1), 0);
    EXPECT_EQ(MapEffects::FrameAt(MapEffects::EFTIME_OPEN, 17), 3);
    // After its last frame the table begins again.
    EXPECT_EQ(MapEffects::FrameAt(MapEffects::EFTIME_OPEN, 18), 0);
}

} // namespace
} // namespace lumistra
