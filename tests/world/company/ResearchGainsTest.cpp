/*
 * Checks how research points turn into experience, levels and better goods. The fixture opens the
 * example shop and brings the goods its form can carry to a common start; each test then picks
 * some with Know. Gains are planned by the constructor, flow for a number of frames and reach the
 * goods in Apply, while ApplyBonus adds what items bring.
 */
#include "world/company/ResearchGains.h"

#include "tests/support/AllocationCount.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/shop/Map.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <array>
#include <gtest/gtest.h>
#include <vector>

namespace lumistra::test {
namespace {

class ResearchGainsTest : public testing::Test {
protected:
    ResearchGainsTest() : form_(world_.OpenShop().store_->GetStoreFormData()) {
        for (GoodsData& goods : AppData::GetInstance().tables.goodsData_) {
            // goods_ holds only what this form can carry, so an index given to Know counts within
            // that selection and is no row of the table.
            if (!GoodsData::IsCanAppear(form_, goods)) continue;
            goods.state_ = GoodsData::STATE_UNFINDED;
            goods.setGoodsType_ = GoodsData::SETGOODSTYPE_DISPLAY;
            goods.lvUpDifficult_ = goods.exp_ = 0;
            goods_.push_back(&goods);
        }
    }
    GoodsData& Know(std::size_t i, int state, int level) {
        GoodsData& goods = *goods_.at(i);
        goods.state_ = state;
        goods.lv_ = level;
        return goods;
    }
    // Runs the frames from 0 up to and including FLOW_UNTIL, and expects that none of them
    // allocates memory.
    static void FlowAll(ResearchGains& gains) {
        const AllocationCount count;
        for (int frame = 0; frame <= ResearchGains::FLOW_UNTIL; ++frame) gains.Flow(frame);
        EXPECT_EQ(count.Get(), 0);
    }

    static constexpr std::array<int, 3> NO_ITEMS = {-1, -1, -1};
    // Must stay above form_: members are initialised in the order of their declaration, and form_
    // comes from a shop that this world opens.
    TestWorld world_;
    StoreFormData& form_;
    std::vector<GoodsData*> goods_;
};

TEST_F(ResearchGainsTest, AllGoodsOfTheFormLearn) {
    GoodsData &researched = Know(1, GoodsData::STATE_FINDED, 2), &other = Know(0, GoodsData::STATE_FINDED, 1),
              &hidden = Know(2, GoodsData::STATE_UNFINDED_HIDE, 0);
    // The fixture leaves the stock as the tables have it, so only the difference of one is
    // compared.
    const int units = researched.haveNum_;
    ResearchGains gains(form_, researched, NO_ITEMS, 400);
    FlowAll(gains);
    EXPECT_EQ(researched.lv_, 2); // nothing changes before it is applied
    gains.Apply();
    EXPECT_EQ(researched.lv_, 4);
    EXPECT_EQ(researched.exp_, 148);
    EXPECT_EQ(researched.haveNum_, units + 1);
    EXPECT_EQ(other.exp_, 100);
    EXPECT_EQ(hidden.exp_, 0);
}

TEST_F(ResearchGainsTest, ResearchFindsGoodsThatComeByLevelAndNoOthers) {
    GoodsData& byLevel = Know(0, GoodsData::STATE_UNFINDED_HIDE, 0);
    byLevel.discoverType_ = GoodsData::DISCOVERTYPE_LVUP;
    // Far more points than needed still raise hidden goods by one level only, from 0 to 1, which
    // is what finds them.
    ResearchGains gains(form_, byLevel, NO_ITEMS, 5000);
    EXPECT_FALSE(gains.HasBonus());
    FlowAll(gains);
    gains.Apply();
    EXPECT_EQ(byLevel.lv_, 1);
    EXPECT_EQ(gains.Finish(), std::vector<Ptr<GoodsData>>{&byLevel});

    GoodsData& byRecipe = Know(1, GoodsData::STATE_UNFINDED_HIDE, 0);
    byRecipe.discoverType_ = GoodsData::DISCOVERTYPE_GOODSCOMBI;
    ResearchGains others(form_, byRecipe, NO_ITEMS, 5000);
    FlowAll(others);
    others.Apply();
    EXPECT_EQ(byRecipe.lv_, 0);
    // Goods that come by a recipe fill up to the experience for the next level and stop there,
    // still at level 0.
    EXPECT_EQ(byRecipe.exp_, byRecipe.GetLvUpExp(0));
}

TEST_F(ResearchGainsTest, BetterItemsImproveTheGoods) {
    GoodsData& researched = Know(0, GoodsData::STATE_FINDED, 1);
    ItemData& item = AppData::GetInstance().tables.itemData_[0];
    const int charm = researched.GetParam(ShelfData::PARAM_CHARM, nullptr);
    // The item's values stand against those of the goods: 150 more charm gives a bonus of 4, 300
    // more quality one of 6, and the 0 in front none.
    item.tenantItemUp_ = {0, charm + 150, researched.GetParam(ShelfData::PARAM_QUALITY, nullptr) + 300};
    // Row 0 is used in two slots and -1 leaves the middle one empty. With 0 points, the bonus is
    // all there is to gain.
    ResearchGains gains(form_, researched, std::array{0, -1, 0}, 0);
    EXPECT_EQ(gains.GetBonus(), (ResearchGains::Bonus{0, 4, 6}));
    gains.ApplyBonus();
    EXPECT_EQ(researched.GetParam(ShelfData::PARAM_CHARM, nullptr), charm + 4);
}

} // namespace
} // namespace lumistra::test
