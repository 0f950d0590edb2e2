/*
 * Works out what experience does to a clerk or to a worn item, so that the rise can be shown
 * before it is kept. The constructor notes level, experience and abilities, Add may follow many
 * times and gathers levels and points, and Apply writes the result. For a clerk, Apply adds the
 * points to those already there, so a second call would count them twice.
 */
#include "world/company/TrainingGains.h"

#include "world/UserData.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/ItemData.h"

#include <algorithm>

namespace lumistra {

TrainingGains::TrainingGains(const Ref<GuestData>& clerk, Ptr<ItemData> item) : clerk_(clerk), item_(item) {
    // Brings param_ up to date first. Otherwise an old value in before_ would later appear as a
    // gain from the training.
    if (!item) clerk->Update_param();
    level_ = firstLevel_ = item ? item->lv_ : clerk->lv_;
    exp_ = item ? item->exp_ : clerk->exp_;
    total_ = item ? item->GetExpTotal() : clerk->expTotal_;
    for (int param = 0; param < GuestData::CLERKP_MAX; ++param)
        before_[param] = item ? item->GetBaseParam(param, level_) : clerk->GetParam(param);
}

int TrainingGains::Needed() const {
    return item_ ? ItemData::GetLvUpExp(level_) : GuestData::GetLvUpExp(level_);
}

void TrainingGains::Add(std::int64_t exp) {
    if (!item_ && level_ >= GuestData::LV_MAX2) return; // things have no last level
    exp_ += exp;
    total_ += exp;
    while (exp_ >= Needed()) {
        exp_ -= Needed();
        ++level_;
        for (int param = 0; param < GuestData::CLERKP_MAX; ++param) {
            const int gain = item_ ? item_->GetBaseParam(param, level_) - item_->GetBaseParam(param, level_ - 1)
                                   : clerk_->GetAddParam(param, level_);
            points_[param] += std::max(gain, 0);
        }
    }
    CountGained();
}

void TrainingGains::AddPoints() const {
    for (int param = 0; param < GuestData::CLERKP_MAX; ++param) clerk_->lvUpAddP_.At(param) += points_[param];
}

// Mood and teamwork make more or less of the points that somebody has, so the clerk gets them for a moment.
void TrainingGains::CountGained() {
    gained_ = points_;
    if (item_) return;
    const auto had = clerk_->lvUpAddP_;
    AddPoints();
    // This overload returns the abilities without storing them, so lvUpAddP_ is all that has to be
    // put back.
    const auto after = clerk_->Update_param(clerk_->GetSatisfaction());
    clerk_->lvUpAddP_ = had;
    // Shows the effect and not the raw points: at 150 percent, 10 points on an ability of 100
    // appear as 15.
    for (int param = 0; param < GuestData::CLERKP_MAX; ++param) gained_[param] = after.At(param) - before_[param];
}

void TrainingGains::Apply() const {
    if (item_) {
        // An item's abilities follow from its level through GetBaseParam, so no points are written
        // for it.
        item_->lv_ = level_;
        item_->exp_ = Exp();
        for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_) clerk->Update_param(); // who wears it
        return;
    }
    clerk_->lv_ = level_;
    clerk_->exp_ = Exp();
    clerk_->expTotal_ = total_;
    AddPoints();
    clerk_->Update_param();
}

TrainingGains::Params TrainingGains::DrawPoints(const GuestData& clerk, int levels) {
    Params weights{}, points{};
    const GrowTypeData& growth = clerk.GetGrowTypeData();
    for (int param = 1; param < GuestData::CLERKP_MAX; ++param) weights[param] = growth.xlsInitParam_[param]; // none for strength
    int count = 0;
    for (int level = 0; level < levels; ++level) count += PointsOfLevel();
    // Each point is drawn by itself, with the growth type's values as weights: an ability with 30
    // gets three times as many as one with 10, on average.
    for (int point = 0; point < count; ++point) ++points.at(RuleMath::GetAryRateIndex2(weights));
    return points;
}

void TrainingGains::GivePoints(GuestData& clerk, const Params& points, int kept, int levels) {
    for (int param = 0; param < GuestData::CLERKP_MAX; ++param) clerk.bonusP_.At(param) += points[param];
    clerk.bonusPElse_ += kept;
    clerk.Update_param();
    // Satisfaction grows with the number of levels, so handing out points with levels at 0 adds
    // none.
    clerk.AddSatisfaction(GuestData::SATISFY_LVUPNUM, GuestData::SATISFY_DATA[GuestData::SATISFY_LVUPNUM] * levels);
}

} // namespace lumistra
