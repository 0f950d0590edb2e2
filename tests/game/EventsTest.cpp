// What happens to the player: nothing of it is lost, and nothing comes twice.

#include "game/frame/Screens.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "game/notice/Notices.h"
#include "game/staff/StaffWindows.h"
#include "tests/game/WindowTest.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Contest.h"
#include "world/company/Treasures.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/ContestData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <tuple>

namespace lumistra::test {
namespace {

class EventsTest : public WindowTest {
protected:
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();

    // Presses needed until that window has gone.
    int PressesToClose() {
        int presses = 0;
        for (; IsOpen() && presses < 50; ++presses) host.Press(keys::Return);
        return presses;
    }
};

// The week ends in the very hour in which the facility is ready: the game is saved before that, and brings it again.
TEST_F(EventsTest, FacilityOfTheSavedMomentIsGivenOnce) {
    PolicyData& policy = game.tables.policyData_[TestWorld::RowOf("policyData", "park")];
    const int facility = policy.attractionGetTenant_[0][0];
    const auto held = [&] { return game.tables.townTenantData_[facility].haveNum_; };
    game.tables.townTenantData_[facility].ChangeState(TownTenantData::STATE_FINDED);
    const int before = held();
    policy.ChangeState(PolicyData::STATE_PRIPARE);
    policy.hourCnt_ = policy.pripareTime_ - 1;
    game.save.Int(GameSave::SAVEI_WEEK) = 1;
    game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND - GameConstants::FRAME_TIME1;
    for (const bool isLoaded : {false, true}) {
        if (isLoaded) {
            game.save.LoadGame(0, true);
            CloseAll();
        }
        EXPECT_EQ(held(), before);
        CloseTalks();
        WaitFor("SubForm:126");
        EXPECT_EQ(held(), before);
    }
    for (int i = 0; i < 10 && TopForm() == "SubForm:126"; ++i) host.Press(keys::Return);
    EXPECT_EQ(held(), before + 1);
}

TEST_F(EventsTest, WhatNobodyHasSeenShowsAfterAChangeOfView) {
    Open(SubForm::TYPE_CHANGE_TOWNFORM,
         [&](SubForm&) { Screens::Push(MakeFacilityNotice(game.tables.policyData_[TestWorld::RowOf("policyData", "park")])); });
    EXPECT_EQ(TopForm(), "SubForm:126");
    EXPECT_TRUE(player.camera.isTownField_);
    host.Press(keys::Return);
    host.Press(keys::Return);
    WaitFor("TownForm");
}

TEST_F(EventsTest, AfterALoadTheTownShowsItsFirstSceneToo) {
    Screens::GetInstance().frmTown_ = New<TownForm>(); // nobody has seen it since the program began
    Open(SubForm::TYPE_CHANGE_TOWNFORM);
    WaitFor("TownForm");
}

// Their abilities rise with the next point: all of them stand on the list, and it is the only window. Later nobody has news.
TEST_F(EventsTest, StaffWhoGrowContentTogetherStandOnOneList) {
    constexpr int BEFORE_A_STEP = 19;
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_)
        clerk->AddSatisfaction(GuestData::SATISFY_WORKMONTH, BEFORE_A_STEP - clerk->GetSatisfaction());
    Screens::Push(MakeContentStaff(1));
    host.Frames(5);
    ShowPicture("content staff");
    host.Press(keys::Return);
    EXPECT_EQ(TopForm(), "GameForm");
    Screens::Push(MakeContentStaff(1));
    host.Frames(5);
    EXPECT_EQ(TopForm(), "GameForm");
    EXPECT_EQ(player.staff.clerkDataList_.FirstElement()->GetSatisfaction(), BEFORE_A_STEP + 2);
}

TEST_F(EventsTest, TheEndingBringsAFestivalAndPresents) {
    const int coins = player.purse.researchPoint_[Purse::RP_COIN];
    game.events.ExecEvent(TestWorld::RowOf("events", "ending"));
    for (int i = 0; i < 60 && TopForm() != "TownForm"; ++i) host.Press(keys::Return);
    EXPECT_EQ(TopForm(), "TownForm") << "where the festival is";
    ASSERT_EQ(player.arrivals.eventPolicyList_.size(), 1u);
    EXPECT_TRUE(game.tables.policyData_[player.arrivals.eventPolicyList_[0].policy].HasFireworks());
    // The town celebrates for a while between the scenes.
    for (int i = 0; i < 200 && player.purse.researchPoint_[Purse::RP_COIN] == coins; ++i)
        if (TopForm() == "TownForm")
            host.Frames(10);
        else
            host.Press(keys::Return);
    EXPECT_EQ(player.purse.researchPoint_[Purse::RP_COIN], coins + 300);
    EXPECT_EQ(game.tables.itemData_[TestWorld::RowOf("item", "town_key")].haveNum_, 1);
}

TEST_F(EventsTest, PressesLeadFromMarkToMark) {
    Open(SubForm::TYPE_EVENT_GET_TOWNTENANT);
    EXPECT_EQ(PressesToClose(), 2);
    CloseAll();
    Open(SubForm::TYPE_EVENT_RIVALMANAGER_APPEAR);
    EXPECT_EQ(PressesToClose(), 3);
    EXPECT_EQ(TopForm(), "SubForm:40");
}

// The first press ends the scene, the second one the window. Later presents of the same size have no window.
TEST_F(EventsTest, OnlyALargerPresentOfAGuestHasAScene) {
    const Ref<GuestData> kind = *std::ranges::find(game.tables.guestData_, int{GuestData::CHARATYPE_GUEST},
                                                   [](const Ref<GuestData>& row) { return row->GuestColumns::charaType_; });
    const int& hearts = player.purse.researchPoint_[Purse::RP_HEART];
    const Ref<Human> guest = New<Human>();
    guest->Init(GuestData::CHARATYPE_GUEST, 0, kind->id_, game.world.maps_[0]);
    const std::tuple<int, int, bool> PRESENTS[] = {{5, 10, true}, {10, 10, false}, {15, 20, true}, {20, 20, false}};
    for (const auto& [level, present, hasScene] : PRESENTS) {
        const int before = hearts;
        kind->lv_ = level - 1;
        guest->AddFavor(GuestData::GetFavorLvUpExp(kind->lv_) - kind->exp_);
        host.Frames(5);
        EXPECT_EQ(TopForm() == "SubForm:136", hasScene) << level;
        for (int i = 0; i < 2 * hasScene; ++i) host.Press(keys::Return);
        EXPECT_EQ(hearts, before + present) << level;
        CloseAll();
    }
}

TEST_F(EventsTest, WeakestBoxIsFreeAndTheOthersTeach) {
    player.exploration.searchTresureList_ = {Exploration::SEARCHOBJTRESURE_GREENBOX, Exploration::SEARCHOBJTRESURE_BAG,
                                             Exploration::SEARCHOBJTRESURE_GREENBOX};
    const std::vector<TreasureBox> boxes = FillTreasureBoxes(*game.world.maps_[0]->store_);
    ASSERT_EQ(boxes.size(), 3u);
    EXPECT_EQ(std::ranges::count(boxes, 0, &TreasureBox::strength), 1);
    for (const TreasureBox& box : boxes)
        EXPECT_EQ(std::ranges::count(box.contents, Treasure::EXPERIENCE, &Treasure::kind), box.strength > 0);
}

TEST_F(EventsTest, EachLostBattleCostsFameAndTheNewStart) {
    int& fame = player.shops.company_.fame;
    std::int64_t& money = game.save.Long(GameSave::SAVEL_MONEY);
    Store& shop = *game.world.maps_[0]->store_;
    fame = 50;
    for (const int left : {47, 44}) {
        shop.battle_.stamina = 0;
        money = player.battle.GetStoreReBuildCost(shop);
        Open(SubForm::TYPE_EVENT_MANAGE_SURVIVAL);
        PressesToClose();
        EXPECT_EQ(fame, left);
        EXPECT_EQ(money, 0);
        EXPECT_EQ(shop.battle_.stamina, shop.battle_.staminaMax);
    }
}

TEST_F(EventsTest, OnlyItsButtonsDecideAboutALostShop) {
    Store& shop = *game.world.maps_[0]->store_;
    std::int64_t& money = game.save.Long(GameSave::SAVEL_MONEY);
    const std::int64_t before = money = 1'000'000;
    shop.battle_.stamina = 0;
    Open(SubForm::TYPE_EVENT_MANAGE_SURVIVAL);
    for (int i = 0; i < 10; ++i) TapView(120, 60);
    ASSERT_TRUE(IsOpen());
    Press({keys::Right, keys::Return, keys::Return}); // give up? No
    ASSERT_TRUE(IsOpen());
    EXPECT_EQ(money, before);
    const Ptr<TouchComponent> button = GameView::GetInstance()->GetComponent(GameView::ID_RECT, GameView::VALUE_SELECT | 0);
    ASSERT_TRUE(button);
    TapView(button->x + button->width / 2, button->y + button->height / 2);
    EXPECT_EQ(money, before - player.battle.GetStoreReBuildCost(shop));
}

TEST_F(EventsTest, MostBallsFallWhereTheyAreThrown) {
    constexpr int BALLS = 2000, LONGEST = 200;
    for (int goal = 0; goal < BallVote::GOALS; ++goal) {
        int hits = 0;
        for (int ball = 0; ball < BALLS; ++ball) {
            std::array<int, BallVote::GOALS> chances{};
            chances[static_cast<std::size_t>(goal)] = 1;
            BallVote vote(chances);
            vote.Throw(false);
            int steps = 0;
            for (; !vote.Balls().empty() && steps < LONGEST; ++steps) vote.Step();
            EXPECT_LT(steps, LONGEST);
            hits += vote.Score(goal) > 0;
        }
        EXPECT_GT(hits, BALLS / 2) << goal;
    }
}

TEST_F(EventsTest, WonContestPaysOnce) {
    ContestData& contest = game.tables.contestData_[0];
    contest.difficultEva_ = 0;
    std::int64_t& money = game.save.Long(GameSave::SAVEL_MONEY);
    const std::int64_t before = money;
    RuleMath::random.SetSeed(1); // the best may still lose
    Open(SubForm::TYPE_CONTEST_MAIN);
    for (int i = 0; i < 1000 && TopForm() != "SubForm:127"; ++i) host.Press(keys::Return);
    EXPECT_EQ(contest.state_, ContestData::STATE_ACHIEVE);
    EXPECT_EQ(money, before);
    for (int i = 0; i < 10 && TopForm() == "SubForm:127"; ++i) host.Press(keys::Return);
    EXPECT_EQ(money, before + contest.prizeValue_);
}

TEST_F(EventsTest, SevenGoOnATrip) {
    constexpr std::size_t MOST = 7;
    while (player.staff.clerkDataList_.Size() <= static_cast<int>(MOST))
        player.staff.EmployClerk(
            GuestData::CreateClerkData(*GuestData::GetEmployClerkData(GuestData::CATEGORY_PARTTIMEJOB), true, false), true, 0);
    for (std::size_t i = 0; i < MOST - 1; ++i)
        player.exploration.searchJoinList_.push_back(player.staff.clerkDataList_.ElementAt(static_cast<int>(i)));
    player.purse.researchPoint_[Purse::RP_HEART] = 1000;
    for (int i = 0; i < 2; ++i) {
        Open(SubForm::TYPE_COMPANYTRIP_RECRUITLIST_ADD);
        host.Press(keys::Return);
        CloseTalks();
        CloseAll();
        EXPECT_EQ(player.exploration.searchJoinList_.size(), MOST);
    }
}

TEST_F(EventsTest, NewGameKnowsNamesUntilThePlayerTypesOne) {
    struct {
        int gender;
        bool isTyped;
        const char* name;
    } const cases[] = {{0, false, "まもる"}, {1, false, "まち子"}, {1, true, "ナナ"}};
    for (const auto& [gender, isTyped, name] : cases) {
        game.save.newGame_.newGame_changeName_ = isTyped;
        game.save.newGame_.newGameName_.clear();
        GuestData& manager = *GuestData::data_heroCharaData_;
        manager.gender_ = gender;
        manager.name2_ = "ナナ";
        Open(SubForm::TYPE_NEWGAME);
        EXPECT_EQ(manager.name2_, name);
        EXPECT_EQ(game.save.newGame_.newGameName_, "にぎやかストア");
        CloseAll();
    }
}

} // namespace
} // namespace lumistra::test
