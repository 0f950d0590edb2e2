/*
 * Creates staff from rows of the loaded tables and checks the figures derived from them:
 * parameters, level steps, habits of work, the draw of applicants and the reset of the hero. The
 * fixture sets up the world first and then makes a clerk at the first level from row 0, because
 * the clerk is built out of the tables. Tests write fields of that clerk directly and call
 * Update_param after changing equipment or satisfaction, before they read a parameter.
 */
#include "world/tables/GuestData.h"

#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/ItemData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

namespace lumistra::test {
namespace {

using Levels = std::vector<std::pair<int, int>>;

class GuestDataTest : public testing::Test {
protected:
    TestWorld world;
    AppData& game = AppData::GetInstance();
    Ref<GuestData> clerk = GuestData::CreateClerkData(*game.tables.guestData_[0], GuestData::AS_MODEL, GuestData::AT_LEVEL_1);
};

TEST_F(GuestDataTest, StaffWithoutAShopWorkAtEightyPercent) {
    for (int i = 0; i < GuestData::CLERKP_MAX; ++i) EXPECT_EQ(clerk->GetParam(i), 48);
    EXPECT_EQ(clerk->nowPhysical_, 48);

    ItemData& item = game.tables.itemData_[20];
    item.xlsInitParam_ = {{10, 10}, {10, 10}, {10, 10}, {10, 10}, {10, 10}};
    clerk->equip_[0] = item.id_;
    clerk->Update_param();
    // The ten points of the item come on top of the reduced value, 48 + 10; added before the
    // eighty percent they would give 56.
    EXPECT_EQ(clerk->GetParam(GuestData::PARAM_DEFT), 58);
    clerk->satisfaction_ = 37; // raises by 10 percent, before everything else
    clerk->Update_param();
    // 60 raised to 66 and cut to eighty percent gives 52, and the item makes it 62.
    EXPECT_EQ(clerk->GetParam(GuestData::PARAM_DEFT), 62);
}

TEST_F(GuestDataTest, ValuesRiseInKnownSteps) {
    // Each full 20 points of satisfaction bring 10 percent, so 19 brings nothing and 100 brings
    // 50; the result stops at 200.
    for (const auto& [satisfaction, percent] : Levels{{0, 100}, {19, 100}, {20, 110}, {100, 150}, {999, 200}})
        EXPECT_EQ(GuestData::GetSatisfyParamUpRate(satisfaction), percent);
    for (const auto& [lv, exp] : Levels{{0, 0}, {1, 600}, {2, 635}, {50, 4869}, {98, 17680}, {200, 18000}})
        EXPECT_EQ(GuestData::GetLvUpExp(lv), exp) << lv;
    for (const auto& [value, eva] : Levels{{0, 0}, {1000, 700}, {9999, 1000}}) {
        clerk->param_[GuestData::PARAM_SPEED] = value;
        EXPECT_EQ(clerk->GetParamEva(GuestData::PARAM_SPEED), eva);
    }
    clerk->param_[GuestData::PARAM_SPEED] = 700;
    clerk->SetAura();
    // With an aura a speed of 700 is rated 701, above the 700 that a plain 1000 gets.
    EXPECT_EQ(clerk->GetParamEva(GuestData::PARAM_SPEED), 701);
}

TEST_F(GuestDataTest, WhatIsDoneOftenGetsBetterAndTheRestALittleWorse) {
    auto& service = clerk->workPolicyCnt_[GuestData::CLERKW_SERVICE];
    service = {12, 2000, 0};
    EXPECT_EQ(clerk->GetWorkPolicyMeterNum(GuestData::CLERKW_SERVICE), 1);
    EXPECT_EQ(clerk->GetWorkPolicyEva(GuestData::CLERKW_SERVICE), 240);
    service[GuestData::CLERKWPOLICYIDX_CNT] = 20;
    // Ten turns at another kind of work take one from the count of this one.
    for (int i = 0; i < 10; ++i) clerk->CntWorkPolicy(GuestData::CLERKW_REGI);
    EXPECT_EQ(service[GuestData::CLERKWPOLICYIDX_CNT], 19);
}

TEST_F(GuestDataTest, NewStaffAreDrawnFromTheirModel) {
    const Ref<GuestData> model = GuestData::GetEmployClerkData(GuestData::CATEGORY_PARTTIMEJOB);
    ASSERT_TRUE(model);
    std::set<std::string> names;
    for (int i = 0; i < 50; ++i) {
        const Ref<GuestData> drawn = GuestData::CreateClerkData(*model, GuestData::BY_CHANCE, GuestData::EXPERIENCED);
        names.insert(GuestData::GetName12(*drawn));
        EXPECT_GE(drawn->lv_, 1);
        // A model with three stars may thus start at level 14 at most.
        EXPECT_LE(drawn->lv_, 8 + 2 * drawn->starNum_);
        EXPECT_NE(drawn->GetGrowTypeData().name_, "-");
        for (const int gain : drawn->lvUpAddP_) EXPECT_GE(gain, 1);
        EXPECT_TRUE(std::ranges::equal(drawn->xlsInitParam_, model->xlsInitParam_));
        EXPECT_EQ(drawn->nowPhysical_, drawn->GetParam(GuestData::PARAM_PHYSICAL));
    }
    EXPECT_GT(names.size(), 40u);
}

TEST_F(GuestDataTest, WhoAnswersASearchIsOfTheRankThatIsPaid) {
    constexpr int KNOWN = 1200;
    const Tile place = world.OpenShop().store_->address_;
    game.world.mapchipTown_.At(place).townPoint_[TownTenantData::TP01_BUSINESS] = KNOWN;
    const int paid = Mayor::GetRankIndex_sumStore(MapchipTown::GetTownPointValueStoreEva(TownTenantData::TP01_BUSINESS));
    // With rank 0 the next check could pass even for a search that ignores the town points.
    EXPECT_GT(paid, 0);
    EXPECT_EQ(GuestData::GetEmployClerkData(GuestData::CATEGORY_PARTTIMEJOB)->rankId_, paid);
}

TEST_F(GuestDataTest, AHeroWhoStaysBehindLeavesNothing) {
    GuestData& hero = *GuestData::data_heroCharaData_;
    hero.flag_ |= GuestData::FLAG_USE_CONTINUEDATA;
    hero.name2_ = "まち子", hero.starNum_ = 5, hero.lv_ = 30, hero.bonusPElse_ = 70;
    // With the flag set, a new game keeps the level of 30; the reset below is what brings it to 1.
    // The same reference is read afterwards, so the reset has to refill the object in place.
    hero.NewGame();
    EXPECT_EQ(hero.lv_, 30);

    GuestData::Reset_heroCharaData();
    EXPECT_EQ(hero.lv_, 1);
    EXPECT_EQ(hero.bonusPElse_, hero.xlsInitBonusPElse_);
    EXPECT_EQ(hero.name2_, "たろう");
    EXPECT_EQ(hero.starNum_, 3);
}

} // namespace
} // namespace lumistra::test
