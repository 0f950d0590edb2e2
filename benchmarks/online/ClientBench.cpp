// What the client of the online services costs a player who has no host.

#include "benchmarks/Bench.h"
#include "benchmarks/game/MeasuredGame.h"
#include "online/NotifyManager.h"
#include "online/ZelunBase.h"

#include <ctime>

namespace lumistra::bench {
namespace {

class Client : public ZelunBase {
public:
    // The written data goes to Keep alone, not to a file.
    void Save() override { Keep(Write()); }
    void SaveAll() override { Save(); }
    void Begin() {
        Init(1, "", "", {}, NETLEVEL_LOW);
        Start();
    }
};

// Counts the time of the processor, so waiting, as for a network, adds nothing.
double ProcessorSeconds() {
    return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

const Measure start("a start with a client, against the same without", 1.01, [] {
    const double begun = ProcessorSeconds();
    const StartedGame program;
    const double booted = ProcessorSeconds();
    Client().Begin();
    // One plus the client's share of the start: 2 s for the start and 0.01 s for the client give
    // 1.005. The temporary client is already gone by then, so its end counts too.
    return 1 + (ProcessorSeconds() - booted) / (booted - begun);
});

const Measure frame("allocations of a frame's update of the client", 0, [] {
    const StartedGame program;
    Client client;
    client.Begin();
    NotifyManager notices;
    // The client has begun before this, so only the updates are counted.
    return Allocations([&] {
        client.Update();
        notices.UpdateValues();
    });
});

} // namespace
} // namespace lumistra::bench
