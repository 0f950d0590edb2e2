// The mayor's office: his strength, his approval, and how the town is rated.

#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Workplaces.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/Election.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"
#include "world/town/TownBuildings.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace lumistra::test {
namespace {

class MayorTest : public testing::Test {
protected:
    // The members are built before this body runs, so the mayor is reset after TestWorld has set
    // up the world.
    MayorTest() { player.mayor.mayor_ = Mayor::MAYORP_INIT; }

    // The petition for them.
    PolicyData& Homes() const {
        // The result is dereferenced without a comparison with the end, so the policy table must
        // hold a tenant policy that is paid with hearts.
        return *std::ranges::find_if(apdat.tables.policyData_, [](const PolicyData& policy) {
            return policy.type_ == PolicyData::TYPE_TENANT_ADD && policy.costType_ == PolicyData::COSTTYPE_HEART;
        });
    }

    TestWorld world;
    AppData& apdat = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
};

TEST_F(MayorTest, ValuesBecomeRanks) {
    // 49 and 50 stand on both sides of the first step, and 5000 gets the same rank as 600, so the
    // rank stops growing there.
    const struct { int value, rank; } ranks[] = {{49, 0}, {50, 1}, {399, 4}, {600, 6}, {5000, 6}};
    for (const auto& each : ranks) EXPECT_EQ(Mayor::GetRankIndex(each.value), each.rank) << each.value;
    EXPECT_EQ(Mayor::GetRankIndex_sumStore(125), 1);
    EXPECT_EQ(Mayor::GetParamEva(1000), 700);
    EXPECT_EQ(Mayor::GetParamEva(9999), 1000);
}

TEST_F(MayorTest, StrengthFollowsLevelAndLeanings) {
    player.mayor.mayor_.strength = 1500;
    EXPECT_EQ(player.mayor.GetMayorLv(), 99);
    for (int type = 0; type < 4; ++type) EXPECT_EQ(player.mayor.GetMayorParamEva(type), 800);
    // The events shift the balance between the kinds: from 800 each, kind 2 doubles to 1600 while
    // kind 0 falls to two thirds, 800 * 2 / 3 = 533 in whole numbers.
    player.mayor.mayor_.events = 90;
    EXPECT_EQ(player.mayor.GetMayorParamEva(2), 1600);
    EXPECT_EQ(player.mayor.GetMayorParamEva(0), 533);

    TownTenantData tenant;
    // A difficulty of 800 is an even chance. 200 less gives 95 and 200 more gives 5, so even these
    // two leave a small chance of the other outcome.
    for (const auto& [difficulty, rate] : {std::pair{800, 50}, {600, 95}, {1000, 5}}) {
        tenant.attractionDifficult_ = difficulty; // without shops half of the mayor's strength counts
        EXPECT_EQ(player.mayor.GetAttractionSuccessRate(tenant), rate);
    }
}

TEST_F(MayorTest, ApprovalMovesWithinItsBoundsAndIsRewardedOnce) {
    // Only the difference is compared at the end, so the test does not depend on how many items
    // the table starts with.
    const int items = apdat.tables.itemData_[0].haveNum_;
    player.mayor.Add_mayorApprovalRating(-50);
    EXPECT_EQ(player.mayor.mayor_.approval, 1);
    player.mayor.mayor_.steadyMonths = 2;
    for (int month = 0, last = 1; month < 2; ++month) {
        player.mayor.Update_mayorApprovalRating();
        EXPECT_GE(player.mayor.mayor_.approval, last);
        last = player.mayor.mayor_.approval;
    }
    EXPECT_EQ(player.mayor.mayor_.steadyMonths, 0);
    // The approval is at least 1 here, so the first call already reaches 100. The other two meet
    // it at the bound and must not bring the item again.
    for (int i = 0; i < 3; ++i) player.mayor.Add_mayorApprovalRating(100);
    EXPECT_EQ(player.mayor.mayor_.approval, 100);
    EXPECT_EQ(apdat.tables.itemData_[0].haveNum_, items + 1);
}

// The next one who is employed gets the same number.
TEST_F(MayorTest, WhoLeavesTheStaffDoesNotRun) {
    const Ref<GuestData> clerk = world.AddClerk(world.OpenShop(), {4, 4})->clerkData_;
    Election::Register(*clerk);
    ASSERT_EQ(Election::GetClerk(), clerk);
    // Leaving must take the clerk off the ballot at once. If only his number stayed behind,
    // employing him again would make him look like a candidate who is still registered.
    Workplaces::Dismiss(clerk);
    player.staff.EmployClerk(clerk, false);
    EXPECT_FALSE(Election::GetClerk());
    EXPECT_EQ(player.mayor.mayor_.state, Mayor::MAYORPSTATE_TERM) << "the player is asked again";
}

TEST_F(MayorTest, BuildsWithinHisBudget) {
    MapTown::CreateMap(0);
    // The chips of the whole map in a fixed order, so two lists are equal only if no tile has
    // changed its chip.
    const auto tiles = [this] {
        std::vector<int> chips;
        for (const MapchipTown& mapchip : apdat.world.mapchipTown_) chips.push_back(mapchip.mapchipDataId_);
        return chips;
    };
    const std::vector<int> before = tiles();
    player.mayor.mayor_.budget = 0;
    for (int i = 0; i < 20; ++i) player.mayor.MayorAutoBuild();
    EXPECT_EQ(tiles(), before);
    player.mayor.AddMayorBudget(5000);
    // A single call need not build anything, so many are made and one change on the map is enough.
    for (int i = 0; i < 40; ++i) player.mayor.MayorAutoBuild();
    EXPECT_NE(tiles(), before);
    EXPECT_LT(player.mayor.mayor_.budget, 5000);
    EXPECT_GE(player.mayor.mayor_.budget, 0);
}

TEST_F(MayorTest, AnnouncesNoPlotThatHeCannotPay) {
    constexpr int TRIES = 200, POINTS = 100;
    apdat.save.InitSaveData("");
    apdat.events.ClearEvents();
    world.MakeTown("....");
    for (MapchipTown& tile : apdat.world.mapchipTown_) std::ranges::fill(tile.townPoint_, POINTS);
    // Cleared after the town is made, so that what is left at the end can only come from the
    // mayor's own tries.
    apdat.popups.ClearPopupMessages();
    player.mayor.mayor_.budget = 0;
    for (int i = 0; i < TRIES; ++i) player.mayor.MayorAutoBuild();
    EXPECT_TRUE(apdat.popups.GetPopupMessages().empty());
}

TEST_F(MayorTest, APetitionPaysForItsBuildings) {
    constexpr int HEARTS = 1000, TRIES = 10;
    apdat.save.InitSaveData("");
    apdat.events.ClearEvents();
    MapTown::CreateMap(0);
    player.mayor.mayor_.budget = 0;
    player.purse.researchPoint_[Purse::RP_HEART] = HEARTS;
    PolicyData& homes = Homes();
    const auto countWorks = [this] {
        return std::ranges::count(apdat.world.mapchipTown_, MapchipTown::STATE_BUILD, &MapchipTown::state_);
    };
    ASSERT_EQ(countWorks(), 0);
    // The results are ignored because a single try may find no place. More than half must succeed,
    // which means at least 6 works out of 10.
    for (int i = 0; i < TRIES; ++i) homes.CarryOut();
    EXPECT_GT(countWorks(), TRIES / 2);
    // An untouched budget of 0 shows that the hearts alone have paid.
    EXPECT_EQ(player.mayor.mayor_.budget, 0);
}

TEST_F(MayorTest, APlotOnWhichAPetitionBuildsIsTaken) {
    constexpr int HEARTS = 1000, TRIES = 10, POINTS = 100;
    apdat.save.InitSaveData("");
    apdat.events.ClearEvents();
    world.MakeTown("vvvv");
    for (MapchipTown& tile : apdat.world.mapchipTown_) std::ranges::fill(tile.townPoint_, POINTS);
    player.purse.researchPoint_[Purse::RP_HEART] = HEARTS;
    for (int i = 0; i < TRIES; ++i) Homes().CarryOut();
    // The town begins with four plots. At least one must have left the list, and each one that
    // remains must stand on a tile that is still vacant, or a plot could be offered while a house
    // is going up on it.
    EXPECT_LT(player.town.storeList_.Size(), 4);
    for (const Ref<Store>& plot : player.town.storeList_)
        EXPECT_TRUE(MapTown::GetMapchip(plot->address_)->GetMapchipTownData().Check(MapchipTownData::FLAG_VACANT));
}

TEST_F(MayorTest, HigherTaxesBringTwoMonthsOfWhatTheOfficeShows) {
    constexpr int ENOUGH = 1000;
    apdat.save.InitSaveData("");
    apdat.events.ClearEvents();
    MapTown::CreateMap(0);
    // Both purses are filled, so the policy can be paid whichever of the two it costs.
    player.mayor.mayor_.budget = player.purse.researchPoint_[Purse::RP_HEART] = ENOUGH;
    PolicyData& taxes = *std::ranges::find(apdat.tables.policyData_, PolicyData::TYPE_TAX_INCREASE, &PolicyData::type_);
    // A price that is not paid from the budget leaves the budget alone and therefore counts as 0
    // in the sum below.
    const int cost = taxes.costType_ == PolicyData::COSTTYPE_BUDGET ? taxes.GetPolicyCost() : 0;
    const int year = TownBuildings().GetMayorWindowTax();
    ASSERT_TRUE(taxes.CarryOut());
    // The window shows the tax of a year, and two of twelve months are a sixth of it, cut to a
    // whole number: 1000 would bring 166.
    EXPECT_EQ(player.mayor.mayor_.budget, ENOUGH - cost + year / 6);
}

} // namespace
} // namespace lumistra::test
