// Who plays without services: nobody is asked for anything, nothing waits, and no way leads to what is not there.

#include "game/frame/FurtherScreens.h"
#include "game/frame/Screens.h"
#include "game/map/GameForm.h"
#include "game/menu/MenuEntries.h"
#include "game/start/BootForm.h"
#include "graphics/screen/Canvas.h"
#include "services/Http.h"
#include "tests/game/WindowTest.h"
#include "tests/online/GameServer.h"
#include "tests/support/NetworkUse.h"
#include "world/AppData.h"
#include "world/GameConstants.h"

namespace lumistra::test {
namespace {

class AloneTest : public GameRun {};

// Plays until the month changes and then looks at how often the network was used.
TEST_F(AloneTest, NobodyIsAskedInAMonth) {
    constexpr int MOST_FRAMES = 3000, NEARLY_A_WEEK = GameConstants::WEEK_SECOND - 1000;
    BeginGame();
    AppData& game = AppData::GetInstance();
    const int month = game.save.Int(GameSave::SAVEI_MONTH);
    for (int i = 0; i < MOST_FRAMES && game.save.Int(GameSave::SAVEI_MONTH) == month; ++i) {
        // Moves the clock close to the end of the week so that a month fits into 3000 frames. max
        // leaves a later time alone; setting it back each round would keep the week from ending.
        game.save.Int(GameSave::SAVEI_TIME) = std::max<int>(game.save.Int(GameSave::SAVEI_TIME), NEARLY_A_WEEK);
        // In the shop time just runs on; whatever else is on top gets a Return to send it away.
        if (TopForm() == "GameForm")
            host.Frames();
        else
            host.Press(keys::Return);
    }
    // The loop also ends when its frames run out, and then the count below would say little.
    EXPECT_NE(game.save.Int(GameSave::SAVEI_MONTH), month);
    EXPECT_EQ(CountNetworkUses(), 0);

    // The counterpart: one real request has to raise the count, or the 0 above would prove
    // nothing.
    const GameServer server;
    Http::Connect(server.Address() + "/any.php", std::nullopt, false);
    EXPECT_GT(CountNetworkUses(), 0) << "requests would have been seen";
}

TEST_F(AloneTest, NoFrameOfTheBootWaitsForAnAdvert) {
    const BootForm& boot = *Screens::GetInstance().frmBoot_;
    EXPECT_TRUE(host.Until([&] {
        // Checked at each poll on the way to the title, not just once at the end.
        EXPECT_FALSE(boot.IsLoadingAdvert());
        return TopForm() == "TitleForm";
    }));
}

TEST_F(AloneTest, TheTitleShowsNoWayToAService) {
    constexpr int LONG = 100;
    GoToTitle();
    // A missing label and an empty one count as the same.
    EXPECT_EQ(Canvas::GetInstance().GetSoftLabelL().value_or(""), "");
    host.Hold('#');
    host.Frames(LONG);
    host.Release('#');
    EXPECT_EQ(TopForm(), "TitleForm");
}

class AloneInTheShopTest : public WindowTest {
protected:
    static std::string LeftLabel() { return Canvas::GetInstance().GetSoftLabelL().value_or(""); }
};

TEST_F(AloneInTheShopTest, NoWayLeadsToAService) {
    Open(SubForm::TYPE_MAIN_MENU);
    // Goes down to the entry MENU_ELSE, so that Return tries that one; the two keypad keys are
    // pressed in the same menu.
    for (int i = 0; i < MenuEntries::MENU_ELSE; ++i) host.Press(keys::Down);
    for (const auto key : {keys::Return, keys::Keypad4, keys::Keypad5}) {
        host.Press(key);
        EXPECT_EQ(LeftLabel(), "セーブ");
        // Had a key led anywhere, another form would be on top or the left label would have
        // changed.
        EXPECT_EQ(TopForm(), "SubForm:2");
    }
    CloseAll();
    for (const int shop : {SubForm::TYPE_SHOP_ITEM, SubForm::TYPE_SHOP_COIN}) {
        Open(shop);
        EXPECT_EQ(LeftLabel(), "") << shop;
        CloseAll();
    }
    Open(FurtherScreens::TYPE_REVIEW);
    // Opening it is asked for like any other window, yet none may remain.
    EXPECT_FALSE(IsOpen()) << "nobody asks for a review";
}

// The withdrawn sharing ends by itself, and the shop can be saved.
TEST_F(AloneInTheShopTest, PhotosEndInTheSaveWindow) {
    Open(SubForm::TYPE_MAIN_MENU);
    host.Press(keys::Keypad3);
    // The key does start the capture; it is the Return after it that leads on to saving.
    EXPECT_EQ(Screens::GetInstance().frmGame_->GetState(), GameForm::STATE_CAPTURE);
    host.Press(keys::Return);
    WaitFor("SubForm:6");
}

} // namespace
} // namespace lumistra::test
