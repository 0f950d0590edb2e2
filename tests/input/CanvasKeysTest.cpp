// Keys on their way from the keyboard, the wheel and touch areas to the forms.

#include "app/Dialog.h"
#include "graphics/screen/Offscreen.h"
#include "graphics/screen/UIComponent.h"
#include "input/keys/KInput.h"
#include "tests/input/PlayedGame.h"
#include "tests/support/AllocationCount.h"

namespace lumistra::test {

namespace {

// A test sets handlers on game, moves keys, wheel or fingers through host and then runs frames.
// What the forms see is read inside onUpdate, because a key state belongs to the update that asks
// for it. Some tests skip the host and call KeyDown and DecideKeyState on the canvas themselves.
class CanvasKeysTest : public PlayedGameTest {
protected:
    // From now on counts the updates in which the key is held, and those in which it went down.
    void Watch(int key) {
        // Starting both counts again lets a test watch another key halfway through, since the
        // handler below replaces the earlier one. A key held for four updates adds four to held
        // but one to pulses.
        held = pulses = 0;
        game.onUpdate = [key, this] {
            held += canvas.CheckKeyState(key);
            pulses += canvas.CheckKeyPulse(key);
        };
    }
    int held = 0, pulses = 0;
};

// A component that competes for the keys: it is enabled and modal from the start, so that display
// mode and layer decide who wins.
class Pad : public UIComponent {
public:
    Pad(DisplayModes mode, int layer) : UIComponent("pad") {
        Enable = true;
        KeyInputMode = KeyInputModes::Modal;
        DefaultDisplayMode = mode;
        DefaultLayer = layer;
    }
};

// The least a form needs, used to put something above the game's own form.
class PlainForm : public FormBase {
public:
    PlainForm() : FormBase(2) {}
    const char* ClassName() const override { return "PlainForm"; }
};

} // namespace

TEST_F(CanvasKeysTest, AClickOfATouchIsSeenInTheSameStepAndOnlyOnce) {
    constexpr int AREA = 1;
    // The area is added again with each drawing. It has no option of its own, so its click arrives
    // in game.onTouch.
    game.onDraw = [](Graphics&) { SurfaceManagerBase::CurrentSurface()->AddTouchComponent(AREA, 0, 0, 100, 100, 0, nullptr); };
    game.onTouch = [&](TouchEvent& e) {
        if (e.type == TouchEvent::TYPE_CLICK) canvas.KeyClick(Canvas::KEY_SELECT);
    };
    int clicked = 0, seen = 0;
    game.onUpdate = [&] {
        if (!canvas.GetKeyPulse(Canvas::KEY_SELECT)) return;
        seen = IApplication::TotalFrames();
        ++clicked;
        // Deciding again within the same update must use up the click, so both checks after it
        // have to say no.
        canvas.DecideKeyState();
        EXPECT_FALSE(canvas.CheckKeyPulse(Canvas::KEY_SELECT));
        EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_SELECT));
    };
    host->Touch(0, 50, 50);
    host->Frames(2);
    host->Lift(0);
    host->Frames(); // reads the release
    // The click raised by this release shows in the following frame, hence released + 1 below. The
    // two further frames would reveal a click that is seen twice.
    const int released = IApplication::TotalFrames();
    host->Frames(3);
    EXPECT_EQ(clicked, 1);
    EXPECT_EQ(seen, released + 1);
}

TEST_F(CanvasKeysTest, KeysOfOneGroupArePressedAndReleasedOnce) {
    // Up and W both stand for KEY_UP. The count runs over one frame with Up, one with both and two
    // with W alone, which makes four. Neither the second key nor the release of the first may
    // start a new pulse.
    Watch(Canvas::KEY_UP);
    host->Hold(keys::Up);
    host->Frames();
    host->Hold('w');
    host->Frames();
    host->Release(keys::Up);
    host->Frames(2);
    EXPECT_EQ(held, 4);
    host->Release('w');
    host->Frames(2);
    EXPECT_EQ(held, 4);
    EXPECT_EQ(pulses, 1);
}

TEST_F(CanvasKeysTest, ReturnReachesTheFormInTheFrameOfItsPress) {
    int seen = 0;
    game.onUpdate = [&] {
        if (canvas.CheckKeyPulse(Canvas::KEY_SELECT)) seen = IApplication::TotalFrames();
    };
    host->Hold(keys::Return);
    host->Frames();
    // A keyboard key has no frame of delay: the number noted in the update equals that of the
    // frame just run.
    EXPECT_EQ(seen, IApplication::TotalFrames());
    host->Release(keys::Return);
    host->Frames();
}

TEST_F(CanvasKeysTest, APressShorterThanAFrameCounts) {
    Watch(Canvas::KEY_SELECT);
    host->Hold(keys::Return);
    // Both events fall between two frames, so the key is already up when the next update looks. It
    // still has to count for one update, and the three frames show that it does not stick.
    host->Release(keys::Return);
    host->Frames(3);
    EXPECT_EQ(held, 1);
    EXPECT_EQ(pulses, 1);
}

TEST_F(CanvasKeysTest, KeyboardKeysHaveTheirPlaceOnTheKeypad) {
    int state = 0;
    // The whole mask is compared, so a case also fails when a key beyond the expected ones is set.
    game.onUpdate = [&] { state = canvas.GetKeyState(); };
    host->Press(keys::Return); // now the program knows that there is a keyboard
    // Keys held together are combined, as A and S give left and down. One key may set two bits, as
    // Z does, and a pair may cancel out, as left Shift with left Ctrl does.
    const struct {
        std::vector<int> held;
        int state;
    } cases[] = {
        {{'7'}, Canvas::KEY_7},
        {{keys::Keypad0}, Canvas::KEY_0},
        {{keys::KeypadMultiply}, Canvas::KEY_ASTERISK},
        {{'a', 's'}, Canvas::KEY_LEFT | Canvas::KEY_DOWN},
        {{'z'}, Canvas::KEY_SOFT3 | Canvas::KEY_SELECT},
        {{'c'}, Canvas::KEY_SOFT4},
        {{keys::LeftShift}, Canvas::KEY_SOFT1},
        {{keys::LeftShift, keys::LeftCtrl}, 0},
        {{keys::RightShift, keys::LeftCtrl}, Canvas::KEY_SOFT2},
        {{keys::Backspace}, Canvas::KEY_B_BACK},
        {{'x', 'q'}, 0},
    };
    // Backspace also asks the forms to go back. Taking the request here keeps that question from
    // going further.
    game.onBack = [] { return true; };
    for (const auto& test : cases) {
        for (const int key : test.held) host->Hold(key);
        host->Frames();
        EXPECT_EQ(state, test.state) << test.held.front();
        for (const int key : test.held) host->Release(key);
        // The released keys have to leave the state before the next case begins.
        host->Frames();
    }
}

// --- Back and menu

TEST_F(CanvasKeysTest, EscapePressesTheSoftKeyWithABackWord) {
    bool isAsked = false;
    game.onBack = [&] { return isAsked = true; };
    // The expected key is the one whose label is a back word: the first, second and third in turn.
    // Capitals and small letters both occur among the words.
    const struct {
        OptText labels[4];
        int pressed;
    } cases[] = {
        {{"戻る", "", {}, {}}, Canvas::KEY_SOFT1},
        {{"決定", "BACK", {}, {}}, Canvas::KEY_SOFT2},
        {{"決定", "Menu", "cancel", {}}, Canvas::KEY_SOFT3},
    };
    for (const auto& test : cases) {
        canvas.SetSoftLabel(test.labels[0], test.labels[1], test.labels[2], test.labels[3]);
        host->Frames();
        Watch(test.pressed);
        // Escape is down for two frames but acts as a short click: held grows by one per round,
        // not by two. The second round shows that the soft key can be pressed again.
        for (int times = 1; times <= 2; ++times) {
            host->Hold(keys::Escape);
            host->Frames(2);
            host->Release(keys::Escape);
            host->Frames(2);
            EXPECT_EQ(held, times);
            EXPECT_EQ(pulses, times);
        }
    }
    // A soft key that takes the press ends the matter, so neither the form nor the player is
    // asked.
    EXPECT_FALSE(isAsked);
    EXPECT_TRUE(host->Dialogs().empty());
}

TEST_F(CanvasKeysTest, WithoutABackWordTheFormsAreAskedAndThenThePlayer) {
    int asked = 0;
    bool takes = true;
    game.onBack = [&] {
        ++asked;
        return takes;
    };
    canvas.SetSoftLabel("決定", "メニュー", {}, {});
    host->Press(keys::Escape);
    host->Press(keys::Backspace);
    EXPECT_EQ(asked, 2);
    EXPECT_TRUE(host->Dialogs().empty());

    // Now the form refuses. Backspace stops there, while Escape goes on to a dialog. The answer is
    // given before that press, so it is ready when the dialog comes.
    takes = false;
    host->Press(keys::Backspace);
    EXPECT_TRUE(host->Dialogs().empty());
    host->Answer(ui::Dialog::BUTTON_NO);
    host->Press(keys::Escape);
    EXPECT_EQ(host->Dialogs().size(), 1u);

    // M looks for the menu word, which is on the second label here.
    Watch(Canvas::KEY_SOFT2);
    host->Press('m');
    EXPECT_EQ(pulses, 1);
}

TEST_F(CanvasKeysTest, LabelsShowAfterTheUpdateThatRequestedThem) {
    game.onUpdate = [&] {
        canvas.SetSoftLabel("Menu", "ｷｬﾝｾﾙ", "Back", {});
        EXPECT_NE(canvas.GetSoftLabelL(), "Menu");
        // The handler runs once: it removes itself as its last statement, after which none of its
        // captures is used.
        game.onUpdate = nullptr;
    };
    host->Frames();
    EXPECT_EQ(canvas.GetSoftLabelL(), "Menu");
    // A label given as {} reads back as no value.
    EXPECT_EQ(canvas.GetSoftLabel(Canvas::SOFT_KEY_4), std::nullopt);
    EXPECT_EQ(canvas.GetShowBackSoftKey(), Canvas::KEY_SOFT2);
    EXPECT_EQ(canvas.GetShowMenuSoftKey(), Canvas::KEY_SOFT1);
    canvas.UnregistBackSoftLabel("ｷｬﾝｾﾙ");
    // With the second label's word unregistered the answer is -1, although the third label reads
    // "Back". The word is registered again below so that it counts for later users of the canvas.
    EXPECT_EQ(canvas.GetShowBackSoftKey(), -1);
    canvas.RegistBackSoftLabel("ｷｬﾝｾﾙ");
}

// --- Guards and clearing

TEST_F(CanvasKeysTest, GuardsKeepKeysFromTheForms) {
    Watch(Canvas::KEY_SELECT);
    canvas.SetInputGuard(500);
    host->Press(keys::Return);
    EXPECT_EQ(held, 0);
    // These frames let the timed guard run out, after which a fresh press counts.
    host->Frames(10);
    host->Press(keys::Return);
    EXPECT_EQ(held, 1);

    host->Hold(keys::Return);
    host->Frames();
    // This guard is set while Return is down. The three frames add nothing to held, which stays at
    // 2 from the frame before. The key counts again after it has been released and pressed anew.
    canvas.SetInputGuardKey();
    host->Frames(3);
    EXPECT_EQ(held, 2);
    host->Release(keys::Return);
    host->Frames();
    host->Press(keys::Return);
    EXPECT_EQ(held, 3);
}

TEST_F(CanvasKeysTest, AfterAClearingAHeldKeyCountsWithItsNextPress) {
    Watch(Canvas::KEY_SELECT);
    host->Hold(keys::Return);
    host->Frames();
    // Clearing makes the canvas forget the press, not the finger on the key: Return stays down for
    // two more frames without counting.
    canvas.ClearKeyBuffer();
    host->Frames(2);
    EXPECT_EQ(held, 1);
    host->Release(keys::Return);
    host->Frames();
    host->Press(keys::Return);
    EXPECT_EQ(held, 2);
}

// --- Focus

TEST_F(CanvasKeysTest, TheUppermostModalComponentHasTheKeys) {
    const Ref<PlainForm> top = New<PlainForm>();
    game.forms.Push(top);
    host->Frames();
    // With no modal component yet, this is the keypad that the focus has to return to at the end.
    const auto own = &canvas.GetFocusKeypad();
    const auto lowerFloat = game.form->AddComponent(New<Pad>(DisplayModes::Float, 400));
    game.form->AddComponent(New<Pad>(DisplayModes::Form, 5000)); // below the top form only floating ones count
    EXPECT_EQ(&canvas.GetFocusKeypad(), lowerFloat->GetKeypad().Get());
    const auto plain = top->AddComponent(New<Pad>(DisplayModes::Form, 1500));
    EXPECT_EQ(&canvas.GetFocusKeypad(), plain->GetKeypad().Get());
    // A floating component at 600 beats the top form's at 1500, while the one at 400 lost to it.
    // Layer numbers of the two display modes therefore can't be compared directly.
    const auto higherFloat = game.form->AddComponent(New<Pad>(DisplayModes::Float, 600));
    EXPECT_EQ(&canvas.GetFocusKeypad(), higherFloat->GetKeypad().Get());

    host->Press(keys::Return);
    // The press went to the component with the focus, so the canvas must not see it in its own
    // state.
    higherFloat->GetKeypad()->DecideKeyState();
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_SELECT));
    // Three ways to leave the contest: hidden, disabled or no longer modal. The component at 5000
    // is still modal, but it lies on the lower form and doesn't float.
    higherFloat->SetVisible(false);
    plain->Enable = false;
    lowerFloat->KeyInputMode = KeyInputModes::Modeless;
    EXPECT_EQ(&canvas.GetFocusKeypad(), own);
}

// --- The wheel

TEST_F(CanvasKeysTest, TheWheelPressesTheArrowsThatSomebodyAsksFor) {
    int state = 0;
    bool asksForUp = false;
    game.onUpdate = [&] {
        state = canvas.GetKeyState();
        // Asking for KEY_UP is what tells the wheel that up and down are wanted. Without it, turns
        // become left and right.
        if (asksForUp) canvas.CheckKeyRepeat(Canvas::KEY_UP);
    };
    const auto turn = [&](float notches) {
        host->Wheel(notches);
        return state;
    };
    asksForUp = true;
    // The question has to be asked in one update before the wheel can follow it in the next.
    host->Frames();
    EXPECT_EQ(turn(1), Canvas::KEY_UP);
    EXPECT_EQ(turn(-1), Canvas::KEY_DOWN);

    asksForUp = false;
    host->Frames();
    EXPECT_EQ(turn(1), Canvas::KEY_LEFT);
    asksForUp = true;
    host->Frames();
    EXPECT_EQ(turn(-1), Canvas::KEY_RIGHT) << "keeps to the sides";
    // Having turned sideways, the wheel stays so even when up is asked for again. Another key
    // press ends that.
    host->Press(keys::Return);
    host->Frames();
    EXPECT_EQ(turn(-1), Canvas::KEY_DOWN);

    // Parts of a notch add up: three quarters press nothing, and the fourth completes 1.0 and
    // presses up.
    for (const float part : {0.25f, 0.25f, 0.25f}) EXPECT_EQ(turn(part), 0) << "a fine wheel";
    EXPECT_EQ(turn(0.25f), Canvas::KEY_UP);

    // The form still asks for up, but this orientation sends the turn sideways all the same. In
    // zoom mode the wheel presses no key.
    game.wheelOrientation = 2;
    EXPECT_EQ(turn(1), Canvas::KEY_LEFT);
    game.wheelMode = Canvas::MOUSEWHEEL_ZOOM;
    EXPECT_EQ(turn(1), 0);
}

TEST_F(CanvasKeysTest, TheWheelZoomsAWorldThatIsAloneOnTheScreen) {
    EXPECT_EQ(canvas.GetMouseWheelMode(), Canvas::MOUSEWHEEL_KEYS);
    Ref<Offscreen> world;
    game.onUpdate = [&] {
        // The handler runs in each update, so the world is made in the first and kept.
        if (!world)
            world = Offscreen::CreateOffscreen(
                nullptr, nullptr,
                [] {
                    return Offscreen::Layout{32, 32};
                },
                0, 1);
    };
    host->Frames();
    EXPECT_EQ(canvas.GetMouseWheelMode(), Canvas::MOUSEWHEEL_ZOOM);
    // A second form means the world is no longer alone, and the mode changes at once, without a
    // frame in between.
    game.forms.Push(New<PlainForm>());
    EXPECT_EQ(canvas.GetMouseWheelMode(), Canvas::MOUSEWHEEL_KEYS);
    world->Dispose();
}

TEST_F(CanvasKeysTest, ControllerButtonsAnswerOnlyForTheSoftKeysBehindThem) {
    canvas.KeyDown(Canvas::KEY_SOFT4);
    canvas.DecideKeyState();
    EXPECT_TRUE(canvas.CheckKeyState(Keys::ZR));
    EXPECT_TRUE(canvas.CheckKeyPulse(Keys::ZR));
    // Once ZR has answered with the pulse, the same press gives none to KEY_SOFT4.
    EXPECT_FALSE(canvas.CheckKeyPulse(Canvas::KEY_SOFT4));
    canvas.KeyUp(Canvas::KEY_SOFT4);
    canvas.KeyDown(Canvas::KEY_0);
    canvas.DecideKeyState();
    // Testing the bit alone would say yes here, so a button's answer must also depend on which key
    // set it.
    EXPECT_FALSE(canvas.CheckKeyState(Keys::A)) << "shares its bit with a digit";
    canvas.KeyUp(Canvas::KEY_0);
    EXPECT_EQ(Canvas::GetJoystickIndex(Keys::RStickDown), Canvas::JOYSTICK_INDEX_StickRDown);
    EXPECT_EQ(Canvas::GetJoystickIndex(Canvas::KEY_9), -1);
}

TEST_F(CanvasKeysTest, AControllerButtonClicksItsAreaOnce) {
    int clicks = 0;
    game.onDraw = [&](Graphics&) {
        const Ptr<TouchOption> option =
            TouchOption::Create()->Button(Joystick::Buttons::ZR, 0, 0, 0, 100)->OnTouchEvent([&](TouchEvent& event) {
                clicks += event.type == TouchEvent::TYPE_CLICK;
            });
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(1, 0, 0, 10, 10, 0, option);
    };
    host->Press(keys::Return); // there is a keyboard, and C stands for the button
    host->Hold('c');
    // Five frames of holding and two after the release must still give one click, although the
    // area and its option are made anew in each drawing.
    host->Frames(5);
    host->Release('c');
    host->Frames(2);
    EXPECT_EQ(clicks, 1);
}

TEST(KInputTest, NamesKeysAsADesktopDoes) {
    // Letters are looked up in lower case and give the code of the capital, so 'a' becomes 0x41.
    // Home is in the table with 0.
    const struct {
        int key, virtualKey;
    } cases[] = {{'a', 0x41}, {'9', 0x39}, {keys::Keypad5, 0x65}, {keys::F12, 0x7B}, {keys::Home, 0}, {keys::Return, 13}};
    for (const auto& test : cases) EXPECT_EQ(KInput::KEY_TABLE.at(test.key), test.virtualKey);
}

TEST_F(CanvasKeysTest, DecidingAllocatesNothing) {
    game.form->AddComponent(New<Pad>(DisplayModes::Form, 0));
    // The label is long enough that copying its text would need memory, which the count would then
    // show.
    canvas.SetSoftLabel("a label that is longer than a short text", "", {}, {});
    host->Hold(keys::Up);
    host->Hold(keys::Return);
    // This frame lets the label and both keys settle first. The count covers what happens after
    // its own construction.
    host->Frames();
    const AllocationCount count;
    canvas.DecideKeyState();
    canvas.CheckKeyRepeat(Canvas::KEY_UP);
    EXPECT_EQ(count.Get(), 0);
}

} // namespace lumistra::test
