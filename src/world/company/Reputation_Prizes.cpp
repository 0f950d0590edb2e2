// What the next rank brings.

#include "world/company/Reputation.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/UserData.h"
#include "world/tables/RankUpPrizeData.h"

namespace lumistra {

namespace {

// A fixed prize comes with its own rank, others with those between their bounds. With isAllBelow also what could have come with
// any lower rank.
bool MayComeWith(const RankUpPrizeData& prize, int rank, bool isAllBelow) {
    const int first = prize.appearGoalRank_[0];
    if (isAllBelow) return first <= rank;
    if (prize.appearType_ == RankUpPrizeData::APPEARTYPE_FIX) return first == rank;
    return first <= rank && rank <= prize.appearGoalRank_[1];
}

} // namespace

RankUpPrizeData& Reputation::GetRankUpPrizeData() const {
    return AppData::GetInstance().tables.rankUpPrizeData_[UserData::GetInstance().company.figures_.rankPrize];
}

// The fixed prize of the next rank, or else one of those that may come with it.
void Reputation::SetRankUpPrizeData() {
    Company::Figures& company = UserData::GetInstance().company.figures_;
    const int next = company.rank + 1;
    int& prize = company.rankPrize;
    prize = 0;
    for (const RankUpPrizeData& row : AppData::GetInstance().tables.rankUpPrizeData_)
        if (row.appearType_ == RankUpPrizeData::APPEARTYPE_FIX && row.appearGoalRank_[0] == next) {
            prize = row.id_;
            return;
        }
    constexpr bool FIXED_TOO = false;
    if (const auto prizes = GetPossiblePrizes(FIXED_TOO); !prizes.empty()) prize = OneOf(prizes)->id_;
}

void Reputation::RiseInRank() {
    AppData::GetInstance().events.ExecuteScript(GetRankUpPrizeData().execsScript_);
    ++UserData::GetInstance().company.figures_.rank;
    SetRankUpPrizeData();
}

std::vector<RankUpPrizeData*> Reputation::GetMeetRankUpPrizeDataList(bool includeFixData, bool isAllBelow) const {
    const int next = UserData::GetInstance().company.figures_.rank + 1;
    std::vector<RankUpPrizeData*> fitting;
    for (RankUpPrizeData& row : AppData::GetInstance().tables.rankUpPrizeData_) {
        const bool isFix = row.appearType_ == RankUpPrizeData::APPEARTYPE_FIX;
        if ((includeFixData || !isFix) && MayComeWith(row, next, isAllBelow)) fitting.push_back(&row);
    }
    return fitting;
}

std::vector<RankUpPrizeData*> Reputation::GetPossiblePrizes(bool includeFixData) const {
    auto prizes = GetMeetRankUpPrizeDataList(includeFixData, false);
    return prizes.empty() ? GetMeetRankUpPrizeDataList(includeFixData, true) : prizes;
}

} // namespace lumistra
