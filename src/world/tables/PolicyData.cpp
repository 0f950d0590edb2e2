/*
 * Keeps a policy's counters in step with its state and works out figures over whole tables: a
 * category's share of the building demand, this month's approval bonuses and whether a new policy
 * is on offer.
 */
#include "world/tables/PolicyData.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/UserData.h"
#include "world/tables/TownTenantDataCategory.h"

#include <algorithm>

namespace lumistra {

void PolicyData::Init() {
    FoundRow::Init();
    hourCnt_ = 0;
    isApprovalRatingBonus_ = false;
    actCnt_ = 0;
    appearHp_ = xlsInitappearHp_;
    seeNew_ = false;
}

void PolicyData::ChangeState(int state) {
    if (state == STATE_ACTING) ++actCnt_;
    // Being found or finished leaves the hours running on; these three states count from 0.
    if (state == STATE_PRIPARE || state == STATE_ACTING || state == STATE_HIDE) hourCnt_ = 0;
    FoundRow::ChangeState(state);
}

int PolicyData::GetPolicyRank() const {
    return UserData::GetInstance().mayor.GetPolicyRank(policyType_);
}

int PolicyData::GetTownBuildRate(const TownTenantDataCategory& townTenantDataCateogry, int buildDemand) {
    buildDemand = std::max(buildDemand, 0);
    int sum = 0;
    for (TownTenantDataCategory& category : AppData::GetInstance().tables.townTenantDataCategory_) {
        category.buildDemand_ = std::max(category.buildDemand_, 0); // petitions may have taken more than there was
        if (!category.Check(TownTenantDataCategory::FLAG_MAYORBUILD) || category.Check(TownTenantDataCategory::FLAG_ROAD))
            continue;
        // The category asked about enters with the given demand instead of its stored one: 30
        // beside others of 90 gives 30 * 100 / 120 = 25. It is recognised by its address, so it
        // must be the table's row, not a copy.
        sum += &category == &townTenantDataCateogry ? buildDemand : category.buildDemand_;
    }
    return sum == 0 ? 0 : buildDemand * 100 / sum;
}

void PolicyData::Update_approvalRatingBonus() {
    for (PolicyData& policy : AppData::GetInstance().tables.policyData_) {
        const bool isOffered = policy.state_ != STATE_UNFINDED && policy.state_ != STATE_HIDE;
        policy.isApprovalRatingBonus_ = isOffered && Happens(policy.approvalRatingBonusRate_);
    }
}

bool PolicyData::IsExistNewMarkAll() {
    return std::ranges::any_of(AppData::GetInstance().tables.policyData_,
                               [](const PolicyData& policy) { return policy.new_ && policy.ChMayorRoomPolicyListUp(); });
}

} // namespace lumistra
