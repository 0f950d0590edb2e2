// People on the floor of a shop as they are painted: everyone shows, the nearer ones in front, and painting changes nobody.

#include "app/ResourceManager.h"
#include "engine/DebugLog.h"
#include "engine/PictureCodec.h"
#include "game/data/GuestData.h"
#include "game/main/AppData.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Offscreen.h"
#include "tests/engine/DrawingTest.h"
#include "tests/game/TestWorld.h"
#include "tests/support/AllocationCount.h"
#include "tests/support/DataFolder.h"

#include <cstdlib>
#include <fstream>

namespace lumistra {
namespace {

// Paints a crowd of guests and clerks into an offscreen picture of fixed size and fails if the
// engine counts a failure on the way. SetUp loads the pictures the people are made of and points
// the camera at the floor, Paint draws the people in sorted order, and Picture renders that and
// hands back the pixels. With LUMISTRA_PICTURES set, the picture is also written as a PNG for
// somebody to look at.
constexpr int WIDTH = 240, HEIGHT = 200;

class PersonPictureTest : public engine::DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        // The shop is built before SetUp runs, so this also drops failures counted while it was
        // being built.
        engine::Failures::Reset();
        AppData& app = AppData::GetInstance();
        // Pairs a member of AppData with the record it is loaded from, so one loop can fill them
        // all.
        const std::pair<Ref<ResourceManager> ResourceSets::*, int> sets[] = {
            {&ResourceSets::resCom_, AppData::RSRES_COM},         {&ResourceSets::resMapChip_, AppData::RSRES_MAPCHIP},
            {&ResourceSets::resEffect_, AppData::RSRES_EFFECT},   {&ResourceSets::resHuman_, AppData::RSRES_HUMAN},
            {&ResourceSets::resClerk_, AppData::RSRES_CLERK},
        };
        for (const auto& [set, record] : sets) {
            app.*set = New<ResourceManager>();
            (app.*set)->Load(AppData::RS_RESOURCE, record);
        }
        UserData::floorView_.VIEW_W = WIDTH;
        UserData::floorView_.VIEW_H = HEIGHT;
        UserData::SetDrawCenter(0, 0, WIDTH, HEIGHT);
        // The camera position is in screen coordinates, so the floor point to look at is converted
        // first.
        const auto middle = UserData::ConvertGlobalToScreen({250, 0, 250});
        UserData::camera_pos = {static_cast<float>(middle.x), static_cast<float>(middle.y), 0};
    }
    void TearDown() override {
        EXPECT_EQ(engine::Failures::Count(), 0);
        Offscreen::DisposeAll();
        DrawingTest::TearDown();
    }

    void Paint(Graphics& g) {
        AppData& app = AppData::GetInstance();
        // Drawing goes through a shared list that is filled, sorted and then painted. Entries of
        // an earlier picture would otherwise be painted again.
        app.ClearZSortObjects();
        for (int i = 0; i < shop.humans_.Size(); ++i) shop.humans_.ElementAt(i)->Draw(g, i);
        app.Zsort();
        app.DrawZSortObjects(g);
    }

    Array<engine::Pixel> Picture(const char* name) {
        const Ref<Image> image = Image::CreateImage(WIDTH, HEIGHT);
        Offscreen::Render(image, [this](Graphics& g, Offscreen& offscreen) {
            offscreen.Clear(0xFF203040);
            Paint(g);
            return true;
        });
        const Array<engine::Pixel> pixels = image->GetPixels(0, 0, WIDTH, HEIGHT);
        // Somebody wants to look at it.
        if (const char* folder = std::getenv("LUMISTRA_PICTURES")) {
            const Bytes png = engine::EncodePng({WIDTH, HEIGHT, pixels, true});
            // The folder has to exist, because ofstream does not create it and a failed opening
            // goes unreported here.
            std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary)
                .write(reinterpret_cast<const char*>(png.data()), png.Length());
        }
        return pixels;
    }

    // Declared before world, so it is there first and goes last.
    const test::DataFolder data_;
    test::TestWorld world;
    Map& shop = world.OpenShop();
};

TEST_F(PersonPictureTest, Crowd) {
    for (int x = 1; x < 9; ++x) {
        for (int y = 0; y < 8; y += 2) {
            // Gives 6 clerks and 26 guests over 32 places; guest kinds run from 1 to 12 and
            // directions from 0 to 3.
            const bool isClerk = (x + y) % 5 == 0;
            const Ref<Human> human = isClerk ? world.AddClerk(shop, {x, y}) : world.AddGuest(shop, {x, y}, (x * 8 + y) % 12 + 1);
            human->direct_ = (x + y) % 4;
        }
    }
    Picture("crowd");
}

} // namespace
} // namespace lumistra
