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
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <utility>

namespace lumistra::test {
namespace {

// Rules tell what happens from a step of the game: what comes first shows first.
class Moment : public SubForm {
public:
    explicit Moment(std::function<void()> rule) : rule_(std::move(rule)) {}

private:
    // The rule runs while this window is still open, and closing right after it keeps the rule
    // from running again with the next step.
    void Step() override {
        rule_();
        Close();
    }
    const std::function<void()> rule_;
};

// The helpers bring the game to the brink of an event and press through windows, so the tests can
// tell what has happened before a press from what happens after it.
class EventsTest : public WindowTest {
protected:
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();

    // Its preparation ends with the next step, and the week, too.
    void GetReady(PolicyData& policy) {
        policy.ChangeState(PolicyData::STATE_PRIPARE);
        // One hour is missing from the preparation, and further down one frame from the week, so a
        // single step completes both.
        policy.hourCnt_ = policy.pripareTime_ - 1;
        game.save.Int(GameSave::SAVEI_WEEK) = 1;
        game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND - GameConstants::FRAME_TIME1;
    }
    // Presses needed until that window has gone.
    int PressesToClose() {
        // The limit of 50 ends the loop for a window that does not close. The caller then gets 50
        // instead of waiting forever.
        int presses = 0;
        for (; IsOpen() && presses < 50; ++presses) host.Press(keys::Return);
        return presses;
    }
};

// The week ends in the very hour in which the facility is ready: the game is saved before that, and brings it again.
TEST_F(EventsTest, FacilityOfTheSavedMomentIsGivenOnce) {
    PolicyData& policy = game.tables.policyData_[TestWorld::RowOf("policyData", "park")];
    const int facility = policy.attractionGetTenant_[0][0];
    // The number is looked up in the table at each call, so it is also right after the game has
    // been loaded.
    const auto held = [&] { return game.tables.townTenantData_[facility].haveNum_; };
    game.tables.townTenantData_[facility].ChangeState(TownTenantData::STATE_FINDED);
    const int before = held();
    GetReady(policy);
    // The first round watches the running game and leaves the notice unanswered. The second loads
    // what was saved and has to arrive at the same notice with the same number in stock.
    for (const bool isLoaded : {false, true}) {
        if (isLoaded) {
            game.save.LoadGame(0, true);
            // Windows of the abandoned run are closed, so that the notice found below belongs to
            // the loaded game.
            CloseAll();
        }
        EXPECT_EQ(held(), before);
        CloseTalks();
        WaitFor("SubForm:126");
        EXPECT_EQ(held(), before);
    }
    // The facility is added when the notice has been pressed away, not when it appears. After both
    // rounds there is one more, not two.
    for (int i = 0; i < 10 && TopForm() == "SubForm:126"; ++i) host.Press(keys::Return);
    EXPECT_EQ(held(), before + 1);
}

TEST_F(EventsTest, WhatNobodyHasSeenShowsAfterAChangeOfView) {
    // The notice is pushed while the window that changes the view is being opened. It has to end
    // up on top and must not be lost when the town takes over.
    Open(SubForm::TYPE_CHANGE_TOWNFORM, [&](SubForm&) { Screens::Push(MakeFacilityNotice(game.tables.townTenantData_[0], 1)); });
    EXPECT_EQ(TopForm(), "SubForm:126");
    EXPECT_TRUE(player.camera.isTownField_);
    host.Press(keys::Return);
    host.Press(keys::Return);
    WaitFor("TownForm");
}

TEST_F(EventsTest, AfterALoadTheTownShowsItsFirstSceneToo) {
    // A new form has none of the state that an earlier visit to the town would have left.
    Screens::GetInstance().frmTown_ = New<TownForm>(); // nobody has seen it since the program began
    Open(SubForm::TYPE_CHANGE_TOWNFORM);
    WaitFor("TownForm");
}

// Every fifth level has its scene, then a list of all staff and a window for each whose abilities rise with the next points.
TEST_F(EventsTest, ThanksOfAGuestPleaseAllStaff) {
    // Satisfaction starts at 19 and the scene adds 3, which makes 22 and takes it over a step.
    // SCENE is the number of frames given for the notice to appear.
    constexpr int BEFORE_A_STEP = 19, SCENE = 200;
    const Ref<GuestData> kind = *std::ranges::find(game.tables.guestData_, int{GuestData::CHARATYPE_GUEST},
                                                   [](const Ref<GuestData>& row) { return row->GuestColumns::charaType_; });
    const int& hearts = player.purse.researchPoint_[Purse::RP_HEART];
    const Ref<Human> guest = New<Human>();
    guest->Init(GuestData::CHARATYPE_GUEST, 0, kind->id_, game.world.maps_[0]);
    auto& staff = player.staff.clerkDataList_;
    // The pairs are the level reached and the hearts it brings. Level 14 is no fifth level and
    // must bring neither a scene nor hearts.
    for (const auto& [level, present] : {std::pair(5, 10), {10, 10}, {14, 0}, {15, 20}}) {
        // Adding the difference sets everyone to exactly 19, whatever the value was, and also
        // takes back the points of the round before.
        for (const Ref<GuestData>& clerk : staff)
            clerk->AddSatisfaction(GuestData::SATISFY_WORKMONTH, BEFORE_A_STEP - clerk->GetSatisfaction());
        const int before = hearts;
        kind->lv_ = level - 1;
        // This is just the favour missing for the next level, so the guest rises from level - 1 to
        // level.
        guest->AddFavor(GuestData::GetFavorLvUpExp(kind->lv_) - kind->exp_);
        host.Frames(SCENE);
        ASSERT_EQ(TopForm() == "SubForm:136", present > 0) << level;
        if (present == 0) continue;
        // Counts which window is on top after each press. Asking for one that never came gives 0,
        // so the checks below need no search.
        std::map<std::string, int> windows;
        for (int i = 0; i < 100 && TopForm() != "GameForm"; ++i) {
            host.Press(keys::Return);
            ++windows[TopForm()];
        }
        EXPECT_EQ(hearts, before + present) << level;
        EXPECT_GT(windows["SubForm:43"], 0) << level;
        // Satisfaction crosses the same step again at levels 10 and 15, but SubForm:44 shows at
        // level 5 alone: a step once rewarded is not rewarded again.
        EXPECT_EQ(windows["SubForm:44"] > 0, level == 5) << "once for each step";
        for (const Ref<GuestData>& clerk : staff) EXPECT_EQ(clerk->GetSatisfaction(), BEFORE_A_STEP + 3);
    }
}

// The new year's first step keeps them for the next game, too, since the last talk sends the player there.
TEST_F(EventsTest, TheEndingBringsPresentsThatTheNextGameGets) {
    constexpr int YEARS = 15;
    const int coins = player.purse.researchPoint_[Purse::RP_COIN], ending = TestWorld::RowOf("events", "ending");
    const ItemData& key = game.tables.itemData_[TestWorld::RowOf("item", "town_key")];
    // Every event counts as already run except the ending, so the others don't get in its way.
    for (int& runs : game.events.eventNum_) runs = 1;
    game.events.eventNum_[ending] = 0;
    game.save.Int(GameSave::SAVEI_YEAR) = YEARS;
    // Month, week and time are 0, which puts the game at the very start of the year YEARS.
    for (const auto time : {GameSave::SAVEI_MONTH, GameSave::SAVEI_WEEK, GameSave::SAVEI_TIME}) game.save.Int(time) = 0;
    player.company.figures_.monthSteps = 0;
    // Waiting for the shop floor alone would stop at once, before the ending has begun. Its
    // counter has to have moved as well.
    for (int i = 0; i < 100 && (game.events.eventNum_[ending] == 0 || TopForm() != "GameForm"); ++i) host.Press(keys::Return);
    EXPECT_EQ(key.haveNum_, 1);
    host.Frames(5);
    // Read from what is kept for the next game in the current slot, not from the running game: the
    // coins from before plus the 300 of the ending.
    const auto kept = UserData::GetContinueGameData(GameSave::currentSaveSlot_);
    ASSERT_TRUE(kept);
    EXPECT_EQ(kept->coins, coins + 300);
}

TEST_F(EventsTest, PressesLeadFromMarkToMark) {
    Open(SubForm::TYPE_EVENT_GET_TOWNTENANT);
    EXPECT_EQ(PressesToClose(), 2);
    CloseAll();
    Open(SubForm::TYPE_EVENT_RIVALMANAGER_APPEAR);
    // After three presses the window is gone and SubForm:40 is the next one on top.
    EXPECT_EQ(PressesToClose(), 3);
    EXPECT_EQ(TopForm(), "SubForm:40");
}

// A present takes 200 frames; holding the key makes them four times as fast, and a press before the end does nothing.
TEST_F(EventsTest, HeldKeyHurries) {
    constexpr int SINCE_IT_OPENED = 8;
    Open(SubForm::TYPE_EVENT_REPUTATION100_PRIZE);
    // This early press comes long before the end and must not close the window.
    host.Press(keys::Return);
    host.Hold(keys::Return);
    // The 8 frames since opening save 8 / 4 = 2 of the fast ones. The 50 that remain count for 50
    // * 4 = 200 frames, enough for the whole present.
    host.Frames(52 - SINCE_IT_OPENED / 4);
    host.Release(keys::Return);
    host.Frames();
    // Reaching the end does not close the window by itself, and neither does releasing the key. It
    // takes a new press.
    EXPECT_TRUE(IsOpen());
    host.Press(keys::Return);
    EXPECT_FALSE(IsOpen());
}

// Its pauses wait for a press, and what follows from it is told in a window of its own.
TEST_F(EventsTest, AFestivalIsAnnouncedStepByStep) {
    constexpr int LONG = 100, LUCKY = 1; // frames, and a seed: even the easiest festival may go to another town
    PolicyData& festival = game.tables.policyData_[TestWorld::RowOf("policyData", "lantern_festival")];
    festival.eventHoldDifficult_ = -1000;
    // The loop goes on after a match, so the venue is the building on the last occupied tile.
    for (const MapchipTown& tile : game.world.mapchipTown_)
        if (const TownTenantData* building = tile.GetTenant()) festival.townTenant_ = building->id_; // its venue
    int& crowd = player.company.figures_.crowding = 0;
    // The seed is set in the same step in which the preparation finishes. Set earlier, it could be
    // used up by whatever else draws random numbers before that.
    Screens::Push(New<Moment>([&] {
        RuleMath::random.SetSeed(LUCKY);
        festival.Proc_pripareTimeFinish();
    }));
    CloseTalks();
    WaitFor("SubForm:121");
    // There are three pauses. Each outlasts 100 frames without a press, and then a single press
    // moves on.
    for (int i = 0; i < 3; ++i) {
        host.Frames(LONG);
        EXPECT_EQ(TopForm(), "SubForm:121") << i;
        host.Press(keys::Return);
    }
    host.Frames(5);
    EXPECT_EQ(TopForm(), "SubForm:120");
    // The crowd does not grow while the result, SubForm:120, is still showing. It follows when the
    // window has been pressed away.
    EXPECT_EQ(crowd, 0);
    ShowPicture("festival");
    Press({keys::Return, keys::Return});
    EXPECT_GT(crowd, 0);
}

TEST_F(EventsTest, WeakestBoxIsFreeAndTheOthersTeach) {
    // Two boxes are of the same kind, so being the weakest has to be settled even between equals:
    // exactly one gets strength 0.
    player.exploration.searchTresureList_ = {Exploration::SEARCHOBJTRESURE_GREENBOX, Exploration::SEARCHOBJTRESURE_BAG,
                                             Exploration::SEARCHOBJTRESURE_GREENBOX};
    const std::vector<TreasureBox> boxes = FillTreasureBoxes(*game.world.maps_[0]->store_);
    ASSERT_EQ(boxes.size(), 3u);
    EXPECT_EQ(std::ranges::count(boxes, 0, &TreasureBox::strength), 1);
    // The comparison yields 0 or 1, so a box with strength holds experience exactly once and the
    // free one holds none.
    for (const TreasureBox& box : boxes)
        EXPECT_EQ(std::ranges::count(box.contents, Treasure::EXPERIENCE, &Treasure::kind), box.strength > 0);
}

TEST_F(EventsTest, EachLostBattleCostsFameAndTheNewStart) {
    int& fame = player.company.figures_.fame;
    std::int64_t& money = game.save.Long(GameSave::SAVEL_MONEY);
    Store& shop = *game.world.maps_[0]->store_;
    fame = 50;
    // Each lost battle takes 3 from the fame: 50, 47, 44.
    for (const int left : {47, 44}) {
        // The round before has refilled the stamina, so the shop has to be beaten again. The
        // player then owns exactly the price of the new start, which leaves 0.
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
    // Taps beside the buttons must not decide anything, however many there are.
    for (int i = 0; i < 10; ++i) TapView(120, 60);
    ASSERT_TRUE(IsOpen());
    // The first Right goes to giving up and Return asks for confirmation. The second Right goes to
    // No, which leads back without any cost.
    Press({keys::Right, keys::Return, keys::Right, keys::Return}); // give up? No
    ASSERT_TRUE(IsOpen());
    EXPECT_EQ(money, before);
    // Looks up the touch area of the first button by its value, so the tap hits its middle
    // wherever the window has placed it.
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
            // The whole weight lies on one goal, so a point there means that the ball fell where
            // it was aimed.
            std::array<int, BallVote::GOALS> chances{};
            chances[goal] = 1;
            BallVote vote(chances);
            vote.Throw(false);
            int steps = 0;
            // Stops when no ball is left, or after 200 steps if one never comes to rest. The check
            // below tells the two apart.
            for (; !vote.Balls().empty() && steps < LONGEST; ++steps) vote.Step();
            EXPECT_LT(steps, LONGEST);
            hits += vote.Score(goal) > 0;
        }
        // A throw may miss: more than 1000 of the 2000 balls have to hit.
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
    // The contest already counts as won while the prize is still being announced. The money comes
    // when SubForm:127 has been pressed away.
    EXPECT_EQ(money, before);
    for (int i = 0; i < 10 && TopForm() == "SubForm:127"; ++i) host.Press(keys::Return);
    EXPECT_EQ(money, before + contest.prizeValue_);
}

TEST_F(EventsTest, SevenGoOnATrip) {
    constexpr std::size_t MOST = 7;
    // Hires until there are at least eight, so that somebody is still left to ask when seven have
    // joined.
    while (player.staff.clerkDataList_.Size() <= static_cast<int>(MOST))
        player.staff.EmployClerk(GuestData::CreateClerkData(*GuestData::GetEmployClerkData(GuestData::CATEGORY_PARTTIMEJOB),
                                                            GuestData::BY_CHANCE, GuestData::EXPERIENCED),
                                 true, 0);
    for (std::size_t i = 0; i < MOST - 1; ++i)
        player.exploration.searchJoinList_.push_back(player.staff.clerkDataList_.ElementAt(static_cast<int>(i)));
    player.purse.researchPoint_[Purse::RP_HEART] = 1000;
    // Six have joined beforehand. The first round adds the seventh, and the second tries an
    // eighth, which must leave the number at seven.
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
    // The manager is called ナナ before each opening. Without a typed name the window replaces it
    // with the one for the gender; with one it stays. The shop's name is cleared each time and
    // filled in again in every case.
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
