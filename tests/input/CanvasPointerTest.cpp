// Fingers and the mouse on their way to the surfaces.

#include "base/StringUtil.h"
#include "engine/Input.h"
#include "input/surface/MotionEvent.h"
#include "services/Config.h"
#include "tests/input/PlayedGame.h"
#include "tests/input/Squares.h"

#include <string>

namespace lumistra::test {

namespace {

// "DOWN 0:10,20" for each record: the action, and number and place of every pointer. The mouse is a finger with an M.
std::string Describe(const MotionEvent& event) {
    // The order is that of the action codes in the low byte. Higher bits are printed after a slash
    // when they are not zero: 517 is 2 * 256 + 5 and gives "POINTER_DOWN/2".
    static constexpr const char* ACTIONS[] = {"DOWN", "UP", "MOVE", "CANCEL", "OUTSIDE", "POINTER_DOWN", "POINTER_UP"};
    std::string text = ACTIONS[event.GetAction() & 255];
    if (const int fingers = event.GetAction() >> 8) text += "/" + std::to_string(fingers);
    for (int i = 0; i < event.GetPointerCount(); ++i) {
        text += " " + std::to_string(event.GetPointerId(i)) + (event.IsMousePointer() ? "M:" : ":") +
                std::to_string(ToInt(event.GetX(i))) + "," + std::to_string(ToInt(event.GetY(i)));
    }
    return text;
}

// Gathers what the game is told about pointers as one line of text, so that a test can compare
// kind, order and place at once. A test that sets its own onRecord no longer fills this text.
class CanvasPointerTest : public PlayedGameTest {
protected:
    CanvasPointerTest() {
        game.onRecord = [this](const MotionEvent& event) { util::StringUtil::JoinTo(records_, "; ", Describe(event)); };
    }
    std::string Records(int frames = 1) {
        host->Frames(frames);
        // Taking the text also empties it, so a call returns what came since the last one. With 0
        // frames it just reads, or throws away, what is already there.
        return std::exchange(records_, "");
    }

private:
    std::string records_;
};

} // namespace

TEST_F(CanvasPointerTest, TheFirstFingerStandsForTheTouchUnlessAnotherMoves) {
    host->Touch(7, 10, 20);
    host->Touch(3, 30, 40);
    // The host's numbers 7 and 3 become 0 and 1 in the order of landing. The value after the slash
    // is the bit of the finger concerned, 1 << 1 here and 1 << 2 for the third.
    EXPECT_EQ(Records(), "DOWN 0:10,20; POINTER_DOWN/2 1:30,40");
    host->Touch(7, 12, 20);
    host->Touch(5, 50, 60);
    // The new finger is reported first and by itself. The movement that follows lists the two
    // older ones, although one of them kept still.
    EXPECT_EQ(Records(), "POINTER_DOWN/4 2:50,60; MOVE 0:12,20 1:30,40");
    EXPECT_EQ(Records(), "");
    host->Lift(5);
    EXPECT_EQ(Records(), "UP 2:50,60");
    host->Lift(7);
    host->Lift(3);
    // Both leave in the same frame. The later finger goes first, so that the closing UP belongs to
    // finger 0.
    EXPECT_EQ(Records(), "POINTER_UP/2 1:30,40; UP 0:12,20");
}

TEST_F(CanvasPointerTest, ForDevelopersAThirdFingerEndsTheTouch) {
    Config::DEBUG = true;
    host->Touch(0, 10, 20);
    host->Touch(1, 30, 40);
    Records();
    host->Touch(2, 50, 60);
    // The cancel lists the two fingers known so far; the third never appears in a record.
    EXPECT_EQ(Records(), "CANCEL 0:10,20 1:30,40");
    host->Lift(2);
    host->Touch(0, 70, 80);
    EXPECT_EQ(Records(2), "") << "not before all are lifted";
    host->Lift(0);
    // The last finger is up now, but that too stays silent. The next touch begins from the start
    // as number 0.
    host->Lift(1);
    EXPECT_EQ(Records(2), "");
    host->Touch(0, 10, 20);
    EXPECT_EQ(Records(), "DOWN 0:10,20");
    host->Lift(0);
    Config::DEBUG = false;
}

TEST_F(CanvasPointerTest, ATouchLeavesARippleForHalfASecond) {
    const Squares pictures;
    Config::TOUCH_EFFECT_FPS = 20;
    host->Touch(0, 100, 100);
    int shown = 0;
    // Twenty frames of 0.05 seconds make one second. The finger stays down throughout, so the
    // ripple has to end by its own time.
    for (int frame = 0; frame < 20; ++frame) {
        host->Frames();
        shown += host->PixelAt(100, 100).r > 0;
    }
    EXPECT_EQ(shown, 9);
    Config::TOUCH_EFFECT_FPS = 0;
}

TEST_F(CanvasPointerTest, AMovementIsToldWithItsLength) {
    std::vector<float> moved;
    game.onRecord = [&](const MotionEvent& event) { moved = {event.GetDeltaX(), event.GetDeltaY(), event.GetDeltaTime()}; };
    host->Touch(0, 100, 100);
    host->Frames();
    EXPECT_EQ(moved, (std::vector<float>{0, 0, 0.05f}));
    host->Touch(0, 103, 104);
    host->Frames();
    // The finger went 3 to the right and 4 down, and down is negative in the delta.
    EXPECT_EQ(moved, (std::vector<float>{3, -4, 0.05f}));
    host->Touch(0, 103.5f, 104);
    host->Frames();
    // A movement this small arrives multiplied by the frame time, 0.5 * 0.05 = 0.025, whereas the
    // 3 above arrived whole. The product is written out so that the exact comparison of floats
    // holds.
    EXPECT_EQ(moved, (std::vector<float>{0.5f * 0.05f, 0, 0.05f}));
    host->Lift(0);
}

TEST_F(CanvasPointerTest, AfterAClearingPointersCountWithTheirNextPress) {
    host->Touch(0, 10, 10);
    host->Frames();
    canvas.ClearKeyBuffer();
    // Drops the records up to the clearing, so that the checks below see what the finger does
    // afterwards.
    Records(0);
    host->Touch(0, 50, 50);
    EXPECT_EQ(Records(2), "");
    host->Lift(0);
    EXPECT_EQ(Records(2), "");
    host->Touch(0, 20, 20);
    EXPECT_EQ(Records(), "DOWN 0:20,20");
    host->Lift(0);
    host->Frames(2);
    Records();

    host->MoveMouse(30, 30);
    engine::Input::PushMouseButton(0, true);
    EXPECT_EQ(Records(), "DOWN 0M:30,30");
    canvas.ClearKeyBuffer();
    host->MoveMouse(60, 60);
    // The mouse's touch is cancelled at its last reported place, 30,30, and not where it has moved
    // since. Its release then goes unreported.
    EXPECT_EQ(Records(2), "CANCEL 0M:30,30");
    engine::Input::PushMouseButton(0, false);
    EXPECT_EQ(Records(2), "");
}

TEST_F(CanvasPointerTest, TheMouseIsAFingerWhileItsButtonIsHeld) {
    host->MoveMouse(10, 20);
    EXPECT_EQ(Records(2), "");
    engine::Input::PushMouseButton(0, true);
    EXPECT_EQ(Records(), "DOWN 0M:10,20");
    host->MoveMouse(10.5f, 20.5f);
    // Half a unit is too little to be reported. The next step is, and once, although two frames
    // pass.
    EXPECT_EQ(Records(2), "");
    host->MoveMouse(12, 20);
    EXPECT_EQ(Records(2), "MOVE 0M:12,20");
    engine::Input::PushMouseButton(0, false);
    EXPECT_EQ(Records(2), "UP 0M:12,20");
    host->Click(10, 10, 1);
    EXPECT_EQ(Records(), "") << "no area takes the secondary button";
}

TEST_F(CanvasPointerTest, TheWheelZoomsWithTwoFingersThatAreLiftedAfterAWhile) {
    game.wheelMode = Canvas::MOUSEWHEEL_ZOOM;
    host->MoveMouse(10, 20);
    host->Wheel(2);
    // The fingers start at a fifth and four fifths of the width of 270, at half the height,
    // wherever the mouse is. Two notches move the second by 40, from 216 to 256.
    EXPECT_EQ(Records(0), "DOWN 0M:54,240; POINTER_DOWN/1 0M:54,240 1M:216,240; MOVE 0M:54,240 1M:256,240");
    host->Wheel(-10);
    // Ten notches back at 20 each: 256 - 200 = 56. The fingers are still down, so there is no new
    // DOWN.
    EXPECT_EQ(Records(0), "MOVE 0M:54,240 1M:56,240");
    EXPECT_EQ(Records(9), "");
    EXPECT_EQ(Records(2), "POINTER_UP/1 0M:54,240 1M:56,240");
    host->Wheel(1);
    Records(0);
    engine::Input::PushMouseButton(0, true);
    // Twelve frames are longer than the wait seen above, so a late lifting of the zoom's fingers
    // would show up here.
    EXPECT_EQ(Records(12), "DOWN 0M:10,20") << "a press ends the zoom at once";
    engine::Input::PushMouseButton(0, false);
}

TEST_F(CanvasPointerTest, KnowsWhatThePlayerPlaysWith) {
    const auto device = [&] {
        // The device is asked for after two more frames, so it has to be remembered once the input
        // is over.
        host->Frames(2);
        return canvas.GetCurrentInputDevice();
    };
    host->Press(keys::Return);
    EXPECT_EQ(device(), Canvas::InputDevices::Keyboard);
    EXPECT_FALSE(canvas.IsPointingDevice());
    host->Tap(50, 50);
    EXPECT_EQ(device(), Canvas::InputDevices::Touch);
    host->Click(50, 50);
    EXPECT_EQ(device(), Canvas::InputDevices::Mouse);
    EXPECT_TRUE(canvas.IsPointingDevice());
}

} // namespace lumistra::test
