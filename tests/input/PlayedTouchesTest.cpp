// Touches and clicks on their way from the window to the areas of a running game.

#include "engine/Input.h"
#include "tests/input/PlayedGame.h"
#include "tests/input/SurfaceTest.h"

namespace lumistra::test {

namespace {

// Registers one area over the whole screen in every draw and writes down the events it gets,
// except TYPE_ON.
class PlayedTouchesTest : public PlayedGameTest {
protected:
    PlayedTouchesTest() {
        game.onDraw = [this](Graphics&) {
            SurfaceManagerBase::CurrentSurface()->AddTouchComponent(area, 0, 0, 270, 480, 0, nullptr);
        };
        game.onTouch = [this](TouchEvent& e) {
            if (e.type != TouchEvent::TYPE_ON) journal += Describe(e) + " ";
        };
    }
    std::string Play(int frames = 1) {
        host->Frames(frames);
        // Emptied with each call, so an expected text names only what happened since the call
        // before.
        return std::exchange(journal, "");
    }

    int area = A;
    std::string journal;
};

// Clicks come every 125 ms and last 40 ms, while a frame takes 50 ms. The press at 125 and the
// release at 165 fall into different frames, but those at 250 and 290 both reach the frame that
// ends at 300, and still have to make one click.
TEST_F(PlayedTouchesTest, NoClickIsLostAndNoneDoubled) {
    constexpr int FRAMES_A_SECOND = 20, CLICKS_A_SECOND = 8, SECONDS = 60, PRESS_MS = 40;
    int clicks = 0;
    game.onTouch = [&](TouchEvent& e) { clicks += e.type == TouchEvent::TYPE_CLICK; };
    const auto play = [&](const std::function<void(bool)>& press) {
        clicks = 0;
        int pressed = 0, released = 0;
        for (int frame = 1; frame <= SECONDS * FRAMES_A_SECOND; ++frame) {
            const int now = frame * 1000 / FRAMES_A_SECOND;
            // Presses and releases in the order of their times.
            while (true) {
                const bool isPress = pressed == released;
                // While the button is down, released is the index of the click that is held, so
                // its release comes 40 ms after its own press.
                const int time = isPress ? pressed * 1000 / CLICKS_A_SECOND : released * 1000 / CLICKS_A_SECOND + PRESS_MS;
                // An event at the very time of the frame waits for the next one: the press at 250
                // isn't sent at 250 but at 300.
                if (time >= now) break;
                press(isPress);
                ++(isPress ? pressed : released);
            }
            host->Frames();
        }
        // Gives the last clicks time to arrive before they are counted.
        host->Frames(5);
        EXPECT_EQ(pressed, CLICKS_A_SECOND * SECONDS);
        return clicks;
    };
    host->MoveMouse(50, 50);
    EXPECT_EQ(play([](bool isPress) { engine::Input::PushMouseButton(0, isPress); }), CLICKS_A_SECOND * SECONDS);
    EXPECT_EQ(play([this](bool isPress) { isPress ? host->Touch(0, 50, 50) : host->Lift(0); }), CLICKS_A_SECOND * SECONDS);
}

TEST_F(PlayedTouchesTest, AFingerThatLeavesTheWindowLetsGo) {
    host->Touch(0, 50, 50);
    EXPECT_EQ(Play(2), "A.ENTER A.DOWN ");
    host->Touch(0, -20, 50);
    host->Lift(0);
    // The touch ends as lost, without UP or CLICK, and the later lift adds nothing.
    EXPECT_EQ(Play(4), "A.LEAVE A.LOST ");
}

TEST_F(PlayedTouchesTest, TwoFingersPinchUntilAThirdOneComes) {
    const auto spread = [&](float left, float right) {
        host->Touch(0, left, 100);
        host->Touch(1, right, 100);
        return Play(2);
    };
    host->Touch(0, 100, 100);
    EXPECT_EQ(Play(2), "A.ENTER A.DOWN ");
    EXPECT_EQ(spread(99, 150), "A.DRAG(-1,0) ");
    // The fingers are 51 and then 53 apart, too small a change for a pinch, so the first finger
    // goes on dragging.
    EXPECT_EQ(spread(98, 151), "A.DRAG(-2,0) ");
    // A pinch tells the change since the last frame: 70 - 53 = 17, and next 80 - 70 = 10. It also
    // takes the area's touch away.
    EXPECT_EQ(spread(90, 160), "A.PINCH(17) A.LEAVE A.LOST ");
    EXPECT_EQ(spread(90, 170), "A.PINCH(10) A.LEAVE A.LOST ") << "one of them rests";
    host->Touch(2, 20, 20);
    EXPECT_EQ(Play(2), "A.LEAVE A.LOST ");
    for (const int finger : {0, 1, 2}) host->Lift(finger);
    // After a pinch the lifted fingers give an UP but no CLICK.
    EXPECT_EQ(Play(2), "A.ENTER A.UP A.LEAVE ");
}

TEST_F(PlayedTouchesTest, TheWheelPinches) {
    game.wheelMode = Canvas::MOUSEWHEEL_ZOOM;
    host->Wheel(2);
    // One step of the wheel counts 20, with its sign: 2 gives 40 and -1 gives -20.
    EXPECT_EQ(Play(), "A.PINCH_START A.PINCH(40) ");
    host->Wheel(-1);
    EXPECT_EQ(Play(), "A.PINCH(-20) A.LEAVE A.LOST ");
    EXPECT_EQ(Play(8), "");
    EXPECT_EQ(Play(4), "A.LEAVE A.LOST "); // the wheel rests
}

// Both forms lie on the same surface, so their events reach the same journal. The second area
// covers both mouse positions, hence the silence comes from the held button and not from a miss.
TEST_F(PlayedTouchesTest, AButtonThatIsHeldWhileTheScreenChangesPressesNothingThere) {
    class NextScreen : public FormBase {
    public:
        NextScreen() : FormBase(2) {}
        const char* ClassName() const override { return "NextScreen"; }
        void Draw(Graphics&) override { SurfaceManagerBase::CurrentSurface()->AddTouchComponent(B, 0, 0, 100, 100, 0, nullptr); }
    };
    host->MoveMouse(50, 50);
    engine::Input::PushMouseButton(0, true);
    Play(3);
    game.forms.Push(New<NextScreen>());
    Play(3); // the first screen learns that its touch has ended
    host->MoveMouse(60, 50);
    Play(2);
    engine::Input::PushMouseButton(0, false);
    EXPECT_EQ(Play(3), "");
    host->Click(50, 50);
    // A new press after the release works in full.
    EXPECT_EQ(Play(3), "B.ENTER B.DOWN B.CLICK B.UP B.LEAVE B.LOST ");
}

} // namespace

} // namespace lumistra::test
