/*
 * Moves staff between places and keeps the sides of each placement in step: the shop's slots, the
 * clerk's own map_ and the break room. The break room is a copy made by the constructor, so an
 * object does not notice later hirings or dismissals. Exchange does the moving, with At and Put
 * hiding whether a place is a slot or in the break room; Settle brings the shops' derived values
 * up to date afterwards.
 */
#include "world/company/Workplaces.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Equipment.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <utility>

namespace lumistra {

namespace {

bool IsManager(const Ref<GuestData>& clerk) {
    return clerk && clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER;
}

// Does nothing for a clerk who has no person on a floor.
void LeaveFloor(const GuestData& clerk) {
    if (const Ref<Human> person = Workplaces::FindPerson(clerk)) Human::DeleteClerk(*person);
}

} // namespace

Workplaces::Workplaces() {
    const UserData& player = UserData::GetInstance();
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_)
        if (player.staff.GetBelongId(*clerk) == Staff::BELONG_WAITINGROOM) breakRoom_.push_back(clerk);
}

Ref<GuestData> Workplaces::At(const Workplace& place) const {
    const auto index = static_cast<std::size_t>(place.index);
    if (place.map) return place.map->clerkDatas_.at(index).Lock();
    // An index past the end reads as a free place, so it can serve as the target for sending
    // somebody to the break room.
    return index < breakRoom_.size() ? breakRoom_[index] : nullptr;
}

// The break room has no gaps: an index past the end appends, and no clerk means that the entry
// goes and later ones move up. Exchange never brings an empty clerk to a place past the end, as
// both sides would then be empty and it returns before.
void Workplaces::Put(const Workplace& place, const Ref<GuestData>& clerk) {
    const auto index = static_cast<std::size_t>(place.index);
    if (place.map)
        place.map->clerkDatas_.at(index) = clerk;
    else if (index >= breakRoom_.size())
        breakRoom_.push_back(clerk);
    else if (clerk)
        breakRoom_[index] = clerk;
    else
        breakRoom_.erase(breakRoom_.begin() + place.index);
}

// A free place counts as one without a manager, so a manager cannot go to a free slot of another
// shop by this rule. FillFromBreakRoom does not ask it.
bool Workplaces::CanExchange(const Workplace& from, const Workplace& to) const {
    return from.map == to.map || IsManager(At(from)) == IsManager(At(to));
}

void Workplaces::Exchange(const Workplace& from, const Workplace& to) {
    // Both occupants are noted with their new shop before anything changes, because each Put
    // overwrites a place.
    const std::array moves = {std::pair{At(from), to.map}, std::pair{At(to), from.map}};
    // Also true for two free places.
    if (moves[0].first == moves[1].first) return;
    for (const auto& [clerk, map] : moves)
        if (clerk) LeaveFloor(*clerk);
    for (const auto& [clerk, map] : moves) {
        if (!clerk) continue;
        // Whoever only changes slots within a shop keeps the room.
        if (clerk->map_ != map) LeaveRoom(*clerk);
        clerk->map_ = map;
        clerk->Update_param(); // a team makes its members better
        if (map) UserData::GetInstance().arrivals.AppearClerk(clerk, map);
    }
    Put(from, moves[1].first);
    Put(to, moves[0].first);
}

void Workplaces::FillFromBreakRoom(const Ref<Map>& map) {
    for (int slot = 0; slot < Map::CLERK_SLOTS; ++slot) {
        if (At({map, slot})) continue;
        const bool wantsManager = slot == 0;
        // The projection compares each clerk's IsManager with what the slot wants: slot 0 a
        // manager, the others anyone else. Exchange erases the found clerk from breakRoom_, so the
        // search starts anew for each slot. Without a match the slot stays free.
        const auto next = std::ranges::find(breakRoom_, wantsManager, IsManager);
        if (next != breakRoom_.end()) Exchange({nullptr, static_cast<int>(next - breakRoom_.begin())}, {map, slot});
    }
    for (const Ref<Map>& each : AppData::GetInstance().world.maps_) each->RefreshClerkList();
}

void Workplaces::Settle() {
    UserData& player = UserData::GetInstance();
    const auto& maps = AppData::GetInstance().world.maps_;
    player.staff.Update_clerkShopWorkRegist();
    for (const Ref<Map>& map : maps) map->Update_teamWorkValue();
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_)
        clerk->SetTeamWorkMapIndex(clerk->map_ ? clerk->map_->mapIndex_ : -1);
    for (const Ref<Map>& map : maps) {
        map->RefreshClerkList();
        map->store_->Update_townPoint(map.Get());
    }
}

int Workplaces::CostOf(const Map& map) {
    int cost = 0;
    for (const Weak<GuestData>& clerk : map.clerkDatas_)
        if (clerk) cost += clerk->GetBelongCost();
    return cost;
}

bool Workplaces::IsOverBudget(const Map& map) {
    // Costs that just reach the maximum are still within the budget.
    return CostOf(map) > map.GetStoreClerkCostMax();
}

bool Workplaces::IsOverBudget() {
    return std::ranges::any_of(AppData::GetInstance().world.maps_, [](const Ref<Map>& map) { return IsOverBudget(*map); });
}

bool Workplaces::IsFreeToGo(const GuestData& clerk) {
    const UserData& player = UserData::GetInstance();
    const int belongs = player.staff.GetBelongId(clerk);
    return belongs != Staff::BELONG_MAYOR && belongs != Staff::BELONG_LEAVESTORE && !player.research.IsResearcher(clerk) &&
           !player.exploration.IsSearching(clerk);
}

void Workplaces::LeaveRoom(GuestData& clerk) {
    // Clerk and room point at each other, so both ends are cleared.
    const Ref<Shelf> room = std::exchange(clerk.clerkRoom_, nullptr).Lock();
    if (!room) return;
    room->clerkRoomData_ = nullptr;
    clerk.Update_param();
}

Ref<Human> Workplaces::FindPerson(const GuestData& clerk) {
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Weak<Human>& person : map->clerkList_)
            if (person->GetGuestData().uid_ == clerk.uid_) return person.Lock();
    return nullptr;
}

void Workplaces::Leave(GuestData& clerk) {
    Equipment::GiveBackAll(clerk);
    LeaveFloor(clerk);
    LeaveRoom(clerk);
    // Has to happen while map_ still names the shop whose slots are searched.
    if (const Ref<Map> map = clerk.map_.Lock())
        for (Weak<GuestData>& slot : map->clerkDatas_)
            if (slot == &clerk) slot = nullptr;
    clerk.map_ = nullptr;
    clerk.Update_param();
    UserData::GetInstance().mayor.GiveUpOffice(clerk);
}

void Workplaces::Dismiss(const Ref<GuestData>& clerk) {
    Leave(*clerk);
    UserData::GetInstance().staff.clerkDataList_.RemoveElement(clerk);
}

} // namespace lumistra
