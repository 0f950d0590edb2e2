// Plays the game for years and prints a line a month, and one more for each year: years TOWN lazy|careful|greedy MONTHS [SEED]
// Or does everything at random, and prints only what breaks a law of the game, with its hour: years random SEED MONTHS
// It fails when the program swallowed a failure, left the world unsound, or needs more and more memory, and when a careful
// player is better or worse off than is good for the game, is interrupted too often, or has not met everything after twenty
// years. Who spends all there is must live dangerously: bills come that cannot be paid. Who does nothing must earn next to
// nothing from the third year on, and lose against a rival now and then. The careful player then takes the game over into the
// next town, and two years later nothing may be missing there that two years had opened before.

#include "benchmarks/game/MemoryInUse.h"
#include "benchmarks/years/Encounters.h"
#include "benchmarks/years/Wishes.h"
#include "benchmarks/years/YearBook.h"
#include "game/frame/SubForm.h"
#include "tests/game/RandomPlayer.h"
#include "tests/game/ScriptedPlayer.h"
#include "tests/world/TestWorld.h"
#include "world/UserData.h"
#include "world/time/GameClock.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <map>
#include <utility>
#include <vector>

namespace {

using lumistra::SubForm, lumistra::UserData, lumistra::bench::Encounters, lumistra::bench::HasChoice,
    lumistra::bench::IsOnlyManagerMissing, lumistra::bench::MegabytesInUse, lumistra::bench::NextWish, lumistra::bench::Wish,
    lumistra::bench::YearBook;
using lumistra::test::RandomPlayer, lumistra::test::ScriptedPlayer, lumistra::test::TestWorld;

constexpr int YEAR = 12, TOWNS = 3;

// What a careful player should have after so many years; a third more or less is luck. Sales are those of the last month.
struct Goal {
    int years, fame, sales;
};
constexpr Goal GOALS[] = {{1, 180, 40'000},    {2, 550, 100'000},    {4, 1'250, 250'000},
                          {7, 2'250, 500'000}, {10, 3'200, 900'000}, {15, 4'700, 1'500'000}};

int CountMissedGoals(const ScriptedPlayer::Month& month) {
    int missed = 0;
    for (const Goal& goal : GOALS) {
        if (month.number + 1 != YEAR * goal.years) continue;
        if (month.fame * 3 >= goal.fame * 2 && month.fame * 3 <= goal.fame * 4 && month.sales * 3 >= goal.sales * 2) continue;
        std::cout << "after " << goal.years << " years: fame " << goal.fame << " and sales of " << goal.sales << " are wished\n";
        ++missed;
    }
    return missed;
}

// Money stays worth something until the ending, and the company comes among the first of the country in the years before it.
class Course {
public:
    int CountMissedGoals(const YearBook& book) {
        int missed = 0;
        if (book.year <= ENDING && book.money > YEARS_OF_SALES * book.sales) {
            std::cout << "more money than " << YEARS_OF_SALES << " years' sales\n";
            ++missed;
        }
        const bool wasAtTop = isAtTop_;
        isAtTop_ = isAtTop_ || book.rank <= TOP;
        if ((isAtTop_ && !wasAtTop && book.year < TOP_FIRST) || (!isAtTop_ && book.year == TOP_LAST)) {
            std::cout << "rank " << TOP << " is wished between years " << TOP_FIRST << " and " << TOP_LAST << "\n";
            ++missed;
        }
        return missed;
    }

private:
    static constexpr int ENDING = 16, YEARS_OF_SALES = 3, TOP = 3, TOP_FIRST = 11, TOP_LAST = 16;
    bool isAtTop_ = false;
};

// A greedy player owes money in every tenth month at least, the others hardly ever.
bool IsDangerWrong(ScriptedPlayer::Style style, int monthsInDebt, int months) {
    constexpr int HARDLY_EVER = 50, OFTEN = 10;
    return style == ScriptedPlayer::Style::Greedy ? monthsInDebt * OFTEN < months : monthsInDebt * HARDLY_EVER > months;
}

// From the third year on a year leaves less than half of what a diner costs, and rivals win now and then.
bool IsIdlenessRewarded(const std::vector<std::int64_t>& moneyByYear, int battlesLost) {
    constexpr std::size_t FIRST_YEARS = 2;
    constexpr std::int64_t HALF_A_DINER = 200'000;
    if (moneyByYear.size() <= FIRST_YEARS) return false;
    const std::int64_t later = std::ssize(moneyByYear) - std::int64_t{FIRST_YEARS};
    const std::int64_t left = (moneyByYear.back() - moneyByYear[FIRST_YEARS - 1]) / later;
    std::cout << "a later year leaves " << left << "\n";
    return left > HALF_A_DINER || battlesLost == 0;
}

// Windows that open by themselves: half of the months have no more than the first number, nine of ten no more than the second.
// A quarter more is luck.
bool IsInterruptedTooOften(std::vector<int> windows) {
    constexpr int MIDDLE = 8, MANY = 15;
    std::ranges::sort(windows);
    const int middle = windows[windows.size() / 2], many = windows[windows.size() * 9 / 10];
    std::cout << "windows in the middle month " << middle << ", in every tenth " << many << "\n";
    return middle * 4 > MIDDLE * 5 || many * 4 > MANY * 5;
}

// What opened in the first two years must do so again in a game that takes this one over.
bool IsNextGamePoorer(ScriptedPlayer& player, const Encounters& first, int town, int months) {
    player.BeginNextGame((town + 1) % TOWNS);
    player.OpenFirstShop();
    std::cout << "the next game\n" << ScriptedPlayer::Month::Head();
    Encounters second;
    for (int month = 0; month < months; ++month) {
        player.Play(ScriptedPlayer::Style::Careful);
        std::cout << player.PlayMonth().ToString() << std::flush;
        second.Look(month);
    }
    const std::string missed = first.MissedBy(second, months);
    if (!missed.empty()) std::cout << "the next game has not brought" << missed << "\n";
    return !missed.empty();
}

// One game from the first shop on, always played in the same way. It tells how it goes, and counts what should be otherwise.
class Career {
public:
    Career(int town, ScriptedPlayer::Style style, int seed)
        : town_(town), style_(style), isCareful_(style == ScriptedPlayer::Style::Careful), player_(seed, town) {
        player_.OpenFirstShop();
    }

    void PlayMonth() {
        player_.Play(style_);
        const ScriptedPlayer::Month result = player_.PlayMonth();
        std::cout << result.ToString() << std::flush;
        failures_ += result.failures;
        monthsInDebt_ += result.lowest < 0;
        choiceless_ += !HasChoice(result.sales - result.costs);
        if (months_ >= SECOND_SHOP && months_ < SETTLED) TellNextWish(result.sales - result.costs);
        if (months_ < FIRST_YEARS) windows_.push_back(result.windows);
        for (const std::string& fault : TestWorld::Faults()) std::cout << fault << "\n", ++failures_;
        if (isCareful_) missed_ += CountMissedGoals(result);
        const int year = static_cast<int>(std::ssize(moneyByYear_)) + 1; // what the player does may itself take some months
        if (lumistra::GameClock::GetNowMonthNum() >= year * YEAR) CloseYear(year);
        TellNews();
        if (months_ == SETTLED) settled_ = MegabytesInUse();
        ++months_;
    }

    bool EndsWell() {
        encounters_.Print(std::cout);
        if (quiet_ > QUIET_MONTHS) std::cout << quiet_ << " months of the first year brought nothing new\n", ++missed_;
        const int lost = player_.windows[SubForm::TYPE_EVENT_MANAGE_SURVIVAL];
        std::cout << monthsInDebt_ << " months in debt, " << lost << " battles lost, " << choiceless_
                  << " months without a choice\n"
                  << wishless_ << " early months with nothing to save for, " << stopped_ << " with a manager missing\n";
        missed_ += IsDangerWrong(style_, monthsInDebt_, months_);
        if (style_ == ScriptedPlayer::Style::Lazy) missed_ += IsIdlenessRewarded(moneyByYear_, lost);
        const int growth = settled_ == 0 ? 0 : static_cast<int>(MegabytesInUse() - settled_);
        if (isCareful_) JudgeCare();
        std::cout << failures_ << " failures, " << growth << " MB more than after three years\n";
        return failures_ == 0 && missed_ == 0 && growth <= GROWTH;
    }

private:
    static constexpr int FIRST_YEARS = 6 * YEAR, TWENTY_YEARS = 20 * YEAR;
    static constexpr int BAD_LUCK = 6;     // so many things may stay unmet after twenty years
    static constexpr int QUIET_MONTHS = 2; // of the first year; fame, contests and luck do not count
    static constexpr int SELDOM = 10;      // one month of so many may leave a careful player without a choice
    // From the first savings to the end of the third year so many months may have nothing to save for, or lack a manager alone.
    static constexpr int SECOND_SHOP = 7, WISHLESS = 6, STOPPED = 4;
    static constexpr int SETTLED = 3 * YEAR, GROWTH = 20; // from then on memory grows by no more than so many MB

    void TellNextWish(std::int64_t income) {
        const Wish wish = NextWish(income);
        const bool isStopped = IsOnlyManagerMissing();
        wishless_ += wish.name.empty();
        stopped_ += isStopped;
        std::cout << "      next: " << (wish.name.empty() ? "nothing to save for" : wish.name) << " " << wish.price
                  << (isStopped ? ", and a manager is missing for another shop" : "") << "\n";
    }

    void CloseYear(int year) {
        const YearBook book = YearBook::Close(year);
        std::cout << book.ToString();
        moneyByYear_.push_back(book.money);
        if (isCareful_) missed_ += course_.CountMissedGoals(book);
    }

    void TellNews() {
        const std::string news = encounters_.Look(months_);
        if (months_ < 2 * YEAR) std::cout << "      new:" << news << "\n";
        quiet_ += isCareful_ && months_ < YEAR && news.empty();
    }

    void JudgeCare() {
        missed_ += choiceless_ * SELDOM > months_ || wishless_ > WISHLESS || stopped_ > STOPPED;
        if (months_ >= FIRST_YEARS) missed_ += IsInterruptedTooOften(windows_);
        if (months_ >= TWENTY_YEARS) missed_ += encounters_.CountMissing() > BAD_LUCK;
        if (months_ > YEAR) // the end of a year leaves something
            missed_ += IsNextGamePoorer(player_, encounters_, town_, std::min(months_, 2 * YEAR));
    }

    const int town_;
    const ScriptedPlayer::Style style_;
    const bool isCareful_;
    ScriptedPlayer player_;
    Encounters encounters_;
    Course course_;
    std::vector<int> windows_; // of each of the first months
    std::vector<std::int64_t> moneyByYear_;
    int months_ = 0, failures_ = 0, missed_ = 0, quiet_ = 0, monthsInDebt_ = 0, choiceless_ = 0, wishless_ = 0, stopped_ = 0;
    double settled_ = 0; // the memory in use after three years
};

bool PlayAtRandom(int seed, int months) {
    RandomPlayer player(seed, seed % TOWNS);
    player.tell = [](const std::string& finding) { std::cout << finding << std::endl; };
    player.PlayAtRandom(months);
    std::cout << "seed " << seed << ": " << months << " months, " << player.findings.size() << " findings" << std::endl;
    return player.findings.empty();
}

} // namespace

int main(int count, char** arguments) {
    const std::map<std::string, ScriptedPlayer::Style> styles = {{"lazy", ScriptedPlayer::Style::Lazy},
                                                                 {"careful", ScriptedPlayer::Style::Careful},
                                                                 {"greedy", ScriptedPlayer::Style::Greedy}};
    const bool isRandom = count == 4 && arguments[1] == std::string("random");
    if (count < 4 || count > 5 || (!isRandom && !styles.contains(arguments[2]))) {
        std::cerr << "years TOWN lazy|careful|greedy MONTHS [SEED]\nyears random SEED MONTHS\n";
        return 2;
    }
    ::setenv("SDL_VIDEODRIVER", "offscreen", 0);
    ::setenv("ALSOFT_DRIVERS", "null", 0);
    ::setenv("LP_NUM_THREADS", "0", 0); // threads that draw keep more memory the busier the machine is
    const int months = std::atoi(arguments[3]);
    if (isRandom) std::_Exit(PlayAtRandom(std::atoi(arguments[2]), months) ? 0 : 1);

    Career career(std::atoi(arguments[1]), styles.at(arguments[2]), count > 4 ? std::atoi(arguments[4]) : 1);
    std::cout << "town " << arguments[1] << ", " << arguments[2] << "\n" << ScriptedPlayer::Month::Head();
    for (int month = 0; month < months; ++month) career.PlayMonth();
    const bool endsWell = career.EndsWell();
    std::cout.flush();
    std::_Exit(endsWell ? 0 : 1); // as the game itself leaves
}
