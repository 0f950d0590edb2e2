// One step of the whole world, in the order in which it happens.

#include "engine/DebugLog.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <limits>
#include <string>

namespace lumistra {

namespace {

// Counters run modulo this number, so 2147483646 is followed by 0 and the addition never
// overflows.
constexpr int COUNTER_END = std::numeric_limits<int>::max();

// Takes a person off everything on the map that names it.
void Remove(Map& map, const Ref<Human>& human) {
    // The group has to be dealt with while the person still belongs to it. When a leader goes, the
    // finished state is what tells the followers to leave as well.
    if (const Ref<Group> group = human->group_) {
        for (const Ref<Shelf>& shelf : map.shelfList_) human->LeaveShelf(*shelf);
        if (human->IsLeader()) {
            group->ChangeState(Group::STATE_FINISH);
            map.groups_.RemoveElementFast(group);
            AppData::GetInstance().world.KeepDeparted(group);
        }
    }
    map.clerkList_.RemoveElementFast(human);
    map.humans_.RemoveElementFast(human);
    // Keeps the person alive beyond the lists until ReleaseDeparted at the start of the next step,
    // as others may still refer to them during this one.
    AppData::GetInstance().world.KeepDeparted(human);
    human->Finish_inviteStore(); // may run scripts
}

// A follower goes with its leader.
bool HasLostLeader(const Human& human) {
    // A leader is excluded, since Remove takes care of the group when the leader leaves.
    return human.group_ && !human.IsLeader() && human.group_->state_ == Group::STATE_FINISH;
}

std::string StateOf(const Human& human) {
    return "state " + std::to_string(human.state_) + ", work " + std::to_string(human.work_.id);
}

// From the last person to the first, who may leave meanwhile and take others along.
void ForAllPeople(const std::string& what, bool (Human::*act)()) {
    const auto& maps = AppData::GetInstance().world.maps_;
    // Goes by index and asks for the size each time, so the loop stays valid if the list of maps
    // changes while people act.
    for (std::size_t i = 0; i < maps.size(); ++i) {
        const Ref<Map> map = maps[i];
        for (int j = map->humans_.Size() - 1; j >= 0; --j) {
            // One departure can shorten the list by several. If 10 people become 7 at index 9,
            // indexes 8 and 7 are skipped and the loop goes on at 6.
            if (j >= map->humans_.Size()) continue;
            const Ref<Human> human = map->humans_.ElementAt(j);
            try {
                // The action returns true when the person is to leave. The leader is checked after
                // the action, so a follower whose turn comes after the leader's departure goes in
                // the same pass, and otherwise in the next.
                if (((*human).*act)() || HasLostLeader(*human)) Remove(*map, human);
            } catch (const std::exception&) {
                engine::Failures::Report("a person's " + what + ", " + StateOf(*human));
            }
        }
    }
}

void MarkFestivals(const Arrivals& arrivals) {
    auto& town = AppData::GetInstance().world.mapchipTown_;
    // All marks are cleared first, so a tile loses its festival once the list no longer names it.
    // Places outside the town give no tile and are skipped.
    for (MapchipTown& tile : town) tile.isFestival_ = false;
    for (const Arrivals::EventPeople& festival : arrivals.eventPolicyList_)
        if (MapchipTown* tile = town.Find(festival.x, festival.y)) tile->isFestival_ = true;
}

void UpdateThings() {
    const auto& maps = AppData::GetInstance().world.maps_;
    // Runs backwards, so a group that drops out during its own update does not make the loop miss
    // another.
    for (const Ref<Map>& map : maps)
        for (int i = map->groups_.Size() - 1; i >= 0; --i) map->groups_.ElementAt(i)->Update();
    for (const Ref<Map>& map : maps)
        for (const Ref<Shelf>& shelf : map->shelfList_) shelf->Update(*map);
    for (const Ref<Map>& map : maps)
        for (int i = map->itemList_.Size() - 1; i >= 0; --i) {
            const Ref<Item> item = map->itemList_.ElementAt(i);
            // True means that the item is done. The local reference keeps it alive between leaving
            // the list and KeepDeparted.
            if (!item->Update(*map)) continue;
            map->itemList_.RemoveElementAt(i);
            AppData::GetInstance().world.KeepDeparted(item);
        }
    for (const Ref<Map>& map : maps) map->Update_effHeart();
}

} // namespace

void UserData::Update() {
    AppData& game = AppData::GetInstance();
    // Comes first, so whatever left during the last step could still be used until that step was
    // over.
    game.world.ReleaseDeparted();
    frame_ = (frame_ + 1) % COUNTER_END;
    if (camera.cnt_mapChange_ > 0) --camera.cnt_mapChange_;
    MarkFestivals(arrivals);
    // If this returns true, the step ends here: people, things and counts stand still, while the
    // frame counter, the map change and the festival marks have already moved on.
    if (battle.ChWithdrawal()) return;

    reputation.ChReputaion();
    report.Update_monthReport();
    battle.Update_mrRival();
    report.Update_mrGetItem();
    reputation.Update_historyAchieve();
    reputation.Update_reputationUp();
    train.Update_train();
    research.Update_research();
    exploration.Update_search();
    roulette.Update_roulette();

    for (const Ref<Map>& map : game.world.maps_) map->Update_autoDoor();
    for (const Ref<Map>& map : game.world.maps_) map->Set_teamWorkValue();
    company.figures_.bar.Step();
    for (const Ref<Map>& map : game.world.maps_) map->store_->figures_.bar.Step();
    for (Arrivals::EventPeople& visitor : arrivals.eventPeopleList_) visitor.count = (visitor.count + 1) % COUNTER_END;
    for (const Ref<Map>& map : game.world.maps_) {
        map->LookAtKitchens();
        map->Manage_clerk();
        map->Manage_guest();
    }
    // Newcomers appear before the people act, so they take part in this same step.
    for (const Ref<Map>& map : game.world.maps_) arrivals.Update_appear(*map);
    // Everybody decides before anybody moves, so no decision depends on who has already taken a
    // step.
    ForAllPeople("decision", &Human::Control);
    ForAllPeople("step", &Human::Update);
    UpdateThings();
    // Stands last, so the numbers describe the world as this step leaves it.
    CountEverything();
}

// What screens and rules ask for all the time.
void UserData::CountEverything() {
    AppData& game = AppData::GetInstance();
    staff.CountStaff();
    item_num_ = {};
    // Counts kinds and not pieces: five of one item add 1. Types beyond the three counters are
    // left out.
    for (const ItemData& item : game.tables.itemData_)
        if (item.haveNum_ >= 1 && item.type_ < static_cast<int>(item_num_.size())) ++item_num_[item.type_];
    goodsNum_ = GoodsData::CountDiscovered();
    // Cleared for all goods before the maps are visited, because a single shelf on any map is
    // enough to set it again.
    for (GoodsData& goods : game.tables.goodsData_) goods.isSet_ = false;
    for (const Ref<Map>& map : game.world.maps_) {
        map->shelfNum_ = map->shelfList_.Size();
        map->customerGuestNum_ = 0;
        const MapchipTown& place = map->store_->GetMapchipTown();
        const int population = place.GetPopulation(); // one look at the surroundings for all kinds of guests
        // Counts the kinds of guests that this shop can draw: the surroundings need enough people
        // for the kind, and the place must appeal to it.
        for (const Ref<GuestData>& kind : game.tables.guestData_)
            if (kind->charaType_ == GuestData::CHARATYPE_GUEST && population >= kind->appearTermPCustomer_ &&
                kind->IsDrawnTo(place))
                ++map->customerGuestNum_;
        // A shelf that is still being built does not count as showing its goods.
        for (const Ref<Shelf>& shelf : map->shelfList_)
            if (GoodsData* goods = shelf->state_ != Shelf::STATE_BUILD ? shelf->GetGoodsData() : nullptr) goods->isSet_ = true;
    }
}

} // namespace lumistra
