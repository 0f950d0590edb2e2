// What a year of the game does with the rows of the tables.

#include "game/data/GoodsData.h"
#include "game/data/GuestData.h"
#include "game/data/ItemData.h"
#include "game/data/PolicyData.h"
#include "game/data/ShelfData.h"
#include "game/data/TownTenantData.h"
#include "game/main/AppData.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/town/MapTown.h"
#include "game/sim/town/MapchipTown.h"
#include "game/sim/town/Store.h"
#include "tests/game/ScriptedPlayer.h"

#include <gtest/gtest.h>

#include <vector>

namespace lumistra::test {
namespace {

constexpr const char* RESERVED = "-";

// Takes any table whose elements have name_, state_ and id_. The message names the row, since one
// call goes through a whole table.
template <class Rows>
void ExpectReservedUnknown(const Rows& rows) {
    for (const auto& row : rows) {
        // Rows with a name of their own may have any state; a table without reserved rows passes.
        if (row.name_ != RESERVED) continue;
        EXPECT_EQ(row.state_, 0) << "row " << row.id_;
    }
}

// Plays two months more than a year and then looks at the tables, in which state 0 stands for a
// row nobody has met yet.
TEST(YearTest, NobodyMeetsAReservedRow) {
    ScriptedPlayer player;
    player.OpenFirstShop();
    for (int month = 0; month < 14; ++month) player.PlayMonth();
    ExpectReservedUnknown(player.app.goodsData_);
    ExpectReservedUnknown(player.app.itemData_);
    ExpectReservedUnknown(player.app.shelfData_);
    ExpectReservedUnknown(player.app.policyData_);
    ExpectReservedUnknown(player.app.townTenantData_);
    int known = 0;
    for (const Ref<GuestData>& guest : player.app.guestData_) {
        // Other kinds of people and guests still unknown are passed over, so that known counts
        // just the guests who were met.
        if (guest->GuestColumns::charaType_ != GuestData::CHARATYPE_GUEST || guest->state_ == 0) continue;
        ++known;
        EXPECT_NE(guest->GuestColumns::name1_, RESERVED);
    }
    // Keeps the loop above from passing for want of guests: with nobody met, it would have
    // compared no name at all.
    EXPECT_GE(known, 8); // and new guests have come
}

TEST(YearTest, APolicyRaisesThePointsOfOurPlot) {
    TestWorld world;
    const Map& shop = world.StartGame();
    MapchipTown& plot = *MapTown::GetMapchip(shop.store_->address_);
    auto& town = AppData::GetInstance().mapchipTown_;
    std::vector<TownPoints> before;
    for (const MapchipTown& tile : town) before.push_back(tile.townPoint_);
    const auto lifeAfterAMonth = [&](int state) {
        // Walks through the saved points in step with the tiles, which works as both loops go
        // through the town in the same order.
        auto points = before.begin();
        for (MapchipTown& tile : town) tile.townPoint_ = *points++;
        // Seeded again for each run, so that the policy's state is the only thing that differs.
        AppData::random.SetSeed(1);
        plot.townPoint_[TownTenantData::TP00_LIFE] = 100;
        shop.store_->townPoint_[TownTenantData::TP00_LIFE] = 500; // no place gets above its source
        PolicyData::data_popularUp->state_ = state;
        UserData::GetInstance().DistributeTownPoint();
        return plot.townPoint_[TownTenantData::TP00_LIFE];
    };
    const int without = lifeAfterAMonth(PolicyData::STATE_FINDED);
    EXPECT_GT(lifeAfterAMonth(PolicyData::STATE_ACTING), without);
}

} // namespace
} // namespace lumistra::test
