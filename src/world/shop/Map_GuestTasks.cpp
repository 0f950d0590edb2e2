// The planner of the guests: whoever leads a party and would like company gets a talk with the leader of another one.

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/TaskList.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"

#include <algorithm>

namespace lumistra {

namespace {

// Sends party leaders to talk with other leaders who wait for company. On each planner beat one
// pass notes who waits, releases leaders whose task no longer holds, drops those who already have
// somebody on the way, and gives each of the rest a random free partner. The link is kept only on
// the one who is sent, in work_.human, and is compared by uid.
constexpr int TALK = Human::WORKID_TASK_GUEST_TALK_GUEST;

bool LeadsGuests(const Human& human) {
    return human.IsGuest() && human.IsLeader();
}

// The talk holds only while the other person is still on the map and waits or talks. A leader with
// another kind of task fails the first test and is released too.
bool GoesOn(const Map& map, const Human& guest) {
    if (guest.work_.id != TALK || !guest.work_.human) return false;
    return std::ranges::any_of(map.humans_.Elements(), [&](const Ref<Human>& human) {
        return human->uid_ == guest.work_.human->uid_ && human->uid_ != guest.uid_ &&
               human->flag_ & (Human::FLG_WAIT_TALK_GUEST | Human::FLG_ACT_TALK);
    });
}

void Release(Human& guest) {
    guest.work_.ChangeTaskState(Human::TASKSTATE_NONE);
    guest.work_.id = 0; // as for those who never had a task
    guest.queue_.Clear();
    guest.queue_.ActShelfFinish();
}

bool IsFree(const Map& map, const Human& guest) {
    const bool mayTalk = LeadsGuests(guest) && !guest.IsInviteGuestData() && !(guest.flag_ & Human::FLG_ACT_TALK);
    const bool isBusy = guest.work_.taskState != Human::TASKSTATE_NONE || guest.shoppingState_ != Human::SHOPPINGSTATE_GO;
    return mayTalk && !isBusy && map.GroundAt(guest.address_) == MapchipData::SETPLACE_INSTORE;
}

bool HasTask(const Human& human) {
    return LeadsGuests(human) && human.work_.taskState != Human::TASKSTATE_NONE;
}

bool IsSomebodyComingTo(const Human& lonely, const Map& map) {
    return std::ranges::any_of(map.humans_.Elements(), [&lonely](const Ref<Human>& human) {
        return HasTask(*human) && human->work_.id == TALK && human->work_.human && human->work_.human->uid_ == lonely.uid_;
    });
}

} // namespace

void Map::Manage_guest() {
    if (UserData::GetInstance().frame_ % UserData::PLANNER_BEAT != 0) return;
    std::vector<Ref<Human>> waiting, free;
    for (const Ref<Human>& human : humans_)
        if (LeadsGuests(*human) && human->flag_ & Human::FLG_WAIT_TALK_GUEST) waiting.push_back(human);
    // Has to come before the next two steps: a released leader no longer counts as coming to
    // anybody and can be free again in this same pass.
    for (const Ref<Human>& human : humans_)
        if (HasTask(*human) && !GoesOn(*this, *human)) Release(*human);
    std::erase_if(waiting, [this](const Ref<Human>& lonely) { return IsSomebodyComingTo(*lonely, *this); });
    if (waiting.empty()) return;

    for (const Ref<Human>& human : humans_)
        if (IsFree(*this, *human)) free.push_back(human);
    for (const Ref<Human>& lonely : waiting) {
        Shuffle(free);
        // Somebody who waits can be in the free list too. With A and B waiting and only A free, A
        // finds nobody, but B still gets A.
        const auto chosen = std::ranges::find_if(free, [&lonely](const Ref<Human>& human) { return human != lonely; });
        if (chosen == free.end()) continue;
        const Ref<Human> partner = *chosen;
        // Nobody is sent to two people in one pass. The Ref is copied first, since erasing
        // invalidates the iterator.
        free.erase(chosen);
        partner->flag_ &= ~Human::FLG_DISP_WALLET;
        PrepareForTask(*partner, *this, TALK);
        partner->work_.human = lonely;
    }
}

} // namespace lumistra
