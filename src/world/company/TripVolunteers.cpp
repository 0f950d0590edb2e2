/*
 * Puts together the party of a trip and keeps it in the player's exploration data. Call prices
 * everyone in hearts, takes a shuffled list from Candidates, cuts it to what Wanted allows and
 * sets the price of the chosen to 0. Join then adds a further clerk for the price that Call left
 * in searchJoinCost_, so Call has to come first.
 */
#include "world/company/TripVolunteers.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/Workplaces.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

namespace {

using Party = std::vector<Ref<GuestData>>;

// The better the shops' teams work together, the more.
int Wanted() {
    constexpr int LEAST = 2, MOST_WILLING = 6, SPREAD = 5;
    const auto& shops = AppData::GetInstance().world.maps_;
    int teamwork = 0;
    for (const Ref<Map>& shop : shops) teamwork += shop->GetTeamWorkValue();
    // Without shops the sum stays 0, and nothing is divided by zero.
    if (!shops.empty()) teamwork /= static_cast<int>(shops.size());
    const int willing = RuleMath::RateConvert(teamwork, 0, 100, LEAST, MOST_WILLING + 1) + RuleMath::Random(SPREAD) - SPREAD / 2;
    // The random part can reach past both ends; whatever it gives, 2 to 6 are wanted.
    return std::clamp(willing, LEAST, MOST_WILLING);
}

// One of each shop stays behind.
Party Candidates() {
    Party candidates, staff;
    for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_)
        if (Workplaces::IsFreeToGo(*clerk)) staff.push_back(clerk);
    for (const Ref<Map>& shop : AppData::GetInstance().world.maps_) {
        Party team;
        for (const Ref<GuestData>& clerk : staff)
            if (clerk->map_ == shop) team.push_back(clerk);
        // Chance decides who stays, since the last one is dropped. A team of one is not shortened.
        Shuffle(team);
        if (team.size() > 1) team.pop_back();
        candidates.insert(candidates.end(), team.begin(), team.end());
    }
    for (const Ref<GuestData>& clerk : staff)
        if (!clerk->map_) candidates.push_back(clerk);
    // Call cuts off the tail; unshuffled, the first shops would fill the party.
    Shuffle(candidates);
    return candidates;
}

} // namespace

bool TripVolunteers::AreThere() {
    return std::ranges::any_of(UserData::GetInstance().staff.clerkDataList_.Elements(),
                               [](const Ref<GuestData>& clerk) { return Workplaces::IsFreeToGo(*clerk); });
}

Party TripVolunteers::Call() {
    constexpr int SALARY_FOR_A_HEART = 300;
    UserData& player = UserData::GetInstance();
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_)
        clerk->searchJoinCost_ = clerk->GetSallary() / SALARY_FOR_A_HEART;
    const auto wanted = static_cast<std::size_t>(Wanted());
    Party party = Candidates();
    // Only ever shortens: a longer size would add empty references.
    if (party.size() > wanted) party.resize(wanted);
    for (const Ref<GuestData>& clerk : party) clerk->searchJoinCost_ = 0;
    player.exploration.searchJoinList_.assign(party.begin(), party.end());
    return party;
}

bool TripVolunteers::Join(const Ref<GuestData>& clerk) {
    if (!Cost{.hearts = clerk->searchJoinCost_}.Pay(Purse::RECORD_ID_ELSE)) return false;
    clerk->searchJoinCost_ = 0;
    // Neither MOST nor a second entry of the same clerk is checked here; that is up to the caller.
    UserData::GetInstance().exploration.searchJoinList_.push_back(clerk);
    return true;
}
void TripVolunteers::Dismiss() {
    UserData::GetInstance().exploration.searchJoinList_.clear();
    UserData::GetInstance().exploration.searchJoinListSave_.clear();
}

} // namespace lumistra
