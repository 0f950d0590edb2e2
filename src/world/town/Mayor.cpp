/*
 * Runs the mayor's term and turns his strength into chances, bonuses and ratings. Set_mayorPData
 * starts a term or records a candidate, and Update_mayorPMonth counts the months down until it
 * calls for a candidate or holds the election. Questions about the person go through
 * GetMayorClerk: with a clerk the answer comes from the clerk's own data, otherwise from the
 * fields of mayor_. GetMayorParamEva feeds both success rates, together with the popularity of the
 * player's shops. The ratings of the town are counted afresh from the tiles at each call, so
 * nothing has to be kept up to date.
 */
#include "world/town/Mayor.h"

#include "EventIds.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Townsperson.h"

#include <algorithm>
#include <utility>

namespace lumistra {

namespace {

// How much the approval rating moves in a month, for each tenth of it.
constexpr Range MAYORP_UPDATE_DATA[] = {{-3, 3}, {-4, 3}, {-4, 3}, {-5, 3}, {-5, 3}, {-6, 3}, {-6, 3}, {-7, 3}, {-7, 2}, {-7, 2}};
constexpr int APPROVALRATING_MAX = 100;

constexpr int TOWNEVA_STARNUM[] = {100, 1500, 3500, 5500, 7500};
constexpr int RANK_VALUE[] = {50, 100, 150, 250, 400, 600, 1000};
// Each limit is 2.5 times the one in RANK_VALUE, so both tables need the same number of rows to
// give the same ranks.
constexpr int RANK_VALUE_SUMSTORE[] = {125, 250, 375, 625, 1000, 1500, 2500};

// GetMayorParamEva indexes this with a policy type, so the order has to follow the POLICYTYPE_
// values.
constexpr int Mayor::Term::*LEANINGS[] = {&Mayor::Term::construction, &Mayor::Term::customers, &Mayor::Term::events,
                                          &Mayor::Term::tax};

// A new mayor has wishes of his own, and what the old one had under way ends.
void ForgetPolicies(bool isNewMayor) {
    AppData& game = AppData::GetInstance();
    for (TownTenantDataCategory& category : game.tables.townTenantDataCategory_)
        category.buildDemand_ = category.init_buildDemand_;
    for (TownTenantData& tenant : game.tables.townTenantData_) tenant.buildDemand_ = TownTenantData::BUILDDEMAND_DEFALUT;
    for (PolicyData& policy : game.tables.policyData_) {
        // This happens at the start of each term, also when the same mayor goes on; only the reset
        // of what has been discovered waits for a new one.
        if (policy.Check(PolicyData::FLAG_MAYORCHANGE_CANCEL) && policy.state_ == PolicyData::STATE_ACTING)
            policy.ChangeState(PolicyData::STATE_FINDED);
        if (isNewMayor) {
            policy.seeNew_ = policy.new_ = false;
            policy.appearHp_ = policy.xlsInitappearHp_;
        }
    }
}

// A leaning after one term, up or down by chance.
int DrawLeaning(int value) {
    // Each row is drawn on its own, so several can add up: 30 with +10, +20 and -8 becomes 52.
    for (const auto& [change, chance] : {std::pair{10, 60}, {20, 30}, {30, 10}, {-8, 60}, {-16, 30}, {-24, 10}})
        if (Happens(chance)) value += change;
    if (Happens(25)) value *= 2;
    if (Happens(15)) value *= 3;
    if (Happens(30)) value /= 2;
    if (Happens(15)) value /= 3;
    if (Happens(5)) value += 100;
    // Overrides whatever was drawn before, so even a strong leaning can collapse.
    if (Happens(5)) value = 3;
    // The steps down can pass zero (30 - 8 - 16 - 24 = -18). At least 1 keeps the sum by which
    // GetMayorParamEva divides above zero.
    return std::max(value, 1);
}

// How much the difference between strength and difficulty leaves to luck.
int SuccessRate(int advantage) {
    // Equal strength and difficulty give 50 percent; 200 points more give 95, 200 fewer give 5.
    return advantage >= 0 ? RuleMath::RateConvert(advantage, 0, 200, 50, 95) : RuleMath::RateConvert(advantage, 0, -200, 50, 5);
}

// Of the mayor for events, and of the shops' popularity.
int StrengthOfTown(int mayorParam) {
    // The popularity sum is brought to the mayor's scale of 0 to 1000 first, so that both halves
    // of the mean weigh the same.
    const int popularity = MapchipTown::GetTownPointValueStoreEva(TownTenantData::TP06_POPULARITY);
    return (mayorParam + RuleMath::RateConvert(popularity, 0, TownTenantData::TP_POINT_STOREEVA_MAX, 0, 1000)) / 2;
}

int HighestLandPrice() {
    int highest = 0;
    for (const MapchipTown& mapchip : AppData::GetInstance().world.mapchipTown_)
        highest = std::max(highest, mapchip.GetLandPrice());
    return highest;
}

} // namespace

// --- Office

void Mayor::Set_mayorPData(int state, int term, int clerkUid, int gender, int nameIndex, int faceImg, int bodyImg,
                           int evaStrength, bool mayorIsClerk) {
    mayor_.state = state;
    mayor_.monthsLeft = term;
    if (state == MAYORPSTATE_TERM) {
        // Has to compare before the new uid is stored. The same uid keeps its months in office,
        // which further down tells a re-election from a new mayor.
        if (clerkUid != mayor_.clerkUid) mayor_.monthsInOffice = 0;
        mayor_.clerkUid = clerkUid;
    } else if (state == MAYORPSTATE_ELECTION_PRI) {
        mayor_.candidateUid = clerkUid;
    }
    // Gender comes first, since a random face and body are drawn to match it.
    mayor_.gender = gender == -1 ? RuleMath::Random(2) : gender;
    mayor_.nameIndex = nameIndex == -1 ? Townsperson::DrawName() : nameIndex;
    mayor_.face = faceImg == -1 ? Townsperson::DrawFace(mayor_.gender) : faceImg;
    mayor_.body = bodyImg == -1 ? Townsperson::DrawBody(mayor_.gender) : bodyImg;
    if (evaStrength != -1) mayor_.strength = evaStrength;
    if (state != MAYORPSTATE_TERM) return;
    mayor_.isClerk = mayorIsClerk;
    mayor_.hadFullApproval = 0;
    // Zero months in office stands for a new mayor here.
    ForgetPolicies(mayor_.monthsInOffice == 0);
    Update_mayorPRate();
}

void Mayor::GiveUpOffice(const GuestData& clerk) {
    constexpr int NOBODY = -1;
    if (mayor_.candidateUid == clerk.uid_) { // before the election the player is asked for somebody else
        mayor_.candidateUid = NOBODY;
        mayor_.state = MAYORPSTATE_TERM;
    }
    // With isClerk at 0 GetMayorClerk finds nobody, and name, level and strength come from the
    // fields of mayor_ from now on. The months left stay as they are.
    if (mayor_.clerkUid == clerk.uid_) { // and governs on as one of the town
        mayor_.clerkUid = NOBODY;
        mayor_.isClerk = 0;
    }
}

// Each leaning moves on from its last value, so every call changes the mayor further. The swaps
// then exchange two leanings and leave their sum alone.
void Mayor::Update_mayorPRate() {
    for (const auto leaning : LEANINGS) mayor_.*leaning = DrawLeaning(mayor_.*leaning);
    for (std::size_t i = 0; i < std::size(LEANINGS); ++i)
        for (std::size_t k = i + 1; k < std::size(LEANINGS); ++k)
            if (Happens(15)) std::swap(mayor_.*LEANINGS[i], mayor_.*LEANINGS[k]);
}

void Mayor::Update_mayorPMonth() {
    ++mayor_.monthsInOffice;
    // Compares the count before it is lowered: 2 returns and leaves 1, and the next month goes on
    // with 1.
    if (mayor_.monthsLeft-- >= 2) return; // the last month brings the election, or first a call for candidates

    AppData& game = AppData::GetInstance();
    if (mayor_.state == MAYORPSTATE_ELECTION_PRI) {
        const int uid = mayor_.candidateUid;
        // May be empty; the message then gets an empty name.
        const Ref<GuestData> candidate = UserData::GetInstance().staff.GetClerkData(uid);
        game.events.ExecEvent(EventIds::EVENT_SELECTION_PRI1, candidate ? GuestData::GetName1(*candidate) : std::string());
        game.events.ExecEvent(EventIds::EVENT_SELECTION_PRI2, {}, {}, {ScriptSpeaker::TALK_TYPE_CHARA_UID, uid});
        Stage::Now().Election();
    } else if (mayor_.state == MAYORPSTATE_TERM) {
        const Ref<GuestData> clerk = GetMayorClerk();
        const std::string name = clerk ? GuestData::GetName1(*clerk) : Townsperson::NameOf(mayor_.gender, mayor_.nameIndex);
        game.events.ExecEvent(EventIds::EVENT_SELECTION_CANDIDACY, name);
        Stage::Now().Candidacy();
    }
}

void Mayor::Add_mayorApprovalRating(int add) {
    std::int32_t& rating = mayor_.approval;
    // The lower bound of 1 also keeps the row in Update_mayorApprovalRating from going below 0.
    rating = RuleMath::Clamp(rating + add, 1, APPROVALRATING_MAX);
    if (rating < APPROVALRATING_MAX || mayor_.hadFullApproval != 0) return;
    mayor_.hadFullApproval = 1;

    AppData& game = AppData::GetInstance();
    constexpr int ENERGY_DRINK = 0; // the first row of item.tsv
    ItemData& reward = game.tables.itemData_[ENERGY_DRINK];
    reward.AddItem(true);
    game.popups.AddPopupMessage(PopupMessages::PUPID_MAYOR_APPROVALRATING100, reward.name_);
    TrophyData::Report(TrophyData::TERMMODE_MAYOR_APPROVALRATING100, 1);
    // Without a clerk's uid the last row of the guest table stands in for the mayor.
    const int uid = mayor_.clerkUid;
    const Ref<GuestData>& townsperson = game.tables.guestData_[game.tables.guestData_.Length() - 1]; // the row "mayor"
    Stage::Now().FullApproval(uid == -1 ? townsperson : UserData::GetInstance().staff.GetClerkData(uid));
}

void Mayor::Update_mayorApprovalRating() {
    // Ratings 1 to 10 use row 0 and 91 to 100 row 9; a rating of 15 gives 14 / 10 = 1, a change
    // from -4 to 3.
    const int row = std::min((mayor_.approval - 1) / 10, static_cast<int>(std::size(MAYORP_UPDATE_DATA)) - 1);
    int change = MAYORP_UPDATE_DATA[row].Draw();
    std::int32_t& protectedMonths = mayor_.steadyMonths;
    if (protectedMonths > 0) {
        // A protected month turns a loss into no change but lets a gain through, and is used up
        // either way.
        change = std::max(change, 0);
        --protectedMonths;
    }
    Add_mayorApprovalRating(change);
}

// --- Person

Ref<GuestData> Mayor::GetMayorClerk() const {
    // The callers here take an empty result as "a townsperson governs" and fall back on mayor_.
    return mayor_.isClerk == 1 ? UserData::GetInstance().staff.GetClerkData(mayor_.clerkUid) : nullptr;
}

Ref<GuestData> Mayor::GetNowMayorData() const {
    if (const Ref<GuestData> clerk = GetMayorClerk()) return clerk;
    const Ref<GuestData>& figure = GuestData::data_winInfoCharaData_;
    figure->faceImg_ = mayor_.face;
    return figure;
}

std::string Mayor::GetMayorName() const {
    if (const Ref<GuestData> clerk = GetMayorClerk()) return GuestData::GetName12(*clerk);
    return Language::TranslateText(Townsperson::NameOf(mayor_.gender, mayor_.nameIndex));
}

int Mayor::GetMayorLv() const {
    const Ref<GuestData> clerk = GetMayorClerk();
    return clerk ? clerk->lv_ : std::min(mayor_.strength / 10, GuestData::LV_MAX);
}

// A clerk's value follows from level and growth type. A townsperson's strength, at most 800 at the
// highest level, is shared out by leaning: with 30, 30, 30 and 60 the sum is 150, so the 60 gets
// 60 * 4 / 150 = 1.6 times the strength and the others 0.8 times. A single field can therefore
// pass 1000.
int Mayor::GetMayorParamEva(int policyType) const {
    if (const Ref<GuestData> clerk = GetMayorClerk())
        return GuestData::ByLevel(clerk->lv_, clerk->GetGrowTypeData().mayorParam_[policyType]);
    int sum = 0;
    for (const auto leaning : LEANINGS) sum += mayor_.*leaning;
    const int strength = RuleMath::RateConvert(GetMayorLv(), 0, GuestData::LV_MAX, 0, 1000) * 80 / 100;
    return sum == 0 ? 0 : mayor_.*LEANINGS[policyType] * strength * 4 / sum; // strength itself where all four are alike
}

int Mayor::GetMayorBonus() const {
    int bonus;
    if (const Ref<GuestData> clerk = GetMayorClerk()) {
        const int params = clerk->param_.Length();
        int sum = 0;
        for (int i = 0; i < params; ++i) sum += clerk->GetParamEva(i);
        // The mean of all the clerk's parameters counts, so a clerk can reach 200 percent, a
        // townsperson only 80.
        bonus = RuleMath::RateConvert(sum / params, 0, 1000, 5, 200);
    } else {
        bonus = GuestData::ByLevel(GetMayorLv(), {5, 80});
    }
    // Policies in force multiply the bonus one after the other: 50 with a value of 20 becomes 50 *
    // 120 / 100 = 60, and a negative value lowers it.
    for (const auto& [policy, valueId] : {std::pair{PolicyData::data_taxIncrease, PolicyData::POLICYVALUEID_TAX_INCREASE_TAXUP},
                                          {PolicyData::data_taxCut, PolicyData::POLICYVALUEID_TAX_CUT_TAXDOWN}})
        if (policy->state_ == PolicyData::STATE_ACTING) bonus = bonus * (policy->GetPolicyValue(valueId) + 100) / 100;
    return bonus;
}

// --- Chances and ratings

int Mayor::GetAttractionSuccessRate(const TownTenantData& townTenantData) const {
    // Compared by address, so it has to be the table's own row, not a copy.
    if (&townTenantData == TownTenantData::townTenantData_vacant.Get()) return 100;
    return SuccessRate(StrengthOfTown(GetMayorParamEva(PolicyData::POLICYTYPE_EVENT)) - townTenantData.attractionDifficult_);
}

int Mayor::GetEventHoldSuccessRate(const PolicyData& policyData) const {
    const bool isPlaceThere = std::ranges::any_of(AppData::GetInstance().world.mapchipTown_, [&](const MapchipTown& mapchip) {
        const TownTenantData* tenant = mapchip.GetTenant();
        return tenant && tenant->id_ == policyData.townTenant_;
    });
    // An event needs its building somewhere in town; without it strength does not matter.
    if (!isPlaceThere) return 0;
    return SuccessRate(StrengthOfTown(GetMayorParamEva(PolicyData::POLICYTYPE_EVENT)) - policyData.eventHoldDifficult_);
}

// Adds the plain population_ of the tiles, not MapchipTown::GetPopulation, which counts only a
// share.
int Mayor::GetPopulation() {
    int sum = 0;
    for (const MapchipTown& mapchip : AppData::GetInstance().world.mapchipTown_)
        if (mapchip.IsNormalPopulationMapchip()) sum += mapchip.population_;
    return sum;
}

// 20 attractions, a highest land price of 1000 and 5000 people give 200 + 300 + 150 = 650.
int Mayor::GetCityParam() const {
    const int attractions = UserData::GetInstance().company.figures_.attractions;
    return attractions * 10 + HighestLandPrice() * 30 / 100 + GetPopulation() * 3 / 100;
}

// Attractions weigh twice as much as in GetCityParam, land and people a third. Shops count by
// tile.
int Mayor::GetCityTourismParam() const {
    const auto sights = std::ranges::count_if(AppData::GetInstance().world.mapchipTown_, [](const MapchipTown& mapchip) {
        const TownTenantData* tenant = mapchip.GetTenant();
        return tenant && tenant->GetCategory().id_ == TownTenantDataCategory::ID_SHOP;
    });
    const int attractions = UserData::GetInstance().company.figures_.attractions;
    return attractions * 20 + static_cast<int>(sights) * 5 + GetPopulation() / 100 + HighestLandPrice() * 10 / 100;
}

// Needs no cap: past all five limits the result is 5, the last of the six TOWNEVA_NAME entries.
int Mayor::GetCityStarNum() const {
    return RuleMath::FirstAbove(GetCityParam(), TOWNEVA_STARNUM);
}

// The cap keeps values beyond the last limit at rank 6, which GetMayorParamEva can reach.
int Mayor::GetRankIndex(int value) {
    return std::min(RuleMath::FirstAbove(value, RANK_VALUE), static_cast<int>(std::size(RANK_VALUE)) - 1);
}

int Mayor::GetRankIndex_sumStore(int value) {
    return std::min(RuleMath::FirstAbove(value, RANK_VALUE_SUMSTORE), static_cast<int>(std::size(RANK_VALUE_SUMSTORE)) - 1);
}

// Both branches give 700 at 1000, so the curve has no jump; all the rest up to most shares the
// last 300.
int Mayor::GetParamEva(int param, int most) {
    return param < 1000 ? RuleMath::RateConvert(param, 0, 1000, 0, 700) : RuleMath::RateConvert(param, 1000, most, 700, 1000);
}

} // namespace lumistra
