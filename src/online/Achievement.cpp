/*
 * Holds a table of achievements with the time each was unlocked and passes progress on to
 * ZelunPlugin. SetData must come first: without a table GetKey gives an empty key, and Unlock then
 * stops without sending. The unlock dates live only in this table. The messages are logged only
 * with Config::PRINT.
 */
#include "online/Achievement.h"

#include "base/JInteger.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>

namespace lumistra {

namespace {

void Tell(const std::string& text) {
    if (Config::PRINT) Log::Info("Achievement." + text);
}

} // namespace

void Achievement::SetData(const std::vector<std::string>& achievements) {
    // Starts a new table, so unlock dates from an earlier one are forgotten.
    achievementDatas_.emplace();
    for (const std::string& line : achievements) {
        const std::vector<std::string> fields = util::StringUtil::Split(line, "\t");
        AchievementData& data = achievementDatas_->emplace_back();
        data.id_ = JInteger::ParseInt(fields.at(0));
        // A line without a tab keeps an empty key, for which Unlock does nothing.
        if (fields.size() > 1) data.key_ = fields[1];
    }
}

void Achievement::ResetAll() {
    // The dates can only be reset where there is a table; the plugin is told in either case.
    if (achievementDatas_) {
        for (AchievementData& achievement : *achievementDatas_) achievement.getDate_ = -1;
    }
    ZelunPlugin::AchievementResetAll();
}

void Achievement::Unlock(int achievementId, int progress, bool checkOnetime) {
    const std::string key = GetKey(achievementId);
    if (key.empty()) return;
    // A key that is not empty proves that the table exists and that the index lies within it.
    std::int64_t& date = achievementDatas_->at(achievementId).getDate_;
    if (checkOnetime && date != -1) return Tell("Unlock( " + key + " )    ALREADY");
    const int percent = std::clamp(progress, 0, 100);
    // Only full progress marks an achievement as unlocked, and the first date stays. Progress 140
    // counts as 100 and sets the date; 60 is sent but leaves it at -1.
    if (date == -1 && percent == 100) date = JSystem::CurrentTimeMillis();
    Tell("Unlock( " + key + " / " + std::to_string(percent) + " )");
    ZelunPlugin::AchievementSend(key, percent);
}

std::string Achievement::GetKey(int achievementId) {
    const std::string id = std::to_string(achievementId);
    const auto fail = [&id](const std::string& reason) {
        Tell("GetKey( " + id + " )    [ERROR]" + reason);
        return std::string();
    };
    if (!achievementDatas_) return fail("Not Set Data");
    const int count = static_cast<int>(achievementDatas_->size());
    // The argument is the position in the table; id_ is not looked at. With three lines, 0 to 2
    // are valid.
    const bool isThere = achievementId >= 0 && achievementId < count;
    return isThere ? (*achievementDatas_)[achievementId].key_ : fail("Array Over(" + id + "/" + std::to_string(count) + ")");
}

int Achievement::GetUnlockPoint(int achievementId) {
    if (!achievementDatas_) Tell("_getUnlockPoint(" + std::to_string(achievementId) + ")    [ERROR]Not Set Data");
    return 0;
}

} // namespace lumistra
