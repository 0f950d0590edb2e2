// The framework's own forms, answered by their players.

#include "app/DialogForm.h"

#include "app/Dialog.h"
#include "app/LanguageSelectForm.h"
#include "app/XboxManager.h"
#include "engine/Input.h"
#include "engine/NativeClass.h"
#include "engine/Overlay.h"
#include "native/ZelunPlugin.h"
#include "native/desktop/NativeArguments.h"
#include "services/Config.h"
#include "tests/input/PlayedGame.h"

#include <atomic>

namespace lumistra::test {
namespace {

using ui::Dialog;

// Plays dialogs that are drawn as forms inside the game. The switches in Config are static, so the
// destructor puts them back even when a test breaks off early.
class FormsTest : public PlayedGameTest {
protected:
    FormsTest() {
        Config::GUI_DIALOG = true;
        FitSurface();
    }
    ~FormsTest() override { Config::GUI_DIALOG = Config::FORM_LANGUAGESELECT = false; }

    // Copies the game's present ratio only once, so it has to be called again whenever the window
    // changes its size.
    void FitSurface() { canvas.GetSurfaceManager()->GetSurfaceList().front()->SetScaleRatio(game.GetScaleRatio(false)); }
    // With a callback, Show returns at once and the answer comes in a later frame. The local
    // dialog is gone by then, and answer is held by reference, so the caller's variable must
    // outlive the question.
    void Ask(int type, int& answer) {
        Dialog dialog(type, "確認");
        dialog.SetText("よろしいですか？");
        dialog.Show([&answer](int result) { answer = result; });
        host->Frames(3);
    }
    // Logical pixels.
    void Tap(float x, float y) {
        // The ratio is a percentage: at 150, logical (170, 239) becomes pixel (255, 358.5).
        const float scale = game.GetScaleRatio(false) / 100;
        host->Tap(x * scale, y * scale);
        host->Frames(3);
    }
    void Press(int key) {
        host->Press(key);
        host->Frames(3);
    }
};

// A touch area over the whole screen lacks no column, whatever size the player gives the window.
TEST_F(FormsTest, TheScreenIsAsWideAsItsDesign) {
    // Derived only to make GetScreenSize reachable from the test; no object of it is made.
    struct Screen : LibraryFormBase {
        using LibraryFormBase::GetScreenSize;
    };
    constexpr int NARROWEST = 100, WIDEST = 1000;
    for (int width = NARROWEST; width < WIDEST; ++width) {
        // The width goes into the ratio by one division and comes back by another. Rounding could
        // turn 700 into 699.99, which the cast cuts to 699, one column short. Hence each width
        // from 100 to 999 is tried.
        game.SetScaleRatio(static_cast<float>(game.GetWidth()) * 100 / static_cast<float>(width));
        EXPECT_EQ(static_cast<int>(Screen::GetScreenSize().Width), width);
    }
}

TEST_F(FormsTest, AQuestionIsAnsweredInEveryWay) {
    // Stands for "no callback came", so it must differ from every button and from BACK.
    constexpr int UNANSWERED = 99;
    const struct {
        const char* name;
        int type;
        std::function<void()> play;
        int answer;
    } cases[] = {
        {"select", Dialog::DIALOG_YESNO, [&] { Press(keys::Return); }, Dialog::BUTTON_YES},
        {"other button", Dialog::DIALOG_YESNO,
         [&] {
             Press(keys::Right);
             Press(keys::Return);
         },
         Dialog::BUTTON_NO},
        {"around", Dialog::DIALOG_YESNOCANCEL,
         [&] {
             // The focus starts at the first button, and Left goes around to the last one, Cancel.
             Press(keys::Left);
             Press(keys::Return);
         },
         Dialog::BUTTON_CANCEL},
        {"touch", Dialog::DIALOG_YESNO, [&] { Tap(170, 239); }, Dialog::BUTTON_NO},
        {"touch beside the buttons", Dialog::DIALOG_YESNO, [&] { Tap(120, 200); }, UNANSWERED},
        {"soft key", Dialog::DIALOG_YESNO, [&] { Press(keys::RightShift); }, DialogForm::BACK},
        {"back key", Dialog::DIALOG_YESNO, [&] { Press(keys::Escape); }, DialogForm::BACK},
        {"touch anywhere", Dialog::DIALOG_INFO, [&] { Tap(10, 10); }, Dialog::BUTTON_OK},
    };
    // Set by any touch that gets through to the game in any of the cases, also by the one beside
    // the buttons, which the dialog has to swallow although it answers nothing.
    bool isTouched = false;
    game.onTouch = [&](TouchEvent&) { isTouched = true; };
    for (const auto& example : cases) {
        int answer = UNANSWERED;
        Ask(example.type, answer);
        example.play();
        EXPECT_EQ(answer, example.answer) << example.name;
        EXPECT_EQ(DialogForm::IsEnd(), answer != UNANSWERED) << example.name;
        // Closes the question that was left open; otherwise the next one would be stacked on it.
        if (answer == UNANSWERED) Press(keys::Return);
    }
    EXPECT_FALSE(isTouched) << "the game below heard of it";
}

TEST_F(FormsTest, EachOfTwoQuestionsHasItsAnswer) {
    int first = 0, second = 0;
    Ask(Dialog::DIALOG_YESNO, first);
    Ask(Dialog::DIALOG_YESNO, second);
    // The second question lies over the first and takes the key alone. Only when it is gone do the
    // next keys reach the first one.
    Press(keys::Return);
    EXPECT_EQ(first, 0);
    EXPECT_EQ(second, Dialog::BUTTON_YES);
    Press(keys::Right);
    Press(keys::Return);
    EXPECT_EQ(first, Dialog::BUTTON_NO);
    EXPECT_EQ(second, Dialog::BUTTON_YES);
    // The static result is that of the question answered last, not of the one asked last.
    EXPECT_EQ(DialogForm::GetResult(), Dialog::BUTTON_NO);
}

TEST_F(FormsTest, NothingGoesOnWhileThePlatformAsks) {
    Config::GUI_DIALOG = false;
    // Without prepared answers the platform's question really waits for the key.
    engine::Overlay::SetDialogAnswers(nullptr);
    host->Hold(keys::Return); // the key is let go before it answers, so that the question stands for some frames
    host->Frames();
    int answer = 0;
    bool isAsking = false;
    // Show blocks inside onUpdate while the question stands. A draw or update that ran meanwhile
    // would find isAsking true and fail here.
    game.onDraw = [&](Graphics&) { EXPECT_FALSE(isAsking); };
    game.onUpdate = [&] {
        EXPECT_FALSE(isAsking);
        // The answer stays set, so the second frame does not ask again.
        if (isAsking || answer != 0) return;
        isAsking = true;
        // The key is still held from above, so it is released first; only then is the press a new
        // one.
        for (const bool isDown : {false, true}) engine::Input::PushKey(keys::Return, isDown);
        answer = Dialog(Dialog::DIALOG_YESNO, "確認").Show();
        isAsking = false;
    };
    host->Frames(2);
    EXPECT_EQ(answer, Dialog::BUTTON_YES);
}

TEST_F(FormsTest, ButtonsFollowTheirLabels) {
    const OptText labels = "a, b,c";
    // A type without buttons of its own gets one per label, and the result is the label's index.
    // Without labels a single OK remains, and a known type keeps its own results.
    EXPECT_EQ(DialogForm::GetButtons(5, labels).results, std::vector({0, 1, 2}));
    EXPECT_EQ(DialogForm::GetButtons(5, std::nullopt).results, std::vector({Dialog::BUTTON_OK}));
    EXPECT_EQ(DialogForm::GetButtons(Dialog::DIALOG_YESNO, "a,b").results, std::vector({Dialog::BUTTON_YES, Dialog::BUTTON_NO}));

    const auto form = New<DialogForm>(Dialog::DIALOG_YESNO, "", "", labels, true); // one label too many, in a column
    game.forms.Push(form);
    host->Frames(3);
    // Up from the first button goes around to the third, "c". Yes and No use up the type's
    // results, so this one answers BACK.
    Press(keys::Up);
    Press(keys::Return);
    EXPECT_EQ(form->Result(), DialogForm::BACK);
}

TEST_F(FormsTest, ALanguageIsChosen) {
    const std::vector<std::string> LANGUAGES = {"日本語", "English", "Français", "Deutsch", "한국어", "ไทย", "हिंदी"};
    // Opens a form with the first count languages and the focus on index, plays the keys and
    // returns the result. That is the chosen index as text, or nothing as long as no choice is
    // made.
    const auto choose = [&](std::size_t count, int index, const std::function<void()>& play) {
        const auto form = New<LanguageSelectForm>(std::vector(LANGUAGES.begin(), LANGUAGES.begin() + static_cast<long>(count)),
                                                  index, std::nullopt);
        game.forms.Push(form);
        host->Frames(3);
        EXPECT_EQ(form->GetResult(0), std::nullopt);
        play();
        EXPECT_NE(game.forms.GetTopForm(), form);
        return form->GetResult(0);
    };
    // Builds the play for one direction key followed by Return. The key is copied, because the
    // play runs after this call has returned.
    const auto press = [&](int key) {
        return [this, key] {
            Press(key);
            Press(keys::Return);
        };
    };
    // Down from 5 runs past the end and comes out at 0, in two columns as well as with six
    // languages. Left from 0 goes back to the last, 6.
    EXPECT_EQ(choose(7, 5, press(keys::Down)), "0"); // two columns
    EXPECT_EQ(choose(7, 0, press(keys::Left)), "6");
    EXPECT_EQ(choose(6, 5, press(keys::Down)), "0");
    EXPECT_EQ(choose(2, 0, [&] { Tap(120, 230); }), "1");
    // The soft key closes the form, yet leaves no result.
    EXPECT_EQ(choose(2, 0, [&] { Press(keys::RightShift); }), std::nullopt);
    host->Resize(360, 240); // too low for the whole window, which is smaller then
    // The frame lets the game take in the new size before its ratio is copied to the surface.
    host->Frames();
    FitSurface();
    EXPECT_EQ(choose(7, 0, [&] { Tap(238, 139); }), "5");
}

TEST_F(FormsTest, ThePluginTellsTheChosenLanguageOnce) {
    Config::FORM_LANGUAGESELECT = true;
    ZelunPlugin::StartLanguagePanel({"日本語", "English"}, 1, std::nullopt, 0);
    host->Frames(3);
    Press(keys::Return);
    EXPECT_TRUE(ZelunPlugin::IsLanguagePanelFinish());
    EXPECT_EQ(ZelunPlugin::GetLanguagePanelResult().confirmation, "1");
    // Reading the result takes it away, so a caller that polls does not handle one choice twice.
    EXPECT_EQ(ZelunPlugin::GetLanguagePanelResult().confirmation, std::nullopt);
}

TEST_F(FormsTest, AConsolesLastScreenStays) {
    // The platform is pretended only while the last screen is made; the frames after it run with
    // the usual settings.
    Config::HOST_EDITOR = true;
    Config::editorPlatform_ = static_cast<int>(Platforms::PS4);
    game.Gameover();
    Config::HOST_EDITOR = false;
    Config::editorPlatform_ = -1;
    host->Frames(3);
    // None of the keys that answer other forms, nor a tap, may close this screen or end the game.
    for (const int key : {keys::Return, keys::RightShift, keys::Backspace}) Press(key);
    Tap(120, 213);
    EXPECT_EQ(game.forms.GetTopForm()->GetId(), FormBase::FORMID_GAMEOVER);
    EXPECT_FALSE(game.IsTermination());
}

TEST_F(FormsTest, AWorkerWaitsUntilItsErrorWasRead) {
    std::atomic<bool> isRead{false};
    JThread([&] {
        // Blocks the worker until the dialog is closed. The main thread must go on running frames
        // meanwhile, or nobody could answer it.
        XboxManager::ShowErrorDialog("ｴﾗｰ", 255);
        isRead = true;
    }).Start();
    // The dialog opens at some later frame, so the test waits for it; a Return sent earlier would
    // be lost.
    ASSERT_TRUE(host->Until([] { return !DialogForm::IsEnd(); }));
    host->Frames(3);
    EXPECT_FALSE(isRead);
    Press(keys::Return);
    EXPECT_TRUE(host->Until([&] { return isRead.load(); }));
}

TEST_F(FormsTest, ADrawnBoxAnswersItsFocusedButton) {
    game.StartGUI_Dialog(Dialog::DIALOG_YESNO, "確認", "よろしいですか？", std::nullopt);
    EXPECT_FALSE(game.IsEndGUI());
    // Cancelling a question takes the button in focus, here Yes. An input box answers Cancel
    // instead but keeps its text.
    game.CancelGUI_Dialog();
    EXPECT_TRUE(game.IsEndGUI());
    EXPECT_EQ(game.GetGUI_Result(), Dialog::BUTTON_YES);
    game.StartGUI_Input("名前", "太郎", 2, "決定", "戻る");
    game.CancelGUI_Dialog();
    EXPECT_EQ(game.GetGUI_Result(), Dialog::BUTTON_CANCEL);
    EXPECT_EQ(game.GetGUI_InputText(), "太郎");
    Config::GUI_INPUTPANEL = true;
    EXPECT_FALSE(ZelunPlugin::GetFepPanelResult().confirmation);
    Config::GUI_INPUTPANEL = false;
}

TEST_F(FormsTest, ADrawnBoxHearsEachKeyOnce) {
    canvas.SetInputGuard(0); // ends that of another test
    Config::GUI_INPUTPANEL = true;
    game.onUpdate = [&] {
        const bool isOpen = game.GetGuiMode() != IApplication::GUI_MODE_NONE;
        // The Return that closes the box must not be seen here again in the same frame, or the box
        // would open anew; the last check of the mode would notice.
        if (!isOpen && canvas.CheckKeyPulse(Canvas::KEY_SELECT)) game.StartGUI_Input("名前", "太郎", 2, "決定", "戻る");
    };
    Press(keys::Return);
    EXPECT_EQ(game.GetGuiMode(), IApplication::GUI_MODE_INPUT);
    host->Type("!");
    host->Frames(2);
    EXPECT_EQ(game.GetGUI_InputText(), "太郎!");
    Press(keys::Return);
    EXPECT_EQ(game.GetGUI_Result(), Dialog::BUTTON_OK);
    EXPECT_EQ(game.GetGuiMode(), IApplication::GUI_MODE_NONE);
    Config::GUI_INPUTPANEL = false;
}

TEST_F(FormsTest, PermissionsAreAnsweredInTheirOrder) {
    const std::string CAMERA = "android.permission.CAMERA";
    std::string answers;
    // Makes a callback that adds its name and the outcome to answers, such as "b-" for a refusal,
    // so one text shows both results and their order.
    const auto hear = [&](const char* who) {
        return [&answers, who](bool isGranted) {
            answers += std::string(who) + (isGranted ? "+" : "-");
            return true; // a refusal is explained
        };
    };
    game.RequestPermission(CAMERA, std::nullopt, false, hear("a"));
    EXPECT_EQ(answers, "a+") << "this platform asks for nothing";

    Config::GUI_DIALOG = false;
    engine::NativeClass& platform = *engine::NativeClass::Find("zelun.android.plugin.Utility");
    // From here on the platform claims that the permission is missing, so requests have to wait
    // for OnPermit or OnNotPermit.
    platform.Method("hasPermission", native::Always(false));
    for (int i = 0; i < 3; ++i) host->Answer(Dialog::BUTTON_OK);
    game.RequestPermission(CAMERA, "写真を撮ります。", false, hear("b"));
    game.RequestPermission(CAMERA, std::nullopt, false, hear("c"));
    EXPECT_EQ(answers, "a+");
    // Each reply goes to the oldest waiting request: the refusal to b, the permit to c. The third
    // finds none and adds nothing.
    game.OnNotPermit(CAMERA);
    game.OnPermit(CAMERA);
    game.OnPermit(CAMERA); // nobody asked a third time
    EXPECT_EQ(answers, "a+b-c+");

    platform.Method("checkPermissionConfirmAfter", native::Always(true)); // it will not ask again
    // The request is refused at once, without a reply from the platform.
    game.RequestPermission(CAMERA, "設定で許可してください。", false, hear("d"));
    EXPECT_EQ(answers, "a+b-c+d-");
    // The three are b's reason, the hint after its refusal, and d's own text; c gave no reason and
    // shows none. The indexing below needs this count.
    ASSERT_EQ(host->Dialogs().size(), 3u);
    EXPECT_EQ(host->Dialogs()[0].message, "写真を撮ります。");
    EXPECT_EQ(host->Dialogs()[1].message, "アプリ情報>権限から権限を許可して頂く必要があります。");
    EXPECT_EQ(host->Dialogs()[2].message, "設定で許可してください。");
}

} // namespace
} // namespace lumistra::test
