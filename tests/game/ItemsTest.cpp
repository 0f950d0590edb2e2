// Items are bought, worn and used up, and nothing comes from nothing.

#include "EventIds.h"
#include "game/frame/Screens.h"
#include "game/items/ItemWindows.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <functional>
#include <vector>

namespace lumistra::test {
namespace {

// Buys, wears and uses items through their windows, by keys and by touches, and checks stock,
// money and the clerk's values afterwards. The constructor sets owned and purchasable amounts of
// all items to zero, so each test has just what it gives itself and knows which row comes first.
// Most tests change the tables, open a window and then press. The last one pushes the scene of use
// itself.
class ItemsTest : public WindowTest {
protected:
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    // Initialised from player, so it has to stay declared after it.
    Ref<GuestData> clerk = player.staff.clerkDataList_.ElementAt(0);

    ItemsTest() {
        for (ItemData& item : game.tables.itemData_) item.haveNum_ = item.restNum_ = 0;
    }
    // Returns the first match in the order of the table, as a reference, so that changes reach the
    // game. Without a match it throws, which ends the test.
    ItemData& FindItem(auto isWanted) {
        for (ItemData& item : game.tables.itemData_)
            if (isWanted(item)) return item;
        throw ArgumentException("there is no such item");
    }
    // Looks through all slots, so an apron worn twice would count as 2.
    int Worn(const ItemData& item) const {
        int count = 0;
        for (int slot = 0; slot < GuestData::EQUIP_SLOTS; ++slot) count += clerk->equip_.At(slot) == item.id_;
        return count;
    }
};

TEST_F(ItemsTest, OneApronIsWornOnce) {
    constexpr int GEAR = 1, GAIN = 10;
    ItemData& apron = FindItem([](const ItemData& item) { return item.type_ == ItemData::TYPE_EQUIP; });
    apron.haveNum_ = 1;
    // Both values of the pair are equal, so the gain is 10 whichever of them is used.
    apron.xlsInitParam_[GuestData::PARAM_SPEED] = {GAIN, GAIN};
    clerk->equip_.At(0) = GuestData::CLERK_EQUIP_NONE;
    // The speed without gear has to be worked out before it is read as the starting value.
    clerk->Update_param();
    const int speed = clerk->GetParam(GuestData::PARAM_SPEED);

    Open(SubForm::TYPE_ITEM_ALL, [](SubForm& list) { list.page_ = GEAR; });
    host.Press(keys::Return);
    WaitFor("SubForm:81");
    host.Press(keys::Return);
    EXPECT_EQ(clerk->GetParam(GuestData::PARAM_SPEED), speed + GAIN);
    while (TopForm() != "SubForm:77" && TopForm() != "GameForm") host.Press(keys::Escape);
    if (TopForm() == "SubForm:77") host.Press(keys::Return); // the row is still there, at zero
    // The second choice changes nothing: the apron sits in one slot, its stock does not fall below
    // zero, and the refusal is counted once.
    EXPECT_EQ(Worn(apron), 1);
    EXPECT_EQ(apron.haveNum_, 0);
    EXPECT_EQ(game.events.eventNum_[EventIds::EVENT_ITEM_NONE], 1);
}

TEST_F(ItemsTest, WhatIsTakenOffStandsInTheListAgain) {
    constexpr int GEAR = 1;
    std::vector<Ptr<ItemData>> gear;
    for (ItemData& item : game.tables.itemData_)
        if (item.type_ == ItemData::TYPE_EQUIP) gear.push_back(&item);
    // Only the second piece is owned, so the list has a single row, row 0, and no row 1.
    gear.at(1)->haveNum_ = 1;
    Open(SubForm::TYPE_ITEM_ALL, [](SubForm& list) { list.page_ = GEAR; });
    // Asks the view for the touch area of a row, so this tells what was really drawn.
    const auto hasRow = [](int row) {
        return !!GameView::GetInstance()->GetComponent(GameView::ID_LIST, GameView::VALUE_SELECT | row);
    };
    EXPECT_FALSE(hasRow(1));
    // The stock grows while the window is open, as it does when gear is taken off. The list has to
    // notice this without being opened again.
    gear.at(0)->haveNum_ = 1;
    host.Press(keys::Down);
    host.Frames(2);
    EXPECT_TRUE(hasRow(1));
}

TEST_F(ItemsTest, TheFirstSaleIsExplained) {
    // It is the only item owned, so the first Return chooses it.
    FindItem([](const ItemData& item) { return item.useType_ == ItemData::USETYPE_SALE; }).haveNum_ = 1;
    Open(SubForm::TYPE_ITEM_ALL);
    host.Press(keys::Return);
    WaitFor("SubForm:0");
    CloseTalks();
    WaitFor("GameForm");
    EXPECT_EQ(Screens::GetInstance().frmGame_->GetState(), GameForm::STATE_ITEMUSE);
}

TEST_F(ItemsTest, NobodyPaysForMoreThanThereIsRoomFor) {
    constexpr int PRICE = 100, MONEY = 10'000;
    ItemData& tool = FindItem([](const ItemData& item) { return item.type_ == ItemData::TYPE_BUSINESS; });
    tool.price_ = PRICE;
    tool.currencyType_ = ItemData::CURRENCYTYPE_MONEY;
    tool.sellGroup_ = 0;
    player.company.OnFlgSellStartGroup(0); // and everything is delivered
    // With 97 owned there is room for two more up to HAVE_MAX, although five are on offer and the
    // money would pay for all of them.
    tool.haveNum_ = 97;
    tool.restNum_ = 5;
    game.save.Long(GameSave::SAVEL_MONEY) = MONEY;
    Open(SubForm::TYPE_SHOP_ITEM2);
    CloseTalks();
    for (int press = 0; press < 5; ++press) host.Press(keys::Right);
    // Five presses to the right stop at 2. The purchase then leaves 3 on offer and costs 200 of
    // the 10'000.
    EXPECT_EQ(tool.tempShopUse, 2);
    host.Press(keys::Return);
    EXPECT_EQ(tool.haveNum_, ItemData::HAVE_MAX);
    EXPECT_EQ(tool.restNum_, 3);
    EXPECT_EQ(game.save.Long(GameSave::SAVEL_MONEY), MONEY - 2 * PRICE);
}

TEST_F(ItemsTest, CoinsAreBoughtAtOnceUpToTheMostThereCanBe) {
    const auto& [count, price] = ItemData::COIN_DATA[1];
    // The reference is bound to the saved sum itself, so money shows each payment. It is enough
    // for exactly two packs.
    const std::int64_t& money = game.save.Long(GameSave::SAVEL_MONEY) = 2 * price;
    // The first pack ends one below the limit. The second costs its full price, though only one
    // more coin fits.
    int& coins = player.purse.researchPoint_[Purse::RP_COIN] = Purse::RESEARCHPOINT_MAX - count - 1;
    Open(SubForm::TYPE_SHOP_COIN);
    Press({keys::Down, keys::Return});
    EXPECT_EQ(money, price);
    EXPECT_EQ(coins, Purse::RESEARCHPOINT_MAX - 1);
    Press({keys::Return});
    EXPECT_EQ(money, 0);
    EXPECT_EQ(coins, Purse::RESEARCHPOINT_MAX);
}

TEST_F(ItemsTest, ARowIsMarkedByATouchAndChosenByTheNextOne) {
    constexpr int FIRST_ROW = 99, ROW = 20, X = 100, MONEY = 100'000'000;
    const std::int64_t& money = game.save.Long(GameSave::SAVEL_MONEY) = MONEY;
    // The window hangs on the middle of the screen, so its top depends on the height of the view.
    const int top = GameView::GetInstance()->GetGameHeight() / 2 - 120;
    Open(SubForm::TYPE_SHOP_COIN);
    // Touching row 1 after row 0 only moves the mark. The touch after the loop hits the marked row
    // and buys.
    for (const int row : {0, 1}) {
        TapView(X, top + FIRST_ROW + row * ROW);
        EXPECT_EQ(window->select_, row);
        EXPECT_EQ(money, MONEY);
    }
    TapView(X, top + FIRST_ROW + ROW);
    EXPECT_LT(money, MONEY);
}

TEST_F(ItemsTest, OnlyTheButtonBuysWhatFingersChoose) {
    constexpr int TOP = 86, FIRST_ROW = TOP + 76, ROW = 19, ARROW = 210, NAMES = 80;
    for (ItemData& item : game.tables.itemData_)
        if (item.type_ == ItemData::TYPE_BUSINESS) item.restNum_ = 9, player.company.OnFlgSellStartGroup(item.sellGroup_);
    // Enough of both, so that neither currency stops a purchase.
    player.purse.researchPoint_[Purse::RP_HEART] = player.purse.researchPoint_[Purse::RP_COIN] = 1000;
    Open(SubForm::TYPE_SHOP_ITEM2);
    CloseTalks();
    // All stocks began at zero, so the sum of them is what has been bought.
    const auto bought = [&] {
        int count = 0;
        for (const ItemData& item : game.tables.itemData_) count += item.haveNum_;
        return count;
    };
    // One step for the first row and, below, one for the third. Moving to another row keeps the
    // amount of the first, so the button buys two items.
    TapView(ARROW, FIRST_ROW);
    TapView(NAMES, FIRST_ROW + 2 * ROW);
    EXPECT_EQ(window->select_, 2);
    TapView(ARROW, FIRST_ROW + 2 * ROW);
    EXPECT_EQ(bought(), 0);
    TapView(120, TOP + 222);
    EXPECT_EQ(bought(), 2);
}

TEST_F(ItemsTest, TheLastPressUsesThemUp) {
    // Nearly exhausted, so that the recovery can be seen.
    clerk->nowPhysical_ = 1;
    const struct {
        int use;
        int value;
        // Reads the value that the item is meant to change, so one loop can serve three different
        // effects.
        std::function<int()> effect;
    } cases[] = {{ItemData::USETYPE_STREN_SATISFACTION, 20, [&] { return clerk->GetSatisfaction(); }},
                 {ItemData::USETYPE_STREN_RECOVER, 20, [&] { return clerk->nowPhysical_; }},
                 {ItemData::USETYPE_CHANGE_GROWTYPE, 1, [&] { return clerk->growType_; }}};
    for (const auto& [use, value, effect] : cases) {
        ItemData& item = game.tables.itemData_[0];
        item.useType_ = use;
        item.useValue_ = value;
        item.haveNum_ = 3;
        const int before = effect();
        Screens::Push(window = MakeItemScene(clerk, item));
        host.Frames(8);
        // Before each of these three presses the value and the stock are still untouched; the
        // fourth press uses one item up and leaves two.
        for (int mark = 0; mark < 3; ++mark) {
            EXPECT_EQ(effect(), before);
            EXPECT_EQ(item.haveNum_, 3);
            host.Press(keys::Return);
        }
        host.Press(keys::Return);
        EXPECT_NE(effect(), before) << use;
        EXPECT_EQ(item.haveNum_, 2);
        CloseAll();
    }
}

} // namespace
} // namespace lumistra::test
