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
#include <cstdint>
#include <functional>
#include <vector>

namespace lumistra::test {
namespace {

// Diners serve at tables, museums take admission, stalls sell on the spot.
class ShopFormTest : public testing::TestWithParam<const char*> {};

// Plays three months with one form of shop, which the parameter names by its row in the table.
TEST_P(ShopFormTest, EarnsMoneyFromItsFirstMonths) {
    ScriptedPlayer player;
    StoreFormData& form = player.app.tables.storeFormData_[TestWorld::RowOf("storeFormData", GetParam())];
    // Goods that are hidden at the start would leave some forms with little to sell, so those
    // which this form can sell count as found.
    for (GoodsData& goods : player.app.tables.goodsData_)
        if (goods.Check(GoodsData::FLAG_INIT_HIDE) && std::ranges::count(goods.storeForm_, form.id_) > 0)
            goods.ChangeState(GoodsData::STATE_FINDED);
    // The form has to be chosen before the first shop opens, since the shop is built after it.
    player.app.save.newGame_.newGameStoreFormData_ = &form;
    player.OpenFirstShop();
    // Only the sums are compared: sales of 0, 500 and 900 against costs of 300 a month pass with
    // 1400 to 900, though the first month lost money.
    std::int64_t sales = 0, costs = 0; // a single month may have few guests
    for (int i = 0; i < 3; ++i) {
        const ScriptedPlayer::Month month = player.PlayMonth();
        EXPECT_EQ(month.failures, 0);
        sales += month.sales, costs += month.costs;
    }
    EXPECT_GT(sales, costs);
    ShopPicture(*player.app.world.maps_[0], {720, 720}, 100); // fails where a picture is missing
}

// Once a game, and only while no shop has it.
TEST(ShopNeedsTest, AMissingTillOrKitchenIsToldOnce) {
    TestWorld world;
    AppData& game = AppData::GetInstance();
    game.save.InitSaveData("test");
    game.events.ClearEvents();
    const int diner = TestWorld::RowOf("storeFormData", "diner");
    // Two shops of the same form, so that one can lack a thing while the other still has it.
    Map* const shops[] = {&world.OpenPackedShop(diner, 0), &world.OpenPackedShop(diner, 0)};
    const std::pair<int, std::function<bool(const Shelf&)>> NEEDS[] = {
        {EventIds::EVENT_NOT_EXIST_REGI,
         [](const Shelf& shelf) { return shelf.GetMapchipData().spShelfInfo_ == MapchipData::SPSHELFINFO_REGI; }},
        {EventIds::EVENT_NOT_EXIST_KITCHENSHELF,
         [](const Shelf& shelf) { return shelf.GetShelfData().Check(ShelfData::FLAG_KITCHENSHELF); }}};
    // In round 0 both shops have the thing, in round 1 the first has lost it, in round 2 both
    // have. The event must have come 0, 0 and 1 times. The tills stay away when the kitchens' turn
    // comes.
    for (const auto& [event, isNeeded] : NEEDS)
        for (int missing = 0; missing <= 2; ++missing) { // in so many shops
            // Two hours pass in each round: an event that came with every hour would be counted
            // twice and fail.
            GameClock::Proc_hourUpdate(GameConstants::MONTH_SECOND / 24);
            GameClock::Proc_hourUpdate(GameConstants::MONTH_SECOND / 24);
            EXPECT_EQ(game.events.eventNum_[event], missing == 2);
            // There is no third shop to take anything from.
            if (missing == 2) break;
            // The shelves are gathered first, because removing one changes the list that is being
            // walked through.
            std::vector<Ref<Shelf>> needed;
            for (const Ref<Shelf>& shelf : shops[missing]->shelfList_)
                if (isNeeded(*shelf)) needed.push_back(shelf);
            for (const Ref<Shelf>& shelf : needed) shops[missing]->RemoveShelf(*shelf);
        }
}

INSTANTIATE_TEST_SUITE_P(Forms, ShopFormTest, testing::Values("general", "diner", "museum", "stall"));

} // namespace
} // namespace lumistra::test
