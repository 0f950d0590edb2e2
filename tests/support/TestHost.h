#pragma once
// Plays the program for a test: without a screen, in a data folder of its own, frame by frame and on a clock of its own.
//
//     TestHost host;
//     Lamp& lamp = host.Start<Lamp>(); // any engine::IHost
//     host.Tap(100, 200);
//     EXPECT_TRUE(lamp.isOn);
//
// Positions are pixels from the upper left corner. The test fails when the program swallowed a failure or asked something
// that the test has no answer for.

#include "core/Utf8.h"
#include "engine/Clock.h"
#include "engine/Engine.h"
#include "engine/Overlay.h"
#include "engine/PictureCodec.h"
#include "tests/support/DataFolder.h"

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace lumistra::test {

class TestHost {
public:
    struct Options {
        int width = 270, height = 480;
        std::string language = "ja-JP", timeZone = "Asia/Tokyo";
        std::string player{}; // the player's folder of an earlier run, which this one begins with
    };

    TestHost() : TestHost(Options()) {}
    explicit TestHost(const Options& options);
    ~TestHost();
    TestHost(const TestHost&) = delete;

    // Makes the program and calls its creation and start. The host owns it and ends it.
    template <class Program, class... Arguments>
    Program& Start(Arguments&&... arguments) {
        auto program = std::make_unique<Program>(std::forward<Arguments>(arguments)...);
        Program& started = *program;
        program_ = std::move(program);
        engine::Engine::Begin(started);
        return started;
    }
    // Frames as long as the program wants to go on, each as long on the clock as the frame rate says. False at its end.
    bool Frames(int count = 1);
    // Frames until the condition holds, with real pauses in which workers get on. False when it does not within the count.
    bool Until(const std::function<bool()>& condition, int count = 10000);

    // Each of these lets the frames pass in which it takes effect.
    void Tap(float x, float y);
    void Click(float x, float y, int button = 0);
    void Drag(float fromX, float fromY, float toX, float toY);
    void Press(int key);
    void Type(const std::string& text);
    void Wheel(float notches);

    // These act with the next frame.
    void Touch(int finger, float x, float y); // puts it down, or moves it
    void Lift(int finger);
    void Hold(int key);
    void Release(int key);
    void MoveMouse(float x, float y);

    void Resize(int width, int height);
    void SetAway(bool isAway); // the window is minimised, or comes back
    void Close();              // the player closes the window
    void End();                // of the program, at the latest with the host

    // The answers to the next dialogs and text entries, in their order. Without a text the entry is cancelled.
    void Answer(int dialogResult) { dialogAnswers_.push_back(dialogResult); }
    void AnswerText(OptText text) { textAnswers_.push_back(std::move(text)); }
    const std::vector<engine::DialogRequest>& Dialogs() const { return dialogs_; }

    engine::Picture Picture() const;
    engine::Pixel PixelAt(int x, int y) const;
    void Save(const std::string& file) const; // as PNG

    // What was swallowed so far, for tests that expect failures.
    int TakeFailures();

    const DataFolder folder;
    engine::ManualClock clock;

private:
    struct Contact {
        int finger;
        float x, y;
    };

    int AnswerDialog(const engine::DialogRequest& request);
    engine::TextEntryResult AnswerEntry(const engine::TextEntryRequest& request);

    std::vector<Contact> contacts_;
    std::deque<int> dialogAnswers_;
    std::deque<OptText> textAnswers_;
    std::vector<engine::DialogRequest> dialogs_;
    std::unique_ptr<engine::IHost> program_;
    bool goesOn_ = true;
};

} // namespace lumistra::test
