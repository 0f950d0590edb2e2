// What all windows have in common: where they stand, what they hide, when they begin, and how one hears of another.

#include "EventIds.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/GameView.h"
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/EventData.h"
#include "world/town/Store.h"

#include <cstdint>
#include <vector>

namespace lumistra::test {
namespace {

class SubFormTest : public WindowTest {
protected:
    // The view is as wide as a window, so x in the view is x in the window and Row() has to shift
    // only y.
    SubFormTest() : WindowTest({.width = 240, .height = 480}, Pictures::PAINTED) {}

    // The using declaration makes Origin() reachable by name, yet &Placed::Origin remains a
    // pointer to a member of SubForm. It can therefore be applied to any window from Make(), with
    // no cast to Placed.
    struct Placed : SubForm {
        using SubForm::Origin;
    };
    static CameraPoint OriginOf(int type, int x = 0, int y = 0) {
        constexpr int WIDTH = 240, HEIGHT = 280; // of the view
        return (*SubForm::Make(type, x, y).*&Placed::Origin)(WIDTH, HEIGHT);
    }
    // The middle of a row of the window.
    std::vector<engine::Pixel> Row(int row) const {
        // The 120 pixels from 60 to 179 leave out the sides of the window. Two such rows are equal
        // only if nothing in that stretch has changed.
        constexpr int LEFT = 60, RIGHT = 180, WINDOW = 240;
        const int y = (GameView::GetInstance()->GetGameHeight() - WINDOW) / 2 + row;
        std::vector<engine::Pixel> pixels;
        for (int x = LEFT; x < RIGHT; ++x) pixels.push_back(host.PixelAt(x, y));
        return pixels;
    }
};

TEST_F(SubFormTest, StandsInTheMiddle) {
    // In a view 280 high a window of 240 starts at (280 - 240) / 2 = 20, and a given y of 25 is
    // added to make 45. The settings stand at 17, and the main menu stays at the top whatever y it
    // is given.
    const struct {
        CameraPoint found, expected;
    } cases[] = {{OriginOf(SubForm::TYPE_CLERK_EMPLOY), {0, 20}},
                 {OriginOf(SubForm::TYPE_CLERK_EMPLOY, 0, 25), {0, 45}},
                 {OriginOf(SubForm::TYPE_CONFIG), {0, 17}},
                 {OriginOf(SubForm::TYPE_MAIN_MENU, 0, 25), {0, 0}}};
    for (const auto& [found, expected] : cases) {
        EXPECT_EQ(found.x, expected.x);
        EXPECT_EQ(found.y, expected.y);
    }
}

TEST_F(SubFormTest, AQuestionHidesTheListAndIsAnsweredAtOnce) {
    // A reference into the store itself, so the last check sees any change the window has made to
    // the fee.
    int& price = AppData::GetInstance().world.maps_.at(0)->store_->figures_.fees;
    price = 1000;
    Open(SubForm::TYPE_TICKET);
    host.Press(keys::Up);
    // Three pictures are compared: the list, the list with the question over it, and the list
    // again. The last must equal the first pixel by pixel, and the question must differ from both.
    const engine::Picture alone = host.Picture();
    host.Press(keys::Escape);
    ASSERT_EQ(TopForm(), "SubForm:1");
    host.Frames(2);
    const engine::Picture asked = host.Picture();
    host.Press(keys::Escape);
    host.Frames(2);
    EXPECT_EQ(host.Picture().pixels == alone.pixels, true);
    EXPECT_EQ(asked.pixels == alone.pixels, false);

    // Escape brings the question back. Return is then held for a single frame, which must be
    // enough to answer it and to close the list beneath, without waiting for a release.
    host.Press(keys::Escape);
    host.Frames(2);
    host.Hold(keys::Return);
    host.Frames(); // closes both windows
    host.Release(keys::Return);
    EXPECT_EQ(TopForm(), "GameForm");
    EXPECT_EQ(price, 1000);
}

TEST_F(SubFormTest, AFirstManagerStaysInSight) {
    constexpr int ABOVE = 32; // the message
    for (const bool isManager : {true, false}) {
        Open(isManager ? SubForm::TYPE_NEWGAME2 : SubForm::TYPE_NEWGAME);
        const auto alone = Row(ABOVE);
        Screens::Push(SubForm::MakeDialog("?"));
        host.Frames(2);
        // One comparison serves both cases: with the manager the row must look the same beneath
        // the dialog, and with the other window it must not.
        EXPECT_EQ(Row(ABOVE) == alone, isManager);
        EXPECT_FALSE(GameView::GetInstance()->GetComponent(GameView::ID_RECT, GameView::VALUE_SELECT | 1));
        CloseAll();
    }
}

TEST_F(SubFormTest, APaidPriceIsNoMissingOne) {
    constexpr int PRICE = 171, MOST_PRESSES = 50;
    AppData& game = AppData::GetInstance();
    std::int64_t& money = game.save.Long(GameSave::SAVEL_MONEY);
    // Sets the money to exactly the price and remembers it, so that paying leaves 0, the one
    // amount at which the loop below stops.
    const std::int64_t price = money = UserData::GetInstance().battle.GetStoreReBuildCost(*game.world.maps_.at(0)->store_);
    Open(SubForm::TYPE_EVENT_MANAGE_SURVIVAL);
    // The price is paid at some press on the way through the window, so Return is repeated until
    // the money is gone, 50 times at most.
    for (int i = 0; i < MOST_PRESSES && money > 0; ++i) host.Press(keys::Return);
    ASSERT_EQ(money, 0);
    // Taken with no money left, when the price could wrongly be shown as one that cannot be paid.
    // Once the money is back, the same row must look no different.
    const auto paid = Row(PRICE);
    money = price;
    host.Frames(2);
    ASSERT_TRUE(IsOpen());
    EXPECT_TRUE(Row(PRICE) == paid);
}

TEST_F(SubFormTest, WaitsAsLongAsItIsTold) {
    constexpr int WAIT = 5;
    Screens::Push(SubForm::MakeWait(WAIT));
    // With a wait of 5 the window is still on top after frames 1 to 4 and gone after the fifth.
    for (int frame = 1; frame < WAIT; ++frame) {
        host.Frames();
        EXPECT_EQ(TopForm(), "SubForm:7") << frame;
    }
    host.Frames();
    EXPECT_EQ(TopForm(), "GameForm");
}

TEST_F(SubFormTest, TalksFollowInTheOrderOfTheirScript) {
    constexpr int SPECIAL = SubForm::TALK_TYPE_SPCHARA, SELLER = 2, MAYOR = 5, PAUSE = 5;
    const Ref<EventData> event = New<EventData>();
    // The two entries differ in their speaker, the last value, which is how the test tells the
    // talks apart.
    event->execsScript_ = {{EventData::SCR_TALK_CHARA, 10, SPECIAL, SELLER}, {EventData::SCR_TALK_CHARA, 11, SPECIAL, MAYOR}};
    AppData& game = AppData::GetInstance();
    game.tables.eventData_[0] = event;
    game.events.eventNum_[0] = 0;
    WaitFor("SubForm:0");
    // Asks for the top form anew at each call, since the second talk is a window of its own.
    const auto talk = [] { return As<SubForm>(FormManager::GetInstance()->GetTopForm()); };
    // The reference keeps the first talk alive after it has closed, so it can still be asked
    // whether it is usable and be compared with its follower.
    const Ref<SubForm> first = talk();
    EXPECT_EQ(first->humanCharaIndex_, SELLER);
    while (first->CheckUsable()) host.Press(keys::Return);
    while (talk() == first) host.Frames();
    EXPECT_EQ(talk()->humanCharaIndex_, MAYOR);
    // A few frames may have run before the new talk is seen, so at least 3 of the 5 are expected
    // to be left.
    EXPECT_GE(talk()->wait_, PAUSE - 2) << "somebody else speaks: the picture rests";
}

TEST_F(SubFormTest, OnlyWhatIsLeftOpenIsSaidBySomebody) {
    constexpr int SECRETARY = -1, CLERK = 12;
    const struct {
        int event, speaker;
    } cases[] = {{EventIds::EVENT_SELECTION_PRI2, CLERK}, {EventIds::EVENT_NONE_MONEY, SECRETARY}};
    // Each event is run with the clerk offered as speaker. The first has left its speaker open and
    // takes the clerk; the second names its own and must keep it, type included.
    for (const auto& [event, speaker] : cases) {
        AppData::GetInstance().events.ExecEvent(event, {}, {}, {SubForm::TALK_TYPE_CHARA_UID, CLERK});
        const Ref<SubForm> talk = As<SubForm>(FormManager::GetInstance()->GetTopForm());
        EXPECT_EQ(talk->humanCharaIndex_, speaker);
        EXPECT_EQ(talk->humanCharaType_, speaker == CLERK ? SubForm::TALK_TYPE_CHARA_UID : SubForm::TALK_TYPE_SPCHARA);
        CloseAll();
    }
}

} // namespace
} // namespace lumistra::test
