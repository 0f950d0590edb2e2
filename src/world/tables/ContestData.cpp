#include "world/tables/ContestData.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

// The weights of a contest: parameters of a person, kinds of work, parameters of goods.
constexpr int FIRST_WORK = GuestData::CLERKP_MAX, FIRST_GOODS = FIRST_WORK + GuestData::CLERKW_MAX, GOODS_PARAMS = 3;

// The mean of the values i from first to last - 1, each as heavy as the contest says.
int WeightedMean(const Array<int>& weights, int first, int last, const auto& valueOf) {
    int sum = 0, weight = 0;
    for (int i = first; i < last; ++i) {
        sum += valueOf(i - first) * weights[i];
        weight += weights[i];
    }
    return weight == 0 ? 0 : sum / weight;
}

} // namespace

void ContestData::ChAllAppear() {
    AppData& game = AppData::GetInstance();
    for (ContestData& contest : game.tables.contestData_)
        if (contest.state_ == STATE_UNFINDED && game.events.CheckTermScript(contest.termsScript_))
            contest.ChangeState(STATE_FINDED);
}

int ContestData::GetContestEva(const GuestData& clerkData) const {
    return WeightedMean(evaRate_, 0, FIRST_GOODS, [&](int i) {
        return i < FIRST_WORK ? clerkData.GetParamEva(i) : clerkData.GetWorkPolicyEva(i - FIRST_WORK);
    });
}

int ContestData::GetContestEva(const GoodsData& goodsData, const Map* map) const {
    return WeightedMean(evaRate_, FIRST_GOODS, FIRST_GOODS + GOODS_PARAMS, [&](int i) { return goodsData.GetParamEva(i, map); });
}

void ContestData::SetNextPrize() {
    const int drawn = RuleMath::Random(xls_nextPrizeType_.Length());
    nextPrizeType_ = xls_nextPrizeType_[drawn];
    nextPrizeValue_ = xls_nextPrizeValue_[drawn];
}

} // namespace lumistra
