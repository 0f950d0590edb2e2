// Where people go. For each go state there is a rule that names a shelf or some places; the cheapest way decides between the
// places. Guests choose among all shelves by their charm.

#include "services/Config.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/ExchangeSort.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/CookEntry.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// Without places there is nowhere to go.
struct Destination {
    // Candidate goals, of which the route search in SetGoShelf2 settles on one. A shelf gives all
    // the cells that belong to it, most other rules a single place.
    std::vector<HalfTile> places;
    // Null when the goal belongs to no shelf; SetHumanUseShelfInfo then stores -1 for both ids.
    Ref<Shelf> shelf;
};

// Copies what passes the test and leaves the source list untouched, so callers can filter the same
// list several times for their first and second choice.
template <class T>
std::vector<T> Only(const std::vector<T>& all, auto isSuitable) {
    std::vector<T> suitable;
    std::ranges::copy_if(all, std::back_inserter(suitable), isSuitable);
    return suitable;
}

// --- Choosing by chance

Destination Take(const Ref<Shelf>& shelf) {
    return {shelf->GetBelongAddress2(), shelf};
}

// Base of nearly all the rules for staff and fixtures: shelves still in STATE_BUILD are dropped
// here, so isSuitable need not test for them. Rules that get their shelf in another way, such as
// RackToFill and TaskShelf, have to check the state themselves.
std::vector<Ref<Shelf>> BuiltShelves(const Human& human, auto isSuitable) {
    std::vector<Ref<Shelf>> shelves;
    for (const Ref<Shelf>& shelf : human.map_->shelfList_)
        if (shelf->state_ != Shelf::STATE_BUILD && isSuitable(*shelf)) shelves.push_back(shelf);
    return shelves;
}

Destination DrawShelf(const std::vector<Ref<Shelf>>& shelves) {
    // The empty check comes first because there is nothing to draw from an empty list; the empty
    // Destination then makes SetGoShelf2 return false.
    return shelves.empty() ? Destination() : Take(OneOf(shelves));
}

// Of the best shelves, of good ones if there are none, at last of any.
Destination DrawBestShelf(const std::vector<Ref<Shelf>>& best, const std::vector<Ref<Shelf>>& good,
                          const std::vector<Ref<Shelf>>& any) {
    if (!best.empty()) return DrawShelf(best);
    return DrawShelf(good.empty() ? any : good);
}

Destination DrawShelfOfKind(const Human& human, int spShelfInfo) {
    return DrawShelf(BuiltShelves(human, [=](const Shelf& shelf) { return shelf.IsKind(spShelfInfo); }));
}

Destination DrawShelfWith(const Human& human, int flag) {
    return DrawShelf(BuiltShelves(human, [=](const Shelf& shelf) { return shelf.GetShelfData().Check(flag); }));
}

// So staff change their place.
std::vector<Ref<Shelf>> OtherShelves(const Human& human, int flag) {
    // May be null when the person stands at no shelf. The comparison below then excludes nothing,
    // since the address of a shelf is never null.
    const Shelf* here = human.ShelfHere();
    return BuiltShelves(human, [&](const Shelf& shelf) { return &shelf != here && shelf.GetShelfData().Check(flag); });
}

Destination DrawNode(const std::vector<MiniNode*>& preferred, const std::vector<MiniNode*>& all) {
    // The second list is used only when the first is empty; the two are never mixed.
    const std::vector<MiniNode*>& nodes = preferred.empty() ? all : preferred;
    return nodes.empty() ? Destination() : Destination{{OneOf(nodes)->address2_}, nullptr};
}

// --- Ways out and in

Destination Home(const Human& human) {
    // Marks the members of the group before a place is looked for, so the flag stays set even if
    // the map has no place to appear at and the call fails. Members that no longer exist are
    // skipped.
    for (const Weak<Human>& member : human.group_->sub_)
        if (member) member->flag_ |= Human::FLG_RETURN;
    const auto& places = human.map_->appearAddressList_;
    return places.empty() ? Destination() : Destination{{OneOf(places)}, nullptr};
}

// Right inside the doors in the left edge, which lie at x = -1.
Destination StaffExit(const Human& human) {
    const auto& places = human.map_->appearAddressList_clerk_;
    return places.empty() ? Destination() : Destination{{OneOf(places) + Tile{1, 0}}, nullptr};
}

int Nearer(int first, int second, int to) {
    // On a tie the second value wins: with 4 and 6 seen from 5 both are 1 away, and the result is
    // 6.
    return std::abs(first - to) < std::abs(second - to) ? first : second;
}

// In front of the nearest entrance, or right behind it. Shops open toward the viewer: outside is at x + 1 or at y - 1.
Destination Entrance(const Human& human, bool isInFront) {
    std::vector<AutoDoor*> doors;
    for (AutoDoor& door : human.map_->autoDoorList_) {
        if (!door.IsEntrance()) continue;
        // The distance is kept in the door itself as scratch space for the sort below. Each call
        // overwrites it for the entrances, so it means nothing outside this function.
        door.work = StepsBetween(human.address2_, door.First());
        doors.push_back(&door);
    }
    if (doors.empty()) return {};
    // More than the minimum: the sort also decides between equally near ones.
    ExchangeSort(doors, [](const AutoDoor* a, const AutoDoor* b) { return a->work < b->work; });
    const AutoDoor& door = *doors.front();
    const HalfTile first = door.First(), second = door.Second();
    // The step outward: 1 puts the goal before the door, 0 leaves it in the line of the door
    // itself.
    const int out = isInFront ? 1 : 0;
    // One coordinate is that of the door half nearer to the person, the other is fixed by the
    // side. With halves at (4, 9) and (5, 9) and a person at x = 8, x becomes 5, and y is 8 in
    // front or 9 behind.
    if (door.frame == AutoDoor::ALONG_Y) return {{{Nearer(first.x, second.x, human.address2_.x), second.y - out}}, nullptr};
    return {{{second.x + out, Nearer(first.y, second.y, human.address2_.y)}}, nullptr};
}

// Passers-by cross the street: to another edge, and not just around the corner.
Destination FarSide(Human& human) {
    // A place exactly 6 steps away still counts as too near.
    constexpr int TOO_NEAR = 6;
    // The goal is drawn once and then kept, so that a passer-by who is sent on again, for instance
    // after looking at a shelf, continues to the same edge instead of drawing a new one.
    if (!human.passerGoalAddress_) {
        const auto& places = human.map_->appearAddressList_;
        const auto start = std::ranges::find(places, human.address2_, [](const AppearPlace& place) -> HalfTile { return place; });
        // The area is known only while the person stands exactly on a place of the list. From
        // anywhere else area 0 is assumed, and the places of that area are left out.
        const int area = start == places.end() ? 0 : start->area;
        std::vector<HalfTile> far;
        for (const AppearPlace& place : places)
            if (place.area != area && StepsBetween(place, human.address2_) > TOO_NEAR) far.push_back(place);
        // Nothing is stored in this case, so the next call searches anew.
        if (far.empty()) return {};
        human.passerGoalAddress_ = OneOf(far);
    }
    return {{*human.passerGoalAddress_}, nullptr};
}

// --- Staff

Destination SpotNearby(const Human& human) {
    constexpr int REACH = 2;
    const auto isNear = [&](const MiniNode* node) { return AreWithin(REACH, node->address2_, human.address2_); };
    // Both lists are cut down to the surroundings before DrawNode compares them. A near spot from
    // the wider list therefore beats a preferred one farther away, and with no spot in reach the
    // person gets no goal.
    return DrawNode(Only(human.map_->clerkWorkAddressList_, isNear), Only(human.map_->clerkWorkAddressListAll_, isNear));
}

Destination SpotOutside(const Human& human) {
    if (!human.clerk_outWorkArea_) return {};
    // The first corner must have the smallest x and the largest y, because the cells below are
    // counted with x rising and y falling from it.
    const auto [x1, y1, x2, y2] = *human.clerk_outWorkArea_;
    const int width = std::abs(x1 - x2) + 1, height = std::abs(y1 - y2) + 1;
    // One draw numbers the cells of the rectangle row by row, which makes each equally likely. For
    // corners (10, 7) and (12, 6) the width is 3 and the height 2; cell 4 gives x = 10 + 1 = 11
    // and y = 7 - 1 = 6.
    const int cell = RuleMath::Random(width * height);
    return {{{x1 + cell % width, y1 - cell / width}}, nullptr};
}

Destination RackToFill(const Human& human) {
    const Ref<Shelf> rack = Shelf::GetShelfFromTaskShelf(human, *human.map_);
    // A rack named by the task is taken even if the person already stands at it; only the
    // substitute drawn below has to be another one. A task shelf that is being built or is no
    // stock shelf counts as not given.
    const bool isGiven = rack && rack->state_ != Shelf::STATE_BUILD && rack->GetShelfData().Check(ShelfData::FLAG_STOCKSHELF);
    return isGiven ? Take(rack) : DrawShelf(OtherShelves(human, ShelfData::FLAG_STOCKSHELF));
}

// A free kitchen that can cook; if there is none a busy one, at last any.
Destination Kitchen(const Human& human, bool staysHere) {
    // Only GOSTATE_CLERK_KITCHEN_HERESHELF asks to stay. The present kitchen is then kept without
    // asking whether it can cook or is occupied.
    const Ref<Shelf> current = staysHere ? human.GetTargetShelf() : nullptr;
    if (current && current->GetShelfData().Check(ShelfData::FLAG_KITCHENSHELF))
        return DrawShelf({current}); // draws all the same, see Chance.h

    const std::vector<Ref<Shelf>> all = OtherShelves(human, ShelfData::FLAG_KITCHENSHELF);
    const auto canCook = [&](const Ref<Shelf>& kitchen) {
        // Without a kitchen stock on the map, a kitchen for which IsExistOnCook holds is ruled out
        // as well.
        return kitchen->isCookAble_ && (human.map_->isExistKichenStock_ || !kitchen->IsExistOnCook());
    };
    // The lists are nested, free within able within all, so DrawBestShelf loosens one condition at
    // a time.
    const std::vector<Ref<Shelf>> able = Only(all, canCook);
    const std::vector<Ref<Shelf>> free = Only(able, [](const Ref<Shelf>& kitchen) { return kitchen->userGroupList_.IsEmpty(); });
    return DrawBestShelf(free, able, all);
}

// Where a dish is ready, or will be soonest.
Destination DishToServe(const Human& human) {
    const auto isReady = [](const Ref<CookEntry>& dish) { return dish->state == COOKSTATE_P3_ARRIVE; };
    // A stock shelf qualifies as soon as one of its dishes has arrived, whatever the state of the
    // others.
    const std::vector<Ref<Shelf>> ready = Only(OtherShelves(human, ShelfData::FLAG_KITCHEN_STOCK), [&](const Ref<Shelf>& stock) {
        return std::ranges::any_of(stock->cookList_, isReady);
    });
    if (!ready.empty()) return DrawShelf(ready);

    const std::vector<Ref<Shelf>> all = OtherShelves(human, ShelfData::FLAG_KITCHENSHELF);
    const auto hasDish = [](const Ref<Shelf>& kitchen) { return !kitchen->cookList_.empty(); };
    const auto isFree = [](const Ref<Shelf>& kitchen) { return kitchen->isCookAble_ && kitchen->userGroupList_.IsEmpty(); };
    // Reached only when no stock shelf holds a finished dish. Kitchens with a dish in their list
    // come first, then idle ones that are able to cook, then any other than the one here.
    return DrawBestShelf(Only(all, hasDish), Only(all, isFree), all);
}

Destination StaffRoom(const Human& human) {
    const Ref<Shelf> room = human.GetGuestData().clerkRoom_.Lock();
    // The goal is the one address of the room, not all its cells as with Take. A room that no
    // longer exists leaves the weak reference empty and gives no goal.
    return room ? Destination{{room->address2_}, room} : Destination();
}

Destination TaskShelf(const Human& human) {
    const Ref<Shelf> shelf = Shelf::GetShelfFromTaskShelf(human, *human.map_);
    // There is no substitute here, unlike in RackToFill: a task whose shelf is gone or being built
    // makes the walk fail.
    return shelf && shelf->state_ != Shelf::STATE_BUILD ? Take(shelf) : Destination();
}

Destination TaskPerson(const Human& human) {
    const Ref<Human> person = human.work_.human.Lock();
    // Leads to where the person stands at this moment; later movement is not followed. The target
    // shelf of that person is taken over too, and so becomes the walker's own in
    // SetHumanUseShelfInfo.
    return person ? Destination{{person->address2_}, person->GetTargetShelf()} : Destination();
}

// The nearest cell of the shelf that has caught somebody's interest.
Destination InterestingShelf(const Human& human) {
    const Ref<Shelf> shelf = human.work_.shelf.Lock();
    return shelf ? Destination{{human.GetNearCell(*shelf)}, shelf} : Destination();
}

// --- Guests

struct UsableShelves {
    // The lists goods and sale are parts of all, and a shelf can be in both.
    std::vector<Ref<Shelf>> all, goods, sale;
};

UsableShelves FindUsableShelves(const Human& human) {
    const Ref<Shelf> current = human.GetTargetShelf();
    UsableShelves usable;
    for (const Ref<Shelf>& shelf : human.map_->shelfList_) {
        // The present target is left out, so a guest does not choose the same shelf twice in a
        // row. If it is the only usable one, the guest finds nothing.
        if (shelf == current || !human.ChUseShelf(*shelf)) continue;
        usable.all.push_back(shelf);
        if (shelf->GetShelfData().Check(ShelfData::FLAG_AFTERUSE_TOGOODSSHELF_DATA)) usable.goods.push_back(shelf);
        if (shelf->flag_ & Shelf::FLG_SALE) usable.sale.push_back(shelf);
    }
    return usable;
}

// By charm; one guest in five has no eye for it.
Ref<Shelf> DrawByCharm(const Human& human, const std::vector<Ref<Shelf>>& shelves) {
    const bool isRateFix = Happens(20);
    std::vector<int> weights;
    for (const Ref<Shelf>& shelf : shelves) {
        // The rate is written into the shelf, where the next guest overwrites it, so it has to be
        // read right away.
        shelf->SetHumanSelectRateValue(human, isRateFix);
        weights.push_back(shelf->selectRateValue);
    }
    // With no weight above zero there would be nothing to draw by. Otherwise the index drawn fits
    // shelves, because weights was filled in the same order.
    if (std::ranges::count(weights, 0) == std::ssize(weights)) return nullptr;
    return shelves[RuleMath::GetAryRateIndex2(weights)];
}

Destination ShelfToUse(const Human& human, int goState) {
    const UsableShelves usable = FindUsableShelves(human);
    if (usable.all.empty()) return {};
    // One guest in five looks only at sale shelves if there are any, and this goes before the wish
    // for goods.
    const bool looksForSale = !usable.sale.empty() && Happens(20);
    // Without a goods shelf the guest falls back on all usable ones rather than giving up.
    const bool wantsGoods = goState == Human::GOSTATE_SHELF_GOODS && !usable.goods.empty();
    const std::vector<Ref<Shelf>>& others = wantsGoods ? usable.goods : usable.all;
    const Ref<Shelf> chosen = DrawByCharm(human, looksForSale ? usable.sale : others);
    return chosen ? Take(chosen) : Destination();
}

// The person is not const because FarSide remembers its goal in it.
Destination DecideNextPoint(Human& human, int goState) {
    const Map& map = *human.map_;
    switch (goState) {
    case Human::GOSTATE_GOHOME: return Home(human);
    case Human::GOSTATE_GOHOME_CLERK: return StaffExit(human);
    case Human::GOSTATE_ENTRANCE: return Entrance(human, true);
    case Human::GOSTATE_ENTRANCE_NOTE: return Entrance(human, false);
    case Human::GOSTATE_REGI:
    case Human::GOSTATE_CLERK_REGI: return DrawShelfOfKind(human, MapchipData::SPSHELFINFO_REGI);
    case Human::GOSTATE_BICYCLE_SHED:
    case Human::GOSTATE_BICYCLE_SHED_RETURN: return DrawShelfOfKind(human, MapchipData::SPSHELFINFO_BICYCLE_SHED);
    case Human::GOSTATE_PASSER: return FarSide(human);
    case Human::GOSTATE_GO_CLERK_INSTORE: return DrawNode(map.clerkWorkAddressList_, map.clerkWorkAddressListAll_);
    case Human::GOSTATE_GO_CLERK_INSTORE_IDLY: return SpotNearby(human);
    case Human::GOSTATE_GO_BACKYARD: return DrawNode(map.backyardAddressList_, map.backyardAddressListAll_);
    case Human::GOSTATE_GO_OUTSTORE: return SpotOutside(human);
    case Human::GOSTATE_CLERK_STOCK: return RackToFill(human);
    // May pick the shelf where the person already stands, unlike the rules built on OtherShelves.
    case Human::GOSTATE_CLERK_BARKER_INSTORE: return DrawShelfWith(human, ShelfData::FLAG_STOCKSHELF);
    case Human::GOSTATE_CLERK_KITCHEN: return Kitchen(human, false);
    case Human::GOSTATE_CLERK_KITCHEN_HERESHELF: return Kitchen(human, true);
    case Human::GOSTATE_CLERK_KITCHEN_STOCK: return DrawShelf(OtherShelves(human, ShelfData::FLAG_KITCHEN_STOCK));
    case Human::GOSTATE_CLERK_KITCHEN_STOCK2: return DishToServe(human);
    case Human::GOSTATE_CLERK_BACKYARD: return DrawShelf(OtherShelves(human, ShelfData::FLAG_BACKYARD_SHELF));
    case Human::GOSTATE_CLERK_ROOM: return StaffRoom(human);
    case Human::GOSTATE_CLERK_TASK_SHELF: return TaskShelf(human);
    case Human::GOSTATE_CLERK_TASK_HUMAN: return TaskPerson(human);
    case Human::GOSTATE_GUEST_TALK: return DrawShelfWith(human, ShelfData::FLAG_WAITINGPLACE_SHELF);
    case Human::GOSTATE_USE_WORKSHELF: return InterestingShelf(human);
    case Human::GOSTATE_WORK_ADDRESS: return {{human.work_.place}, nullptr};
    // Meant for GOSTATE_SHELF and GOSTATE_SHELF_GOODS. A new state without a case of its own would
    // land here and send its people shopping; it also needs its entry in GOSTATE_NAME, at the
    // position of its value.
    default: return ShelfToUse(human, goState);
    }
}

// For the log.
constexpr std::array<const char*, Human::GOSTATE_END> GOSTATE_NAME = {
    "GOSTATE_SHELF",
    "GOSTATE_SHELF_GOODS",
    "GOSTATE_GOHOME",
    "GOSTATE_GOHOME_CLERK",
    "GOSTATE_ENTRANCE",
    "GOSTATE_ENTRANCE_NOTE",
    "GOSTATE_REGI",
    "GOSTATE_BICYCLE_SHED",
    "GOSTATE_BICYCLE_SHED_RETURN",
    "GOSTATE_PASSER",
    "GOSTATE_GO_CLERK_INSTORE",
    "GOSTATE_GO_CLERK_INSTORE_IDLY",
    "GOSTATE_GO_BACKYARD",
    "GOSTATE_GO_OUTSTORE",
    "GOSTATE_CLERK_STOCK",
    "GOSTATE_CLERK_BARKER_INSTORE",
    "GOSTATE_CLERK_REGI",
    "GOSTATE_CLERK_KITCHEN",
    "GOSTATE_CLERK_KITCHEN_HERESHELF",
    "GOSTATE_CLERK_KITCHEN_STOCK",
    "GOSTATE_CLERK_KITCHEN_STOCK2",
    "GOSTATE_CLERK_BACKYARD",
    "GOSTATE_CLERK_ROOM",
    "GOSTATE_CLERK_TASK_SHELF",
    "GOSTATE_CLERK_TASK_HUMAN",
    "GOSTATE_GUEST_TALK",
    "GOSTATE_USE_WORKSHELF",
    "GOSTATE_WORK_ADDRESS",
};

} // namespace

// Decides, searches the way, stores it, and only then changes the target shelf. When any step
// fails the result is false and the person keeps its old shelf and its place there.
bool Human::SetGoShelf2(int goState) {
    const Destination destination = DecideNextPoint(*this, goState);
    if (destination.places.empty()) {
        if (Config::PRINT && !IsClerk())
            Log::Info(std::string("■Human setGoShelf2() 行き先の決定失敗 goState = ") + GOSTATE_NAME.at(goState) +
                      ", uid = " + std::to_string(uid_));
        return false;
    }
    UserData& player = UserData::GetInstance();
    // Picks the goal among the candidates; an empty result means that none of them can be reached.
    const std::optional<HalfTile> goal = player.routes.RouteSearchMain_mn(*this, address2_, destination.places, goState, *map_);
    if (!goal) {
        if (Config::PRINT) {
            Log::Info(std::string("■Human setGoShelf2() 経路取得失敗 goState = ") + GOSTATE_NAME.at(goState) +
                      ", mapIndex = " + std::to_string(map_->mapIndex_) + ", charaType = " + std::to_string(charaType_));
        }
        return false;
    }
    if (!player.routes.SetRouteData_mn(*this, address2_, *goal, *map_)) return false;
    SetHumanUseShelfInfo(*goal, destination.shelf.Get());
    return true;
}

// Whoever goes elsewhere stands in no line.
void Human::SetHumanUseShelfInfo(const HalfTile& goal_address2, const Shelf* shelf) {
    // Fetched before useShelf_ is replaced below, while the old target is still known.
    const Ref<Shelf> old = GetTargetShelf();
    // Whoever gets a new way to the same shelf keeps its place; a goal without a shelf gives up
    // any old one.
    if (old && old.Get() != shelf) LeaveShelf(*old);
    useShelf_ = {goal_address2.x, goal_address2.y, shelf ? shelf->shelfDataId_ : -1, shelf ? shelf->uid_ : -1};
}

} // namespace lumistra
