/*
 * Runs the form manager frame by frame and compares the calls it makes with an expected list. The
 * test forms write each call, such as "A.Update", into the application's journal, and a handler in
 * app.on under that name can act or answer in its place. A handler that returns false means "not
 * done yet", or for an event that it goes no further. Forms are mostly begun and finished in the
 * frame after the change was asked for, so the tests run frames between a change and its check.
 */
#include "app/FormManagerBase.h"

#include "app/AppEvent.h"
#include "base/Hooks.h"
#include "engine/Keys.h"
#include "graphics/screen/Canvas.h"
#include "graphics/screen/UIComponent.h"
#include "input/keys/Joystick.h"
#include "input/surface/SurfaceManagerBase.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "tests/app/TestApplication.h"

namespace lumistra::test {
namespace {

class FormManagerTest : public ApplicationTest {
protected:
    FormManagerTest() { Start(); }
    // The calls in the next frames.
    Texts Frame(std::string_view part = ".", int frames = 1) {
        // Empties the journal, so that only calls of the coming frames are returned. The part is
        // searched anywhere in the name; the default "." leaves out the application's own calls,
        // which have no dot.
        app.Journal();
        host->Frames(frames);
        return app.Journal(part);
    }
    // The frame at the end makes all three alive, with C on top; some operations treat forms that
    // have not begun differently.
    void PushABC() {
        a = app.Push("A"), b = app.Push("B"), c = app.Push("C");
        host->Frames();
    }
    Ref<FormBase> a, b, c;
};

TEST_F(FormManagerTest, OnlyTheTopFormIsUpdated) {
    app.Push("A");
    EXPECT_EQ(Frame(), Texts({"A.Init", "A.Update", "A.Draw"}));
    app.Push("B");
    // Forms are drawn from the bottom up, while the update goes to the top one alone.
    EXPECT_EQ(Frame(), Texts({"B.Init", "B.Update", "A.Draw", "B.Draw"}));
    app.forms.Pop();
    EXPECT_EQ(Frame(), Texts({"B.Finish", "A.Update", "A.Draw"}));
}

TEST_F(FormManagerTest, AFormThatIsPushedInAnUpdateIsUpdatedInTheSameFrame) {
    app.Push("A");
    app.on["A.Update"] = [this] {
        // The handler removes itself, or each further update of A would push another B.
        app.on.erase("A.Update");
        app.Push("B");
        return true;
    };
    // The filter "e" also lets in the calls around the forms and shows that B is updated before
    // the frame's updates end. B.Init is missing only because it has no "e".
    EXPECT_EQ(Frame("e"), Texts({"OnUpdate", "A.Update", "B.Update", "Updated", "PreDraw"}));
}

TEST_F(FormManagerTest, FormsThatAreNotDoneAreAskedAgain) {
    int calls = 0;
    app.Push("A");
    // All three methods share one counter: calls 1 and 2 say "not done", call 3 says "done", and
    // the next method begins at 4. So each is called three times.
    for (const char* method : {"B.Init", "B.Update", "B.Finish"}) app.on[method] = [&] { return ++calls % 3 == 0; };
    const Ref<FormBase> form = app.Push("B");
    EXPECT_EQ(Frame("B.", 2), Texts({"B.Init", "B.Init", "B.Init", "B.Update", "B.Update", "B.Update", "B.Draw"}));
    form->Pop();
    EXPECT_EQ(Frame("B.", 2), Texts({"B.Finish", "B.Finish", "B.Finish"}));
}

TEST_F(FormManagerTest, PlacesFormsBesideOthers) {
    PushABC();
    const Ref<FormBase> above = New<TestForm>(app, "above"), below = New<TestForm>(app, "below"), top = New<TestForm>(app, "top");
    // Above goes directly over A, and the true in the next line puts below under C instead of over
    // it.
    a->Push(above);
    app.forms.Push(c, below, true);
    app.forms.Push(below, top); // not yet alive, so it is no place
    const Ref<FormBase> order[] = {a, above, b, below, c, top};
    for (int i = 0; i < 6; ++i) EXPECT_EQ(app.forms.GetForm(i), order[i]) << i;
    host->Frames();
    app.Journal();
    app.forms.Push(a); // it only moves
    EXPECT_EQ(Frame("A."), Texts({"A.Update", "A.Draw"}));
    EXPECT_EQ(app.forms.GetTopForm(), a);
}

TEST_F(FormManagerTest, ChangesTheCurrentForm) {
    PushABC();
    EXPECT_TRUE(app.forms.ChangeCurrentForm(a));
    // A change to a form further down finishes those above it, from the top, and goes on with it
    // without a new Init.
    EXPECT_EQ(Frame(), Texts({"C.Finish", "B.Finish", "A.Update", "A.Draw"}));
    app.on["A.Update"] = [this] { // a form that runs begins anew
        app.on.erase("A.Update");
        return app.forms.ChangeCurrentForm(a);
    };
    EXPECT_EQ(Frame(), Texts({"A.Update", "A.Init", "A.Update", "A.Draw"}));
}

TEST_F(FormManagerTest, RemovesDialogsOrEverythingElse) {
    app.Push("Dialog at the bottom");
    app.Push("A");
    app.Push("Dialog 1");
    app.Push("Dialog 2");
    host->Frames();
    app.forms.RemoveAllDialogs();
    host->Frames();
    // Of four forms, A and one dialog remain.
    EXPECT_EQ(app.forms.GetFormsNum(), 2);
    app.forms.RemoveAllForms();
    // With no form left the application ends, which Frames reports as false.
    EXPECT_FALSE(host->Frames());
}

TEST_F(FormManagerTest, ShowsTheLabelsOfTheTopForm) {
    const Canvas& canvas = Canvas::GetInstance();
    a = app.Push("A");
    a->SetSoftLabel("戻る", std::nullopt);
    EXPECT_NE(canvas.GetSoftLabelL(), "戻る"); // from the update on
    host->Frames();
    EXPECT_EQ(canvas.GetSoftLabelL(), "戻る");
    EXPECT_EQ(canvas.GetSoftLabelR(), std::nullopt);
    b = app.Push("B");
    host->Frames();
    // B has set no labels and gets empty ones, not those of A. When it leaves, A's return without
    // being set again.
    EXPECT_EQ(canvas.GetSoftLabelL(), "");
    b->Pop();
    b->SetSoftLabel("no", "no"); // it is leaving
    host->Frames();
    EXPECT_EQ(canvas.GetSoftLabelL(), "戻る");
}

TEST_F(FormManagerTest, DrawsTheOthersWhenOneFails) {
    PushABC();
    // The return type is written out because a body that only throws would make the handler return
    // nothing, and handlers must give a bool.
    app.on["B.Draw"] = []() -> bool { throw Exception("no picture"); };
    Ptr<SurfaceBase> surface;
    Texts touches;
    for (const char* form : {"A", "C"}) {
        // The name is copied because the loop variable is gone when the handler runs.
        app.on[std::string(form) + ".Draw"] = [&, form] {
            surface = SurfaceManagerBase::CurrentSurface();
            touches.push_back(form + std::to_string(surface->IsTouchRegistEnable()));
            return true;
        };
    }
    EXPECT_EQ(Frame(".Draw"), Texts({"A.Draw", "B.Draw", "C.Draw"}));
    EXPECT_EQ(touches, Texts({"A0", "C1"})); // only the top form takes touches
    // The failure in the middle of B's draw must not leave B behind as the current form.
    EXPECT_EQ(app.forms.GetCurrentForm(), c);
    EXPECT_EQ(host->TakeFailures(), 1);
}

TEST_F(FormManagerTest, DrawsDialogsOnlyOnTopOrWhenAllAreAskedFor) {
    app.Push("A");
    app.Push("Dialog");
    host->Frames();
    app.Push("B");
    host->Frames();
    EXPECT_EQ(Frame(".Draw"), Texts({"A.Draw", "B.Draw"}));
    app.forms.DrawAllForms();
    EXPECT_EQ(Frame(".Draw"), Texts({"A.Draw", "Dialog.Draw", "B.Draw"}));
    // Holds for one frame; the next is drawn as usual, without the dialog between the others.
    app.forms.DrawSkip();
    EXPECT_EQ(Frame(".Draw"), Texts());
    EXPECT_EQ(Frame(".Draw"), Texts({"A.Draw", "B.Draw"}));
}

TEST_F(FormManagerTest, PrintsAFormOverAllOthers) {
    app.Push("A");
    app.forms.SetPrintForm(New<TestForm>(app, "print"));
    // The print form is begun at once, not in the next frame.
    EXPECT_EQ(app.Journal("print"), Texts({"print.Init"}));
    EXPECT_EQ(Frame(".Draw"), Texts({"A.Draw", "print.Draw"}));
    app.forms.SetPrintForm(nullptr);
    EXPECT_EQ(Frame(), Texts({"A.Update", "A.Draw"}));
}

TEST_F(FormManagerTest, PausesWaitsAndSlowsDown) {
    app.Push("A");
    host->Frames();
    const auto updates = [this](int frames) {
        app.Journal();
        host->Frames(frames);
        return app.Journal("A.Update").size();
    };
    app.forms.SetPause(true);
    EXPECT_EQ(updates(3), 0u);
    // Lets a single update through although the pause goes on: one in three frames.
    app.forms.FrameAdvance();
    EXPECT_EQ(updates(3), 1u);
    app.forms.SetPause(false);
    // The frame that counts the wait down to its end already updates, so 2 costs one frame.
    app.forms.SetWait(2);
    EXPECT_EQ(updates(1), 0u);
    EXPECT_TRUE(app.forms.IsWait());
    EXPECT_EQ(updates(1), 1u);
    app.forms.SetSlow(true);
    // Slow motion is refused unless DEBUG is set. With it, 40 frames give 2 updates, one in 20.
    EXPECT_FALSE(app.forms.IsSlow());
    Config::DEBUG = true;
    app.forms.SetSlow(true);
    EXPECT_EQ(updates(40), 2u);
    Config::DEBUG = false;
}

TEST_F(FormManagerTest, CatchesUpOnMissedUpdates) {
    a = app.Push("A");
    // Runs a frame, moves the host's clock on by hand and counts the updates of the next frame.
    const auto updatesAfter = [this](int pause) {
        host->Frames();
        host->clock.Advance(pause);
        return Frame("A.Update").size();
    };
    // A form does not catch up unless it is told to, however long the pause was.
    EXPECT_EQ(updatesAfter(100), 1u);
    a->SetFrameRate(true);
    EXPECT_EQ(updatesAfter(0), 1u);
    EXPECT_EQ(updatesAfter(50), 2u);
    EXPECT_EQ(updatesAfter(500), 2u);  // never more
    EXPECT_EQ(updatesAfter(2000), 1u); // the program stood still
    a->SetFrameRate(-1, 60, false);
    // At 60 updates a second a frame gets three, so a frame counts as a twentieth of a second. At
    // 10 only every second frame has one, hence the sum over two.
    EXPECT_EQ(updatesAfter(0), 3u);
    a->SetFrameRate(-1, 10, false);
    EXPECT_EQ(updatesAfter(0) + Frame("A.Update").size(), 1u);
}

TEST_F(FormManagerTest, TellsEventsFromTheTopDown) {
    PushABC();
    app.on["B.Event2"] = [] { return false; }; // it takes the event
    app.Journal();
    FormManagerBase::ProcessEvent(AppEventType::Browser, {"https://example.org"});
    // The second Exit reaches nobody: the journal has each form's Event3 once. No frame is needed,
    // as events are told within the call.
    for (int i = 0; i < 2; ++i) FormManagerBase::ProcessEvent(AppEventType::Exit);
    EXPECT_EQ(app.Journal(), Texts({"C.Event2", "B.Event2", "C.Event3", "B.Event3", "A.Event3"}));
}

TEST_F(FormManagerTest, FormsAreFoundAndFreed) {
    // Only a weak reference is kept; the fixture's own a would keep the form alive and hide a
    // leak.
    const Weak<FormBase> form = app.Push("A");
    app.Push("B");
    host->Frames();
    form->Pop();
    host->Frames();
    EXPECT_FALSE(form);
}

TEST_F(FormManagerTest, ChangesFormsOnAWorker) {
    PushABC();
    std::atomic<bool> isDone{false};
    const Ref<FormBase> form = New<TestForm>(app, "D");
    // Runs on a worker. On the main thread the waiting loop would block the frame below for good,
    // and the result is "done" only off that thread.
    app.on["D.Init"] = [&] {
        form->SetSoftLabel("戻る", std::nullopt);
        while (!isDone) JThread::Sleep(1);
        return !CheckUiThread();
    };
    app.forms.ChangeCurrentForm(form, true);
    app.Journal();
    host->Frames();
    EXPECT_TRUE(app.forms.IsFormChanging());
    // The target rate is raised while the worker prepares the form.
    EXPECT_EQ(app.forms.GetTargetFps(), 120);
    isDone = true;
    EXPECT_TRUE(host->Until([this] { return !app.forms.IsFormChanging(); }));
    EXPECT_EQ(Frame(), Texts({"D.Update", "D.Draw"}));
    // The label was set on the worker and reaches the canvas only in some later frame, so it is
    // waited for.
    EXPECT_TRUE(host->Until([] { return Canvas::GetInstance().GetSoftLabelL() == "戻る"; }));
}

TEST_F(FormManagerTest, StandsStillForWorkers) {
    app.Push("A");
    std::atomic<bool> isDone{false};
    // The worker stops the main thread twice while the Until below keeps running frames. Each lock
    // has to be released again, or those frames would stand still.
    JThread([&] {
        EXPECT_TRUE(app.forms.WaitLateUpdate());
        app.forms.LockUpdate();
        JThread::Sleep(100);
        EXPECT_GT(app.forms.UnlockUpdate(), 0);

        app.forms.BeginSynchronize();
        const std::int64_t step = app.forms.GetUpdateStartTime();
        const Ref<FormBase> form = New<TestForm>(app, "B");
        app.forms.Push(form); // tasks are served
        JThread::Sleep(100);
        // No new update has begun in these 100 ms, yet the pushed form was taken in and waits for
        // its Init.
        EXPECT_EQ(app.forms.GetUpdateStartTime(), step);
        EXPECT_EQ(form->GetProcessMode(), FormManagerBase::MODE_INIT);
        app.forms.EndSynchronize();
        isDone = true;
    }).Start();
    EXPECT_TRUE(host->Until([&] { return isDone.load(); }));
    EXPECT_EQ(Frame(".Draw"), Texts({"A.Draw", "B.Draw"}));
}

// Reports saves to the application's journal. Say also runs the handler of that name, so a test
// can make a save throw.
class TestClient : public ZelunBase {
public:
    explicit TestClient(TestApplication& app) : app_(app) {}
    void Save() override { app_.Say("client.Save"); }
    void SaveAll() override { app_.Say("client.SaveAll"); }

private:
    TestApplication& app_;
};

TEST_F(FormManagerTest, SavesForTheOnlineClientUntilItSucceeds) {
    constexpr int SAVE = 1, SAVE_ALL = 2;
    TestClient client(app);
    app.Push("A");
    client.reserveSave = SAVE_ALL;
    EXPECT_EQ(Frame("client"), Texts({"client.SaveAll"}));
    app.on["client.Save"] = []() -> bool { throw IOException("the disk is full"); };
    client.reserveSave = SAVE;
    // A failing save is tried three times within the frame and then rests. The 20 frames after it
    // try nothing; once a minute has passed on the clock, the request is taken up again.
    EXPECT_EQ(Frame("client"), Texts(3, "client.Save"));
    EXPECT_EQ(Frame("client", 20), Texts());
    host->clock.Advance(60000);
    app.on.clear();
    EXPECT_EQ(Frame("client", 20), Texts({"client.Save"}));
    EXPECT_EQ(host->TakeFailures(), 3);
}

TEST_F(FormManagerTest, TellsTheOnlineClientWhetherAFormBelongsToAGame) {
    TestClient client(app);
    a = New<TestForm>(app, "title"), b = New<TestForm>(app, "game");
    app.forms.ChangeCurrentForm(a);
    // Said while the title still stands, it counts for the form that comes next. From then on a
    // change back to the title ends the play, and a change to b resumes it.
    client.SetGameState(true);
    app.forms.ChangeCurrentForm(b);
    app.forms.ChangeCurrentForm(a);
    EXPECT_FALSE(client.IsGamePlaying());
    app.forms.ChangeCurrentForm(b);
    EXPECT_TRUE(client.IsGamePlaying());
}

class Lamp : public UIComponent {
public:
    using UIComponent::UIComponent;
};
// Tells a search that accepts derived classes from one for the exact class.
class RedLamp : public Lamp {
public:
    using Lamp::Lamp;
};

TEST_F(FormManagerTest, FindsComponents) {
    a = app.Push("A"), b = app.Push("B");
    const Ref<RedLamp> red = a->AddComponent(New<RedLamp>("red"));
    // A floating component is found from other forms too, so A sees it although B owns it.
    // "hidden" is added without that mode and stays B's alone.
    const Ref<Lamp> floating = b->AddComponent(New<Lamp>("floating"), DisplayModes::Float, 1);
    b->AddComponent(New<Lamp>("hidden"));
    EXPECT_EQ(a->GetComponent<Lamp>(), red);
    EXPECT_EQ(a->GetComponent(typeid(Lamp)), floating); // exactly that class
    EXPECT_EQ(a->GetComponents<Lamp>().size(), 2u);
    // Name and class must both fit: the floating lamp is not a red one.
    EXPECT_EQ(a->GetComponent<RedLamp>("floating"), nullptr);
    EXPECT_EQ(a->GetComponent("hidden"), nullptr);
    EXPECT_EQ(red->Form, a);
    a->RemoveComponent(red);
    EXPECT_EQ(a->GetComponent("red"), nullptr);
}

TEST_F(FormManagerTest, ControllerButtonsStandForKeys) {
    a = app.Push("A");
    EXPECT_EQ(a->GetJoystickKeycode(FormBase::JOYIDX_A), engine::keys::KeypadEnter);
    Joystick::AutoDisplayAssign = true;
    // With automatic assignment on, the button has no key at first and gets it within the next
    // frames.
    EXPECT_EQ(a->GetJoystickKeycode(FormBase::JOYIDX_A), 0);
    host->Frames(6);
    EXPECT_EQ(a->GetJoystickKeycode(FormBase::JOYIDX_A), engine::keys::KeypadEnter);
    a->SetAutoCancelJoystick(FormBase::JOYIDX_END);
    a->SetAutoCancelJoystick(FormBase::JOYIDX_A);
    EXPECT_EQ(a->GetJoystickKeycode(FormBase::JOYIDX_A), 0);
    // A key set by hand counts even after the automatic one was cancelled.
    a->SetJoystickKeycode(FormBase::JOYIDX_A, 'x');
    EXPECT_EQ(a->GetJoystickKeycode(FormBase::JOYIDX_A), 'x');
    Joystick::AutoDisplayAssign = false;
}

} // namespace
} // namespace lumistra::test
