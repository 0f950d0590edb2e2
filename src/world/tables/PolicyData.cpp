#include "world/tables/PolicyData.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapchipTown.h"

#include <algorithm>

namespace lumistra {

namespace {

bool IsAtRest(const Ptr<PolicyData>& policy) {
    return policy->state_ == PolicyData::STATE_UNFINDED || policy->state_ == PolicyData::STATE_FINDED;
}

// How many the player holds or has in town; of large buildings every tile counts.
int CountTenants(const TownTenantData& tenant) {
    const auto& town = AppData::GetInstance().mapchipTown_;
    return tenant.haveNum_ + static_cast<int>(std::count_if(town.begin(), town.end(), [&](const MapchipTown& tile) {
               return tile.state_ == MapchipTown::STATE_MAIN && tile.GetTenant() == &tenant;
           }));
}

} // namespace

PolicyData::PolicyData(std::string_view line) {
    TableRow(line).Read(*this);
    Init();
}

void PolicyData::Init() {
    state_ = STATE_UNFINDED;
    new_ = false;
    hourCnt_ = 0;
    isApprovalRatingBonus_ = false;
    actCnt_ = 0;
    appearHp_ = xlsInitappearHp_;
    seeNew_ = false;
}

void PolicyData::NewGame() {
    Init();
    if (Check(FLAG_INIT)) state_ = STATE_FINDED, stateCnt_ = 0;
}

void PolicyData::ChangeState(int state) {
    if (state == STATE_ACTING) ++actCnt_;
    if (state == STATE_PRIPARE || state == STATE_ACTING || state == STATE_HIDE) hourCnt_ = 0;
    if (state_ == STATE_UNFINDED) new_ = true;
    state_ = state, stateCnt_ = 0;
}

int PolicyData::GetPolicyRank() const {
    return UserData::GetInstance().GetPolicyRank(policyType_);
}

int PolicyData::GetTownBuildRate(const TownTenantDataCategory& townTenantDataCateogry, int buildDemand) {
    buildDemand = std::max(buildDemand, 0);
    int sum = 0;
    for (TownTenantDataCategory& category : AppData::GetInstance().townTenantDataCategory_) {
        category.buildDemand_ = std::max(category.buildDemand_, 0);
        if (!category.Check(TownTenantDataCategory::FLAG_MAYORBUILD) || category.Check(TownTenantDataCategory::FLAG_ROAD))
            continue;
        sum += &category == &townTenantDataCateogry ? buildDemand : category.buildDemand_;
    }
    return sum == 0 ? 0 : buildDemand * 100 / sum;
}

bool PolicyData::ChMayorRoomPolicyListUp() const {
    if (state_ == STATE_UNFINDED || state_ == STATE_HIDE || appearHp_ > 0) return false;
    if (Check(FLAG_ONLY_MYSTORECLERK_MAYOR) && UserData::GetInstance().mayor_.isClerk == 0) return false;
    AppData& game = AppData::GetInstance();
    switch (type_) {
    case TYPE_ATTENTION_ADD: {
        if (state_ == STATE_FINISH) return false;
        int count = 0;
        for (const IntPair& pair : attractionGetTenant_) count += CountTenants(game.townTenantData_[pair[0]]);
        return count <= attractionMax_;
    }
    case TYPE_EXTENSION_TECHNOLOGY:
        return state_ != STATE_FINISH && game.townTenantDataCategory_[townTenantCategory_].buildLimitLv_ + 1 == typeValue1_;
    case TYPE_TAX_INCREASE: return IsAtRest(data_taxCut);
    case TYPE_TAX_CUT: return IsAtRest(data_taxIncrease);
    default: return true;
    }
}

void PolicyData::Update_approvalRatingBonus() {
    for (PolicyData& policy : AppData::GetInstance().policyData_) {
        const bool isOffered = policy.state_ != STATE_UNFINDED && policy.state_ != STATE_HIDE;
        policy.isApprovalRatingBonus_ = isOffered && RuleMath::Random(100) < policy.approvalRatingBonusRate_;
    }
}

bool PolicyData::IsExistNewMarkAll() {
    return std::ranges::any_of(AppData::GetInstance().policyData_,
                               [](const PolicyData& policy) { return policy.new_ && policy.ChMayorRoomPolicyListUp(); });
}

} // namespace lumistra
