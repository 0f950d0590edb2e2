// Hiring, dismissing and handing over, lists, and the refusals of those who ask for too much: nothing is taken then.

#include "EventIds.h"
#include "base/StringEx.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/goods/GoodsWindows.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "game/menu/MenuEntries.h"
#include "game/shops/ShopWindows.h"
#include "game/staff/StaffWindows.h"
#include "services/RecordStore.h"
#include "tests/game/WindowTest.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/Hiring.h"
#include "world/company/Workplaces.h"
#include "world/events/DelayEvent.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/EventData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/time/GameClock.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <algorithm>
#include <set>

namespace lumistra::test {
namespace {

// Plays the management of shops and staff through windows and, where that is shorter, through
// direct calls to the world. Tests prepare tables, money and staff in the shared singletons, press
// keys, and then compare balances, lists and the counters of events, since a refusal shows itself
// as an event that was counted. The helpers add staff and shops without the usual windows or
// payments. Several tests keep one window open, remove the reason for a refusal and press again.
class ManagementTest : public WindowTest {
protected:
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();

    // Returns the saved sum itself, so tests can assign to it. The method can be const because the
    // sum lies outside the fixture; the same goes for Hearts and Coins.
    std::int64_t& Money() const { return game.save.Long(GameSave::SAVEL_MONEY); }
    int& Hearts() const { return player.purse.researchPoint_[Purse::RP_HEART]; }
    int& Coins() const { return player.purse.researchPoint_[Purse::RP_COIN]; }
    int TimesOf(int event) const { return game.events.eventNum_[event]; }
    // The second of the staff. Most tests use this clerk because the first one runs the shop and
    // has rules of their own.
    Ref<GuestData> Helper() const { return player.staff.clerkDataList_.ElementAt(1); }

    // Opens a shop on the first vacant plot in the order of the map, and throws if there is none.
    Ref<Map> OpenSecondShop() const {
        for (MapchipTown& tile : game.world.mapchipTown_)
            if (tile.store_ && tile.store_->type_ == Store::TYPE_VACANT) return ThisRef(&TestWorld::OpenNextShop(tile));
        throw InvalidOperationException("there is no free plot");
    }
    // New staff are made after the model of the helper and join at the end of the list, so the
    // last element is the latest one.
    void Employ(int count, int category) const {
        while (count-- > 0) {
            const Ref<GuestData> clerk = GuestData::CreateClerkData(*Helper(), GuestData::BY_CHANCE, GuestData::AT_LEVEL_1);
            clerk->clerkCategory_ = category;
            player.staff.clerkDataList_.AddElement(clerk);
        }
    }
};

TEST_F(ManagementTest, WhatCannotBePaidIsRefused) {
    // Each case below is short by exactly one of a single currency.
    Money() = 99, Hearts() = 9, Coins() = 4;
    const struct {
        Cost cost;
        // In the second case the money would suffice and the hearts do not; in the third the
        // hearts do and the coins do not. The counter therefore tells which shortage was found.
        int event;
    } cases[] = {{{.money = 100}, EventIds::EVENT_NONE_MONEY},
                 {{.money = 99, .hearts = 10}, EventIds::EVENT_NONE_HEART},
                 {{.hearts = 9, .coins = 5}, EventIds::EVENT_NONE_COIN}};
    for (const auto& [cost, event] : cases) {
        const int before = TimesOf(event);
        EXPECT_FALSE(cost.Pay(Purse::RECORD_ID_ELSE));
        EXPECT_EQ(TimesOf(event), before + 1);
    }
    // The currencies that would have sufficed are untouched as well, so nothing is taken before
    // the whole cost has been checked.
    EXPECT_EQ(Money(), 99);
    EXPECT_EQ(Hearts(), 9);
    EXPECT_EQ(Coins(), 4);
}

TEST_F(ManagementTest, SoldThingsBringAFortieth) {
    const struct {
        int price, currency, worth;
    } cases[] = {
        {1000, ItemData::CURRENCYTYPE_MONEY, 25}, {50, ItemData::CURRENCYTYPE_HEART, 12}, {3, ItemData::CURRENCYTYPE_COIN, 7}};
    // The results fit a heart counted as 10 and a coin as 100: 50 hearts are 500, and a fortieth
    // is 12.5, cut to 12. Three coins are 300, which gives 7.5, cut to 7.
    for (const auto& [price, currency, worth] : cases) {
        game.tables.itemData_[0].price_ = price;
        game.tables.itemData_[0].currencyType_ = currency;
        EXPECT_EQ(game.tables.itemData_[0].GetPrice(ItemData::PRICE_SELL), worth);
    }
}

TEST_F(ManagementTest, GoodStaffAndFurtherManagersTakeMoreCoins) {
    const Ref<GuestData> person = GuestData::CreateClerkData(*Helper(), GuestData::BY_CHANCE, GuestData::AT_LEVEL_1);
    // Changes the same person for each question, so only category, stars and level make the
    // difference.
    const auto coins = [&](int category, int stars, int level) {
        person->clerkCategory_ = category;
        person->starNum_ = stars;
        person->lv_ = level;
        return Hiring::GetEmployCoinNum(*person);
    };
    EXPECT_EQ(coins(GuestData::CATEGORY_PARTTIMEJOB, 3, 7), 8);
    EXPECT_EQ(coins(GuestData::CATEGORY_PARTTIMEJOB, 1, 50), 0);
    EXPECT_EQ(coins(GuestData::CATEGORY_MANAGER, 1, 1), 3);
    // The price of the same manager rises from 3 to 10 once there are five of them.
    Employ(4, GuestData::CATEGORY_MANAGER); // beside the first one
    EXPECT_EQ(coins(GuestData::CATEGORY_MANAGER, 1, 1), 10);
}

TEST_F(ManagementTest, NobodySearchesForMoreHelpersThanTheStaffTakes) {
    Money() = 100'000;
    // Fills exactly the places that are left, so the staff stands at its limit and not beyond.
    Employ(GuestData::LIMIT_PARTTIMEJOB - GuestData::GetCategoryNum(GuestData::CATEGORY_PARTTIMEJOB),
           GuestData::CATEGORY_PARTTIMEJOB);
    Open(SubForm::TYPE_CLERK_EMPLOY);
    host.Press(keys::Return);
    EXPECT_EQ(TimesOf(EventIds::EVENT_PARTTIMEJOB_NOTSEARCH), 1);
    // The refusal comes before the payment.
    EXPECT_EQ(Money(), 100'000);
    CloseTalks();
    // One free place is enough. The window is still open, so the same key now starts the search.
    player.staff.clerkDataList_.RemoveElementAt(player.staff.clerkDataList_.Size() - 1);
    host.Press(keys::Return);
    WaitFor("SubForm:38");
    EXPECT_LT(Money(), 100'000);
}

TEST_F(ManagementTest, LicencesAreExplainedWhileThereIsOneToBuy) {
    // With all licences known there is nothing left to buy, and another talk takes the place of
    // the explanation.
    for (StoreFormData& form : game.tables.storeFormData_) form.state_ = StoreFormData::STATE_FINDED;
    Open(SubForm::TYPE_SHOP_STOREFORM);
    EXPECT_EQ(TimesOf(EventIds::EVENT_NOT_GET_STOREFORM), 1);
    EXPECT_EQ(TimesOf(EventIds::EVENT_INIT_MENU_STOREFORM), 0);
    CloseAll();
    // The first visit has not used the explanation up: it comes now that one licence is unknown
    // again.
    game.tables.storeFormData_[1].state_ = StoreFormData::STATE_UNFINDED;
    Open(SubForm::TYPE_SHOP_STOREFORM);
    EXPECT_EQ(TimesOf(EventIds::EVENT_INIT_MENU_STOREFORM), 1);
}

TEST_F(ManagementTest, ListOfStaffStaysOpenOverItsBudget) {
    const Ref<Map> shop = game.world.maps_[0];
    Helper()->starNum_ = 3;
    Helper()->lv_ = 50;
    // Makes sure that the helper really costs as much as the case needs to exceed the budget.
    EXPECT_EQ(Helper()->GetBelongCost(), 10);
    Open(SubForm::TYPE_CLERK_MANAGE2);
    // The first attempt to leave brings the introduction, the second the ordinary refusal. After
    // both the list is still on top.
    for (const int event : {EventIds::EVENT_INIT_CLERKCOST_MAX, EventIds::EVENT_CLERKCOST_MAX}) {
        host.Press(keys::Escape);
        EXPECT_EQ(TimesOf(event), 1);
        CloseTalks();
        EXPECT_EQ(TopForm(), "SubForm:25");
    }
    Workplaces places;
    // Moves the helper out of the shop. A null shop means the break room, and its size as the slot
    // is the place after the last one there.
    for (int slot = 0; slot < Map::CLERK_SLOTS; ++slot)
        if (places.At({shop, slot}) == Helper())
            places.Exchange({shop, slot}, {nullptr, static_cast<int>(places.BreakRoom().size())});
    host.Press(keys::Escape);
    WaitFor("GameForm");
}

TEST_F(ManagementTest, WhoIsNeededCannotBeDismissed) {
    const Ref<GuestData> first = player.staff.clerkDataList_.ElementAt(0);
    const int staff = player.staff.clerkDataList_.Size();
    Open(SubForm::TYPE_CLERK_DISMISSAL_SELECT);
    host.Press(keys::Return); // runs the shop
    EXPECT_EQ(TimesOf(EventIds::EVENT_CLERKMANAGER_NOTDISMISSAL), 1);
    CloseTalks();
    // Takes away the first reason, so that the next one answers the same key.
    first->map_ = nullptr;
    host.Press(keys::Return); // is the first manager of all
    EXPECT_EQ(TopForm(), "SubForm:1");
    host.Press(keys::Return);
    // The person is still the first manager, but the research now answers instead, so it is looked
    // at earlier.
    player.research.project_.state = Research::RESEARCHPSTATE_MAIN;
    player.research.researchClerkData_ = first;
    host.Press(keys::Return); // is away
    EXPECT_EQ(TimesOf(EventIds::EVENT_NOTDISMISSAL_RESEARCH), 1);
    EXPECT_EQ(player.staff.clerkDataList_.Size(), staff);
}

TEST_F(ManagementTest, ARivalsManagerComesBackAsTheSamePerson) {
    // The braces turn the constants into int, so both pairs have the same type, as the list in the
    // loop needs.
    for (const auto& [face, gender] :
         {std::pair{230, int{GuestData::GENDER_MALE}}, std::pair{222, int{GuestData::GENDER_WOMAN}}}) {
        Helper()->faceImg_ = face;
        // The rival has to be registered before the next call lets them appear.
        player.staff.RegistRivalManagerAppear2(*Helper());
        player.staff.ChRivalManagerAppear2();
        WaitFor("SubForm:132");
        for (int i = 0; i < 10 && TopForm() == "SubForm:132"; ++i) host.Press(keys::Return);
        const Ref<FormBase> card = FormManager::GetInstance()->GetTopForm();
        // The cast to a reference throws if another window is on top, so a wrong window cannot
        // pass unnoticed.
        EXPECT_EQ(dynamic_cast<Candidates&>(*card).applicants_.front()->gender_, gender);
        CloseAll();
    }
}

TEST_F(ManagementTest, AShopIsKeptForAYearAndTheOnlyOneForEver) {
    const Ref<Map> shop = game.world.maps_[0];
    int& opened = shop->store_->figures_.openedMonth;
    // Eleven months are one too few. The reference leads to the shop's own figure, so the
    // decrement below makes it twelve.
    opened = GameClock::GetNowMonthNum() - 11;
    Open(SubForm::TYPE_STORE_MENU);
    host.Press(keys::Up); // to the last choice
    host.Press(keys::Return);
    EXPECT_EQ(TimesOf(EventIds::EVENT_NOT_STORE_RELEASE), 1);
    CloseTalks();
    --opened;
    // The cursor is still on the last choice, so Return asks again. Now the age suffices, and only
    // after the question does the rule about the last shop refuse.
    host.Press(keys::Return);
    WaitFor("SubForm:65");
    host.Press(keys::Return);
    EXPECT_EQ(TimesOf(EventIds::EVENT_WITHDRAWAL_LASTONE), 1);
}

TEST_F(ManagementTest, ARackGoesToTheShopThatItWasChosenFor) {
    const Ref<Map> shop = OpenSecondShop();
    // The window is made for the second shop while the first may still be in view.
    Open(MakeGoodsForNewShelf(shop, game.tables.shelfData_[TestWorld::RowOf("shelfData", "rack")]));
    CloseTalks();
    host.Press(keys::Return);
    WaitFor("GameForm");
    // Choosing the goods switches the view to the other shop before building starts there.
    EXPECT_EQ(game.world.GetNowMap(), shop);
    EXPECT_EQ(Screens::GetInstance().frmGame_->GetState(), GameForm::STATE_BUILD);
}

TEST_F(ManagementTest, AShopIsHandedOverForTenCoins) {
    const Ref<Map> shop = OpenSecondShop();
    // Copied now, because the shop is gone from the world by the time the address is compared.
    const HalfTile address{shop->store_->address_.x, shop->store_->address_.y};
    Employ(1, GuestData::CATEGORY_MANAGER);
    const Ref<GuestData> owner = player.staff.clerkDataList_.ElementAt(player.staff.clerkDataList_.Size() - 1);
    ItemData& worn = *std::ranges::find(game.tables.itemData_, int{ItemData::TYPE_EQUIP}, &ItemData::type_);
    // The stock is zero while the new owner wears the piece, so the 1 at the end can only be the
    // piece that was given back.
    worn.haveNum_ = 0;
    owner->equip_[0] = worn.id_;

    // One coin short: the question stays open after the refusal and can be answered again with
    // ten.
    Coins() = 9;
    Screens::Push(MakeHandOver(shop));
    WaitFor("SubForm:65");
    host.Press(keys::Return);
    EXPECT_EQ(TimesOf(EventIds::EVENT_NONE_COIN), 1);
    CloseTalks();
    Coins() = 10;
    host.Press(keys::Return);
    WaitFor("SubForm:66");
    // Refused, so the cursor has to go down to the newly employed manager.
    host.Press(keys::Return); // the first manager runs the other shop
    EXPECT_EQ(TimesOf(EventIds::EVENT_LEAVESTORE_MANAGER_NOTSELECT), 1);
    CloseTalks();
    host.Press(keys::Down);
    host.Press(keys::Return);
    CloseTalks();

    EXPECT_EQ(Coins(), 0);
    EXPECT_EQ(game.world.maps_.size(), 1U);
    // Ends the test if there is no entry, since the next line takes the first one.
    ASSERT_EQ(player.staff.storeLeaveList_.size(), 1U);
    const Staff::StoreLeave& left = player.staff.storeLeaveList_[0];
    EXPECT_EQ(left.manager, owner->uid_);
    EXPECT_EQ(left.x, address.x);
    EXPECT_EQ(left.y, address.y);
    EXPECT_EQ(left.visitors, 500);
    EXPECT_EQ(left.months, 0);
    EXPECT_EQ(worn.haveNum_, 1) << "others can wear it";
    EXPECT_TRUE(player.camera.isTownField_);
}

TEST_F(ManagementTest, TheTargetOfFurtherShopsIsExplainedOnce) {
    constexpr int MOST_PRESSES = 20;
    const int event = EventIds::EVENT_INIT_EXPLAIN_QUOTA;
    // The long delay leaves the event waiting, so its arguments can still be read at the end of
    // the test.
    game.tables.eventData_[event]->execsScript_ = {{EventData::SCR_DELAY, 1'000'000}}; // keeps what it was told
    // An empty script keeps the congratulations from adding talks.
    game.tables.eventData_[EventIds::EVENT_CONGRATS_NEWOPEN]->execsScript_ = {};
    Money() = 100'000'000;
    for (const std::size_t shops : {2U, 3U}) {
        // Every further shop needs a manager who is free to run it.
        Employ(1, GuestData::CATEGORY_MANAGER);
        // The list is built anew in each round, since the plot taken in the round before is no
        // longer vacant.
        player.town.vacantList_.clear();
        for (MapchipTown& tile : game.world.mapchipTown_)
            if (tile.store_ && tile.store_->type_ == Store::TYPE_VACANT) player.town.vacantList_.push_back(&tile);
        Screens::GetInstance().frmGame_->ChangeMap(true, 0, TownForm::STATE_VACANT_SELECT);
        host.Frames(5);
        // Stops as soon as the shop exists, so no press goes to the windows that follow its
        // opening.
        for (int i = 0; i < MOST_PRESSES && game.world.maps_.size() < shops; ++i) {
            if (TopForm() == "TownForm") ShowPicture("new shop");
            host.Press(keys::Return);
        }
        ASSERT_EQ(game.world.maps_.size(), shops) << TopForm();
        CloseAll();
    }
    // Two shops were opened, but the explanation was given only for the first of them.
    EXPECT_EQ(TimesOf(event), 1);
    EXPECT_TRUE(
        std::ranges::any_of(game.events.delayEvents_, [](const DelayEvent& told) { return told.args_.starts_with("2\t12\t"); }));
}

// All shops share one menu. The second dish is made in the first shop only.
TEST_F(ManagementTest, NoShopLosesItsLastDish) {
    const int diner = TestWorld::RowOf("storeFormData", "diner");
    game.world.maps_[0]->store_->figures_.form = diner;
    OpenSecondShop();
    std::vector<Ptr<GoodsData>> dishes;
    // Leaves exactly two known dishes that need no material and fit every shop; the second is then
    // tied to the diner.
    for (GoodsData& dish : game.tables.goodsData_) {
        if (!dish.IsDish()) continue;
        dish.state_ = dishes.size() < 2 ? GoodsData::STATE_FINDED : GoodsData::STATE_UNFINDED;
        dish.material_data_ = dish.needCookIcon_ = {};
        dish.storeForm_ = {};
        dishes.push_back(&dish);
    }
    dishes[1]->storeForm_ = {diner};

    Open(SubForm::TYPE_STORE_SELLINFO);
    // Takes the first dish off the menu and tries to leave. The diner would still have the second
    // dish, but the other shop would have none, so the window stays.
    Press({keys::Return, keys::Escape});
    EXPECT_FALSE(dishes[0]->isMenu_);
    EXPECT_EQ(TimesOf(EventIds::EVENT_PROVIDE_ONE_OR_MORE), 1);
    CloseTalks();
    // Puts the first dish back and takes the second one off. Now each shop has a dish, and the
    // window closes.
    Press({keys::Return, keys::Down, keys::Return, keys::Escape});
    EXPECT_FALSE(dishes[1]->isMenu_);
    EXPECT_FALSE(IsOpen());
}

// A shop begins to leave in the step in which three parks turn out not to come.
TEST_F(ManagementTest, EachSceneOfTheTownIsSeen) {
    constexpr std::size_t PARKS = 3;
    constexpr int LONG = 100'000, MOST_FRAMES = 500;
    const TownTenantData& park = game.tables.townTenantData_[TestWorld::RowOf("townTenant", "park")];
    // All sites are chosen before anything is built, because building changes where a further park
    // may stand.
    std::vector<Tile> sites;
    for (const MapchipTown& tile : game.world.mapchipTown_)
        if (sites.size() < PARKS && tile.GetTenant() && Plots::ChBuild_townTenant(&park, tile.address_))
            sites.push_back(tile.address_);
    ASSERT_EQ(sites.size(), PARKS);
    for (const Tile& site : sites) {
        TownTenantData::Build(site, park, {.initState = MapchipTown::STATE_ATTRACTION_FAIL});
        // The waiting time is already over, so all parks fail in the next step of the town.
        game.world.mapchipTown_.At(site).stateCnt_ = LONG;
    }
    // The plots were changed by hand, so the list of stores has to be brought up to date before a
    // shop is opened.
    player.town.Update_storeList();
    const Ref<Store> shop = OpenSecondShop()->store_.Lock();
    // The quota counts as not met, so the shop has to go.
    shop->quota_ = {Store::QUOTATYPE_MONEY, 1, Store::ISNOT_QUOTACLEAR, 1};

    // The shop's plot joins the parks, so one check covers all four.
    sites.push_back(shop->address_);
    const auto isBare = [&](const Tile& site) { return !game.world.mapchipTown_.At(site).GetTenant(); };
    // Empty plots are not enough: the town must also be back in its main state, with no scene left
    // to show.
    const auto isOver = [&] {
        return std::ranges::all_of(sites, isBare) && Screens::GetInstance().frmTown_->GetState() == TownForm::STATE_MAIN;
    };
    // The town runs on by frames while a map is on top, and a window is answered with Return. The
    // limit keeps a scene that hangs from holding up the test.
    for (int frame = 0; frame < MOST_FRAMES && !isOver(); ++frame) {
        if (TopForm() == "TownForm" || TopForm() == "GameForm")
            host.Frames();
        else
            host.Press(keys::Return);
    }
    EXPECT_TRUE(isOver()) << TopForm();
    for (const Tile& site : sites) EXPECT_FALSE(game.world.mapchipTown_.At(site).store_) << "still on offer";
    EXPECT_EQ(game.world.maps_.size(), 1U);
    // A flag left standing would mean that the withdrawal has not been brought to its end.
    EXPECT_FALSE(player.battle.isWithdrawalProc_);
}

// The menu key goes down in the very step in which the shop begins to leave.
TEST_F(ManagementTest, NoMenuHidesAShopThatLeaves) {
    constexpr int UNTIL_IT_SHOWS = 5, MOST_FRAMES = 500;
    const Ref<Store> shop = OpenSecondShop()->store_.Lock();
    std::ranges::fill(game.events.eventNum_, 1); // no talk of the day takes the step
    // Talks that are still waiting could also come up before the shop leaves.
    game.events.delayEvents_.clear();
    Screens::GetInstance().frmGame_->ChangeMap(true, 0, TownForm::STATE_MAIN);
    host.Frames(UNTIL_IT_SHOWS);
    ASSERT_EQ(TopForm(), "TownForm");
    // Set after the town is on show and right before the key, so both fall into the same step.
    shop->quota_ = {Store::QUOTATYPE_MONEY, 1, Store::ISNOT_QUOTACLEAR, 1};
    host.Press(keys::RightShift);
    CloseTalks();
    EXPECT_TRUE(host.Until([&] { return game.world.maps_.size() == 1; }, MOST_FRAMES)) << TopForm() << " is in the way";
}

TEST_F(ManagementTest, AManagedShopIsClosedFromItsReport) {
    const Ref<Map> shop = OpenSecondShop();
    const Tile address = shop->store_->address_;
    // The shop has to be registered with its manager while it still exists; the withdrawal comes
    // after that.
    player.staff.Regist_storeLeave(*shop, Helper());
    player.battle.StoreWithdrawal(shop->store_.Lock());
    player.staff.storeLeaveList_.at(0).yearIncome = 5000;
    const std::int64_t money = Money(), earnings = player.purse.year_.earnings;

    Open(SubForm::TYPE_STORE_ALL);
    TapView(154, 145); // the tab of managed shops
    host.Press(keys::Return);
    WaitFor("SubForm:67");
    TapView(120, GameView::GetInstance()->GetGameHeight() / 2); // anywhere
    WaitFor("SubForm:1");
    // Declining changes nothing: the entry is still in the list, and the report can ask again.
    Press({keys::Left, keys::Return}); // no
    EXPECT_EQ(player.staff.storeLeaveList_.size(), 1U);
    // The first Return brings the question back, the second accepts it, as yes is the choice under
    // the cursor.
    Press({keys::Return, keys::Return}); // yes
    EXPECT_EQ(Money(), money + 5000) << "what it has earned this year";
    EXPECT_EQ(player.purse.year_.earnings, earnings) << "the country's ranking counts shops that the player runs";
    CloseTalks();
    WaitFor("TownForm");
    const MapchipTown& place = game.world.mapchipTown_.At(address);
    // The plot becomes plain land only after some frames, so the test waits for it.
    EXPECT_TRUE(host.Until([&] { return place.mapchipDataId_ == MapchipTownData::mapchipTownData_plain->id_; }));
    EXPECT_TRUE(player.staff.storeLeaveList_.empty());
    EXPECT_NE(player.staff.GetBelongId(*Helper()), Staff::BELONG_LEAVESTORE);
}

TEST_F(ManagementTest, CursorsGoAroundTheirLists) {
    // Fills the staff up to nine, so the last row has the index 8. With a scroll value of 2 the
    // rows 2 to 8 are in view.
    Employ(9 - player.staff.clerkDataList_.Size(), GuestData::CATEGORY_PARTTIMEJOB);
    Open(SubForm::TYPE_CLERK_DISMISSAL_SELECT);
    host.Press(keys::Up);
    EXPECT_EQ(window->select_, 8);
    EXPECT_EQ(window->scrollValue_, 2);

    // The grid has six columns and at least three rows. Seven goods still fill 18 cells, so left
    // leads to 17 and up to 12, the first cell of the last row. Nineteen goods need a fourth row,
    // which gives 23 and 18.
    const struct {
        int goods, last, above; // where left and up lead from the first cell
    } grids[] = {{7, 17, 12}, {19, 23, 18}};
    for (const auto& [count, last, above] : grids) {
        int found = 0;
        for (GoodsData& goods : game.tables.goodsData_) {
            // Only goods that the first form of store can offer are counted, and the others are
            // hidden, so the window lists exactly as many as the case says.
            const bool isListed = found < count && GoodsData::IsCanAppear(game.tables.storeFormData_[0], goods);
            goods.state_ = isListed ? GoodsData::STATE_FINDED : GoodsData::STATE_UNFINDED;
            found += isListed;
        }
        ASSERT_EQ(found, count);
        Open(SubForm::TYPE_GOODS_ALL_GOODS);
        host.Press(keys::Left);
        EXPECT_EQ(window->select_, last);
        host.Press(keys::Right);
        EXPECT_EQ(window->select_, 0);
        host.Press(keys::Up);
        EXPECT_EQ(window->select_, above);
    }
}

TEST_F(ManagementTest, HoursThatNobodyKnowsCannotBeChosen) {
    constexpr int KNOWN = 5;
    Array<OpeningHoursData> hours(KNOWN);
    for (int i = 0; i < KNOWN; ++i) hours[i] = game.tables.openingHoursData_[i], hours[i].state_ = OpeningHoursData::STATE_FINDED;
    // The whole table is replaced, so there are five opening hours, all of them known.
    game.tables.openingHoursData_ = hours;
    int& chosen = player.company.figures_.nextOpeningHours;
    Open(SubForm::TYPE_STORE_OPENINGHOUR);
    // Up leads from cell 0 to cell 4, and Right to cell 5, one behind the last hours. The cursor
    // may stand there, but Return changes nothing.
    Press({keys::Up, keys::Right, keys::Return}); // an empty cell
    EXPECT_EQ(window->select_, KNOWN);
    EXPECT_EQ(chosen, 0);
    Press({keys::Left, keys::Return});
    EXPECT_EQ(chosen, KNOWN - 1);
}

// The step in which a research ends would save the game, too: its results are still to come then.
TEST_F(ManagementTest, ResultsOfAResearchAreSavedOnce) {
    constexpr int EXPERIENCE = 300;
    // Reads the record anew at each call, so two results can be compared to see whether the game
    // was saved in between.
    const auto saved = [] { return RecordStore::ReadRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_AUTO1); };
    GoodsData& goods = *std::ranges::find(game.tables.goodsData_, GoodsData::STATE_FINDED, &GoodsData::state_);
    player.research.Regist_research(Helper(), game.tables.storeFormData_[0], {&game.tables.itemData_[0], nullptr, nullptr},
                                    goods);
    CloseAll();
    player.research.items_[0].gain = EXPERIENCE;
    player.research.Change_researchState(Research::RESEARCHPSTATE_END);
    // The end of the research is due in the very next step.
    player.research.project_.stateCount = Research::RESEARCHPTIME_APPEAR;
    // One unit before the end of the week, so the same step would also begin a new week.
    const int time = game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND - 1;
    // Level and experience in one number, so that it grows even when a new level sets the
    // experience back: level 1 with 900 gives 1900, level 2 with 50 gives 2050.
    const std::int64_t before = goods.lv_ * 1000 + goods.exp_;
    const OptBytes old = saved();
    host.Frames();
    EXPECT_NE(TopForm(), "GameForm");
    // The results show first, and the clock stands still meanwhile.
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_TIME), time);
    EXPECT_EQ(saved() == old, true);
    while (TopForm() != "GameForm") host.Press(keys::Return);
    EXPECT_GT(goods.lv_ * 1000 + goods.exp_, before);
    // With the windows gone, this step ends the week and saves the game with the results in it.
    host.Frames();
    EXPECT_EQ(saved() == old, false);
}

TEST_F(ManagementTest, AnItemChosenInTownIsUsedInTheShop) {
    ItemData* sale = nullptr;
    // Runs through the whole table even after a match, because the stock of the later items has to
    // be emptied too.
    for (ItemData& item : game.tables.itemData_) {
        item.haveNum_ = 0;
        if (!sale && item.useType_ == ItemData::USETYPE_SALE) sale = &item;
    }
    ASSERT_TRUE(sale);
    sale->haveNum_ = 1;
    // The flag and the current form both say where the player is, so they are changed together.
    player.camera.isTownField_ = true;
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmTown_);
    host.Frames(5);
    Open(SubForm::TYPE_ITEM_ALL);
    host.Press(keys::Return);
    CloseTalks();
    WaitFor("GameForm");
    EXPECT_EQ(Screens::GetInstance().frmGame_->GetState(), GameForm::STATE_ITEMUSE);
    // The shop's form holds the id of the chosen item, which is how the choice gets from the town
    // to the shop.
    EXPECT_EQ(Screens::GetInstance().frmGame_->value1_, sale->id_);
}

TEST_F(ManagementTest, ACandidacyIsPaidOnce) {
    constexpr int COST = 5000, ENOUGH = 3 * COST, MOST_PRESSES = 500;
    Employ(1, GuestData::CATEGORY_MANAGER);
    const Ref<GuestData> candidate = player.staff.clerkDataList_.LastElement();
    // Without a shop to run, the manager is free to stand.
    candidate->map_ = nullptr;
    candidate->lv_ = GuestData::LV_MAX; // the first of the list
    // Enough for three payments, so a second one would go through and show as a further sum.
    Money() = ENOUGH;
    Open(SubForm::TYPE_MAYOR_CANDIDACY);
    std::set<std::int64_t> moneys;
    for (int i = 0; i < MOST_PRESSES && TopForm() != "GameForm"; ++i) {
        host.Press(keys::Return);
        // Looks once more after the press: when the shop is back, money may change for other
        // reasons.
        if (TopForm() != "GameForm") moneys.insert(Money());
    }
    EXPECT_EQ(TopForm(), "GameForm");
    // Only 15000 before and 10000 after the payment may ever be seen.
    EXPECT_EQ(moneys, (std::set<std::int64_t>{ENOUGH - COST, ENOUGH}));
    EXPECT_EQ(player.mayor.mayor_.state, Mayor::MAYORPSTATE_TERM);
}

// Reports, bonus and play points of the year, and then the shop goes on.
TEST_F(ManagementTest, ANewYearBegins) {
    constexpr int LAST_MONTH = 11, LAST_WEEK = 3, MOST_FRAMES = 5000;
    const int year = game.save.Int(GameSave::SAVEI_YEAR);
    game.save.Int(GameSave::SAVEI_MONTH) = LAST_MONTH;
    game.save.Int(GameSave::SAVEI_WEEK) = LAST_WEEK;
    // Only 1000 units are left of the last week, so the year ends soon after the first frames.
    game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND - 1000;
    std::set<std::string> seen;
    // The new year alone is not enough: its first week has to pass too, which shows that the game
    // runs on after the reports.
    const auto goesOn = [&] { return game.save.Int(GameSave::SAVEI_YEAR) > year && game.save.Int(GameSave::SAVEI_WEEK) > 0; };
    for (int frame = 0; frame < MOST_FRAMES && !goesOn(); ++frame) {
        seen.insert(TopForm());
        if (TopForm() == "GameForm")
            host.Frames();
        else
            host.Press(keys::Return);
    }
    EXPECT_TRUE(goesOn()) << TopForm();
    // The order is not checked, only that each of these windows was on top at some time.
    for (const char* window : {"SubForm:106", "SubForm:107", "SubForm:13"}) EXPECT_TRUE(seen.contains(window)) << window;
    EXPECT_EQ(Screens::GetInstance().frmGame_->GetState(), GameForm::STATE_MAIN);
}

TEST_F(ManagementTest, AFailedSaveSaysSo) {
    std::string& history = game.system.Text(SystemSave::SYSSAVES_ERROR);
    // Longer than the history may be, so the new entry has to cut it down to 1024 characters.
    history.assign(2000, 'x');
    game.world.maps_.push_back(nullptr); // cannot be written
    Open(SubForm::TYPE_SAVE);
    // Taken out right after the attempt, so that no later step meets the null shop.
    game.world.maps_.pop_back();
    EXPECT_EQ(TopForm(), "SubForm:6");
    // The text tells the player that saving has failed.
    EXPECT_NE(window->text_.find("セーブに失敗しました"), std::string::npos) << window->text_;
    EXPECT_EQ(StringEx::Length(history), 1024);
    host.Press(keys::Return);
    WaitFor("GameForm");
    host.TakeFailures(); // the one that was asked for
}

} // namespace
} // namespace lumistra::test
