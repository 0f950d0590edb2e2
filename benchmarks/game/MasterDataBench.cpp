// What reading the tables costs, and the look at each object's surroundings.

#include "base/StringUtil.h"
#include "benchmarks/Bench.h"
#include "benchmarks/game/FullShop.h"
#include "game/data/GoodsData.h"
#include "game/data/ShelfData.h"
#include "game/data/StoreFormData.h"
#include "game/main/AppData.h"
#include "game/main/GameConstants.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"
#include "services/JarInflater.h"
#include "services/RecordStore.h"
#include "tests/game/PackedContent.h"
#include "tests/game/TestWorld.h"

namespace lumistra::bench {
namespace {

const Measure reading("reading all tables, in times of splitting them into cells", 3, [] {
    const test::PackedContent content;
    const test::TestWorld world;
    const JarInflater archive(
        RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE).ReadSharedRecord(GameConstants::RSRES_XLS));
    const auto names = archive.GetFiles().value();
    return TimeRatio([&] { AppData::GetInstance().LoadTables(archive); },
                     [&] {
                         for (const std::string& name : names) {
                             const auto lines = util::LoadStringArray(archive, name);
                             for (const std::string& line : lines.value()) Keep(util::StringUtil::Split(line, "\t"));
                         }
                     });
});

Map& ShopWith(test::TestWorld& world, int objects) {
    Map& shop = world.OpenPackedShop(0, StoreFormData::SCALES - 1);
    AddRacks(world, shop, objects);
    return shop;
}

const Measure surroundings("the surroundings of twice as many objects", 4, [] {
    constexpr int MANY = 100;
    const test::PackedContent content;
    test::TestWorld world;
    AppData::GetInstance().InitSaveData("");
    AppData::GetInstance().ClearEvents();
    Map &full = ShopWith(world, MANY), &half = ShopWith(world, MANY / 2);
    return TimeRatio([&] { ShelfData::Update_shelfSurroundEff(full, false); },
                     [&] { ShelfData::Update_shelfSurroundEff(half, false); });
});

} // namespace
} // namespace lumistra::bench
