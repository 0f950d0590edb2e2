// What the services keep in the saves, and saves that travel.

#include "base/ByteArrayInputStream.h"
#include "engine/ByteStore.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/GameForm.h"
#include "game/service/SupportPackage.h"
#include "game/service/SupportTransport.h"
#include "game/service/ZelunService.h"
#include "game/service/store/BillingManager.h"
#include "services/Config.h"
#include "services/RecordStore.h"
#include "services/StreamUtil.h"
#include "tests/game/GameRun.h"
#include "tests/online/GameServer.h"
#include "tests/support/AllocationCount.h"
#include "tests/support/FullDisk.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/save/SaveRecords.h"

namespace lumistra::test {
namespace {

class ServiceRecordTest : public GameRun {
protected:
    ServiceRecordTest() {
        WaitFor("TitleForm");
        TestWorld::StartGame();
    }
    // Begin and length must lie within the whole, as subspan does not promise to check them.
    static Bytes Piece(const Bytes& whole, int begin, int length) {
        return Bytes(std::span<const std::uint8_t>(whole).subspan(begin, static_cast<std::size_t>(length)));
    }

    ZelunService& service = ZelunService::GetInstance();
};

TEST_F(ServiceRecordTest, EachManagerHasItsBlock) {
    // The lengths below add up to 259, and each of the six blocks has four bytes more for its
    // length: 259 + 24 = 283.
    constexpr int ALL_BLOCKS = 283;
    const Bytes record = service.Write();
    ByteArrayInputStream blocks(Piece(record, record.Length() - ALL_BLOCKS, ALL_BLOCKS));
    for (const int length : {60, 18, 92, 2, 87, 0}) EXPECT_EQ(StreamUtil::Read(blocks, true)->Length(), length);
    EXPECT_FALSE(blocks.HasMore());
    // The last block is empty and consists of its four length bytes alone, so leaving them out
    // removes just that block.
    service.Load(Piece(record, 0, record.Length() - 4)); // from before there was a wallet
    EXPECT_EQ(service.Write(), record);

    EXPECT_EQ(service.WriteGame().Length(), 73);
    BillingManager& store = *BillingManager::GetInstance();
    store.AddApplyTask(New<ApplyTask>("coin_50"));
    const Bytes game = service.WriteGame();
    EXPECT_EQ(game.Length(), 90);
    // An empty record has to clear the list, else a gift would pass into the next game.
    service.LoadGame({});
    EXPECT_TRUE(store.GetApplyTaskList(true).empty()) << "another game's gift";
    service.LoadGame(game);
    EXPECT_EQ(store.GetApplyTaskList(true).size(), 1u);
}

TEST_F(ServiceRecordTest, AGameHasNothingOfTheOneBefore) {
    constexpr service_settings::Product PRODUCTS[] = {{0, "01", "town_on", "Town", "", 0, ""}};
    BillingManager& store = *BillingManager::GetInstance();
    store.Init(PRODUCTS, "coin");
    // A reference into the item itself, so LoadGame has to change this item in place for the
    // checks below to see it.
    bool& isProvided = store.GetItem(0)->standing_.isProvided;
    isProvided = true;
    const Bytes game = store.WriteGame();
    store.LoadGame({});
    EXPECT_FALSE(isProvided);
    store.LoadGame(game);
    EXPECT_TRUE(isProvided);
}

TEST_F(ServiceRecordTest, AFrameWithNothingToGiveAllocatesNothing) {
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmGame_);
    WaitFor("GameForm");
    // Some frames go first, so that what is allocated once at the start does not count.
    host.Frames(10);
    const AllocationCount count;
    service.Update();
    EXPECT_EQ(count.Get(), 0);
}

TEST_F(ServiceRecordTest, SavesFromTheSupportReplaceAllOrNothing) {
    constexpr int SECOND_GAME = 1, CUTS = 50;
    GameSave::currentSaveSlot_ = SECOND_GAME;
    service.SaveAll();
    const Bytes single = SupportPackage::Make(SECOND_GAME), all = SupportPackage::Make(SupportPackage::ALL);
    EXPECT_EQ(Piece(single, 0, 7), (Bytes{0x73, 0x61, 0x76, 0x65, 0x30, 0x02, 0x01}));
    const std::vector<Bytes> before = SaveRecords::Read();
    for (int i = 0; i < CUTS; ++i) {
        // The lengths run evenly from 1 for i = 0 to one byte less than the whole for i = 49, so
        // no piece is complete. The product is taken in 64 bits, as it could overflow an int.
        const int length = 1 + static_cast<int>(std::int64_t{i} * (all.Length() - 2) / (CUTS - 1));
        EXPECT_ANY_THROW(SaveRecords::Install(SupportPackage::Read(Piece(all, 0, length)).records)) << length;
        EXPECT_TRUE(SaveRecords::Read() == before) << length;
    }
    {
        // The package is whole this time, so the failure comes from writing.
        const FullDisk disk;
        const engine::ByteStore::Safely safely;
        EXPECT_ANY_THROW(SaveRecords::Install(SupportPackage::Read(all).records));
    }
    EXPECT_FALSE(service.Write().IsEmpty()) << "the player goes on, and what they buy is stored";
    SaveRecords::Install(SupportPackage::Read(single).records);
    // A single game goes into the first place, though it was taken from the second.
    EXPECT_TRUE(SaveRecords::Read()[GameConstants::RSSYS_SAVE1] == before[GameConstants::RSSYS_SAVE1 + SECOND_GAME]);
}

TEST_F(ServiceRecordTest, SavesTravelInPieces) {
    GameServer server;
    const std::string address = server.Address() + "/save.php?gm=1";
    Config::URL_SP = address;
    server.OnceThen("save.php", Good(), LocalServer::Page(503, ""));
    // One byte more than a piece makes two pieces, the second of a single byte.
    SaveUpload upload(Bytes{1}, Bytes(SupportTransport::PIECE + 1), "x&delete=1");
    EXPECT_ANY_THROW(upload.Run());
    server.On("save.php", Good());
    upload.Run();
    EXPECT_EQ(upload.GetPercent(), 100);
    // Three pieces and the one failed try make four requests; starting over would have made five.
    EXPECT_EQ(server.Scripts().size(), 4u) << "what has arrived is not sent again";
    const GameServer::Request last = server.Last("save.php");
    EXPECT_EQ(last.plain.at("index") + " " + std::to_string(last.body.size()), "1 1");
    // The & must arrive as part of the value and not begin another parameter.
    EXPECT_EQ(last.plain.at("uid"), "x&delete=1");
}

} // namespace
} // namespace lumistra::test
