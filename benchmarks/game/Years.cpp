// Plays the game for years and prints a line a month: years TOWN lazy|careful|greedy MONTHS
// It fails when the program swallowed a failure, left the world unsound, or needs more and more memory.

#include "tests/game/ScriptedPlayer.h"
#include "tests/game/TestWorld.h"

#include <cstdlib>
#include <fstream>
#include <iostream>
#include <map>

namespace {

using lumistra::test::ScriptedPlayer, lumistra::test::TestWorld;

int MegabytesInUse() {
    std::ifstream file("/proc/self/statm");
    long all = 0, resident = 0;
    file >> all >> resident;
    return static_cast<int>(resident / 256); // pages of 4 KiB
}

} // namespace

int main(int count, char** arguments) {
    constexpr int SETTLED = 36, GROWTH = 40; // after three years memory grows by no more than so many MB
    const std::map<std::string, ScriptedPlayer::Style> styles = {{"lazy", ScriptedPlayer::Style::Lazy},
                                                                 {"careful", ScriptedPlayer::Style::Careful},
                                                                 {"greedy", ScriptedPlayer::Style::Greedy}};
    if (count != 4 || !styles.contains(arguments[2])) {
        std::cerr << "years TOWN lazy|careful|greedy MONTHS\n";
        return 2;
    }
    ::setenv("SDL_VIDEODRIVER", "offscreen", 0);
    ::setenv("ALSOFT_DRIVERS", "null", 0);

    ScriptedPlayer player(1, std::atoi(arguments[1]));
    player.OpenFirstShop();
    std::cout << "town " << arguments[1] << ", " << arguments[2] << "\n" << ScriptedPlayer::Month::Head();
    int failures = 0, settled = 0;
    for (int month = 0; month < std::atoi(arguments[3]); ++month) {
        player.Play(styles.at(arguments[2]));
        const ScriptedPlayer::Month result = player.PlayMonth();
        std::cout << result.ToString() << std::flush;
        failures += result.failures;
        for (const std::string& fault : TestWorld::Faults()) std::cout << fault << "\n", ++failures;
        if (month == SETTLED) settled = MegabytesInUse();
    }
    const int growth = settled == 0 ? 0 : MegabytesInUse() - settled;
    std::cout << failures << " failures, " << growth << " MB more than after three years\n";
    std::cout.flush();
    std::_Exit(failures == 0 && growth <= GROWTH ? 0 : 1); // as the game itself leaves
}
