/*
 * Takes one kind of goods through the window that announces its discovery, and checks that the
 * reward comes at the end of the second page and not with the first.
 */
#include "game/frame/Screens.h"
#include "game/research/ResearchWindows.h"
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GoodsData.h"

#include <algorithm>

namespace lumistra::test {
namespace {

class NewGoodsTest : public WindowTest {};

TEST_F(NewGoodsTest, BringTheirFirstUnitAndTwoCoinsOnce) {
    // A reference into the live purse, while before is a copy, so the later checks see the change.
    const int& coins = UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN];
    const int before = coins;
    GoodsData& goods =
        *std::ranges::find(AppData::GetInstance().tables.goodsData_, GoodsData::STATE_UNFINDED, &GoodsData::state_);
    goods.state_ = GoodsData::STATE_UNFINDED_HIDE;
    // Built with its goods and a clerk, so it is pushed here and kept in window instead of going
    // through Open.
    Screens::Push(window = MakeNewGoods(goods, UserData::GetInstance().staff.clerkDataList_.ElementAt(0)));
    host.Frames(8);
    Press({keys::Return, keys::Return, keys::Return}); // the end of the first page, the second one, its end
    EXPECT_EQ(coins, before);
    EXPECT_TRUE(IsOpen());
    Press({keys::Return, keys::Return, keys::Return});
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(goods.state_, GoodsData::STATE_FINDED);
    EXPECT_EQ(goods.haveNum_, 1);
    EXPECT_EQ(coins, before + 2);
}

} // namespace
} // namespace lumistra::test
