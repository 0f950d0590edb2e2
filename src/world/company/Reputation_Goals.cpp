// Goals of the guide that are met, and the banners that tell it one after the other.

#include "world/company/Reputation.h"

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/tables/TrophyData.h"

namespace lumistra {

// Works in two calls. The first, without setInfo, queues a banner and sets chTermOk_, which keeps
// later calls from queueing another; the second clears that mark and gives the trophy.
void Reputation::Regist_historyAchieve(TrophyData& trophyData, bool setInfo) {
    constexpr int MONTHS_TO_NEXT_TERM = 6;
    if (!setInfo) {
        if (trophyData.chTermOk_) return;
        trophyData.chTermOk_ = true;
        historyAchieveList_.push_back({0, trophyData.id_, trophyData.termIndex_, HATYPE_HISTORY, 0, 0, 0});
        if (trophyData.state_ == TrophyData::STATE_UNFINDED) trophyData.ChangeState(TrophyData::STATE_FINDED);
        return;
    }
    trophyData.chTermOk_ = false;
    AddTrophy(trophyData.GetTrophyIndex());
    // A goal whose current term is its highest value is finished for good; otherwise it rests for
    // six months.
    if (trophyData.GetTermValue() == trophyData.termModeValue_[TrophyData::IDX_MAXVALUE]) {
        trophyData.ChangeState(TrophyData::STATE_ACHIEVE_FINISH);
    } else {
        trophyData.ChangeState(TrophyData::STATE_ACHIEVE_MONTHWAIT);
        trophyData.achiveMonthWait_ = MONTHS_TO_NEXT_TERM;
    }
}

// Meeting one kind of goal may move several of them on.
std::vector<Ptr<TrophyData>> Reputation::ConfirmMetGoals() {
    TrophyData::UpdateTermValue(TrophyData::TERMMODE_DISCOVERGOODS_NUM, 0); // a new kind of shop has brought some
    constexpr bool NO_MARK = false, FOR_GOOD = true;
    const auto isOpen = [](const Ptr<TrophyData>& goal) {
        return goal->state_ == TrophyData::STATE_UNFINDED || goal->state_ == TrophyData::STATE_FINDED;
    };
    // Gathered before the checks, so that afterwards those no longer open are exactly the ones
    // that were met.
    std::vector<Ptr<TrophyData>> goals;
    for (TrophyData& goal : AppData::GetInstance().tables.trophyData_)
        if (!goal.Check(TrophyData::FLAG_GUIDE_ONLY) && isOpen(&goal)) goals.push_back(&goal);
    // The state is read anew for each goal, since an earlier ChTerm for the same kind may have
    // closed it already.
    for (const Ptr<TrophyData>& goal : goals)
        if (goal->state_ == TrophyData::STATE_FINDED) TrophyData::ChTerm(goal->termMode_, NO_MARK, FOR_GOOD);
    std::erase_if(goals, isOpen); // those that are met are closed now
    // Adds the fame without the bar, and one that is still showing is hidden below.
    for (const Ptr<TrophyData>& goal : goals) AddStoreReputaion(goal->GetReputationPoint());
    if (!goals.empty()) rise_.isShown = 0; // a window tells it
    return goals;
}

void Reputation::Update_historyAchieve() {
    if (historyAchieveList_.empty()) return;
    auto& banner = historyAchieveList_.front();
    int& count = banner.count;
    // count is 0 only at a banner's first step, so the sound plays once for each.
    if (count++ == 0) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
    const bool isReputation = banner.type == HATYPE_STOREREPUTAION;
    if (Stage::Now().IsSkipPressed()) {
        if (isReputation)
            Stage::SkipTo(count, {STOREREPUTATION_ANIME[4], STOREREPUTATION_ANIME[5]});
        else if (banner.type == HATYPE_HISTORY)
            Stage::SkipTo(count, {HA_ANIME[1]});
    }
    // A goal's banner leaves at step 74, one for reputation at 86. Erasing comes last because
    // banner and count refer to the erased entry; the next banner starts at the following call.
    if (count >= (isReputation ? STOREREPUTATION_ANIME.back() : HA_ANIME.back()))
        historyAchieveList_.erase(historyAchieveList_.begin());
}

} // namespace lumistra
