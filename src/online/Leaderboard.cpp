#include "online/Leaderboard.h"

#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/Log.h"

namespace lumistra {

namespace {

void Tell(const std::string& text) {
    if (Config::PRINT) Log::Info(text);
}

} // namespace

void Leaderboard::SetData(const std::vector<std::string>& leaderboards) {
    enum { ID, KEY, ENABLE, TITLE };
    leaderboardDatas_.emplace();
    for (const std::string& line : leaderboards) {
        const std::vector<std::string> fields = util::StringUtil::Split(line, "\t");
        LeaderboardData& data = leaderboardDatas_->emplace_back();
        data.id_ = JInteger::ParseInt(fields.at(ID));
        if (fields.size() > KEY) data.key_ = fields[KEY];
        if (fields.size() > ENABLE) data.enable_ = JInteger::ParseInt(fields[ENABLE]) != 0;
        if (fields.size() > TITLE) data.title_ = fields[TITLE];
    }
}

void Leaderboard::Send(int leaderboardId, std::int64_t score) {
    const std::string key = GetKey(leaderboardId);
    if (key.empty()) return;
    Tell("Leaderboard.SendS( " + key + " / " + std::to_string(score) + " )");
    ZelunPlugin::SendScore(key, score);
}

std::string Leaderboard::GetKey(int leaderboardId) {
    const std::string id = std::to_string(leaderboardId);
    const auto fail = [&id](const std::string& reason) {
        Tell("Leaderboard.GetKey( " + id + " )    [ERROR]" + reason);
        return std::string();
    };
    if (!leaderboardDatas_) return fail("Not Set Data");
    const int count = static_cast<int>(leaderboardDatas_->size());
    if (leaderboardId < 0 || leaderboardId >= count) return fail("Array Over(" + id + "/" + std::to_string(count) + ")");
    const LeaderboardData& data = (*leaderboardDatas_)[leaderboardId];
    return data.enable_ ? data.key_ : fail("Flag Disable");
}

std::string Leaderboard::GetAllKey() {
    std::string keys;
    for (const LeaderboardData& data : leaderboardDatas_.value_or(std::vector<LeaderboardData>())) {
        if (data.enable_ && !data.key_.empty()) keys += (keys.empty() ? "" : "|") + data.key_;
    }
    Tell("GetAllKey(" + keys + ")");
    return keys;
}

bool Leaderboard::StartRankingLoad() {
    const std::string keys = GetAllKey();
    Tell("StartRankingLoad(" + keys + ")");
    if (keys.empty()) return false;
    ZelunPlugin::StartRankingLoad(keys);
    return true;
}

} // namespace lumistra
