// Looks at the shop floor pixel by pixel.

#include "tests/game/ShopPicture.h"
#include "tests/world/TestWorld.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

using engine::Pixel;

// Finds out who covers whom by painting the same place with the object, with the person, with both
// and with neither.
class ShopPictureTest : public testing::Test {
protected:
    static constexpr test::ShopPicture::Size SIZE{240, 240};

    test::ShopPicture Draw() { return test::ShopPicture(shop, SIZE, 100); }

    // Of the pixels that a person and an object both want: how many show the person.
    struct Overlap {
        int all = 0, person = 0;
    };
    // Takes the four pictures by adding and removing, and leaves the shop as it was: the person is
    // gone and the object is back. The object must be in the shop when this is called.
    Overlap Compare(const Ref<Shelf>& object, HalfTile place) {
        const test::ShopPicture objectAlone = Draw();
        const Ref<Human> human = world.AddGuest(shop, place);
        const test::ShopPicture both = Draw();
        shop.RemoveShelf(*object);
        const test::ShopPicture personAlone = Draw();
        shop.humans_.RemoveElementFast(human);
        const test::ShopPicture empty = Draw();
        shop.AddShelf(object);

        Overlap overlap;
        for (int y = 0; y < SIZE.height; ++y) {
            for (int x = 0; x < SIZE.width; ++x) {
                const CameraPoint at{x, y};
                // A pixel counts only if object and person each change it and give it different
                // colours; with equal colours nobody could tell which of them is in front.
                if (objectAlone.At(at) == empty.At(at) || personAlone.At(at) == empty.At(at) ||
                    objectAlone.At(at) == personAlone.At(at))
                    continue;
                ++overlap.all;
                overlap.person += both.At(at) == personAlone.At(at);
            }
        }
        return overlap;
    }

    test::TestWorld world;
    Map& shop = world.OpenPackedShop(0, 0);
};

TEST_F(ShopPictureTest, WhoStandsBehindAnObjectIsHidden) {
    const HalfTile middle{10, 15};
    // Set once for all pictures, since they can be compared pixel by pixel only under the same
    // view.
    Camera::camera_pos = {static_cast<float>(Map::PointOf(middle).x), static_cast<float>(Map::PointOf(middle).y), 0};
    for (const char* object : {"rack", "rack_tall", "register"}) {
        for (int facing = 0; facing < FACINGS; ++facing) {
            SCOPED_TRACE(std::string(object) + " facing " + std::to_string(facing));
            const Ref<Shelf> shelf = world.Build(shop, object, middle, facing);
            // Both searches start on the object itself and go on until a cell holds no shelf, so
            // they also get past objects that take up several cells.
            HalfTile behind = middle, front = middle; // the next free cells above and below on the screen
            while (!shop.ShelvesAt(behind).empty()) behind = behind + Tile{-1, 1};
            while (!shop.ShelvesAt(front).empty()) front = front + Tile{1, -1};
            const Overlap back = Compare(shelf, behind), before = Compare(shelf, front);
            // Makes sure that the two really overlap; otherwise the zero below would be reached
            // without any hiding.
            EXPECT_GT(back.all, 10);
            EXPECT_EQ(back.person, 0) << "of " << back.all;
            EXPECT_GT(before.all, 10);
            EXPECT_EQ(before.person, before.all);
            // Compare has put the object back, so it has to go before the next facing is built on
            // the same cell.
            shop.RemoveShelf(*shelf);
        }
    }
}

} // namespace
} // namespace lumistra
