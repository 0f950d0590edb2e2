#pragma once
// The only clock of the game. A month of four weeks shows as one day of 24 hours; crossing an hour, a week, a month or a year
// runs what belongs to it. It also answers what the rest of the game asks about time: day or night, open or closed.

#include <cstdint>

namespace lumistra {

class GameClock {
public:
    enum TimeDay {
        TIMEDAY_MONING,
        TIMEDAY_NOON,
        TIMEDAY_NIGHT,
        TIMEDAY_NIGHT2, // with all doors shut: time flies
    };
    inline static int nowTimeDay = TIMEDAY_MONING;
    inline static int timeDay_disp_hour = -1, timeDay_disp_minute = -1; // what the clock shows; -1 before its first look

    struct Money {
        std::int64_t income, spending;
    };
    inline static Money lastYear{}; // of all shops, also of those that have left since, for the year's reports

    // One step of a map view's main state: saves when a week ends, runs the rules of a new hour, moves on. When a rule opened a
    // window before, the view lets the clock rest.
    static void Step();
    static void Reset();           // for a new or loaded game
    static std::int64_t Minutes(); // of the day, 0 to 1440

    // --- The parts of a step
    static int GetProgressTime();             // units
    static void Proc_hourUpdate(int addTime); // before time moves on by so much: the clock still shows the old hour
    static void ProgressTime(int add);
    static void UpdateTimeDay();

    // --- What time it is (the first three are unused, everybody reads the members)
    static int GetNowTimeDay() { return nowTimeDay; }
    static int GetTimeDayDispHour() { return timeDay_disp_hour; }
    static int GetTimeDayDispMinute() { return timeDay_disp_minute; }
    static int GetNowMonthNum();                  // months since the game began
    static int GetSeason(int month);              // 0 spring to 3 winter; the first year is always summer
    static void UpdateSeason(bool isForceUpdate); // shows it when it has changed, or in any case
    static int GetCntToMoning(); // steps of a closed night from midnight until morning; -1 at other times and above 100

    // --- Opening hours (GameClock_OpeningHours.cpp)
    static void SetOpeningHour(); // the hours that the player has chosen begin to hold
    static void SendGuestsHome(); // from all shops, which close
    static bool IsOpenStore();
    // People come in from some hours before opening on, and near a festival at any time, until shortly before the shops close.
    static bool IsTimeDayAbleEnterStore(bool isExistAroundFestival);
    static bool IsTimeDayAbleActStore(); // guests still begin something new, up to two hours before closing
    static bool IsTimeDayAbleOutWork();  // staff go out and call people in, up to an hour before closing
    static bool IsShutterOpenHour();     // staff raise the shutters two hours before opening
    static bool IsResearchTime();

private:
    static std::int64_t Units(); // of the month
    static int GetTimeDay();     // begins the night, too
    static void RollOver();
    static void OpenOrClose(int hour);
    // GameClock_Hours.cpp
    static void EndYear();
    // GameClock_Months.cpp
    static void StartYear();
    static void StartMonth();
};

} // namespace lumistra
