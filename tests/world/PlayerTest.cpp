// The player's own rules: purse, fame, reports, battles, research, trips, delegated shops and both saved blocks.

#include "base/BigEndian.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "services/Property.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Workplaces.h"
#include "world/person/Human.h"
#include "world/save/SavedFields.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <bit>
#include <limits>
#include <map>
#include <numeric>
#include <set>

namespace lumistra::test {
namespace {

// Game and player are single instances that the tests share, so the fixture sets up the save and
// drops waiting events before each test. The world is declared first and therefore stands before
// the constructor's body runs.
class PlayerTest : public testing::Test {
protected:
    PlayerTest() {
        game.save.InitSaveData("test");
        game.events.ClearEvents();
    }

    // The map must still have its store, since the reference is followed without a check.
    Store& StoreOf(Map& shop) { return *shop.store_; }
    // The town's list keeps the rival alive, so a caller may drop the answer. Its opponents are
    // not looked up here; tests that need them do that or begin a battle.
    Ref<Store> AddRival(const Tile& address) {
        const Ref<Store> rival = New<Store>(Store::TYPE_STORE_RIVAL, address.x, address.y);
        player.town.storeList_.AddElement(rival);
        return rival;
    }

    TestWorld world;
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
};

template <class Write>
Bytes Saved(Write write) {
    ByteArrayOutputStream stream;
    write(stream);
    return stream.ToByteArray();
}

// The player's state is saved in two blocks, and a full return needs both of them.
Bytes MainBlock(const UserData& player) {
    return Saved([&](OutputStream& stream) { player.Serialize(stream); });
}
Bytes SecondBlock(const UserData& player) {
    return Saved([&](OutputStream& stream) { player.Serialize_add2(stream); });
}

TEST_F(PlayerTest, AFreshPlayerHasItsSize) {
    player.Clear();
    // The sizes belong to the saved format. They hold for a cleared player; a field that is added
    // to or taken from a block changes its number.
    EXPECT_EQ(MainBlock(player).Length(), 1573);
    EXPECT_EQ(SecondBlock(player).Length(), 194);
    EXPECT_EQ(player.purse.researchPoint_, (std::array{10, 10}));
    EXPECT_EQ(player.research.project_.state, Research::RESEARCHPSTATE_NONE);
}

// Each field that is always there holds the place where it has to stand.
TEST_F(PlayerTest, FieldsHaveTheirPlacesInASavedGame) {
    player.Clear();
    // Pairs of a field and its offset in bytes. Clear comes first, because lists with entries
    // would push the later fields further back.
    const std::pair<int*, int> fields[] = {{&player.purse.researchPoint_[0], 2},
                                           {&player.train.run_.state, 22},
                                           {&player.company.figures_.nextOpeningHours, 78},
                                           {&player.report.monthReport_.state, 867},
                                           {&player.report.presents_.state, 905},
                                           {&player.research.project_.state, 979},
                                           {&player.research.items_[0].item, 1039},
                                           {&player.mayor.mayor_.state, 1151},
                                           {&player.exploration.trip_.state, 1227},
                                           {&player.reputation.trophyTermValue_.at(0), 1291},
                                           {&player.staff.rivalManager_.face, 1355},
                                           {&player.reputation.rise_.isShown, 1375},
                                           {&player.arrivals.invitation_.state, 1415},
                                           {&player.roulette.turn_.state, 1475},
                                           {&player.camera.miniMenu_.At(0), 1509}};
    // Each field holds its own offset as its value, so a field that has moved shows in the failure
    // which one was read instead.
    for (const auto& [field, place] : fields) *field = place;
    const Bytes block = MainBlock(player);
    for (const auto& [field, place] : fields) EXPECT_EQ(big_endian::Load<std::int32_t>(&block[place]), place);
}

TEST_F(PlayerTest, APlayedStateComesBackAsItWas) {
    Map& shop = world.OpenShop();
    world.AddClerk(shop, {4, 4});
    const Ref<GuestData> clerk = player.staff.clerkDataList_.FirstElement();
    // The rival must stand near the shop before the battle is set up on the next line, so that the
    // saved lists are not empty.
    AddRival(StoreOf(shop).address_ + Tile{2, 1});
    player.battle.Init_mrRival();
    player.exploration.searchJoinList_ = {clerk};
    player.research.researchClerkData_ = clerk;
    // Seventeen things found give three entries in the list of the window, which is checked below.
    player.report.mainGetItemList_.resize(17);
    player.report.Init_mrGetItem();
    player.staff.storeLeaveList_.push_back({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
    // Numbers the fields of the figures 1, 2, 3 and so on. With equal values two fields that
    // changed places in reading would go unnoticed.
    std::array<int, FIELDS_OF<Company::Figures>> numbers;
    std::iota(numbers.begin(), numbers.end(), 1);
    player.company.figures_ = std::bit_cast<Company::Figures>(numbers);
    player.company.figures_.townMap = 0;
    player.company.OnEventFlg(Company::JustOpened(Company::EVENTFLG_MENUOPEN_RECIPE_DICTIONARY) | Company::EVENTFLG_RIVAL_APPEAR);
    player.roulette.motion_.position = 1.5F;
    player.camera.cnt_mapChange_ = 7;
    player.purse.AddResearchPoint(Purse::RP_HEART, 3);
    ASSERT_EQ(player.report.mrGetItemList_.size(), 3U);

    const Bytes first = MainBlock(player), second = SecondBlock(player);
    // The blocks tell who researches or travels but do not bring the clerks themselves. The list
    // is moved aside so that Clear does not empty it, and put back before reading, so that those
    // clerks can be found again.
    FastVector<Ref<GuestData>> staff = std::move(player.staff.clerkDataList_);
    player.Clear();
    player.staff.clerkDataList_ = std::move(staff);
    ByteArrayInputStream firstStream(first), secondStream(second);
    player.Deserialize(firstStream);
    player.Deserialize_add2(secondStream);
    // Comes after both blocks have been read.
    player.DeserializeFinal();
    // Writing the state again and comparing the bytes covers each saved field without naming it.
    // The last two checks look at the objects behind the references, which equal bytes alone do
    // not prove.
    EXPECT_EQ(MainBlock(player), first);
    EXPECT_EQ(SecondBlock(player), second);
    // Must be the same object as before and not a copy of it.
    EXPECT_EQ(player.research.researchClerkData_, clerk.Get());
    EXPECT_EQ(player.battle.mrRivalStoreList_[1].at(0)->type_, Store::TYPE_STORE_RIVAL);
}

TEST_F(PlayerTest, CoinsAndHeartsStayWithinTheirBoundsAndTheBooksTellAll) {
    player.purse.researchPoint_ = {9997, 4};
    game.save.Int(GameSave::SAVEI_MONTH) = 5;
    player.purse.AddResearchPoint(Purse::RP_COIN, 5);
    player.purse.SubResearchPoint(Purse::RP_HEART, 10);
    EXPECT_EQ(player.purse.researchPoint_, (std::array{9999, 0}));
    // The books take the full amounts, 5 earned and 10 spent, although the purse took in just 2
    // and gave just 4.
    EXPECT_EQ(player.purse.recordRp_[Purse::RP_COIN][5][Purse::INCOME], 5);
    EXPECT_EQ(player.purse.recordRp_[Purse::RP_HEART][5][Purse::SPENDING], 10);
    // Adding this to 9999 would overflow an int, so the bound has to hold without the sum wrapping
    // round.
    player.purse.AddResearchPoint(Purse::RP_COIN, std::numeric_limits<int>::max());
    EXPECT_EQ(player.purse.researchPoint_[Purse::RP_COIN], 9999);
}

// --- Fame

TEST_F(PlayerTest, FameEarnsTurnsOfTheRouletteAndDrawsCustomers) {
    auto& p = player.company.figures_;
    const int& turns = player.reputation.rise_.turns;
    p.fame = 59;
    // From 59 to 61 the fame passes 60, which earns one turn.
    player.reputation.AddStoreReputaion(2);
    EXPECT_EQ(turns, 1);
    // Down to 36 and back to 61 passes 60 a second time. The highest step rewarded must be
    // remembered, or losing and regaining fame would earn turns without end.
    player.reputation.AddStoreReputaion(-25);
    player.reputation.AddStoreReputaion(25);
    EXPECT_EQ(turns, 1) << "a step that was rewarded once earns nothing more";
    for (int i = 0; i < 3; ++i) player.reputation.AddStoreReputaion(1);
    EXPECT_EQ(p.appeal, 500);
    EXPECT_EQ(p.appealAdded, 500);
}

// --- Staff

TEST_F(PlayerTest, TheFirstStaffFitsIntoTheBudget) {
    constexpr int GAMES = 20;
    for (int seed = 0; seed < GAMES; ++seed) {
        // The seed makes each game repeatable, and the failure message names it.
        RuleMath::random.SetSeed(seed);
        player.Clear();
        // Drops the shops of the game before, so that the budget is judged for the new ones alone.
        game.world.maps_.clear();
        world.StartGame();
        EXPECT_FALSE(Workplaces::IsOverBudget()) << "game " << seed;
    }
}

TEST_F(PlayerTest, NewStaffTakeTheFirstFreePlaceWhateverTheBudget) {
    constexpr int BEST = 5;
    TestWorld::StartGame();
    const Ref<Map>& shop = game.world.maps_[0];
    // A free place is a weak reference that points to nobody.
    const auto isFree = [](const Weak<GuestData>& clerk) { return !clerk; };
    const auto hire = [this] {
        const Ref<GuestData> clerk = GuestData::CreateClerkData(*GuestData::GetEmployClerkData(GuestData::CATEGORY_PARTTIMEJOB),
                                                                GuestData::BY_CHANCE, GuestData::AT_LEVEL_1);
        // Costly staff on purpose: the budget must be exceeded once the shop is full, and still
        // nobody may have been turned away.
        clerk->starNum_ = BEST;
        player.staff.EmployClerk(clerk);
        return clerk;
    };
    while (std::ranges::any_of(shop->clerkDatas_, isFree)) ASSERT_EQ(hire()->map_, shop);
    EXPECT_TRUE(Workplaces::IsOverBudget());
    // With no place left the clerk is employed all the same, but belongs to no shop.
    EXPECT_FALSE(hire()->map_);
}

TEST_F(PlayerTest, WhoAppliesTogetherIsToldApart) {
    const GuestData& model = *GuestData::GetEmployClerkData(GuestData::CATEGORY_MANAGER);
    const Ref<GuestData> applicants[] = {GuestData::CreateClerkData(model, GuestData::BY_CHANCE, GuestData::AT_LEVEL_1),
                                         GuestData::CreateClerkData(model, GuestData::BY_CHANCE, GuestData::AT_LEVEL_1)};
    for (const Ref<GuestData>& applicant : applicants) player.staff.EmployClerk(applicant);
    // Other records name a clerk by this number, such as the list of delegated shops, so two
    // clerks made from the same model must not share it.
    EXPECT_NE(applicants[0]->uid_, applicants[1]->uid_);
}

TEST_F(PlayerTest, ContentmentIsCelebratedOnlyWhenItRises) {
    const Ref<GuestData> clerk = world.AddClerk(world.OpenShop(), {4, 4})->clerkData_;
    int& celebrated = clerk->career_.satisfaction;
    // The contentment before comes first, the one after it second. A fall from 42 to 37 leaves the
    // record alone, while the same step upwards is noted.
    player.staff.ChSatisfyBonusWindow(clerk, 42, 37);
    EXPECT_EQ(celebrated, 0);
    player.staff.ChSatisfyBonusWindow(clerk, 37, 42);
    EXPECT_EQ(celebrated, 12);
}

TEST_F(PlayerTest, WhoLosesTheStaffRoomIsAsBefore) {
    Map& shop = world.OpenShop();
    const Ref<GuestData> first = world.AddClerk(shop, {4, 4})->clerkData_, second = world.AddClerk(shop, {4, 4})->clerkData_;
    const Ref<Shelf> room = shop.shelfList_.ElementAt(0);
    // Values so high that the room surely makes a difference to whoever has it.
    room->param_[ShelfData::PARAM_QUALITY] = room->param_[ShelfData::PARAM_CHARM] = 999;
    // Calculated anew before the copy is taken, so that both sides of the comparison come from the
    // same calculation.
    first->Update_param();
    const auto before = first->param_;
    room->GiveTo(first);
    // If the room changed nothing, the last check would pass without proving anything.
    ASSERT_NE(first->param_, before);
    // Giving the room to another must also recalculate the one who had it until now.
    room->GiveTo(second);
    EXPECT_EQ(first->param_, before);
}

TEST_F(PlayerTest, WhoseContentmentFadesWorksAsWellAsThat) {
    const Ref<GuestData> clerk = world.AddClerk(world.OpenShop(), {4, 4})->clerkData_;
    clerk->AddSatisfaction(GuestData::SATISFY_WORKMONTH, 900);
    const auto best = clerk->param_;
    for (int month = 0; month < 100; ++month) clerk->UpdateSatisfactionMonth();
    EXPECT_NE(clerk->param_, best);
    // The values must follow the contentment that is left after a hundred months, not the one at
    // the last raise.
    EXPECT_EQ(clerk->param_, clerk->Update_param(clerk->GetSatisfaction()));
}

TEST_F(PlayerTest, WhoLeavesATeamIsAsBefore) {
    Map& shop = world.OpenShop();
    const Ref<GuestData> clerk = world.AddClerk(shop, {4, 4})->clerkData_;
    // Taken out of the shop by hand to learn the values without a team. Setting map_ does not
    // recalculate them, hence the call that follows.
    clerk->map_ = nullptr;
    clerk->Update_param();
    const auto alone = clerk->param_;
    // The team has reached its full value of 1, so its bonus counts.
    shop.teamWorkValue = shop.teamWorkMaxValue = 1;
    shop.teamWorkBonusParamRate = 200;
    clerk->map_ = ThisRef(&shop);
    clerk->Update_param();
    ASSERT_NE(clerk->param_, alone);
    // Leave has to recalculate the values itself; the test does not do it afterwards.
    Workplaces::Leave(*clerk);
    EXPECT_EQ(clerk->param_, alone);
}

TEST_F(PlayerTest, NobodyIsInTwoPlaces) {
    const Ref<GuestData> clerk = world.AddClerk(world.OpenShop(), {4, 4})->clerkData_;
    EXPECT_TRUE(Workplaces::IsFreeToGo(*clerk));
    player.research.researchClerkData_ = clerk;
    player.research.project_.state = Research::RESEARCHPSTATE_WAIT;
    EXPECT_FALSE(Workplaces::IsFreeToGo(*clerk));
    // Each reason to be busy is ended before the next one is tried, otherwise the next check would
    // pass because of the old reason.
    player.research.project_.state = Research::RESEARCHPSTATE_NONE;
    player.exploration.searchJoinList_ = {clerk};
    player.exploration.trip_.state = Exploration::SEARCHSTATE_WALK;
    EXPECT_FALSE(Workplaces::IsFreeToGo(*clerk));
    player.exploration.trip_.state = Exploration::SEARCHSTATE_NONE;
    // The third number names the clerk who runs the delegated shop.
    player.staff.storeLeaveList_ = {{0, 0, clerk->uid_, 0, 0, 0, 0, 0, 0, 0, 0}};
    EXPECT_FALSE(Workplaces::IsFreeToGo(*clerk));
}

// --- Month report

TEST_F(PlayerTest, TheMonthReportComparesShopsAndPaysACoinForARecord) {
    Map& a = world.OpenShop();
    Store& poor = StoreOf(world.OpenShop());
    // Earned and spent cancel out, so this shop ends the month with 0, the lowest result of the
    // two.
    poor.record_[Store::RECORD_THIS_YEAR][5] = {250, 250};
    constexpr int RESULTS[] = {100, -200, 300, 0, 50, 400};
    for (int month = 0; month < 6; ++month) {
        auto& record = StoreOf(a).record_[Store::RECORD_THIS_YEAR][month];
        // A loss is kept as a positive expense: month 1 with -200 has 200 there and no income.
        record[RESULTS[month] < 0 ? Store::RECORD_EXPENSE : Store::RECORD_INCOME] = std::abs(RESULTS[month]);
    }
    // The sixth month is reported, in which the first shop made 400. That beats the record of 350
    // set on the next line.
    game.save.Int(GameSave::SAVEI_MONTH) = 5;
    player.report.monthReport_.topRecord = 350;
    player.report.Regist_monthReport();
    const auto& report = player.report.monthReport_;
    EXPECT_EQ(report.lowestSales, 0);
    EXPECT_EQ(report.highestSales, 400);
    EXPECT_EQ(report.topRecord, 400);
    EXPECT_EQ(report.topRecordShop, 0);
    EXPECT_EQ(player.reputation.trophyTermValue_[TrophyData::TERMMODE_SALE], 400);
    // These are 149 steps. The coin for the record is paid in the 150th, which also ends the
    // report, so the purse must still hold its first 10 here.
    for (int step = 1; step < 150; ++step) player.report.Update_monthReport();
    EXPECT_EQ(player.purse.researchPoint_[Purse::RP_COIN], 10);
    player.report.Update_monthReport();
    EXPECT_EQ(player.purse.researchPoint_[Purse::RP_COIN], 11);
    EXPECT_EQ(report.state, MonthReport::MONTHREPORTSTATE_NONE);
}

// January has begun while December's report still hangs there.
TEST_F(PlayerTest, AYearsMoneyStaysInItsOwnBooks) {
    // 150 steps last until a month's report is over, as in the test before.
    constexpr int LAST_WEEK = 3, REPORT = 150;
    Store &shop = StoreOf(world.OpenShop()), &other = StoreOf(world.OpenShop());
    // References to fixed places in the books, so they show below what the turn of the year has
    // moved there.
    Store::Month &january = shop.record_[Store::RECORD_THIS_YEAR][0], &lastJanuary = shop.record_[Store::RECORD_LAST_YEAR][0];
    january = {300, 200}, lastJanuary = {50, 50};
    game.save.Int(GameSave::SAVEI_REPORT) = 1;
    game.save.Int(GameSave::SAVEI_MONTH) = GameConstants::DECEMBER;
    game.save.Int(GameSave::SAVEI_WEEK) = LAST_WEEK;
    // One second before the year ends; the step of time below completes week, month and year
    // together.
    game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND - 1;
    shop.RecordAddMoney(1000);
    other.RecordAddMoney(500);
    player.battle.StoreWithdrawal(ThisRef(&other));
    player.report.Regist_monthReport();
    GameClock::ProgressTime(1);
    ASSERT_EQ(game.save.Int(GameSave::SAVEI_MONTH), 0);
    // The 500 of the shop that left count as well: 1000 + 500.
    EXPECT_EQ(GameClock::lastYear.income, 1500) << "with the shop that has left";

    // Earned in the new January, while the old year's report is still open. If closing the report
    // simply shifted the books, these 7 and 2 would end up in last year's.
    shop.RecordAddMoney(7);
    shop.RecordSubMoney(2);
    for (int step = 0; step < REPORT; ++step) player.report.Update_monthReport();
    // The 300 and 200 have moved to last year, where they replace the 50 and 50, and the new month
    // holds what was booked since.
    EXPECT_EQ(january, (Store::Month{7, 2}));
    EXPECT_EQ(lastJanuary, (Store::Month{300, 200}));
}

// --- Shops that leave

TEST_F(PlayerTest, ShopsThatMissTheirQuotaLeaveOneByOne) {
    constexpr int YEAR = 12;
    // Strong references, so the stores can still be asked for their address after they have left
    // the town.
    const Ref<Store> shops[] = {world.OpenShop().store_.Lock(), world.OpenShop().store_.Lock()};
    // Both shops miss their quota at the same moment, so the order of leaving is put to the test.
    for (const Ref<Store>& shop : shops) shop->quota_ = {Store::QUOTATYPE_MONEY, YEAR, Store::ISNOT_QUOTACLEAR, YEAR};
    for (const Ref<Store>& shop : shops) {
        ASSERT_TRUE(player.battle.ChWithdrawal());
        EXPECT_EQ(player.town.removalStoreAddress_, shop->address_);
        EXPECT_FALSE(player.battle.ChWithdrawal()) << "the first has not gone yet";
        player.battle.StoreWithdrawal(shop);
        // Stands for the end of the scene in which a shop goes. While the flag is set, no other
        // shop is chosen.
        player.battle.isWithdrawalProc_ = false;
    }
    EXPECT_FALSE(player.battle.ChWithdrawal());
}

TEST_F(PlayerTest, AShopLeavesNothingBehind) {
    constexpr int BILL = 100, SALE = 70;
    Map& shop = world.OpenShop();
    const Ref<Human> guest = world.AddGuest(shop, {4, 4});
    // Bought but not yet paid: this sits in the guest's wallet and not in the company's money.
    guest->wallet_.buyList.emplace_back(1, BILL, 0, 1, 0, 0);
    // Taken in by the clerk but still in the queue, the second sum that closing the shop must not
    // lose.
    world.AddClerk(shop, {4, 4})->queue_.Income(SALE, 0, 0);
    // A treasure on the floor has to be picked up on closing; it turns up in mainGetItemList_
    // below.
    Item::DropTreasure(*guest, nullptr);
    const std::int64_t money = game.save.Long(GameSave::SAVEL_MONEY);
    player.battle.StoreWithdrawal(ThisRef(&StoreOf(shop)));
    // 100 from the guest and 70 from the clerk make 170.
    EXPECT_EQ(game.save.Long(GameSave::SAVEL_MONEY) - money, BILL + SALE);
    EXPECT_EQ(player.report.mainGetItemList_.size(), 1U);
}

// --- Battle

class BattleTest : public PlayerTest {
protected:
    // The rival is placed relative to the shop, so the shop must be declared before it: members
    // are set up in the order of their declaration, not in the order written here.
    BattleTest() : shop(StoreOf(world.OpenShop())), rival(AddRival(shop.address_ + Tile{4, -4})) {
        shop.battle_.staminaMax = 200;
        rival->battle_.staminaMax = 150;
        // Run after both stores exist, as each looks for its opponents in the town.
        shop.Set_rivalBattleStoreList();
        rival->Set_rivalBattleStoreList();
    }

    int DamageOf(const Store& loser) { return loser.battle_.damage; }

    Store& shop;
    const Ref<Store> rival;
};

TEST_F(BattleTest, TheLargerSaleHitsHarder) {
    EXPECT_EQ(Store::GetRivalBattleDamageEva(100000), 148);
    EXPECT_EQ(Store::GetRivalBattleDamageEva(8000), 16);
    // The shop's sales come from its books for the month, the rival's are set directly. They are
    // rated 148 and 16.
    shop.record_[Store::RECORD_THIS_YEAR][0][Store::RECORD_INCOME] = 100000;
    rival->battle_.sale = 8000;
    // The damage varies by chance, so fifty rounds are checked against its bounds and both sides
    // start each round at 0.
    for (int i = 0; i < 50; ++i) {
        shop.battle_.damage = rival->battle_.damage = 0;
        shop.SetRivalBattleDamage();
        rival->SetRivalBattleDamage();
        EXPECT_EQ(DamageOf(shop), 10);
        EXPECT_GE(DamageOf(*rival), 169);
        EXPECT_LE(DamageOf(*rival), 185);
    }
}

TEST_F(BattleTest, DamageDrainsWholeAndADoubleDefeatIsTheRivals) {
    player.battle.Init_mrRival();
    ASSERT_EQ(player.battle.rivalLevel_.state, RivalBattle::MRRIVALCOMMONSTATE_MAIN);
    // More than the 200 and 150 that the two have, so both would fall in the same battle.
    for (auto& side : player.battle.fighters_) side.at(0).damageShown = 1000;
    for (int step = 0; step < 235; ++step) player.battle.Update_mrRival();
    EXPECT_EQ(player.battle.rivalLevel_.state, RivalBattle::MRRIVALCOMMONSTATE_NONE);
    // Where everybody would be beaten, the player's shop keeps 1 and the rival loses.
    EXPECT_EQ(shop.battle_.stamina, 1);
    EXPECT_EQ(rival->battle_.stamina, 0);

    EXPECT_TRUE(player.battle.ChWithdrawal()) << "the beaten rival leaves";
    EXPECT_TRUE(player.battle.isWithdrawalProcRival_);
    EXPECT_EQ(player.town.removalStoreAddress_, rival->address_);
    EXPECT_FALSE(player.battle.ChWithdrawal()) << "one at a time";
    // Takes the rival out of the battle as its leaving would do. Together with the flag on the
    // next line this clears the way for the next check, which finds nobody else to leave.
    player.battle.LeaveBattle(*rival);
    player.battle.isWithdrawalProc_ = false;
    EXPECT_FALSE(player.battle.ChWithdrawal());
}

TEST_F(BattleTest, WhoHasNothingLeftIsBeatenWhileAnybodyStands) {
    Store& second = StoreOf(world.OpenShop());
    // The assignment runs from right to left, so the new rival and the second shop both get 100.
    second.battle_.staminaMax = AddRival(second.address_ + Tile{4, 0})->battle_.staminaMax = 100;
    player.battle.Init_mrRival();
    // The first side holds the player's shops, the second the rivals.
    auto& [own, rivals] = player.battle.fighters_;
    ASSERT_EQ(own.size(), 2u) << "new as they are";
    ASSERT_EQ(rivals.size(), 2u);
    for (auto& fighter : own) fighter.damageShown = 1000;
    // The second rival is spared. As one fighter still stands, the point that saves a shop in a
    // double defeat is not given, and both shops fall to 0.
    rivals[0].damageShown = 1000;
    for (int step = 0; step < 235; ++step) player.battle.Update_mrRival();
    EXPECT_EQ(shop.battle_.stamina, 0);
    EXPECT_EQ(second.battle_.stamina, 0);
}

// Their list is made by a battle, and a loaded game has had none yet.
TEST_F(BattleTest, ARivalWithOpponentsStays) {
    constexpr int LAST_WEEK = 3, PATIENCE = 11;
    TownTenantData::TOWNBUILD_PROCESS = false;
    // Puts the rival into the state of a loaded game, although its opponent still stands in the
    // town.
    rival->rivalBattleStoreList_.clear();
    rival->figures_.monthsWithoutBattle = PATIENCE;
    game.save.Int(GameSave::SAVEI_WEEK) = LAST_WEEK;
    game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND - 1;
    GameClock::ProgressTime(1);
    ASSERT_EQ(game.save.Int(GameSave::SAVEI_MONTH), 1);
    // The month that begins finds the opponent anew and starts the count again, where it would
    // otherwise have reached 12.
    EXPECT_EQ(rival->figures_.monthsWithoutBattle, 0);
}

// --- Lucky events

// As soon as the fame has been shown, at any hour and in any week.
TEST_F(PlayerTest, ThirtyPointsOfFameTurnTheWheel) {
    world.SetHour(21);
    player.reputation.Regist_historyAchieveStoreReputation(Reputation::ROULETTE_VALUE, 0);
    int steps = 0;
    // The limit of 200 lets a wheel that does not come fail the test instead of hanging it.
    for (; player.roulette.turn_.state == Roulette::ROULETTESTATE_P00_NONE && steps < 200; ++steps) {
        player.reputation.Update_reputationUp();
        player.roulette.Update_roulette();
    }
    // The fame is shown by no more than one point a step, and the wheel must wait until it has
    // been shown.
    EXPECT_GE(steps, Reputation::ROULETTE_VALUE);
    EXPECT_EQ(player.roulette.turn_.state, Roulette::ROULETTESTATE_P01_APPEAR);
    // Starting the wheel uses up the turn it was earned with.
    EXPECT_EQ(player.reputation.rise_.turns, 0);
}

// Both are shown in the middle of the view.
TEST_F(PlayerTest, TheWheelAndABattleWaitForEachOther) {
    player.reputation.rise_.turns = 1;
    player.battle.rivalLevel_.state = RivalBattle::MRRIVALCOMMONSTATE_MAIN;
    player.roulette.Update_roulette();
    // The turn is kept for later and not lost while the battle goes on.
    EXPECT_EQ(player.reputation.rise_.turns, 1);
    // Starts the wheel directly, to look at the opposite case: now the battle's frame must stand
    // still.
    player.roulette.Regist_roulette();
    player.battle.Update_mrRival();
    EXPECT_EQ(player.battle.rivalLevel_.frame, 0);
}

// --- Research

TEST_F(PlayerTest, ResearchOfOneItemTakesItsTime) {
    world.SetHour(3); // closed
    ItemData& item = game.tables.itemData_[0];
    item.researchGetExp_ = {20, 80};
    StoreFormData& form = game.tables.storeFormData_[0];
    // The array is indexed by the id of the shop form, so it needs one place more than that id.
    item.combiStoreForm_ = Array<int>(form.id_ + 1);
    item.combiStoreForm_[form.id_] = 2;
    const Ref<GuestData> clerk =
        GuestData::CreateClerkData(*game.tables.guestData_[0], GuestData::AS_MODEL, GuestData::AT_LEVEL_1);
    player.staff.clerkDataList_.AddElement(clerk);
    // Without abilities of the clerk, time and gain depend on the item and on lucky draws.
    for (int& param : clerk->param_) param = 0;
    player.research.Regist_research(clerk, form, {&item, nullptr, nullptr}, game.tables.goodsData_[0]);
    player.research.project_.moodTime = 100000; // one mood for all of it

    int gained = 0, steps = 0;
    for (; player.research.project_.state != Research::RESEARCHPSTATE_NONE && steps < 2000; ++steps) {
        player.research.Update_research();
        // Read after each step, so the value of the last one is at hand when the loop ends. Chance
        // can add to steps and gain, so both are checked for a lower bound alone.
        gained = player.research.items_[0].gainGoal;
    }
    // Lucky draws add tackles of 112 steps and more.
    EXPECT_GE(steps, 262);
    EXPECT_GE(gained, 24);
}

TEST_F(PlayerTest, ShopsThatNeverCloseResearchInTheSmallHours) {
    player.company.figures_.closes = OpeningHoursData::NEVER_CLOSES;
    for (const auto& [hour, isTime] : {std::pair{3, true}, std::pair{12, false}}) {
        world.SetHour(hour);
        // Registering does not begin the research yet. The update on the next line decides by the
        // hour, so at 12 the project keeps waiting and at 3 it starts.
        player.research.Regist_research(nullptr, game.tables.storeFormData_[0], {}, game.tables.goodsData_[0]);
        player.research.Update_research();
        EXPECT_EQ(player.research.IsResearching(), isTime) << hour;
    }
}

// --- Company trip

TEST_F(PlayerTest, AParkIsAsHardAsWhatLiesInIt) {
    const Ref<Store> park = New<Store>(Store::TYPE_PARK, 1, 1);
    player.town.storeList_.AddElement(park);
    park->park_.stage = 1;
    // The points lie on the park's own tile (1, 1), and the difficulty and what follows from it
    // are taken from there.
    game.world.mapchipTown_[1][1].townPoint_.At(7) = 500;
    EXPECT_EQ(park->GetParkSearchDifficultEva(), 350);
    EXPECT_EQ(park->GetParkSearchDifficultEvaicon(), 4);
    EXPECT_EQ(park->GetParkSearchCost(), 24);
    EXPECT_EQ(park->GetParkSearchCornMaxHp(), 1040);

    player.exploration.Regist_search(*park);
    EXPECT_EQ(player.exploration.trip_.goal, 15106);
    EXPECT_EQ(player.exploration.trip_.stepCost, 13);
    EXPECT_EQ(player.exploration.trip_.chargeCost, 3100);
    const auto isObstacle = [](const auto& object) { return object.id == Exploration::SEARCHOBJID_CORN; };
    // The trip's figures are free of chance and checked exactly. The objects are drawn, so apart
    // from the one obstacle their number just has to lie within 3 to 5.
    EXPECT_EQ(std::ranges::count_if(player.exploration.searchObjList_, isObstacle), 1);
    EXPECT_GE(player.exploration.searchObjList_.size(), 3U);
    EXPECT_LE(player.exploration.searchObjList_.size(), 5U);
}

TEST_F(PlayerTest, ThePartyThatGaveUpIsFollowedFromWhereItStopped) {
    constexpr int WAY = 5000;
    const Ref<Store> park = New<Store>(Store::TYPE_PARK, 1, 1);
    player.town.storeList_.AddElement(park);
    park->park_.stage = 1;
    player.exploration.Regist_search(*park);
    player.exploration.trip_.position = WAY;
    const auto isTreasure = [](const auto& object) { return object.id == Exploration::SEARCHOBJID_TRESURE; };
    // A reference into the list of objects. It must not be used after the second Regist_search,
    // which may fill that list anew.
    auto& found = *std::ranges::find_if(player.exploration.searchObjList_, isTreasure);
    found.state = Exploration::SEARCHOBJSTATE_TRESURE_OPEN;
    player.exploration.searchTresureList_ = {found.treasure};
    const std::size_t objects = player.exploration.searchObjList_.size();

    player.exploration.trip_.state = Exploration::SEARCHSTATE_END_LOSE;
    // The last moment of the closing scene, so a single update ends the trip without playing the
    // scene through.
    player.exploration.trip_.stateCount = Exploration::SEARCHSTATE_END_TIME.back();
    player.exploration.Update_search();
    EXPECT_EQ(player.exploration.trip_.state, Exploration::SEARCHSTATE_NONE);
    // A party that gave up brings nothing home.
    EXPECT_TRUE(player.exploration.searchTresureList_.empty());

    player.exploration.Regist_search(*park);
    EXPECT_EQ(player.exploration.trip_.position, WAY);
    // The way is the same one as before and not drawn again, or the number of objects could
    // differ.
    EXPECT_EQ(player.exploration.searchObjList_.size(), objects);
    // The treasure that was opened and then lost must be closed again, ready for the next party.
    EXPECT_TRUE(std::ranges::none_of(player.exploration.searchObjList_, [&](const auto& object) {
        return isTreasure(object) && object.state == Exploration::SEARCHOBJSTATE_TRESURE_OPEN;
    })) << "what the first party left behind is there";
}

TEST_F(PlayerTest, TreasuresOfAParkThatIsGoneDoNotTurnUpLater) {
    // A treasure in the bag without a trip to any park, as it is when the park has been removed
    // meanwhile.
    player.exploration.searchTresureList_ = {Exploration::SEARCHOBJTRESURE_BAG};
    player.exploration.trip_.state = Exploration::SEARCHSTATE_END;
    player.exploration.trip_.stateCount = Exploration::SEARCHSTATE_END_TIME.back();
    player.exploration.Update_search();
    // If the list kept its entry, the next trip would end with a treasure from this one.
    EXPECT_TRUE(player.exploration.searchTresureList_.empty());
}

// --- Delegated shops

TEST_F(PlayerTest, ADelegatedShopBeginsWell) {
    // Chance decides between two results, 400 below or above 12000, so the first income is drawn
    // thirty times. Setting the list anew each time keeps it the first.
    for (int i = 0; i < 30; ++i) {
        player.staff.storeLeaveList_ = {{0, 0, 1, 0, 0, 10000, 10000, 500, 0, 0, 0}};
        player.staff.Update_storeLeave();
        const int income = Staff::GetStoreLeaveIncome(player.staff.storeLeaveList_[0]);
        EXPECT_TRUE(income == 11600 || income == 12400) << income;
    }
}

// --- Arrivals

TEST_F(PlayerTest, GuestsComeWithTheHourAndLessOftenNextToARival) {
    Map& shop = world.OpenShop();
    game.tables.storeFormData_[StoreOf(shop).GetStoreFormData().id_].customerRate_ = 100;
    // Rounded up, so that applying the rate later comes back to 90. At a rate of 85 this gives 77,
    // and 7700 / 85 is 90; the 76 from rounding down would give 89.
    shop.appear_interval_ = (90 * shop.GetAdmissionFeesCustomerRate(true) + 99) / 100; // 90 after the price has its say
    const auto intervalAt = [&](int hour) {
        world.SetHour(hour);
        player.company.figures_.opens = 9;
        return player.arrivals.GetAppearIntervalFrame(shop);
    };
    EXPECT_EQ(intervalAt(12), 90);
    // One hour before opening at 9 the guests take twice as long, and three hours before it the
    // interval is at its limit.
    EXPECT_EQ(intervalAt(8), 180);
    EXPECT_EQ(intervalAt(6), Arrivals::APPEARINTERVAL_MAX);

    // People must live in the town for a rival to draw any of them away.
    for (MapchipTown& place : game.world.mapchipTown_) place.population_ = 100;
    // The store stays alive in the town's list, so the reference to its battle values remains good
    // after this line.
    auto& strength = AddRival(StoreOf(shop).address_)->battle_;
    // At full stamina the rival draws its full share, and the interval grows from 90 to 100.
    strength.stamina = strength.staminaMax = 1000;
    EXPECT_EQ(intervalAt(12), 100);
}

// --- The next game

TEST_F(PlayerTest, TheNextGameTakesOverAThirdOfTheRivalsStrengthAndAllGoods) {
    Map& shop = world.OpenShop();
    GoodsData& goods = game.tables.goodsData_[0];
    goods.haveNum_ = 2;
    GoodsData& many = game.tables.goodsData_[1];
    // Already at the limit, and one more stands on a shelf: taking that one back must not exceed
    // HAVE_MAX.
    many.haveNum_ = GoodsData::HAVE_MAX;
    shop.shelfList_.ElementAt(0)->goods_.id = many.id_;
    int shown = 0;
    // Goods on display return to the stock in the next game, so they are counted here. The shelf
    // changed above has to be changed before the count.
    for (const Ref<Shelf>& shelf : shop.shelfList_) shown += shelf->GetGoodsData() == &goods;
    auto& rival = player.battle.rivalLevel_;
    rival.sale = 30000;
    player.purse.researchPoint_[Purse::RP_COIN] = 77;
    ItemData& tie = game.tables.itemData_[TestWorld::RowOf("item", "tie")];
    // The manager comes along into the next game with what he wears. The part-timer stays behind,
    // and his tie goes back into the stock.
    for (const int category : {GuestData::CATEGORY_PARTTIMEJOB, GuestData::CATEGORY_MANAGER}) {
        const Ref<GuestData> clerk =
            GuestData::CreateClerkData(*GuestData::GetEmployClerkData(category), GuestData::AS_MODEL, GuestData::AT_LEVEL_1);
        clerk->equip_.At(0) = tie.id_;
        clerk->lvUpAddP_.At(GuestData::PARAM_PHYSICAL) = 100;
        player.staff.EmployClerk(clerk);
    }
    player.SetContinueGameData();

    // Emptied after the record was made, so that whatever is found below must come from the
    // record.
    goods.haveNum_ = 0;
    player.purse.researchPoint_[Purse::RP_COIN] = 0;
    player.staff.clerkDataList_.Clear();
    player.ReflectContinueGameData(GameSave::currentSaveSlot_);
    EXPECT_EQ(goods.haveNum_, 2 + shown);
    EXPECT_EQ(many.haveNum_, GoodsData::HAVE_MAX);
    // A third of 30000.
    EXPECT_EQ(rival.sale, 10000);
    EXPECT_EQ(player.purse.researchPoint_[Purse::RP_COIN], 77);
    EXPECT_EQ(tie.haveNum_, 1) << "what the part-timer wore";
    ASSERT_EQ(player.staff.clerkDataList_.Size(), 1);
    const GuestData& manager = *player.staff.clerkDataList_.ElementAt(0);
    EXPECT_EQ(manager.equip_.At(0), tie.id_);
    // The physical points raised above count as well, and he begins with the full value.
    EXPECT_EQ(manager.nowPhysical_, manager.GetParam(GuestData::PARAM_PHYSICAL)) << "rested";
}

// Compares a whole game with the one after it. PlayUntil runs the events over the years without
// playing the shops, and Opened lists what has become available.
class NextGameTest : public PlayerTest {
protected:
    // All that comes with time and fame until the end of that year, as the views start it.
    void PlayUntil(int year) {
        constexpr int FAME = 70, STEPS = 10;
        // Goes on from the present month, so calls with 2 and then 16 make one long game. For 2
        // years the last month is 23, the second December.
        for (int month = GameClock::GetNowMonthNum(); month < year * GameConstants::MONTHS_OF_A_YEAR; ++month) {
            game.save.Int(GameSave::SAVEI_YEAR) = month / GameConstants::MONTHS_OF_A_YEAR;
            game.save.Int(GameSave::SAVEI_MONTH) = month % GameConstants::MONTHS_OF_A_YEAR;
            player.company.figures_.fame = FAME * month;
            // Several steps a month, so that events which wait for others also get their turn.
            for (int i = 0; i < STEPS; ++i) game.events.StepEvents();
        }
    }
    // Names each opened thing with its kind and number, such as "menu entry 3". A set keeps the
    // names in order, which the comparison by set_difference relies on.
    std::set<std::string> Opened() const {
        std::set<std::string> opened;
        constexpr int MENU_ENTRIES = 15;
        for (int entry = 0; entry < MENU_ENTRIES; ++entry)
            if (player.company.ChEventFlg(Company::EVENTFLG_MENUOPEN_ATTRACTION << entry))
                opened.insert("menu entry " + std::to_string(entry));
        const auto add = [&](const auto&... tables) {
            const auto look = [&](const auto& rows) {
                for (const auto& row : rows)
                    if (row.state_ != 0) opened.insert(std::string(row.TABLE) + " " + std::to_string(row.id_));
            };
            (look(tables), ...);
        };
        add(game.tables.materialData_, game.tables.policyData_, game.tables.layoutData_, game.tables.trophyData_,
            game.tables.townTenantData_, game.tables.shelfData_);
        return opened;
    }
};

TEST_F(NextGameTest, OpensAllThatTheLastOneDid) {
    constexpr int EARLY = 2, LATE = 16, SLOT = 1;
    std::map<int, std::set<std::string>> first;
    TestWorld::StartGame();
    for (const int year : {EARLY, LATE}) PlayUntil(year), first[year] = Opened();
    // Makes sure that the first game opened a good deal, since comparing with an empty set would
    // prove nothing.
    EXPECT_GT(first[LATE].size(), 100U);
    StoreFormData& diner = game.tables.storeFormData_[TestWorld::RowOf("storeFormData", "diner")];
    ShelfData& cat = game.tables.shelfData_[TestWorld::RowOf("shelfData", "lucky_cat")];
    // Found in the first game by other means than time and fame, so they must be carried over by
    // the record.
    diner.ChangeState(StoreFormData::STATE_FINDED), cat.ChangeState(ShelfData::STATE_FINDED);
    // The record is written for the slot in use and read from the slot that the new game names.
    // Both have to be the same and set before the record is made.
    GameSave::currentSaveSlot_ = game.save.newGame_.refrectContinueGameDataSlot_ = SLOT;
    player.SetContinueGameData();

    TestWorld::StartGame();
    // Expected right at the start, before a single month has passed.
    EXPECT_EQ(cat.haveNum_, 1);
    for (const int year : {EARLY, LATE}) {
        PlayUntil(year);
        std::vector<std::string> missing;
        // Holds what the first game had by that year and the second lacks. Having more than the
        // first is no fault.
        std::ranges::set_difference(first[year], Opened(), std::back_inserter(missing));
        EXPECT_EQ(missing, std::vector<std::string>()) << "after " << year << " years";
    }
    EXPECT_EQ(diner.state_, StoreFormData::STATE_FINDED) << "it was licensed";
}

TEST_F(NextGameTest, KnowsNothingOfAGameThatItDoesNotTakeOver) {
    const auto begin = [this] {
        // The same seed for both games, so that a difference in the bytes cannot come from chance.
        RuleMath::random.SetSeed(1);
        TestWorld::StartGame();
        game.save.Pack();
        std::vector<Bytes> sections;
        // The sections are copied, so the second start cannot change what the first one saved.
        for (const Ref<Bytes>& section : *game.save.save_->bins) sections.push_back(*section);
        return sections;
    };
    const std::vector<Bytes> first = begin();
    // Sixteen years, and the changes below, leave traces all over the tables. No record is made
    // for the next game, so a start has to wipe them out.
    PlayUntil(16);
    for (TownTenantData& tenant : game.tables.townTenantData_) tenant.ChangeState(TownTenantData::STATE_FINDED);
    for (TownTenantDataCategory& category : game.tables.townTenantDataCategory_)
        category.buildLimitLv_ = category.buildDemand_ = 4;
    const std::vector<Bytes> second = begin();
    // The loop below uses the same index for both, so it needs equal numbers of sections.
    ASSERT_EQ(first.size(), second.size());
    for (std::size_t i = 0; i < first.size(); ++i) EXPECT_EQ(first[i], second[i]) << "section " << i;
}

TEST_F(NextGameTest, BeginsAfreshWhereTheRecordCannotBeRead) {
    TestWorld::StartGame();
    player.SetContinueGameData();
    // Proves that the record could be read before it is damaged.
    ASSERT_TRUE(UserData::GetContinueGameData(0));
    Bytes& shelves = game.system.Block(SystemSave::SYSSAVEB_ROUNDPLAY_SHELF);
    // One byte less leaves the last row of shelves incomplete, and the whole record is refused.
    shelves = Bytes(std::span<const std::uint8_t>(shelves).first(shelves.size() - 1));
    EXPECT_FALSE(UserData::GetContinueGameData(0));
}

TEST_F(NextGameTest, TakesOverAGameThatHadFewerKindsOfThings) {
    TestWorld::StartGame();
    player.SetContinueGameData();
    const int found = UserData::GetContinueGameData(0)->shelves;
    Bytes& shelves = game.system.Block(SystemSave::SYSSAVEB_ROUNDPLAY_SHELF);
    // The block holds one row of equal size for each kind of shelf, so this is the size of a row
    // in bytes.
    const int row = shelves.Length() / game.tables.shelfData_.Length();
    // A whole row less looks like the record of a game with one kind of shelf fewer. Unlike the
    // single byte in the test before, this must be accepted.
    shelves = Bytes(std::span<const std::uint8_t>(shelves).first(shelves.Length() - row));
    ASSERT_TRUE(UserData::GetContinueGameData(0));
    // The kind that was cut off had not been found yet, so the number found stays the same.
    EXPECT_EQ(UserData::GetContinueGameData(0)->shelves, found);
}

TEST_F(NextGameTest, GetsThePresentsOfTheNewYear) {
    constexpr int DECEMBER = 11, COINS = Purse::RP_COIN;
    TestWorld::StartGame();
    game.save.Int(GameSave::SAVEI_MONTH) = DECEMBER;
    game.save.Int(GameSave::SAVEI_WEEK) = GameConstants::WEEKDAY_NUM - 1;
    // The last second of the first year, so one step leads into the new one.
    game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND - 1;
    world.Steps(1);
    ASSERT_EQ(game.save.Int(GameSave::SAVEI_YEAR), 1);
    player.SetContinueGameData(); // as with the year's points
    // Coins that arrive after the record was made, as a present would.
    player.purse.researchPoint_[COINS] += 100;
    // This step must bring the record up to date, or the next game would begin without the 100
    // coins.
    world.Steps(1);
    ASSERT_TRUE(UserData::GetContinueGameData(0));
    EXPECT_EQ(UserData::GetContinueGameData(0)->coins, player.purse.researchPoint_[COINS]);
}

} // namespace
} // namespace lumistra::test
