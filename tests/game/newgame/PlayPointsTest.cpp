/*
 * Walks through the window that turns a game's results into points and checks that the high score
 * changes with the last step, not before.
 */
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/time/GameClock.h"

namespace lumistra::test {
namespace {

class PlayPointsTest : public WindowTest {};

TEST_F(PlayPointsTest, FameAndSalesBringPoints) {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    player.company.figures_.fame = 1234;
    player.staff.leaveStoreSale_ = 6789000;
    GameClock::lastYear.income = 50000000;
    Open(SubForm::TYPE_PLAYPOINT);
    Press({keys::Return, keys::Return}); // to the sales, to the sum
    EXPECT_NE(game.system.GetHighScore(), 18018);
    ShowPicture("points");
    Press({keys::Return});
    // Fame counts tenfold, 1234 * 10 = 12340. Both sales together are 56789000, and divided by
    // 10000 they give 5678, the rest being dropped.
    EXPECT_EQ(game.system.GetHighScore(), 12340 + 5678);
    EXPECT_EQ(game.system.Text(SystemSave::SYSSAVES_HIGHSCORE_NAME), game.save.Text(GameSave::SAVES_NAME));
    host.Frames(2);
    ShowPicture("points scored");
    EXPECT_TRUE(IsOpen());
    TapView(120, 86 + 132); // back
    EXPECT_FALSE(IsOpen());
}

} // namespace
} // namespace lumistra::test
