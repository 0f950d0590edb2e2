// Rules of single rows whose numbers the game's balance hangs on.

#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

// The argument fills four of the tab-separated columns: first value, step, percentage and limit.
// The other columns are the same for each trophy made here.
TrophyData Trophy(const std::string& termValues) {
    return TrophyData("0\t-\t-\t1\t" + termValues + "\t5&2&20\t50&50&-1\t0\t-\t1");
}

std::vector<std::int64_t> Terms(const std::string& columns, int levels) {
    const TrophyData trophy = Trophy(columns);
    std::vector<std::int64_t> terms;
    for (int level = 0; level < levels; ++level) terms.push_back(trophy.GetTermValue(level));
    return terms;
}

TEST(TrophyData, AsksForMoreFromLevelToLevel) {
    using Values = std::vector<std::int64_t>;
    // An empty step adds nothing, so each goal is 150 percent of the last; -1 means no limit.
    EXPECT_EQ(Terms("100\t\t150\t-1", 3), (Values{100, 150, 225}));
    // The step is added before the percentage is taken: (30000 + 30000) * 110 / 100 is 66000, and
    // then 96000 becomes 105600.
    EXPECT_EQ(Terms("30000\t30000\t110\t-1", 4), (Values{30000, 66000, 105600, 149160}));
    EXPECT_EQ(Terms("1000\t500\t100\t3000", 6), (Values{1000, 1500, 2000, 2500, 3000, 3000}));
    // The limit stops falling goals as it stops rising ones: after 10 the step would give 0, and 1
    // is kept instead.
    EXPECT_EQ(Terms("50\t-10\t100\t1", 7), (Values{50, 40, 30, 20, 10, 1, 1}));
}

TEST(TrophyData, IsMetOnceAndWaitsForItsConfirmation) {
    TestWorld world;
    UserData& player = UserData::GetInstance();
    const int mode = TrophyData::TERMMODE_RIVAL_WINNUM;
    TrophyData& trophy = *std::ranges::find(AppData::GetInstance().tables.trophyData_, mode, &TrophyData::termMode_);
    TrophyData::UpdateTermValue(mode, 0);
    // The value stays the same between the two questions, so the answer changes through the opened
    // guide alone.
    EXPECT_FALSE(TrophyData::ChTerm(mode)) << "the guide is not open yet";
    player.company.OnEventFlg(Company::EVENTFLG_MENUOPEN_GUIDE);
    EXPECT_TRUE(TrophyData::ChTerm(mode));
    EXPECT_TRUE(trophy.chTermOk_);
}

TEST(TrophyData, TellsHowFarThePlayerIs) {
    const TestWorld world;
    TestWorld::StartGame();
    const TrophyData& level = AppData::GetInstance().tables.trophyData_[TestWorld::RowOf("trophy", "staff_level")];
    EXPECT_EQ(level.GetProgress(), 100 * GuestData::INIT_HERO_CLERKLV / level.GetTermValue());
    AppData::GetInstance().save.Long(GameSave::SAVEL_MONEY) = -50'000;
    const TrophyData& savings = AppData::GetInstance().tables.trophyData_[TestWorld::RowOf("trophy", "savings")];
    EXPECT_EQ(savings.GetProgress(), 0) << "a debt is no way back";
}

TEST(TrophyData, CountsTheGoodsThatANewKindOfShopBrings) {
    const test::TestWorld world;
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    const int& counted = player.reputation.trophyTermValue_.at(TrophyData::TERMMODE_DISCOVERGOODS_NUM);
    // All goods are found before the first count, so the later rise has to come from the kinds of
    // shop.
    for (GoodsData& goods : game.tables.goodsData_) goods.ChangeState(GoodsData::STATE_FINDED);
    player.reputation.ConfirmMetGoals();
    // counted is a reference that follows the live number; this copy holds the old one.
    const int before = counted;
    for (StoreFormData& form : game.tables.storeFormData_) form.ChangeState(StoreFormData::STATE_FINDED);
    player.reputation.ConfirmMetGoals();
    EXPECT_GT(counted, before);
}

TEST(TrophyData, ReturnsAfterSixMonthsUntilItsHighestGoal) {
    const TestWorld world;
    TestWorld::StartGame();
    TrophyData& trophy = AppData::GetInstance().tables.trophyData_[0];
    // The goals are 1000, 1500, 2000, 2500 and 3000, so the index runs up to 4, where the limit is
    // reached.
    trophy = Trophy("1000\t500\t100\t3000");
    constexpr bool CONFIRMED = true;
    constexpr int LAST = 4, MONTHS = 6;
    for (int level = 0; level < LAST; ++level) {
        UserData::GetInstance().reputation.Regist_historyAchieve(trophy, CONFIRMED);
        for (int month = 0; month < MONTHS; ++month) {
            // Checked before the clock moves, so the trophy still waits at the start of the sixth
            // month and is back once that month has passed.
            EXPECT_EQ(trophy.state_, TrophyData::STATE_ACHIEVE_MONTHWAIT) << "month " << month;
            GameClock::ProgressTime(GameConstants::MONTH_SECOND);
        }
        EXPECT_EQ(trophy.state_, TrophyData::STATE_FINDED);
        EXPECT_EQ(trophy.termIndex_, level + 1);
    }
    UserData::GetInstance().reputation.Regist_historyAchieve(trophy, CONFIRMED);
    EXPECT_EQ(trophy.state_, TrophyData::STATE_ACHIEVE_FINISH);
}

TEST(TownMapData, RivalsComeMoreReadilyToRichTowns) {
    TownMapData town;
    // The first number is 3 + level / 10 and the second 1 + level / 50, in whole numbers: 49 gives
    // 7 and 1, 50 gives 8 and 2.
    const std::pair<int, Range> cases[] = {{0, {3, 1}}, {25, {5, 1}}, {49, {7, 1}}, {50, {8, 2}}, {75, {10, 2}}, {100, {13, 3}}};
    for (const auto& [level, rate] : cases) {
        town.rivalAppearEva_ = level;
        EXPECT_EQ(town.GetRivalAppearRate(), rate) << level;
    }
}

TEST(PolicyData, WorksAsWellAsTheMayorIsStrong) {
    const PolicyData policy;
    const struct {
        int value, rank, result;
    } cases[] = {{PolicyData::POLICYVALUEID_TOWNBUILD_NUM, 4, 2},          {PolicyData::POLICYVALUEID_TOWNBUILD_NUM, 5, 3},
                 {PolicyData::POLICYVALUEID_BUILD_SPEED_UP, 2, 1},         {PolicyData::POLICYVALUEID_BUILD_SPEED_UP, 3, 2},
                 {PolicyData::POLICYVALUEID_TOWNBUILD_DEMAND_SUB, 3, -45}, {PolicyData::POLICYVALUEID_TAX_CUT_TAXDOWN, 6, -35}};
    // GetPolicyValue takes the rank first, the other way round than the rows above. The
    // neighbouring ranks of the first two kinds show where a value steps up.
    for (const auto& [value, rank, result] : cases) EXPECT_EQ(policy.GetPolicyValue(rank, value), result);
}

TEST(GoodsCombiData, LargerRecipesComeFirst) {
    TestWorld world;
    AppData& game = AppData::GetInstance();
    // The larger recipe lies behind the smaller one in the table, so a plain search from the front
    // would not prefer it.
    GoodsCombiData &large = game.tables.goodsCombiData_[30], &small = game.tables.goodsCombiData_[20];
    large.goods_material_ = small.goods_material_ = 7;
    large.itemList_ = {1, 1, 4}, small.itemList_ = {1};
    const auto recipeOf = [&](std::vector<int> items) {
        std::vector<Ptr<ItemData>> given;
        for (const int item : items) given.push_back(item == -1 ? nullptr : &game.tables.itemData_[item]);
        return GoodsCombiData::ChGoodsCombiData(game.tables.goodsData_[7], given).Get();
    };
    // The order of the items is free and both recipes fit, so the one with three items wins.
    EXPECT_EQ(recipeOf({1, 4, 1}), &large);
    // The larger recipe needs item 1 twice but gets it once. The smaller needs it once, and
    // neither the empty place nor the spare 4 stands in its way.
    EXPECT_EQ(recipeOf({-1, 1, 4}), &small);
    EXPECT_EQ(recipeOf({4, 4, 4}), nullptr);
}

TEST(ItemData, KeepsItsPlaceInBagAndShop) {
    ItemData item;
    item.AddItem(false, 150);
    EXPECT_EQ(item.haveNum_, 99);
    EXPECT_EQ(item.state_, ItemData::STATE_FINDED);
    item.price_ = 3, item.currencyType_ = ItemData::CURRENCYTYPE_COIN;
    EXPECT_EQ(item.GetPrice(ItemData::PRICE_SELL), 7);
    EXPECT_EQ(ItemData::GetLvUpExp(50), 4131);
}

} // namespace
} // namespace lumistra::test
