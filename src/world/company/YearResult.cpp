/*
 * Judges a finished year. InRanking turns the profit into a rank and a bonus; Staff, ScoresOf and
 * BestOf go from the list of clerks to the best of them; Record keeps the points as high scores.
 * ScoresOf reads the yearly work counts that Close sets to 0, so it has to run before Close.
 */
#include "world/company/YearResult.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

namespace lumistra {

YearResult::Place YearResult::InRanking(std::int64_t profit) {
    constexpr int WHOLE = 100;
    const auto& ranking = AppData::GetInstance().tables.yearRanking_;
    // A place between two rows needs two; with fewer, rank and bonus are 0.
    if (ranking.Length() < 2) return {};
    // Looks for the pair of rows around the profit, so the table must rise by profit. With rows at
    // 0, 100 and 500, a profit of 100 moves on to row 2 and is placed between 100 and 500. Beyond
    // the last row, the last pair is used.
    int row = 1;
    while (row < ranking.Length() - 1 && profit >= ranking[row].profit) ++row;
    const auto &below = ranking[row - 1], &above = ranking[row];
    const auto between = [&](int from, int to) { return RuleMath::RateConvert(profit, below.profit, above.profit, from, to); };
    // The bonus is cut to whole hundreds: 12345 becomes 12300.
    return {static_cast<int>(between(below.rank, above.rank)), between(below.bonus, above.bonus) / WHOLE * WHOLE};
}

void YearResult::KeepBest(const Place& place) {
    int& record = UserData::GetInstance().company.figures_.yearRank;
    // The smaller rank is the better one.
    record = std::min(record, place.rank);
}

void YearResult::TakeBonus(std::int64_t bonus) {
    AppData::GetInstance().save.AddMoney(bonus, Purse::RECORD_ID_EVENT);
    ++UserData::GetInstance().company.figures_.badges;
}

YearResult::StaffList YearResult::Staff() {
    StaffList staff;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Weak<GuestData>& slot : map->clerkDatas_)
            if (const Ref<GuestData> clerk = slot.Lock(); clerk && clerk->map_) staff.push_back(clerk);
    // Nobody is listed twice: the loop above takes only those with a shop, this one only those
    // without.
    for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_)
        if (!clerk->map_) staff.push_back(clerk);
    return staff;
}

std::vector<int> YearResult::ScoresOf(const StaffList& staff) {
    constexpr std::array<float, GuestData::CLERKW_MAX> WEIGHTS = {0.2f, 0.2f, 0.4f, 0.1f, 0.2f}; // by GuestData::CLERKW_...
    // The five weights add up to this, so a clerk with a count of 10 in each kind comes out at
    // about 10.
    constexpr float SUM_OF_WEIGHTS = 1.1f;
    std::vector<int> scores;
    for (const Ref<GuestData>& clerk : staff) {
        float work = 0;
        for (std::size_t kind = 0; kind < WEIGHTS.size(); ++kind)
            work += WEIGHTS[kind] * static_cast<float>(clerk->workPolicyCnt_[kind][GuestData::CLERKWPOLICYIDX_CNT_YEAR]);
        scores.push_back(ToInt(work / SUM_OF_WEIGHTS));
    }
    // The mean below divides by the count.
    if (scores.empty()) return scores;

    const int count = static_cast<int>(scores.size());
    // Mean and deviation are fixed before the last loop overwrites the scores. For 10, 20 and 30
    // the mean is 20 and the deviation about 8.2.
    const int mean = std::accumulate(scores.begin(), scores.end(), 0) / count;
    float variance = 0;
    for (const int score : scores) variance += static_cast<float>(score - mean) * static_cast<float>(score - mean);
    const float deviation = std::sqrt(variance / static_cast<float>(count));
    for (int& score : scores) score = std::clamp(RuleMath::ScoreAmong(score, mean, deviation), 0, 100);
    return scores;
}

// Of several with the highest score the one who heads the list, or else the last one.
Ref<GuestData> YearResult::BestOf(const StaffList& staff) {
    if (staff.empty()) return nullptr;
    const std::vector<int> scores = ScoresOf(staff);
    const int top = std::ranges::max(scores);
    // Scores of 90, 70, 90 give the first clerk, but 70, 90, 90 the third. The search from the
    // back always ends, as top is one of the scores.
    if (scores.front() == top) return staff.front();
    std::size_t best = scores.size() - 1;
    while (scores[best] != top) --best;
    return staff[best];
}

void YearResult::Close(const StaffList& staff) {
    for (const Ref<GuestData>& clerk : staff) clerk->career_.lastYearScore = clerk->workYearScore_;
    // Goes over the whole staff, not just the given list, and leaves the counts other than the
    // yearly one.
    for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_)
        for (auto& count : clerk->workPolicyCnt_) count[GuestData::CLERKWPOLICYIDX_CNT_YEAR] = 0;
}

std::int64_t YearPoints::Sales() {
    return GameClock::lastYear.income + UserData::GetInstance().staff.leaveStoreSale_;
}

void YearPoints::Record(std::int64_t points) {
    AppData& game = AppData::GetInstance();
    // A tie leaves the name and score of the earlier record.
    if (game.system.GetHighScore() < points) {
        game.system.Text(SystemSave::SYSSAVES_HIGHSCORE_NAME) = game.save.Text(GameSave::SAVES_NAME);
        game.system.SetHighScore(points);
    }
    // A reference into the system save, so the assignment is what stores the new best. The -1 of
    // an unplayed town loses to any score from 0 up.
    std::int64_t& best = BestIn(UserData::GetInstance().mayor.GetTownMapData());
    best = std::max(best, points);
    TrophyData::Report(TrophyData::TERMMODE_PLAYPOINT, points);
}

std::int64_t& YearPoints::BestIn(const TownMapData& town) {
    constexpr int TOWNS = 10;
    // The last digit of the town's id picks the slot: id 12 uses slot 2.
    return AppData::GetInstance().system.Long(
        static_cast<SystemSave::SysSaveLong>(SystemSave::SYSSAVEL_TOWNMAP_HIGHSCORE00 + town.id_ % TOWNS));
}

} // namespace lumistra
