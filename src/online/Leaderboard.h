#pragma once
// The game's leaderboards and their keys with the platform's game service. This platform has none: scores go nowhere and no
// ranking arrives. A game without leaderboards sets no table.

#include "native/ZelunPlugin.h"
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace lumistra {

class Leaderboard {
public:
    // What a loaded ranking answers in place of a rank.
    static constexpr int RESULT_CONNECTING = -1, RESULT_ERROR = -2, RESULT_ERROR_OS = -3, RESULT_ERROR_NODATA = -4,
                         RESULT_ERROR_CLOSE = -5;

    struct LeaderboardData {
        int id_ = 0;
        std::string key_, title_;
        int score_ = 0, ranking_ = 0; // as last heard
        std::int64_t date_ = -1;
        bool enable_ = true;
    };
    using Table = std::optional<std::vector<LeaderboardData>>;

    // A line for each leaderboard: its number and its key, then perhaps 0 for one that is not in use, and a title. Everything
    // else here goes by the index of the line.
    static void SetData(const std::vector<std::string>& leaderboards);
    static const Table& GetData() { return leaderboardDatas_; }

    static bool IsLogin() { return ZelunPlugin::IsAuthenticateNativeUser(); }
    static void Show() { ZelunPlugin::ShowScores(); }
    static void Send(int leaderboardId, std::int64_t score);
    static std::string GetKey(int leaderboardId); // empty where there is none
    static std::string GetAllKey();               // of those in use, with "|" between them

    static bool StartRankingLoad(); // false: there is nothing to load
    static int IsEndRankingLoad() { return ZelunPlugin::IsEndRankingLoad(); }
    static std::string GetResultRankingLoad() { return ZelunPlugin::GetResultRankingLoad(); }

private:
    inline static Table leaderboardDatas_;
};

} // namespace lumistra
