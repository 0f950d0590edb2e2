// The player's own rules: purse, fame, reports, battles, research, trips, delegated shops and both saved blocks.

#include "base/BigEndian.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "game/data/GoodsData.h"
#include "game/data/GuestData.h"
#include "game/data/ItemData.h"
#include "game/data/StoreFormData.h"
#include "game/main/AppData.h"
#include "game/sim/GameClock.h"
#include "game/sim/player/UserData.h"
#include "game/sim/player/Workplaces.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"
#include "game/sim/town/MapTown.h"
#include "game/sim/town/MapchipTown.h"
#include "game/sim/town/Store.h"
#include "tests/game/TestWorld.h"

#include <gtest/gtest.h>

#include <numeric>

namespace lumistra::test {
namespace {

// Checks single rules of UserData and Store by writing their fields directly, calling the rule and
// reading the fields back. The world is built first, then the constructor's body fills the shared
// AppData and UserData with a new game and drops its pending events, so a test starts from that
// state and not from what the previous one left. Tests of saving turn the player into bytes
// through MainBlock and SecondBlock. Where chance plays a part, a test repeats the rule or accepts
// a range.
class PlayerTest : public testing::Test {
protected:
    PlayerTest() {
        app.InitSaveData("test");
        app.ClearEvents();
    }

    Store& StoreOf(Map& shop) { return *shop.store_; }
    // The player's store list shares ownership, so the rival lives on even if the caller drops the
    // returned Ref. Its battle strength is left to the caller.
    Ref<Store> AddRival(const Tile& address) {
        const Ref<Store> rival = New<Store>(Store::TYPE_STORE_RIVAL, address.x, address.y);
        udat.storeList_.AddElement(rival);
        return rival;
    }

    TestWorld world;
    AppData& app = AppData::GetInstance();
    UserData& udat = UserData::GetInstance();
};

// Runs the given writer against a stream in memory and returns what it wrote, so both blocks can
// share the same few lines.
template <class Write>
Bytes Saved(Write write) {
    ByteArrayOutputStream stream;
    write(stream);
    return stream.ToByteArray();
}

Bytes MainBlock(const UserData& udat) {
    return Saved([&](OutputStream& stream) { udat.Serialize(stream); });
}
Bytes SecondBlock(const UserData& udat) {
    return Saved([&](OutputStream& stream) { udat.Serialize_add2(stream); });
}

TEST_F(PlayerTest, AFreshPlayerHasItsSize) {
    udat.Clear();
    // These sizes belong to a cleared player. A field added to or dropped from a block shifts what
    // follows it, and older saves would then be read wrongly.
    EXPECT_EQ(MainBlock(udat).Length(), 1573);
    EXPECT_EQ(SecondBlock(udat).Length(), 194);
    EXPECT_EQ(udat.researchPoint_, (std::array{10, 10}));
    EXPECT_EQ(udat.researchP_[UserData::RESEARCHP_STATE], UserData::RESEARCHPSTATE_NONE);
}

// Each field that is always there holds the place where it has to stand.
TEST_F(PlayerTest, FieldsHaveTheirPlacesInASavedGame) {
    udat.Clear();
    // Each field is given its own byte offset as its value. As the offsets all differ, two fields
    // that change places are noticed too.
    const std::pair<int*, int> fields[] = {{&udat.researchPoint_[0], 2},
                                           {&udat.trainParam_.At(0), 22},
                                           {&udat.shopManageP_.At(0), 78},
                                           {&udat.monthReport_.At(0), 867},
                                           {&udat.mrGetItemParam_.At(0), 905},
                                           {&udat.researchP_.At(0), 979},
                                           {&udat.researchItemP_[0].At(0), 1039},
                                           {&udat.mayorP_.At(0), 1151},
                                           {&udat.searchP_.At(0), 1227},
                                           {&udat.trophyTermValue_.at(0), 1291},
                                           {&udat.rivalManagerAppear2_.At(0), 1355},
                                           {&udat.reputationUp_.At(0), 1375},
                                           {&udat.invite_.At(0), 1415},
                                           {&udat.rouletteParamI_.At(0), 1475},
                                           {&udat.miniMenu_.At(0), 1509}};
    for (const auto& [field, place] : fields) *field = place;
    const Bytes block = MainBlock(udat);
    // Numbers are stored as four bytes, highest first: 1355 is 0x054B, so the bytes from offset
    // 1355 on have to be 00 00 05 4B.
    for (const auto& [field, place] : fields) EXPECT_EQ(big_endian::Load<std::int32_t>(&block[place]), place);
}

TEST_F(PlayerTest, APlayedStateComesBackAsItWas) {
    Map& shop = world.OpenShop();
    world.AddClerk(shop, {4, 4});
    const Ref<GuestData> clerk = udat.clerkDataList_.FirstElement();
    AddRival(StoreOf(shop).address_ + Tile{2, 1});
    // Comes after AddRival, so that the rival is there to be listed; the last check of this test
    // looks for it on side 1.
    udat.Init_mrRival();
    udat.searchJoinList_ = {clerk};
    udat.researchClerkData_ = clerk;
    udat.mainGetItemList_.resize(17);
    udat.Init_mrGetItem();
    udat.storeLeaveList_.push_back({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
    // Gives the slots rising values, so that two slots swapped between writing and reading would
    // show.
    std::iota(udat.shopManageP_.begin(), udat.shopManageP_.end(), 1);
    udat.shopManageP_[UserData::SHOPMANAGEP_TOWNMAP_DATA] = 0;
    udat.OnEventFlg(UserData::EVENTFLG_MENUOPENNEW_RECIPE_DICTIONARY | UserData::EVENTFLG_RIVAL_APPEAR);
    udat.rouletteParamF_[UserData::ROULETTEP_F_POS] = 1.5F;
    udat.cnt_mapChange_ = 7;
    udat.AddResearchPoint(UserData::RP_HEART, 3);
    ASSERT_EQ(udat.mrGetItemList_.size(), 3U);

    const Bytes first = MainBlock(udat), second = SecondBlock(udat);
    // The staff is carried past Clear and put back before reading, because the blocks refer to
    // people who must already be in the list. The check of researchClerkData_ compares pointers,
    // so it has to be the very same object.
    FastVector<Ref<GuestData>> staff = std::move(udat.clerkDataList_);
    udat.Clear();
    udat.clerkDataList_ = std::move(staff);
    ByteArrayInputStream firstStream(first), secondStream(second);
    // The main block is read first, then the second, and DeserializeFinal closes the loading once
    // both are in.
    udat.Deserialize(firstStream);
    udat.Deserialize_add2(secondStream);
    udat.DeserializeFinal();
    // Writing the restored player again and comparing the bytes covers whatever the blocks hold,
    // without naming the fields one by one.
    EXPECT_EQ(MainBlock(udat), first);
    EXPECT_EQ(SecondBlock(udat), second);
    EXPECT_EQ(udat.researchClerkData_, clerk.Get());
    EXPECT_EQ(udat.mrRivalStoreList_[1].at(0)->type_, Store::TYPE_STORE_RIVAL);
}

TEST_F(PlayerTest, CoinsAndHeartsStayWithinTheirBoundsAndTheBooksTellAll) {
    // 9997 + 5 would be 10002 and is held at 9999; 4 - 10 would be -6 and is held at 0. The books
    // still show the full 5 and 10, filed under the month set here.
    udat.researchPoint_ = {9997, 4};
    app.Int(AppData::SAVEI_MONTH) = 5;
    udat.AddResearchPoint(UserData::RP_COIN, 5);
    udat.SubResearchPoint(UserData::RP_HEART, 10);
    EXPECT_EQ(udat.researchPoint_, (std::array{9999, 0}));
    EXPECT_EQ(udat.recordRp_[UserData::RP_COIN][5][UserData::INCOME], 5);
    EXPECT_EQ(udat.recordRp_[UserData::RP_HEART][5][UserData::SPENDING], 10);
}

// --- Fame

TEST_F(PlayerTest, FameEarnsTurnsOfTheRouletteAndDrawsCustomers) {
    auto& p = udat.shopManageP_;
    // A reference, so the later checks read the current number of turns and not a copy.
    const int& turns = udat.reputationUp_[UserData::REPUTATIONUP_ROULETTENUM];
    p[UserData::SHOPMANAGEP_STORE_REPUTATION] = 59;
    // Fame goes from 59 to 61 and passes a step, which earns one turn. Falling to 36 and climbing
    // back to 61 passes the same step again without a reward.
    udat.AddStoreReputaion(2, 0, 0);
    EXPECT_EQ(turns, 1);
    udat.AddStoreReputaion(-25, 0, 0);
    udat.AddStoreReputaion(25, 0, 0);
    EXPECT_EQ(turns, 1) << "a step that was rewarded once earns nothing more";
    for (int i = 0; i < 3; ++i) udat.AddStoreReputaion(1, 0, 0);
    EXPECT_EQ(p[UserData::SHOPMANAGEP_STORE_COME_EVA], 500);
    EXPECT_EQ(p[UserData::SHOPMANAGEP_STORE_COME_EVA_ADD], 500);
}

// --- Staff

TEST_F(PlayerTest, TheFirstStaffFitsIntoTheBudget) {
    constexpr int GAMES = 20;
    for (int seed = 0; seed < GAMES; ++seed) {
        AppData::random.SetSeed(seed);
        // Player and shops of the previous round are cleared away, so that the budget is judged
        // for one new game at a time. The seed is set before, as it decides what StartGame draws.
        udat.Clear();
        app.maps_.clear();
        world.StartGame();
        EXPECT_FALSE(Workplaces::IsOverBudget()) << "game " << seed;
    }
}

// --- Month report

TEST_F(PlayerTest, TheMonthReportComparesShopsAndPaysACoinForARecord) {
    Map& a = world.OpenShop();
    world.OpenShop();
    constexpr int RESULTS[] = {100, -200, 300, 0, 50, 400};
    for (int month = 0; month < 6; ++month) {
        auto& record = StoreOf(a).record_[Store::RECORD_THIS_YEAR][month];
        // Income and spending are kept apart in a store's record, so -200 is entered as an expense
        // of 200 and the rest as income.
        record[RESULTS[month] < 0 ? Store::RECORD_EXPENSE : Store::RECORD_INCOME] = std::abs(RESULTS[month]);
    }
    app.Int(AppData::SAVEI_MONTH) = 5;
    // The old record lies between the earlier results and the 400 of month 5, so it is this month
    // that beats it.
    udat.monthReport_[UserData::MONTHREPORT_TOP_RECORD] = 350;
    udat.Regist_monthReport();
    const auto& report = udat.monthReport_;
    EXPECT_EQ(report[UserData::MONTHREPORT_BASE_SELL_MIN], 0);
    EXPECT_EQ(report[UserData::MONTHREPORT_BASE_SELL_MAX], 400);
    EXPECT_EQ(report[UserData::MONTHREPORT_TOP_RECORD], 400);
    EXPECT_EQ(report[UserData::MONTHREPORT_TOP_RECORD_DISPINDEX], 0);
    // Makes 149 calls, after which the coins still stand at 10. The 150th call, below, pays the
    // coin and ends the report.
    for (int step = 1; step < 150; ++step) udat.Update_monthReport();
    EXPECT_EQ(udat.researchPoint_[UserData::RP_COIN], 10);
    udat.Update_monthReport();
    EXPECT_EQ(udat.researchPoint_[UserData::RP_COIN], 11);
    EXPECT_EQ(report[UserData::MONTHREPORT_STATE], UserData::MONTHREPORTSTATE_NONE);
}

// --- Battle

class BattleTest : public PlayerTest {
protected:
    // Both sides get their greatest strength before Set_rivalBattleStoreList is called on either.
    // The numbers differ, 200 against 150, so the sides cannot be mistaken for each other.
    BattleTest() : shop(StoreOf(world.OpenShop())), rival(AddRival(shop.address_ + Tile{4, -4})) {
        shop.rivalBattleP_[Store::RIVALBATTLEP_PHYSICALMAX] = 200;
        rival->rivalBattleP_[Store::RIVALBATTLEP_PHYSICALMAX] = 150;
        shop.Set_rivalBattleStoreList();
        rival->Set_rivalBattleStoreList();
    }

    // The damage booked against a store, which is not the strength it has left; that is in
    // RIVALBATTLEP_PHYSICAL.
    int DamageOf(const Store& loser) { return loser.rivalBattleP_[Store::RIVALBATTLEP_DAMAGETAKEN]; }

    // Has to be declared before rival, whose initialiser reads shop.address_.
    Store& shop;
    const Ref<Store> rival;
};

TEST_F(BattleTest, TheLargerSaleHitsHarder) {
    EXPECT_EQ(Store::GetRivalBattleDamageEva(100000), 148);
    EXPECT_EQ(Store::GetRivalBattleDamageEva(8000), 16);
    // The player's shop has its sale taken from this month's income in its record, the rival from
    // a battle field of its own.
    shop.record_[Store::RECORD_THIS_YEAR][0][Store::RECORD_INCOME] = 100000;
    rival->rivalBattleP_[Store::RIVALBATTLEP_SALE] = 8000;
    for (int i = 0; i < 50; ++i) {
        // Both are reset in each round, so the bounds below apply to a single blow. The rival's
        // damage varies between rounds, the shop's is 10 each time.
        shop.rivalBattleP_[Store::RIVALBATTLEP_DAMAGETAKEN] = rival->rivalBattleP_[Store::RIVALBATTLEP_DAMAGETAKEN] = 0;
        shop.SetRivalBattleDamage();
        rival->SetRivalBattleDamage();
        EXPECT_EQ(DamageOf(shop), 10);
        EXPECT_GE(DamageOf(*rival), 169);
        EXPECT_LE(DamageOf(*rival), 185);
    }
}

TEST_F(BattleTest, DamageDrainsWholeAndADoubleDefeatIsTheRivals) {
    udat.Init_mrRival();
    ASSERT_EQ(udat.mrRivalCommon_[UserData::MRRIVALCOMMON_STATE], UserData::MRRIVALCOMMONSTATE_MAIN);
    // More than either side can bear, 200 and 150, so both would fall. Written after Init_mrRival,
    // which sets up the entries changed here.
    for (auto& side : udat.mrRivalParamList_) side.at(0)[UserData::MRRIVALP_DAMAGETAKEN_DISP] = 1000;
    for (int step = 0; step < 235; ++step) udat.Update_mrRival();
    EXPECT_EQ(udat.mrRivalCommon_[UserData::MRRIVALCOMMON_STATE], UserData::MRRIVALCOMMONSTATE_NONE);
    // In a double defeat the player's shop is left with 1 and the rival with 0, so there is one
    // loser.
    EXPECT_EQ(shop.rivalBattleP_[Store::RIVALBATTLEP_PHYSICAL], 1);
    EXPECT_EQ(rival->rivalBattleP_[Store::RIVALBATTLEP_PHYSICAL], 0);

    EXPECT_TRUE(udat.ChWithdrawal()) << "the beaten rival leaves";
    EXPECT_TRUE(udat.isWithdrawalProcRival_);
    EXPECT_EQ(udat.removalStoreAddress_, rival->address_);
    EXPECT_FALSE(udat.ChWithdrawal()) << "one at a time";
    udat.LeaveBattle(*rival);
    // Lowered by hand, as if the withdrawal were over. The next answer is still no, because the
    // rival has left the battle and not because a withdrawal is pending.
    udat.isWithdrawalProc_ = false;
    EXPECT_FALSE(udat.ChWithdrawal());
}

// --- Research

TEST_F(PlayerTest, ResearchOfOneItemTakesItsTime) {
    world.SetHour(3); // closed
    ItemData& item = app.itemData_[0];
    item.researchGetExp_ = {20, 80};
    StoreFormData& form = app.storeFormData_[0];
    // The array is indexed by the form's id, so it needs id + 1 entries for the last index to
    // exist.
    item.combiStoreForm_ = Array<int>(form.id_ + 1);
    item.combiStoreForm_[form.id_] = 2;
    const Ref<GuestData> clerk = GuestData::CreateClerkData(*app.guestData_[0], false, true);
    udat.clerkDataList_.AddElement(clerk);
    // Without abilities the clerk adds nothing of their own, which keeps the lower bounds below
    // steady.
    for (int& param : clerk->param_) param = 0;
    udat.Regist_research(clerk, form, {&item, nullptr, nullptr}, app.goodsData_[0]);
    udat.researchP_[UserData::RESEARCHP_PLAYMODETIME] = 100000; // one mood for all of it

    int gained = 0, steps = 0;
    // The limit of 2000 keeps a research that never ends from hanging the test. The gain is read
    // after each update, so it holds the value of the last step.
    for (; udat.researchP_[UserData::RESEARCHP_STATE] != UserData::RESEARCHPSTATE_NONE && steps < 2000; ++steps) {
        udat.Update_research();
        gained = udat.researchItemP_[0][UserData::RESEARCHITEMP_GETEXP_GOAL];
    }
    // Lucky draws add tackles of 112 steps and more.
    EXPECT_GE(steps, 262);
    EXPECT_GE(gained, 24);
}

// --- Company trip

TEST_F(PlayerTest, AParkIsAsHardAsWhatLiesInIt) {
    const Ref<Store> park = New<Store>(Store::TYPE_PARK, 1, 1);
    udat.storeList_.AddElement(park);
    park->parkP_[Store::PARKP_STAGELV] = 1;
    // Column and row are both 1, the park's own tile, so the order of the indices does not matter
    // here.
    app.mapchipTown_[1][1].townPoint_.At(7) = 500;
    EXPECT_EQ(park->GetParkSearchDifficultEva(), 350);
    EXPECT_EQ(park->GetParkSearchDifficultEvaicon(), 4);
    EXPECT_EQ(park->GetParkSearchCost(), 24);
    EXPECT_EQ(park->GetParkSearchCornMaxHp(), 1040);

    udat.Regist_search(*park);
    EXPECT_EQ(udat.searchP_[UserData::SEARCH_GOAL], 15106);
    EXPECT_EQ(udat.searchP_[UserData::SEARCH_DISTANCE_MOVECOST], 13);
    EXPECT_EQ(udat.searchP_[UserData::SEARCH_DISTANCE_WALLCHARGE], 3100);
    const auto isObstacle = [](const auto& object) { return object[UserData::SEARCHOBJ_ID] == UserData::SEARCHOBJID_CORN; };
    // Exactly one of the objects is an obstacle, so the bounds below leave two to four others.
    EXPECT_EQ(std::ranges::count_if(udat.searchObjList_, isObstacle), 1);
    EXPECT_GE(udat.searchObjList_.size(), 3U);
    EXPECT_LE(udat.searchObjList_.size(), 5U);
}

// --- Delegated shops

TEST_F(PlayerTest, ADelegatedShopBeginsWell) {
    for (int i = 0; i < 30; ++i) {
        // Written afresh in each round, so that Update_storeLeave always begins from the same
        // numbers. The income then takes one of two values, 400 below or above 12000.
        udat.storeLeaveList_ = {{0, 0, 1, 0, 0, 10000, 10000, 500, 0, 0, 0}};
        udat.Update_storeLeave();
        const int income = UserData::GetStoreLeaveIncome(udat.storeLeaveList_[0]);
        EXPECT_TRUE(income == 11600 || income == 12400) << income;
    }
}

// --- Arrivals

TEST_F(PlayerTest, GuestsComeWithTheHourAndLessOftenNextToARival) {
    Map& shop = world.OpenShop();
    app.storeFormData_[StoreOf(shop).GetStoreFormData().id_].customerRate_ = 100;
    // Rounded up so that whole-number division by the rate leads back to 90. With a rate of 97,
    // 8730 / 100 becomes 88, and 88 * 100 / 97 is 90, where 87 would give 89.
    shop.appear_interval_ = (90 * shop.GetAdmissionFeesCustomerRate(true) + 99) / 100; // 90 after the price has its say
    const auto intervalAt = [&](int hour) {
        world.SetHour(hour);
        udat.shopManageP_[UserData::SHOPMANAGEP_STORE_OPEN] = 9;
        return udat.GetAppearIntervalFrame(shop);
    };
    // A longer interval means fewer guests: noon has the base of 90, eight o'clock twice that, and
    // six o'clock the upper limit.
    EXPECT_EQ(intervalAt(12), 90);
    EXPECT_EQ(intervalAt(8), 180);
    EXPECT_EQ(intervalAt(6), Arrivals::APPEARINTERVAL_MAX);

    for (MapchipTown& place : app.mapchipTown_) place.population_ = 100;
    // The reference outlives the returned Ref because the store list goes on owning the rival. At
    // full strength on the shop's own tile it stretches the interval from 90 to 100.
    auto& strength = AddRival(StoreOf(shop).address_)->rivalBattleP_;
    strength[Store::RIVALBATTLEP_PHYSICAL] = strength[Store::RIVALBATTLEP_PHYSICALMAX] = 1000;
    EXPECT_EQ(intervalAt(12), 100);
}

// --- The next game

TEST_F(PlayerTest, TheNextGameTakesOverAThirdOfTheRivalsStrengthAndAllGoods) {
    Map& shop = world.OpenShop();
    GoodsData& goods = app.goodsData_[0];
    goods.haveNum_ = 2;
    int shown = 0;
    // Adds 1 for each shelf that shows these goods, since the comparison counts as 0 or 1. Goods
    // on show come back in the next game on top of the 2 in stock.
    for (const Ref<Shelf>& shelf : shop.shelfList_) shown += shelf->GetGoodsData() == &goods;
    auto& rival = udat.mrRivalCommon_;
    rival[UserData::MRRIVALCOMMON_RIVAL_SALE] = 30000;
    udat.researchPoint_[UserData::RP_COIN] = 77;
    udat.SetContinueGameData();

    // Wiped after the values were taken over, so what is found below can only have come from
    // ReflectContinueGameData. The rival's sale is left alone and comes back as a third, 30000 to
    // 10000.
    goods.haveNum_ = 0;
    udat.researchPoint_[UserData::RP_COIN] = 0;
    udat.ReflectContinueGameData(AppData::currentSaveSlot_);
    EXPECT_EQ(goods.haveNum_, 2 + shown);
    EXPECT_EQ(rival[UserData::MRRIVALCOMMON_RIVAL_SALE], 10000);
    EXPECT_EQ(udat.researchPoint_[UserData::RP_COIN], 77);
}

} // namespace
} // namespace lumistra::test
