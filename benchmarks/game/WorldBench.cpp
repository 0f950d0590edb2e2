// What a step of the simulated world costs: against searches for a way through its largest shop, and with twice the people.

#include "benchmarks/Bench.h"
#include "core/Errors.h"
#include "engine/DebugLog.h"
#include "engine/Resources.h"
#include "game/data/GuestData.h"
#include "game/data/StoreFormData.h"
#include "game/main/AppData.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Group.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"
#include "tests/game/TestWorld.h"
#include "tests/support/DataFolder.h"

namespace lumistra::bench {
namespace {

// The largest shop with a hundred objects and a dozen of staff, where as many guests as asked are always on their way in,
// through and out.
class FullShop {
public:
    FullShop(test::TestWorld& world, int guests)
        : world_(world), shop_(ThisRef(&world.OpenPackedShop(0, StoreFormData::SCALES - 1))), people_(STAFF + guests) {
        constexpr int NOBODY_ELSE = 1'000'000;
        shop_->appear_rate = NOBODY_ELSE;
        AddRacks();
        for (int i = 0; i < STAFF; ++i) world.AddClerk(*shop_, {12 + i, 10})->SetNormalWorkRandom();
    }

    const Ref<Map>& Get() const { return shop_; }

    void Fill() {
        const auto& streets = shop_->appearAddressList_;
        while (shop_->humans_.Size() < people_) {
            const int street = AppData::Random(static_cast<int>(streets.size()));
            const Ref<Human> guest = world_.AddGuest(*shop_, streets[static_cast<std::size_t>(street)]);
            guest->group_->SetHaveMoney();
            guest->AddCommandActShopGoEntrance();
        }
    }

    // From the street to the far corner.
    void SearchWay() {
        const HalfTile goal[] = {{shop_->MAPCHIP_WNUM2 - 8, shop_->MAPCHIP_HNUM2 - 1}, {-1, -1}};
        Human& guest = *shop_->humans_.ElementAt(0);
        Keep(UserData::GetInstance().RouteSearchMain_mn(guest, {0, 2}, goal, Human::GOSTATE_SHELF, *shop_).has_value());
    }

private:
    static constexpr int OBJECTS = 100, STAFF = 12;

    void AddRacks() {
        constexpr HalfTile FIRST{10, 12};
        constexpr int COLUMNS = 12, WIDTH = 2, AISLE = 3;
        const auto goods = shop_->shelfList_.ElementAt(shop_->shelfList_.Size() - 1)->goods_;
        for (int i = 0; shop_->shelfList_.Size() < OBJECTS; ++i) {
            const HalfTile place{FIRST.x + i % COLUMNS * WIDTH, FIRST.y + i / COLUMNS * AISLE};
            if (shop_->ShelvesAt(place).empty()) world_.Build(*shop_, "rack", place)->goods_ = goods;
        }
    }

    test::TestWorld& world_;
    const Ref<Map> shop_;
    const int people_;
};

// The whole world with these shops alone.
void Step(std::initializer_list<FullShop*> shops) {
    auto& maps = AppData::GetInstance().maps_;
    maps.clear();
    for (FullShop* shop : shops) {
        shop->Get()->mapIndex_ = static_cast<int>(maps.size());
        maps.push_back(shop->Get());
        shop->Fill();
    }
    UserData::GetInstance().Update();
}

double InWorld(const std::function<double(test::TestWorld&)>& measure) {
    const std::string content = engine::Resources::Folder(); // packed by the build
    const test::DataFolder folder;
    engine::Resources::SetFolder(content);
    test::TestWorld world;
    AppData::GetInstance().InitSaveData("");
    AppData::GetInstance().ClearEvents();
    const double value = measure(world);
    if (engine::Failures::Count() > 0) throw InvalidOperationException("people fail");
    return value;
}

constexpr int GUESTS = 80, WARM_UP = 1000;

const Measure searches("a step of three full shops, in searches for a way", 6, [] {
    return InWorld([](test::TestWorld& world) {
        FullShop first(world, GUESTS), second(world, GUESTS), third(world, GUESTS);
        const auto step = [&] { Step({&first, &second, &third}); };
        for (int i = 0; i < WARM_UP; ++i) step();
        return TimeRatio(step, [&] { first.SearchWay(); });
    });
});

const Measure crowd("a step with twice the people", 2, [] {
    return InWorld([](test::TestWorld& world) {
        FullShop full(world, GUESTS), half(world, GUESTS / 2);
        const auto stepOf = [](FullShop& shop) { return [&shop] { Step({&shop}); }; };
        for (int i = 0; i < WARM_UP; ++i) Step({&full}), Step({&half});
        return TimeRatio(stepOf(full), stepOf(half));
    });
});

// Against a step of three full shops that have found their ways.
double InFullSteps(const std::function<void()>& work, const std::string& town = {}) {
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
    for (int y = 0; y < SIZE; ++y)
        rows += (y % 4 == 0 ? std::string(SIZE, 'r') : "rhhhkhhfhhrhhPhhhhkhrhhhhhhvhhrhhhkhhhhr") + "\n";
    return InFullSteps([] { UserData::GetInstance().DistributeTownPoint(); }, rows);
});

// Reports, battles, research, trips and the like take next to nothing while there are none.
const Measure rest("what the player's affairs take of a step while they rest", 0.02, [] {
    return InFullSteps([] {
        UserData& player = UserData::GetInstance();
        player.ChReputaion();
        player.Update_monthReport();
        player.Update_mrRival();
        player.Update_mrGetItem();
        player.Update_historyAchieve();
        player.Update_reputationUp();
        player.Update_train();
        player.Update_research();
        player.Update_search();
        player.Update_roulette();
    });
});

} // namespace
} // namespace lumistra::bench
