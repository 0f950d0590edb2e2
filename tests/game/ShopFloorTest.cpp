// What the player does on the shop floor: zoom, change of view, building.

#include "EventIds.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "game/notice/ViewChange.h"
#include "game/staff/StaffWindows.h"
#include "tests/game/GameRun.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace lumistra::test {
namespace {

// Plays on a running game with real input: keys, wheel, touches and drags go through the host, and
// the results are read from the camera, the forms and the world. Helpers first put the camera over
// a place and let a few frames pass, because the program works out the tile under the cursor while
// it runs. Taps are given in coordinates of the view, so they depend on camera and zoom. Several
// tests change tables, tiles or the state of a form, and such changes have to be made before the
// input that relies on them.
class ShopFloorTest : public GameRun {
protected:
    // The game begins here, so the tests find a shop and its staff without further steps. Pictures
    // are left out unless a derived class asks for them.
    explicit ShopFloorTest(Pictures pictures = Pictures::NONE) : GameRun({}, pictures) { BeginGame(); }

    Map& Shop() { return *game.world.GetNowMap(); }
    std::int64_t Money() { return game.save.Long(GameSave::SAVEL_MONEY); }

    // The wheel pinches by 20 a notch.
    int ZoomAfter(int zoom, float notches) {
        // Sets the scale directly, so a case does not depend on the one before.
        Screens::GetInstance().frmGame_->SetScale(zoom);
        host.Wheel(notches);
        host.Frames(4);
        return Screens::GetInstance().frmGame_->GetScale();
    }

    // Takes an object in hand, as the build window does.
    void Build(int mode, int type = ShelfData::TENANTID_MOVE) {
        // The type is set first, as the next steps work with the shelf data selected by it.
        ShelfData::buildGameDataIndex = type;
        ShelfData::buildMapchipDirect = 0;
        ShelfData::ChangeTBMode(mode, Placing::GetSelectShelfData());
        Screens::GetInstance().frmGame_->ChangeState(GameForm::STATE_BUILD);
        Placing::Update_buildable();
    }
    void PointAt(HalfTile place) {
        const ScreenPoint point = Map::PointOf(place);
        Camera::camera_cursor_pos = Camera::camera_pos =
            Vector3D(static_cast<float>(point.x + 20), static_cast<float>(point.y - 20), 0);
        host.Frames(2);
        // A failed assertion leaves only this helper, not the test that called it; the message
        // then shows where the cursor ended up.
        ASSERT_TRUE(Camera::camera_address2 == place)
            << place.x << "," << place.y << " is " << Camera::camera_address2.x << "," << Camera::camera_address2.y;
    }
    // Where the object in hand fits.
    HalfTile FindPlace() {
        // Goes row by row from y = 0 and returns the first place that fits. The -1 of a failed
        // search is no place on the map, so callers should check x before using it.
        for (int y = 0; y < Shop().MAPCHIP_HNUM2; ++y)
            for (int x = 0; x < Shop().MAPCHIP_WNUM2; ++x)
                if (Placing::ChBuild(Shop(), {x, y}, ShelfData::TBMODE_B_TENANT, false)) return {x, y};
        return {-1, -1};
    }
    void GoToTown() {
        // The first argument is false for the town, which is easy to read the wrong way round.
        UserData::GetInstance().camera.ChangeMap(false, Camera::MAPINDEX_TOWN);
        WaitFor("TownForm");
        Press(keys::Return); // the choice of a map
    }
    // The digits in the upper right corner, a moment after that time.
    std::vector<engine::Pixel> ClockAt(int hour, int minute) {
        constexpr int DAY = 24 * 60, WEEKS = 4, LEFT = 100, RIGHT = 78, TOP = 6, BOTTOM = 16;
        // A day is spread over the four weeks of a month, six hours to each. So 10:07, minute 607,
        // falls in week 1 counted from 0. The units per minute are divided as whole numbers first,
        // so the length of a week should be a multiple of 360.
        const int time = (hour * 60 + minute) * (WEEKS * GameConstants::WEEK_SECOND / DAY);
        game.save.Int(GameSave::SAVEI_WEEK) = time / GameConstants::WEEK_SECOND;
        game.save.Int(GameSave::SAVEI_TIME) = time % GameConstants::WEEK_SECOND;
        host.Frames();
        GameView& view = *GameView::GetInstance();
        // The ratio is a percentage: at 200, a position of 6 units becomes pixel 12.
        const auto pixels = [&view](int units) {
            return static_cast<int>(view.GetScaleRatio() * static_cast<float>(units) / 100);
        };
        std::vector<engine::Pixel> digits;
        // Right edge minus 100 up to right edge minus 78, so the strip keeps its place at the
        // right whatever the width of the view.
        for (int y = pixels(TOP); y < pixels(BOTTOM); ++y)
            for (int x = pixels(view.GetGameWidth() - LEFT); x < pixels(view.GetGameWidth() - RIGHT); ++x)
                digits.push_back(host.PixelAt(x, y));
        return digits;
    }
    // Signs over plots and parks take the taps that meet them.
    Tile FarFromSigns() {
        const auto distance = [this](const Tile& tile) {
            // Also the result when no sign is near at all; then the first tile of the search is
            // taken.
            int nearest = 100;
            for (const MapchipTown& other : game.world.mapchipTown_)
                if (other.touchDrawPos_getChance_.x >= 0)
                    nearest =
                        std::min(nearest, std::max(std::abs(other.address_.x - tile.x), std::abs(other.address_.y - tile.y)));
            return nearest;
        };
        constexpr int FIRST = 6, LAST = 16; // where the camera can stand above a tile at every zoom
        Tile best{FIRST, FIRST};
        for (int y = FIRST; y < LAST; ++y)
            for (int x = FIRST; x < LAST; ++x)
                if (distance({x, y}) > distance(best)) best = {x, y};
        return best;
    }
    void LookAtTile(const Tile& tile) {
        // The point is the middle of the tile, the same that TapTile aims at, so a tap on this
        // tile lands in the middle of the view.
        const ScreenPoint corner = MapTown::MAPCHIP_SPOS(tile);
        Camera::camera_cursor_pos = Camera::camera_pos =
            Vector3D(static_cast<float>(corner.x + 20), static_cast<float>(corner.y - 10), 0);
        host.Frames(2);
    }
    // Nothing in front hides it any more.
    static void Uncover(const Tile& tile) {
        constexpr int REACH = 3; // of high buildings
        for (int x = 0; x < REACH; ++x)
            for (int y = 0; y < REACH; ++y)
                if (MapchipTown* const chip = MapTown::GetMapchip(tile + Tile{x, -y}); chip && x + y > 0)
                    chip->SetMapchipDataId(TestWorld::RowOf("mapchip_town", "plain"));
    }
    // In its middle, where the player sees it.
    void TapTile(const Tile& tile) {
        GameView& view = *GameView::GetInstance();
        const int zoom = Screens::GetInstance().frmTown_->GetScale();
        const ScreenPoint camera = Camera::ToScreenPoint(Camera::camera_pos), corner = MapTown::MAPCHIP_SPOS(tile);
        // Distances from the camera grow with the zoom: 40 to the right at 200 percent is 80 in
        // the view. In y the sign turns, because the world counts upwards and the view downwards.
        TapView(view.GetGameWidth() / 2 + (corner.x + 20 - camera.x) * zoom / 100,
                view.GetGameHeight() / 2 - (corner.y - 10 - camera.y) * zoom / 100);
    }
    // Until nothing asks or explains any more.
    void Press(int key) {
        host.Press(key);
        CloseTalks();
    }

    AppData& game = AppData::GetInstance();
};

TEST_F(ShopFloorTest, ZoomRestsAtHundred) {
    EXPECT_EQ(ZoomAfter(100, 1), 100);
    // Two notches give 120 and not 140, since the first one is held at 100. Away from 100 each
    // notch counts in full, as from 150 to 170.
    EXPECT_EQ(ZoomAfter(100, 2), 120);
    EXPECT_EQ(ZoomAfter(100, -2), 80);
    EXPECT_EQ(ZoomAfter(150, 1), 170);
    // Three notches would lead to 250, but 200 is the upper limit. Below, 70 less 60 would be 10
    // and stops at 60.
    EXPECT_EQ(ZoomAfter(190, 3), 200);
    EXPECT_EQ(ZoomAfter(70, -3), 60);
    Screens::GetInstance().frmGame_->SetScale(100);
    for (int i = 0; i < 2; ++i) host.Press('3');
    EXPECT_EQ(Screens::GetInstance().frmGame_->GetScale(), 120);
    for (int i = 0; i < 4; ++i) host.Press('1');
    EXPECT_EQ(Screens::GetInstance().frmGame_->GetScale(), 80);
}

// The view stays where the player moves it, instead of going back to that person.
TEST_F(ShopFloorTest, WhoIsFollowedLetsTheViewGo) {
    UserData& player = UserData::GetInstance();
    // The names appear in the messages, as the same checks run for each way.
    const std::pair<const char*, std::function<void()>> WAYS[] = {
        {"key",
         [this] {
             host.Hold(keys::Left);
             host.Frames(2);
             host.Release(keys::Left);
         }},
        {"drag",
         [this] {
             const float middle = 240, down = 400; // on the person
             host.Drag(middle / 2, down / 2, middle / 2 + 40, down / 2);
         }},
        {"item", [this] { Screens::GetInstance().frmGame_->ChangeState(GameForm::STATE_ITEMUSE); }},
        {"script", [] { Screens::Push(MakeChangeToTown()); }}};
    for (const auto& [name, let] : WAYS) {
        // Following starts anew in each round and is checked before the view is moved; otherwise a
        // later round could pass because of an earlier one.
        player.camera.camera_subPlayer_ = *Shop().humans_.begin();
        player.camera.ChangeState_camera(Camera::CAMERASTATE_CHASE);
        host.Frames(2);
        EXPECT_EQ(player.camera.camera_state_, Camera::CAMERASTATE_CHASE) << name;
        let();
        host.Frames(3);
        EXPECT_EQ(player.camera.camera_state_, Camera::CAMERASTATE_NORMAL) << name;
        // The script has led to the town, so there is no floor state to reset. Its entry comes
        // last, as the other ways need the shop floor.
        if (player.camera.isTownField_) continue;
        Screens::GetInstance().frmGame_->ChangeState(GameForm::STATE_MAIN);
    }
}

TEST_F(ShopFloorTest, StaffAreFollowedFromTown) {
    GoToTown();
    Screens::Push(MakeStaffMenu(UserData::GetInstance().staff.clerkDataList_.ElementAt(0)));
    host.Frames(3);
    host.Press(keys::LeftShift);
    WaitFor("GameForm");
    // Long enough to show that following lasts and is not ended by the arrival on the floor.
    host.Frames(60);
    EXPECT_EQ(Screens::GetInstance().frmGame_->GetState(), GameForm::STATE_MAIN);
    EXPECT_EQ(UserData::GetInstance().camera.camera_state_, Camera::CAMERASTATE_CHASE);
}

// Whether the player or a script changes the view.
TEST_F(ShopFloorTest, EachViewKeepsItsPlace) {
    const auto choose = [](bool isToTown) {
        UserData::GetInstance().camera.ChangeMap(!isToTown, isToTown ? Camera::MAPINDEX_TOWN : 0);
    };
    const auto script = [](bool isToTown) { Screens::Push(isToTown ? MakeChangeToTown() : MakeChangeToFloor()); };
    // A player who chooses is still in the choice of a map on arrival, while a script leads
    // straight to the main state.
    const std::pair<std::function<void(bool isToTown)>, int> WAYS[] = {{choose, GameForm::STATE_CHANGE_MAP},
                                                                       {script, GameForm::STATE_MAIN}};
    for (const auto& [go, stateAfter] : WAYS) {
        PointAt({6, 6});
        const ScreenPoint camera = Camera::ToScreenPoint(Camera::camera_pos);
        go(true);
        WaitFor("TownForm");
        // Without this difference, the equal positions after the return would not show that
        // anything was kept.
        EXPECT_FALSE(Camera::ToScreenPoint(Camera::camera_pos) == camera);
        go(false);
        WaitFor("GameForm");
        EXPECT_TRUE(Camera::ToScreenPoint(Camera::camera_pos) == camera);
        EXPECT_EQ(Screens::GetInstance().frmGame_->GetState(), stateAfter);
        // Ends the choice of a map, so the next way starts from the same state.
        Screens::GetInstance().frmGame_->ChangeState(GameForm::STATE_MAIN);
    }
}

TEST_F(ShopFloorTest, TownTilesAreTappedWhereTheyAreSeen) {
    GoToTown();
    // The lower limit, the normal size and the upper limit.
    for (const int zoom : {60, 100, 200}) {
        Screens::GetInstance().frmTown_->SetScale(zoom);
        host.Frames(2);
        // Looked for again at each zoom, as the tiles changed in an earlier round are still
        // changed.
        const Tile middle = FarFromSigns();
        LookAtTile(middle);
        for (const Tile& step : {Tile{1, 0}, Tile{0, 1}, Tile{-1, 1}, Tile{0, -2}}) { // none below the cursor or its check mark
            // Something high in front would take the tap, and then the wrong tile would be
            // measured.
            Uncover(middle + step);
            TapTile(middle + step);
            EXPECT_EQ(Camera::camera_address, middle + step) << zoom;
        }
    }
}

// Where a building is placed, the ground counts.
TEST_F(ShopFloorTest, ATapOnAHighBuildingMeansTheBuilding) {
    GoToTown();
    const Tile place = FarFromSigns(), behind = place + Tile{-1, 1};
    // The same tap on the tile behind is judged three ways: a high house in front takes it, but
    // not while building, and a plain tile in front does not take it at all.
    const struct {
        const char* building;
        int state;
        Tile touched;
    } CASES[] = {{"house_4", TownForm::STATE_MAIN, place},
                 {"house_4", TownForm::STATE_BUILD, behind},
                 {"plain", TownForm::STATE_MAIN, behind}};
    for (const auto& [building, state, touched] : CASES) {
        // This makes the tile in front plain, too, as it lies one step within reach. The building
        // therefore has to be set afterwards.
        Uncover(behind);
        MapTown::GetMapchip(place)->SetMapchipDataId(TestWorld::RowOf("mapchip_town", building));
        Screens::GetInstance().frmTown_->ChangeState(state);
        // The camera stands away from both tiles, so the cursor does not already rest on the one
        // expected.
        LookAtTile(place + Tile{2, 2});
        TapTile(behind);
        EXPECT_EQ(Camera::camera_address, touched) << building << " " << state;
    }
}

// A first tap moves the cursor, a second one opens what stands there.
TEST_F(ShopFloorTest, ATapInTownOpensWhatStandsThere) {
    GoToTown();
    using Tenant = TownTenantDataCategory;
    const auto isStore = [](int type) { return [type](MapchipTown& chip) { return chip.store_ && chip.store_->type_ == type; }; };
    const auto isOf = [](int category) {
        return [category](MapchipTown& chip) { return chip.GetTenant() && chip.GetTenant()->GetCategory().id_ == category; };
    };
    // Leaves out stores, tiles where a shop may open, and the three categories that behave
    // differently, so that only buildings with a plain information window remain.
    const auto stays = [](MapchipTown& chip) {
        constexpr int OTHERS[] = {Tenant::ID_PARK, Tenant::ID_ELSE, Tenant::ID_ROAD};
        return chip.GetTenant() && !chip.store_ && !Plots::IsNewOpenStoreMapchip(&chip) &&
               std::ranges::count(OTHERS, chip.GetTenant()->GetCategory().id_) == 0;
    };
    const Tile quiet = FarFromSigns();
    // Puts a house where no sign takes the tap; the fourth kind below looks for exactly this tile.
    MapTown::GetMapchip(quiet)->SetMapchipDataId(TestWorld::RowOf("mapchip_town", "house_4"));
    const auto isHouse = [quiet](MapchipTown& chip) { return chip.address_ == quiet; };
    const auto window = [](int type) { return "SubForm:" + std::to_string(type); };
    const struct {
        const char* place;
        std::function<bool(MapchipTown&)> isIt;
        std::string form;
        int state;
    } KINDS[] = {
        {"own shop", isStore(Store::TYPE_STORE_MY), window(SubForm::TYPE_STORE_MENU), TownForm::STATE_MAIN},
        {"free plot", isStore(Store::TYPE_VACANT), "TownForm", TownForm::STATE_VACANT_SELECT},
        {"park", isOf(Tenant::ID_PARK), "TownForm", TownForm::STATE_COMPANYTRIP_SELECT},
        {"house that makes room", isHouse, "TownForm", TownForm::STATE_VACANT_SELECT},
        {"building that stays", stays, window(SubForm::TYPE_TOWNTENANT_INFO), TownForm::STATE_MAIN},
        {"road", isOf(Tenant::ID_ROAD), "TownForm", TownForm::STATE_MAIN},
    };
    for (const auto& kind : KINDS) {
        // The first tile that fits is taken. The assertion guards the use of the iterator, and the
        // name tells which kind the town lacks.
        const auto chip = std::find_if(game.world.mapchipTown_.begin(), game.world.mapchipTown_.end(), kind.isIt);
        ASSERT_NE(chip, game.world.mapchipTown_.end()) << kind.place;
        const ScreenPoint corner = MapTown::MAPCHIP_SPOS(chip->address_);
        // Only the camera is moved here, not the cursor. The first tap has to bring the cursor,
        // and the second one opens.
        Camera::camera_pos = Vector3D(static_cast<float>(corner.x + 20), static_cast<float>(corner.y - 10), 0);
        host.Frames(2);
        Uncover(chip->address_);
        for (int tap = 0; tap < 2; ++tap) TapTile(chip->address_);
        host.Frames(30);
        EXPECT_EQ(TopForm(), kind.form) << kind.place;
        EXPECT_EQ(Screens::GetInstance().frmTown_->GetState(), kind.state) << kind.place;
        while (TopForm() != "TownForm") Press(keys::RightShift); // back
        // Some kinds leave the town in a state of selection without a window, which would change
        // what the next taps mean.
        Screens::GetInstance().frmTown_->ChangeState(TownForm::STATE_MAIN);
    }
}

TEST_F(ShopFloorTest, SoftKeysOpenMenuAndMapChoice) {
    host.Press(keys::RightShift);
    EXPECT_EQ(TopForm(), "SubForm:2");
    host.Press(keys::Escape);
    // Lets the closed menu go before the next key, which is meant for the shop floor.
    host.Frames(3);
    host.Press(keys::LeftShift);
    EXPECT_EQ(Screens::GetInstance().frmGame_->GetState(), GameForm::STATE_CHANGE_MAP);
    host.Press(keys::Left);
    WaitFor("TownForm");
    host.Press(keys::Return);
    host.Press(keys::RightShift);
    // The same key opens another menu in town: 3 here, 2 on the shop floor.
    EXPECT_EQ(TopForm(), "SubForm:3");
}

// The press may hurry the counter, and still means what the hand stands on.
TEST_F(ShopFloorTest, RisingFameTakesNoPress) {
    const Ref<Shelf>& shelf = Shop().shelfList_.ElementAt(0);
    // The hand has to stand on a shelf, since the press is expected to open something for it.
    PointAt(shelf->address2_);
    UserData& player = UserData::GetInstance();
    player.reputation.Regist_historyAchieveStoreReputation(5, 0);
    host.Frames(3);
    // The counter must be on the screen when the key comes; otherwise an ordinary press would be
    // tested.
    ASSERT_EQ(player.reputation.rise_.isShown, 1);
    host.Press(keys::Return);
    EXPECT_NE(TopForm(), "GameForm");
}

TEST_F(ShopFloorTest, BelowTheBannerOfAGoalTheMapIsDragged) {
    UserData::GetInstance().reputation.Regist_historyAchieve(game.tables.trophyData_[0], false);
    // Time for the banner to appear before the finger goes down below it.
    host.Frames(10);
    const float before = Camera::camera_pos.x_;
    // Moves 50 to the left at the same height, so only x of the camera is compared.
    host.Drag(230, 300, 180, 300);
    EXPECT_NE(Camera::camera_pos.x_, before);
}

TEST_F(ShopFloorTest, WindowsStopTheClock) {
    Screens::GetInstance().frmGame_->Push("待って");
    host.Frames(3);
    const int time = game.save.Int(GameSave::SAVEI_TIME);
    // Twenty frames in which a running clock would have had the chance to move on.
    host.Frames(20);
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_TIME), time);
}

class PaintedFloorTest : public ShopFloorTest {
protected:
    // The digits are compared as pixels, so here the pictures have to be painted.
    PaintedFloorTest() : ShopFloorTest(Pictures::PAINTED) {}
};

TEST_F(PaintedFloorTest, ClockShowsEveryFifthMinute) {
    EXPECT_EQ(ClockAt(10, 7), ClockAt(10, 5));
    // Shows as well that the compared strip really contains the digits; an empty one would be
    // equal at each time.
    EXPECT_NE(ClockAt(10, 10), ClockAt(10, 5));
}

// No wall is looked for beyond it.
TEST_F(ShopFloorTest, APosterIsHeldOverEveryEdgeOfTheMap) {
    const int poster = TestWorld::RowOf("shelfData", "poster"), right = Shop().MAPCHIP_WNUM2 - 1, top = Shop().MAPCHIP_HNUM2 - 1;
    for (const int side : {ShelfData::SETPLACE_INSTORE, ShelfData::SETPLACE_OUTSTORE}) {
        // Changes the table itself, so one poster covers both the inner and the outer kind of
        // place.
        game.tables.shelfData_[poster].setPlace_ = side;
        Build(ShelfData::TBMODE_B_TENANT, poster);
        CloseTalks();
        for (int x = 0; x <= right; ++x)
            for (const int y : {0, top}) PointAt({x, y});
        for (int y = 0; y <= top; ++y)
            for (const int x : {0, right}) PointAt({x, y});
    }
}

// It only takes the object in hand there, from outside of the shop, too.
TEST_F(ShopFloorTest, ATapElsewhereBuildsNothing) {
    constexpr int WAY = 60; // of the camera, in steps
    Build(ShelfData::TBMODE_B_TENANT, TestWorld::RowOf("shelfData", "bench"));
    CloseTalks();
    GameView& view = *GameView::GetInstance();
    const int objects = Shop().shelfList_.Size();
    const Shelf& taken = **Shop().shelfList_.begin();
    // One start is on an existing object, the other in the first column beyond the right edge, as
    // the columns end at the width less one.
    for (const HalfTile& from : {HalfTile{taken.address2_.x, taken.address2_.y}, HalfTile{Shop().MAPCHIP_WNUM2, 8}}) {
        PointAt(from);
        TapView(view.GetGameWidth() / 2 + 50, view.GetGameHeight() / 2);
        // The camera glides to the tapped place, so its new address is read only after the way is
        // over.
        host.Frames(WAY);
        EXPECT_FALSE(Camera::camera_address2 == from);
        EXPECT_EQ(Shop().shelfList_.Size(), objects);
    }
}

// The picture of a rack hides the places behind it, but shows them, too, as it blinks.
TEST_F(ShopFloorTest, ATapBehindTheRackInHandTakesItThere) {
    constexpr int WAY = 60, MIDDLE_BEHIND = 30; // of the camera, in steps; over the middle of the view
    // A rack is built together with the goods it holds, so these are chosen before it is taken in
    // hand.
    ShelfData::buildGoodsData = &game.tables.goodsData_[TestWorld::RowOf("goods", "notebook")];
    Build(ShelfData::TBMODE_B_TENANT, TestWorld::RowOf("shelfData", "rack"));
    CloseTalks();
    constexpr HalfTile place = {6, 6};
    PointAt(place);
    // The rack must fit here; otherwise an unchanged number of objects would not show that the tap
    // left it unbuilt.
    ASSERT_TRUE(Placing::ChBuild_shlef(Shop(), false));
    const int objects = Shop().shelfList_.Size();
    GameView& view = *GameView::GetInstance();
    TapView(view.GetGameWidth() / 2, view.GetGameHeight() / 2 - MIDDLE_BEHIND);
    host.Frames(WAY);
    EXPECT_EQ(Shop().shelfList_.Size(), objects);
    // One step behind: from (6, 6) the hand goes to (5, 7).
    EXPECT_TRUE(Camera::camera_address2 == (HalfTile{place.x - 1, place.y + 1}));
}

// One finger rests on the object in hand while another one zooms.
TEST_F(ShopFloorTest, APinchBuildsNothing) {
    Build(ShelfData::TBMODE_B_TENANT, TestWorld::RowOf("shelfData", "bench"));
    CloseTalks();
    // A place that fits, so a touch wrongly taken for a tap would really build and be noticed.
    PointAt(FindPlace());
    const int objects = Shop().shelfList_.Size();
    const GameView& view = *GameView::GetInstance();
    const auto x = static_cast<float>(view.GetX() + view.GetWidth() / 2),
               y = static_cast<float>(view.GetY() + view.GetHeight() / 2);
    host.Touch(0, x, y);
    host.Frames(2);
    // The resting finger moves a little, as a real one does.
    host.Touch(0, x + 1, y);
    // The second finger goes from 40 to 76 in ten steps of 4, away from the first one, which
    // enlarges the picture.
    for (float way = 40; way < 80; way += 4) {
        host.Touch(1, x + way, y + way);
        host.Frames();
    }
    // The fingers leave one after the other with frames between them, so for a moment one finger
    // is alone, as in a tap.
    for (const int finger : {0, 1}) {
        host.Lift(finger);
        host.Frames(3);
    }
    // Proves that the pinch was understood; without it the unchanged number below would mean
    // little.
    EXPECT_GT(Screens::GetInstance().frmGame_->GetScale(), 100);
    EXPECT_EQ(Shop().shelfList_.Size(), objects);
}

TEST_F(ShopFloorTest, AnItemWorksOnTheRackWhosePictureIsTapped) {
    constexpr int UP_THE_PICTURE = 28; // over the places behind the rack
    Ref<Shelf> rack;
    // The last shelf with the flag is kept; which one it is does not matter to the test.
    for (const Ref<Shelf>& shelf : Shop().shelfList_)
        if (shelf->GetShelfData().Check(ShelfData::FLAG_STOCKSHELF)) rack = shelf;
    ASSERT_TRUE(rack);
    // The form keeps the row of the item in this value, and one piece must be in stock, both
    // before the state for using items begins.
    Screens::GetInstance().frmGame_->value1_ = TestWorld::RowOf("item", "sale_tag");
    game.tables.itemData_[Screens::GetInstance().frmGame_->value1_].haveNum_ = 1;
    Screens::GetInstance().frmGame_->ChangeState(GameForm::STATE_ITEMUSE);
    PointAt({rack->address2_.x, rack->address2_.y});
    GameView& view = *GameView::GetInstance();
    TapView(view.GetGameWidth() / 2, view.GetGameHeight() / 2 - UP_THE_PICTURE);
    // The flag is on the rack itself, although the tap landed above the place where it stands.
    EXPECT_TRUE(rack->flag_ & Shelf::FLG_SALE);
}

TEST_F(ShopFloorTest, ObjectIsBuiltMovedAndRemoved) {
    const int type = TestWorld::RowOf("shelfData", "bench");
    Build(ShelfData::TBMODE_B_TENANT, type);
    CloseTalks();
    const HalfTile place = FindPlace();
    ASSERT_GE(place.x, 0);
    PointAt(place);
    const std::int64_t money = Money();
    const int objects = Shop().shelfList_.Size();
    // A reference, so the tap uses the position of the mark as it is at that moment.
    const CameraPoint& mark = GameView::GetInstance()->buildSelectMark_;
    TapView(mark.x, mark.y);
    ASSERT_EQ(Shop().shelfList_.Size(), objects + 1);
    // The price is taken once; the second press, on the taken place, must change neither the
    // number nor the money.
    EXPECT_EQ(Money(), money - game.tables.shelfData_[type].buildCost_);
    Press(keys::Return); // the place is taken
    EXPECT_EQ(Shop().shelfList_.Size(), objects + 1);

    const HalfTile other = FindPlace();
    // The old value is kept and put back below, as the move and the removal should work with the
    // usual size.
    const int size = std::exchange(game.tables.shelfData_[type].buildCostPt_, 1000); // more than the shop takes
    PointAt(other);
    Press(keys::Return);
    EXPECT_EQ(Shop().shelfList_.Size(), objects + 1);
    EXPECT_EQ(Money(), money - game.tables.shelfData_[type].buildCost_);
    game.tables.shelfData_[type].buildCostPt_ = size;

    // The type stays at its default for moving. The first Return takes the bench up at the old
    // place, and the second one sets it down at the other.
    Build(ShelfData::TBMODE_M_TENANT1);
    CloseTalks();
    PointAt(place);
    Press(keys::Return);
    PointAt(other);
    Press(keys::Return);
    EXPECT_TRUE(Shop().ShelvesAt(place).empty());
    EXPECT_EQ(Shop().ShelvesAt(other).size(), 1u);
    // Moving costs its own fixed price on top of the one for building, which is not charged again.
    EXPECT_EQ(Money(), money - game.tables.shelfData_[type].buildCost_ - ShelfData::COST_MOVE);

    // The camera still stands where the bench was moved to, so no new aim is needed before it is
    // removed.
    Build(ShelfData::TBMODE_D_TENANT, ShelfData::TENANTID_DESTRUCT);
    Press(keys::Return);
    EXPECT_EQ(Shop().shelfList_.Size(), objects);
}

// The old one does not stand in the way of the new one.
TEST_F(ShopFloorTest, MovingByOneStepBlocksNoWay) {
    const int type = TestWorld::RowOf("shelfData", "rack");
    // Kept under a name, as a search in a temporary list would give no usable iterator.
    const auto racks = Shop().shelfList_.Elements();
    const Ref<Shelf> rack = *std::ranges::find(racks, type, [](const Ref<Shelf>& shelf) { return shelf->shelfDataId_; });
    Build(ShelfData::TBMODE_M_TENANT1);
    CloseTalks();
    // A copy, because the address of the rack changes with the move and the old place is checked
    // afterwards.
    const HalfTile place = rack->address2_;
    PointAt(place);
    Press(keys::Return);
    PointAt(rack->difficultPassesList_.front()->address2_); // right in front of it
    Press(keys::Return);
    EXPECT_TRUE(Shop().ShelvesAt(place).empty());
    // The event for a blocked way must not have been set off, though old and new place lie next to
    // each other.
    EXPECT_FALSE(game.events.CheckAlreadyEvent(EventIds::EVENT_INIT_NOT_ROUTE));
}

} // namespace
} // namespace lumistra::test
