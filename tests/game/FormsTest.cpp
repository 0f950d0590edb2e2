// Each form of shop is worth running.

#include "EventIds.h"
#include "tests/game/ScriptedPlayer.h"
#include "tests/game/ShopPicture.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/NewGameChoice.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <vector>

namespace lumistra::test {
namespace {

// Diners serve at tables, museums take admission, stalls sell on the spot.
class ShopFormTest : public testing::TestWithParam<const char*> {};

TEST_P(ShopFormTest, EarnsMoneyFromItsFirstMonths) {
    ScriptedPlayer player;
    StoreFormData& form = player.app.tables.storeFormData_[TestWorld::RowOf("storeFormData", GetParam())];
    for (GoodsData& goods : player.app.tables.goodsData_)
        if (goods.Check(GoodsData::FLAG_INIT_HIDE) && std::ranges::count(goods.storeForm_, form.id_) > 0)
            goods.ChangeState(GoodsData::STATE_FINDED);
    player.app.save.newGame_.newGameStoreFormData_ = &form;
    player.OpenFirstShop();
    for (int i = 0; i < 3; ++i) {
        const ScriptedPlayer::Month month = player.PlayMonth();
        EXPECT_EQ(month.failures, 0);
        EXPECT_GT(month.sales, month.costs);
    }
    ShopPicture(*player.app.world.maps_[0], {720, 720}, 100); // fails where a picture is missing
}

// A second shop beside one that has all, so that what counts is what any single shop lacks.
TEST(ShopNeedsTest, WhatKeepsAShopFromEarningIsToldEachTimeItHappens) {
    TestWorld world;
    AppData& game = AppData::GetInstance();
    game.save.InitSaveData("test");
    game.events.ClearEvents();
    const int diner = TestWorld::RowOf("storeFormData", "diner");
    for (GoodsData& goods : game.tables.goodsData_)
        if (std::ranges::count(goods.storeForm_, diner) > 0) goods.ChangeState(GoodsData::STATE_FINDED);
    world.OpenPackedShop(diner, 0);
    Map& shop = world.OpenPackedShop(diner, 0);
    for (const Ref<Shelf>& shelf : shop.shelfList_) shelf->material_.count = Shelf::MATERIALNUM_MAX;

    const auto passAnHour = [] { GameClock::Proc_hourUpdate(GameConstants::MONTH_SECOND / 24); };
    const struct {
        int event;
        std::function<bool(const Shelf&)> isNeeded;
    } NEEDS[] = {{EventIds::EVENT_NOT_EXIST_REGI,
                  [](const Shelf& shelf) { return shelf.GetMapchipData().spShelfInfo_ == MapchipData::SPSHELFINFO_REGI; }},
                 {EventIds::EVENT_NOT_EXIST_TABLE, [](const Shelf& shelf) { return shelf.GetMapchipData().IsTableObject(); }},
                 {EventIds::EVENT_NOT_EXIST_KITCHENSHELF,
                  [](const Shelf& shelf) { return shelf.GetShelfData().Check(ShelfData::FLAG_KITCHENSHELF); }},
                 {EventIds::EVENT_NOT_EXIST_KITCHENSHELF,
                  [](const Shelf& shelf) { return shelf.GetShelfData().Check(ShelfData::FLAG_WAREHOUSE_SHELF); }}};
    for (const auto& [event, isNeeded] : NEEDS) {
        passAnHour();
        const int before = game.events.eventNum_[event];
        std::vector<Ref<Shelf>> removed;
        for (const Ref<Shelf>& shelf : shop.shelfList_)
            if (isNeeded(*shelf)) removed.push_back(shelf);
        ASSERT_FALSE(removed.empty());
        for (int times = 1; times <= 2; ++times) {
            for (const Ref<Shelf>& shelf : removed) shop.RemoveShelf(*shelf);
            passAnHour();
            passAnHour();
            EXPECT_EQ(game.events.eventNum_[event], before + times);
            for (const Ref<Shelf>& shelf : removed) shop.AddShelf(shelf);
            passAnHour();
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Forms, ShopFormTest, testing::Values("general", "diner", "museum", "stall"));

} // namespace
} // namespace lumistra::test
