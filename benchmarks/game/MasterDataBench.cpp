// What reading the tables costs, and the look at each object's surroundings.

#include "base/StringUtil.h"
#include "benchmarks/Bench.h"
#include "benchmarks/game/FullShop.h"
#include "services/JarInflater.h"
#include "services/RecordStore.h"
#include "tests/support/DataFolder.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra::bench {
namespace {

// The archive is opened once, outside the timing. Both sides take the lines out of it, so the
// ratio shows what turning cells into tables adds to reading and splitting them.
const Measure reading("reading all tables, in times of splitting them into cells", 3, [] {
    const test::PackedContent content;
    const test::TestWorld world;
    const JarInflater archive(
        RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE).ReadSharedRecord(GameConstants::RSRES_XLS));
    const auto names = archive.GetFiles().value();
    return TimeRatio([&] { AppData::GetInstance().tables.LoadTables(archive); },
                     [&] {
                         for (const std::string& name : names) {
                             const auto lines = util::LoadStringArray(archive, name);
                             // The cells are handed to Keep, or the compiler might drop the
                             // splitting as unused.
                             for (const std::string& line : lines.value()) Keep(util::StringUtil::Split(line, "\t"));
                         }
                     });
});

// Objects the shop opens with count towards the number, and racks only make up the rest. The world
// owns the shop, so the reference is good only as long as the world lives.
Map& ShopWith(test::TestWorld& world, int objects) {
    Map& shop = world.OpenPackedShop(0, StoreFormData::SCALES - 1);
    AddRacks(world, shop, objects);
    return shop;
}

// Compares 100 objects with 50 in shops of the same form. Work that grows in step with the objects
// gives a ratio of about 2, and work that looks at each pair gives about 4.
const Measure surroundings("the surroundings of twice as many objects", 4, [] {
    constexpr int MANY = 100;
    const test::PackedContent content;
    test::TestWorld world;
    // The save and the events are reset before the shops open, so that both begin from the same
    // state.
    AppData::GetInstance().save.InitSaveData("");
    AppData::GetInstance().events.ClearEvents();
    Map &full = ShopWith(world, MANY), &half = ShopWith(world, MANY / 2);
    // Only the update is timed. Both shops were built beforehand and are used again in each run.
    return TimeRatio([&] { ShelfData::Update_shelfSurroundEff(full); }, [&] { ShelfData::Update_shelfSurroundEff(half); });
});

} // namespace
} // namespace lumistra::bench
