// Each form of shop is worth running.

#include "game/data/GoodsData.h"
#include "game/data/StoreFormData.h"
#include "game/main/AppData.h"
#include "game/main/NewGameChoice.h"
#include "game/sim/shop/Map.h"
#include "tests/game/ScriptedPlayer.h"
#include "tests/game/ShopPicture.h"
#include "tests/game/TestWorld.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace lumistra::test {
namespace {

// Diners serve at tables, museums take admission, stalls sell on the spot.
class ShopFormTest : public testing::TestWithParam<const char*> {};

TEST_P(ShopFormTest, EarnsMoneyFromItsFirstMonths) {
    ScriptedPlayer player;
    StoreFormData& form = player.app.storeFormData_[TestWorld::RowOf("storeFormData", GetParam())];
    for (GoodsData& goods : player.app.goodsData_)
        if (goods.Check(GoodsData::FLAG_INIT_HIDE) && std::ranges::count(goods.storeForm_, form.id_) > 0)
            goods.ChangeState(GoodsData::STATE_FINDED);
    player.app.newGame_.newGameStoreFormData_ = &form;
    player.OpenFirstShop();
    for (int i = 0; i < 3; ++i) {
        const ScriptedPlayer::Month month = player.PlayMonth();
        EXPECT_EQ(month.failures, 0);
        EXPECT_GT(month.sales, month.costs);
    }
    ShopPicture(*player.app.maps_[0], {720, 720}, 100); // fails where a picture is missing
}

INSTANTIATE_TEST_SUITE_P(Forms, ShopFormTest, testing::Values("general", "diner", "museum", "stall"));

} // namespace
} // namespace lumistra::test
