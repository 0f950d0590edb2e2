#include "world/tables/ClerkLevels.h"

#include "world/RuleMath.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

void ClerkLevels::AddExp(GuestData& clerk, int exp) {
    constexpr int LUCK = 20; // percent that a level brings another point
    if (clerk.lv_ >= GuestData::LV_MAX2) return;
    clerk.exp_ += exp;
    clerk.expTotal_ += exp;
    while (clerk.exp_ >= GuestData::GetLvUpExp(clerk.lv_)) {
        clerk.exp_ -= GuestData::GetLvUpExp(clerk.lv_);
        ++clerk.lv_;
        for (int param = 0; param < GuestData::CLERKP_MAX; ++param)
            clerk.lvUpAddP_.At(param) += std::max(clerk.GetAddParam(param, clerk.lv_), 0);
        clerk.bonusPElse_ += RuleMath::Random(100) >= 100 - LUCK ? 2 : 1;
        clerk.Update_param();
    }
}

} // namespace lumistra
