#pragma once
// The whole program for a measure, without a screen.

#include "tests/game/GameRun.h"
#include "world/RuleMath.h"

namespace lumistra::bench {

class MeasuredGame : public test::GameRun {
protected:
    explicit MeasuredGame(const test::TestHost::Options& options = {}) : GameRun(options, Pictures::PAINTED) {}

    // The same game each time, from the title to the first shop.
    void BeginGame() {
        RuleMath::random.SetSeed(1);
        GameRun::BeginGame();
    }
    // By going back twice, then by reading on.
    void CloseWindows() {
        constexpr int MOST_KEYS = 200;
        for (int i = 0; i < MOST_KEYS && TopForm().starts_with("SubForm"); ++i)
            host.Press(i % 3 == 2 ? test::keys::Return : test::keys::RightShift);
    }

private:
    void TestBody() override {}
};

// Up to its title.
class StartedGame : public MeasuredGame {
public:
    StartedGame() { WaitFor("TitleForm"); }
};

} // namespace lumistra::bench
