#pragma once
// Achievements of a console's or a PC store's own service. This device has none: nothing unlocks, and the game keeps its
// achievements in its saves. Where the editor pretends to be such a device, they unlock until the program ends.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Trophy {
public:
    static constexpr int TROPHY_GRADE_BRONZE = 0, TROPHY_GRADE_SILVER = 1, TROPHY_GRADE_GOLD = 2, TROPHY_GRADE_PLATINUM = 3,
                         TROPHY_GRADE_MAX = 4;
    static constexpr int LimitNum = 6; // what the service holds; ids beyond count as unlocked

    struct TrophyData {
        void Load(std::string_view text); // fields with tabs between them; missing ones stay as they are

        int id_ = 0, grade_ = 0;
        bool hide_ = false; // until it is unlocked
        std::string title_, explain_;
        std::int64_t getDate_ = -1; // -1: locked
    };

    static bool IsEnable();
    static void Initialise() {}
    static void Terminate() {}
    static void Update() {}
    static void Clear() {} // only the service itself could lock them again
    static void Lock(int) {}

    static void SetData(int trophyMax);
    static const std::vector<TrophyData>& GetData();
    static void SetPoints(const std::vector<int>& points); // one for each grade

    static void Unlock(int trophyId, bool checkOnetime); // true: the log tells if it was unlocked before
    static bool IsUnlock(int trophyId);
    static bool shouldUnlock(int trophyId) { return IsEnable() && !IsUnlock(trophyId); }
    static int GetGradePoint(int grade);
    static int GetUnlockPoint(int trophyId = -1); // 0 while it is locked, and without an id

    static void StartAchievementSystem(const std::vector<std::string>& achievementIds); // one for each trophy
    static std::string GetAchievementId(int trophyId);                                  // empty where there is none
};

} // namespace lumistra
