// From the start of the program to a shop that lives, by keys and by touches.

#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/start/BootForm.h"
#include "game/start/TitleForm.h"
#include "tests/game/GameRun.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/TownMapData.h"
#include "world/time/GameClock.h"

namespace lumistra::test {
namespace {

// Begins new games by keys and by touches and compares each with the same picture of a first shop.
// The games run one after another on the same global data, so the tests also show whether an
// earlier game leaves anything behind.
class FirstMinuteTest : public GameRun {
protected:
    static void ExpectFirstShop() {
        AppData& game = AppData::GetInstance();
        // Ends the check here if there is no shop, since the next lines look into the first one.
        ASSERT_EQ(game.world.maps_.size(), 1u);
        EXPECT_FALSE(game.world.maps_[0]->clerkList_.Elements().empty());
        EXPECT_EQ(Screens::GetInstance().frmGame_->GetState(), GameForm::STATE_MAIN);
        // All of the town's starting money must still be there, so opening the shop has cost
        // nothing.
        EXPECT_EQ(game.save.Long(GameSave::SAVEL_MONEY), UserData::GetInstance().mayor.GetTownMapData().initHaveMoney_)
            << "a free plot";
        constexpr int SIX_O_CLOCK = 6;
        EXPECT_EQ(GameClock::timeDay_disp_hour, SIX_O_CLOCK);
    }
};

TEST_F(FirstMinuteTest, FirstShopOpensByKeys) {
    BeginGame();
    ExpectFirstShop();
    const std::int64_t before = GameClock::Minutes();
    // 150 frames in all, with talks closed after every 15. The clock only has to move on; how far
    // does not matter.
    for (int i = 0; i < 10; ++i) {
        host.Frames(15);
        CloseTalks();
    }
    EXPECT_GT(GameClock::Minutes(), before);
}

TEST_F(FirstMinuteTest, FirstShopOpensByTouch) {
    GoToTitle();
    // Places are measured from the middle or the bottom of the view, so they move with its height:
    // at a height of 480 the middle is 240 and the top of windows 120.
    const int bottom = GameView::GetInstance()->GetGameHeight(), middle = bottom / 2, top = middle - 120; // of windows
    TapView(67, bottom - 52);                                                                             // start
    TapView(120, middle + 40);                                                                            // a new game
    WaitFor("SubForm:155");
    host.Frames(5);
    TapView(120, top + 181);
    WaitFor("SubForm:157");
    host.Frames(5);
    TapView(100, top + 75); // marks the first town
    TapView(100, top + 75); // and goes there
    WaitFor("SubForm:0");
    // The limit keeps a form that never comes from hanging the test. The touches after it then
    // miss, and a later check fails.
    for (int i = 0; i < 20 && TopForm() != "TownForm"; ++i) TapView(120, middle);
    host.Frames(5);
    TapView(120, middle); // the cursor's plot
    host.Frames(60);
    TapView(120, bottom - 92); // opens a shop there
    WaitFor("SubForm:0");
    for (int i = 0; i < 20 && TopForm() != "GameForm"; ++i) TapView(120, middle);
    ExpectFirstShop();
}

// A shop left over from the first game would make two in the list, which the check for exactly one
// shop finds.
TEST_F(FirstMinuteTest, SecondNewGameBeginsWithItsFirstShop) {
    BeginGame();
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmBoot_); // as after a change of language
    host.Frames(2);
    BeginGame();
    ExpectFirstShop();
}

// Coins are given to a game, the game is finished and the title comes back. The next new game
// offers to take the old one over, and the coins must still be there once the names are chosen.
TEST_F(FirstMinuteTest, FinishedGameIsCarriedOver) {
    BeginGame();
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    constexpr int COINS = 77;
    player.purse.researchPoint_[Purse::RP_COIN] = COINS;
    // The coins are set before this call, because the game that is carried over must have them.
    player.SetContinueGameData();
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmTitle_);
    host.Frames(2);
    GoToTitle();
    AskForNewGame(host);
    WaitFor("SubForm:164");
    host.Frames(5);
    host.Press(keys::Return); // takes it over
    WaitFor("SubForm:155");
    // The choice must be on record before the names are chosen, as the new game is made after
    // that.
    EXPECT_EQ(game.save.newGame_.refrectContinueGameDataSlot_, 0);
    ChooseNames();
    EXPECT_EQ(player.purse.researchPoint_[Purse::RP_COIN], COINS);
    // Forty presses at most, after which the next line tells which form the game got stuck in.
    for (int i = 0; i < 40 && TopForm() != "TownForm"; ++i) host.Press(keys::Return);
    EXPECT_EQ(TopForm(), "TownForm");
}

} // namespace
} // namespace lumistra::test
