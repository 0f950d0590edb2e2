// The mayor's office: his strength, his approval, and how the town is rated.

#include "game/data/ItemData.h"
#include "game/data/TownTenantData.h"
#include "game/main/AppData.h"
#include "game/sim/player/UserData.h"
#include "game/sim/town/MapTown.h"
#include "game/sim/town/MapchipTown.h"
#include "tests/game/TestWorld.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

// The world is declared before the two references, so it is built before either singleton is asked
// for. The constructor body runs last and puts the mayor's values back to their initial ones.
class MayorTest : public testing::Test {
protected:
    MayorTest() { udat.mayorP_ = UserData::MAYORP_INIT; }

    TestWorld world;
    AppData& apdat = AppData::GetInstance();
    UserData& udat = UserData::GetInstance();
};

TEST_F(MayorTest, ValuesBecomeRanks) {
    // 49 and 50 lie on both sides of the first step, while 600 and 5000 share rank 6, so larger
    // values no longer raise it.
    const struct { int value, rank; } ranks[] = {{49, 0}, {50, 1}, {399, 4}, {600, 6}, {5000, 6}};
    for (const auto& each : ranks) EXPECT_EQ(UserData::GetRankIndex(each.value), each.rank) << each.value;
    EXPECT_EQ(UserData::GetRankIndex_sumStore(125), 1);
    EXPECT_EQ(UserData::GetParamEva(1000), 700);
    EXPECT_EQ(UserData::GetParamEva(9999), 1000);
}

TEST_F(MayorTest, StrengthFollowsLevelAndLeanings) {
    udat.mayorP_[UserData::MAYORP_NPC_EVASTRENGTH] = 1500;
    EXPECT_EQ(udat.GetMayorLv(), 99);
    for (int type = 0; type < 4; ++type) EXPECT_EQ(udat.GetMayorParamEva(type), 800);
    udat.mayorP_[UserData::MAYORP_NPC_PRATE_EVENT] = 90;
    // The favoured type doubles from 800 to 1600 and type 0 falls to two thirds, 533. Strength is
    // shifted between types rather than added.
    EXPECT_EQ(udat.GetMayorParamEva(2), 1600);
    EXPECT_EQ(udat.GetMayorParamEva(0), 533);

    TownTenantData tenant;
    // A difficulty of 800 gives even odds; 200 less gives 95 and 200 more gives 5.
    for (const auto& [difficulty, rate] : {std::pair{800, 50}, {600, 95}, {1000, 5}}) {
        tenant.attractionDifficult_ = difficulty; // without shops half of the mayor's strength counts
        EXPECT_EQ(udat.GetAttractionSuccessRate(tenant), rate);
    }
}

TEST_F(MayorTest, ApprovalMovesWithinItsBoundsAndIsRewardedOnce) {
    const int items = apdat.itemData_[0].haveNum_;
    udat.Add_mayorApprovalRating(-50);
    EXPECT_EQ(udat.mayorP_[UserData::MAYORP_APPROVALRATING], 1);
    // Each monthly update uses up one protected month, so approval must not fall in either round
    // and the counter ends at 0.
    udat.mayorP_[UserData::MAYORP_STOPDECRE_MONTHNUM] = 2;
    for (int month = 0, last = 1; month < 2; ++month) {
        udat.Update_mayorApprovalRating();
        EXPECT_GE(udat.mayorP_[UserData::MAYORP_APPROVALRATING], last);
        last = udat.mayorP_[UserData::MAYORP_APPROVALRATING];
    }
    EXPECT_EQ(udat.mayorP_[UserData::MAYORP_STOPDECRE_MONTHNUM], 0);
    // Approval reaches its upper bound of 100 and stays there. Further raises at the bound must
    // not hand out item 0 again.
    for (int i = 0; i < 3; ++i) udat.Add_mayorApprovalRating(100);
    EXPECT_EQ(udat.mayorP_[UserData::MAYORP_APPROVALRATING], 100);
    EXPECT_EQ(apdat.itemData_[0].haveNum_, items + 1);
}

TEST_F(MayorTest, BuildsWithinHisBudget) {
    MapTown::CreateMap(0);
    const auto tiles = [this] {
        std::vector<int> chips;
        for (const MapchipTown& mapchip : apdat.mapchipTown_) chips.push_back(mapchip.mapchipDataId_);
        return chips;
    };
    // The town is compared by the data ids of its tiles: twenty attempts without money leave them
    // alike, and with 5000 some change but the budget never ends below zero.
    const std::vector<int> before = tiles();
    udat.mayorP_[UserData::MAYORP_BUDGET] = 0;
    for (int i = 0; i < 20; ++i) udat.MayorAutoBuild();
    EXPECT_EQ(tiles(), before);
    udat.AddMayorBudget(5000);
    for (int i = 0; i < 40; ++i) udat.MayorAutoBuild();
    EXPECT_NE(tiles(), before);
    EXPECT_LT(udat.mayorP_[UserData::MAYORP_BUDGET], 5000);
    EXPECT_GE(udat.mayorP_[UserData::MAYORP_BUDGET], 0);
}

} // namespace
} // namespace lumistra::test
