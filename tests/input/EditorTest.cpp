// What developers have while the program runs in the engine's editor.

#include "base/TimeUtil.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/KeyValueStore.h"
#include "input/keys/KInput.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/DisplayMetrics.h"
#include "tests/input/PlayedGame.h"
#include "tests/input/Squares.h"

namespace lumistra::test {

namespace {

// Hands true to the base, unlike the tests in the other suites. The destructor sets the clock's
// offset back because it is static, and does so even when a test ends early.
class EditorTest : public PlayedGameTest {
protected:
    EditorTest() : PlayedGameTest(true) {}
    ~EditorTest() override { TimeUtil::TimeOffset = 0; }

    // Gives the key state of the one frame in which the key is held.
    int StateWith(int key) {
        int state = 0;
        game.onUpdate = [&] { state = canvas.GetKeyState(); };
        host->Hold(key);
        host->Frames();
        host->Release(key);
        // The handler has to go before the next frame: that one reads the release and would
        // overwrite the state. It also refers to a local that ends with this call.
        game.onUpdate = nullptr;
        host->Frames();
        return state;
    }
    void HoldRight(bool isHeld) {
        engine::Input::PushMouseButton(1, isHeld);
        host->Frames();
    }
};

constexpr int Button(int number) {
    // Developers count buttons from 1 and the codes begin at 0, so Button(13) is JoystickButton0 +
    // 12.
    return keys::JoystickButton0 + number - 1;
}

} // namespace

TEST_F(EditorTest, CommandKeysMoveWhereDevelopersNeedThem) {
    // With the command keys on, paint mode moves the first soft key from Shift to Ctrl, since
    // Shift then belongs to drawing. With them off, neither gives a key and Z loses its select.
    const struct {
        const char *metaKeys, *paintMode;
        int shift, ctrl, z, x;
    } cases[] = {
        {"on", "off", Canvas::KEY_SOFT1, 0, Canvas::KEY_SOFT3 | Canvas::KEY_SELECT, 0},
        {"on", "on", 0, Canvas::KEY_SOFT1, Canvas::KEY_SOFT3 | Canvas::KEY_SELECT, 0},
        {"off", "off", 0, 0, Canvas::KEY_SOFT3, 0},
    };
    for (const auto& test : cases) {
        engine::KeyValueStore::SetText("DEVCMD_METAKEY", test.metaKeys);
        engine::KeyValueStore::SetText("DEVCMD_PAINTMODE", test.paintMode);
        SCOPED_TRACE(std::string(test.metaKeys) + " " + test.paintMode);
        EXPECT_EQ(StateWith(keys::LeftShift), test.shift);
        EXPECT_EQ(StateWith(keys::LeftCtrl), test.ctrl);
        EXPECT_EQ(StateWith('z'), test.z);
        EXPECT_EQ(StateWith('x'), test.x);
    }
    // The store is shared, so both settings have to be removed for the tests that follow.
    engine::KeyValueStore::Delete("DEVCMD_METAKEY");
    engine::KeyValueStore::Delete("DEVCMD_PAINTMODE");
}

TEST_F(EditorTest, ControllerButtonsStandForKeys) {
    // Covers what a hand-written file may hold: blanks around the sign, an empty line, a missing
    // value or sign, an unknown name and a carriage return. Numbers are stored one lower, so 13
    // becomes "12". A 0 means no button and leaves the text empty, and a word such as trigger is
    // kept.
    constexpr std::string_view FILE = "Up = 13\nA=1\n\nB=0\nL=\nR\nwhatever=3\nNum7=20\r\nMode=trigger";
    engine::Files::Write(engine::Files::DataFolder() + "/" + std::string(EditorPad::FILE_NAME), AsBytes(FILE));
    EditorPad& pad = canvas.GetEditorPad() = EditorPad::Load();
    EXPECT_EQ(pad.Up, "12");
    EXPECT_EQ(pad.A, "0");
    EXPECT_EQ(pad.B + pad.L + pad.R, "");
    EXPECT_EQ(pad.Num7, "19");
    EXPECT_EQ(pad.Mode, "trigger");
    EXPECT_EQ(pad.ButtonOf(keys::KeypadEnter), "0");

    EXPECT_EQ(StateWith(Button(13)), Canvas::KEY_UP);
    // No frame has run since StateWith read the release, so the button still counts as just let
    // go.
    EXPECT_TRUE(EditorPad::GetKeyUp(pad.Up));
    EXPECT_EQ(StateWith(Button(1)), Canvas::KEY_SELECT);
    EXPECT_EQ(StateWith(Button(3)), 0);
    // The canvas keeps this pad, so it is emptied again.
    pad = {};
}

TEST_F(EditorTest, ADoubleClickThatIsHeldTurnsTheClock) {
    constexpr std::int64_t MINUTE = 60000;
    int digits = 0;
    game.onUpdate = [&] { digits += canvas.CheckKeyPulse(Canvas::KEY_4); };
    HoldRight(true);
    EXPECT_TRUE(canvas.IsGameSkip());
    EXPECT_FALSE(canvas.IsTimeSkip());
    HoldRight(false);
    EXPECT_EQ(digits, 1);
    // Coming soon after the first click, this press turns the clock instead of skipping through
    // the game. It also gives no digit, so digits remains 1 to the end.
    HoldRight(true);
    EXPECT_TRUE(canvas.IsTimeSkip());
    EXPECT_FALSE(canvas.IsGameSkip());
    host->Frames(19);
    // At first a frame adds one minute. The next two add five each, which makes 29.
    EXPECT_EQ(TimeUtil::TimeOffset, 19 * MINUTE);
    host->Frames(2);
    EXPECT_EQ(TimeUtil::TimeOffset, 29 * MINUTE);
    EXPECT_EQ(host->PixelAt(135, 240 - 8), (engine::Pixel{255, 0, 0, 255})) << "the frame around the time";
    HoldRight(false);
    EXPECT_FALSE(canvas.IsTimeSkip());
    host->Frames(5);
    // The frame of the release added one last step of five, 29 + 5 = 34, and the five frames after
    // it add nothing.
    EXPECT_EQ(TimeUtil::TimeOffset, 34 * MINUTE);
    EXPECT_EQ(digits, 1);

    HoldRight(true);
    host->Frames(4); // too slow
    HoldRight(false);
    HoldRight(true);
    EXPECT_FALSE(canvas.IsTimeSkip());
    HoldRight(false);
}

// It answers as one of the old phones whose status bar shifts the fingers.
TEST_F(EditorTest, FingersAreReadBelowAnOldStatusBar) {
    float y = 0;
    game.onRecord = [&](const MotionEvent& event) { y = event.GetY(); };
    host->Tap(50, 60);
    // The tap was at 60, and the bar's height is added to it. y keeps the value of the last
    // record.
    EXPECT_FLOAT_EQ(y, 60 + 25 * DisplayMetrics::Density);
}

TEST_F(EditorTest, WithShiftTheMouseDrawsRectangles) {
    engine::KeyValueStore::SetText("DEVCMD_PAINTMODE", "on");
    Config::DEBUG = true;
    int records = 0;
    game.onRecord = [&](const MotionEvent&) { ++records; };
    // The button goes down, moves and goes up in frames of their own, so that the drag is seen as
    // three steps.
    const auto drag = [&] {
        host->MoveMouse(50, 60);
        engine::Input::PushMouseButton(0, true);
        host->Frames();
        host->MoveMouse(100, 90);
        host->Frames();
        engine::Input::PushMouseButton(0, false);
        host->Frames();
    };
    host->Hold(keys::LeftShift);
    drag();
    host->Release(keys::LeftShift);
    host->Frames();
    // With Shift held, drawing keeps the mouse to itself. The second drag, without Shift, reaches
    // the game again.
    EXPECT_EQ(records, 0);
    constexpr engine::Pixel RED{255, 0, 0, 255};
    // These are the middles of the four sides. The frame lies just around the dragged area from
    // 50,60 to 100,90: its left and top are one pixel before the start, its right and bottom on
    // the end itself.
    for (const auto& [x, y] : {std::pair{49, 75}, {100, 75}, {75, 59}, {75, 90}}) EXPECT_EQ(host->PixelAt(x, y), RED);
    drag();
    EXPECT_GT(records, 0);
    Config::DEBUG = false;
    engine::KeyValueStore::Delete("DEVCMD_PAINTMODE");
}

TEST_F(EditorTest, AClickMovesTheNotchOfAPhone) {
    const Squares pictures;
    const SurfaceBase& surface = *canvas.GetSurfaceManager()->GetSurfaceList().front();
    const auto notch = [&] {
        host->Frames(2);
        // The notch's picture is looked for 80 pixels from either end at half the height, and it
        // must be at exactly one of them.
        const bool isLeft = host->PixelAt(80, 1125 / 2).r > 0, isRight = host->PixelAt(2436 - 80, 1125 / 2).r > 0;
        EXPECT_NE(isLeft, isRight);
        EXPECT_EQ(surface.GetSensorHousing(), isLeft ? Alignment::Left : Alignment::Right);
        return surface.GetBezellessSafeArea();
    };
    host->Resize(1125, 2436);
    host->Frames(2);
    EXPECT_EQ(surface.GetSensorHousing(), Alignment::Top);
    // Upright, the notch is at the top and this padding is zero. It appears once the screen lies
    // on its side.
    EXPECT_EQ(surface.GetBezellessSafeArea(), Padding(0));

    // The 90 follows the notch from side to side, while the 63 at the bottom stays.
    const Padding left(90, 0, 0, 63), right(0, 0, 90, 63);
    host->Resize(2436, 1125);
    EXPECT_EQ(notch(), left);
    host->Click(60, 250);
    EXPECT_EQ(notch(), left) << "above it";
    host->Click(60, 300);
    EXPECT_EQ(notch(), right);
    // The notch has left this place, so the same click now does nothing. To bring it back, the
    // click has to hit it on the right, 70 pixels from that edge.
    host->Click(60, 300);
    EXPECT_EQ(notch(), right);
    host->Click(2366, 870);
    EXPECT_EQ(notch(), left);
}

} // namespace lumistra::test
