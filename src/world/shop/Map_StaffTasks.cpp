// The planner of the staff: each 15th step it lists what the shop needs, frees those whose job is pointless now, and gives each
// open job to the free staff member who is placed best and likes to do it.

#include "EventIds.h"
#include "world/AppData.h"
#include "world/ExchangeSort.h"
#include "world/UserData.h"
#include "world/person/Commands.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/shop/TaskList.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/ShelfData.h"
#include "world/time/GameClock.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// How much farther away a job seems to somebody who does not like it or rests.
constexpr int REFUSES = 10000;
// The surcharge is added to steps: somebody who likes the job and is 90 steps away (90) goes
// before one with the middle policy on the spot (100). One who refuses comes in beyond 10000.
constexpr std::array<int, 3> POLICY_SURCHARGE = {REFUSES, 100, 0}; // by GuestData::CLERKW_POLICY_...
// A hundred times REFUSES, so that even a resting researcher, at 10000, comes before anybody who
// is not the researcher.
constexpr int CANNOT_RESEARCH = 1000000;

bool Uses(const Human& human, const Shelf& shelf) {
    return human.useShelf_.uid == shelf.uid_;
}

bool WaitsForFood(const Human& human, const Shelf& table) {
    constexpr int AFTER = 40; // steps at the table
    // At 39 steps the guest does not count yet, at 40 he does. GoesOn asks the same question, so a
    // waiter is let go once nobody at the table waits any more.
    return human.shoppingState_ == Human::SHOPPINGSTATE_COOKING_WAIT_COOKING && human.shoppingStateCnt_ >= AFTER &&
           Uses(human, table);
}

bool WaitsForLesson(const Human& human, const Shelf& classroom) {
    return human.shoppingState_ == Human::SHOPPINGSTATE_MINICLASSR_PRIPARE && Uses(human, classroom);
}

bool StandsAtRegister(const Human& human, const Shelf& shelf) {
    // Guests still on their way count as well, so the till can be staffed before they arrive.
    return (human.shoppingState_ == Human::SHOPPINGSTATE_REGI_GO || human.shoppingState_ == Human::SHOPPINGSTATE_REGI_WAIT) &&
           Uses(human, shelf);
}

// The first person of whom it is true, or none.
const Human* FindHuman(const Map& map, auto isTrue) {
    // The order of the list decides, not who has waited longest. The pointer owns nothing and is
    // good only while the person stays in the list.
    for (const Ref<Human>& human : map.humans_)
        if (isTrue(*human)) return human.Get();
    return nullptr;
}

bool IsActing(const Human& human, int workId) {
    // Both must fit: an id left in work_ with TASKSTATE_NONE does not count as a task.
    return human.work_.taskState != Human::TASKSTATE_NONE && human.work_.id == workId;
}

// --- What the shop needs

static_assert(Human::WORKTASK_PRIORITY.size() == Human::WORKID_TASK_GUEST_TALK_GUEST + 1, "one for each WORKID_TASK_...");

void Add(TaskList& tasks, int id, int extra, WorkTask target = {}) {
    target.id = id;
    // The table gives the rank of the kind of job, and extra sorts within it, for example by
    // missing goods or by time waited. The check above makes sure that each id has its entry.
    target.priority = Human::WORKTASK_PRIORITY[id] + extra;
    tasks.push_back(std::move(target));
}

// A table on the list to which nobody brings a dish yet.
bool IsTableLeft(const Map& map, const TaskList& tasks) {
    return std::ranges::any_of(tasks, [&map](const WorkTask& task) {
        const auto brings = [&task](const Weak<Human>& clerk) {
            return IsActing(*clerk, task.id) && clerk->work_.shelf && clerk->work_.shelf->uid_ == task.shelf->uid_;
        };
        // The id is compared first because task.shelf is followed in brings, and tasks of other
        // kinds may have no shelf.
        return task.id == Human::WORKID_TASK_COOKING_BRINGCOOKING && std::ranges::none_of(map.clerkList_.Elements(), brings);
    });
}

// One table after the other; and only while a dish is ready or fewer staff work in the kitchen than tables wait or kitchens stand
// idle.
bool MayBringDish(const Map& map, const TaskList& tasks) {
    // Once a table without a waiter is on the list, no further table is added in this round. It
    // gets its turn in a later one.
    if (IsTableLeft(map, tasks)) return false;
    int waitingTables = 0, idleKitchens = 0;
    for (const Ref<Shelf>& shelf : map.shelfList_) {
        const ShelfData& type = shelf->GetShelfData();
        // A finished dish settles the question at once; the counts below matter only if none is
        // found.
        if (type.Check(ShelfData::FLAG_KITCHEN_STOCK) && !shelf->cookList_.empty()) return true;
        // Counts tables, not guests: three people waiting at one table make one.
        if (type.useAttitude_ == ShelfData::USE_ATTITUDE_EAT &&
            FindHuman(map, [&](const Human& human) { return WaitsForFood(human, *shelf); }))
            ++waitingTables;
        if (type.Check(ShelfData::FLAG_KITCHENSHELF) && shelf->isCookAble_ && shelf->cookList_.empty() &&
            shelf->userGroupList_.IsEmpty())
            ++idleKitchens;
    }
    const auto worksInKitchen = [](const Weak<Human>& clerk) {
        return clerk->work_.id == Human::WORKID_TASK_COOKING_BRINGCOOKING || clerk->work_.id == Human::WORKID_USE_KITCHEN ||
               clerk->work_.id == Human::WORKID_USE_KITCHEN_SHELF;
    };
    const auto cooks = std::ranges::count_if(map.clerkList_.Elements(), worksInKitchen);
    // With 2 waiting tables, 1 idle kitchen and 1 person in the kitchen the answer is yes, as 1 <
    // 2. With 2 in the kitchen it is no, as 2 is below neither number.
    return cooks < waitingTables || cooks < idleKitchens;
}

// The first time that goods cannot be filled up the player is told why.
void TellOfMissingMaterial(const Map& map, const GoodsData& goods) {
    AppData& game = AppData::GetInstance();
    constexpr bool ANY_AMOUNT = false;
    // Goods sold from cooked portions are left out, since their lack is one of cooking. For the
    // rest a missing material means that at least one is needed, so the first one can be named
    // below.
    if (game.events.CheckAlreadyEvent(EventIds::EVENT_NOT_ENOUGH_MATERIAL) || map.IsExistGoodsMaterial(goods, ANY_AMOUNT) ||
        goods.Check(GoodsData::FLAG_STOCKMATERIAL_COOK))
        return;
    game.events.ExecEvent(EventIds::EVENT_NOT_ENOUGH_MATERIAL,
                          goods.name_ + "\t" + game.tables.materialData_[goods.material_data_[0]].name_);
}

void AddStockTask(TaskList& tasks, const Map& map, const Ref<Shelf>& shelf) {
    const GoodsData* goods = shelf->GetGoodsData();
    // Racks without goods or already full need nobody.
    if (!goods || shelf->GetStockRate() == 100) return;
    TellOfMissingMaterial(map, *goods);
    // The number of missing pieces is the extra rank: a rack for 20 with 5 left adds 15, so the
    // barer of two equally large racks is served first.
    if (map.IsExistGoodsMaterial(*goods))
        Add(tasks, Human::WORKID_TASK_STOCK, shelf->GetStockMax() - shelf->goods_.count, {.shelf = shelf});
}

void AddShelfTask(TaskList& tasks, const Map& map, const Ref<Shelf>& shelf) {
    const ShelfData& type = shelf->GetShelfData();
    const int kind = shelf->GetMapchipData().spShelfInfo_;
    // The first branch that fits decides, so a shelf adds at most one task.
    if (kind == MapchipData::SPSHELFINFO_REGI) {
        constexpr int BEFORE_ALL_OTHERS = 200;
        // Nobody is sent to a till without customers. Each group using it raises the rank, so the
        // busier of two tills is staffed first.
        if (FindHuman(map, [&](const Human& human) { return StandsAtRegister(human, *shelf); }))
            Add(tasks, Human::WORKID_TASK_REGI, BEFORE_ALL_OTHERS + shelf->userGroupList_.Size(), {.shelf = shelf});
    } else if (type.Check(ShelfData::FLAG_STOCKSHELF)) {
        AddStockTask(tasks, map, shelf);
    } else if (type.useAttitude_ == ShelfData::USE_ATTITUDE_EAT) {
        const Human* guest = FindHuman(map, [&](const Human& human) { return WaitsForFood(human, *shelf); });
        // MayBringDish looks at the tasks gathered so far, so shelves earlier in the list have the
        // first claim. The time waited becomes the extra rank.
        if (guest && MayBringDish(map, tasks))
            Add(tasks, Human::WORKID_TASK_COOKING_BRINGCOOKING, guest->shoppingStateCnt_, {.shelf = shelf});
    } else if (kind == MapchipData::SPSHELFINFO_MINICLASSROOM || kind == MapchipData::SPSHELFINFO_MINICLASSROOM2) {
        const Human* guest = FindHuman(map, [&](const Human& human) { return WaitsForLesson(human, *shelf); });
        // A lesson already running needs no second teacher.
        if (guest && shelf->state_ != Shelf::STATE_MINICLASSROOM_MAIN)
            Add(tasks, Human::WORKID_TASK_MINICLASSROOM, guest->shoppingStateCnt_, {.shelf = shelf});
    }
}

void AddTalkTask(TaskList& tasks, const Ref<Human>& human) {
    // The flag is raised on the person who waits, and GoesOn drops the talk again once it is gone.
    if (!(human->flag_ & Human::FLG_WAIT_TALK_CLERK)) return;
    if (human->IsGuest()) Add(tasks, Human::WORKID_TASK_TALK_GUEST, 0, {.human = human});
    if (human->IsClerk()) Add(tasks, Human::WORKID_TASK_TALK_CLERK, 0, {.human = human});
}

// Shutters come down when the last guest has left all shops.
void AddShutterTasks(TaskList& tasks, const Map& map) {
    const auto& maps = AppData::GetInstance().world.maps_;
    const bool isOpenHour = GameClock::IsShutterOpenHour();
    // Looks at all shops, not just this one: a single guest in another shop keeps the shutters
    // here open.
    const bool isEmpty = std::ranges::none_of(maps, [](const Ref<Map>& shop) { return shop->IsExistGuestInStore(); });
    for (const AutoDoor& door : map.autoDoorList_) {
        if (!door.IsEntrance()) continue;
        if (isOpenHour && door.shutterState == AutoDoor::AD_SHUTTERSTATE_CLOSE)
            Add(tasks, Human::WORKID_TASK_SHUTTER_OPEN, 0, {.door = door.First()});
        if (!isOpenHour && isEmpty && door.shutterState == AutoDoor::AD_SHUTTERSTATE_OPEN)
            Add(tasks, Human::WORKID_TASK_SHUTTER_CLOSE, 0, {.door = door.First()});
    }
}

void AddResearchTask(TaskList& tasks, const Map& map) {
    const Research& research = UserData::GetInstance().research;
    // The research is one for the whole game, so the job is listed only in the shop where the
    // researcher is at the moment. Without a researcher, or with one in no shop, it is not listed.
    const auto& researcher = research.researchClerkData_;
    if (research.project_.state == Research::RESEARCHPSTATE_WAIT && GameClock::IsResearchTime() && researcher &&
        researcher->map_ && researcher->map_->mapIndex_ == map.mapIndex_)
        Add(tasks, Human::WORKID_TASK_RESEARCHSTART, 0);
}

void ListTasks(TaskList& tasks, const Map& map) {
    for (const Ref<Shelf>& shelf : map.shelfList_) AddShelfTask(tasks, map, shelf);
    for (const Ref<Human>& human : map.humans_) AddTalkTask(tasks, human);
    AddShutterTasks(tasks, map);
    for (const Ref<Item>& item : map.itemList_) {
        // Items in another state, such as not yet landed or already picked up, are no job.
        if (item->state_ != Item::STATE_GROUND) continue;
        Add(tasks, item->type_ == Item::TYPE_TRASH ? Human::WORKID_TASK_GET_TRASH : Human::WORKID_TASK_GET_TRESURE, 0,
            {.item = item});
    }
    AddResearchTask(tasks, map);
}

// --- Who goes on with what

bool HasShelf(const Map& map, const Human& clerk) {
    // A shelf can be taken out of the shop while somebody works for it, so the id is looked up in
    // the map again instead of relying on the link.
    return clerk.work_.shelf && Shelf::GetShelfFromUid(clerk.work_.shelf->uid_, map);
}

// Whether the job still makes sense.
bool GoesOn(const Map& map, const Human& clerk) {
    // Answers for one staff member whether the reason for the job still exists. Ids that are not
    // named here end in false, so Manage_clerk drops them; a new task needs its own case.
    switch (clerk.work_.id) {
    case Human::WORKID_TASK_REGI:
    case Human::WORKID_TASK_STOCK:
    case Human::WORKID_TASK_COOKING_ORDER:
    case Human::WORKID_TASK_MINICLASSROOM:
    case Human::WORKID_TASK_KITCHEN_MOVE:
    case Human::WORKID_TASK_KITCHEN_COOKING: return HasShelf(map, clerk);
    case Human::WORKID_TASK_COOKING_BRINGCOOKING:
        return HasShelf(map, clerk) &&
               FindHuman(map, [&](const Human& human) { return WaitsForFood(human, *clerk.work_.shelf); });
    case Human::WORKID_TASK_TALK_GUEST:
    case Human::WORKID_TASK_TALK_CLERK:
        return clerk.work_.human && clerk.work_.human->flag_ & Human::FLG_WAIT_TALK_CLERK &&
               FindHuman(map, [&](const Human& human) { return human.uid_ == clerk.work_.human->uid_; });
    case Human::WORKID_TASK_KITCHEN_MOVE_STOCK: return true;
    case Human::WORKID_TASK_SHUTTER_OPEN:
    // Take raises the flag when it hands out a shutter. Once it is cleared the job is over,
    // whatever the hour.
    case Human::WORKID_TASK_SHUTTER_CLOSE: return clerk.flag_ & Human::FLG_WORK_SHUTTER;
    case Human::WORKID_TASK_GET_TRESURE:
    case Human::WORKID_TASK_GET_TRASH: {
        // Follows the item without a check, which holds because the line below tests the link
        // before it calls this.
        const auto isIt = [&](const Ref<Item>& item) { return item->uid_ == clerk.work_.item->uid_; };
        return clerk.work_.item && std::ranges::any_of(map.itemList_.Elements(), isIt);
    }
    case Human::WORKID_TASK_RESEARCHSTART: return UserData::GetInstance().research.IsResearcher(clerk.GetGuestData());
    default: return false;
    }
}

bool IsDoing(const Human& clerk, const WorkTask& task) {
    // The kind is compared first and then the target, by id. Two staff at two tables do the same
    // kind of job but strike out different tasks.
    if (clerk.work_.id != task.id) return false;
    if (task.shelf) return clerk.work_.shelf && clerk.work_.shelf->uid_ == task.shelf->uid_;
    if (task.human) return clerk.work_.human && clerk.work_.human->uid_ == task.human->uid_;
    if (task.item) return clerk.work_.item && clerk.work_.item->uid_ == task.item->uid_;
    // This job has no target to compare. It counts as done by somebody only when the research is
    // under way.
    if (task.id == Human::WORKID_TASK_RESEARCHSTART) return UserData::GetInstance().research.IsUnderWay();
    // Only shutters are left at this point, and these are told apart by the place of their door.
    return clerk.work_.place == task.door;
}

// A job that somebody does already is no open one.
void StrikeOut(TaskList& tasks, const Human& clerk) {
    std::erase_if(tasks, [&](const WorkTask& task) { return IsDoing(clerk, task); });
}

// Of two who carry a dish to the same table the one who came into the shop first goes on.
void ReleaseDoubleWaiters(const Map& map) {
    const auto brings = [](const Human& clerk) {
        return IsActing(clerk, Human::WORKID_TASK_COOKING_BRINGCOOKING) && clerk.work_.shelf;
    };
    // The order of the staff list decides who keeps the table. Each one compares only with those
    // behind, so the first of them is not dropped.
    const auto clerks = map.clerkList_.Elements();
    for (std::size_t i = 0; i < clerks.size(); ++i) {
        if (!brings(*clerks[i])) continue;
        for (std::size_t k = i + 1; k < clerks.size(); ++k)
            if (brings(*clerks[k]) && clerks[k]->work_.shelf->uid_ == clerks[i]->work_.shelf->uid_) clerks[k]->DropTask();
    }
}

// --- Who takes what

bool IsFree(const Human& clerk) {
    // Work at a kitchen shelf runs without a task state, so its id has to be checked on its own.
    // Those resting in the staff room do count as free; DistanceTo only moves them far back.
    const bool isBusy = clerk.work_.taskState != Human::TASKSTATE_NONE || clerk.work_.id == Human::WORKID_USE_KITCHEN_SHELF;
    const bool isRecovering = clerk.recovery_.state == Human::CLERKRECOVERSTATE_RECOVER;
    const bool isAwayOrWaits = clerk.flag_ & (Human::FLG_WAIT_TALK_CLERK | Human::FLG_NOTDISP);
    return !isBusy && !isRecovering && !isAwayOrWaits;
}

int PolicyOf(const Human& clerk, int work) {
    return clerk.GetGuestData().workPolicy_.At(work);
}

int Surcharge(const Human& clerk, int work) {
    return POLICY_SURCHARGE.at(PolicyOf(clerk, work));
}

// At night every rack is filled; by day half-full ones only by those who like it, nearly empty ones by all who do not refuse, and
// empty ones by all.
bool IsWillingToStock(const Human& clerk, const Shelf& shelf) {
    const int rate = shelf.GetStockRate(), policy = PolicyOf(clerk, GuestData::CLERKW_STOCK);
    // The larger limit comes first. The checks below go down from it, so each of them can rely on
    // the rate being under the limit before.
    const auto [half, nearlyEmpty] = Shelf::GOODS_TASK_TERMVALUE;
    if (GameClock::nowTimeDay == GameClock::TIMEDAY_NIGHT2) return rate < 100;
    if (rate >= half) return false;
    if (rate >= nearlyEmpty) return policy == GuestData::CLERKW_POLICY_TOP;
    // An empty rack overrides a refusal; with a few pieces left a refusal still counts.
    return rate == 0 || policy != GuestData::CLERKW_POLICY_NONE;
}

// Some tasks wait until one of a few is free.
bool Suits(const Human& clerk, const WorkTask& task) {
    // HandOut passes over a task that suits no free person, and DistanceTo uses the same answer to
    // put those it does not suit behind those it does.
    if (task.id == Human::WORKID_TASK_RESEARCHSTART) return UserData::GetInstance().research.IsResearcher(clerk.GetGuestData());
    return task.id != Human::WORKID_TASK_STOCK || IsWillingToStock(clerk, *task.shelf);
}

// Where the job begins: for a dish where it is fetched.
HalfTile PlaceOf(const Map& map, const WorkTask& task) {
    // The first kitchen stock shelf in the list stands for all. A shop without one falls through
    // to the table itself.
    if (task.id == Human::WORKID_TASK_COOKING_BRINGCOOKING)
        for (const Ref<Shelf>& shelf : map.shelfList_)
            if (shelf->GetShelfData().Check(ShelfData::FLAG_KITCHEN_STOCK)) return shelf->address2_;
    if (task.shelf) return task.shelf->address2_;
    if (task.human) return task.human->address2_;
    return task.item ? task.item->address2_ : task.door;
}

// How far away the job seems to the staff member. Those who rest and those who refuse are equally far off: if all do one or the
// other, the nearest has to go.
int DistanceTo(const WorkTask& task, const Human& clerk, const Map& map) {
    const int rest = clerk.flag_ & Human::FLG_REST_CLERKROOM ? REFUSES : 0;
    // No way is counted for research, as the task names no place. Only being the researcher and
    // not resting make a difference.
    if (task.id == Human::WORKID_TASK_RESEARCHSTART) return rest + (Suits(clerk, task) ? 0 : CANNOT_RESEARCH);
    // Someone resting 5 steps away counts as 10005, someone 20 steps away who refuses the till as
    // 10020, so the resting one goes. A person to whom both apply comes after either, beyond
    // 20000.
    const int way = rest + StepsBetween(clerk.address2_, PlaceOf(map, task));
    switch (task.id) {
    case Human::WORKID_TASK_REGI: return way + Surcharge(clerk, GuestData::CLERKW_REGI);
    case Human::WORKID_TASK_COOKING_BRINGCOOKING: return way + Surcharge(clerk, GuestData::CLERKW_SERVICE);
    case Human::WORKID_TASK_STOCK: return way + (Suits(clerk, task) ? 0 : REFUSES);
    default: return way;
    }
}

void Take(Human& clerk, const Map& map, const WorkTask& task) {
    clerk.flag_ &= ~Human::FLG_REST_CLERKROOM;
    clerk.GetGuestData().ChangeShopInfoState(GuestData::SHOPINFOSTATE_SHOP);
    // Has to come before PrepareForTask, which empties the queue of commands and with it whatever
    // others still wait for.
    commands::FinishForOthers(clerk);
    PrepareForTask(clerk, map, task.id);
    if (task.shelf) clerk.work_.shelf = task.shelf;
    if (task.human) clerk.work_.human = task.human;
    if (task.item) clerk.work_.item = task.item;
    // An x of -1 stands for a task without a door. The flag set here is what GoesOn looks at for
    // shutters, so without it the job would be dropped at the next planning.
    if (task.door.x != -1) {
        clerk.work_.place = task.door;
        clerk.flag_ |= Human::FLG_WORK_SHUTTER;
    }
}

void HandOut(TaskList& tasks, const Map& map) {
    // Highest rank first, as the staff may run out before the tasks do. With 2 free people and 3
    // tasks that suit them, the lowest ranked is left for a later round, which lists it again if
    // it is still needed.
    ExchangeSort(tasks, [](const WorkTask& a, const WorkTask& b) { return a.priority > b.priority; });
    struct Candidate {
        Human* clerk;
        int distance;
    };
    // The bare pointers are valid for this call only, so the list is cleared before each use and
    // must not be read elsewhere.
    static std::vector<Candidate> free; // static only to reuse its memory
    free.clear();
    for (const Weak<Human>& clerk : map.clerkList_)
        if (IsFree(*clerk)) free.push_back({clerk.Get(), 0});
    for (const WorkTask& task : tasks) {
        if (free.empty()) break;
        // Without this a rack that nobody free is willing to fill would still be given to the
        // nearest person.
        if (std::ranges::none_of(free, [&](const Candidate& one) { return Suits(*one.clerk, task); })) continue;
        // Distances hold for one task only and are worked out anew for each, since the job lies
        // elsewhere and other likings count.
        for (Candidate& one : free) one.distance = DistanceTo(task, *one.clerk, map);
        ExchangeSort(free, [](const Candidate& a, const Candidate& b) { return a.distance < b.distance; });
        Take(*free[0].clerk, map, task);
        // Whoever got a job is out of the running, so nobody is given two in one round.
        free.erase(free.begin());
    }
}

} // namespace

void PrepareForTask(Human& human, const Map& map, int workId) {
    // Turns a person away from whatever they were doing: commands are thrown away, they become
    // visible and able to move, and the shelf in use is left before the new task is set. Callers
    // fill in the target afterwards.
    human.queue_.Clear();
    human.ChangeSeb(Human::SEB_H_WALK);
    human.flag_ &= ~(Human::FLG_NOTDISP | Human::FLG_MOVESTOP);
    human.flag_ |= Human::FLG_ANIME;
    if (const Ref<Shelf> shelf = Shelf::GetShelfFromUid(human.useShelf_.uid, map)) human.LeaveShelf(*shelf);
    human.work_.ChangeTaskState(Human::TASKSTATE_ACTING);
    human.SetWorkId(workId);
}

void Map::Manage_clerk() {
    // Each shop plans in the same steps, those whose number divides evenly by PLANNER_BEAT, step 0
    // included.
    if (UserData::GetInstance().frame_ % UserData::PLANNER_BEAT != 0) return;
    static TaskList tasks; // static only to reuse its memory
    tasks.clear();
    ListTasks(tasks, *this);

    // Pointless jobs are dropped before the rest are struck out, so that their holders do not
    // cover a task that is open and can get a new one in this same round.
    for (const Weak<Human>& clerk : clerkList_)
        if (clerk->work_.taskState != Human::TASKSTATE_NONE && !GoesOn(*this, *clerk)) clerk->DropTask();
    for (const Weak<Human>& clerk : clerkList_)
        if (clerk->work_.taskState != Human::TASKSTATE_NONE) StrikeOut(tasks, *clerk);
    if (!tasks.empty()) HandOut(tasks, *this);
    tasks.clear(); // lets go of the people and objects that it names
    // Comes after the handing out, so a waiter let go here is considered for other work only in
    // the next round.
    ReleaseDoubleWaiters(*this);
}

bool Map::IsExistGuestInStore() const {
    return std::ranges::any_of(humans_.Elements(), [this](const Ref<Human>& human) {
        // Guests on outdoor ground, or at a place without a tile, have not come in yet or have
        // left, and so do not keep the shop occupied.
        const MapchipData* ground = GetMapchipData(human->address_);
        return human->IsGuest() && ground && !ground->Check(MapchipData::FLAG_OUT_MAPCHIP);
    });
}

} // namespace lumistra
