// What a policy does to the town.

#include "game/data/PolicyData.h"
#include "game/data/TownTenantData.h"
#include "game/main/AppData.h"
#include "game/main/RuleMath.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/town/MapTown.h"
#include "game/sim/town/MapchipTown.h"
#include "game/sim/town/Store.h"
#include "tests/game/TestWorld.h"

#include <gtest/gtest.h>

#include <vector>

namespace lumistra::test {
namespace {

// The month runs twice from the same start, with the policy first merely found and then acting, so
// that only the policy can make the difference.
TEST(PolicyEffectTest, APolicyRaisesThePointsOfOurPlot) {
    TestWorld world;
    const Map& shop = world.StartGame();
    MapchipTown& plot = *MapTown::GetMapchip(shop.store_->address_);
    auto& town = AppData::GetInstance().mapchipTown_;
    // A copy of the points of every tile, in the order of the loop below, so that nothing the
    // first run left on the map reaches the second.
    std::vector<TownPoints> before;
    for (const MapchipTown& tile : town) before.push_back(tile.townPoint_);
    const auto lifeAfterAMonth = [&](int state) {
        auto points = before.begin();
        for (MapchipTown& tile : town) tile.townPoint_ = *points++;
        // The same seed before each run gives both the same random numbers; otherwise luck could
        // decide the comparison.
        RuleMath::random.SetSeed(1);
        plot.townPoint_[TownTenantData::TP00_LIFE] = 100;
        shop.store_->townPoint_[TownTenantData::TP00_LIFE] = 500; // no place gets above its source
        PolicyData::data_popularUp->state_ = state;
        UserData::GetInstance().DistributeTownPoint();
        return plot.townPoint_[TownTenantData::TP00_LIFE];
    };
    // Only the order of the two results counts, not how large the gain is.
    const int without = lifeAfterAMonth(PolicyData::STATE_FINDED);
    EXPECT_GT(lifeAfterAMonth(PolicyData::STATE_ACTING), without);
}

} // namespace
} // namespace lumistra::test
