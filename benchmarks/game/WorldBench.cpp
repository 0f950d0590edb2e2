// What a step of the simulated world costs: against searches for a way through its largest shop, and with twice the people.

#include "benchmarks/Bench.h"
#include "benchmarks/game/FullShop.h"
#include "core/Errors.h"
#include "engine/DebugLog.h"
#include "tests/support/DataFolder.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"

namespace lumistra::bench {
namespace {

// The whole world with these shops alone.
void Step(std::initializer_list<FullShop*> shops) {
    // The list of maps is built anew at each step, so shops of an earlier step take no part in
    // this one.
    auto& maps = AppData::GetInstance().world.maps_;
    maps.clear();
    for (FullShop* shop : shops) {
        // The index has to be the shop's position in maps_, so it is taken before the shop is
        // added: three shops get 0, 1 and 2, and a shop alone gets 0.
        shop->Get()->mapIndex_ = static_cast<int>(maps.size());
        maps.push_back(shop->Get());
        shop->Fill();
    }
    UserData::GetInstance().Update();
}

// Runs a measure in a fresh world with a new save and no events. The content is declared before
// the world and so outlives it.
double InWorld(const std::function<double(test::TestWorld&)>& measure) {
    const test::PackedContent content;
    test::TestWorld world;
    AppData::GetInstance().save.InitSaveData("");
    AppData::GetInstance().events.ClearEvents();
    const double value = measure(world);
    // A failure that was swallowed may have cut a step short, and its time would mean nothing. So
    // no value is returned then.
    if (engine::Failures::Count() > 0) throw InvalidOperationException("people fail");
    return value;
}

constexpr int GUESTS = 80, WARM_UP = 1000;

const Measure searches("a step of three full shops, in searches for a way", 6, [] {
    return InWorld([](test::TestWorld& world) {
        FullShop first(world, GUESTS), second(world, GUESTS), third(world, GUESTS);
        const auto step = [&] { Step({&first, &second, &third}); };
        for (int i = 0; i < WARM_UP; ++i) step();
        // The result is the number of searches through the first shop that take as long as one
        // step of all three.
        return TimeRatio(step, [&] { first.SearchWay(); });
    });
});

const Measure crowd("a step with twice the people", 2, [] {
    return InWorld([](test::TestWorld& world) {
        FullShop full(world, GUESTS), half(world, GUESTS / 2);
        // The inner lambda refers to the shop itself and not to the parameter, so it stays valid
        // after stepOf has returned.
        const auto stepOf = [](FullShop& shop) { return [&shop] { Step({&shop}); }; };
        // Both shops warm up in turn, though each step holds only one of them.
        for (int i = 0; i < WARM_UP; ++i) Step({&full}), Step({&half});
        return TimeRatio(stepOf(full), stepOf(half));
    });
});

// Against a step of three full shops that have found their ways.
double InFullSteps(const std::function<void()>& work, const std::string& town = {}) {
    // Work is divided by a step: a result of 40 means that it takes as long as 40 steps. An empty
    // town text leaves the town of the new world as it is.
    return InWorld([&](test::TestWorld& world) {
        if (!town.empty()) world.MakeTown(town);
        FullShop first(world, GUESTS), second(world, GUESTS), third(world, GUESTS);
        const auto step = [&] { Step({&first, &second, &third}); };
        for (int i = 0; i < WARM_UP; ++i) step();
        return TimeRatio(work, step);
    });
}

const Measure growth("a month of a town of 40 x 40, in steps of three full shops", 40, [] {
    constexpr int SIZE = 40;
    std::string rows;
    // Rows are parted by a space, with none before the first. Rows 0, 4, 8 and so on up to 36 are
    // all 'r'. The pattern of the others is written out with 40 signs, so it has to change
    // together with SIZE.
    for (int y = 0; y < SIZE; ++y)
        rows += (y == 0 ? "" : " ") + (y % 4 == 0 ? std::string(SIZE, 'r') : "rhhhkhhfhhrhhPhhhhkhrhhhhhhvhhrhhhkhhhhr");
    return InFullSteps([] { UserData::GetInstance().town.DistributeTownPoint(); }, rows);
});

// Reports, battles, research, trips and the like take next to nothing while there are none.
const Measure rest("what the player's affairs take of a step while they rest", 0.02, [] {
    // All these updates together count as the work of one step.
    return InFullSteps([] {
        UserData& player = UserData::GetInstance();
        player.reputation.ChReputaion();
        player.report.Update_monthReport();
        player.battle.Update_mrRival();
        player.report.Update_mrGetItem();
        player.reputation.Update_historyAchieve();
        player.reputation.Update_reputationUp();
        player.train.Update_train();
        player.research.Update_research();
        player.exploration.Update_search();
        player.roulette.Update_roulette();
    });
});

} // namespace
} // namespace lumistra::bench
