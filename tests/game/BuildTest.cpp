// Building, unlocking, filling racks and remodelling, as the player does it with keys.

#include "EventIds.h"
#include "game/build/BuildWindow.h"
#include "game/build/BuildWindows.h"
#include "game/frame/Screens.h"
#include "game/goods/GoodsWindows.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "tests/game/WindowTest.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra::test {
namespace {

// The fixture runs each test in a view of 240 by 280 and gives short ways to the money, which lies
// in the save and not in the player's data.
class BuildTest : public WindowTest {
protected:
    BuildTest() : WindowTest({.width = 240, .height = 280}) {}

    AppData& game = AppData::GetInstance();
    std::int64_t Money() const { return game.save.Long(GameSave::SAVEL_MONEY); }
    // It can be const because it writes through the reference to the game and changes nothing in
    // the fixture itself.
    void SetMoney(std::int64_t money) const { game.save.Long(GameSave::SAVEL_MONEY) = money; }
};

// The camera is switched to the town first, so the request to build comes from outside the shop.
// The talk, SubForm:0, has to be closed before the building window, SubForm:14, comes up.
TEST_F(BuildTest, TheFirstBuildingIsExplainedAlsoFromTown) {
    UserData::GetInstance().camera.ChangeMap(false, Camera::MAPINDEX_TOWN);
    WaitFor("TownForm");
    Screens::GetInstance().frmTown_->ChangeState(TownForm::STATE_MAIN);
    game.events.ExecEventOnce(EventIds::EVENT_INIT_BUILDWINDOW);
    Screens::Push(SubForm::Make(SubForm::TYPE_BUILD));
    WaitFor("SubForm:0");
    CloseTalks();
    WaitFor("SubForm:14");
}

TEST_F(BuildTest, OnlyBackForgetsWhatIsNew) {
    // The comparison is assigned to every row, so it sets the mark on found objects and also
    // clears it on the others. IsExistNewAll then has something to find until the window is left.
    for (ShelfData& object : game.tables.shelfData_) object.new_ = object.state_ == ShelfData::STATE_FINDED;
    Open(SubForm::TYPE_BUILD);
    host.Press(keys::Return); // goes and places a till
    CloseTalks();
    WaitFor("GameForm");
    EXPECT_TRUE(ShelfData::IsExistNewAll(-1));
    // Escape during placing leads back to the window with the marks still set. The second Escape,
    // given to the window itself, is the one that clears them.
    host.Press(keys::Escape);
    WaitFor("SubForm:14");
    host.Frames(4);
    host.Press(keys::Escape);
    WaitFor("GameForm");
    EXPECT_FALSE(ShelfData::IsExistNewAll(-1));
}

TEST_F(BuildTest, LockedObjectsComeLastAndArePaidForOnce) {
    // With every row unfound at first, the tabs can hold no objects but the three that are offered
    // below.
    for (ShelfData& object : game.tables.shelfData_) object.state_ = ShelfData::STATE_UNFINDED;
    // Turns a table row into an object of the first tab. The order number is given apart from the
    // row, so that the expected sorting doesn't simply follow from the place in the table.
    const auto offer = [&](int row, int order, int state) -> ShelfData& {
        ShelfData& object = game.tables.shelfData_[row];
        object.category_ = 0;
        object.belongStoreFormData_ = {};
        object.dispOlderNo_ = order;
        object.state_ = state;
        return object;
    };
    ShelfData& locked = offer(0, 10, ShelfData::STATE_FINDED_KEY);
    const ShelfData& first = offer(1, 20, ShelfData::STATE_FINDED);
    const ShelfData& last = offer(2, 30, ShelfData::STATE_FINDED);
    const BuildWindow::Tabs tabs = BuildWindow::GetTabs(&game.tables.storeFormData_[0]);
    // By order number the locked object, 10, would lead, but it stands behind 20 and 30. The tools
    // for removing and moving take the second and third cell, and EMPTY fills the tab up to six.
    EXPECT_EQ(tabs[0], (std::vector{first.id_, ShelfData::TENANTID_DESTRUCT, ShelfData::TENANTID_MOVE, last.id_, locked.id_,
                                    BuildWindow::EMPTY}));
    // A tab without objects still has its six cells, so its size alone does not tell whether there
    // is anything in it.
    EXPECT_EQ(tabs[1], std::vector(6, BuildWindow::EMPTY));

    // The window opens on the object it is given: last.id_ has index 3 in the first tab, behind
    // one object and two tools.
    Open(MakeBuildWindow(last.id_));
    EXPECT_EQ(window->select_, 3);
    EXPECT_EQ(window->scrollValue_, 0);

    // Unlocking costs 700 and building 1001. With 1000 the player could unlock but not build
    // afterwards, and is refused. With 1001 both conditions hold, yet just the 700 are taken,
    // which leaves 301.
    locked.unlockCost_ = 700;
    locked.buildCost_ = 1001;
    SetMoney(1000);
    // Index 4 is the locked object, as the list of the first tab above shows.
    window->select_ = 4;
    host.Press(keys::Return);
    EXPECT_EQ(game.events.eventNum_[EventIds::EVENT_NONE_MONEY], 1) << "it could not be built";
    CloseTalks();
    SetMoney(1001);
    // This press merely brings up the question, SubForm:16. The next one agrees, pays and changes
    // the state to found.
    host.Press(keys::Return);
    WaitFor("SubForm:16");
    host.Press(keys::Return);
    WaitFor("SubForm:128");
    EXPECT_EQ(Money(), 301);
    EXPECT_EQ(locked.state_, ShelfData::STATE_FINDED);
}

TEST_F(BuildTest, AFullShopSellsWhatItCannotTakeAndPlacesNothing) {
    ShelfData& bench = game.tables.shelfData_[TestWorld::RowOf("shelfData", "bench")];
    bench.buildCostPt_ = 1000;
    // Money and the number of objects are noted before the window opens, so a change at any later
    // step would show, whether from choosing or from placing.
    const std::int64_t money = Money();
    const int objects = game.world.maps_[0]->shelfList_.Size();
    Open(MakeBuildWindow(bench.id_));
    host.Press(keys::Return);
    CloseTalks();
    WaitFor("GameForm");
    // The first Return chose the bench and led to the shop floor; this one tries to put it down
    // there.
    host.Press(keys::Return);
    CloseTalks(); // the secretary says so
    EXPECT_EQ(game.world.maps_[0]->shelfList_.Size(), objects);
    EXPECT_EQ(Money(), money);
}

TEST_F(BuildTest, ATapMarksACellAndTheNextOneChoosesIt) {
    // Column 0 lies 40 to the left of the middle and column 1 lies 40 to the right, since -40 + 80
    // = 40. Both are 30 above the middle. Talks are closed afterwards, so that TopForm names the
    // window beneath them.
    const auto tap = [this](int column) {
        GameView& view = *GameView::GetInstance();
        TapView(view.GetGameWidth() / 2 - 40 + 80 * column, view.GetGameHeight() / 2 - 30);
        host.Frames(2);
        CloseTalks();
    };
    Open(SubForm::TYPE_BUILD); // on the till; beside it is the tool that removes
    // The first tap moves the selection to cell 1 and leaves the window open. The second tap on
    // the same cell counts as choosing and leads to the shop floor.
    tap(1);
    EXPECT_EQ(TopForm(), "SubForm:14");
    EXPECT_EQ(window->select_, 1);
    tap(1);
    EXPECT_EQ(TopForm(), "GameForm");
    CloseAll();
    // A new window is needed here, because the last one was left by choosing the tool.
    Open(SubForm::TYPE_BUILD);
    tap(0); // selected from the start, but not marked
    EXPECT_EQ(TopForm(), "SubForm:14");
    tap(0);
    EXPECT_EQ(TopForm(), "GameForm");
}

TEST_F(BuildTest, SwipesMoveTheRowsOfTheWindowAndThePagesOfACard) {
    // The heights are offsets from the middle of the view in game units. Drag gets them multiplied
    // by the scale, which is the ratio in hundredths: a ratio of 200 doubles them.
    const auto swipe = [this](int fromY, int toY) { // from the middle
        GameView& view = *GameView::GetInstance();
        const float scale = view.GetScaleRatio() / 100, x = scale * static_cast<float>(view.GetGameWidth()) / 2 - 40;
        const auto at = [&](int y) { return scale * static_cast<float>(view.GetGameHeight() / 2 + y); };
        host.Drag(x, at(fromY), x, at(toY));
        host.Frames(2);
    };
    // Every object is found, so that the tab has enough rows to scroll.
    for (ShelfData& object : game.tables.shelfData_) object.state_ = ShelfData::STATE_FINDED;
    Open(SubForm::TYPE_BUILD);
    window->page_ = 1;
    host.Frames(2);
    // The finger moves up by 100 units, from 40 below the middle to 60 above it, and the list goes
    // two rows down. Page 1 must stay, although the finger is lifted over a tab.
    swipe(40, -60); // ends on another tab
    EXPECT_EQ(window->page_, 1);
    EXPECT_EQ(window->scrollValue_, 2);

    CloseAll();
    ShelfData& bench = game.tables.shelfData_[TestWorld::RowOf("shelfData", "bench")];
    // With a range the card has a second page to swipe to, the map that the message below speaks
    // of.
    bench.effRangeValue_ = 1;
    Open(MakeShelfCard(game.world.maps_[0], bench));
    // Swiping up by 60 turns to the second page and must not count as a tap that closes the card.
    // The same way back returns to page 0.
    swipe(40, -20);
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(window->scrollValue_, 1) << "the map of its range";
    swipe(-20, 40);
    EXPECT_EQ(window->scrollValue_, 0);
}

TEST_F(BuildTest, GoodsOnARackAreReplaced) {
    const Ref<Map> shop = game.world.maps_[0];
    const auto objects = shop->shelfList_.Elements();
    // The shop of the test world has to hold at least one rack with goods, since the result is
    // used without a check for the end.
    const Ref<Shelf> shelf =
        *std::ranges::find_if(objects, [](const Ref<Shelf>& object) { return object->GetGoodsData() != nullptr; });
    GoodsData *old = shelf->GetGoodsData(), *chosen = nullptr;
    // Looks for other goods that are found and fit the same kind of rack. The loop doesn't stop at
    // a match, so the last one in the table is taken.
    for (GoodsData& goods : game.tables.goodsData_)
        if (&goods != old && goods.state_ == GoodsData::STATE_FINDED && goods.setGoodsType_ == old->setGoodsType_)
            chosen = &goods;
    ASSERT_TRUE(chosen);
    // Everything else, the old goods included, becomes unfound. The list then offers the chosen
    // goods alone, and a single Return picks them.
    for (GoodsData& goods : game.tables.goodsData_)
        if (&goods != chosen) goods.state_ = GoodsData::STATE_UNFINDED;
    // The exchange puts one of the old goods back into stock, 0 + 1 = 1, and takes one of the new,
    // 2 - 1 = 1. The 3 on the rack are not counted back, and the count starts again at 0.
    old->haveNum_ = 0;
    chosen->haveNum_ = 2;
    shelf->goods_.count = 3;
    Open(MakeGoodsChange(shop, shelf));
    host.Press(keys::Return); // what lies on the rack is lost: a question
    WaitFor("SubForm:1");
    // Until the question is answered, the rack keeps its old goods.
    EXPECT_EQ(shelf->GetGoodsData(), old);
    host.Press(keys::Return); // yes
    WaitFor("GameForm");
    EXPECT_EQ(shelf->GetGoodsData(), chosen);
    EXPECT_EQ(shelf->goods_.count, 0);
    EXPECT_EQ(old->haveNum_, 1);
    EXPECT_EQ(chosen->haveNum_, 1);
}

TEST_F(BuildTest, NewLooksArePaidTogetherAndAppearInTheDark) {
    const Ref<Map> shop = game.world.maps_[0];
    const LayoutData& look = game.tables.layoutData_[1];
    const int roof = look.mapchipDataList_[Map::LAYOUT_ROOF], ground = look.mapchipDataList_[Map::LAYOUT_GROUND];
    // Roof and ground get prices that are easy to tell apart in the sum: 3000 + 5000 = 8000, so
    // 2000 of the 10000 remain after a single payment.
    game.tables.mapchipData_[roof].layoutChangePrice_ = 3000;
    game.tables.mapchipData_[ground].layoutChangePrice_ = 5000;
    const Map::Layout before = shop->layout_;
    SetMoney(10000);

    Open(SubForm::TYPE_LAYOUT_SELECT1);
    host.Press(keys::Up); // to the button: nothing is chosen, nothing is paid
    host.Press(keys::Return);
    EXPECT_EQ(Money(), 10000);

    Open(SubForm::TYPE_LAYOUT_SELECT1);
    // The choice is written straight into the shared LAYOUT_CHANGEP instead of being made with
    // keys. The button then works on it as it would on the player's own choice.
    Map::LAYOUT_CHANGEP[Map::LAYOUT_ROOF] = roof;
    Map::LAYOUT_CHANGEP[Map::LAYOUT_GROUND] = ground;
    host.Press(keys::Up);
    host.Press(keys::Return);
    // The money goes at once while the layout is still the old one. Whoever reads the layout right
    // after paying must expect the former looks.
    EXPECT_EQ(Money(), 2000);
    EXPECT_EQ(shop->layout_, before);
    WaitFor("SubForm:23");
    // The new parts appear between the 40th and the 55th frame after SubForm:23 has come up. The
    // wall was not chosen and keeps its chip.
    host.Frames(40);
    EXPECT_EQ(shop->layout_, before);
    host.Frames(15);
    EXPECT_EQ(shop->layout_[Map::LAYOUT_ROOF], roof);
    EXPECT_EQ(shop->layout_[Map::LAYOUT_GROUND], ground);
    EXPECT_EQ(shop->layout_[Map::LAYOUT_WALL], before[Map::LAYOUT_WALL]);
    WaitFor("GameForm");
}

TEST_F(BuildTest, InvitedBuildingsArePlacedInTown) {
    // Collects the first five offered buildings in table order, leaving out those with FLAG_ROAD.
    // Once there are five, the remaining rows stay unfound, so the list holds nothing behind the
    // fifth.
    std::vector<TownTenantData*> offered;
    for (TownTenantData& tenant : game.tables.townTenantData_) {
        tenant.state_ = TownTenantData::STATE_UNFINDED;
        if (offered.size() == 5 || tenant.Check(TownTenantData::FLAG_ROAD)) continue;
        tenant.state_ = TownTenantData::STATE_FINDED;
        if (tenant.IsOffered()) offered.push_back(&tenant);
        tenant.haveNum_ = 1;
    }
    // The fourth building stays in the list with none in stock, to see that it can be selected but
    // not taken.
    offered[3]->haveNum_ = 0;
    SetMoney(1000000);
    Open(MakeTenantList(offered[4]));
    // The place in the list equals the place in offered. Opening on the fifth entry scrolls by two
    // rows to bring it into view.
    EXPECT_EQ(window->select_, 4);
    EXPECT_EQ(window->scrollValue_, 2);
    ShowPicture("tenants");
    // From index 4, Up leads to 3, where Return is refused and the window stays. Another Up leads
    // to 2, and Return hands offered[2] over to the town view.
    Press({keys::Up, keys::Return}); // none left
    EXPECT_TRUE(IsOpen());
    Press({keys::Up, keys::Return});
    EXPECT_TRUE(UserData::GetInstance().camera.isTownField_);
    EXPECT_EQ(TownTenantData::townTenantData_attraction.Get(), offered[2]);

    // Placing can begin when the town form has reached its building state, which takes some frames
    // after the change of view.
    EXPECT_TRUE(host.Until([this] { return Screens::GetInstance().frmTown_->GetState() == TownForm::STATE_BUILD; }));
    // Takes the first tile on which the rules allow this building, so the test does not depend on
    // a fixed address.
    const auto place = std::find_if(game.world.mapchipTown_.begin(), game.world.mapchipTown_.end(), [&](const MapchipTown& tile) {
        return Plots::ChBuild_townTenant(offered[2], tile.address_);
    });
    ASSERT_NE(place, game.world.mapchipTown_.end());
    const ScreenPoint corner = MapTown::MAPCHIP_SPOS(place->address_);
    // Cursor and camera are set to the same point, moved by 20 and -11 from the corner of the
    // tile, so that Return acts on the tile found above.
    Camera::camera_cursor_pos = Camera::camera_pos =
        Vector3D(static_cast<float>(corner.x + 20), static_cast<float>(corner.y - 11), 0);
    host.Frames(2);
    ShowPicture("placing");
    host.Press(keys::Return);
    host.Frames(2);
    // The price is due when the building is placed; choosing it in the list did not touch the
    // money.
    EXPECT_EQ(Money(), 1000000 - offered[2]->GetAttractionCost());
}

TEST_F(BuildTest, AdmissionPriceStaysWithinItsBounds) {
    // This is a reference into the store, so the test sees the price change while the window is
    // still open.
    int& price = game.world.maps_[0]->store_->figures_.fees;
    price = 1000;
    UserData::GetInstance().company.figures_.rank = 0;
    Open(SubForm::TYPE_TICKET);
    for (int press = 1; press <= 6; ++press) {
        host.Press(keys::Up);
        // Each press adds 200 up to 2000: the fifth reaches 1000 + 1000 = 2000, and the sixth,
        // which would make 2200, changes nothing.
        EXPECT_EQ(price, std::min(1000 + 200 * press, 2000));
    }
    // Leaving with Escape asks first. Agreeing puts back the price from before the window was
    // opened, 1000, although the steps had already been written to the store.
    host.Press(keys::Escape);
    WaitFor("SubForm:1");
    host.Press(keys::Return);
    WaitFor("GameForm");
    EXPECT_EQ(price, 1000);
}

} // namespace
} // namespace lumistra::test
