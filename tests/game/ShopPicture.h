#pragma once
// The shop floor as the player sees it, without a screen around it: for tests that look at pixels.
//
//     const test::ShopPicture picture(shop, {480, 400}, 100); // size, zoom
//     picture.Save("/tmp/shop.png");

#include "engine/PictureCodec.h"
#include "game/data/Names.h"
#include "game/data/Places.h"

#include <string>

namespace lumistra::test {

class ShopPicture {
public:
    struct Size {
        int width, height;
    };
    // With the camera where it is; a new shop has it in its middle.
    ShopPicture(Map& shop, const Size& size, int scale);

    engine::Pixel At(CameraPoint point) const; // in units of the world picture
    void Save(const std::string& file) const;

private:
    engine::Picture picture_;
    int scale_;
};

} // namespace lumistra::test
