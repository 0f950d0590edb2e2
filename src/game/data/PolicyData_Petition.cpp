// What happens when the mayor is asked for a policy: it is paid with hearts or from the town's budget, and its work begins.

#include "game/data/PolicyData.h"

#include "EventIds.h"
#include "base/StringUtil.h"
#include "game/data/TownTenantData.h"
#include "game/data/TownTenantDataCategory.h"
#include "game/main/AppData.h"
#include "game/main/TextDrawing.h"
#include "game/sim/player/UserData.h"
#include "game/sim/town/MapTown.h"

#include <algorithm>

namespace lumistra {

namespace {

// The reference leads into the shared table, so a change made through it in Begin lasts. The
// tenant is used as an index without a check, so callers first make sure that it isn't negative.
TownTenantDataCategory& CategoryOf(int tenant) {
    return AppData::GetInstance().townTenantData_[tenant].GetCategory();
}
// Puts tabs between the parts, the form in which events and texts take several arguments. A part
// may itself be a joined pair: {"a", "1\t2"} gives three arguments. An empty first part leaves no
// tab, so the others move up by one.
std::string Joined(std::initializer_list<std::string> parts) {
    std::string text;
    for (const std::string& part : parts) text += (text.empty() ? "" : "\t") + part;
    return text;
}

} // namespace

// seeNew_ is set only by the call that takes the mark away; later calls change nothing.
void PolicyData::ForgetNew() {
    if (!new_) return;
    new_ = false;
    seeNew_ = true;
}

// Only asks and takes nothing. Each cost type other than the budget is paid in hearts.
bool PolicyData::CanPay() const {
    const UserData& player = UserData::GetInstance();
    return costType_ == COSTTYPE_BUDGET ? player.ChPayMayorBudget(GetPolicyCost())
                                        : player.ChPayResearchPoint(UserData::RP_HEART, GetPolicyCost());
}

// Checks and takes in one step: either the full cost goes, or nothing goes and an event names what
// is lacking.
bool PolicyData::Pay() {
    if (!CanPay()) {
        AppData::GetInstance().ExecEvent(costType_ == COSTTYPE_BUDGET ? EventIds::EVENT_NONE_TOWNBUDGET
                                                                      : EventIds::EVENT_NONE_HEART);
        return false;
    }
    if (costType_ == COSTTYPE_BUDGET)
        UserData::GetInstance().SubMayorBudget(GetPolicyCost());
    else
        UserData::GetInstance().SubResearchPoint(UserData::RP_HEART, GetPolicyCost());
    return true;
}

// The order matters: condition, payment, start. A refusal at either of the first two steps returns
// false before anything is spent or changed.
bool PolicyData::CarryOut() {
    AppData& game = AppData::GetInstance();
    if (type_ == TYPE_EXTENSION_TECHNOLOGY) {
        const TownTenantDataCategory& category = game.townTenantDataCategory_[townTenantCategory_];
        // typeValue2_ is the smallest count that will do: if it is 3, two are refused and three
        // pass.
        if (MapTown::GetTownTenantCategoryNum(category) < typeValue2_) {
            game.ExecEvent(EventIds::EVENT_POLICY_BUILDTECHNOLOGY_NOT_ENOUGH,
                           Joined({TextDrawing::LT(category.name_), TextDrawing::LT(name_)}));
            return false;
        }
    }
    // Pay has already told the player why it failed, so no second event is needed here.
    if (!Pay()) return false;
    Begin();
    return true;
}

// Neither checks nor charges; CarryOut has done both. Effects that happen once are applied here,
// next to the change of state.
void PolicyData::Begin() {
    AppData& game = AppData::GetInstance();
    const std::string name = TextDrawing::LT(name_);
    // Without a tenant the policy's own name stands in, so the events still get two arguments and
    // the table isn't read at a negative index.
    const std::string tenant = townTenant_ >= 0 ? TextDrawing::LT(game.townTenantData_[townTenant_].name_) : name;
    // The state changes first, so the event already finds the policy in its new state.
    const auto start = [&](int state, int event, const std::string& arguments) {
        ChangeState(state);
        game.ExecEvent(event, arguments);
    };
    const int rank = GetPolicyRank();
    switch (type_) {
    case TYPE_TENANT_ADD:
        if (townTenant_ >= 0) {
            TownTenantDataCategory& category = CategoryOf(townTenant_);
            category.buildDemand_ += GetPolicyValue(rank, POLICYVALUEID_TOWNBUILD_DEMAND);
            // The demand is raised before this loop, so builds that look at it meet the new value.
            // The counter only counts: 2 means two calls, zero or less means none.
            for (int i = GetPolicyValue(rank, POLICYVALUEID_TOWNBUILD_NUM); i > 0; --i)
                UserData::GetInstance().MayorAutoBuild(&category);
        }
        return start(STATE_ACTING, EventIds::EVENT_POLICY_BUILD_ACTING_START, Joined({name, tenant}));
    case TYPE_TENANT_SUB:
        // The value is added, just as in the forecast of GetExplanation, so a fall in demand has
        // to be stored as a negative number.
        if (townTenant_ >= 0) CategoryOf(townTenant_).buildDemand_ += GetPolicyValue(rank, POLICYVALUEID_TOWNBUILD_DEMAND_SUB);
        return start(STATE_ACTING, EventIds::EVENT_POLICY_REDUCTION_ACTING_START, Joined({name, tenant}));
    // This type and the festival begin with a time of preparation; the other types listed here act
    // at once.
    case TYPE_ATTENTION_ADD: return start(STATE_PRIPARE, EventIds::EVENT_POLICY_ATTRACTION_PRIPARE_START, name);
    case TYPE_FESTIVAL: return start(STATE_PRIPARE, EventIds::EVENT_POLICY_EVENT_PRIPARE_START, TextDrawing::LT(eventName_));
    case TYPE_POPULATION_UP: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_POPULARUP, name);
    case TYPE_LANDPRICE_UP: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_LANDPUP, name);
    case TYPE_GUEST_WALLET_UP: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_WALLETUP, name);
    case TYPE_GUEST_ENERGY: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_ENERGYUP, name);
    case TYPE_TOWNTENANTBUILD_SPEEDUP: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_BUILDSPEEDUP, name);
    case TYPE_EXTENSION_TECHNOLOGY: {
        TownTenantDataCategory& category = game.townTenantDataCategory_[townTenantCategory_];
        // A limit is never lowered: with 3 reached, a policy for 2 leaves 3, and one for 5 raises
        // it to 5.
        category.buildLimitLv_ = std::max(category.buildLimitLv_, typeValue1_);
        return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_BUILDTECHNOLOGY,
                     Joined({name, TextDrawing::LT(category.name_)}));
    }
    case TYPE_TAX_INCREASE:
        start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_TAXINCREASE, name);
        // Besides its lasting state this policy pays out once: with a town tax of 600, the budget
        // gets 100 right away.
        return UserData::GetInstance().AddMayorBudget(UserData::GetInstance().GetTownTax() / 6);
    case TYPE_TAX_CUT: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_TAXCUT, name);
    default: return;
    }
}

// Collects the figures that the type's text needs, fills them into explain2_ and decides whether
// explain_ goes in front. Nothing is changed, so it can be shown before the player pays.
std::string PolicyData::GetExplanation() const {
    const AppData& game = AppData::GetInstance();
    const int rank = GetPolicyRank();
    const auto value = [&](int id) { return std::to_string(GetPolicyValue(rank, id)); };
    // For values stored as negative numbers whose text speaks of a loss: -5 is shown as 5.
    const auto loss = [&](int id) { return std::to_string(-GetPolicyValue(rank, id)); };
    // The share of the category in all that the mayor builds, now and afterwards.
    const auto shares = [&](int demandId) {
        // Called only where townTenant_ isn't negative. With a demand of 10 and a value of 5, the
        // rates for 10 and for 15 are given, without touching the demand itself.
        const TownTenantDataCategory& category = CategoryOf(townTenant_);
        const int demand = category.buildDemand_;
        return Joined({std::to_string(GetTownBuildRate(category, demand)),
                       std::to_string(GetTownBuildRate(category, demand + GetPolicyValue(rank, demandId)))});
    };
    // Stays empty for types whose text has no figures, and for tenant policies without a tenant.
    std::string arguments;
    if (type_ == TYPE_TENANT_ADD && townTenant_ >= 0)
        arguments = Joined({game.townTenantData_[townTenant_].name_, value(POLICYVALUEID_TOWNBUILD_NUM),
                            shares(POLICYVALUEID_TOWNBUILD_DEMAND)});
    else if (type_ == TYPE_TENANT_SUB && townTenant_ >= 0)
        arguments = shares(POLICYVALUEID_TOWNBUILD_DEMAND_SUB);
    else if (type_ == TYPE_FESTIVAL)
        arguments = Joined({eventName_, value(POLICYVALUEID_FESTIVAL_SUCCESSRATE)});
    else if (type_ == TYPE_GUEST_WALLET_UP)
        arguments = value(POLICYVALUEID_GUEST_WALLET_UP);
    else if (type_ == TYPE_TOWNTENANTBUILD_SPEEDUP)
        arguments = std::to_string(GetPolicyValue(rank, POLICYVALUEID_BUILD_SPEED_UP) + 1);
    else if (type_ == TYPE_EXTENSION_TECHNOLOGY)
        arguments = game.townTenantDataCategory_[townTenantCategory_].name_;
    else if (type_ == TYPE_TAX_INCREASE)
        arguments = Joined({value(POLICYVALUEID_TAX_INCREASE_TAXUP), loss(POLICYVALUEID_TAX_INCREASE_WALLETDOWN)});
    else if (type_ == TYPE_TAX_CUT)
        arguments = Joined({loss(POLICYVALUEID_TAX_CUT_TAXDOWN), value(POLICYVALUEID_TAX_CUT_WALLETUP)});
    const std::string details = arguments.empty() ? TextDrawing::LT(explain2_) : TextDrawing::LT(explain2_, arguments);
    constexpr std::string_view LINE = "<br>";
    // The search comes after the arguments are filled in. Details with a break of their own stand
    // alone; otherwise "A" and "B" become "A<br>B".
    return details.find(LINE) == std::string::npos ? TextDrawing::LT(explain_).append(LINE) + details : details;
}

} // namespace lumistra
