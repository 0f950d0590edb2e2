/*
 * Paints an opened shop with one added guest at scales 60, 100 and 200 and saves each picture for
 * the eye, checking no expectation.
 */
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "tests/game/ShopPicture.h"
#include "tests/game/TestWorld.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(ShopPicture, Look) {
    test::TestWorld world;
    Map& shop = world.OpenPackedShop(0, 0);
    world.AddGuest(shop, {8, 9});
    for (const int scale : {60, 100, 200}) test::ShopPicture(shop, {720, 720}, scale).Save("/tmp/shop/floor" + std::to_string(scale) + ".png");
}

} // namespace
} // namespace lumistra
