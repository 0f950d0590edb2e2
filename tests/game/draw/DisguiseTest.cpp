/*
 * Checks that a Disguise changes the body picture of a figure only as long as it lives.
 */
#include "game/draw/Disguise.h"

#include "world/tables/GuestData.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(DisguiseTest, StaffWearWhatARivalWearsOnlyMeanwhile) {
    constexpr int FACE = 222, DRESS = 102;
    GuestData figure;
    // Reads gender and uniform anew at each call.
    const auto dress = [&figure] { return GuestData::GetBodyImg(figure.gender_, figure.career_.uniform); };
    const int before = dress();
    {
        const Disguise look(figure, FACE, DRESS, GuestData::GENDER_WOMAN);
        EXPECT_EQ(dress(), DRESS);
    }
    EXPECT_EQ(dress(), before);
}

} // namespace
} // namespace lumistra
