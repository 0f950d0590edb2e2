/*
 * Plays a small game and checks two sides of controller support: the stored list of hints that
 * show once, and the mapping of buttons together with the cursor on the screen. The canvas and the
 * preferences outlive the single steps, so each test puts the device, the button order and the
 * stored list back before it ends.
 */
#include "input/keys/Joystick.h"

#include "services/Preferences.h"
#include "tests/input/PlayedGame.h"

namespace lumistra::test {

namespace {

class JoystickTest : public PlayedGameTest {};

} // namespace

TEST_F(JoystickTest, AHintThatShowsOnceVanishesWhenItsFormNoLongerDrawsIt) {
    constexpr const char* STORED = "@ONCE_BUTTONS2";
    Joystick::ResetOnceButtons();
    game.onDraw = [](Graphics& g) { Joystick::ShowOnceButton(g, Joystick::Buttons::A, 10, 10, "help"); };
    host->Frames(2);
    EXPECT_TRUE(Joystick::GetOnceButtons().empty()) << "no controller";

    canvas.SetCurrentInputDevice(Canvas::InputDevices::Joystick);
    host->Frames(5);
    // The last field of the entry is 1 while the form draws the hint and falls to 0 after two
    // frames without it.
    EXPECT_EQ(Preferences::GetString(STORED), "0,GameForm_help,1");
    game.onDraw = nullptr;
    host->Frames(2);
    EXPECT_EQ(Preferences::GetString(STORED), "0,GameForm_help,0");
    Joystick::ResetOnceButtons();
    EXPECT_EQ(Preferences::GetString(STORED), "");
    canvas.SetCurrentInputDevice(Canvas::InputDevices::Unknown);
}

TEST_F(JoystickTest, ButtonsAreExchangedAndTheCursorStaysOnTheScreen) {
    canvas.SetJoystickKeyReverse(true);
    EXPECT_EQ(canvas.GetJoystickKeyOK(), Canvas::JOYSTICK_INDEX_B);
    EXPECT_EQ(canvas.GetJoystickKeyCancel(), Canvas::JOYSTICK_INDEX_A);
    canvas.SetJoystickKeyReverse(false);

    const auto controlOf = [](int key) { return Canvas::JOYSTICK_INPUTSYSTEM_CODE.at(Canvas::GetJoystickIndex(key)); };
    EXPECT_EQ(controlOf(Canvas::KEY_ZR), (Canvas::ControlName{"rightTrigger"}));
    EXPECT_EQ(controlOf(Canvas::KEY_RSTICK_DOWN), (Canvas::ControlName{"rightStick", "down"}));

    EXPECT_EQ(canvas.GetScreenCursor(), std::nullopt);
    canvas.ChangeControllerType();
    EXPECT_TRUE(canvas.IsScreenCursor());
    canvas.SetScreenCursor(2, 2000);
    // Both coordinates are limited: 2 rises to 8 and 2000 falls to 472.
    EXPECT_EQ(canvas.GetScreenCursor(), PointF(8, 472, 0));
    bool isSelected = false;
    // Gathered with |=, so one frame that sees the key is enough to fail the test.
    game.onUpdate = [&] { isSelected |= canvas.CheckKeyState(Canvas::KEY_SELECT); };
    host->Press(keys::Return);
    EXPECT_FALSE(isSelected) << "the key belongs to the cursor";
    canvas.ChangeControllerType();
    EXPECT_TRUE(canvas.IsJoystick());
}

} // namespace lumistra::test
