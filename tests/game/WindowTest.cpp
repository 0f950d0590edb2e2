/*
 * Brings the whole program from the title to an open shop and lays single windows over its floor.
 * The constructor does this once for each test; Open then makes a window, pushes it and lets
 * frames pass until it shows, and CloseAll returns to the floor between windows. The window last
 * opened stays in a member, so tests can read its fields even after it has closed.
 */
#include "tests/game/WindowTest.h"

#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/TownForm.h"
#include "tests/game/AnyWindow.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

#include <cstdlib>

namespace lumistra::test {

WindowTest::WindowTest(const TestHost::Options& options, Pictures pictures) : GameRun(options, pictures) {
    WaitFor("TitleForm");
    AppData& game = AppData::GetInstance();
    // The new game needs a face before StartGame, as no player has chosen one.
    game.save.newGame_.newGame_faceImg_ = game.tables.guestData_[TestWorld::RowOf("guestData", "hero")]->faceImg_;
    TestWorld::StartGame();
    // The player has come from town, so that scripts may turn to it.
    UserData::GetInstance().camera.isTownField_ = true;
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmTown_);
    host.Frames();
    CloseAll();
}

// Another shop floor than that of an earlier window, too.
void WindowTest::CloseAll() {
    constexpr int UNTIL_IT_SHOWS = 5;
    AppData& game = AppData::GetInstance();
    if (game.world.maps_.empty()) TestWorld::StartGame(); // the player has given up the only shop
    GoToShopFloor();
    host.Frames(UNTIL_IT_SHOWS);
}

void WindowTest::Open(int type, const std::function<void(SubForm&)>& setFields) {
    const Ref<SubForm> made = MakeAnyWindow(type);
    // The fields are set before the window is pushed, so its first frame already sees them.
    if (setFields) setFields(*made);
    Open(made);
}
void WindowTest::Open(const Ref<SubForm>& told) {
    constexpr int UNTIL_IT_SHOWS = 8;
    window = told;
    Screens::Push(window);
    host.Frames(UNTIL_IT_SHOWS);
}

void WindowTest::Press(std::initializer_list<int> keys) {
    for (const int key : keys) host.Press(key);
}

void WindowTest::ShowPicture(const std::string& name) const {
    if (const char* folder = std::getenv("PICTURES")) host.Save(std::string(folder) + "/" + name + ".png");
}

} // namespace lumistra::test
