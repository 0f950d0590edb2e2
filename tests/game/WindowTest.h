#pragma once
// The whole program with a shop that is open, for tests that look at windows:
//
//     class BuildWindowTest : public test::WindowTest {};
//     TEST_F(BuildWindowTest, ...) {
//         Open(SubForm::TYPE_BUILD);
//         host.Press(keys::Down);
//         ShowPicture("build down");
//         EXPECT_EQ(window->select_, 2);
//
// Each test runs in a process of its own, so nothing has to be put back.

#include "core/Ref.h"
#include "game/frame/SubForm.h"
#include "tests/game/GameRun.h"

#include <functional>
#include <initializer_list>
#include <string>

namespace lumistra::test {

class WindowTest : public GameRun {
protected:
    explicit WindowTest(const TestHost::Options& options = {.width = 480, .height = 960}, Pictures pictures = Pictures::NONE);

    // Opens a window over the shop floor, with whatever it may ask for unless the test says otherwise, and waits until it shows.
    void Open(int type, const std::function<void(SubForm&)>& setFields = nullptr);
    void Open(const Ref<SubForm>& told);
    bool IsOpen() const { return window && window->CheckUsable(); }
    void CloseAll(); // all windows, and whatever comes instead of the shop floor
    void Press(std::initializer_list<int> keys);

    // Writes what is on the screen to NAME.png in the folder that the environment's PICTURES names; without it, does nothing.
    void ShowPicture(const std::string& name) const;

    Ref<SubForm> window; // the one that Open has opened
};

} // namespace lumistra::test
