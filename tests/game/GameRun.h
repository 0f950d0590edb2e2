#pragma once
// The whole program for a test, without a screen: it boots, and a player presses keys and taps.
//
//     class MyTest : public test::GameRun {};
//     TEST_F(MyTest, ...) {
//         BeginGame();                       // from the title to the first shop
//         host.Press(keys::Return);
//         EXPECT_EQ(TopForm(), "GameForm");

#include "engine/Keys.h"
#include "game/start/Main.h"
#include "tests/support/TestHost.h"

#include <gtest/gtest.h>

#include <string>

namespace lumistra::test {

namespace keys = engine::keys;

class GameRun : public testing::Test {
public:
    static std::string TopForm();              // like GameForm, and windows with their number: SubForm:155
    static void AskForNewGame(TestHost& host); // in the title's menu

protected:
    // Most tests look at no picture, and painting takes most of the time. With the environment's PICTURES all are painted.
    enum class Pictures { NONE, PAINTED };
    explicit GameRun(const TestHost::Options& options = {}, Pictures pictures = Pictures::NONE);
    ~GameRun() override;

    void WaitFor(const std::string& form);
    void GoToTitle(); // up to its menu
    void BeginGame();
    void ChooseShop();  // its second part, from the window in which a new game begins
    void ChooseNames(); // the first part of that
    void CloseTalks();
    // A place of the game's picture, in its own units, on the screen.
    void TapView(int x, int y);

    TestHost host;
    Main game;
};

} // namespace lumistra::test
