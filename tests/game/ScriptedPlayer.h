#pragma once
// Plays the game without a screen, month after month: opens shops, builds, hires, sends people to research and on trips. Windows
// close at once.
//
//     test::ScriptedPlayer player;
//     player.OpenFirstShop();
//     for (int month = 0; month < 12; ++month) {
//         player.Manage();
//         std::cout << player.PlayMonth().ToString();
//     }

#include "app/IApplication.h"
#include "engine/Resources.h"
#include "game/data/Names.h"
#include "tests/game/TestWorld.h"
#include "tests/support/TestHost.h"

#include <cstdint>
#include <memory>
#include <random>
#include <string>
#include <vector>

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

    void OpenFirstShop() { OpenShop(); }
    // What a busy player does at the beginning of a month, under people's feet.
    void Manage();
    // What links people, parties, objects and shops together is sound; otherwise it names what is not.
    std::vector<std::string> FaultsOfWorld() const;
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
    int Random(int n) { return static_cast<int>(own_() % static_cast<unsigned>(n)); }

    void OpenShop();
    void DelegateShop();
    Ref<Shelf> Build(Map& map, const ShelfData& type);
    void BuildRack(Map& map);
    void Move(Map& map);
    void Remove(Map& map);
    void Hire();
    void Dismiss();
    void Research();
    void GoOnTrip();

    std::minstd_rand own_; // the game's own chances stay as they are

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
