// What the mayor is asked for, and what it does to the town: a petition is paid with hearts or from the town's budget, its work
// begins, and some of it brings a festival or a facility at the end. In the code it is a policy.

#include "world/tables/PolicyData.h"

#include "EventIds.h"
#include "core/Finally.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/events/Stage.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/TownBuildings.h"

#include <algorithm>
#include <array>
#include <limits>

namespace lumistra {

namespace {

// The starting fever of guests with energy: its lower and upper bound at the lowest and the highest rank.
constexpr std::array<Range, 2> POLICYVALUEID_ENERGY_INITFEVER_DATA = {{{10, 70}, {40, 90}}};

// Carries a rank over to a value between the two ends of the range, the first end belonging to the
// lowest rank and the second to the highest. A range may also run downwards, as {-20, -70} does
// for the demand that a reduction takes away.
int AtRank(int rank, const Range& range) {
    return range.At(rank, PolicyData::POLICYRANK_F, PolicyData::POLICYRANK_S);
}

// The index is used unchecked, so a caller has to rule out a negative townTenant_ first, as Begin
// and GetExplanation do.
TownTenantDataCategory& CategoryOf(int tenant) {
    return AppData::GetInstance().tables.townTenantData_[tenant].GetCategory();
}

// The petition has paid for it, whatever the town's budget has left.
void BuildWhatIsPaid(TownTenantDataCategory& category) {
    Mayor& mayor = UserData::GetInstance().mayor;
    // This has to be a named local. It lives to the end of the function and so covers the call
    // below, while a temporary would be gone before the building starts.
    const Changed unlimited(mayor.mayor_.budget, std::numeric_limits<int>::max());
    mayor.MayorAutoBuild(&category);
}

// The tab separates the arguments of a text. An empty part in the middle keeps its place, so A,
// nothing, B becomes A, two tabs, B. An empty first part leaves no tab, and the next part then
// moves to the front. A part may itself be a joined text, and its tabs then count as further
// separators.
std::string Joined(std::initializer_list<std::string> parts) {
    std::string text;
    for (const std::string& part : parts) text += (text.empty() ? "" : "\t") + part;
    return text;
}

// Work in preparation, work under way and a hidden petition are all not at rest. As a finished
// petition goes to STATE_HIDE, its opposite stays off the list until that state has been left
// again.
bool IsAtRest(const Ptr<PolicyData>& policy) {
    return policy->state_ == PolicyData::STATE_UNFINDED || policy->state_ == PolicyData::STATE_FINDED;
}

// How many the player holds or has in town; of large buildings every tile counts.
int CountTenants(const TownTenantData& tenant) {
    return tenant.haveNum_ +
           static_cast<int>(std::ranges::count_if(AppData::GetInstance().world.mapchipTown_, [&](const MapchipTown& tile) {
               return tile.state_ == MapchipTown::STATE_MAIN && tile.GetTenant() == &tenant;
           }));
}

} // namespace

// --- Whether it is offered

bool PolicyData::ChMayorRoomPolicyListUp() const {
    // A petition that still has appearHp_ left has not come up yet, whatever its type, so this
    // comes before the rules of the types.
    if (state_ == STATE_UNFINDED || state_ == STATE_HIDE || appearHp_ > 0) return false;
    if (Check(FLAG_ONLY_MYSTORECLERK_MAYOR) && UserData::GetInstance().mayor.mayor_.isClerk == 0) return false;
    AppData& game = AppData::GetInstance();
    switch (type_) {
    case TYPE_ATTENTION_ADD: {
        if (state_ == STATE_FINISH) return false; // no rule finishes one yet
        int count = 0;
        // The first number of a pair is the tenant, the second how many of it arrive. Here the
        // first alone matters, and the sum runs over all tenants that the petition brings.
        for (const IntPair& pair : attractionGetTenant_) count += CountTenants(game.tables.townTenantData_[pair[0]]);
        // The limit itself is still allowed: with attractionMax_ at 2, a count of 2 is offered and
        // a count of 3 is not.
        return count <= attractionMax_;
    }
    case TYPE_EXTENSION_TECHNOLOGY:
        // Levels come one at a time. While the category's limit is 2, the petition for level 3 is
        // listed and the one for level 4 has to wait.
        return state_ != STATE_FINISH &&
               game.tables.townTenantDataCategory_[townTenantCategory_].buildLimitLv_ + 1 == typeValue1_;
    // The two tax petitions shut each other out: neither is listed while the other is at work.
    case TYPE_TAX_INCREASE: return IsAtRest(data_taxCut);
    case TYPE_TAX_CUT: return IsAtRest(data_taxIncrease);
    default: return true;
    }
}

// --- What it costs and changes

int PolicyData::GetPolicyCost() const {
    // The cost is worked out anew from the current rank at each call. The check and the payment
    // agree because the rank stays the same between them.
    return AtRank(GetPolicyRank(), cost_);
}

// Gives one effect of a petition at a rank, and 0 for an id without a rule. Losses come out
// negative, so callers add them as they are, and only the explanation turns the sign round.
int PolicyData::GetPolicyValue(int rankIndex, int policyValueId) const {
    // Each comparison adds 0 or 1, which gives 1 below the first rank, 2 from there on and 3 from
    // the second rank. For the number of buildings, rank D is the first with 2 and rank A the
    // first with 3.
    const auto oneToThree = [rankIndex](int forTwo, int forThree) { return 1 + (rankIndex >= forTwo) + (rankIndex >= forThree); };
    switch (policyValueId) {
    case POLICYVALUEID_TOWNBUILD_NUM: return oneToThree(POLICYRANK_D, POLICYRANK_A);
    case POLICYVALUEID_TOWNBUILD_DEMAND: return AtRank(rankIndex, {30, 100});
    case POLICYVALUEID_TOWNBUILD_DEMAND_SUB: return AtRank(rankIndex, {-20, -70});
    // The mayor works this one out from the petition itself, so rankIndex has no part in it.
    // HoldFestival draws against the same rate, which keeps the explanation true to the outcome.
    case POLICYVALUEID_FESTIVAL_SUCCESSRATE: return UserData::GetInstance().mayor.GetEventHoldSuccessRate(*this);
    case POLICYVALUEID_GUEST_WALLET_UP: return 5 * rankIndex + 5;
    case POLICYVALUEID_BUILD_SPEED_UP: return oneToThree(POLICYRANK_C, POLICYRANK_S);
    // What one side gains is twice what the other loses: at rankIndex 2 an increase brings 30 and
    // takes 15 from the wallets, and a cut does the reverse.
    case POLICYVALUEID_TAX_INCREASE_TAXUP:
    case POLICYVALUEID_TAX_CUT_WALLETUP: return 10 * rankIndex + 10;
    case POLICYVALUEID_TAX_INCREASE_WALLETDOWN:
    case POLICYVALUEID_TAX_CUT_TAXDOWN: return -5 * rankIndex - 5;
    case POLICYVALUEID_UP_POPULAR:
    case POLICYVALUEID_UP_LANDP: return rankIndex + 3;
    case POLICYVALUEID_ENERGY_INITFEVER: {
        const auto& [lower, upper] = POLICYVALUEID_ENERGY_INITFEVER_DATA;
        // Both bounds rise with the rank and the value is then drawn between them: 10 to 40 at the
        // lowest rank, 70 to 90 at the highest. Two calls can differ, so a caller that needs the
        // same value twice must keep it.
        return Range{AtRank(rankIndex, lower), AtRank(rankIndex, upper)}.Draw();
    }
    case POLICYVALUEID_ENERGY_ADDRUNRATE: return AtRank(rankIndex, {150, 300});
    default: return 0;
    }
}

void PolicyData::ForgetNew() {
    // Without this, a petition that was never new would also be marked in seeNew_.
    if (!new_) return;
    new_ = false;
    seeNew_ = true;
}

// Asks without spending anything, so it can be called at any time. Both purses are asked for the
// same cost.
bool PolicyData::CanPay() const {
    const UserData& player = UserData::GetInstance();
    return costType_ == COSTTYPE_BUDGET ? player.mayor.ChPayMayorBudget(GetPolicyCost())
                                        : player.purse.ChPayResearchPoint(Purse::RP_HEART, GetPolicyCost());
}

// Takes the whole cost or nothing. When it is too much, the player is told which of the two is
// short and false comes back.
bool PolicyData::Pay() {
    const bool isBudget = costType_ == COSTTYPE_BUDGET;
    if (!CanPay()) {
        AppData::GetInstance().events.ExecEvent(isBudget ? EventIds::EVENT_NONE_TOWNBUDGET : EventIds::EVENT_NONE_HEART);
        return false;
    }
    if (isBudget)
        UserData::GetInstance().mayor.SubMayorBudget(GetPolicyCost());
    else
        UserData::GetInstance().purse.SubResearchPoint(Purse::RP_HEART, GetPolicyCost());
    return true;
}

// The way in for a petition that the player grants: conditions first, then the payment, then the
// work. False means that nothing was paid and nothing has begun.
bool PolicyData::CarryOut() {
    AppData& game = AppData::GetInstance();
    if (type_ == TYPE_EXTENSION_TECHNOLOGY) {
        const TownTenantDataCategory& category = game.tables.townTenantDataCategory_[townTenantCategory_];
        // Here typeValue2_ is how many facilities of the category the town must have. It is
        // checked before Pay, so a refusal costs nothing.
        if (MapTown::GetTownTenantCategoryNum(category) < typeValue2_) {
            game.events.ExecEvent(EventIds::EVENT_POLICY_BUILDTECHNOLOGY_NOT_ENOUGH, Joined({category.name_, name_}));
            return false;
        }
    }
    if (!Pay()) return false;
    Begin();
    return true;
}

// Starts the work without asking for payment, which CarryOut has already taken. Effects on demand,
// buildings and limits happen here at once, and the state decides which of the two Proc methods
// ends the work later.
void PolicyData::Begin() {
    AppData& game = AppData::GetInstance();
    // A petition without a tenant of its own puts its own name in that place of the text.
    const std::string& tenant = townTenant_ >= 0 ? game.tables.townTenantData_[townTenant_].name_ : name_;
    const auto start = [&](int state, int event, const std::string& arguments) {
        // The state changes before the event, so whatever the event sets off finds the petition
        // already at work.
        ChangeState(state);
        game.events.ExecEvent(event, arguments);
    };
    const int rank = GetPolicyRank();
    switch (type_) {
    case TYPE_TENANT_ADD:
        if (townTenant_ >= 0) {
            TownTenantDataCategory& category = CategoryOf(townTenant_);
            // The demand rises before the building starts and stays raised afterwards. At the
            // lowest rank this is 30 more demand and one round of building, at the highest 100
            // more and three rounds.
            category.buildDemand_ += GetPolicyValue(rank, POLICYVALUEID_TOWNBUILD_DEMAND);
            for (int i = GetPolicyValue(rank, POLICYVALUEID_TOWNBUILD_NUM); i > 0; --i) BuildWhatIsPaid(category);
            UserData::GetInstance().town.Update_storeList(); // it may stand on a free plot now
        }
        return start(STATE_ACTING, EventIds::EVENT_POLICY_BUILD_ACTING_START, Joined({name_, tenant}));
    case TYPE_TENANT_SUB:
        // The value is negative already, so adding it lowers the demand.
        if (townTenant_ >= 0) CategoryOf(townTenant_).buildDemand_ += GetPolicyValue(rank, POLICYVALUEID_TOWNBUILD_DEMAND_SUB);
        return start(STATE_ACTING, EventIds::EVENT_POLICY_REDUCTION_ACTING_START, Joined({name_, tenant}));
    // Arriving tenants and festivals need a time of preparation first. Proc_pripareTimeFinish
    // takes them further.
    case TYPE_ATTENTION_ADD: return start(STATE_PRIPARE, EventIds::EVENT_POLICY_ATTRACTION_PRIPARE_START, name_);
    case TYPE_FESTIVAL: return start(STATE_PRIPARE, EventIds::EVENT_POLICY_EVENT_PRIPARE_START, eventName_);
    case TYPE_POPULATION_UP: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_POPULARUP, name_);
    case TYPE_LANDPRICE_UP: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_LANDPUP, name_);
    case TYPE_GUEST_WALLET_UP: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_WALLETUP, name_);
    case TYPE_GUEST_ENERGY: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_ENERGYUP, name_);
    case TYPE_TOWNTENANTBUILD_SPEEDUP: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_BUILDSPEEDUP, name_);
    case TYPE_EXTENSION_TECHNOLOGY: {
        TownTenantDataCategory& category = game.tables.townTenantDataCategory_[townTenantCategory_];
        // The larger of the two is kept, so a limit that is already higher does not fall.
        category.buildLimitLv_ = std::max(category.buildLimitLv_, typeValue1_);
        return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_BUILDTECHNOLOGY, Joined({name_, category.name_}));
    }
    case TYPE_TAX_INCREASE:
        start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_TAXINCREASE, name_);
        return UserData::GetInstance().mayor.AddMayorBudget(TownBuildings().GetMayorWindowTax() / 6); // of two months, at once
    case TYPE_TAX_CUT: return start(STATE_ACTING, EventIds::EVENT_POLICY_ACTING_START_TAXCUT, name_);
    default: return;
    }
}

// --- The end of its work

void PolicyData::Proc_pripareTimeFinish() {
    // Begin puts just these two types into preparation. For any other type nothing happens here.
    if (type_ == TYPE_FESTIVAL) HoldFestival();
    if (type_ == TYPE_ATTENTION_ADD) ReceiveTenants();
}

void PolicyData::HoldFestival() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    game.events.ExecEvent(EventIds::EVENT_POLICY_EVENT_PRIPARE_FINISH, eventName_);
    // Drawn once and kept, so that the venue and the state of the petition follow the same
    // outcome.
    const bool fails = !Happens(player.mayor.GetEventHoldSuccessRate(*this));
    Stage::Now().FestivalVenue(*this, fails);
    // A failed festival skips the acting time: no visitors are registered and there is nothing to
    // clear away later.
    if (fails) return ChangeState(STATE_HIDE);

    Stage::Now().FestivalBegins(*this);
    ChangeState(STATE_ACTING);
    // Without a venue of its own the festival runs all the same, but no tile draws visitors to it.
    if (townTenant_ == -1) return;
    const int venue = game.tables.townTenantData_[townTenant_].mapchip_;
    // Each tile with the venue's mapchip is registered, so a venue that stands in town twice draws
    // visitors to both.
    for (const MapchipTown& tile : game.world.mapchipTown_)
        if (tile.mapchipDataId_ == venue) player.arrivals.RegistEventPeopleList(*this, tile);
}

void PolicyData::CelebrateFestival() {
    // The difficulty, from 0 to 1000, is carried over to the given span: 20 to 30 for the
    // reputation and 30 to 100 for the customer value. A harder festival brings more of both.
    const auto share = [this](int least, int most) { return RuleMath::RateConvert(eventHoldDifficult_, 0, 1000, least, most); };
    UserData::GetInstance().reputation.Regist_historyAchieveStoreReputation(share(20, 30), TrophyData::REPUTATION_ADD_SHELF);
    UserData::GetInstance().company.AddFullCustomerValue(share(30, 100));
    TrophyData::Report(TrophyData::TERMMODE_EVENTHOLD_NUM, 1);
}

void PolicyData::ReceiveTenants() {
    AppData& game = AppData::GetInstance();
    game.events.ExecEvent(EventIds::EVENT_POLICY_ATTRACTION_PRIPARE_FINISH);
    // The tenants are handed over in the numbers of the pairs. There is no acting time after this,
    // so the petition is hidden straight away.
    for (const auto& [tenant, count] : attractionGetTenant_) Stage::Now().Facility(game.tables.townTenantData_[tenant], count);
    ++actCnt_;
    ChangeState(STATE_HIDE);
}

void PolicyData::Proc_actingTimeFinish() {
    if (type_ == TYPE_FESTIVAL) {
        AppData& game = AppData::GetInstance();
        UserData& player = UserData::GetInstance();
        game.events.ExecEvent(EventIds::EVENT_POLICY_EVENT_ACTING_FINISH,
                              eventName_ + "\t" + game.save.Text(GameSave::SAVES_NAME));
        // The entries that HoldFestival registered are found by the petition's id, so visitors of
        // another festival stay in the lists.
        const auto belongsToThis = [this](const Arrivals::EventPeople& entry) { return entry.policy == id_; };
        std::erase_if(player.arrivals.eventPeopleList_, belongsToThis);
        std::erase_if(player.arrivals.eventPolicyList_, belongsToThis);
    }
    ChangeState(STATE_HIDE);
}

// --- What it tells

std::string PolicyData::GetExplanation() const {
    const AppData& game = AppData::GetInstance();
    const int rank = GetPolicyRank();
    const auto value = [&](int id) { return std::to_string(GetPolicyValue(rank, id)); };
    // The texts speak of a loss as a plain number, so -15 is told as 15.
    const auto loss = [&](int id) { return std::to_string(-GetPolicyValue(rank, id)); };
    // The share of the category in all that the mayor builds, now and afterwards.
    const auto shares = [&](int demandId) {
        // The demand with the petition is only tried out here, and the category keeps its own. The
        // result is two arguments in one text, which become the last two of four when a new tenant
        // is explained.
        const TownTenantDataCategory& category = CategoryOf(townTenant_);
        const int demand = category.buildDemand_;
        return Joined({std::to_string(GetTownBuildRate(category, demand)),
                       std::to_string(GetTownBuildRate(category, demand + GetPolicyValue(rank, demandId)))});
    };
    std::string arguments;
    if (type_ == TYPE_TENANT_ADD && townTenant_ >= 0)
        arguments = Joined({game.tables.townTenantData_[townTenant_].name_, value(POLICYVALUEID_TOWNBUILD_NUM),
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
        arguments = game.tables.townTenantDataCategory_[townTenantCategory_].name_;
    else if (type_ == TYPE_TAX_INCREASE)
        arguments = Joined({value(POLICYVALUEID_TAX_INCREASE_TAXUP), loss(POLICYVALUEID_TAX_INCREASE_WALLETDOWN)});
    else if (type_ == TYPE_TAX_CUT)
        arguments = Joined({loss(POLICYVALUEID_TAX_CUT_TAXDOWN), value(POLICYVALUEID_TAX_CUT_WALLETUP)});
    // A type without arguments leaves them empty, and its text is then fetched without any to fill
    // in.
    const std::string details = arguments.empty() ? Words::LT(explain2_) : Words::LT(explain2_, arguments);
    constexpr std::string_view LINE = "<br>"; // a window shows two: where the details are one, the general text is the other
    return details.find(LINE) == std::string::npos ? Words::LT(explain_).append(LINE) + details : details;
}

} // namespace lumistra
