#pragma once
// The whole program with a store that sells coins, and a ledger. Each start of the program is a process of its own:
//
//     const auto play = [] {
//         StoreRun run;
//         run.BeginGame(10);
//         run.Buy();
//         return run.TakeParcels(110);
//     };
//     EXPECT_EQ(Alone({play}), std::vector({110}));

#include "tests/game/GameRun.h"
#include "tests/online/GameServer.h"
#include "tests/support/TestStore.h"

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::test {

// What an end of the program leaves behind.
struct Remains {
    std::string player{}; // the player's folder
    std::vector<TestStore::Order> orders{};
    int paid = 0; // orders until then
};

class StoreRun : public GameRun {
public:
    explicit StoreRun(const Remains& before = {});
    using GameRun::host, GameRun::TopForm, GameRun::WaitFor;

    void BeginGame(int coins);
    void ContinueGame();
    void Buy(std::string_view product = "coin_100"); // and waits until it arrives or the shop has closed
    bool IsStored();                                 // waits until the program has taken all orders
    // Confirms what comes until the player has so many coins, and whatever comes after that; the coins then.
    int TakeParcels(int expected);
    static int Coins();

    // Copies everything into the folder: at once, and whenever something has changed.
    void KeepCopies(const std::filesystem::path& folder);
    void Frames(int count);

    TestStore store;
    GameServer server;

private:
    void TestBody() override {}
    void Copy();

    std::filesystem::path copies_;
    std::string lastCopy_;
    int copyCount_ = 0;
};

std::vector<Remains> ReadCopies(const std::filesystem::path& folder);

// The answers of all works, which run side by side; -1 for one that failed.
std::vector<int> Alone(const std::vector<std::function<int()>>& works);

} // namespace lumistra::test
