// Plays the game for years and prints a line a month: years TOWN lazy|careful|greedy MONTHS
// It fails when the program swallowed a failure, left the world unsound, or needs more and more memory, and when a careful
// player is better or worse off than is good for the game, or has not met everything after twenty years.

#include "benchmarks/game/MemoryInUse.h"
#include "benchmarks/years/Encounters.h"
#include "tests/game/ScriptedPlayer.h"
#include "tests/game/TestWorld.h"

#include <cstdlib>
#include <iostream>
#include <map>

namespace {

using lumistra::bench::Encounters, lumistra::bench::MegabytesInUse, lumistra::test::ScriptedPlayer, lumistra::test::TestWorld;

// What a careful player should have after so many years; a third more or less is luck. Sales are those of the last month.
struct Goal {
    int years, fame, sales;
};
constexpr Goal GOALS[] = {{1, 550, 40'000},    {2, 1'400, 100'000},  {4, 3'500, 250'000},
                          {7, 6'500, 500'000}, {10, 9'500, 900'000}, {15, 14'000, 1'500'000}};

int CountMissedGoals(const ScriptedPlayer::Month& month) {
    int missed = 0;
    for (const Goal& goal : GOALS) {
        if (month.number + 1 != 12 * goal.years) continue;
        if (month.fame * 3 >= goal.fame * 2 && month.fame * 3 <= goal.fame * 4 && month.sales * 3 >= goal.sales * 2) continue;
        std::cout << "after " << goal.years << " years: fame " << goal.fame << " and sales of " << goal.sales << " are wished\n";
        ++missed;
    }
    return missed;
}

} // namespace

int main(int count, char** arguments) {
    constexpr int TWENTY_YEARS = 240, BAD_LUCK = 6; // so many things may stay unmet by then
    constexpr int SETTLED = 36, GROWTH = 40;        // after three years memory grows by no more than so many MB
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
    const ScriptedPlayer::Style style = styles.at(arguments[2]);
    int failures = 0, settled = 0, missed = 0;
    Encounters encounters;
    for (int month = 0; month < std::atoi(arguments[3]); ++month) {
        player.Play(style);
        const ScriptedPlayer::Month result = player.PlayMonth();
        std::cout << result.ToString() << std::flush;
        failures += result.failures;
        for (const std::string& fault : TestWorld::Faults()) std::cout << fault << "\n", ++failures;
        if (style == ScriptedPlayer::Style::Careful) missed += CountMissedGoals(result);
        encounters.Look(month);
        if (month == SETTLED) settled = MegabytesInUse();
    }
    encounters.Print(std::cout);
    const bool meetsAll = style == ScriptedPlayer::Style::Careful && std::atoi(arguments[3]) >= TWENTY_YEARS;
    if (meetsAll && encounters.CountMissing() > BAD_LUCK) ++missed;
    const int growth = settled == 0 ? 0 : MegabytesInUse() - settled;
    std::cout << failures << " failures, " << growth << " MB more than after three years\n";
    std::cout.flush();
    std::_Exit(failures == 0 && missed == 0 && growth <= GROWTH ? 0 : 1); // as the game itself leaves
}
