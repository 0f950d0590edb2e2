#pragma once
// Does at random and at any moment what a player can do: in the menu and its windows, on the floors of all shops, in town, and
// with saved games. After each hour the laws are asked.
//
//     test::RandomPlayer player(seed, town);
//     player.PlayAtRandom(12); // months
//     for (const std::string& finding : player.findings) std::cout << finding << "\n";

#include "tests/game/GameLaws.h"
#include "tests/game/ScriptedPlayer.h"

#include <functional>
#include <string>
#include <vector>

namespace lumistra::test {

class RandomPlayer : public ScriptedPlayer {
public:
    RandomPlayer(int seed, int town); // begins with a shop, and with all that a late game has

    void PlayAtRandom(int months);
    std::vector<std::string> findings;            // with the time, and what was done last
    std::function<void(const std::string&)> tell; // hears of each finding at once

    void Frame() override;

private:
    struct Act {
        const char* name;
        int share; // of all acts
        void (RandomPlayer::*play)();
    };
    static const std::vector<Act> ACTS;

    void Provide();
    void ActAtRandom();
    void StepProgram() override;
    bool Answer(SubForm& window) override;
    void PointAtSomething();
    void LookAtObject();
    void LookAtPlot();
    Map& AnyShop();

    void UseMenu();
    void Build();
    void MoveObject();
    void RemoveObject();
    void OpenCard();
    void LookAroundTown();
    void MoveStaff();
    void HandOverShop();
    void ChangeView();
    void InviteBuilding();
    void AskMayor();
    void HoldSale();
    void SearchStaff();
    void ManageWell();
    void SaveAndLoad();
    void ComeBackLater();
    void BeginAnotherGame();

    void Find(const std::string& fault);

    const int seed_;
    int town_, games_ = 1;
    int hour_ = -1, hours_ = 0; // of the day, and played
    int patience_ = 0;          // how long the present act has taken
    bool isManagingWell_ = false;
    std::vector<std::string> lastActs_;
    GameLaws laws_;
};

} // namespace lumistra::test
