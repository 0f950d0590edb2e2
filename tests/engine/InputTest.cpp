/*
 * Pushes raw events into Input and checks what a program sees of them from frame to frame. Pushed
 * events wait for BeginFrame, and changes that would hide each other in one frame are spread over
 * several. Input is shared by the whole process, so the fixture resets it before each test.
 * KeyState and Fingers turn the state of a frame into short text, which lets a sequence of frames
 * be compared as one string.
 */
#include "engine/Input.h"

#include "engine/Keys.h"

#include <gtest/gtest.h>

#include <string>

namespace lumistra::engine {
namespace {

class InputTest : public testing::Test {
protected:
    InputTest() {
        Input::SetIdle(false);
        Input::ReleaseAll();
        // Whatever an earlier test still held is seen as released in the first frame; the second
        // clears those changes away.
        Frame(), Frame();
    }
    static void Frame() { Input::BeginFrame(0.05f); }

    // "v" went down, "-" is held, "^" went up, " " is idle.
    static char KeyState(int code) {
        // Going down is asked first, so a new press shows as "v" even where GetKey is true in the
        // same frame.
        return Input::GetKeyDown(code) ? 'v' : Input::GetKey(code) ? '-' : Input::GetKeyUp(code) ? '^' : ' ';
    }
    static std::string Fingers() {
        std::string text;
        for (const Finger& finger : Input::Touches()) {
            // The number of the phase picks the letter, so the string must keep the order of
            // TouchPhase. "0B1 " is finger 0, began, at x = 1.
            text += std::to_string(finger.id) + "BMSEC"[static_cast<int>(finger.phase)] +
                    std::to_string(static_cast<int>(finger.x)) + " ";
        }
        return text;
    }
};

TEST_F(InputTest, ShortPressesKeepTheirOrderAndEachLastsAFrame) {
    for (const int key : {keys::Down, keys::Down, keys::Return}) Input::PushKey(key, true), Input::PushKey(key, false);
    std::string down, enter;
    // The second press of Down has to wait for the release of the first. Return is another key and
    // may go down in frame 4, together with the last release of Down, but not earlier.
    for (int i = 0; i < 7; ++i) Frame(), down += KeyState(keys::Down), enter += KeyState(keys::Return);
    EXPECT_EQ(down, "v^v^   ");
    EXPECT_EQ(enter, "   v^  ");
}

TEST_F(InputTest, AHeldKeyIgnoresRepeatsAndAnswersAsHeld) {
    Input::PushKey('a', true);
    Frame();
    Input::PushKey('a', true, true);
    Frame();
    EXPECT_EQ(KeyState('a'), '-');
    EXPECT_TRUE(Input::AnyKey());
    EXPECT_EQ(Input::Events().size(), 1u) << "widgets get the repeats";
    EXPECT_FALSE(Input::GetKey(-1) || Input::GetKey(keys::COUNT));
}

TEST_F(InputTest, AClickIsSeenWhereItHappened) {
    Input::PushMouseMove(10, 10);
    Input::PushMouseButton(0, true);
    // The pointer moves on before any frame has seen the press. The move has to wait, or the click
    // would seem to happen at 90.
    Input::PushMouseMove(90, 90);
    Input::PushMouseButton(0, false);
    Frame();
    EXPECT_TRUE(Input::GetMouseButtonDown(0));
    EXPECT_EQ(Input::MouseX(), 10);
    EXPECT_EQ(Input::PointerChange(), GuiEvent::PointerDown);
    Frame();
    EXPECT_TRUE(Input::GetMouseButtonUp(0));
    EXPECT_EQ(Input::MouseX(), 90);
    EXPECT_EQ(Input::PointerChange(), GuiEvent::PointerUp);
    Input::PushMouseMove(50, 50);
    Frame();
    EXPECT_EQ(Input::PointerChange(), std::nullopt) << "no button is held";
}

TEST_F(InputTest, FingersHaveSmallIdsAndOnePhaseAFrame) {
    // The first id does not fit into 32 bits, while the program gets the small numbers 0 and 1.
    constexpr std::int64_t left = 7'000'000'001, right = 42;
    Input::PushFinger(left, TouchPhase::Began, 1, 0);
    Input::PushFinger(right, TouchPhase::Began, 2, 0);
    Frame();
    EXPECT_EQ(Fingers(), "0B1 1B2 ");
    Input::PushFinger(left, TouchPhase::Moved, 3, 0);
    Input::PushFinger(left, TouchPhase::Moved, 5, 0);
    Frame();
    EXPECT_EQ(Fingers(), "0M5 1S2 ");
    // Both moves became one, from 1 to 5.
    EXPECT_EQ(Input::Touches()[0].dx, 4);
    Input::PushFinger(left, TouchPhase::Moved, 6, 0);
    Input::PushFinger(left, TouchPhase::Ended, 7, 0);
    // The same finger touches again before its end was seen. The move and the end merge into
    // "0E7", the new contact waits a frame and its end another. It takes the free id 0 again but
    // stands behind finger 1, which stayed down.
    Input::PushFinger(left, TouchPhase::Began, 8, 0);
    Input::PushFinger(left, TouchPhase::Ended, 8, 0);
    Frame();
    EXPECT_EQ(Fingers(), "0E7 1S2 ");
    EXPECT_EQ(Input::PointerChange(), GuiEvent::PointerUp);
    Frame();
    EXPECT_EQ(Fingers(), "1S2 0B8 ");
    Frame();
    EXPECT_EQ(Fingers(), "1S2 0E8 ");
    Frame();
    EXPECT_EQ(Fingers(), "1S2 ");
}

TEST_F(InputTest, LosingTheFocusReleasesEverything) {
    Input::PushKey('w', true);
    Input::PushMouseButton(1, true);
    Input::PushFinger(1, TouchPhase::Began, 4, 0);
    Frame();
    // Pressed and released between two frames, so the program sees nothing of it, unlike "w",
    // which it knew as held.
    Input::PushKey('x', true);
    Input::PushMouseMove(70, 70);
    Input::ReleaseAll();
    Frame();
    EXPECT_EQ(KeyState('w'), '^');
    EXPECT_EQ(KeyState('x'), ' ');
    EXPECT_TRUE(Input::GetMouseButtonUp(1));
    EXPECT_EQ(Fingers(), "0C4 ");
    EXPECT_EQ(Input::MouseX(), 70) << "it is not held, and does not move again by itself";
    Input::PushFinger(1, TouchPhase::Moved, 5, 0); // belongs to the cancelled contact
    Frame();
    EXPECT_EQ(Fingers(), "");
    EXPECT_FALSE(Input::AnyKey());
}

TEST_F(InputTest, WidgetsOwnTheInputWhileItIsIdleForTheOthers) {
    Input::PushKey('a', true);
    Frame();
    // From here "a" counts as released for the program, while the events still reach the widgets
    // through Events.
    Input::SetIdle(true);
    Input::PushKey(keys::LeftShift, true);
    Input::PushKey('b', true);
    Input::PushText("B");
    Input::PushWheel(1);
    Input::PushFinger(5, TouchPhase::Began, 30, 40);
    Frame();
    EXPECT_EQ(KeyState('a'), '^');
    EXPECT_EQ(KeyState('b'), ' ');
    EXPECT_EQ(Input::Wheel(), 0);
    EXPECT_TRUE(Input::Touches().empty());
    // Shift, "b", the text, the wheel and the finger all arrive in one frame. The second has
    // isShift set because Shift went down before it.
    ASSERT_EQ(Input::Events().size(), 5u);
    EXPECT_TRUE(Input::Events()[1].isShift);
    EXPECT_EQ(Input::Events()[2].text, "B");
    EXPECT_EQ(Input::Events()[4].type, InputEvent::Type::PointerDown);
    Input::SetIdle(false);
    Input::PushKey('b', true, true); // still held from before
    Frame();
    EXPECT_FALSE(Input::AnyKey());
}

} // namespace
} // namespace lumistra::engine
