/*
 * Plays the program as a person would, one frame at a time. The constructor clears what an earlier
 * test left in the engine and opens the window; the input methods push events, and Frames steps
 * the engine and moves the test's clock. Dialogs and text entries are answered from queues that
 * the test has filled, and one without an answer fails the test. The destructor ends the program
 * and then checks that it swallowed no failures.
 */
#include "tests/support/TestHost.h"

#include "engine/DebugLog.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Renderer.h"
#include "engine/Screen.h"
#include "engine/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <thread>

namespace lumistra::test {

using namespace engine;

namespace {

constexpr int DRAG_STEPS = 4;

// The test counts y from the top, the input from the bottom: in a window 600 high, 100 becomes
// 500.
float FromTop(float y) {
    return static_cast<float>(Screen::Height()) - y;
}

} // namespace

TestHost::TestHost(const Options& options) {
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // a time limit ends the test, not the program that it goes on playing
    // Both functions hold a pointer to this host, so the destructor has to take them away again.
    Overlay::SetDialogAnswers([this](const DialogRequest& request) { return AnswerDialog(request); });
    Overlay::SetTextAnswers([this](const TextEntryRequest& request) { return AnswerEntry(request); });
    Failures::Reset();
    Input::ReleaseAll(); // what another test held
    Input::BeginFrame(0);
    ::setenv("TZ", options.timeZone.c_str(), 1);
    folder.AddResource("files.txt", "0"); // the program needs none
    if (Window::IsOpen()) Window::Close();
    // The files are copied before Engine::Open, so they are there when the engine starts.
    if (!options.player.empty())
        std::filesystem::copy(options.player, Files::DataFolder(), std::filesystem::copy_options::recursive);
    Settings settings;
    settings.width = options.width, settings.height = options.height;
    settings.language = options.language;
    Engine::Open(settings);
}

TestHost::~TestHost() {
    // The program ends while its window and the answers are still there, and before the count
    // below, so failures during its end are counted too.
    End();
    Window::Close();
    Overlay::SetDialogAnswers(nullptr);
    Overlay::SetTextAnswers(nullptr);
    EXPECT_EQ(TakeFailures(), 0) << "the program swallowed failures, see its log";
}

// Once a step has returned false, goesOn_ stays false and later calls run no frame.
bool TestHost::Frames(int count) {
    for (int i = 0; i < count && goesOn_; ++i) {
        goesOn_ = Engine::Step();
        // The clock moves by the program's own frame rate and not by real time: at 60 frames it is
        // 1000 / 60 = 16 ms. The rate is asked anew after each step, and the max keeps a rate of 0
        // from dividing by zero.
        clock.Advance(1000 / std::max(Engine::GetTargetFrameRate(), 1));
    }
    return goesOn_;
}

// The pauses grow, since on a busy machine frames could go on forever before a worker has had its turns.
bool TestHost::Until(const std::function<bool()>& condition, int count) {
    constexpr int FRAMES_A_MILLISECOND = 500;
    // The condition is asked before the first frame and once more after the last, so one that
    // already holds costs no frame.
    for (int i = 0; !condition(); ++i) {
        if (i == count || !Frames()) return false;
        // The first 500 pauses last 1 ms, the next 500 last 2 ms, and so on.
        std::this_thread::sleep_for(std::chrono::milliseconds(1 + i / FRAMES_A_MILLISECOND));
    }
    return true;
}

void TestHost::Tap(float x, float y) {
    Touch(0, x, y);
    Frames(2);
    Lift(0);
    Frames(2);
}

void TestHost::Click(float x, float y, int button) {
    MoveMouse(x, y);
    Input::PushMouseButton(button, true);
    Frames(2);
    Input::PushMouseButton(button, false);
    Frames(2);
}

void TestHost::Drag(float fromX, float fromY, float toX, float toY) {
    // The loop includes both ends: a drag from 0 to 100 touches 0, 25, 50, 75 and 100, with a
    // frame after each. The first touch begins the contact and the others move it.
    for (int step = 0; step <= DRAG_STEPS; ++step) {
        const float done = static_cast<float>(step) / DRAG_STEPS;
        Touch(0, fromX + (toX - fromX) * done, fromY + (toY - fromY) * done);
        Frames();
    }
    Lift(0);
    Frames(2);
}

void TestHost::Press(int key) {
    Hold(key);
    // Without a frame between them, the press and the release would both fall into the same one.
    Frames();
    Release(key);
    Frames();
}

void TestHost::Type(const std::string& text) {
    Input::PushText(text);
    Frames();
}

void TestHost::Wheel(float notches) {
    Input::PushWheel(notches);
    Frames();
}

void TestHost::Touch(int finger, float x, float y) {
    // Whether the finger is already in contacts_ decides between Began and Moved. The position is
    // kept as the test gave it, counted from the top.
    const auto contact = std::ranges::find(contacts_, finger, &Contact::finger);
    const bool isNew = contact == contacts_.end();
    (isNew ? contacts_.emplace_back() : *contact) = {finger, x, y};
    Input::PushFinger(finger, isNew ? TouchPhase::Began : TouchPhase::Moved, x, FromTop(y));
}

void TestHost::Lift(int finger) {
    const auto contact = std::ranges::find(contacts_, finger, &Contact::finger);
    // ASSERT_NE returns from Lift, so the end of the list is never read as a contact.
    ASSERT_NE(contact, contacts_.end()) << "finger " << finger << " touches nothing";
    // The finger is lifted where it last touched, as the caller names no place. Erasing it
    // afterwards makes its next touch a new one.
    Input::PushFinger(finger, TouchPhase::Ended, contact->x, FromTop(contact->y));
    contacts_.erase(contact);
}

void TestHost::Hold(int key) {
    Input::PushKey(key, true);
}
void TestHost::Release(int key) {
    Input::PushKey(key, false);
}
void TestHost::MoveMouse(float x, float y) {
    Input::PushMouseMove(x, FromTop(y));
}

void TestHost::Resize(int width, int height) {
    SDL_SetWindowSize(Window::Handle(), width, height);
}

void TestHost::SetAway(bool isAway) {
    isAway ? SDL_HideWindow(Window::Handle()) : SDL_ShowWindow(Window::Handle());
}

void TestHost::End() {
    // Clearing program_ lets a test end the program itself; the destructor's second call then does
    // nothing.
    if (program_) Engine::End();
    program_ = nullptr;
}

void TestHost::Close() {
    // This just queues the event, so frames must still run before the program can react to it.
    SDL_Event event{.type = SDL_QUIT};
    SDL_PushEvent(&event);
}

int TestHost::AnswerDialog(const DialogRequest& request) {
    dialogs_.push_back(request);
    // The test fails, but the program still gets a refusal and can go on.
    if (dialogAnswers_.empty()) {
        ADD_FAILURE() << "an unexpected dialog: " << request.title << ": " << request.message;
        return Overlay::Refusal(request);
    }
    const int answer = dialogAnswers_.front();
    dialogAnswers_.pop_front();
    return answer;
}

TextEntryResult TestHost::AnswerEntry(const TextEntryRequest& request) {
    if (textAnswers_.empty()) {
        ADD_FAILURE() << "an unexpected text entry: " << request.title;
        return {};
    }
    const OptText answer = std::move(textAnswers_.front());
    textAnswers_.pop_front();
    // An answer without a value gives false and an empty text, while an empty string as answer
    // gives true.
    return {answer.has_value(), answer.value_or("")};
}

Picture TestHost::Picture() const {
    EXPECT_TRUE(Renderer::IsPainting()) << "this test has asked for no pictures";
    return Window::Read();
}

Pixel TestHost::PixelAt(int x, int y) const {
    // The type needs its namespace here because the method of the same name hides it.
    const engine::Picture picture = Picture();
    // The rows of the picture start at the bottom: with a height of 600, y = 0 is row 599. The
    // cast makes the product a long long.
    return picture.pixels[static_cast<long long>(picture.height - 1 - y) * picture.width + x];
}

void TestHost::Save(const std::string& file) const {
    Files::Write(file, EncodePng(Window::Read()));
}

int TestHost::TakeFailures() {
    // Taking the failures also clears them, so a test that expects some can take them before the
    // destructor checks for 0.
    const int count = Failures::Count();
    Failures::Reset();
    return count;
}

} // namespace lumistra::test
