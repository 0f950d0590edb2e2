// What the client of the online services costs a player who has no host.

#include "benchmarks/Bench.h"
#include "online/NotifyManager.h"
#include "online/ZelunBase.h"
#include "tests/game/form/GameRun.h"

#include <ctime>

namespace lumistra::bench {
namespace {

class Program : public test::GameRun {
public:
    Program() { WaitFor("TitleForm"); }

private:
    void TestBody() override {}
};

class Client : public ZelunBase {
public:
    void Save() override { Keep(Write()); }
    void SaveAll() override { Save(); }
    void Begin() {
        Init(1, "", "", {}, NETLEVEL_LOW);
        Start();
    }
};

double ProcessorSeconds() {
    return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

const Measure start("a start with a client, against the same without", 1.01, [] {
    const double begun = ProcessorSeconds();
    const Program program;
    const double booted = ProcessorSeconds();
    Client().Begin();
    return 1 + (ProcessorSeconds() - booted) / (booted - begun);
});

const Measure frame("allocations of a frame's update of the client", 0, [] {
    const Program program;
    Client client;
    client.Begin();
    NotifyManager notices;
    return Allocations([&] {
        client.Update();
        notices.UpdateValues();
    });
});

} // namespace
} // namespace lumistra::bench
