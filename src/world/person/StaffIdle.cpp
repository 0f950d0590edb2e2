// What staff do without a task: waiting, looking around, calling guests, cleaning, cooking, resting. When one thing is over the
// next is drawn by chance; hour, place and what the shop has decide on the weights. IDLE_WORKS at the end of the file is the
// outline: the steps of each in their order.

#include "EventIds.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/person/StaffWork.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

namespace lumistra {
namespace staffwork {
namespace {

using enum Human::WorkId;
using enum Human::WorkPhase;
using enum Human::GoState;

// --- The draw

struct IdleWork {
    int workId, weight;
};
// The weights are shares, not percentages: they add up to 455 before WeightOf changes or zeroes
// them. DrawIdleWork uses the drawn index on this array again, so weights and works must keep the
// same order.
constexpr std::array<IdleWork, 13> NORMALWORKS = {{
    {WORKID_WAIT, 30},
    {WORKID_LOOKAROUND, 10},
    {WORKID_LOOKAROUND_OUT, 20},
    {WORKID_BARKER, 50},
    {WORKID_BARKER_INSTORE, 50},
    {WORKID_CLEAN, 40},
    {WORKID_USE_KITCHEN, 60},
    {WORKID_USE_BACKYARD, 40},
    {WORKID_MOVE_IDLY, 40},
    {WORKID_MOVE_LARGE, 40},
    {WORKID_TALK_CLERK, 15},
    {WORKID_CLERK_REST, 30},
    {WORKID_CLERK_RETURN, 30},
}};

// What the weights depend on, looked up once a draw.
struct Surroundings {
    const GuestData& data;
    const Map& map;
    bool mayWorkOutside, standsOutside, standsOnShelf, isNight, staysInShop;
};

int ByPolicy(int weight, int policy) {
    // A weight of 60 becomes 18 under CLERKW_POLICY_NONE, 300 under CLERKW_POLICY_TOP and stays 60
    // otherwise. Policy alone thus makes a work rare but does not rule it out.
    if (policy == GuestData::CLERKW_POLICY_NONE) return weight * 30 / 100;
    return policy == GuestData::CLERKW_POLICY_TOP ? weight * 500 / 100 : weight;
}

int KitchenWeight(const Surroundings& here, int weight) {
    const Map& map = here.map;
    // A kitchen shelf alone is not enough: without stock or a shelf of the nonCook kind, kitchen
    // work gets no weight.
    if (!map.isExistKitchenShelf_ || !(map.isExistKichenStock_ || map.isExistKitchenShelf_nonCook_)) return 0;
    const int byPolicy = ByPolicy(weight, here.data.workPolicy_[GuestData::CLERKW_COOKING]);
    // Night triples what the policy has made of the weight: 60 becomes 54 under CLERKW_POLICY_NONE
    // and 900 under CLERKW_POLICY_TOP.
    return here.isNight ? byPolicy * 300 / 100 : byPolicy;
}

// At night everyone who is not fresh. The exhausted rest in the shop, see DrawIdleWork.
bool WantsHome(const Surroundings& here) {
    constexpr int FRESH = 80;
    // Whole percent, cut off: 119 of 150 gives 79 and wants home, 120 gives 80 and does not. The
    // maximum must not be zero, as it divides.
    return here.isNight && here.data.nowPhysical_ * 100 / here.data.GetParam(GuestData::PARAM_PHYSICAL) < FRESH;
}

int WeightOf(const IdleWork& work, const Surroundings& here) {
    const bool mustComeIn = here.standsOutside && !here.mayWorkOutside;
    // Outdoors at an hour without outside work, every other weight is zero, rest and going home
    // included, so the walk back into the shop is what remains. The tired are the exception, as
    // DrawIdleWork overrides the draw for them.
    if (mustComeIn && work.workId != WORKID_MOVE_LARGE) return 0;
    switch (work.workId) {
    case WORKID_LOOKAROUND_OUT: return here.mayWorkOutside ? work.weight : 0;
    case WORKID_BARKER: return here.mayWorkOutside ? ByPolicy(work.weight, here.data.workPolicy_[GuestData::CLERKW_CUSTOMER]) : 0;
    case WORKID_BARKER_INSTORE: {
        const bool hasListeners = here.map.isExistStockShelf_ && here.map.IsExistGuestInStore();
        return hasListeners ? ByPolicy(work.weight, here.data.workPolicy_[GuestData::CLERKW_CUSTOMER]) : 0;
    }
    case WORKID_CLEAN: return here.standsOnShelf ? 0 : work.weight;
    case WORKID_USE_KITCHEN: return KitchenWeight(here, work.weight);
    case WORKID_USE_BACKYARD: return here.map.isExistBackyardShelf_ ? work.weight : 0;
    case WORKID_CLERK_REST: return here.data.clerkRoom_ ? work.weight : 0;
    // staysInShop is the argument of SetNormalWorkRandom. Update_normalWork passes false, so the
    // ordinary draw can send staff home.
    case WORKID_CLERK_RETURN: return !here.staysInShop && WantsHome(here) ? work.weight : 0;
    // WORKID_MOVE_LARGE ends here in every case and keeps its 40, so the weights are never all
    // zero.
    default: return work.weight;
    }
}

int DrawIdleWork(const Human& clerk, bool staysInShop) {
    const Map& map = *clerk.map_;
    const MapchipData* floor = map.GetMapchipData(clerk.address_);
    const Surroundings here = {.data = clerk.GetGuestData(),
                               .map = map,
                               .mayWorkOutside = GameClock::IsTimeDayAbleOutWork(),
                               .standsOutside = floor && floor->Check(MapchipData::FLAG_OUT_MAPCHIP),
                               .standsOnShelf = map.Blocks(clerk.address2_),
                               .isNight = GameClock::nowTimeDay == GameClock::TIMEDAY_NIGHT2,
                               .staysInShop = staysInShop};
    std::array<int, NORMALWORKS.size()> weights;
    std::transform(NORMALWORKS.begin(), NORMALWORKS.end(), weights.begin(),
                   [&](const IdleWork& work) { return WeightOf(work, here); });
    const int drawn = RuleMath::GetAryRateIndex2(weights); // for the tired, too, see Chance.h
    // Tiredness beats the weights: rest is given even to a clerk without a room, for whom WeightOf
    // returns zero. GoToRest then picks the back yard.
    return here.data.IsTired() ? WORKID_CLERK_REST : NORMALWORKS[drawn].workId;
}

// --- Standing about

void Pause(Human& clerk) {
    // The end phase is set before the pause has run. It takes effect only once the queue is empty,
    // as Update_normalWork returns until then; other steps here rely on the same. The wait is 20
    // to 39.
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    clerk.queue_.Wait(20 + RuleMath::Random(20));
}

void LookAround(Human& clerk) {
    constexpr int GLANCE = 7, LOOK = 25, SMILE = 40;
    constexpr std::array TIMES = {2, 1, 6}; // to one side and the other in turn
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    SmileMostly(clerk, SMILE);
    // Queued, like the FlagOn at the end, so the flag is off for the whole look and not just
    // during this call.
    clerk.queue_.FlagOff(Human::FLG_ANIME);
    clerk.queue_.Wait(5);
    clerk.queue_.RegistFukidashi(Human::CF_ID_CLERK_LOOK);
    const int times = OneOf(TIMES);
    const int side = RuleMath::Random(FACINGS);
    for (int i = 0; i < times; ++i) {
        // Even turns face the drawn side, odd turns its opposite: six turns look three times each
        // way, a single turn to one side only. The odd ones are long half the time, the even ones
        // in 15 of 100 cases.
        const bool isOtherSide = i % 2 != 0;
        clerk.queue_.ChangeDirect(isOtherSide ? Opposite(side) : side);
        clerk.queue_.Wait(Happens(isOtherSide ? 50 : 85) ? GLANCE : LOOK);
    }
    clerk.queue_.FlagOn(Human::FLG_ANIME);
}

void Clean(Human& clerk) {
    constexpr int SMILE = 40;
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    SmileMostly(clerk, SMILE);
    SweepFloor(clerk);
}

// --- Calling guests

void GoOutside(Human& clerk) {
    const auto& areas = clerk.map_->clerkOutWorkAddressList_;
    // Without any area the earlier clerk_outWorkArea_ stays, and the walk is started all the same.
    if (!areas.empty()) clerk.clerk_outWorkArea_ = OneOf(areas);
    Go<WORKPHASE_REGIST_ACT, GOSTATE_GO_OUTSTORE>(clerk);
}

void TurnToFreeSide(Human& clerk) {
    const MiniNode* node = clerk.map_->miniNode_.Find(clerk.address2_);
    std::array<int, FACINGS> weights{};
    // Every free side weighs the same and a blocked one nothing, so among the free sides chance
    // alone decides.
    for (std::size_t direct = 0; node && direct < FACINGS; ++direct) weights[direct] = node->isNotRoute_[direct] ? 0 : 10;
    clerk.direct_ = RuleMath::GetAryRateIndex2(weights);
}

Ref<Human> NearestPasser(const Human& clerk) {
    constexpr int REACH = 2;
    Ref<Human> nearest;
    // Starts at 5, one more than two steps along both axes, so whoever is within reach can beat
    // it. At equal distance the first in humans_ wins, as only a shorter way replaces it.
    int nearestWay = 2 * REACH + 1;
    for (const Ref<Human>& human : clerk.map_->humans_) {
        if (!human->IsPasser() || !AreWithin(REACH, human->address2_, clerk.address2_)) continue;
        const int steps = StepsBetween(human->address2_, clerk.address2_);
        if (steps >= nearestWay) continue;
        nearest = human;
        nearestWay = steps;
    }
    return nearest;
}

// These commands queue up behind the calling itself, so the policy count and the loss of strength
// follow it. Callers must queue their wait first.
void FinishCalling(Human& clerk) {
    clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
    clerk.queue_.CntWorkPolicy(GuestData::CLERKW_CUSTOMER);
    clerk.queue_.DecreasePhysical(clerk.work_.id, GuestData::CLERKW_CUSTOMER);
}

void CallPassers(Human& clerk) {
    constexpr int TIME = 100, TOOLS = 3;
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    const Ref<Human> target = NearestPasser(clerk);
    clerk.clerk_barkerTarget_ = target;
    if (!target) TurnToFreeSide(clerk);
    clerk.queue_.ChangeSeb(Human::SEB_H_CLERK_BARKER);
    // Draws one of three objects with consecutive values from HAVEOBJ_C_SP_MIKE on, so the order
    // of those constants matters.
    clerk.queue_.SetHaveObj(Human::HAVEOBJ_C_SP_MIKE + RuleMath::Random(TOOLS));
    clerk.queue_.BarkerWait(TIME);
    FinishCalling(clerk);
}

void Recommend(Human& clerk) {
    constexpr int TIME = 100;
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    const Ref<Shelf> shelf = clerk.GetTargetShelf();
    const GoodsData* goods = shelf ? shelf->GetGoodsData() : nullptr;
    // The phase is already at its end and nothing is queued, so the next update draws other work.
    // Neither policy nor strength is counted.
    if (!goods) return;

    clerk.work_.shelf = shelf;
    clerk.clerk_barkerTarget_ = nullptr;
    TurnToFreeSide(clerk);
    const auto icon = goods->GetIconDrawInfo(GoodsData::ON_FLOOR);
    clerk.queue_.SetHaveIconValue(icon[GoodsData::ICONINFOIDX_ICONID], icon[GoodsData::ICONINFOIDX_INDEX], false);
    clerk.queue_.ChangeSeb(Human::SEB_H_CLERK_BARKER_GOODS);
    clerk.queue_.BarkerWaitInStore(TIME);
    clerk.queue_.DropIcon();
    FinishCalling(clerk);
}

void Greet(Human& clerk) {
    constexpr int TIME = 40;
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    // The target must have been set before, as this step does not look for one. Without it the
    // greeting ends uncounted.
    if (!clerk.clerk_barkerTarget_) return End(clerk);
    if (clerk.work_.id == WORKID_GREETING) {
        clerk.queue_.ChangeSeb(Human::SEB_H_CHEER);
        clerk.queue_.Greeting(TIME);
        clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
    } else {
        clerk.queue_.ChangeSeb(Human::SEB_H_CLERK_BOW);
        clerk.queue_.GreetingBow(Human::GetPoseLength(Human::SEB_H_CLERK_BOW));
        clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
        clerk.queue_.Wait(10);
    }
    clerk.queue_.CntWorkPolicy(GuestData::CLERKW_SERVICE);
    clerk.queue_.DecreasePhysical(clerk.work_.id, GuestData::CLERKW_SERVICE);
}

// --- Kitchen and back yard

void UseKitchen(Human& clerk) {
    // The second phase lets FinishKitchen run once the queued use of the kitchen is done.
    clerk.work_.ChangePhase(WORKPHASE_REGIST_ACT2);
    clerk.queue_.UseShelfClerkKitchen();
}
void FinishKitchen(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    clerk.queue_.CntWorkPolicy(GuestData::CLERKW_COOKING);
    // Names WORKID_USE_KITCHEN outright, so cooking under WORKID_USE_KITCHEN_SHELF is charged as
    // the same work.
    clerk.queue_.DecreasePhysical(WORKID_USE_KITCHEN, GuestData::CLERKW_COOKING);
}
void UseBackyard(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    clerk.queue_.UseShelfClerkNormal();
    clerk.queue_.DecreasePhysical(WORKID_USE_BACKYARD);
}

// A known dish of this shop that cannot be made for want of material.
bool IsMaterialShort(const Map& map) {
    const StoreFormData& form = map.store_->GetStoreFormData();
    const auto& allGoods = AppData::GetInstance().tables.goodsData_;
    return std::any_of(allGoods.begin(), allGoods.end(), [&](const GoodsData& goods) {
        return goods.state_ == GoodsData::STATE_FINDED && GoodsData::IsCanAppear(form, goods) &&
               !map.IsExistGoodsMaterial(goods, true, true);
    });
}

void TellShortage(Human& clerk) {
    if (!IsMaterialShort(*clerk.map_)) return;
    clerk.Regist_charaFukidashi(Human::CF_ID_CLERK_SHOTAGE_MATERIAL);
    AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_COOK_SHORTAGE_MATERIAL);
}

// Who came to fetch a dish for a table, found none and cooked, carries it there now. If the kitchen still has none, the table
// waits for the next who is sent.
void HandOverDish(Human& clerk) {
    if (!clerk.work_.shelf) return End(clerk);
    // What is left of the kitchen work is undone at once and not through the queue, so the clerk
    // is visible, animated and able to move before the task takes over.
    clerk.queue_.Clear();
    clerk.ChangeSeb(Human::SEB_H_WALK);
    clerk.flag_ &= ~(Human::FLG_NOTDISP | Human::FLG_MOVESTOP | Human::FLG_REST_CLERKROOM);
    clerk.flag_ |= Human::FLG_ANIME;

    if (const Ref<Shelf> kitchen = clerk.GetTargetShelf()) {
        // Comes before the checks, so the clerk lets go of the kitchen whether or not there is a
        // dish to carry.
        clerk.LeaveShelf(*kitchen);
        if (!kitchen->isCookAble_) TellShortage(clerk);
        if (!kitchen->isCookAble_ || kitchen->cookList_.empty()) return End(clerk);
    }
    // From here it is a task and no longer idle work. It is entered at
    // WORKPHASE_REGIST_MOVEROUTE2, with work_.shelf still set to the table.
    clerk.work_.taskState = Human::TASKSTATE_ACTING;
    clerk.SetWorkId(WORKID_TASK_COOKING_BRINGCOOKING);
    clerk.work_.ChangePhase(WORKPHASE_REGIST_MOVEROUTE2);
}

// --- Company and rest

void WaitForColleague(Human& clerk) {
    constexpr float IN_FRONT = 37.5f;
    AimInHalfTile(clerk, IN_FRONT);
    // Until Walk reports arrival the phase stays as it is, so this step runs again at the next
    // update.
    if (!Walk(clerk)) return;
    clerk.direct_ = GameConstants::DIRECT_DOWN;
    clerk.sebCnt_ = 0;
    clerk.work_.ChangePhase(WORKPHASE_REGIST_ACT);
    clerk.flag_ |= Human::FLG_WAIT_TALK_CLERK;
}
void StopWaiting(Human& clerk) {
    // ChangePhase reset the counter on arrival, so it covers only the waiting. The flag raised by
    // WaitForColleague has to go together with the phase, or the clerk would still be marked as
    // waiting during the next work.
    if (clerk.work_.phaseCount < PATIENCE) return;
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    clerk.flag_ &= ~Human::FLG_WAIT_TALK_CLERK;
}

void GoToRest(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_REGIST_ACT);
    clerk.queue_.GoTenantRegist(clerk.GetGuestData().clerkRoom_ ? GOSTATE_CLERK_ROOM : GOSTATE_GO_BACKYARD);
}
void Rest(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    if (clerk.GetGuestData().clerkRoom_) return clerk.queue_.UseShelfClerkRest();
    RestAwhile(clerk);
}

// Each row ties a step to a work and a phase, and a step that leaves the phase alone is run again.
// WORKPHASE_END_ACT has a row only for WORKID_USE_KITCHEN_SHELF. That work and the two greetings
// are not in NORMALWORKS, so the draw does not yield them.
constexpr Step IDLE_WORKS[] = {
    {WORKID_WAIT, WORKPHASE_REGIST_MOVEROUTE, Skip<WORKPHASE_REGIST_ACT>},
    {WORKID_WAIT, WORKPHASE_REGIST_ACT, Pause},

    {WORKID_LOOKAROUND, WORKPHASE_REGIST_MOVEROUTE, Skip<WORKPHASE_REGIST_ACT>},
    {WORKID_LOOKAROUND, WORKPHASE_REGIST_ACT, LookAround},
    {WORKID_LOOKAROUND_OUT, WORKPHASE_REGIST_MOVEROUTE, GoOutside},
    {WORKID_LOOKAROUND_OUT, WORKPHASE_REGIST_ACT, LookAround},

    {WORKID_BARKER, WORKPHASE_REGIST_MOVEROUTE, GoOutside},
    {WORKID_BARKER, WORKPHASE_REGIST_ACT, CallPassers},
    {WORKID_BARKER_INSTORE, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_CLERK_BARKER_INSTORE>},
    {WORKID_BARKER_INSTORE, WORKPHASE_REGIST_ACT, Recommend},

    {WORKID_GREETING, WORKPHASE_REGIST_MOVEROUTE, Skip<WORKPHASE_REGIST_ACT>},
    {WORKID_GREETING, WORKPHASE_REGIST_ACT, Greet},
    {WORKID_GREETING_BOW, WORKPHASE_REGIST_MOVEROUTE, Skip<WORKPHASE_REGIST_ACT>},
    {WORKID_GREETING_BOW, WORKPHASE_REGIST_ACT, Greet},

    {WORKID_CLEAN, WORKPHASE_REGIST_MOVEROUTE, Skip<WORKPHASE_REGIST_ACT>},
    {WORKID_CLEAN, WORKPHASE_REGIST_ACT, Clean},

    {WORKID_USE_KITCHEN, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_CLERK_KITCHEN>},
    {WORKID_USE_KITCHEN, WORKPHASE_REGIST_ACT, UseKitchen},
    {WORKID_USE_KITCHEN, WORKPHASE_REGIST_ACT2, FinishKitchen},
    {WORKID_USE_KITCHEN_SHELF, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_CLERK_KITCHEN_HERESHELF>},
    {WORKID_USE_KITCHEN_SHELF, WORKPHASE_REGIST_ACT, UseKitchen},
    {WORKID_USE_KITCHEN_SHELF, WORKPHASE_REGIST_ACT2, FinishKitchen},
    {WORKID_USE_KITCHEN_SHELF, WORKPHASE_END_ACT, HandOverDish},

    {WORKID_USE_BACKYARD, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_CLERK_BACKYARD>},
    {WORKID_USE_BACKYARD, WORKPHASE_REGIST_ACT, UseBackyard},

    {WORKID_MOVE_IDLY, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_END_ACT, GOSTATE_GO_CLERK_INSTORE_IDLY>},
    {WORKID_MOVE_LARGE, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_END_ACT, GOSTATE_GO_CLERK_INSTORE>},

    {WORKID_TALK_CLERK, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_MOVEPOS, GOSTATE_GO_BACKYARD>},
    {WORKID_TALK_CLERK, WORKPHASE_REGIST_MOVEPOS, WaitForColleague},
    {WORKID_TALK_CLERK, WORKPHASE_REGIST_ACT, StopWaiting},

    {WORKID_CLERK_REST, WORKPHASE_REGIST_MOVEROUTE, GoToRest},
    {WORKID_CLERK_REST, WORKPHASE_REGIST_ACT, Rest},
    {WORKID_CLERK_RETURN, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_GOHOME_CLERK>},
    {WORKID_CLERK_RETURN, WORKPHASE_REGIST_ACT, Skip<WORKPHASE_END_ACT>},
};

} // namespace
} // namespace staffwork

void Human::Update_normalWork() {
    if (!queue_.IsEmpty()) return;
    const bool handsOverDish = work_.id == WORKID_USE_KITCHEN_SHELF; // as its last step
    // Without the exception the end phase would lead straight to a new draw, and HandOverDish
    // would not get its turn.
    const bool isOver = work_.phase == WORKPHASE_END_ACT && !handsOverDish;
    if (isOver)
        SetNormalWorkRandom(false);
    else
        staffwork::Act(staffwork::IDLE_WORKS, *this);
}

void Human::SetNormalWorkRandom(bool isNotClerkReturn) {
    if (flag_ & FLG_NOTDISP) return;
    flag_ |= FLG_ANIME;
    // This also drops work_.shelf and work_.human, so the new work starts without the targets of
    // the old one.
    work_.ChangeTaskState(TASKSTATE_NONE);
    SetWorkId(staffwork::DrawIdleWork(*this, isNotClerkReturn));
}

void Human::DropTask() {
    work_.ChangeTaskState(TASKSTATE_NONE); // also of the hidden, who draw nothing
    SetNormalWorkRandom();
}

} // namespace lumistra
