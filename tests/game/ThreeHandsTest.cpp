// Whatever the player can do is done with the mouse, with a finger and with keys.

#include "engine/Input.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/GamePad.h"
#include "game/map/GameView.h"
#include "game/start/TitleForm.h"
#include "graphics/screen/Canvas.h"
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

#include <functional>
#include <utility>
#include <vector>

namespace lumistra::test {
namespace {

enum Hand { MOUSE, FINGER, KEYS };
// The name goes into the failure trace, so that a report tells which hand failed.
constexpr std::pair<Hand, const char*> HANDS[] = {{MOUSE, "mouse"}, {FINGER, "finger"}, {KEYS, "keys"}};

// Runs the game in a window of 240 by 480 and lets one command be given in three ways. PlaceOf
// finds where something lies at this moment, Touch and Give act on it, and the GoTo helpers bring
// about the state that a command starts from.
class ThreeHandsTest : public WindowTest {
protected:
    ThreeHandsTest() : WindowTest({.width = 240, .height = 480}) {}

    // What is touched, by its id and value. Arrows beside a row belong to its left edge.
    struct Area {
        int id, value;
        enum Place { MIDDLE, LEFT_EDGE, ON_PAD } place = MIDDLE;
    };
    // One thing the player can do. The touches and the keys are two ways to the same end, and
    // isDone judges both by the state of the game instead of by the input. It has to be false
    // right after begin.
    struct Command {
        const char* name;
        std::function<void()> begin; // where it can be given
        std::vector<Area> touches;
        std::vector<int> keys;
        std::function<bool()> isDone;
    };

    // Looks up the component by id and value on the pad or in the view and turns a point inside it
    // into screen coordinates. One at x 10 and 40 wide gives 30 for MIDDLE and 14 for LEFT_EDGE.
    // Without such a component X is -1, which Give takes as a failure.
    static Point PlaceOf(const Area& area) {
        // The cast gives both branches a common type, as the two surfaces are of different
        // classes.
        SurfaceBase& surface =
            area.place == Area::ON_PAD ? static_cast<SurfaceBase&>(*GamePad::GetInstance()) : *GameView::GetInstance();
        const Ptr<TouchComponent> component = surface.GetComponent(area.id, area.value);
        if (!component) return {-1, -1, 0};
        constexpr int IN = 4;
        return surface.LocalTouchToScreen(component->x + (area.place == Area::LEFT_EDGE ? IN : component->width / 2),
                                          component->y + component->height / 2);
    }
    void Touch(Hand hand, const Point& at) {
        const auto x = static_cast<float>(at.X), y = static_cast<float>(at.Y);
        hand == MOUSE ? host.Click(x, y) : host.Tap(x, y);
        host.Frames(3);
    }
    // Each place is looked up just before its touch, because the touch before it may have brought
    // up another window. A failed ASSERT leaves only this method; the test goes on to ask isDone.
    void Give(const Command& command, Hand hand) {
        if (hand == KEYS) {
            for (const int key : command.keys) host.Press(key);
        } else {
            for (const Area& area : command.touches) {
                const Point at = PlaceOf(area);
                ASSERT_GE(at.X, 0) << "there is nothing to touch";
                Touch(hand, at);
            }
        }
        host.Frames(5);
    }
    // Presses, lets the frames pass and lets go again, so nothing stays held for the next hand.
    // The point is half way across the window of 240. The mouse has to be moved there before its
    // button goes down.
    void Hold(Hand hand, int frames) {
        if (hand == KEYS) host.Hold(keys::Return);
        if (hand == FINGER) host.Touch(0, 120, 200);
        if (hand == MOUSE) host.MoveMouse(120, 200), engine::Input::PushMouseButton(0, true);
        host.Frames(frames);
        if (hand == KEYS) host.Release(keys::Return);
        if (hand == FINGER) host.Lift(0);
        if (hand == MOUSE) engine::Input::PushMouseButton(0, false);
        host.Frames(2);
    }

    void GoToMenu() {
        FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmTitle_);
        host.Frames(3);
        host.Press(keys::Return); // past the logo
        host.Frames(2);
    }
    // Both places for games are taken.
    void GoToGames() {
        // A slot counts as taken when its date under false is not -1, which is what HasGame reads.
        // Both are written again each time, since the hand before may have deleted one.
        for (const int slot : {0, 1}) {
            game.system.Int(SystemSave::SaveDateSlot(slot, true)) = -1;
            game.system.Int(SystemSave::SaveDateSlot(slot, false)) = 101;
            game.system.Text(SystemSave::SaveMoneySlot(slot, false)) = "0";
        }
        game.system.Int(SystemSave::SYSSAVEI_CURRENT_SAVE) = 0;
        GoToMenu();
        host.Press(keys::Return);
        host.Frames(2);
    }
    bool HasGame(int slot) const { return game.system.Int(SystemSave::SaveDateSlot(slot, false)) != -1; }
    // Only the second game has left something.
    void AskForInheritance() {
        // The slot is 1 only while SetContinueGameData runs and then gets its former value back.
        const int slot = std::exchange(GameSave::currentSaveSlot_, 1);
        player.SetContinueGameData();
        GameSave::currentSaveSlot_ = slot;
        // The command is done when this is 1, so it must not keep the 1 that the hand before has
        // chosen.
        game.save.newGame_.refrectContinueGameDataSlot_ = -1;
        Open(SubForm::TYPE_SELECT_CONTINUEDATA);
    }

    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
};

TEST_F(ThreeHandsTest, EveryCommandIsGivenWithEachOfThem) {
    using View = GameView;
    // These values join a kind, VALUE_PAGE or VALUE_SELECT, with a small number by a bitwise or.
    // They must equal the component's own value, or PlaceOf finds nothing.
    constexpr int LANGUAGE_SIGN = 20160614, NEW_GAME = View::VALUE_PAGE | 2, DELETE = View::VALUE_PAGE | 3,
                  YES = View::VALUE_SELECT | 0, MUSIC = View::VALUE_SELECT | 4;
    const Area left = {GamePad::ID_SOFT1, Canvas::KEY_SOFT1, Area::ON_PAD},
               right = {GamePad::ID_SOFT2, Canvas::KEY_SOFT2, Area::ON_PAD};
    // Makes a question for later: the top form is read when isDone is called, not when the table
    // is built.
    const auto isOnTop = [](const char* form) { return [form] { return TopForm() == form; }; };
    const auto onFloor = [this] { CloseAll(); };
    // Touches name their targets directly, while keys first have to move the selection there. To
    // delete the second game, a finger touches YES at the end, where the keys go Left and then
    // Return.
    const Command COMMANDS[] = {
        // The title
        {"language",
         [this] { GoToMenu(); },
         {{View::ID_DLGSEL, LANGUAGE_SIGN}},
         {keys::Up, keys::Return},
         isOnTop("LanguageSelectForm")},
        {"high score", [this] { GoToMenu(); }, {{View::ID_TITLEMENU, 1}}, {keys::Down, keys::Return}, isOnTop("RankForm")},
        {"delete the second game",
         [this] { GoToGames(); },
         {{View::ID_DLGPAGE, Canvas::KEYID_RIGHT}, {View::ID_RECT, DELETE}, {View::ID_RECT, DELETE}, {View::ID_DLGSEL, YES}},
         {keys::Right, keys::Down, keys::Right, keys::Return, keys::Left, keys::Return},
         [this] { return HasGame(0) && !HasGame(1); }},
        {"a new game over another one",
         [this] { GoToGames(); },
         {{View::ID_RECT, NEW_GAME}, {View::ID_RECT, NEW_GAME}, {View::ID_DLGSEL, YES}},
         {keys::Down, keys::Return, keys::Left, keys::Return},
         isOnTop("SubForm:155")},
        {"take over what the second game has left",
         [this] { AskForInheritance(); },
         {{View::ID_DLGPAGE, View::VALUE_PAGE | 1}, {View::ID_RECT, YES}},
         {keys::Down, keys::Return},
         [this] { return game.save.newGame_.refrectContinueGameDataSlot_ == 1; }},
        // The views
        {"menu", onFloor, {right}, {keys::RightShift}, isOnTop("SubForm:2")},
        {"staff",
         onFloor,
         {right, {View::ID_MAINMENU, View::VALUE_SELECT | 1}, {View::ID_SLIST, View::VALUE_SELECT2 | 0}},
         {keys::RightShift, keys::Down, keys::Return, keys::Return},
         isOnTop("SubForm:25")},
        {"town",
         onFloor,
         {left, {View::ID_RECT, View::VALUE_MAPINDEX | Camera::MAPINDEX_TOWN}},
         {keys::LeftShift, keys::Right},
         isOnTop("TownForm")},
        {"faster time",
         [this] {
             // The hand before has left the speed at 1, so it goes back to 0 or the command would
             // seem done before it is given.
             CloseAll();
             game.save.Int(GameSave::SAVEI_GAME_SPEED) = 0;
         },
         {{View::ID_KEYCLICK, Canvas::KEYID_2}},
         {'2'},
         [this] { return game.save.Int(GameSave::SAVEI_GAME_SPEED) == 1; }},
        // Windows
        {"music",
         [this] {
             // From 3, one step down gives the 2 that isDone waits for. The four Downs lead to the
             // row that MUSIC names with its 4, and Left does what a touch on the minus does.
             Open(SubForm::TYPE_CONFIG);
             View::Set(View::VALUE_BGM_VOLUME, 3, nullptr);
         },
         {{View::ID_MINUS, MUSIC}},
         {keys::Down, keys::Down, keys::Down, keys::Down, keys::Left},
         [this] { return game.system.Int(SystemSave::SYSSAVEI_BGM_LEVEL) == 2; }},
        {"another one of the staff",
         [this] { Open(SubForm::TYPE_CLERK_INFO); },
         {{View::ID_DLGPAGE, View::VALUE_PAGE | 1}},
         {keys::LeftShift},
         [this] { return window->page_ == 1; }},
        {"another kind of work",
         [this] { Open(SubForm::TYPE_CLERK_INFO, [](SubForm& card) { card.scrollValue_ = 1; }); },
         {{View::ID_RECT_NOTSELECT, View::VALUE_SELECT | 2}},
         {keys::Down, keys::Down},
         [this] { return window->select_ == 2; }},
        {"another ability",
         [this] { Open(SubForm::TYPE_CLERK_PUP_EFF2); },
         {{View::ID_RECT_NOTSELECT, View::VALUE_SELECT | 1, Area::LEFT_EDGE}},
         {keys::Up, keys::Up, keys::Up},
         [this] { return window->select_ == 1; }},
        {"the end of a notice",
         [this] { Open(SubForm::TYPE_EVENT_GET_TOWNTENANT); },
         {{View::ID_DLGCMD, 0}, {View::ID_DLGCMD, 0}},
         {keys::Return, keys::Return},
         [this] { return !IsOpen(); }},
    };
    for (const Command& command : COMMANDS)
        for (const auto& [hand, name] : HANDS) {
            SCOPED_TRACE(std::string(command.name) + " with " + name);
            command.begin();
            // Without this a command that was already done would pass with no input at all.
            EXPECT_FALSE(command.isDone());
            Give(command, hand);
            EXPECT_TRUE(command.isDone()) << TopForm();
            // Comes after isDone, which may look at the open window, and brings even the commands
            // of the title back to the shop floor.
            CloseAll();
        }
}

// A window comes while the menu's wooden key is held. The next click on it opens the menu.
TEST_F(ThreeHandsTest, AKeyOfThePadIsNotHeldForEver) {
    const Area menu = {GamePad::ID_SOFT2, Canvas::KEY_SOFT2, Area::ON_PAD};
    for (const Hand hand : {MOUSE, FINGER}) {
        CloseAll();
        // The place is taken while the floor is on top and used again for the last touch, when the
        // dialog has gone.
        const Point key = PlaceOf(menu);
        const auto x = static_cast<float>(key.X), y = static_cast<float>(key.Y);
        if (hand == FINGER) host.Touch(0, x, y);
        if (hand == MOUSE) host.MoveMouse(x, y), engine::Input::PushMouseButton(0, true);
        host.Frames(2);
        Screens::Push(SubForm::MakeDialog("!"));
        host.Frames(4);
        // The hand lets go while the dialog is on top, so the pad has to forget the held key
        // although another window has come between.
        if (hand == FINGER) host.Lift(0);
        if (hand == MOUSE) engine::Input::PushMouseButton(0, false);
        host.Frames(4);
        host.Press(keys::Return);
        host.Frames(4);
        Touch(hand, key);
        EXPECT_EQ(TopForm(), "SubForm:2") << hand;
    }
}

// Each of these scenes lasts longer than the hand is held; then a press ends it.
TEST_F(ThreeHandsTest, HeldOnAnyOfThemASceneGoesFaster) {
    // The second number is how many frames the hand is held. It has to stay shorter than the scene
    // even at the faster pace, or IsOpen fails after Hold.
    const std::pair<int, int> SCENES[] = {{SubForm::TYPE_EVENT_ITEMUSE_PHYSICALRECOVER, 40}, {SubForm::TYPE_CLERK_PUP_EFF, 12}};
    for (const auto& [scene, frames] : SCENES)
        for (const auto& [hand, name] : HANDS) {
            SCOPED_TRACE(std::to_string(scene) + " with " + name);
            Open(scene);
            Hold(hand, frames);
            EXPECT_TRUE(IsOpen());
            // Read after the hold, which may itself have turned pages. The press then has to turn
            // one more or close the window.
            const int page = window->page_;
            host.Press(keys::Return);
            EXPECT_TRUE(!IsOpen() || window->page_ != page);
            CloseAll();
        }
}

} // namespace
} // namespace lumistra::test
