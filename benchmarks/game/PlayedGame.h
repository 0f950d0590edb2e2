#pragma once
// The whole program for a measure, without a screen.

#include "tests/game/GameRun.h"

namespace lumistra::bench {

class PlayedGame : public test::GameRun {
protected:
    using GameRun::GameRun;

private:
    void TestBody() override {}
};

// Up to its title.
class StartedGame : public PlayedGame {
public:
    StartedGame() { WaitFor("TitleForm"); }
};

} // namespace lumistra::bench
