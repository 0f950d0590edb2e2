/*
 * Turns experience into levels and levels into parameter points. Each level is paid for from the
 * experience gathered, and its points depend on the clerk's stars and growth type.
 */
#include "world/tables/ClerkLevels.h"

#include "world/ByLevel.h"
#include "world/RuleMath.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

int GuestData::GetLvUpExp(int nowLv) {
    constexpr int LVUPEXP_MIN = 600, LVUPEXP_MAX = 18000, LEVEL_STEPS = LV_MAX - LV_MIN;
    return nowLv < LV_MIN ? 0 : RuleMath::Easing(LVUPEXP_MIN, LVUPEXP_MAX, LEVEL_STEPS, nowLv - 1, -80);
}

int GuestData::GetAddParam(int paramId, int lv) const {
    return GetAddParam(paramId, lv, lv - 1, GetGrowTypeData());
}

// Above level 99 each hundred levels bring half as much again.
int GuestData::GetAddParam(int paramId, int lv_now, int lv_pri, const GrowTypeData& growTypeData) const {
    const float stars = RuleMath::RateConvert(static_cast<float>(starNum_), 1, 5, 0.5f, 2.0f, true);
    const int span = static_cast<int>(stars * static_cast<float>(growTypeData.xlsInitParam_[paramId]));
    // As a difference of two running totals, the gains of single levels add up without rounding
    // drift.
    if (lv_now <= LV_MAX) return ByLevel(lv_now, 0, span) - ByLevel(lv_pri, 0, span);
    constexpr int HUNDRED = LV_MAX + 1;
    return (ByLevel(lv_now % HUNDRED, 0, span) - ByLevel(lv_pri % HUNDRED, 0, span)) / 2;
}

void ClerkLevels::AddExp(GuestData& clerk, int exp) {
    constexpr int LUCK = 20; // percent that a level brings another point
    if (clerk.lv_ >= GuestData::LV_MAX2) return;
    clerk.exp_ += exp;
    clerk.expTotal_ += exp;
    // One gain can pay for several levels. The price is that of the level being left, so it comes
    // off before the level rises.
    while (clerk.exp_ >= GuestData::GetLvUpExp(clerk.lv_)) {
        clerk.exp_ -= GuestData::GetLvUpExp(clerk.lv_);
        ++clerk.lv_;
        // At level 100 the remainders are 0 and 99, so the gain can fall below zero; the cut at 0
        // keeps earlier points.
        for (int param = 0; param < GuestData::CLERKP_MAX; ++param)
            clerk.lvUpAddP_.At(param) += std::max(clerk.GetAddParam(param, clerk.lv_), 0);
        clerk.bonusPElse_ += RuleMath::Random(100) >= 100 - LUCK ? 2 : 1;
        clerk.Update_param();
    }
}

} // namespace lumistra
