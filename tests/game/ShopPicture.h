#pragma once
// The shop floor as the player sees it, without a screen around it: for tests that look at pixels.
//
//     const test::ShopPicture picture(shop, {480, 400}, 100); // size, zoom
//     picture.Save("/tmp/shop.png");

#include "tests/game/WorldPicture.h"

namespace lumistra::test {

class ShopPicture : public WorldPicture {
public:
    // With the camera where it is; a new shop has it in its middle.
    ShopPicture(Map& shop, const Size& size, int scale);
};

} // namespace lumistra::test
