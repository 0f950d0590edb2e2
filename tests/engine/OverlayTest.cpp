/*
 * Checks the dialogs, text entries and notices of Overlay with a test host, pushed input and SDL
 * events. ShowDialog returns only with an answer, so the answer is pushed beforehand or comes from
 * another thread. A text entry and a notice run along with the frames of the program instead.
 */
#include "engine/Overlay.h"

#include "engine/DialogBox.h"
#include "engine/Input.h"
#include "engine/Keys.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "tests/support/TestHost.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <thread>

namespace lumistra::engine {
namespace {

constexpr int CHOICE = static_cast<int>(DialogType::Choice), YES_NO = static_cast<int>(DialogType::YesNo);

struct Program : IHost {};

TEST(OverlayTest, DialogsAnswerWithTheResultsOfTheirType) {
    test::TestHost host;
    host.Start<Program>();
    Overlay::SetDialogAnswers(nullptr);
    // Accepting and refusing are the same where there is only OK. A choice answers with the index
    // of its button, and refusing means the last one, here 2 of three; without buttons it ends in
    // OK.
    const struct {
        DialogRequest request;
        int accepted, refused;
    } cases[] = {
        {{0, "", "", {}}, DialogResult::OK, DialogResult::OK},
        {{2, "", "", {"閉じる"}}, DialogResult::OK, DialogResult::OK},
        {{YES_NO, "", "", {}}, DialogResult::YES, DialogResult::NO},
        {{4, "", "", {}}, DialogResult::YES, DialogResult::CANCEL},
        {{CHOICE, "", "", {"a", "b", "c"}}, 0, 2},
        {{CHOICE, "", "", {}}, DialogResult::OK, DialogResult::OK},
    };
    for (const auto& c : cases) {
        // Pushed before the call, since this thread waits inside ShowDialog.
        Input::PushKey(keys::Return, true);
        EXPECT_EQ(Overlay::ShowDialog(c.request), c.accepted) << c.request.type;
        Input::PushKey(keys::Escape, true);
        EXPECT_EQ(Overlay::ShowDialog(c.request), c.refused) << c.request.type;
        EXPECT_EQ(Overlay::Refusal(c.request), c.refused) << c.request.type;
    }
    {
        // Closes again and again, as a single request could come before the dialog is open. At the
        // end of the block the jthread is told to stop and is joined, so no request comes after
        // that.
        const std::jthread player([&host](const std::stop_token& end) {
            for (; !end.stop_requested(); std::this_thread::sleep_for(std::chrono::milliseconds(50))) host.Close();
        });
        EXPECT_EQ(Overlay::ShowDialog({YES_NO, "", "", {}}), DialogResult::NO);
    }
    // The player may have closed once more after the answer, and the next test must not find that
    // event.
    SDL_FlushEvent(SDL_QUIT);
}

void ClickInWindow(int x, int y) {
    SDL_Event event{.type = SDL_MOUSEBUTTONDOWN};
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = y;
    SDL_PushEvent(&event);
    event.type = SDL_MOUSEBUTTONUP;
    SDL_PushEvent(&event);
}

TEST(OverlayTest, ADialogFollowsTheWindow) {
    // Static, so the lambda below can count without a capture.
    static int changes = 0;
    test::TestHost host;
    host.Start<Program>();
    host.Frames();
    Screen::OnSizeChanged([] { ++changes; });
    host.Resize(480, 270);
    DialogBox box("", "", {"はい", "いいえ"});
    int pictures = 0, chosen = DialogBox::NONE;
    // The first picture sends the click after drawing, and the two rounds left have time to handle
    // it. std::max keeps the choice when later events bring NONE.
    Engine::RunModal([&](bool) {
        for (const InputEvent& event : Input::Events()) chosen = std::max(chosen, box.Handle(event));
        box.Draw();
        if (++pictures == 1) ClickInWindow(284, 191); // on "no", as the player sees it
        return pictures < 3;
    });
    EXPECT_EQ(chosen, 1);
    EXPECT_EQ(Screen::Width(), 270) << "the program may be in the middle of a frame";
    EXPECT_EQ(changes, 0);
    // The new size reaches the program with its next ordinary frames, and as one change.
    host.Frames();
    EXPECT_EQ(Screen::Width(), 480);
    EXPECT_EQ(changes, 1);
}

TEST(OverlayTest, AnUnattendedRunRefusesAndFails) {
    test::TestHost host;
    Window::Close();
    Settings settings = Engine::GetSettings();
    // Opened for a single frame, the engine has no player to wait for: the dialog and the text
    // entry are refused at once, and each counts as a failure.
    settings.frames = 1;
    Engine::Open(settings);
    Overlay::SetDialogAnswers(nullptr);
    Overlay::SetTextAnswers(nullptr);
    EXPECT_EQ(Overlay::ShowDialog({YES_NO, "確認", "ゲームを終了します", {}}), DialogResult::NO);
    EXPECT_FALSE(Overlay::AskText({.title = "店の名前", .text = "", .confirm = "", .cancel = ""}).isConfirmed);
    EXPECT_EQ(host.TakeFailures(), 2);
}

TEST(OverlayTest, ATextEntryHasTheInputWhileTheProgramGoesOn) {
    test::TestHost host;
    host.Start<Program>();
    Overlay::SetTextAnswers(nullptr);
    // Return is already down when the entry opens. Neither this press nor its release may confirm
    // the text.
    host.Hold(keys::Return);
    host.Frames();
    Overlay::StartTextEntry({.title = "店の名前", .text = "花", .mode = 2, .maxLength = 14, .confirm = "", .cancel = ""});
    host.Frames();
    host.Release(keys::Return);
    host.Type("屋");
    host.Hold('w');
    host.Frames();
    EXPECT_TRUE(Overlay::IsTextEntryOpen());
    // The entry has the keyboard, so the program does not see "w" until it is pressed anew after
    // the entry has closed.
    EXPECT_FALSE(Input::GetKey('w'));
    host.Release('w');
    host.Press(keys::Return);
    EXPECT_FALSE(Overlay::IsTextEntryOpen());
    const TextEntryResult result = Overlay::TakeTextEntryResult();
    EXPECT_TRUE(result.isConfirmed);
    EXPECT_EQ(result.text, "花屋");
    host.Hold('w');
    host.Frames();
    EXPECT_TRUE(Input::GetKey('w'));
}

TEST(OverlayTest, NoticesShowOneAfterTheOther) {
    test::TestHost host;
    host.Start<Program>();
    Overlay::ShowNotice("保存しました", 1);
    Overlay::ShowNotice("もう一度", 1);
    int seen = 0;
    while (Overlay::IsVisible() && host.Frames()) ++seen;
    // Two notices of one second each take two seconds of frames in a row; shown together they
    // would take half of that.
    EXPECT_NEAR(seen, 2 * Engine::GetTargetFrameRate(), 10);
}

} // namespace
} // namespace lumistra::engine
