// Whether the program keeps what it takes while somebody plays.

#include "benchmarks/Bench.h"
#include "benchmarks/game/MemoryInUse.h"
#include "benchmarks/game/PlayedGame.h"

namespace lumistra::bench {
namespace {

// Reads what is told, goes from map to map and opens the menu once a minute.
class LongPlay : private PlayedGame {
public:
    LongPlay() : PlayedGame({.width = 480, .height = 960}) { BeginGame(); }

    void PlayMinute() {
        constexpr int SECONDS = 60, FRAMES = 20;
        for (int second = 0; second < SECONDS; ++second) {
            host.Frames(FRAMES);
            if (TopForm().starts_with("SubForm")) host.Press(test::keys::Return);
        }
        using namespace test::keys;
        for (const int key : {RightShift, RightShift, LeftShift, Right}) host.Press(key); // the menu and back, another map
    }
};

const Measure growth("megabytes that minutes 3 to 10 of play add", 16, [] {
    LongPlay play;
    for (int minute = 0; minute < 2; ++minute) play.PlayMinute();
    const int before = MegabytesInUse();
    for (int minute = 2; minute < 10; ++minute) play.PlayMinute();
    return static_cast<double>(MegabytesInUse() - before);
});

} // namespace
} // namespace lumistra::bench
