/*
 * Plays through the title twice after a game has left its hero behind, once taking the hero over
 * and once starting afresh. The hero being prepared sits in the static data_heroCharaData_, so
 * values from the first pass would show in the second if they were not replaced.
 */
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/start/TitleForm.h"
#include "tests/game/GameRun.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

namespace lumistra::test {
namespace {

class CarryOverTest : public GameRun {
protected:
    // From the title, or its places for games, to the question that comes once a game has left something.
    void BeginAnew() {
        constexpr int PRESSES = 2;
        // Stops pressing as soon as the question is on top, since one more Return would answer it.
        for (int i = 0; i < PRESSES && TopForm() != "SubForm:164"; ++i) host.Press(keys::Return);
        WaitFor("SubForm:164");
    }
    static GuestData& Hero() { return *UserData::GetInstance().staff.clerkDataList_.FirstElement(); }
};

TEST_F(CarryOverTest, WhoStaysBehindLeavesTheNextGameFresh) {
    BeginGame();
    Hero().lv_ = 30;
    Hero().name1_ = "ナナ";
    UserData::GetInstance().SetContinueGameData();
    AppData::GetInstance().save.EraseGame(0, true);
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmTitle_);
    GoToTitle();

    BeginAnew();
    host.Press(keys::Return); // take over
    WaitFor("SubForm:155");
    EXPECT_EQ(GuestData::data_heroCharaData_->lv_, 30);
    // Leaving here uses nothing up: the same question has to come again below.
    host.Press(keys::Escape);
    GoToTitle();

    BeginAnew();
    host.Press(keys::Right); // begin afresh
    host.Press(keys::Return);
    WaitFor("SubForm:155");
    EXPECT_EQ(GuestData::data_heroCharaData_->name1_, GuestData::NEWGAME_FAMILYNAME);
    ChooseShop();
    // The name was checked before the shop was chosen; this looks at the hero of the game that
    // really began.
    EXPECT_EQ(Hero().lv_, GuestData::INIT_HERO_CLERKLV);
}

} // namespace
} // namespace lumistra::test
