// How staff use the objects of a shop: which commands a use consists of once they stand in front of it.

#include "world/RuleMath.h"
#include "world/person/Commands.h"
#include "world/person/StaffWork.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra::commands {
namespace {

constexpr int PAUSE = 5;      // in front of the object
constexpr int REACH_TIME = 7; // for a dish

// Queues the pause and the arm pose behind whatever already waits in the queue; nothing moves
// until those commands run.
void Reach(Human& clerk) {
    clerk.queue_.WaitStop(PAUSE);
    clerk.queue_.ChangeSeb(Human::SEB_H_GET);
}

// An eva of 0 gives atNone and 1000 gives atFull. atFull may be the smaller one, which is how
// times shrink with skill: ByEva(1000, 30, 12) is 12.
int ByEva(int eva, int atNone, int atFull) {
    return RuleMath::RateConvert(eva, 0, 1000, atNone, atFull);
}

// The whole job is queued in advance as rounds of reaching, adding and resting. Without deftness a
// round adds 1 product and takes 30 + 30 steps; with full deftness it adds 20 in 12 + 6.
void Stock(Human& clerk, const Ref<Shelf>& shelf) {
    const int deftness = clerk.GetGuestData().GetParamEva(GuestData::PARAM_DEFT);
    const int batch = ByEva(deftness, 1, 20), reachTime = ByEva(deftness, 30, 12), restTime = ByEva(deftness, 30, 6);
    // The extra round takes in the remainder: 45 missing goods in batches of 20 give 45 / 20 + 1 =
    // 3 rounds. 40 missing goods give 3 as well, and a full shelf still gives 1; ShopProductStock
    // ends such a surplus round when it finds the shelf full.
    const int batches = (shelf->GetStockMax() - shelf->goods_.count) / batch + 1;

    Reach(clerk);
    clerk.Regist_charaFukidashi(Human::CF_ID_CLERK_STOCK);
    for (int i = 0; i < batches; ++i) {
        clerk.queue_.SebStop(reachTime, Human::SEB_H_GET, 1);
        // Passed by uid, because the shelf may be gone before this round runs; ShopProductStock
        // looks it up again and then does nothing.
        clerk.queue_.ShopProductStock(shelf->uid_, batch);
        clerk.queue_.SebStop(restTime, Human::SEB_H_WALK, 0);
    }
    staffwork::StepBack(clerk);
}

// --- Kitchens

// A finished dish that nobody has fetched goes to the place where dishes are kept, if the shop has one.
void FetchDish(Human& clerk, const Ref<Shelf>& kitchen, const Ref<CookEntry>& dish) {
    constexpr int APPEAR_TIME = Shelf::EFF_COOKGENERATE_ANIME.back();
    // Queued before the test below, so the clerk gives up the place at the kitchen whether or not
    // there is somewhere to carry the dish.
    clerk.queue_.DeleteShelfUserList(clerk.useShelf_.uid);
    if (!clerk.map_->isExistKichenStock_) return;
    // A dish that is still appearing is waited for, but just for the steps left: with an
    // APPEAR_TIME of 20 and a stateCount of 12 that is 8.
    if (dish->state == COOKSTATE_P0_GENERATEEFF) clerk.queue_.WaitStop(APPEAR_TIME - dish->stateCount);
    clerk.work_.taskState = Human::TASKSTATE_ACTING;
    clerk.SetWorkId(Human::WORKID_TASK_KITCHEN_MOVE_STOCK);
    // The dish stays in the kitchen's list for now. TakeFromStock later searches work_.shelf for
    // its uid, so dish and shelf have to be set as a pair.
    clerk.work_.dish = dish;
    clerk.work_.ChangePhase(Human::WORKPHASE_REGIST_ACT);
    clerk.work_.shelf = kitchen;
}

// With a tool in the hand; answers how long it takes.
int CookWithTool(Human& clerk, const Shelf& kitchen, int tool, int skill) {
    constexpr int ROUNDS = 4;
    const int time = ByEva(skill, 22, 7);
    clerk.queue_.SetHaveObj(tool);
    clerk.queue_.ChangeSeb(Human::SEB_H_CLERK_COOK);
    clerk.queue_.ChangeDirect(kitchen.GetUseDirect(clerk.isUseOtherSide_));
    for (int i = 0; i < ROUNDS; ++i) clerk.queue_.Wait(time);
    // Has to equal the waits queued above, because UseKitchen times the meter by it: 4 * 22 = 88
    // steps without skill, 4 * 7 = 28 with full skill.
    return ROUNDS * time;
}

// Reaching into an appliance, whose door opens if it has one.
int CookByHand(Human& clerk, const Shelf& kitchen, bool hasDoor, int skill) {
    constexpr int ROUNDS = 5, ARM_STRETCHED = 7;
    const int time = ByEva(skill, 12, 4);
    clerk.direct_ = kitchen.GetUseDirect(clerk.isUseOtherSide_);
    clerk.ChangeSeb(Human::SEB_H_GET);
    for (int i = 0; i < ROUNDS; ++i) {
        clerk.queue_.SebStop(time, Human::SEB_H_GET, 0);
        // The door is set once, in the first round, after the first reach and before the arm is
        // stretched.
        if (hasDoor && i == 0) clerk.queue_.SetShelfDoorCnt(kitchen.uid_, ByEva(skill, 60, 20));
        clerk.queue_.SebStop(time / 2, Human::SEB_H_GET, ARM_STRETCHED);
    }
    // Halves are rounded down here as in the loop, so that the sum stays exact: a time of 7 gives
    // 5 * (7 + 3) = 50 steps.
    return ROUNDS * (time + time / 2);
}

// Queues the motions that suit the appliance and answers how long they take; any other type queues
// none and answers 0.
int CookAt(Human& clerk, const Shelf& kitchen, int skill) {
    switch (kitchen.GetShelfData().kitchenType_) {
    case ShelfData::KITCHENTYPE_FLYPAN: return CookWithTool(clerk, kitchen, Human::HAVEOBJ_C_CO_FRYPAN, skill);
    case ShelfData::KITCHENTYPE_POT: return CookWithTool(clerk, kitchen, Human::HAVEOBJ_C_CO_POT, skill);
    case ShelfData::KITCHENTYPE_KNIFE: return CookWithTool(clerk, kitchen, Human::HAVEOBJ_C_CO_KNIFE, skill);
    case ShelfData::KITCHENTYPE_GET: return CookByHand(clerk, kitchen, false, skill);
    case ShelfData::KITCHENTYPE_MICROWAVE:
    case ShelfData::KITCHENTYPE_REFRIGERATOR: return CookByHand(clerk, kitchen, true, skill);
    default: return 0;
    }
}

void UseKitchen(Human& clerk, const Ref<Shelf>& kitchen) {
    clerk.queue_.WaitStop(PAUSE);
    const auto isReady = [](const Ref<CookEntry>& dish) { return dish->state <= COOKSTATE_P1_GENERATE; };
    // Dishes come before cooking: while one lies here that nobody has claimed, the clerk clears it
    // away and cooks nothing in this use.
    const auto ready = std::ranges::find_if(kitchen->cookList_, isReady);
    if (ready != kitchen->cookList_.end()) return FetchDish(clerk, kitchen, *ready);

    constexpr int METER_TIME = Shelf::BYDP_EFF_ANIME.back();
    const GuestData& data = clerk.GetGuestData();
    const int skill = data.GetCookingSkill();
    const int time = CookAt(clerk, *kitchen, skill);
    // Tiredness halves the points and rounds down: 55 become 27.
    const int points = ByEva(skill, 10, 100) / (data.IsTired() ? 2 : 1);
    clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
    {
        // Lives just for this block, so that the meter command goes ahead of the cooking already
        // queued, while the commands after the block line up behind it again.
        const CommandQueue::InFront meterMovesFirst(clerk.queue_);
        // The meter's animation is meant to end with the cooking: 88 steps of work and an
        // animation of 30 leave 58 before it starts.
        clerk.queue_.SetShelfAddPoint(kitchen->uid_, points, time - METER_TIME);
    }
    clerk.queue_.CountUseShelf(kitchen->uid_);
    clerk.queue_.DeleteShelfUserList(clerk.useShelf_.uid);
}

// --- Dishes on their way

auto FindDish(Shelf& shelf, int uid) {
    return std::ranges::find_if(shelf.cookList_, [uid](const Ref<CookEntry>& dish) { return dish->uid == uid; });
}

void TakeInHand(Human& clerk) {
    Reach(clerk);
    // There may be no dish, as TakeFromStock lets a clerk without one pass; the motions are then
    // the same, without an icon.
    if (clerk.work_.dish) {
        const CookEntry& dish = *clerk.work_.dish;
        clerk.queue_.SetHaveIconValue(dish.iconId, dish.iconIndex, true);
    }
    clerk.queue_.Wait(REACH_TIME);
    staffwork::StepBack(clerk);
}

// Of all who have seen the dish, whoever reaches it first takes it.
void TakeFromStock(Human& clerk, const Ref<Shelf>&) {
    const Ref<Shelf> from = clerk.work_.shelf.Lock();
    if (from && clerk.work_.dish) {
        const auto dish = FindDish(*from, clerk.work_.dish->uid);
        // Fails if the dish has left the list or another clerk has marked it. The mark is set at
        // once, not queued, so that a second clerk arriving during the reach is turned away. The
        // entry itself stays listed until PutDown erases it.
        if (dish == from->cookList_.end() || (**dish).state == COOKSTATE_P2_MOVE) return clerk.ChooseAnew();
        (**dish).state = COOKSTATE_P2_MOVE;
        (**dish).stateCount = 0;
    }
    TakeInHand(clerk);
}

void TakeForTable(Human& clerk, const Ref<Shelf>& kitchen) {
    // Forgets a dish of an earlier task, which would otherwise remain when the kitchen turns out
    // to be empty.
    clerk.work_.dish = nullptr;
    if (kitchen->cookList_.empty()) { // cook here first; work_.shelf still tells the table
        clerk.work_.taskState = Human::TASKSTATE_NONE;
        clerk.SetWorkId(Human::WORKID_USE_KITCHEN_SHELF);
        // Clearing has to come first, or it would also drop the command that takes the clerk off
        // the user list.
        clerk.queue_.Clear();
        clerk.queue_.DeleteShelfUserList(clerk.useShelf_.uid);
        return;
    }
    // Holds a reference of its own, because the erase below removes the one in the list.
    const Ref<CookEntry> dish = kitchen->cookList_.front();
    clerk.work_.dish = dish;
    // A dish with 3 portions is served from the same entry three times: the count goes to 2, then
    // to 1, and the third clerk takes the entry off the list.
    if (dish->portions > 1) {
        dish->stock = Shelf::COOKSTOCKNUM_MAX;
        --dish->portions;
    } else {
        kitchen->cookList_.erase(kitchen->cookList_.begin());
    }
    kitchen->CountGuestUse(clerk);
    TakeInHand(clerk);
}

void PutDown(Human& clerk, const Ref<Shelf>& kitchen) {
    const Ref<Shelf> from = clerk.work_.shelf.Lock();
    const Ref<CookEntry> dish = clerk.work_.dish;
    if (from && dish) {
        const auto old = FindDish(*from, dish->uid);
        // Erased at once, while CookRegist waits in the queue; until that runs, the dish is in
        // neither list and no other clerk can find it.
        if (old != from->cookList_.end()) from->cookList_.erase(old);
        kitchen->CountGuestUse(clerk);
    }
    Reach(clerk);
    clerk.queue_.Wait(REACH_TIME);
    clerk.queue_.DropIcon();
    staffwork::StepBack(clerk);
    // Comes after the motions, so the dish appears on the new shelf once the clerk has stepped
    // back. It gets a new uid there.
    if (dish) clerk.queue_.CookRegist(kitchen->uid_, *dish);
    clerk.queue_.ChangeNormalWork();
}

void Rest(Human& clerk, const Ref<Shelf>&) {
    clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
    staffwork::RestAwhile(clerk);
    // Last, so that the place stays taken during the whole rest.
    clerk.queue_.DeleteShelfUserList(clerk.useShelf_.uid);
}

// What staff do at the shelf; none for SCR_USE_SHELF_CLERK_COOK, which leaves them standing there.
using Work = void (*)(Human& clerk, const Ref<Shelf>& shelf);
Work WorkOf(int use) {
    switch (use) {
    case Human::SCR_USE_SHELF_CLERK_STOCK: return Stock;
    case Human::SCR_USE_SHELF_CLERK_KITCHEN: return UseKitchen;
    case Human::SCR_USE_SHELF_CLERK_REST: return Rest;
    case Human::SCR_USE_SHELF_CLERK_KITCHEN_GET: return TakeFromStock;
    case Human::SCR_USE_SHELF_CLERK_KITCHEN_GET_CLERK: return TakeForTable;
    case Human::SCR_USE_SHELF_CLERK_KITCHEN_PUT: return PutDown;
    default: return nullptr;
    }
}

} // namespace

// Turns the use given in the command into queued work. The shelf is looked up by uid because it
// may have gone while the clerk walked; the clerk then chooses something else.
Next UseShelfUseSetClerk(Human& clerk, Command& command) {
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(clerk.useShelf_.uid, *clerk.map_);
    if (!shelf) {
        clerk.ChooseAnew();
        return Next::Go;
    }
    const auto [use] = command.Arguments<1>();
    if (const Work work = WorkOf(use)) {
        // Queued before the work, so that the clerk faces the shelf when the first motion begins.
        clerk.queue_.ChangeDirect(shelf->GetUseDirect(false));
        work(clerk, shelf);
    }
    return Next::Go;
}

} // namespace lumistra::commands
