// What a policy does to the town.

#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <vector>

namespace lumistra::test {
namespace {

TEST(PolicyEffectTest, APolicyRaisesThePointsOfOurPlot) {
    TestWorld world;
    const Map& shop = world.StartGame();
    MapchipTown& plot = shop.store_->GetMapchipTown();
    auto& town = AppData::GetInstance().world.mapchipTown_;
    std::vector<TownPoints> before;
    for (const MapchipTown& tile : town) before.push_back(tile.townPoint_);
    // Both runs have to start alike, so each puts back the points of all tiles and the same random
    // seed; the state of the policy is then the one thing that differs.
    const auto lifeAfterAMonth = [&](int state) {
        auto points = before.begin();
        for (MapchipTown& tile : town) tile.townPoint_ = *points++;
        RuleMath::random.SetSeed(1);
        // Set after the loop, which would otherwise overwrite it. The plot begins at 100 under a
        // source of 500, so there is room to rise in both runs.
        plot.townPoint_[TownTenantData::TP00_LIFE] = 100;
        shop.store_->townPoint_[TownTenantData::TP00_LIFE] = 500; // no place gets above its source
        PolicyData::data_popularUp->state_ = state;
        UserData::GetInstance().town.DistributeTownPoint();
        return plot.townPoint_[TownTenantData::TP00_LIFE];
    };
    const int without = lifeAfterAMonth(PolicyData::STATE_FINDED);
    EXPECT_GT(lifeAfterAMonth(PolicyData::STATE_ACTING), without);
}

} // namespace
} // namespace lumistra::test
