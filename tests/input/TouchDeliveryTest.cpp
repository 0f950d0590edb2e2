// Who hears of a touch, and what is forgotten when the screen changes.

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "tests/input/SurfaceTest.h"

namespace lumistra::test {

namespace {

// A form with real storage for its values, so a test can set and read the scroll positions that
// the surface works on.
class Screen : public FormBase {
public:
    explicit Screen(std::string& journal) : FormBase(1), journal_(journal) {}
    const char* ClassName() const override { return "Screen"; }

    // The upper 16 bits pick the slot: type 1 << 16 is values[1], 2 << 16 is values[2]. The lower
    // bits and the second argument are ignored, and a type of 8 << 16 or more would leave the
    // array.
    int GetTouchValue(int type, int) override { return values[type >> 16]; }
    void SetTouchValue(int type, int value) override { values[type >> 16] = value; }
    void Hear(const TouchEvent& event) { journal_ += "screen:" + Describe(event) + " "; }

    int values[8] = {};

private:
    std::string& journal_;
};

class TouchDeliveryTest : public SurfaceTest {
protected:
    TouchDeliveryTest() { board.areas = {{A, 0, 0, 100, 100}}; }

    Ref<Screen> Open() {
        const Ref<Screen> screen = New<Screen>(journal);
        forms.Push(screen);
        return screen;
    }
    // Takes the caller's own reference, because it must be dropped as well for the form to go. Raw
    // pointers taken from it before must not be used afterwards.
    void Close(Ref<Screen>& screen) {
        forms.Pop(screen);
        forms.ExecuteInitAndFinish();
        screen.Reset();
    }

    FormManagerBase forms;
};

TEST_F(TouchDeliveryTest, ACallbackTakesTheEventsOfItsArea) {
    int flag = 0;
    // The flag is captured by reference, so the change below reaches the option made for the next
    // frame.
    board.areas[0].option = [&] {
        return TouchOption::Create(flag)->OnTouchEvent([this](TouchEvent& e) { journal += "callback:" + Describe(e) + " "; });
    };
    // Each event carries the prefix, so none went to the board's own handler.
    EXPECT_EQ(Frame(Down(10, 10)), "callback:A.ENTER callback:A.ON callback:A.DOWN ");
    flag = TouchOption::FLAG_CANCEL_TOUCH;
    EXPECT_EQ(Frame(Up(10, 10)), "");
}

TEST_F(TouchDeliveryTest, AFormThatIsGoneIsNeverCalled) {
    Ref<Screen> screen = Open();
    board.areas[0].option = [&] {
        return TouchOption::Create()->OnTouchEvent([form = screen.Get()](TouchEvent& e) { form->Hear(e); });
    };
    // The callback and the hook write to the same journal, yet each event stands there once.
    board.RegistTouchEventHook(screen, [form = screen.Get()](TouchEvent& e) {
        form->Hear(e);
        return true;
    });
    EXPECT_EQ(Frame(Down(10, 10)), "screen:A.ENTER screen:A.ON screen:A.DOWN ");
    Close(screen);
    board.areas = {{B, 0, 0, 100, 100}};
    EXPECT_EQ(Frame(), "");
    // The press began before B existed, so B gets neither DOWN nor CLICK.
    EXPECT_EQ(Frame(Up(10, 10)), "B.ENTER B.UP B.LEAVE");
}

TEST_F(TouchDeliveryTest, ACallbackKeepsNothingAliveLongerThanItsArea) {
    const auto kept = std::make_shared<int>();
    // The outer function holds only a reference. The copies of the pointer live in the callbacks
    // it makes, so the use count shows how many callbacks still exist.
    board.areas[0].option = [&] { return TouchOption::Create()->OnTouchEvent([kept](TouchEvent&) {}); };
    Repaint();
    EXPECT_GT(kept.use_count(), 1);
    board.areas[0].option = nullptr;
    // The option registered by the previous repaint goes only when the areas are registered again.
    Repaint();
    EXPECT_EQ(kept.use_count(), 1);
}

TEST_F(TouchDeliveryTest, TheLastHookOfTheTopFormDecides) {
    const Ref<Screen> below = Open(), top = Open();
    // Makes a hook that refuses one type of event and writes its name when it does. True lets the
    // event pass.
    const auto answering = [this](const char* name, int refused) {
        return [this, name, refused](TouchEvent& e) {
            if (e.type == refused) journal += std::string(name) + " ";
            return e.type != refused;
        };
    };
    board.RegistTouchEventHook(top, answering("first", TouchEvent::TYPE_UP));
    board.RegistTouchEventHook(top, answering("last", TouchEvent::TYPE_CLICK));
    board.RegistTouchEventHook(below, answering("below", TouchEvent::TYPE_UP));
    // Only "last" spoke: it held back CLICK, while UP arrived although "first" and "below" would
    // refuse it.
    EXPECT_EQ(Frame(Down(10, 10), Up(10, 10)), "A.DOWNlast  A.UP A.LEAVE A.LOST");
    board.UnregistTouchEventHook(*top);
    // Unregistering takes both hooks of the top form, and the form below is still not asked, or UP
    // would be missing.
    EXPECT_EQ(Frame(Down(10, 10), Up(10, 10)), "A.DOWN A.CLICK A.UP A.LEAVE A.LOST");
}

TEST_F(TouchDeliveryTest, AHandlerSeesTheEventsThatFollow) {
    std::string following;
    // At CLICK, DOWN has already been delivered and is no longer found, while UP, LEAVE and LOST
    // are still waiting.
    board.onTouch = [&](TouchEvent& e) {
        if (e.type != TouchEvent::TYPE_CLICK) return;
        for (const Ptr<TouchEvent>& event : board.GetTouchEventsId(A)) following += Describe(*event) + " ";
        EXPECT_FALSE(board.GetTouchEventId(A, TouchEvent::TYPE_DOWN));
        EXPECT_TRUE(board.GetTouchEventKey(TouchComponent::GetKey(A, 0), TouchEvent::TYPE_UP));
    };
    Frame(Down(10, 10), Up(10, 10));
    EXPECT_EQ(following, "A.UP A.LEAVE A.LOST ");
}

TEST_F(TouchDeliveryTest, AHeldButtonDoesNotReachTheNextScreen) {
    Frame(Down(10, 10));
    EXPECT_TRUE(board.CheckFirstTouch(A));
    board.ClearTouchEvent(); // as the canvas does when a screen begins or ends
    // The finger is still down, but the touch ends here without UP.
    EXPECT_EQ(Frame(Move(12, 10)), "A.DRAG(2,0) A.LEAVE A.LOST");
    EXPECT_FALSE(board.CheckFirstTouch(A) || board.CheckTouch(A));
    // A press in the frame right after is swallowed, and the frame after that does not make up for
    // it.
    EXPECT_EQ(Frame(Down(10, 10)), "");
    EXPECT_FALSE(board.CheckFirstTouch(A));
    EXPECT_EQ(Frame(), "");
}

TEST_F(TouchDeliveryTest, EveryPressEndsAlsoWhenTheScreenChangesAtOnce) {
    board.ClearTouchEvent();
    // A clear that comes before the press leaves out ON, but ENTER and DOWN still get their LEAVE
    // and LOST.
    EXPECT_EQ(Frame(Down(10, 10)), "A.ENTER A.DOWN A.LEAVE A.LOST");
}

TEST_F(TouchDeliveryTest, APadKeepsItsTouches) {
    // ClassName() returns this name, the one difference from the boards above whose touch is
    // cleared.
    board.name = "GamePad";
    Frame(Down(10, 10));
    board.ClearTouchEvent();
    EXPECT_EQ(Frame(), "A.ON");
}

TEST_F(TouchDeliveryTest, AScreenThatChangesDuringAnEventClearsTheTouch) {
    board.onTouch = [&](TouchEvent& e) {
        if (e.type == TouchEvent::TYPE_DOWN) board.ClearTouchEvent();
    };
    EXPECT_EQ(Frame(Down(10, 10)), "A.ENTER A.ON A.DOWN");
    // Events of the running frame are still delivered in full; the end follows one frame later.
    EXPECT_EQ(Frame(), "A.LEAVE A.LOST");
    EXPECT_EQ(Frame(), "");
}

TEST_F(TouchDeliveryTest, AScrolledListStopsAtItsEnds) {
    constexpr int POSITION = 1 << 16;
    const Ref<Screen> screen = Open();
    screen->values[1] = 2; // of 10 rows, 5 visible
    board.areas = {{A, 0, 0, 100, 400, POSITION, [] {
                        const Ptr<TouchOption> option = TouchOption::Drag(0, 20);
                        option->args = {10, 5};
                        return option;
                    }}};
    Frame(Down(10, 200));
    // 190 units would be nine steps of 20, but only three positions are left below.
    EXPECT_EQ(Frame(Move(10, 390)), "A.GRID_DRAG(0,3) A.ON"); // 5 - 2
    Frame(Up(10, 390));
    Frame(Down(10, 200));
    // Nine steps up are cut to the two rows above. The position is still 2, since nothing here
    // writes the first drag back.
    EXPECT_EQ(Frame(Move(10, 10)), "A.GRID_DRAG(0,-2) A.ON");
}

TEST_F(TouchDeliveryTest, ATouchOnTheBackgroundMovesTheScrollBar) {
    constexpr int POSITION = 1 << 16, SELECTION = 2 << 16;
    const Ref<Screen> screen = Open();
    board.SetScrollComponent(B, {A});
    board.areas = {{A, 10, 0, 20, 25, POSITION, [] { return TouchOption::Create({20, 5, SELECTION}); }}, {B, 0, 0, 5, 100}};
    // The point lies below A, which ends at 25, and to the right of B's own 5 units: in the column
    // of A and the height of B.
    Frame(Down(15, 50)); // the background covers the bar's track
    // The touched row is put in the middle of the window: 10 - 2 = 8, in whole numbers.
    EXPECT_EQ(screen->values[1], 20 * 50 / 100 - 5 / 2);
    // The selection was 0, outside of the rows 8 to 12, and moves to the nearest one.
    EXPECT_EQ(screen->values[2], 8); // moved into the window
    EXPECT_EQ(Frame(), "A.ENTER A.DOWN");
    EXPECT_TRUE(board.CheckFirstTouch(A));
}

TEST_F(TouchDeliveryTest, AScrollBarNeedsNoSelection) {
    constexpr int POSITION = 1 << 16;
    const Ref<Screen> screen = Open();
    board.SetScrollComponent(B, {A});
    board.areas = {{A, 10, 0, 20, 25, POSITION, [] { return TouchOption::Create({20, 5}); }}, {B, 0, 0, 5, 100}};
    Frame(Down(15, 50));
    // The same sum as above, 10 - 2, with no third argument to name a selection.
    EXPECT_EQ(screen->values[1], 8);
}

} // namespace

} // namespace lumistra::test
