/*
 * Boots the whole program on a test host and steers it as a player would, by keys and taps.
 * TopForm tells which form is on top, and WaitFor runs frames until the expected one is there.
 * From the title to the first shop the helpers form a chain, BeginGame calling ChooseShop and that
 * ChooseNames, so each relies on the form at which the one before it stopped.
 */
#include "tests/game/GameRun.h"

#include "app/FormBase.h"
#include "engine/Renderer.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/start/TitleForm.h"
#include "native/desktop/DesktopPlugin.h"
#include "tests/support/ApplicationRun.h"
#include "text/language/Language.h"
#include "world/AppData.h"

#include <cstdlib>

namespace lumistra::test {

GameRun::GameRun(const TestHost::Options& options, Pictures pictures) : host(options) {
    // It is enough that PICTURES is set: with the value 0 everything is painted too.
    engine::Renderer::SetPainting(pictures == Pictures::PAINTED || std::getenv("PICTURES"));
    Language::InitStaticFields();
    native::DesktopPlugin::Install({"lumistra"});
    host.folder.UsePackedContent();
    host.Start<ApplicationRun>(game);
}

// The program ends while game still exists. After this body game is destroyed first and then host,
// which is declared before it.
GameRun::~GameRun() {
    host.End();
}

std::string GameRun::TopForm() {
    FormManager& forms = *FormManager::GetInstance();
    if (forms.GetFormsNum() == 0) return {};
    const Ref<SubForm> window = As<SubForm>(forms.GetTopForm());
    return window ? "SubForm:" + std::to_string(window->type_) : forms.GetTopForm()->ClassName();
}

// The ASSERT leaves only this function, so after a failure the caller still presses its next keys.
void GameRun::WaitFor(const std::string& form) {
    ASSERT_TRUE(host.Until([&] { return TopForm() == form; })) << form << " does not come; " << TopForm() << " is on top";
    host.Frames(2); // in which it begins
}

void GameRun::GoToTitle() {
    WaitFor("TitleForm");
    constexpr int LOGO = 80;
    host.Frames(LOGO);
}

// With no talk open nothing is pressed. After 200 presses it gives up without a word, and the
// caller's next WaitFor reports what is still on top.
void GameRun::CloseTalks() {
    constexpr int MOST = 200;
    host.Frames(2);
    for (int i = 0; i < MOST && TopForm() == "SubForm:0"; ++i) host.Press(keys::Return);
}

void GameRun::BeginGame() {
    GoToTitle();
    AskForNewGame(host);
    WaitFor("SubForm:155");
    ChooseShop();
}

void GameRun::AskForNewGame(TestHost& host) {
    host.Press(keys::Return); // start
    AppData& app = AppData::GetInstance();
    // A date of -1 marks an empty slot. With both games there and page 0 shown, Down is pressed
    // twice before Return.
    const bool hasGame = app.system.Int(SystemSave::SYSSAVEI_AUTO1_DATE) != -1,
               isSaved = app.system.Int(SystemSave::SYSSAVEI_SAVE1_DATE) != -1;
    if (hasGame) host.Press(keys::Down); // the cursor stands on it
    if (isSaved && Screens::GetInstance().frmTitle_->GetTouchValue(GameView::VALUE_PAGE, 0) == 0)
        host.Press(keys::Down); // and then on this one
    host.Press(keys::Return);   // a new one
    if (!hasGame) return;
    host.Press(keys::Left); // over the old one: yes
    host.Press(keys::Return);
}

void GameRun::ChooseNames() {
    host.Press(keys::Up); // to the button
    host.Press(keys::Return);
    WaitFor("SubForm:157");
    host.Press(keys::Return);
    WaitFor("SubForm:0");
}

void GameRun::ChooseShop() {
    ChooseNames();
    CloseTalks();
    WaitFor("TownForm");
    host.Frames(5);
    host.Press(keys::Return); // the plot at the cursor
    host.Frames(60);
    host.Press(keys::Return); // a shop there
    WaitFor("SubForm:0");
    CloseTalks();
    WaitFor("GameForm");
}

void GameRun::TapView(int x, int y) {
    const GameView& view = *GameView::GetInstance();
    // The ratio is in percent: at 200, with the view's left edge at 10, x = 30 is tapped at 10 + 2
    // * 30 = 70.
    const float scale = view.GetScaleRatio() / 100;
    host.Tap(static_cast<float>(view.GetX()) + scale * static_cast<float>(x),
             static_cast<float>(view.GetY()) + scale * static_cast<float>(y));
}

} // namespace lumistra::test
