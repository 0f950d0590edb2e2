// What the next rank brings.

#include "world/company/Reputation.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/UserData.h"
#include "world/tables/RankUpPrizeData.h"

namespace lumistra {

RankUpPrizeData& Reputation::GetRankUpPrizeData() const {
    return AppData::GetInstance().tables.rankUpPrizeData_[UserData::GetInstance().company.figures_.rankPrize];
}

void Reputation::SetRankUpPrizeData() {
    UserData& player = UserData::GetInstance();
    const int next = player.company.figures_.rank + 1;
    int& prize = player.company.figures_.rankPrize;
    prize = 0;
    for (const RankUpPrizeData& row : AppData::GetInstance().tables.rankUpPrizeData_)
        if (row.appearType_ == RankUpPrizeData::APPEARTYPE_FIX && row.appearGoalRank_[0] == next) {
            prize = row.id_;
            return;
        }
    constexpr bool WITH_FIXED = false;
    if (const auto prizes = GetPossiblePrizes(WITH_FIXED); !prizes.empty()) prize = OneOf(prizes)->id_;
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
        if (isFix && !includeFixData) continue;
        const int first = row.appearGoalRank_[0];
        const bool fits = isAllBelow ? first <= next : isFix ? first == next : first <= next && next <= row.appearGoalRank_[1];
        if (fits) fitting.push_back(&row);
    }
    return fitting;
}

std::vector<RankUpPrizeData*> Reputation::GetPossiblePrizes(bool includeFixData) const {
    auto prizes = GetMeetRankUpPrizeDataList(includeFixData, false);
    return prizes.empty() ? GetMeetRankUpPrizeDataList(includeFixData, true) : prizes;
}

} // namespace lumistra
