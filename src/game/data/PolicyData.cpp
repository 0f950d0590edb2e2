/*
 * Runs the life of a policy: found, prepared, acting and then hidden or finished, with its costs
 * and effects scaled by the player's rank for its type. State changes during play go through
 * ChangeState, which keeps the counters and the new mark in step. When preparation ends, a
 * festival is held or fails, and an attraction hands over its tenants; when the acting time ends,
 * the policy is hidden. The list in the mayor's room is filtered from the same state, so a change
 * there also alters what can be chosen.
 */
#include "game/data/PolicyData.h"

#include "EventIds.h"
#include "game/data/MapchipTownData.h"
#include "game/data/TownTenantData.h"
#include "game/data/TownTenantDataCategory.h"
#include "game/form/frame/SubForm.h"
#include "game/main/AppData.h"
#include "game/main/RuleMath.h"
#include "game/sim/player/UserData.h"
#include "game/sim/town/MapchipTown.h"

#include <algorithm>

namespace lumistra {

namespace {

// The starting fever of guests with energy: its lower and upper bound at the lowest and the highest rank.
constexpr std::array<IntPair, 2> POLICYVALUEID_ENERGY_INITFEVER_DATA = {{{10, 70}, {40, 90}}};

int AtRank(int rank, int lowest, int highest) {
    return RuleMath::RateConvert(rank, PolicyData::POLICYRANK_F, PolicyData::POLICYRANK_S, lowest, highest, true);
}

// The pointer must be set; the tax policies use this to look at each other.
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

// The row has to be read first, because Init copies the starting appearHp_ from it.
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
    // Sets the state directly, since ChangeState would mark the policy as new.
    if (Check(FLAG_INIT)) state_ = STATE_FINDED, stateCnt_ = 0;
}

// The old state must be tested before it is overwritten: leaving STATE_UNFINDED is what marks a
// policy as new. Entering STATE_ACTING counts as one use. stateCnt_ restarts at every call,
// hourCnt_ just for the three states named.
void PolicyData::ChangeState(int state) {
    if (state == STATE_ACTING) ++actCnt_;
    if (state == STATE_PRIPARE || state == STATE_ACTING || state == STATE_HIDE) hourCnt_ = 0;
    if (state_ == STATE_UNFINDED) new_ = true;
    state_ = state, stateCnt_ = 0;
}

int PolicyData::GetPolicyRank() const {
    return UserData::GetInstance().GetPolicyRank(policyType_);
}

int PolicyData::GetPolicyCost() const {
    return AtRank(GetPolicyRank(), cost_[0], cost_[1]);
}

// Mostly a plain function of the rank: for rankIndex 3 the wallet rises by 20 and a tax cut takes
// 20 from the tax. The success rate of festivals ignores rankIndex, and the starting fever is
// drawn anew at each call, so keep the result if it is needed twice.
int PolicyData::GetPolicyValue(int rankIndex, int policyValueId) const {
    switch (policyValueId) {
    case POLICYVALUEID_TOWNBUILD_NUM: return rankIndex < POLICYRANK_D ? 1 : rankIndex < POLICYRANK_A ? 2 : 3;
    case POLICYVALUEID_TOWNBUILD_DEMAND: return AtRank(rankIndex, 30, 100);
    case POLICYVALUEID_TOWNBUILD_DEMAND_SUB: return AtRank(rankIndex, -20, -70);
    case POLICYVALUEID_FESTIVAL_SUCCESSRATE: return UserData::GetInstance().GetEventHoldSuccessRate(*this);
    case POLICYVALUEID_GUEST_WALLET_UP: return 5 * rankIndex + 5;
    case POLICYVALUEID_BUILD_SPEED_UP: return rankIndex < POLICYRANK_C ? 1 : rankIndex < POLICYRANK_S ? 2 : 3;
    case POLICYVALUEID_TAX_INCREASE_TAXUP:
    case POLICYVALUEID_TAX_CUT_WALLETUP: return 10 * rankIndex + 10;
    case POLICYVALUEID_TAX_INCREASE_WALLETDOWN:
    case POLICYVALUEID_TAX_CUT_TAXDOWN: return -5 * rankIndex - 5;
    case POLICYVALUEID_UP_POPULAR:
    case POLICYVALUEID_UP_LANDP: return rankIndex + 3;
    case POLICYVALUEID_ENERGY_INITFEVER: {
        const auto& [low, high] = POLICYVALUEID_ENERGY_INITFEVER_DATA;
        const int least = AtRank(rankIndex, low[0], low[1]), most = AtRank(rankIndex, high[0], high[1]);
        // The 1 makes the upper bound possible: the lowest rank draws from 10 to 40, the highest
        // from 70 to 90.
        return least + RuleMath::Random(most - least + 1);
    }
    case POLICYVALUEID_ENERGY_ADDRUNRATE: return AtRank(rankIndex, 150, 300);
    default: return 0;
    }
}

// The percentage that a category would have with the given demand in place of its own: 30 against
// others of 50 and 20 gives 30. Negative demands stored in the categories are set to 0 on the way,
// also in those that are then skipped. A sum of 0 gives 0.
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

void PolicyData::Proc_pripareTimeFinish() {
    if (type_ == TYPE_FESTIVAL) HoldFestival();
    if (type_ == TYPE_ATTENTION_ADD) ReceiveTenants();
}

// The outcome is drawn once, before the windows, and goes into both of them so that they agree. A
// failed festival goes straight to STATE_HIDE and is not counted as held.
void PolicyData::HoldFestival() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    game.ExecEvent(EventIds::EVENT_POLICY_EVENT_PRIPARE_FINISH, eventName_);
    const int successRate = player.GetEventHoldSuccessRate(*this);
    // Random gives 0 to 99, so a rate of 70 fails for the 30 values from 70 on, and a rate of 100
    // cannot fail.
    const bool fails = RuleMath::Random(100) >= successRate;
    const auto open = [this, fails](int type) {
        const Ref<SubForm> window = SubForm::Make(type);
        window->policyData_ = this;
        window->value1_ = fails;
        AppData::Push(window);
    };
    open(SubForm::TYPE_EVENT_FESTIVAL_ANNOUNCE);
    if (fails) return ChangeState(STATE_HIDE);

    open(SubForm::TYPE_EVENT_FESTIVAL_HOLD);
    ChangeState(STATE_ACTING);
    // A festival without a venue is over with its windows; otherwise people are registered for
    // every tile that shows the venue.
    if (townTenant_ == -1) return;
    const int venue = game.townTenantData_[townTenant_].mapchip_;
    for (const MapchipTown& tile : game.mapchipTown_)
        if (tile.mapchipDataId_ == venue) player.RegistEventPeopleList(*this, tile);
}

void PolicyData::ReceiveTenants() {
    AppData& game = AppData::GetInstance();
    game.ExecEvent(EventIds::EVENT_POLICY_ATTRACTION_PRIPARE_FINISH);
    for (const auto& [tenant, count] : attractionGetTenant_) {
        const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_EVENT_GET_TOWNTENANT);
        window->townTenantData_ = &game.townTenantData_[tenant];
        window->value1_ = count;
        AppData::Push(window);
    }
    // Counted by hand, as ChangeState counts just the entry into STATE_ACTING and an attraction
    // skips that state.
    ++actCnt_;
    ChangeState(STATE_HIDE);
}

void PolicyData::Proc_actingTimeFinish() {
    if (type_ == TYPE_FESTIVAL) {
        AppData& game = AppData::GetInstance();
        UserData& player = UserData::GetInstance();
        game.ExecEvent(EventIds::EVENT_POLICY_EVENT_ACTING_FINISH, eventName_ + "\t" + game.Text(AppData::SAVES_NAME));
        // Entries of both lists carry the id of their policy, so other festivals that run at the
        // same time keep theirs.
        const auto belongsToThis = [this](const Arrivals::EventPeople& entry) {
            return entry[Arrivals::EVENTPEOPLEP_POLICYDATA] == id_;
        };
        std::erase_if(player.eventPeopleList_, belongsToThis);
        std::erase_if(player.eventPolicyList_, belongsToThis);
    }
    ChangeState(STATE_HIDE);
}

// State, appearHp_ and the mayor are checked for every type; then the type adds its own condition.
bool PolicyData::ChMayorRoomPolicyListUp() const {
    if (state_ == STATE_UNFINDED || state_ == STATE_HIDE || appearHp_ > 0) return false;
    if (Check(FLAG_ONLY_MYSTORECLERK_MAYOR) && UserData::GetInstance().mayorP_[Mayor::MAYORP_MAYORISCLERK] == 0) return false;
    AppData& game = AppData::GetInstance();
    switch (type_) {
    case TYPE_ATTENTION_ADD: {
        if (state_ == STATE_FINISH) return false;
        int count = 0;
        // Sums over all tenants of the attraction, held or built, so it drops out of the list once
        // they exceed the maximum together.
        for (const IntPair& pair : attractionGetTenant_) count += CountTenants(game.townTenantData_[pair[0]]);
        return count <= attractionMax_;
    }
    case TYPE_EXTENSION_TECHNOLOGY:
        // Just the next level is offered: with a limit of 2, the policy whose typeValue1_ is 3.
        return state_ != STATE_FINISH && game.townTenantDataCategory_[townTenantCategory_].buildLimitLv_ + 1 == typeValue1_;
    // A tax rise and a tax cut exclude each other: one is offered while the other is not under
    // way.
    case TYPE_TAX_INCREASE: return IsAtRest(data_taxCut);
    case TYPE_TAX_CUT: return IsAtRest(data_taxIncrease);
    default: return true;
    }
}

void PolicyData::Update_approvalRatingBonus() {
    for (PolicyData& policy : AppData::GetInstance().policyData_) {
        const bool isOffered = policy.state_ != STATE_UNFINDED && policy.state_ != STATE_HIDE;
        // Every policy gets a fresh result, so an old bonus ends here, also for policies that are
        // not on offer.
        policy.isApprovalRatingBonus_ = isOffered && RuleMath::Random(100) < policy.approvalRatingBonusRate_;
    }
}

// A new policy that the list would leave out does not count, or the mark would point to something
// the player cannot find.
bool PolicyData::IsExistNewMarkAll() {
    return std::ranges::any_of(AppData::GetInstance().policyData_,
                               [](const PolicyData& policy) { return policy.new_ && policy.ChMayorRoomPolicyListUp(); });
}

} // namespace lumistra
