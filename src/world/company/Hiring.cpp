/*
 * Runs the search for part-timers, prices new staff and picks a farewell present. The search lives
 * in the company's figures: SetClerkSearch starts it, SearchOn counts one hour at each call and
 * announces the result, and EndSearch clears it. Both the price and the model of the applicants
 * follow from SearchRank. EndSearch has to come between the announcement and the next SearchOn, or
 * that call announces it again.
 */
#include "world/company/Hiring.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"

#include <algorithm>

namespace lumistra {

bool Hiring::IsFull() {
    return GuestData::GetCategoryNum(GuestData::CATEGORY_PARTTIMEJOB) >= GuestData::LIMIT_PARTTIMEJOB;
}

int Hiring::SearchRank() {
    return Mayor::GetRankIndex_sumStore(MapchipTown::GetTownPointValueStoreEva(TownTenantData::TP01_BUSINESS));
}
int Hiring::SearchPrice() {
    return GuestData::SEARCH_COST[SearchRank()];
}

bool Hiring::IsSearching() {
    return UserData::GetInstance().company.figures_.searchState == Company::SHOPMANAGEP_SEARCHSTATE_SEARCH;
}

// Takes no money itself, and a call during a search starts the hours again from 0.
void Hiring::SetClerkSearch() {
    constexpr int HOURS = 12;
    auto& search = UserData::GetInstance().company.figures_;
    search.searchState = Company::SHOPMANAGEP_SEARCHSTATE_SEARCH;
    search.searchHour = 0;
    search.searchGoal = HOURS;
}

void Hiring::SearchOn() {
    auto& search = UserData::GetInstance().company.figures_;
    // The hour counts only while a search runs: with a goal of 12, eleven calls return here and
    // the twelfth goes on.
    if (!IsSearching() || ++search.searchHour < search.searchGoal) return;
    AppData::GetInstance().events.ExecEvent(EventIds::EVENT_DISCOVER_SEARCHCLERK);
    Stage::Now().Applicants();
}

void Hiring::EndSearch() {
    auto& search = UserData::GetInstance().company.figures_;
    if (IsSearching() && search.searchHour >= search.searchGoal) search.searchState = Company::SHOPMANAGEP_SEARCHSTATE_NONE;
}

std::vector<Ref<GuestData>> Hiring::DrawApplicants() {
    constexpr int LEAST = 3, MOST = 5;
    const GuestData& model = *GuestData::GetEmployClerkData(GuestData::CATEGORY_PARTTIMEJOB);
    const int count = LEAST + RuleMath::Random(MOST - LEAST + 1);
    std::vector<Ref<GuestData>> applicants;
    // Looks at the staff and the applicants drawn so far. The newcomer joins the list only once
    // its uid is free: with 7 and 8 taken, one that starts with 7 ends at 9.
    const auto isTaken = [&applicants](int uid) {
        const auto hasIt = [uid](const Ref<GuestData>& other) { return other->uid_ == uid; };
        return UserData::GetInstance().staff.GetClerkData(uid) || std::ranges::any_of(applicants, hasIt);
    };
    for (int i = 0; i < count; ++i) {
        const Ref<GuestData> applicant = GuestData::CreateClerkData(model, GuestData::BY_CHANCE, GuestData::EXPERIENCED);
        while (isTaken(applicant->uid_)) ++applicant->uid_;
        applicants.push_back(applicant);
    }
    return applicants;
}

// Level 10 with two stars asks for 10 / 3 + 2 * 2 = 7 coins.
int Hiring::GetEmployCoinNum(const GuestData& person) {
    // A coin for every three levels and two for each star, but beginners ask for none.
    if (person.clerkCategory_ != GuestData::CATEGORY_MANAGER)
        return person.starNum_ == 1 ? 0 : person.lv_ / 3 + 2 * person.starNum_;
    // The more managers, the dearer the next one.
    constexpr int LEAST = 3, MOST = 10;
    // No manager or one gives 3, two give 5, and five would give 11 but are held at 10.
    return RuleMath::Clamp(2 * GuestData::GetCategoryNum(GuestData::CATEGORY_MANAGER) + 1, LEAST, MOST);
}

// --- Models for those who are hired, and a present for those who leave

Ref<GuestData> GuestData::GetEmployClerkData(int clerkCategory) {
    // For managers a company rank of 45 gives model rank 2, and from 120 on it stays at 6.
    constexpr int RANKS_PER_STEP = 20, RANK_MAX = 6;
    const bool isManager = clerkCategory == CATEGORY_MANAGER;
    const int rank =
        isManager ? std::min(UserData::GetInstance().company.figures_.rank / RANKS_PER_STEP, RANK_MAX) : Hiring::SearchRank();
    const int mark = isManager ? FLAG_MANAGE_CHARA : FLAG_PARTTIMEJOB_CHARA;
    for (const Ref<GuestData>& model : AppData::GetInstance().tables.guestData_)
        if (model->Check(mark) && model->clerkCategory_ == clerkCategory && model->rankId_ == rank) return model;
    // No row has the mark, category and rank together; DrawApplicants relies on finding one.
    return nullptr;
}

// The better the person, the better the present.
ItemData& GuestData::GetClerkFarewellItem(const GuestData& clerkData) {
    constexpr int BEST = 1000;
    int sum = 0;
    for (int i = 0; i < CLERKP_MAX; ++i) sum += clerkData.GetParamEva(i);
    const int rank = RuleMath::RateConvert(sum / CLERKP_MAX, 0, BEST, 0, ItemData::RANK_MAX);
    std::vector<ItemData*> fitting, all;
    for (ItemData& item : AppData::GetInstance().tables.itemData_) {
        if (item.rankItem_ < 0 || item.rankItem_ > rank) continue;
        all.push_back(&item);
        // At rank 4, items of rank 3 and 4 are preferred; without them any from 0 to 4 will do.
        if (item.rankItem_ >= rank - 1) fitting.push_back(&item);
    }
    const std::vector<ItemData*>& presents = fitting.empty() ? all : fitting;
    // The table must hold an item of a rank from 0 up to the person's, or at() throws.
    return *presents.at(RuleMath::Random(static_cast<int>(presents.size())));
}

} // namespace lumistra
