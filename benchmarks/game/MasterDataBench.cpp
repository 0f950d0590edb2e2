// What reading the tables costs, and the look at each object's surroundings.

#include "base/StringUtil.h"
#include "benchmarks/Bench.h"
#include "game/data/GoodsData.h"
#include "game/data/ShelfData.h"
#include "game/data/StoreFormData.h"
#include "game/main/AppData.h"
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
    const JarInflater archive(RecordStore::OpenRecordStore(AppData::RS_RESOURCE).ReadSharedRecord(AppData::RSRES_XLS));
    const auto names = archive.GetFiles().value();
    return TimeRatio([&] { AppData::GetInstance().LoadTables(archive); },
                     [&] {
                         for (const std::string& name : names) {
                             const auto lines = util::LoadStringArray(archive, name);
                             for (const std::string& line : lines.value()) Keep(util::StringUtil::Split(line, "\t"));
                         }
                     });
});

// The largest shop with so many racks.
Map& ShopWith(test::TestWorld& world, int racks) {
    constexpr HalfTile FIRST{10, 12};
    constexpr int COLUMNS = 12, WIDTH = 2, AISLE = 3;
    Map& shop = world.OpenPackedShop(0, StoreFormData::SCALES - 1);
    const int goods = test::TestWorld::RowOf("goods", "notebook");
    for (int i = 0; shop.shelfList_.Size() < racks; ++i) {
        const HalfTile place{FIRST.x + i % COLUMNS * WIDTH, FIRST.y + i / COLUMNS * AISLE};
        if (shop.ShelvesAt(place).empty()) world.Build(shop, "rack", place)->goods_[Shelf::GOODS_ID] = goods;
    }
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
