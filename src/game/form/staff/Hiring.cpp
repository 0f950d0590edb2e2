#include "game/form/staff/Hiring.h"

#include "game/data/GuestData.h"
#include "game/main/RuleMath.h"

namespace lumistra {

int GetEmployCoinNum(int type, const GuestData& clerk) {
    if (type == SubForm::TYPE_CLERK_EMPLOY3) return clerk.starNum_ == 1 ? 0 : clerk.lv_ / 3 + 2 * clerk.starNum_;
    // The more managers, the dearer the next one.
    constexpr int LEAST = 3, MOST = 10;
    return RuleMath::Clamp(2 * GuestData::GetCategoryNum(GuestData::CATEGORY_MANAGER) + 1, LEAST, MOST);
}

} // namespace lumistra
