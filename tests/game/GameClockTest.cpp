/*
 * Moves the game's clock by hand and checks what must happen at certain times: saving by itself,
 * the cost of ways, and the counts of steps since closing and nightfall. The tests write week and
 * time straight into the save and then call the clock, so no frames have to be played up to that
 * moment. An hour is a sixth of a week here, so hour 20 is week 3 and two hours.
 */
#include "world/time/GameClock.h"

#include "services/RecordStore.h"
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipData.h"
#include "world/tables/OpeningHoursData.h"

namespace lumistra::test {
namespace {

class GameClockTest : public WindowTest {
protected:
    // Two readings that differ show that a step between them has saved.
    static OptBytes Saved() { return RecordStore::ReadRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_AUTO1); }
};

TEST_F(GameClockTest, SavesAtTheEndOfEachWeek) {
    AppData& game = AppData::GetInstance();
    UserData::GetInstance().company.figures_.closes = OpeningHoursData::NEVER_CLOSES;
    for (AutoDoor& door : game.world.maps_.at(0)->autoDoorList_)
        door.shutterState = AutoDoor::AD_SHUTTERSTATE_OPEN; // time never flies
    // A week that is already full makes the very first step end it, hence the saving in step 1.
    game.save.Int(GameSave::SAVEI_WEEK) = game.save.Int(GameSave::SAVEI_MONTH) = 0;
    game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND; // as a new game starts
    OptBytes last = Saved();
    int step = 0;
    // The loop runs up to the step before the one that saves, and that one is taken alone between
    // two checks. For 1000 it runs steps 2 to 999, then step 1000 by itself. The month turns only
    // with the fourth saving.
    for (const int saving : {1, 1000, 2000, 3000}) {
        while (++step < saving) GameClock::Step();
        EXPECT_EQ(Saved() == last, true) << "before step " << saving;
        EXPECT_EQ(game.save.Int(GameSave::SAVEI_MONTH), 0);
        GameClock::Step();
        EXPECT_EQ(Saved() == last, false) << "in step " << saving;
        last = Saved();
    }
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_MONTH), 1);
}

TEST_F(GameClockTest, PeopleTakeTheWaysOfTheHour) {
    constexpr int DAY = 4000;
    Map& shop = *AppData::GetInstance().world.maps_.at(0);
    // A reference, so that it shows the cost as it is at each reading.
    const int& cost = MapchipData::mapchipData_outRoad->walkCost_;
    Routes::Update_miniNodeInfo(shop);
    for (int step = 0; step < DAY; ++step) {
        const int hour = GameClock::timeDay_disp_hour;
        GameClock::Step();
        if (GameClock::timeDay_disp_hour == hour) continue;
        // The step that brought the new hour must have renewed the cost already: working it out
        // once more may change nothing.
        const int before = cost;
        Routes::Update_miniNodeInfo(shop);
        ASSERT_EQ(before, cost) << "at " << GameClock::timeDay_disp_hour << " o'clock";
    }
}

TEST_F(GameClockTest, CountsFromTheHourAtWhichTheShopsClose) {
    constexpr int CLOSES = 20, LONG_AGO = 500, HOUR = GameConstants::WEEK_SECOND / 6;
    GameSave& save = AppData::GetInstance().save;
    Company::Figures& company = UserData::GetInstance().company.figures_;
    company.closes = CLOSES;
    // Any number but 0 would do, as the test is whether the count starts again.
    company.closedSteps = LONG_AGO;
    save.Int(GameSave::SAVEI_WEEK) = CLOSES / 6;
    // One frame short of 20 o'clock, so that the single update below reaches it.
    save.Int(GameSave::SAVEI_TIME) = CLOSES % 6 * HOUR - GameConstants::FRAME_TIME1;
    GameClock::Proc_hourUpdate(GameConstants::FRAME_TIME1);
    EXPECT_EQ(company.closedSteps, 0); // the sign slides in
}

TEST_F(GameClockTest, ANightFallsOnceWhateverTheShuttersDo) {
    constexpr int LONG_DARK = 500, HOUR = GameConstants::WEEK_SECOND / 6;
    AppData& game = AppData::GetInstance();
    // Puts the clock at an hour with all shutters alike and tells what became of the count: 500 if
    // it was left alone, 0 if a night began. What the clock remembers passes from one call to the
    // next, so the order of the three checks matters.
    const auto stepsOfNight = [&](int hour, int shutters) {
        for (AutoDoor& door : game.world.maps_.at(0)->autoDoorList_) door.shutterState = shutters;
        game.save.Int(GameSave::SAVEI_WEEK) = hour / 6;
        game.save.Int(GameSave::SAVEI_TIME) = hour % 6 * HOUR;
        int& steps = UserData::GetInstance().company.figures_.nightSteps;
        steps = LONG_DARK;
        GameClock::UpdateTimeDay();
        return steps;
    };
    EXPECT_EQ(stepsOfNight(18, AutoDoor::AD_SHUTTERSTATE_CLOSE), LONG_DARK);
    EXPECT_EQ(stepsOfNight(19, AutoDoor::AD_SHUTTERSTATE_CLOSE), 0) << "the shops have closed by day";
    EXPECT_EQ(stepsOfNight(3, AutoDoor::AD_SHUTTERSTATE_OPEN), LONG_DARK) << "staff come before dawn";
}

} // namespace
} // namespace lumistra::test
