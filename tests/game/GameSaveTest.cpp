/*
 * Saves games into records of the record store, loads them back and compares the two. A typical
 * test begins a game in a TestWorld, changes something through game or player, calls _saveGame and
 * then LoadGame, and looks at the same objects again. Both are instances that the whole process
 * shares, so what a test left in memory can pass for something loaded; several tests therefore
 * spoil the state between saving and loading. For slot 0, _saveGame(false) writes RSSYS_SAVE1 and
 * _saveGame(true) RSSYS_AUTO1.
 */
#include "engine/DebugLog.h"
#include "services/Log.h"
#include "services/Property.h"
#include "services/RecordStore.h"
#include "services/ScramblingKey.h"
#include "services/ZelunException.h"
#include "tests/game/ShopPicture.h"
#include "tests/support/DataFolder.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/save/SaveRecords.h"
#include "world/shop/CookEntry.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/ContestData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/RankUpPrizeData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

namespace lumistra {
namespace {

class GameSaveTest : public testing::Test {
protected:
    // Members come before this body: the packed content is in place and both instances are fetched
    // before the store gets its key, its mode and its setup.
    GameSaveTest() {
        Encrypter::SetEncryptionKey(ScramblingKeyBytes());
        RecordStore::SetPreferenceMode(true);
        RecordStore::Setup();
    }
    // Returned by value, so that a test can keep a record and compare it after further saves. An
    // erased record can still be read; it is merely empty.
    static Bytes Record(int number) { return *RecordStore::ReadRecord(GameConstants::RS_SYSTEM, number); }

private:
    const test::PackedContent content_;

protected:
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
};

TEST_F(GameSaveTest, ANewGameIsSavedAndLoaded) {
    const test::TestWorld world;
    game.save.NewGame(1, "Corner");
    EXPECT_EQ(game.save.Long(GameSave::SAVEL_MONEY), game.tables.townMapData_[0].initHaveMoney_);
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_TIME), GameConstants::WEEK_SECOND);
    game.save.AddMoney(5, Purse::RECORD_ID_ELSE);
    game.save._saveGame(true);
    // Tells how far the save came: 34 when it went through, 4 in AFailedSaveKeepsTheOldOne, where
    // it breaks off.
    EXPECT_EQ(game.save.saveLine_, 34);
    // A game that has just begun has the date 0. An empty slot has -1, as after EraseGame below.
    EXPECT_EQ(game.system.Int(SystemSave::SYSSAVEI_AUTO2_DATE), 0);
    EXPECT_EQ(game.system.Text(SystemSave::SYSSAVES_AUTO2_NAME), "Corner");

    const std::int64_t money = game.save.Long(GameSave::SAVEL_MONEY);
    // Another game takes the place of the first in memory, so the name and the money checked below
    // can only come from the record.
    game.save.NewGame(0, "Other");
    game.popups.AddPopupMessage(PopupMessages::PUPID_RECEIVE_SHOPGOODS, "");
    game.save.LoadGame(1, true);
    EXPECT_TRUE(game.popups.GetPopupMessages().empty()) << "news of another game";
    EXPECT_EQ(game.save.Text(GameSave::SAVES_NAME), "Corner");
    EXPECT_EQ(game.save.Long(GameSave::SAVEL_MONEY), money);
    EXPECT_TRUE(game.world.maps_.empty());
    EXPECT_EQ(game.save.currentSaveSlot_, 1);

    game.save.EraseGame(1, true);
    EXPECT_TRUE(Record(GameConstants::RSSYS_AUTO2).IsEmpty());
    EXPECT_EQ(game.system.Int(SystemSave::SYSSAVEI_AUTO2_DATE), -1);
    // A load that fails must not leave the game of the earlier load behind, hence the look at
    // save_.
    EXPECT_ANY_THROW(game.save.LoadGame(1, true));
    EXPECT_FALSE(game.save.save_);
}

TEST_F(GameSaveTest, NoGameBeginsWithoutItsTown) {
    const test::TestWorld world;
    game.tables.townMapData_[0].fileName_ = "missing";
    EXPECT_ANY_THROW(game.save.NewGame(0, "Corner"));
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
    game.save.NewGame(0, "Corner");
    for (int i = 0; i < 3; ++i) world.OpenPackedShop(0, i % 2);
    world.SetHour(10);
    world.Steps(300);
    Bytes saved[3];
    // The first round saves the game as played, the other two save what the load before them made.
    // Only these two are compared: a load may settle something once, but a second one must change
    // nothing more.
    for (Bytes& record : saved) {
        game.save._saveGame(false);
        record = Record(GameConstants::RSSYS_SAVE1);
        for (GoodsData& goods : game.tables.goodsData_) goods.state_ = GoodsData::STATE_UNFINDED; // as when the program begins
        game.save.LoadGame(0);
    }
    // Makes sure that the record holds a good deal, so that the comparison below is not one of two
    // nearly empty games.
    EXPECT_GT(saved[0].Length(), 20000);
    EXPECT_EQ(saved[1].Length(), saved[2].Length());
    EXPECT_TRUE(saved[1] == saved[2]);
    EXPECT_EQ(complaints.texts, std::vector<std::string>());
    // The log holds a pointer to a local object and has to let go of it before the test returns.
    Log::SetListener(nullptr);
    // Equal bytes do not show that the loaded people and shops still work together, so the game is
    // played on.
    world.Steps(100);
}

TEST_F(GameSaveTest, StaffComeBackAsStrongAsTheyWere) {
    test::TestWorld world;
    test::TestWorld::StartGame();
    // Looks the person up at each call, because a reference kept over LoadGame could belong to the
    // staff from before it.
    const auto hero = [this]() -> GuestData& { return *player.staff.clerkDataList_.ElementAt(0); };
    hero().teamWork_.months = GuestData::TEAMWORKWORKMONTH_MAX;
    world.Steps(1);
    // The order matters: nowPhysical_ is filled up to the limit that Update_param has just worked
    // out. The other way round it would be measured by the old one.
    hero().Update_param();
    hero().nowPhysical_ = hero().GetParam(GuestData::PARAM_PHYSICAL);
    const auto abilities = hero().param_;
    game.save._saveGame(false);
    game.save.LoadGame(0);
    EXPECT_EQ(hero().param_, abilities);
    EXPECT_EQ(hero().nowPhysical_, abilities[GuestData::PARAM_PHYSICAL]);
}

TEST_F(GameSaveTest, WhoFetchesADishStillSharesItWithTheCounter) {
    test::TestWorld world;
    const Ref<CookEntry> dish = New<CookEntry>();
    world.Build(test::TestWorld::StartGame(), "dish_counter", {2, 2})->cookList_.push_back(dish);
    const auto staff = [this]() -> Human& {
        return **std::ranges::find_if(game.world.maps_[0]->humans_.Elements(),
                                      [](const Ref<Human>& human) { return human->IsClerk(); });
    };
    // One dish now hangs in two places, on the counter and in the hands of the staff. If a save
    // wrote it twice and a load made two of it, work on one would not be seen on the other.
    staff().work_.dish = dish;
    game.save._saveGame(false);
    game.save.LoadGame(0);
    // Compares the references. The counter was built last, so it is looked for at the end of the
    // list.
    EXPECT_EQ(staff().work_.dish, game.world.maps_[0]->shelfList_.LastElement()->cookList_.front());
}

// From one save, with the same luck, each step of a month is the same, whether anybody looks or not.
TEST_F(GameSaveTest, AMonthGoesTheSameWayWatchedOrNot) {
    test::TestWorld world;
    test::TestWorld::StartGame();
    world.Steps(300);
    game.save._saveGame(false);
    std::vector<std::size_t> steps[2];
    // Both runs start from the same record, the same seed and the same frame number. If one of
    // these were left over from the first run, the second would differ without anybody looking.
    for (const bool isWatched : {false, true}) {
        game.save.LoadGame(0);
        RuleMath::random.SetSeed(5);
        player.frame_ = 0;
        for (int step = 0; step < GameConstants::MONTH_FRAMENUM; ++step) {
            GameClock::Proc_hourUpdate(GameConstants::FRAME_TIME1);
            GameClock::ProgressTime(GameConstants::FRAME_TIME1);
            player.Update();
            const Bytes shop = test::TestWorld::Saved(*game.world.maps_[0]);
            // isWatched serves as the index: 0 for the run without pictures, 1 for the one with
            // them. A hash for each step spares keeping a month of whole shops.
            steps[isWatched].push_back(std::hash<std::string>()({shop.begin(), shop.end()}));
            constexpr int OFTEN = 50;
            // Painted after the step was hashed, so whatever a picture changes shows in the
            // following step at the earliest.
            if (isWatched && step % OFTEN == 0) test::ShopPicture(*game.world.maps_[0], {240, 240}, 100);
        }
    }
    // The place of the first difference, or the length of the month if there is none. If the
    // picture at step 0 used up a random number, this could be 1, which tells where to search.
    EXPECT_EQ(std::ranges::mismatch(steps[0], steps[1]).in1 - steps[0].begin(), GameConstants::MONTH_FRAMENUM);
}

// Banners tell of a goal that is met, and the guide confirms it later; a prize is shown long before its rank.
TEST_F(GameSaveTest, WhatIsAnnouncedIsKept) {
    constexpr int SAVINGS = TrophyData::TERMMODE_MOMEY, APPROVAL = TrophyData::TERMMODE_MAYOR_APPROVALRATING100;
    constexpr bool NO_MARK = false, CONFIRMED = true;
    const test::TestWorld world;
    test::TestWorld::StartGame();
    player.company.OnEventFlg(Company::EVENTFLG_MENUOPEN_GUIDE);
    game.save.AddMoney(100'000, Purse::RECORD_ID_ELSE);
    TrophyData::UpdateTermValue(APPROVAL, 1);
    ASSERT_TRUE(TrophyData::ChTerm(APPROVAL));
    // The money goes again before the save. After the load the savings goal can thus count as met
    // only because that was kept, not because of what is in the purse.
    game.save.SubMoney(100'000, Purse::RECORD_ID_ELSE);
    player.reputation.SetRankUpPrizeData();
    const int prize = player.reputation.GetRankUpPrizeData().id_;
    player.exploration.searchTresureList_ = {Exploration::SEARCHOBJTRESURE_BAG, Exploration::SEARCHOBJTRESURE_GREENBOX};

    game.save._saveGame(false);
    // A new game in between, so that goals, prize and treasures are not simply those still in
    // memory.
    game.save.NewGame(1, "Other");
    game.save.LoadGame(0);
    EXPECT_TRUE(TrophyData::ChTerm(SAVINGS, NO_MARK, CONFIRMED));
    EXPECT_TRUE(TrophyData::ChTerm(APPROVAL, NO_MARK, CONFIRMED));
    EXPECT_EQ(player.reputation.GetRankUpPrizeData().id_, prize);
    EXPECT_EQ(player.exploration.searchTresureList_.size(), 2U);
}

TEST_F(GameSaveTest, RowsThatWereAddedSinceAreAsInANewGame) {
    const test::TestWorld world;
    game.save.NewGame(0, "Corner");
    for (PolicyData& policy : game.tables.policyData_) policy.state_ = PolicyData::STATE_ACTING;
    for (ItemData& item : game.tables.itemData_) item.haveNum_ = 7;
    game.save._saveGame(false);
    Property saved;
    saved.Load(Record(GameConstants::RSSYS_SAVE1));
    // Shortens a block by one row, as if the game had been saved when the table was shorter. It
    // works only for blocks of equally long rows without a count: 10 rows of 11 bytes make 110, of
    // which 110 / 10 = 11 are cut off and 99 stay. rows refers into saved, so the assignment
    // changes what ToByteArray writes.
    const auto dropLastRow = [&saved](int block, const auto& table) {
        Bytes& rows = *(*saved.bins)[block];
        rows = Bytes(std::span<const std::uint8_t>(rows).first(rows.size() - rows.size() / table.size()));
    };
    dropLastRow(GameSave::SAVEB_POLICYDATA, game.tables.policyData_);
    dropLastRow(GameSave::SAVEB_ITEMDATA, game.tables.itemData_);
    SaveRecords::Install({{GameConstants::RSSYS_SAVE1, saved.ToByteArray()}});
    game.save.LoadGame(0);
    const int last = game.tables.policyData_.Length() - 1, lastItem = game.tables.itemData_.Length() - 1;
    EXPECT_EQ(game.tables.policyData_[last - 1].state_, PolicyData::STATE_ACTING);
    // In memory this row is still STATE_ACTING from the loop above. The load has to set it back,
    // not just leave it alone; the same goes for the last item and its 7.
    EXPECT_EQ(game.tables.policyData_[last].state_, PolicyData::STATE_FINDED) << "the mayor has known of it from the start";
    EXPECT_EQ(game.tables.itemData_[lastItem - 1].haveNum_, 7);
    EXPECT_EQ(game.tables.itemData_[lastItem].haveNum_, game.tables.itemData_[lastItem].initHaveNum_);
}

TEST_F(GameSaveTest, AFailedSaveKeepsTheOldOne) {
    const test::TestWorld world;
    game.save.NewGame(0, "Corner");
    game.save._saveGame(false);
    const Bytes before = Record(GameConstants::RSSYS_SAVE1);
    game.world.maps_.push_back(nullptr); // cannot be written
    EXPECT_ANY_THROW(game.save._saveGame(false));
    EXPECT_EQ(game.save.saveLine_, 4); // so far everything went well
    // Nothing of a save that breaks off may reach the store, so a record must be complete before
    // it is written.
    EXPECT_TRUE(Record(GameConstants::RSSYS_SAVE1) == before);
}

TEST_F(GameSaveTest, AGameOfANewerVersionStaysAsItIs) {
    const test::TestWorld world;
    game.save.NewGame(0, "Corner");
    game.save._saveGame(false);
    Property newer;
    newer.Load(Record(GameConstants::RSSYS_SAVE1));
    (*newer.ints)[GameSave::SAVEI_SAVEVER] = GameConstants::SAVEDATA_VERSION + 1;
    const Bytes record = newer.ToByteArray();
    // Written straight into the store, since Install refuses such a record, as the check further
    // down shows.
    RecordStore::WriteRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_SAVE1, record);
    EXPECT_THROW(game.save._saveGame(false), ZelunException);
    // Goes through because the autosave has a record of its own; the newer game in RSSYS_SAVE1
    // stands only in the way of saves to that one.
    game.save._saveGame(true);
    EXPECT_THROW(game.save.LoadGame(0), ZelunException);
    EXPECT_THROW(SaveRecords::Install({{GameConstants::RSSYS_SAVE2, record}}), ZelunException);
    EXPECT_TRUE(Record(GameConstants::RSSYS_SAVE1) == record);
}

// Events were given further attractions after games had them.
TEST_F(GameSaveTest, WhatAPastEventAllowsCanBeInvited) {
    const test::TestWorld world;
    test::TestWorld::StartGame();
    // A reference into the table, used again after the load: LoadGame fills the rows where they
    // are.
    const TownTenantData& market = game.tables.townTenantData_[test::TestWorld::RowOf("townTenant", "market")];
    ASSERT_FALSE(market.CanAttract());
    // Only the count says that the event took place; its effects were never applied. So it must be
    // the load that opens the market.
    game.events.eventNum_[test::TestWorld::RowOf("events", "open_attractions")] = 1;
    game.save._saveGame(false);
    game.save.LoadGame(0);
    EXPECT_TRUE(market.CanAttract());
}

// The scene in which a shop leaves is not saved.
TEST_F(GameSaveTest, AShopThatWasLeavingCanStillLeave) {
    const test::TestWorld world;
    test::TestWorld::StartGame();
    // Set as in the middle of the scene. The same player object lives on through the load, which
    // therefore has to clear both flags itself.
    player.battle.isWithdrawalProc_ = player.battle.isWithdrawalProcRival_ = true;
    game.save._saveGame(false);
    game.save.LoadGame(0);
    EXPECT_FALSE(player.battle.isWithdrawalProc_ || player.battle.isWithdrawalProcRival_);
}

// Whose shop is told as the winner's.
TEST_F(GameSaveTest, ABattleThatGoesOnKnowsWhoFights) {
    const test::TestWorld world;
    test::TestWorld::StartGame();
    ASSERT_TRUE(player.battle.AppearRival(true));
    player.battle.Init_mrRival();
    game.save._saveGame(false);
    game.save.LoadGame(0);
    // With no rival in the list, at() throws and the test fails, where an index would read past
    // the end.
    const Weak<Store>& rival = player.battle.mrRivalStoreList_[RivalBattle::MRRIVALPTYPE_RIVAL].at(0);
    ASSERT_EQ(rival->rivalBattleStoreList_.size(), 1U);
    // It must be the store of the shop as loaded; a link to the one from before the load would not
    // do.
    EXPECT_EQ(rival->rivalBattleStoreList_[0], game.world.maps_[0]->store_);
}

TEST_F(GameSaveTest, TheFirstStepSavesANewGameAndBeginsItsFirstDay) {
    test::TestWorld world;
    test::TestWorld::StartGame();
    world.Steps(1);
    Property saved;
    saved.Load(Record(GameConstants::RSSYS_AUTO1));
    // The new game stands at the very end of week 0, its time being WEEK_SECOND. The record shows
    // this, so the step saves first and moves the clock afterwards: the week becomes 1 and the
    // time a single frame.
    EXPECT_EQ((*saved.ints)[GameSave::SAVEI_WEEK], 0);
    EXPECT_EQ((*saved.ints)[GameSave::SAVEI_TIME], GameConstants::WEEK_SECOND);
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_WEEK), 1);
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_TIME), GameConstants::FRAME_TIME1);
    EXPECT_EQ(GameClock::timeDay_disp_hour, 6);
}

// Blocks have neither versions nor, mostly, counts: a row more or less, or a wider one, and stored games are misread.
TEST_F(GameSaveTest, EachBlockIsAsLongAsItsRows) {
    const test::TestWorld world;
    game.save.NewGame(0, "Corner");
    game.save._saveGame(false);
    Property saved;
    saved.Load(Record(GameConstants::RSSYS_SAVE1));
    // Bytes in a row, and the number of rows. If a goods row grew by 4 bytes, 21 would become 25,
    // and from the second row on an old game would be read at the wrong places. A failure here
    // therefore asks for a way to read older games, not just for a new number.
    const struct {
        GameSave::SaveBlock block;
        int row, rows;
    } cases[] = {
        {GameSave::SAVEB_DELAY_EVENTS, 4, 1}, // a count of 0
        {GameSave::SAVEB_CONTESTDATA, 9, game.tables.contestData_.Length()},
        {GameSave::SAVEB_GOODSCOMBIDATA, 7, game.tables.goodsCombiData_.Length()},
        {GameSave::SAVEB_GOODSDATA, 21, game.tables.goodsData_.Length()},
        {GameSave::SAVEB_GROWTYPEDATA, 3, game.tables.growTypeData_.Length()},
        {GameSave::SAVEB_CLERKDATA, 4, 1},
        {GameSave::SAVEB_ITEMDATA, 21, game.tables.itemData_.Length()},
        {GameSave::SAVEB_LAYOUTDATA, 3, game.tables.layoutData_.Length()},
        {GameSave::SAVEB_MATERIALDATA, 3, game.tables.materialData_.Length()},
        {GameSave::SAVEB_OPENINGHOURSDATA, 3, game.tables.openingHoursData_.Length()},
        {GameSave::SAVEB_POLICYDATA, 11, game.tables.policyData_.Length()},
        {GameSave::SAVEB_SHELFDATA, 16, game.tables.shelfData_.Length()},
        {GameSave::SAVEB_STOREFORMDATA, 3, game.tables.storeFormData_.Length()},
        {GameSave::SAVEB_TOWNMAPDATA, 4, game.tables.townMapData_.Length()},
        {GameSave::SAVEB_TOWNTENANTDATA, 13, game.tables.townTenantData_.Length()},
        {GameSave::SAVEB_TOWNTENANTDATACATEGORY, 11, game.tables.townTenantDataCategory_.Length()},
        {GameSave::SAVEB_TROPHYDATA, 10, game.tables.trophyData_.Length()},
        {GameSave::SAVEB_MAP, 2, 1},
        {GameSave::SAVEB_MAPTOWN, 26, 1},
        {GameSave::SAVEB_MAPCHIPTOWN, 35, static_cast<int>(std::ranges::distance(game.world.mapchipTown_))},
        {GameSave::SAVEB_USERDATA2, 194, 1},
    };
    for (const auto& [block, row, rows] : cases) EXPECT_EQ((*saved.bins)[block]->Length(), row * rows) << "block " << block;
}

} // namespace
} // namespace lumistra
