// Whether the program keeps what it takes while somebody plays.

#include "benchmarks/Bench.h"
#include "benchmarks/game/MeasuredGame.h"
#include "benchmarks/game/MemoryInUse.h"
#include "core/Errors.h"
#include "world/AppData.h"

namespace lumistra::bench {
namespace {

using namespace test::keys;

// Somebody who goes to and fro between the shop and the town, and looks into a window every few seconds.
class LongPlay : private MeasuredGame {
public:
    LongPlay() : MeasuredGame({.width = 240, .height = 240}) {
        BeginGame();
        host.Press('2'); // time passes twice as fast
    }

    // Ends in the shop, so that what is in use can be compared.
    void PlayMonth() {
        constexpr int MOST_ROUNDS = 10;
        const int month = Month();
        for (int round = 0; Month() == month; ++round) {
            if (round == MOST_ROUNDS) throw InvalidOperationException("time stands still");
            for (const char* map : {"TownForm", "GameForm"}) {
                GoTo(map);
                LookAround();
            }
        }
    }

private:
    static int Month() { return AppData::GetInstance().save.Int(GameSave::SAVEI_MONTH); }

    void GoTo(const std::string& map) {
        constexpr int TRIES = 10; // a talk may come between
        for (int i = 0; i < TRIES && TopForm() != map; ++i) {
            for (const int key : {LeftShift, Right, Return}) host.Press(key);
            Pass(1);
        }
    }
    // The first entry of each category in the menu; that of the last one would save.
    void LookAround() {
        constexpr int CATEGORIES = 4, SECONDS = 5;
        for (int category = 0; category < CATEGORIES; ++category) {
            host.Press(RightShift);
            for (int i = 0; i < category; ++i) host.Press(Down);
            for (int i = 0; i < 2; ++i) host.Press(Return);
            Pass(SECONDS);
        }
    }
    void Pass(int seconds) {
        constexpr int FRAMES = 20;
        for (int second = 0; second < seconds; ++second) {
            CloseWindows();
            host.Frames(FRAMES);
        }
        CloseWindows();
    }
};

// Four months take 13 minutes at the normal speed.
const Measure growth("megabytes that months 3 and 4 of play add", 1, [] {
    LongPlay play;
    for (int i = 0; i < 2; ++i) play.PlayMonth();
    const double before = MegabytesInUse();
    for (int i = 0; i < 2; ++i) play.PlayMonth();
    return MegabytesInUse() - before;
});

} // namespace
} // namespace lumistra::bench
