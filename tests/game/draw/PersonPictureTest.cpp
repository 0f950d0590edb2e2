// People on the floor of a shop as they are painted: everyone shows, the nearer ones in front, and painting changes nobody.

#include "app/ResourceManager.h"
#include "engine/DebugLog.h"
#include "engine/PictureCodec.h"
#include "game/draw/DrawList.h"
#include "game/draw/Icons.h"
#include "game/draw/MapObjects.h"
#include "game/draw/Person.h"
#include "game/draw/PictureSets.h"
#include "game/draw/ShopFloor.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Offscreen.h"
#include "services/Config.h"
#include "tests/engine/DrawingTest.h"
#include "tests/support/AllocationCount.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"

#include <cstdlib>
#include <fstream>
#include <functional>
#include <set>
#include <string>

namespace lumistra {
namespace {

constexpr int WIDTH = 240, HEIGHT = 200, BACKGROUND = static_cast<int>(0xFF203040);

// Paints the people of a small shop into an image and hands out its pixels. Picture fills the
// background and calls Paint, so a test changes people between two pictures and compares them.
class PersonPictureTest : public engine::DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        Config::ADMOB_ENABLE = false;
        // Each entry names the member that holds a set and the record to load into it, so one loop
        // can fill them all.
        const std::pair<Ref<ResourceManager> PictureSets::*, int> sets[] = {
            {&PictureSets::resCom_, GameConstants::RSRES_COM},       {&PictureSets::resMapChip_, GameConstants::RSRES_MAPCHIP},
            {&PictureSets::resEffect_, GameConstants::RSRES_EFFECT}, {&PictureSets::resHuman_, GameConstants::RSRES_HUMAN},
            {&PictureSets::resClerk_, GameConstants::RSRES_CLERK},
        };
        for (const auto& [set, record] : sets) {
            PictureSets::GetInstance().*set = New<ResourceManager>();
            (PictureSets::GetInstance().*set)->Load(GameConstants::RS_RESOURCE, record);
        }
        Camera::floorView_.VIEW_W = WIDTH;
        Camera::floorView_.VIEW_H = HEIGHT;
        Camera::SetDrawCenter(0, 0, WIDTH, HEIGHT);
        // The camera wants screen coordinates, so the point of the floor is converted before it is
        // put in the middle of the view.
        const auto middle = Camera::ConvertGlobalToScreen({250, 0, 250});
        Camera::camera_pos = {static_cast<float>(middle.x), static_cast<float>(middle.y), 0};
    }
    void TearDown() override {
        // Every test of this class therefore also fails if the engine has counted a failure, even
        // when its pictures are right.
        EXPECT_EQ(engine::Failures::Count(), 0);
        // Goes before the base class takes down what it set up, just as SetUp started with the
        // base class.
        Offscreen::DisposeAll();
        DrawingTest::TearDown();
    }

    // The steps depend on their order: the list is emptied of the last picture, the floor goes
    // straight onto the picture beneath everybody, and the people are sorted before they are
    // painted.
    void Paint(Graphics& g) {
        DrawList::GetInstance().ClearZSortObjects();
        if (showsFloor) DrawShopFloor(g, shop);
        InsertPeopleAndItems(shop);
        DrawList::GetInstance().Zsort();
        DrawZSortObjects(g);
    }

    using Pixels = Array<engine::Pixel>; // the top row first
    // Pixels that nobody paints keep BACKGROUND. With a name the picture is also handed to Keep;
    // the result is the same either way.
    Pixels Picture(const char* name = nullptr) {
        const Ref<Image> image = Image::CreateImage(WIDTH, HEIGHT);
        Offscreen::Render(image, [this](Graphics& g, Offscreen& offscreen) {
            offscreen.Clear(BACKGROUND);
            Paint(g);
            return true;
        });
        const Pixels pixels = image->GetPixels(0, 0, WIDTH, HEIGHT);
        if (name) Keep(pixels, name);
        return pixels;
    }

    // The kind is the name of a row of guestData. Money and FLG_ANIME are set here so that the
    // tests start from guests in the same condition.
    Ref<Human> AddGuest(const char* kind, HalfTile place) {
        const Ref<Human> guest = world.AddGuest(shop, place, test::TestWorld::RowOf("guestData", kind));
        guest->wallet_.initial = 1000, guest->wallet_.value = 500;
        guest->flag_ |= Human::FLG_ANIME;
        return guest;
    }

    // People of all kinds in all facings and many poses, a shop full of them.
    void AddCrowd() {
        const char* KINDS[] = {"kenta", "sakura", "sato", "mori", "gen", "tome", "gonzo", "yuki", "misaki", "ryo"};
        constexpr int POSES[] = {Human::SEB_H_WALK, Human::SEB_H_GET, Human::SEB_H_CHEER, Human::SEB_H_SIT_EAT};
        for (int i = 0; i < 32; ++i) {
            // Eight people to a row and four rows, two half tiles apart: number 13 stands at {6,
            // 2}.
            const HalfTile place{1 + i % 8, i / 8 * 2};
            // Numbers 0, 4, 8 and so on are clerks, which makes 8 clerks and 24 guests.
            const Ref<Human> human = i % 4 == 0 ? world.AddClerk(shop, place) : AddGuest(KINDS[i % 10], place);
            human->direct_ = i % FACINGS;
            // Each row of eight shares a pose. Only number 0, who is a clerk, cleans instead.
            human->ChangeSeb(i == 0 ? int(Human::SEB_H_CLERK_CLEAN) : POSES[i / 8]);
            // A different count for each person, so that they are not all at the same point of
            // their animation.
            human->sebCnt_ = i;
        }
    }

    // Off by default, so that a pixel differing from the background belongs to what was put on the
    // floor.
    bool showsFloor = false;
    test::TestWorld world;
    // Must stay below world, since members are set up in the order of their declaration and this
    // one is made by it.
    Map& shop = world.OpenShop();

private:
    // Into the folder of LUMISTRA_PICTURES, for who wants to look at it.
    static void Keep(const Pixels& pixels, const std::string& name) {
        const char* folder = std::getenv("LUMISTRA_PICTURES");
        if (!folder) return;
        engine::Picture picture{WIDTH, HEIGHT, pixels, true};
        // The rows are turned over on the way: row 0, the top one, goes to row 199 of the picture
        // to be encoded.
        for (int y = 0; y < HEIGHT; ++y) std::copy_n(&pixels[y * WIDTH], WIDTH, &picture.pixels[(HEIGHT - 1 - y) * WIDTH]);
        const Bytes png = engine::EncodePng(picture);
        std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << AsText(png);
    }
};

TEST_F(PersonPictureTest, NearerPeopleCoverThoseBehindThem) {
    const Ref<Human> near = AddGuest("sakura", {5, 4}), far = AddGuest("gen", {4, 5});
    for (const Ref<Human>& guest : {near, far}) guest->ChangeSeb(Human::SEB_H_SIT); // who sits throws no shadow on others
    // Hides one guest without removing anybody, so that both stay where they are for all three
    // pictures.
    const auto only = [](Human& shown, Human& hidden) {
        shown.flag_ &= ~Human::FLG_NOTDISP;
        hidden.flag_ |= Human::FLG_NOTDISP;
    };
    only(*near, *far);
    const Pixels nearPicture = Picture();
    only(*far, *near);
    const Pixels farPicture = Picture();
    // Sets the whole of both flags, which also takes away the FLG_NOTDISP that one of them still
    // has.
    near->flag_ = far->flag_ = Human::FLG_ANIME;
    const Pixels both = Picture("two");

    // Taken from the top left corner, so nobody may be standing there.
    const engine::Pixel background = both[0];
    int nearPixels = 0, farPixels = 0, overlaps = 0, wrong = 0;
    for (int i = 0; i < WIDTH * HEIGHT; ++i) {
        const bool isNear = !(nearPicture[i] == background), isFar = !(farPicture[i] == background);
        nearPixels += isNear, farPixels += isFar, overlaps += isNear && isFar;
        // Where the near guest shows, the picture of both must look like the near one alone.
        // Everywhere else it must look like the far one alone, which is plain background where
        // neither is.
        wrong += !(both[i] == (isNear ? nearPicture[i] : farPicture[i]));
    }
    EXPECT_GT(nearPixels, 200);
    EXPECT_GT(farPixels, 200);
    // Without enough common pixels, the count of wrong ones would say nothing about who is in
    // front.
    EXPECT_GT(overlaps, 20);
    EXPECT_EQ(wrong, 0);
}

TEST_F(PersonPictureTest, WhatPeopleHoldSayAndFeelShows) {
    const Ref<Human> guest = AddGuest("sato", {5, 5}), clerk = world.AddClerk(shop, {3, 7});
    // The changes add up, as none is taken back: the goods go into the cart of the case before.
    // Their order therefore belongs to the test.
    const struct {
        const char* name;
        std::function<void()> change;
    } cases[] = {
        {"cart", [&] { guest->SetHaveObj(Human::HAVEOBJ_CART); }},
        {"goods in the cart", [&] { guest->SetHaveIconValue(Icons::ICON_GOODS_MAIN_BREAD, 0, false); }},
        {"bubble", [&] { guest->Regist_charaFukidashiIcon(Human::CF_ID_NOTICE, 0, false); }},
        {"points", [&] { guest->AddEffectVStop(MapEffects::EFID_MINISATISFYPOINT, 0, 0, 0, 25); }},
        {"interest", [&] { guest->interest_ = {Interest::BUYINTERESTMETERSTATE_MAIN, 10, 250, 0, 0, 0, 0}; }},
        {"excitement", [&] { guest->interest_.value = 500; }},
        {"money", [&] { guest->flag_ |= Human::FLG_DISP_WALLET; }},
        {"experience", [&] { guest->exp_.ChangeState(Experience::EXPSTATE_3_DISPADD); }},
        {"broom", [&] { clerk->ChangeSeb(Human::SEB_H_CLERK_CLEAN), clerk->Update_haveObj(); }},
        {"dish",
         [&] {
             clerk->cookBring_ = {Human::CLERKWORKCOOKBRINGSTATE_DISP, 0, 0, 3, 50};
         }},
        {"rest", [&] { clerk->flag_ |= Human::FLG_REST_CLERKROOM; }},
        {"tired", [&] { clerk->GetGuestData().nowPhysical_ = 0; }},
    };
    Pixels before = Picture();
    for (const auto& [name, change] : cases) {
        change();
        Pixels after = Picture(name);
        EXPECT_FALSE(after == before) << name;
        // The new picture is what the next change is measured against, so each case has to show by
        // itself.
        before = std::move(after);
    }
}

TEST_F(PersonPictureTest, FeetMoveOnlyWhileSomebodyGetsOn) {
    const Ref<Human> guest = AddGuest("sato", {2, 1});
    // Counts the different body frames during 20 steps. It asks FigureOf for them, so nothing
    // needs to be painted.
    const auto pictures = [&] {
        std::set<int> frames;
        for (int step = 0; step < 20; ++step) {
            guest->Control();
            guest->Update();
            frames.insert(FigureOf(*guest).body.frame);
        }
        return frames.size();
    };
    // The wait has to outlast the 20 steps, so that the guest stands still for all of them.
    guest->queue_.Wait(100);
    EXPECT_EQ(pictures(), 1u);
    // Drops what is left of the wait, so that the walk is not held up behind it.
    guest->queue_.Clear();
    guest->queue_.FlagOff(Human::FLG_ANIME); // as after a rest that was broken off
    // The walk is queued after FLG_ANIME is switched off, so the feet have to move although the
    // guest sets out without the flag.
    guest->queue_.GoGoalPos(400, 75);
    EXPECT_GT(pictures(), 1u);
}

TEST_F(PersonPictureTest, WhoeverLeavesTheStreetTakesTheBagAlong) {
    const HalfTile end = shop.appearAddressList_[0];
    const auto middle = Camera::ConvertGlobalToScreen(Camera::ConvertAddress2ToGlobal_center(end));
    // Brings the end of the street into the middle of the view; out of sight, the guest would
    // leave the picture unchanged anyway.
    Camera::camera_pos = Camera::OnScreen(middle.x, middle.y);
    const Pixels before = Picture();
    AddGuest("sato", end)->SetHaveObj(Human::HAVEOBJ_SHOPBAG01);
    // Equal to the empty picture means that neither the guest nor the bag is painted at this
    // place.
    EXPECT_TRUE(Picture("end of the street") == before);
}

TEST_F(PersonPictureTest, PaintingChangesNobodyAndAllocatesNothing) {
    AddCrowd();
    showsFloor = true;
    for (const Ref<Human>& human : shop.humans_) human->Regist_charaFukidashi(Human::CF_ID_GREETING);
    Picture("crowd");
    const Bytes saved = test::TestWorld::Saved(shop);
    // A copy of the generator. At the end both are asked for a number, and these agree if painting
    // has drawn none from the real one.
    JRandom generator = RuleMath::random;

    // Starts at a value that fails, in case the painter is never called.
    long long allocations = -1;
    const Ref<Offscreen> picture = Offscreen::CreateOffscreen(
        [&](Graphics& g, Offscreen&) {
            // Counting starts inside the callback, so that only what Paint allocates is counted
            // and not the work of Offscreen around it.
            const test::AllocationCount count;
            Paint(g);
            allocations = count.Get();
            return true;
        },
        nullptr,
        [] {
            return Offscreen::Layout{WIDTH, HEIGHT};
        },
        0, 1);
    // Each frame overwrites the count, so the third one is judged.
    for (int frame = 0; frame < 3; ++frame) picture->Render(); // the first ones make room for the others
    EXPECT_EQ(allocations, 0);
    EXPECT_EQ(test::TestWorld::Saved(shop), saved);
    EXPECT_EQ(RuleMath::random.NextInt(), generator.NextInt());
}

} // namespace
} // namespace lumistra
