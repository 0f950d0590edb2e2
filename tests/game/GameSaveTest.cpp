#include "base/ByteArrayOutputStream.h"
#include "engine/DebugLog.h"
#include "engine/Resources.h"
#include "game/data/ContestData.h"
#include "game/data/GoodsCombiData.h"
#include "game/data/GoodsData.h"
#include "game/data/GrowTypeData.h"
#include "game/data/GuestData.h"
#include "game/data/ItemData.h"
#include "game/data/LayoutData.h"
#include "game/data/MaterialData.h"
#include "game/data/OpeningHoursData.h"
#include "game/data/PolicyData.h"
#include "game/data/ShelfData.h"
#include "game/data/StoreFormData.h"
#include "game/data/TownMapData.h"
#include "game/data/TownTenantData.h"
#include "game/data/TownTenantDataCategory.h"
#include "game/data/TrophyData.h"
#include "game/main/AppData.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "services/Log.h"
#include "services/Property.h"
#include "services/RecordStore.h"
#include "services/ScramblingKey.h"
#include "tests/game/TestWorld.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class GameSaveTest : public testing::Test {
protected:
    GameSaveTest() {
        engine::Resources::SetFolder(content_);
        Encrypter::SetEncryptionKey(ScramblingKeyBytes());
        RecordStore::SetPreferenceMode(true);
        RecordStore::Setup();
    }
    static Bytes Record(int number) { return *RecordStore::ReadRecord(AppData::RS_SYSTEM, number); }

private:
    const std::string content_ = engine::Resources::Folder(); // packed by the build
    const test::DataFolder folder_;

protected:
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
};

TEST_F(GameSaveTest, ANewGameIsSavedAndLoaded) {
    const test::TestWorld world;
    game.NewGame(1, "Corner");
    EXPECT_EQ(game.Long(AppData::SAVEL_MONEY), game.townMapData_[0].initHaveMoney_);
    EXPECT_EQ(game.Int(AppData::SAVEI_TIME), AppData::WEEK_SECOND);
    game.AddMoney(5, UserData::RECORD_ID_ELSE);
    game._saveGame(true);
    EXPECT_EQ(game.saveLine_, 34);
    EXPECT_EQ(game.Int(AppData::SYSSAVEI_AUTO2_DATE), 0);
    EXPECT_EQ(game.Text(AppData::SYSSAVES_AUTO2_NAME), "Corner");

    const std::int64_t money = game.Long(AppData::SAVEL_MONEY);
    game.NewGame(0, "Other");
    game.LoadGame(1, true);
    EXPECT_EQ(game.Text(AppData::SAVES_NAME), "Corner");
    EXPECT_EQ(game.Long(AppData::SAVEL_MONEY), money);
    EXPECT_TRUE(game.maps_.empty());
    EXPECT_EQ(game.currentSaveSlot_, 1);

    game.EraseGame(1, true);
    EXPECT_TRUE(Record(AppData::RSSYS_AUTO2).IsEmpty());
    EXPECT_EQ(game.Int(AppData::SYSSAVEI_AUTO2_DATE), -1);
    EXPECT_ANY_THROW(game.LoadGame(1, true));
    EXPECT_FALSE(game.save_);
}

// Hears when a block has more than was read.
struct Complaints : LogListener {
    std::vector<std::string> texts;
    void OnRecvLog(std::string_view text) override { texts.emplace_back(text); }
};

TEST_F(GameSaveTest, APlayedGameComesBackAsItWas) {
    Complaints complaints;
    Log::SetListener(&complaints);
    test::TestWorld world;
    game.NewGame(0, "Corner");
    for (int i = 0; i < 3; ++i) world.OpenPackedShop(0, i % 2);
    world.SetHour(10);
    world.Steps(300);
    Bytes saved[3];
    for (Bytes& record : saved) {
        game._saveGame(false);
        record = Record(AppData::RSSYS_SAVE1);
        game.LoadGame(0);
    }
    EXPECT_GT(saved[0].Length(), 20000);
    EXPECT_EQ(saved[1].Length(), saved[2].Length());
    EXPECT_TRUE(saved[1] == saved[2]);
    EXPECT_EQ(complaints.texts, std::vector<std::string>());
    Log::SetListener(nullptr);
    world.Steps(100);
}

TEST_F(GameSaveTest, AFailedSaveKeepsTheOldOne) {
    const test::TestWorld world;
    game.NewGame(0, "Corner");
    game._saveGame(false);
    const Bytes before = Record(AppData::RSSYS_SAVE1);
    game.maps_.push_back(nullptr); // cannot be written
    EXPECT_ANY_THROW(game._saveGame(false));
    EXPECT_EQ(game.saveLine_, 4); // so far everything went well
    EXPECT_TRUE(Record(AppData::RSSYS_SAVE1) == before);
}

// What a row of each table writes: stored games depend on it.
TEST_F(GameSaveTest, RowsHaveTheirSizes) {
    const test::TestWorld world;
    const auto size = [](const auto& row) {
        ByteArrayOutputStream stream;
        row.Serialize(stream);
        return stream.Size();
    };
    EXPECT_EQ(size(game.contestData_[0]), 9);
    EXPECT_EQ(size(game.goodsCombiData_[0]), 7);
    EXPECT_EQ(size(game.goodsData_[0]), 21);
    EXPECT_EQ(size(game.growTypeData_[0]), 3);
    EXPECT_EQ(size(*game.guestData_[20]), 45);
    EXPECT_EQ(size(game.itemData_[0]), 21);
    EXPECT_EQ(size(game.layoutData_[0]), 3);
    EXPECT_EQ(size(game.materialData_[0]), 3);
    EXPECT_EQ(size(game.openingHoursData_[0]), 3);
    EXPECT_EQ(size(game.policyData_[0]), 11);
    EXPECT_EQ(size(game.shelfData_[0]), 16);
    EXPECT_EQ(size(game.storeFormData_[0]), 3);
    EXPECT_EQ(size(game.townMapData_[0]), 4);
    EXPECT_EQ(size(game.townTenantData_[0]), 13);
    EXPECT_EQ(size(game.townTenantDataCategory_[0]), 11);
    EXPECT_EQ(size(game.trophyData_[0]), 10);
}

} // namespace
} // namespace lumistra
