// However a player furnishes the first shop, it earns at least two thirds of what the best way does.

#include "engine/DebugLog.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/ShelfData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

namespace lumistra::test {
namespace {

struct Place {
    HalfTile at;
    int direct; // toward which its users look: 0 the back wall, 1 the right one, 2 the front, 3 the back yard
};
// The till is kept apart from the racks because Furnish hands goods to the racks alone.
struct Layout {
    const char* name;
    Place till;
    std::vector<Place> racks;
};

// The floor reaches from 4, 6 to 17, 19, and the door is at 10, 6.
const Layout LAYOUTS[] = {
    {"as it comes", {{13, 8}, 3}, {{{8, 11}, 0}, {{12, 11}, 0}, {{8, 14}, 0}, {{12, 14}, 0}}},
    {"till at the back wall", {{10, 19}, 0}, {{{7, 10}, 0}, {{13, 10}, 0}, {{7, 14}, 0}, {{13, 14}, 0}}},
    {"till in the far corner", {{5, 19}, 0}, {{{8, 9}, 0}, {{12, 9}, 0}, {{8, 12}, 0}, {{12, 12}, 0}}},
    {"till beside the door", {{7, 7}, 2}, {{{8, 12}, 0}, {{10, 12}, 0}, {{12, 12}, 0}, {{14, 12}, 0}}},
    {"till at the right wall", {{17, 10}, 1}, {{{6, 10}, 0}, {{9, 10}, 0}, {{6, 13}, 0}, {{9, 13}, 0}}},
    {"racks along the back wall", {{13, 8}, 3}, {{{6, 19}, 0}, {{9, 19}, 0}, {{12, 19}, 0}, {{15, 19}, 0}}},
    {"racks along the right wall", {{5, 9}, 3}, {{{17, 9}, 1}, {{17, 11}, 1}, {{17, 13}, 1}, {{17, 15}, 1}}},
    {"racks along the back yard", {{14, 8}, 3}, {{{4, 10}, 3}, {{4, 14}, 3}, {{4, 16}, 3}, {{4, 18}, 3}}},
    {"one row down the middle", {{14, 8}, 3}, {{{10, 10}, 3}, {{10, 12}, 3}, {{10, 14}, 3}, {{10, 16}, 3}}},
    {"back to back", {{15, 8}, 3}, {{{8, 12}, 0}, {{10, 12}, 0}, {{8, 13}, 2}, {{10, 13}, 2}}},
};

class LayoutsTest : public testing::Test {
protected:
    // Sets the static build fields and the camera address first, since the placing check is not
    // given type, place or direction as arguments. A refused place is reported with its
    // coordinates but does not stop the test, so the shelf is built there all the same.
    Ref<Shelf> Put(const char* type, const Place& place) {
        ShelfData::buildGameDataIndex = TestWorld::RowOf("shelfData", type);
        ShelfData::buildMode = ShelfData::TBMODE_B_TENANT;
        ShelfData::buildMapchipDirect = place.direct;
        Camera::camera_address2 = place.at;
        EXPECT_TRUE(Placing::ChBuild_shlef(*shop, true)) << type << " at " << place.at.x << ", " << place.at.y;
        return world.Build(*shop, type, place.at, place.direct);
    }

    // Swaps the furniture of the sales room for that of the layout and keeps the goods, so that
    // layouts differ in their places and not in what they sell. Needs a started game in shop, with
    // at least one stocked shelf, as the goods are dealt out by a remainder.
    void Furnish(const Layout& layout) {
        std::vector<Shelf::Stock> goods;
        // Runs from the back, so taking a shelf out of the list does not shift those still to be
        // visited.
        for (int i = shop->shelfList_.Size() - 1; i >= 0; --i) {
            const Ref<Shelf> shelf = shop->shelfList_.ElementAt(i);
            if (shelf->GetShelfData().setPlace_ != ShelfData::SETPLACE_INSTORE) continue;
            // The stock has to be copied before the shelf is torn down on the next line.
            if (shelf->GetGoodsData()) goods.push_back(shelf->goods_);
            ShelfData::DestructShelf(shelf, false, *shop, true);
        }
        Put("register", layout.till);
        // Goods are dealt in turn: with three kinds, the fourth rack gets goods[3 % 3], the first
        // kind again.
        for (std::size_t i = 0; i < layout.racks.size(); ++i) Put("rack", layout.racks[i])->goods_ = goods[i % goods.size()];
        ShelfData::Update_shelfSurroundEff(*shop);
    }

    // Plays a new game from month 0 until month 6 begins and returns the income of the months 0 to
    // 5. The same layout and seed are meant to give the same game, so player data and maps are
    // cleared first.
    std::int64_t PlayHalfAYear(const Layout& layout, int seed) {
        constexpr int MONTHS = 6;
        AppData& game = AppData::GetInstance();
        // Seeded before the game starts, so that draws made while starting it are covered too.
        RuleMath::random.SetSeed(seed);
        UserData::GetInstance().Clear();
        game.world.maps_.clear();
        shop = ThisRef(&TestWorld::StartGame());
        Furnish(layout);
        std::int64_t sales = 0;
        const Ref<Store> store = shop->store_.Lock();
        while (game.save.Int(GameSave::SAVEI_MONTH) < MONTHS) { // without the saves of the clock's own step
            UserData::GetInstance().Update();
            const int time = GameClock::GetProgressTime();
            // The hour update gets the step that is about to pass, so it has to run before
            // ProgressTime moves the clock.
            GameClock::Proc_hourUpdate(time);
            GameClock::ProgressTime(time);
        }
        for (int month = 0; month < MONTHS; ++month)
            sales += store->record_[Store::RECORD_THIS_YEAR][month][Store::RECORD_INCOME];
        return sales;
    }

    TestWorld world;
    Ref<Map> shop;
};

TEST_F(LayoutsTest, EarnAboutTheSame) {
    constexpr int GAMES = 8; // of which each has its luck
    std::vector<std::int64_t> sales;
    for (const Layout& layout : LAYOUTS) {
        sales.push_back(0);
        for (int seed = 1; seed <= GAMES; ++seed) sales.back() += PlayHalfAYear(layout, seed);
    }
    const std::int64_t most = std::ranges::max(sales);
    // Compares without division: if the best layout earns 900, then 600 passes with 1800 against
    // 1800, and 599 fails.
    for (std::size_t i = 0; i < sales.size(); ++i) EXPECT_GE(sales[i] * 3, most * 2) << LAYOUTS[i].name;
    // A game that logged failures on the way does not count as well played, whatever it earned.
    EXPECT_EQ(engine::Failures::Count(), 0);
}

} // namespace
} // namespace lumistra::test
