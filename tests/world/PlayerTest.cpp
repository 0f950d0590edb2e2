// The player's own rules: purse, fame, reports, battles, research, trips, delegated shops and both saved blocks.

#include "base/BigEndian.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Workplaces.h"
#include "world/person/Human.h"
#include "world/save/SavedFields.h"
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
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <bit>
#include <map>
#include <numeric>
#include <set>

namespace lumistra::test {
namespace {

class PlayerTest : public testing::Test {
protected:
    PlayerTest() {
        game.InitSaveData("test");
        game.ClearEvents();
    }

    Store& StoreOf(Map& shop) { return *shop.store_; }
    Ref<Store> AddRival(const Tile& address) {
        const Ref<Store> rival = New<Store>(Store::TYPE_STORE_RIVAL, address.x, address.y);
        player.storeList_.AddElement(rival);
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

Bytes MainBlock(const UserData& player) {
    return Saved([&](OutputStream& stream) { player.Serialize(stream); });
}
Bytes SecondBlock(const UserData& player) {
    return Saved([&](OutputStream& stream) { player.Serialize_add2(stream); });
}

TEST_F(PlayerTest, AFreshPlayerHasItsSize) {
    player.Clear();
    EXPECT_EQ(MainBlock(player).Length(), 1573);
    EXPECT_EQ(SecondBlock(player).Length(), 194);
    EXPECT_EQ(player.researchPoint_, (std::array{10, 10}));
    EXPECT_EQ(player.project_.state, UserData::RESEARCHPSTATE_NONE);
}

// Each field that is always there holds the place where it has to stand.
TEST_F(PlayerTest, FieldsHaveTheirPlacesInASavedGame) {
    player.Clear();
    const std::pair<int*, int> fields[] = {
        {&player.researchPoint_[0], 2},         {&player.run_.state, 22},           {&player.company_.nextOpeningHours, 78},
        {&player.monthReport_.state, 867},      {&player.presents_.state, 905},     {&player.project_.state, 979},
        {&player.items_[0].item, 1039},         {&player.mayor_.state, 1151},       {&player.trip_.state, 1227},
        {&player.trophyTermValue_.at(0), 1291}, {&player.rivalManager_.face, 1355}, {&player.rise_.isShown, 1375},
        {&player.invitation_.state, 1415},      {&player.turn_.state, 1475},        {&player.miniMenu_.At(0), 1509}};
    for (const auto& [field, place] : fields) *field = place;
    const Bytes block = MainBlock(player);
    for (const auto& [field, place] : fields) EXPECT_EQ(big_endian::Load<std::int32_t>(&block[place]), place);
}

TEST_F(PlayerTest, APlayedStateComesBackAsItWas) {
    Map& shop = world.OpenShop();
    world.AddClerk(shop, {4, 4});
    const Ref<GuestData> clerk = player.clerkDataList_.FirstElement();
    AddRival(StoreOf(shop).address_ + Tile{2, 1});
    player.Init_mrRival();
    player.searchJoinList_ = {clerk};
    player.researchClerkData_ = clerk;
    player.mainGetItemList_.resize(17);
    player.Init_mrGetItem();
    player.storeLeaveList_.push_back({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
    std::array<int, FIELDS_OF<UserData::Company>> numbers;
    std::iota(numbers.begin(), numbers.end(), 1);
    player.company_ = std::bit_cast<UserData::Company>(numbers);
    player.company_.townMap = 0;
    player.OnEventFlg(UserData::EVENTFLG_MENUOPENNEW_RECIPE_DICTIONARY | UserData::EVENTFLG_RIVAL_APPEAR);
    player.motion_.position = 1.5F;
    player.cnt_mapChange_ = 7;
    player.AddResearchPoint(UserData::RP_HEART, 3);
    ASSERT_EQ(player.mrGetItemList_.size(), 3U);

    const Bytes first = MainBlock(player), second = SecondBlock(player);
    FastVector<Ref<GuestData>> staff = std::move(player.clerkDataList_);
    player.Clear();
    player.clerkDataList_ = std::move(staff);
    ByteArrayInputStream firstStream(first), secondStream(second);
    player.Deserialize(firstStream);
    player.Deserialize_add2(secondStream);
    player.DeserializeFinal();
    EXPECT_EQ(MainBlock(player), first);
    EXPECT_EQ(SecondBlock(player), second);
    EXPECT_EQ(player.researchClerkData_, clerk.Get());
    EXPECT_EQ(player.mrRivalStoreList_[1].at(0)->type_, Store::TYPE_STORE_RIVAL);
}

TEST_F(PlayerTest, CoinsAndHeartsStayWithinTheirBoundsAndTheBooksTellAll) {
    player.researchPoint_ = {9997, 4};
    game.Int(AppData::SAVEI_MONTH) = 5;
    player.AddResearchPoint(UserData::RP_COIN, 5);
    player.SubResearchPoint(UserData::RP_HEART, 10);
    EXPECT_EQ(player.researchPoint_, (std::array{9999, 0}));
    EXPECT_EQ(player.recordRp_[UserData::RP_COIN][5][UserData::INCOME], 5);
    EXPECT_EQ(player.recordRp_[UserData::RP_HEART][5][UserData::SPENDING], 10);
}

// --- Fame

TEST_F(PlayerTest, FameEarnsTurnsOfTheRouletteAndDrawsCustomers) {
    auto& p = player.company_;
    const int& turns = player.rise_.turns;
    p.fame = 59;
    player.AddStoreReputaion(2, 0, 0);
    EXPECT_EQ(turns, 1);
    player.AddStoreReputaion(-25, 0, 0);
    player.AddStoreReputaion(25, 0, 0);
    EXPECT_EQ(turns, 1) << "a step that was rewarded once earns nothing more";
    for (int i = 0; i < 3; ++i) player.AddStoreReputaion(1, 0, 0);
    EXPECT_EQ(p.appeal, 500);
    EXPECT_EQ(p.appealAdded, 500);
}

// --- Staff

TEST_F(PlayerTest, TheFirstStaffFitsIntoTheBudget) {
    constexpr int GAMES = 20;
    for (int seed = 0; seed < GAMES; ++seed) {
        RuleMath::random.SetSeed(seed);
        player.Clear();
        game.maps_.clear();
        world.StartGame();
        EXPECT_FALSE(Workplaces::IsOverBudget()) << "game " << seed;
    }
}

TEST_F(PlayerTest, NewStaffComeOnlyWhereThereIsRoomInTheBudget) {
    TestWorld::StartGame();
    for (MapchipTown& tile : game.mapchipTown_)
        if (tile.store_ && tile.store_->type_ == Store::TYPE_VACANT && game.maps_.size() == 1) TestWorld::OpenNextShop(tile);
    const auto hire = [this](int stars, int level) {
        const Ref<GuestData> clerk =
            GuestData::CreateClerkData(*GuestData::GetEmployClerkData(GuestData::CATEGORY_PARTTIMEJOB), true, true);
        clerk->starNum_ = stars;
        clerk->lv_ = level;
        player.EmployClerk(clerk);
        return clerk;
    };
    EXPECT_FALSE(hire(5, 99)->map_) << "somebody so good fits nowhere yet";
    EXPECT_TRUE(hire(1, 1)->map_);
    EXPECT_FALSE(Workplaces::IsOverBudget());
}

TEST_F(PlayerTest, ContentmentIsCelebratedOnlyWhenItRises) {
    const Ref<GuestData> clerk = world.AddClerk(world.OpenShop(), {4, 4})->clerkData_;
    int& celebrated = clerk->career_.satisfaction;
    player.ChSatisfyBonusWindow(clerk, 42, 37);
    EXPECT_EQ(celebrated, 0);
    player.ChSatisfyBonusWindow(clerk, 37, 42);
    EXPECT_EQ(celebrated, 12);
}

TEST_F(PlayerTest, WhoLosesTheStaffRoomIsAsBefore) {
    Map& shop = world.OpenShop();
    const Ref<GuestData> first = world.AddClerk(shop, {4, 4})->clerkData_, second = world.AddClerk(shop, {4, 4})->clerkData_;
    const Ref<Shelf> room = shop.shelfList_.ElementAt(0);
    room->param_[ShelfData::PARAM_QUALITY] = room->param_[ShelfData::PARAM_CHARM] = 999;
    first->Update_param();
    const auto before = first->param_;
    room->GiveTo(first);
    ASSERT_NE(first->param_, before);
    room->GiveTo(second);
    EXPECT_EQ(first->param_, before);
}

TEST_F(PlayerTest, WhoseContentmentFadesWorksAsWellAsThat) {
    const Ref<GuestData> clerk = world.AddClerk(world.OpenShop(), {4, 4})->clerkData_;
    clerk->AddSatisfaction(GuestData::SATISFY_WORKMONTH, 900);
    const auto best = clerk->param_;
    for (int month = 0; month < 100; ++month) clerk->UpdateSatisfactionMonth();
    EXPECT_NE(clerk->param_, best);
    EXPECT_EQ(clerk->param_, clerk->Update_param(clerk->GetSatisfaction()));
}

TEST_F(PlayerTest, WhoLeavesATeamIsAsBefore) {
    Map& shop = world.OpenShop();
    const Ref<GuestData> clerk = world.AddClerk(shop, {4, 4})->clerkData_;
    clerk->map_ = nullptr;
    clerk->Update_param();
    const auto alone = clerk->param_;
    shop.teamWorkValue = shop.teamWorkMaxValue = 1;
    shop.teamWorkBonusParamRate = 200;
    clerk->map_ = ThisRef(&shop);
    clerk->Update_param();
    ASSERT_NE(clerk->param_, alone);
    Workplaces::Leave(*clerk);
    EXPECT_EQ(clerk->param_, alone);
}

TEST_F(PlayerTest, ARivalWearsWhatIsHis) {
    constexpr int FACE = 222, DRESS = 102;
    GuestData& figure = *world.AddClerk(world.OpenShop(), {4, 4})->clerkData_;
    const auto dress = [&figure] { return GuestData::GetBodyImg(figure.gender_, figure.career_.uniform); };
    const int before = dress();
    {
        const Disguise look(figure, FACE, DRESS, GuestData::GENDER_WOMAN);
        EXPECT_EQ(dress(), DRESS);
    }
    EXPECT_EQ(dress(), before);
}

TEST_F(PlayerTest, NobodyIsInTwoPlaces) {
    const Ref<GuestData> clerk = world.AddClerk(world.OpenShop(), {4, 4})->clerkData_;
    EXPECT_TRUE(Workplaces::IsFreeToGo(*clerk));
    player.researchClerkData_ = clerk;
    player.project_.state = UserData::RESEARCHPSTATE_WAIT;
    EXPECT_FALSE(Workplaces::IsFreeToGo(*clerk));
    player.project_.state = UserData::RESEARCHPSTATE_NONE;
    player.searchJoinList_ = {clerk};
    player.trip_.state = UserData::SEARCHSTATE_WALK;
    EXPECT_FALSE(Workplaces::IsFreeToGo(*clerk));
    player.trip_.state = UserData::SEARCHSTATE_NONE;
    player.storeLeaveList_ = {{0, 0, clerk->uid_, 0, 0, 0, 0, 0, 0, 0, 0}};
    EXPECT_FALSE(Workplaces::IsFreeToGo(*clerk));
}

// --- Month report

TEST_F(PlayerTest, TheMonthReportComparesShopsAndPaysACoinForARecord) {
    Map& a = world.OpenShop();
    Store& poor = StoreOf(world.OpenShop());
    poor.record_[Store::RECORD_THIS_YEAR][5] = {250, 250};
    constexpr int RESULTS[] = {100, -200, 300, 0, 50, 400};
    for (int month = 0; month < 6; ++month) {
        auto& record = StoreOf(a).record_[Store::RECORD_THIS_YEAR][month];
        record[RESULTS[month] < 0 ? Store::RECORD_EXPENSE : Store::RECORD_INCOME] = std::abs(RESULTS[month]);
    }
    game.Int(AppData::SAVEI_MONTH) = 5;
    player.monthReport_.topRecord = 350;
    player.Regist_monthReport();
    const auto& report = player.monthReport_;
    EXPECT_EQ(report.lowestSales, 0);
    EXPECT_EQ(report.highestSales, 400);
    EXPECT_EQ(report.topRecord, 400);
    EXPECT_EQ(report.topRecordShop, 0);
    EXPECT_EQ(player.trophyTermValue_[TrophyData::TERMMODE_SALE], 400 + 250) << "all shops together";
    for (int step = 1; step < 150; ++step) player.Update_monthReport();
    EXPECT_EQ(player.researchPoint_[UserData::RP_COIN], 10);
    player.Update_monthReport();
    EXPECT_EQ(player.researchPoint_[UserData::RP_COIN], 11);
    EXPECT_EQ(report.state, UserData::MONTHREPORTSTATE_NONE);
}

// January has begun while December's report still hangs there.
TEST_F(PlayerTest, AYearsMoneyStaysInItsOwnBooks) {
    constexpr int LAST_WEEK = 3, REPORT = 150;
    Store &shop = StoreOf(world.OpenShop()), &other = StoreOf(world.OpenShop());
    Store::Month &january = shop.record_[Store::RECORD_THIS_YEAR][0], &lastJanuary = shop.record_[Store::RECORD_LAST_YEAR][0];
    january = {300, 200}, lastJanuary = {50, 50};
    game.Int(AppData::SAVEI_REPORT) = 1;
    game.Int(AppData::SAVEI_MONTH) = GameConstants::DECEMBER;
    game.Int(AppData::SAVEI_WEEK) = LAST_WEEK;
    game.Int(AppData::SAVEI_TIME) = GameConstants::WEEK_SECOND - 1;
    shop.RecordAddMoney(1000);
    other.RecordAddMoney(500);
    player.StoreWithdrawal(ThisRef(&other), false);
    player.Regist_monthReport();
    GameClock::ProgressTime(1);
    ASSERT_EQ(game.Int(AppData::SAVEI_MONTH), 0);
    EXPECT_EQ(GameClock::lastYear.income, 1500) << "with the shop that has left";

    shop.RecordAddMoney(7);
    shop.RecordSubMoney(2);
    for (int step = 0; step < REPORT; ++step) player.Update_monthReport();
    EXPECT_EQ(january, (Store::Month{7, 2}));
    EXPECT_EQ(lastJanuary, (Store::Month{300, 200}));
}

// --- Shops that leave

TEST_F(PlayerTest, ShopsThatMissTheirQuotaLeaveOneByOne) {
    constexpr int YEAR = 12;
    const Ref<Store> shops[] = {world.OpenShop().store_.Lock(), world.OpenShop().store_.Lock()};
    for (const Ref<Store>& shop : shops) shop->quota_ = {Store::QUOTATYPE_MONEY, YEAR, Store::ISNOT_QUOTACLEAR, YEAR};
    for (const Ref<Store>& shop : shops) {
        ASSERT_TRUE(player.ChWithdrawal());
        EXPECT_EQ(player.removalStoreAddress_, shop->address_);
        EXPECT_FALSE(player.ChWithdrawal()) << "the first has not gone yet";
        player.StoreWithdrawal(shop, false);
        player.isWithdrawalProc_ = false;
    }
    EXPECT_FALSE(player.ChWithdrawal());
}

// --- Battle

class BattleTest : public PlayerTest {
protected:
    BattleTest() : shop(StoreOf(world.OpenShop())), rival(AddRival(shop.address_ + Tile{4, -4})) {
        shop.battle_.staminaMax = 200;
        rival->battle_.staminaMax = 150;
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
    shop.record_[Store::RECORD_THIS_YEAR][0][Store::RECORD_INCOME] = 100000;
    rival->battle_.sale = 8000;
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
    player.Init_mrRival();
    ASSERT_EQ(player.rivalLevel_.state, UserData::MRRIVALCOMMONSTATE_MAIN);
    for (auto& side : player.fighters_) side.at(0).damageShown = 1000;
    for (int step = 0; step < 235; ++step) player.Update_mrRival();
    EXPECT_EQ(player.rivalLevel_.state, UserData::MRRIVALCOMMONSTATE_NONE);
    EXPECT_EQ(shop.battle_.stamina, 1);
    EXPECT_EQ(rival->battle_.stamina, 0);

    EXPECT_TRUE(player.ChWithdrawal()) << "the beaten rival leaves";
    EXPECT_TRUE(player.isWithdrawalProcRival_);
    EXPECT_EQ(player.removalStoreAddress_, rival->address_);
    EXPECT_FALSE(player.ChWithdrawal()) << "one at a time";
    player.LeaveBattle(*rival);
    player.isWithdrawalProc_ = false;
    EXPECT_FALSE(player.ChWithdrawal());
}

// Their list is made by a battle, and a loaded game has had none yet.
TEST_F(BattleTest, ARivalWithOpponentsStays) {
    constexpr int LAST_WEEK = 3, PATIENCE = 11;
    TownTenantData::TOWNBUILD_PROCESS = false;
    rival->rivalBattleStoreList_.clear();
    rival->figures_.monthsWithoutBattle = PATIENCE;
    game.Int(AppData::SAVEI_WEEK) = LAST_WEEK;
    game.Int(AppData::SAVEI_TIME) = GameConstants::WEEK_SECOND - 1;
    GameClock::ProgressTime(1);
    ASSERT_EQ(game.Int(AppData::SAVEI_MONTH), 1);
    EXPECT_EQ(rival->figures_.monthsWithoutBattle, 0);
}

// --- Lucky events

TEST_F(PlayerTest, TheWheelTurnsWhileTheShopsAreOpen) {
    const int& state = player.turn_.state;
    player.rise_.turns = 1;
    world.SetHour(21);
    player.Update_roulette();
    EXPECT_EQ(state, UserData::ROULETTESTATE_P00_NONE);
    constexpr int THIRD_WEEK = 2; // luck is rare: it comes in no other
    AppData::GetInstance().Int(AppData::SAVEI_WEEK) = THIRD_WEEK;
    world.SetHour(10);
    player.Update_roulette();
    EXPECT_EQ(state, UserData::ROULETTESTATE_P01_APPEAR);
}

// --- Research

TEST_F(PlayerTest, ResearchOfOneItemTakesItsTime) {
    world.SetHour(3); // closed
    ItemData& item = game.itemData_[0];
    item.researchGetExp_ = {20, 80};
    StoreFormData& form = game.storeFormData_[0];
    item.combiStoreForm_ = Array<int>(form.id_ + 1);
    item.combiStoreForm_[form.id_] = 2;
    const Ref<GuestData> clerk = GuestData::CreateClerkData(*game.guestData_[0], false, true);
    player.clerkDataList_.AddElement(clerk);
    for (int& param : clerk->param_) param = 0;
    player.Regist_research(clerk, form, {&item, nullptr, nullptr}, game.goodsData_[0]);
    player.project_.moodTime = 100000; // one mood for all of it

    int gained = 0, steps = 0;
    for (; player.project_.state != UserData::RESEARCHPSTATE_NONE && steps < 2000; ++steps) {
        player.Update_research();
        gained = player.items_[0].gainGoal;
    }
    // Lucky draws add tackles of 112 steps and more.
    EXPECT_GE(steps, 262);
    EXPECT_GE(gained, 24);
}

TEST_F(PlayerTest, ShopsThatNeverCloseResearchInTheSmallHours) {
    player.company_.closes = OpeningHoursData::NEVER_CLOSES;
    for (const auto& [hour, isTime] : {std::pair{3, true}, std::pair{12, false}}) {
        world.SetHour(hour);
        player.Regist_research(nullptr, game.storeFormData_[0], {}, game.goodsData_[0]);
        player.Update_research();
        EXPECT_EQ(player.IsResearching(), isTime) << hour;
    }
}

// --- Company trip

TEST_F(PlayerTest, AParkIsAsHardAsWhatLiesInIt) {
    const Ref<Store> park = New<Store>(Store::TYPE_PARK, 1, 1);
    player.storeList_.AddElement(park);
    park->park_.stage = 1;
    game.mapchipTown_[1][1].townPoint_.At(7) = 500;
    EXPECT_EQ(park->GetParkSearchDifficultEva(), 350);
    EXPECT_EQ(park->GetParkSearchDifficultEvaicon(), 4);
    EXPECT_EQ(park->GetParkSearchCost(), 24);
    EXPECT_EQ(park->GetParkSearchCornMaxHp(), 1040);

    player.Regist_search(*park);
    EXPECT_EQ(player.trip_.goal, 15106);
    EXPECT_EQ(player.trip_.stepCost, 13);
    EXPECT_EQ(player.trip_.chargeCost, 3100);
    const auto isObstacle = [](const auto& object) { return object.id == UserData::SEARCHOBJID_CORN; };
    EXPECT_EQ(std::ranges::count_if(player.searchObjList_, isObstacle), 1);
    EXPECT_GE(player.searchObjList_.size(), 3U);
    EXPECT_LE(player.searchObjList_.size(), 5U);
}

TEST_F(PlayerTest, ThePartyThatGaveUpIsFollowedFromWhereItStopped) {
    constexpr int WAY = 5000;
    const Ref<Store> park = New<Store>(Store::TYPE_PARK, 1, 1);
    player.storeList_.AddElement(park);
    park->park_.stage = 1;
    player.Regist_search(*park);
    player.trip_.position = WAY;
    const auto isTreasure = [](const auto& object) { return object.id == UserData::SEARCHOBJID_TRESURE; };
    auto& found = *std::ranges::find_if(player.searchObjList_, isTreasure);
    found.state = UserData::SEARCHOBJSTATE_TRESURE_OPEN;
    player.searchTresureList_ = {found.treasure};
    const std::size_t objects = player.searchObjList_.size();

    player.trip_.state = UserData::SEARCHSTATE_END_LOSE;
    player.trip_.stateCount = UserData::SEARCHSTATE_END_TIME.back();
    player.Update_search();
    EXPECT_EQ(player.trip_.state, UserData::SEARCHSTATE_NONE);
    EXPECT_TRUE(player.searchTresureList_.empty());

    player.Regist_search(*park);
    EXPECT_EQ(player.trip_.position, WAY);
    EXPECT_EQ(player.searchObjList_.size(), objects);
    EXPECT_TRUE(std::ranges::none_of(player.searchObjList_, [&](const auto& object) {
        return isTreasure(object) && object.state == UserData::SEARCHOBJSTATE_TRESURE_OPEN;
    })) << "what the first party left behind is there";
}

TEST_F(PlayerTest, TreasuresOfAParkThatIsGoneDoNotTurnUpLater) {
    player.searchTresureList_ = {UserData::SEARCHOBJTRESURE_BAG};
    player.trip_.state = UserData::SEARCHSTATE_END;
    player.trip_.stateCount = UserData::SEARCHSTATE_END_TIME.back();
    player.Update_search();
    EXPECT_TRUE(player.searchTresureList_.empty());
}

// --- Delegated shops

TEST_F(PlayerTest, ADelegatedShopBeginsWell) {
    for (int i = 0; i < 30; ++i) {
        player.storeLeaveList_ = {{0, 0, 1, 0, 0, 10000, 10000, 500, 0, 0, 0}};
        player.Update_storeLeave();
        const int income = UserData::GetStoreLeaveIncome(player.storeLeaveList_[0]);
        EXPECT_TRUE(income == 11600 || income == 12400) << income;
    }
}

// --- Arrivals

TEST_F(PlayerTest, GuestsComeWithTheHourAndLessOftenNextToARival) {
    Map& shop = world.OpenShop();
    game.storeFormData_[StoreOf(shop).GetStoreFormData().id_].customerRate_ = 100;
    shop.appear_interval_ = (90 * shop.GetAdmissionFeesCustomerRate(true) + 99) / 100; // 90 after the price has its say
    const auto intervalAt = [&](int hour) {
        world.SetHour(hour);
        player.company_.opens = 9;
        return player.GetAppearIntervalFrame(shop);
    };
    EXPECT_EQ(intervalAt(12), 90);
    EXPECT_EQ(intervalAt(8), 180);
    EXPECT_EQ(intervalAt(6), Arrivals::APPEARINTERVAL_MAX);

    for (MapchipTown& place : game.mapchipTown_) place.population_ = 100;
    auto& strength = AddRival(StoreOf(shop).address_)->battle_;
    strength.stamina = strength.staminaMax = 1000;
    EXPECT_EQ(intervalAt(12), 100);
}

// --- The next game

TEST_F(PlayerTest, TheNextGameTakesOverAThirdOfTheRivalsStrengthAndAllGoods) {
    Map& shop = world.OpenShop();
    GoodsData& goods = game.goodsData_[0];
    goods.haveNum_ = 2;
    int shown = 0;
    for (const Ref<Shelf>& shelf : shop.shelfList_) shown += shelf->GetGoodsData() == &goods;
    auto& rival = player.rivalLevel_;
    rival.sale = 30000;
    player.researchPoint_[UserData::RP_COIN] = 77;
    ItemData& tie = game.itemData_[TestWorld::RowOf("item", "tie")];
    for (const int category : {GuestData::CATEGORY_PARTTIMEJOB, GuestData::CATEGORY_MANAGER}) {
        const Ref<GuestData> clerk = GuestData::CreateClerkData(*GuestData::GetEmployClerkData(category), false, true);
        clerk->equip_.At(0) = tie.id_;
        player.EmployClerk(clerk);
    }
    player.SetContinueGameData();

    goods.haveNum_ = 0;
    player.researchPoint_[UserData::RP_COIN] = 0;
    player.clerkDataList_.Clear();
    player.ReflectContinueGameData(AppData::currentSaveSlot_);
    EXPECT_EQ(goods.haveNum_, 2 + shown);
    EXPECT_EQ(rival.sale, 10000);
    EXPECT_EQ(player.researchPoint_[UserData::RP_COIN], 77);
    EXPECT_EQ(tie.haveNum_, 1) << "what the part-timer wore";
    ASSERT_EQ(player.clerkDataList_.Size(), 1);
    EXPECT_EQ(player.clerkDataList_.ElementAt(0)->equip_.At(0), tie.id_);
}

class NextGameTest : public PlayerTest {
protected:
    // All that comes with time and fame until the end of that year, as the views start it.
    void PlayUntil(int year) {
        constexpr int FAME = 70, STEPS = 10;
        for (int month = UserData::GetNowMonthNum(); month < year * GameConstants::MONTHS_OF_A_YEAR; ++month) {
            game.Int(AppData::SAVEI_YEAR) = month / GameConstants::MONTHS_OF_A_YEAR;
            game.Int(AppData::SAVEI_MONTH) = month % GameConstants::MONTHS_OF_A_YEAR;
            player.company_.fame = FAME * month;
            for (int i = 0; i < STEPS; ++i) game.StepEvents();
        }
    }
    std::set<std::string> Opened() const {
        std::set<std::string> opened;
        constexpr int MENU_ENTRIES = 15;
        for (int entry = 0; entry < MENU_ENTRIES; ++entry)
            if (player.ChEventFlg(UserData::EVENTFLG_MENUOPEN_ATTRACTION << entry))
                opened.insert("menu entry " + std::to_string(entry));
        const auto add = [&](const auto&... tables) {
            const auto look = [&](const auto& rows) {
                for (const auto& row : rows)
                    if (row.state_ != 0) opened.insert(std::string(row.TABLE) + " " + std::to_string(row.id_));
            };
            (look(tables), ...);
        };
        add(game.materialData_, game.policyData_, game.layoutData_, game.trophyData_, game.townTenantData_, game.shelfData_);
        return opened;
    }
};

TEST_F(NextGameTest, OpensAllThatTheLastOneDid) {
    constexpr int EARLY = 2, LATE = 16, SLOT = 1;
    std::map<int, std::set<std::string>> first;
    TestWorld::StartGame();
    for (const int year : {EARLY, LATE}) PlayUntil(year), first[year] = Opened();
    EXPECT_GT(first[LATE].size(), 100U);
    StoreFormData& diner = game.storeFormData_[TestWorld::RowOf("storeFormData", "diner")];
    ShelfData& cat = game.shelfData_[TestWorld::RowOf("shelfData", "lucky_cat")];
    diner.ChangeState(StoreFormData::STATE_FINDED), cat.ChangeState(ShelfData::STATE_FINDED);
    AppData::currentSaveSlot_ = game.newGame_.refrectContinueGameDataSlot_ = SLOT;
    player.SetContinueGameData();

    TestWorld::StartGame();
    EXPECT_EQ(cat.haveNum_, 1);
    for (const int year : {EARLY, LATE}) {
        PlayUntil(year);
        std::vector<std::string> missing;
        std::ranges::set_difference(first[year], Opened(), std::back_inserter(missing));
        EXPECT_EQ(missing, std::vector<std::string>()) << "after " << year << " years";
    }
    EXPECT_EQ(diner.state_, StoreFormData::STATE_FINDED) << "it was licensed";
}

TEST_F(NextGameTest, BeginsAfreshWhereTheRecordCannotBeRead) {
    TestWorld::StartGame();
    player.SetContinueGameData();
    ASSERT_TRUE(UserData::GetContinueGameData(0));
    Bytes& shelves = game.Block(AppData::SYSSAVEB_ROUNDPLAY_SHELF);
    shelves = Bytes(std::span<const std::uint8_t>(shelves).first(shelves.size() - 1));
    EXPECT_FALSE(UserData::GetContinueGameData(0));
}

TEST_F(NextGameTest, TakesOverAGameThatHadFewerKindsOfThings) {
    TestWorld::StartGame();
    player.SetContinueGameData();
    const int found = UserData::GetContinueGameData(0)->shelves;
    Bytes& shelves = game.Block(AppData::SYSSAVEB_ROUNDPLAY_SHELF);
    const int row = shelves.Length() / game.shelfData_.Length();
    shelves = Bytes(std::span<const std::uint8_t>(shelves).first(static_cast<std::size_t>(shelves.Length() - row)));
    ASSERT_TRUE(UserData::GetContinueGameData(0));
    EXPECT_EQ(UserData::GetContinueGameData(0)->shelves, found);
}

TEST_F(NextGameTest, GetsThePresentsOfTheNewYear) {
    constexpr int DECEMBER = 11, COINS = UserData::RP_COIN;
    TestWorld::StartGame();
    game.Int(AppData::SAVEI_MONTH) = DECEMBER;
    game.Int(AppData::SAVEI_WEEK) = GameConstants::WEEKDAY_NUM - 1;
    game.Int(AppData::SAVEI_TIME) = GameConstants::WEEK_SECOND - 1;
    world.Steps(1);
    ASSERT_EQ(game.Int(AppData::SAVEI_YEAR), 1);
    player.SetContinueGameData(); // as with the year's points
    player.researchPoint_[COINS] += 100;
    world.Steps(1);
    ASSERT_TRUE(UserData::GetContinueGameData(0));
    EXPECT_EQ(UserData::GetContinueGameData(0)->coins, player.researchPoint_[COINS]);
}

} // namespace
} // namespace lumistra::test
