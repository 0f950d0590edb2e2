#pragma once
// The game's achievements and their keys with the platform's game service. This platform has none: unlocks are remembered here
// and go nowhere. A game without achievements sets no table.

#include "native/ZelunPlugin.h"
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace lumistra {

class Achievement {
public:
    static constexpr int ACHIEVEMENT_GRADE_BRONZE = 0, ACHIEVEMENT_GRADE_SILVER = 1, ACHIEVEMENT_GRADE_GOLD = 2,
                         ACHIEVEMENT_GRADE_MAX = 3;

    struct AchievementData {
        int id_ = 0;
        std::string key_;
        std::int64_t getDate_ = -1; // when it was unlocked; -1: not yet
    };
    using Table = std::optional<std::vector<AchievementData>>;

    // A line for each achievement: its number and its key. Everything else here goes by the index of the line.
    static void SetData(const std::vector<std::string>& achievements);
    static const Table& GetData() { return achievementDatas_; }

    static bool IsLogin() { return ZelunPlugin::IsAuthenticateNativeUser(); }
    static void Show() { ZelunPlugin::AchievementShow(); }
    static void LoadAll() { ZelunPlugin::AchievementLoad(); }
    static void ResetAll();
    // In percent; with checkOnetime an unlocked one is left alone.
    static void Unlock(int achievementId, int progress, bool checkOnetime);
    static std::string GetKey(int achievementId);      // empty where there is none
    static int GetUnlockPoint(int achievementId = -1); // achievements of this platform have no points

private:
    inline static Table achievementDatas_;
};

} // namespace lumistra
