/*
 * Keeps a list of trophies in memory, in which an unlocked one carries the time of its unlocking
 * and a locked one -1. SetData has to build the list before Unlock can record anything; queries
 * then read the same times, and points follow from the grade. Ids for the store are kept apart
 * from that list and don't depend on it.
 */
#include "services/Trophy.h"

#include "base/JInteger.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "core/IntMath.h"
#include "core/Lasting.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

struct State {
    // Indexed by grade, so bronze gives 3 points and platinum 36 until SetPoints replaces them.
    std::array<int, Trophy::TROPHY_GRADE_MAX> points{3, 6, 18, 36};
    std::vector<Trophy::TrophyData> trophies;
    std::array<std::string, Trophy::LimitNum> storeIds;
};

constexpr auto& TheState = Only<State>;

void Tell(const std::string& operation, int trophyId, const char* outcome) {
    if (Config::PRINT) Log::Info("Trophy." + operation + "(" + std::to_string(trophyId) + ")" + outcome);
}

constexpr const char* NOT_SET = "    [ERROR]Not Set Data";

// Goes by position in the list, not by id_. The result is null for a negative id or one past the
// end, and a later SetData makes the pointer invalid.
Trophy::TrophyData* Find(int trophyId) {
    std::vector<Trophy::TrophyData>& trophies = TheState().trophies;
    return trophyId >= 0 && static_cast<std::size_t>(trophyId) < trophies.size() ? &trophies[trophyId] : nullptr;
}

} // namespace

// Columns count from 0, and each is tested by itself: a text with two fields sets id_ and grade_
// and leaves the rest.
void Trophy::TrophyData::Load(std::string_view text) {
    enum { ID, GRADE, HIDE, TITLE, EXPLAIN };
    const std::vector<std::string> fields = util::StringUtil::Split(text, "\t");
    if (fields.size() > ID) id_ = JInteger::ParseInt(fields[ID]);
    if (fields.size() > GRADE) grade_ = JInteger::ParseInt(fields[GRADE]);
    if (fields.size() > HIDE) hide_ = JInteger::ParseInt(fields[HIDE]) == 1;
    if (fields.size() > TITLE) title_ = fields[TITLE];
    if (fields.size() > EXPLAIN) explain_ = fields[EXPLAIN];
}

bool Trophy::IsEnable() {
    return Config::Platform() == Platforms::PS4 || Config::Platform() == Platforms::x86;
}

void Trophy::SetData(int trophyMax) {
    if (trophyMax < 1) return;
    std::vector<TrophyData>& trophies = TheState().trophies;
    // Replaces all entries, so earlier unlock times are lost. A trophyMax of 10 gives six entries
    // with ids 0 to 5.
    trophies.assign(static_cast<std::size_t>(std::min(trophyMax, LimitNum)), {});
    for (std::size_t i = 0; i < trophies.size(); ++i) trophies[i].id_ = static_cast<int>(i);
}

const std::vector<Trophy::TrophyData>& Trophy::GetData() {
    return TheState().trophies;
}

void Trophy::SetPoints(const std::vector<int>& points) {
    if (points.size() == TROPHY_GRADE_MAX)
        std::ranges::copy(points, TheState().points.begin());
    else if (Config::PRINT)
        Log::Info("Trophy.SetPoints[ERROR]    points.Length = " + std::to_string(points.size()) + "(MISMATCH)");
}

void Trophy::Unlock(int trophyId, bool checkOnetime) {
    if (trophyId >= LimitNum || !IsEnable()) return;
    TrophyData* trophy = Find(trophyId);
    if (!trophy) return Tell("Unlock", trophyId, NOT_SET);
    const bool isUnlocked = trophy->getDate_ != -1;
    // Only the first call sets the time; later ones keep it, whatever checkOnetime says.
    if (!isUnlocked) trophy->getDate_ = JSystem::CurrentTimeMillis();
    Tell("Unlock", trophyId, isUnlocked && checkOnetime ? "    ALREADY" : "");
}

bool Trophy::IsUnlock(int trophyId) {
    // Tested before the platform, so id 6 counts as unlocked even where trophies are disabled, and
    // shouldUnlock is false for it.
    if (trophyId >= LimitNum) return true;
    if (!IsEnable()) return false;
    if (const TrophyData* trophy = Find(trophyId)) return trophy->getDate_ != -1;
    Tell("IsUnlock", trophyId, NOT_SET);
    return false;
}

int Trophy::GetGradePoint(int grade) {
    // Grades wrap around: 5 becomes 1, which is 6 points by default.
    return TheState().points.at(Mod(grade, TROPHY_GRADE_MAX));
}

int Trophy::GetUnlockPoint(int trophyId) {
    if (trophyId >= LimitNum) return 0;
    if (TheState().trophies.empty()) Tell("_getUnlockPoint", trophyId, NOT_SET);
    const TrophyData* trophy = Find(trophyId);
    return trophy && trophy->getDate_ != -1 ? GetGradePoint(trophy->grade_) : 0;
}

void Trophy::StartAchievementSystem(const std::vector<std::string>& achievementIds) {
    // Ids past the sixth are dropped; a shorter list leaves the remaining places as they were.
    std::copy_n(achievementIds.begin(), std::min<std::size_t>(achievementIds.size(), LimitNum), TheState().storeIds.begin());
}

std::string Trophy::GetAchievementId(int trophyId) {
    const auto& ids = TheState().storeIds;
    return trophyId >= 0 && static_cast<std::size_t>(trophyId) < ids.size() ? ids[trophyId] : "";
}

} // namespace lumistra
