#pragma once
// Plays the game without a screen, month after month: opens a shop, closes every window at once, buys a rack now and then.
//
//     test::ScriptedPlayer player;
//     player.OpenFirstShop();
//     for (int month = 0; month < 12; ++month) std::cout << player.PlayMonth().ToString();

#include "app/IApplication.h"
#include "engine/Resources.h"
#include "game/data/Names.h"
#include "tests/game/TestWorld.h"
#include "tests/support/TestHost.h"

#include <cstdint>
#include <memory>
#include <string>

namespace lumistra::test {

class ScriptedPlayer {
public:
    struct Month {
        int number = 0; // since the start
        std::int64_t money = 0;
        int visitors = 0, sales = 0, costs = 0;
        int fame = 0, staff = 0, shops = 0, shelves = 0;
        int failures = 0; // that were swallowed

        static std::string Head();
        std::string ToString() const;
    };

    explicit ScriptedPlayer(int seed = 1);

    void OpenFirstShop();
    bool Step();       // of a map view in its main state; false when a script came in between
    Month PlayMonth(); // until the next one begins
    // Runs until the condition holds, at most for so many steps; false when it does not.
    bool Until(auto condition, int steps = 5000) {
        while (steps-- > 0) {
            if (condition()) return true;
            Step();
        }
        return false;
    }

    AppData& app;
    UserData& udat;

private:
    void AnswerWindows();

    // A program without forms, on a host without a screen.
    class Program : public IApplication {
    public:
        Program() { Init(this); }
        void OnConfigure() override;
        void OnUpdate() override {}
        void OnDraw() override {}
    };

    const std::string content_ = engine::Resources::Folder(); // packed by the build
    TestHost host_{{.width = 90, .height = 160}};
    Program program_;
    std::unique_ptr<TestWorld> world_;
};

} // namespace lumistra::test
