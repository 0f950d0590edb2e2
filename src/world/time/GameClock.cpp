/*
 * Moves the saved week, month and year forward and derives the shown hour, the phase of the day
 * and the season from them. Step() fixes the order: keep or save the game, run the rules of the
 * coming hour, then add the time and carry it over into weeks, months and years. The hour and
 * phase are static copies that UpdateTimeDay refreshes, and the phase in turn sets the speed of
 * the next step.
 */
#include "world/time/GameClock.h"

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/save/AutoSave.h"
#include "world/shop/Map.h"

namespace lumistra {

namespace {

constexpr int DAY_MINUTES = 24 * 60, HOUR_MINUTES = 60;
constexpr int MORNING = 4 * HOUR_MINUTES, NOON = 7 * HOUR_MINUTES, NIGHT = 19 * HOUR_MINUTES;
constexpr int NIGHT_SPEED = 3; // while nobody is there to see anything

// Scales the month to one day: half of MONTH_SECOND is minute 720, noon.
std::int64_t MinuteAt(std::int64_t units) {
    return RuleMath::RateConvert(units, 0, GameConstants::MONTH_SECOND, 0, DAY_MINUTES);
}

bool IsSomeEntranceOpen() {
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const AutoDoor& door : map->autoDoorList_)
            if (door.IsEntrance() && door.shutterState != AutoDoor::AD_SHUTTERSTATE_CLOSE) return true;
    return false;
}

// The windows of the year's end have rested the clock: all that they gave is there now.
bool IsFirstStepOfYear() {
    // Month 0 of the first year is left out, since no year lies behind it. ProgressTime raises
    // monthSteps, so the condition no longer holds once the step has moved time.
    const int months = GameClock::GetNowMonthNum();
    return months > 0 && months % GameConstants::MONTHS_OF_A_YEAR == 0 &&
           UserData::GetInstance().company.figures_.monthSteps == 0;
}

} // namespace

void GameClock::Reset() {
    nowTimeDay = TIMEDAY_MONING;
    // No real hour equals -1, so the next Step sees a changed hour and refreshes the routes of all
    // maps.
    timeDay_disp_hour = timeDay_disp_minute = -1;
}

std::int64_t GameClock::Units() {
    GameSave& save = AppData::GetInstance().save;
    return static_cast<std::int64_t>(save.Int(GameSave::SAVEI_WEEK)) * GameConstants::WEEK_SECOND +
           save.Int(GameSave::SAVEI_TIME);
}
std::int64_t GameClock::Minutes() {
    return MinuteAt(Units());
}

void GameClock::Step() {
    AppData& game = AppData::GetInstance();
    const int add = GetProgressTime();
    if (add > 0 && IsFirstStepOfYear()) KeepForNextGame();
    // The saved game stands before the new week, so that its first step after loading runs the rules once.
    if (add > 0 && game.save.Int(GameSave::SAVEI_TIME) + add >= GameConstants::WEEK_SECOND) AutoSave();
    const int hour = timeDay_disp_hour;
    // Must get the same amount as ProgressTime below: it works out from it which hour is about to
    // begin. With different amounts, an hour's rules could run twice or not at all.
    Proc_hourUpdate(add);
    ProgressTime(add);
    if (timeDay_disp_hour == hour) return;
    for (const Ref<Map>& map : game.world.maps_) Routes::Update_miniNodeInfo(*map); // at night people take other ways
}

int GameClock::GetProgressTime() {
    if (AppData::GetInstance().world.maps_.empty()) return 0;
    // Research under way keeps the closed night at normal speed.
    const bool isResting = !UserData::GetInstance().research.IsUnderWay();
    return GameConstants::FRAME_TIME1 * (nowTimeDay == TIMEDAY_NIGHT2 && isResting ? NIGHT_SPEED : 1);
}

void GameClock::ProgressTime(int add) {
    AppData& game = AppData::GetInstance();
    if (add > 0) {
        game.save.Int(GameSave::SAVEI_TIME_OLD) = game.save.Int(GameSave::SAVEI_TIME);
        game.save.Int(GameSave::SAVEI_TIME) += add;
        Company::Figures& company = UserData::GetInstance().company.figures_;
        ++company.monthSteps;
        ++company.openSteps;
        ++company.closedSteps;
        ++company.nightSteps;
        // The count rises only while the attraction runs, and the last entry of the animation
        // table ends it.
        if (company.attractionState == Company::SHOPMANAGEP_ATTRACTIONSTATE_START &&
            ++company.attractionCount >= Company::SHOPMANAGEP_ATTRACTION_ANIME.back())
            company.attractionState = Company::SHOPMANAGEP_ATTRACTIONSTATE_NONE;
        RollOver();
    } else {
        // RollOver does this itself on the other path.
        UpdateTimeDay();
    }
    UpdateSeason(false);
}

void GameClock::RollOver() {
    AppData& game = AppData::GetInstance();
    int &time = game.save.Int(GameSave::SAVEI_TIME), &week = game.save.Int(GameSave::SAVEI_WEEK),
        &month = game.save.Int(GameSave::SAVEI_MONTH), &year = game.save.Int(GameSave::SAVEI_YEAR);
    // Copies, because the references above change in the loop.
    const int oldMonth = month, oldYear = year;
    // Each continue goes back to test whether another whole week is left. In the last week of the
    // last month, one pass sets week and month to 0 and raises the year.
    while (time >= GameConstants::WEEK_SECOND) {
        time -= GameConstants::WEEK_SECOND;
        if (++week < GameConstants::WEEKDAY_NUM) continue;
        week = 0;
        if (++month < GameConstants::MONTHS_OF_A_YEAR) continue;
        month = 0;
        ++year;
    }
    // Comes before StartYear and StartMonth, so that they find the clock already showing the new
    // time. At the turn of a year both run, the year first.
    UpdateTimeDay();
    if (year != oldYear) StartYear();
    if (month != oldMonth) StartMonth();
}

void GameClock::UpdateTimeDay() {
    const int minutes = static_cast<int>(Minutes());
    timeDay_disp_hour = minutes / HOUR_MINUTES;
    timeDay_disp_minute = minutes % HOUR_MINUTES;
    nowTimeDay = GetTimeDay();
}

// Also begins the night in which nobody is there any more.
int GameClock::GetTimeDay() {
    const std::int64_t minutes = Minutes();
    // Open doors matter only at night: from minute 240 to 1139 the next line replaces this phase,
    // with 420 as the first minute of TIMEDAY_NOON.
    int phase = IsSomeEntranceOpen() ? TIMEDAY_NIGHT : TIMEDAY_NIGHT2;
    if (minutes >= MORNING && minutes < NIGHT) phase = minutes < NOON ? TIMEDAY_MONING : TIMEDAY_NOON;

    Company::Figures& company = UserData::GetInstance().company.figures_;
    int& before = company.lastTimeOfDay;
    // Compares with the phase of the last call, so the closing sound and the clearing of the
    // cooking happen once per closed night, not at each step.
    if (phase == TIMEDAY_NIGHT2 && before != TIMEDAY_NIGHT2) {
        for (const Ref<Map>& map : AppData::GetInstance().world.maps_) map->SetCookStateDisappear();
        AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_CLOSE);
    }
    const auto isNight = [](int timeOfDay) { return timeOfDay == TIMEDAY_NIGHT || timeOfDay == TIMEDAY_NIGHT2; };
    // Going from the open to the closed night keeps the count, as both are one night.
    if (isNight(phase) && !isNight(before)) company.nightSteps = 0;
    before = phase;
    return phase;
}

void GameClock::UpdateSeason(bool isForceUpdate) {
    const int season = GetSeason(AppData::GetInstance().save.Int(GameSave::SAVEI_MONTH));
    int& shown = UserData::GetInstance().company.figures_.season;
    if (season == shown && !isForceUpdate) return;
    shown = season;
    Stage::Now().Season(season);
}

int GameClock::GetSeason(int month) {
    constexpr int SUMMER = 1;
    if (AppData::GetInstance().save.Int(GameSave::SAVEI_YEAR) == 0) return SUMMER;
    // Month 2 gives 12 % 12 / 3 = 0, month 5 gives 1, and month 1 gives 11 / 3 = 3, so winter
    // reaches over the turn of the year.
    return (month + 10) % GameConstants::MONTHS_OF_A_YEAR / 3; // spring begins in month 2
}

int GameClock::GetCntToMoning() {
    constexpr int STEPS = 100; // no look further ahead
    AppData& game = AppData::GetInstance();
    if (nowTimeDay != TIMEDAY_NIGHT2 || game.save.Int(GameSave::SAVEI_WEEK) != 0) return -1; // midnight begins week 0
    // In week 0 the time within the week is also the time within the month, so MinuteAt can take
    // it directly. The present speed is assumed for all steps ahead.
    const std::int64_t time = game.save.Int(GameSave::SAVEI_TIME), add = GetProgressTime();
    for (int i = 0; i <= STEPS; ++i)
        if (const std::int64_t minute = MinuteAt(time + i * add); minute >= MORNING && minute < NOON) return i;
    return -1;
}

int GameClock::GetNowMonthNum() {
    GameSave& save = AppData::GetInstance().save;
    // Without a loaded save the answer is 0; year 2, month 3 gives 27.
    return save.save_ ? save.Int(GameSave::SAVEI_YEAR) * GameConstants::MONTHS_OF_A_YEAR + save.Int(GameSave::SAVEI_MONTH) : 0;
}

} // namespace lumistra
