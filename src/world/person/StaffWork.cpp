// What tasks and idle work have in common: how their steps are run, the parts that many of them use, rest, and how far and how
// often staff call.

#include "world/person/StaffWork.h"

#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/shop/Group.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {
namespace staffwork {

// The first row that fits both work and phase runs and ends the search, so a step that changes the
// phase does not set off the next one in the same call.
void Act(std::span<const Step> steps, Human& human) {
    for (const Step& step : steps)
        if (step.workId == human.work_.id && step.phase == human.work_.phase) return step.act(human);
}

void End(Human& human) {
    human.SetNormalWorkRandom(false);
}

Ref<Shelf> TaskShelf(const Human& human) {
    return Shelf::GetShelfFromTaskShelf(human, *human.map_);
}

// The list and the party hold weak links, so the answer is none when nobody is in line, when the
// party has gone, or when its leader has.
Ref<Human> FirstInLine(const Shelf& shelf) {
    const Ref<Group> party = shelf.userGroupList_.IsEmpty() ? nullptr : shelf.userGroupList_.FirstElement().Lock();
    return party ? party->leader_.Lock() : nullptr;
}

bool Walk(Human& human) {
    return human.Proc_move_justPos(human.goalPos_, human.GetMoveSpeedEva());
}

int WorkTime(const Human& clerk, int time, int percent) {
    const int deftness = clerk.GetGuestData().GetParamEva(GuestData::PARAM_DEFT);
    // The product comes before the division, which would lose the fraction otherwise. With time 60
    // and percent 50 the result runs from 60 at deftness 0 to 30 at 1000.
    return RuleMath::RateConvert(deftness, 0, 1000, time, time * percent / 100);
}

int Hold(Human& human, int time, int seb, int frame) {
    human.queue_.SebStop(time, seb, frame);
    return time;
}

void SmileMostly(Human& clerk, int time) {
    constexpr int MOSTLY = 80; // percent
    if (Happens(MOSTLY)) clerk.smileCnt_ = time;
}

// address2_ counts half tiles, so the product is the corner in world units and `inside` is added
// in the same units. The height of the goal stays as it was.
void AimInHalfTile(Human& human, float inside) {
    human.goalPos_.x_ = static_cast<float>(human.address2_.x * HALF_TILE_UNITS) + inside;
    human.goalPos_.z_ = static_cast<float>(human.address2_.y * HALF_TILE_UNITS) + inside;
}

void RestAwhile(Human& clerk) {
    clerk.queue_.WaitStop(10);
    clerk.queue_.FlagOn(Human::FLG_REST_CLERKROOM);
    clerk.AddCommandRestClerkRoom();
    clerk.queue_.FlagOff(Human::FLG_REST_CLERKROOM);
    clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
}

void StepBack(Human& clerk) {
    clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
    clerk.queue_.WaitStop(10);
    clerk.queue_.DeleteShelfUserList(clerk.useShelf_.uid);
}

void SweepFloor(Human& clerk) {
    constexpr int SHORT = 22, LONG = 44;
    clerk.queue_.Wait(5);
    clerk.queue_.RegistFukidashi(Human::CF_ID_CLERK_CLEAN);
    clerk.queue_.ChangeSeb(Human::SEB_H_CLERK_CLEAN);
    // All strokes are drawn and queued at once, 2 to 7 of them; with the first wait the sweeping
    // takes from 5 + 2 * 22 = 49 to 5 + 7 * 44 = 313.
    for (int strokes = 2 + RuleMath::Random(6); strokes > 0; --strokes) {
        clerk.queue_.ChangeDirect(RuleMath::Random(FACINGS));
        clerk.queue_.Wait(Happens(50) ? SHORT : LONG);
    }
    clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
    clerk.queue_.DecreasePhysical(Human::WORKID_CLEAN);
}

} // namespace staffwork

// Setting the same work again also starts it over, since the phase goes back to the first one.
void Human::SetWorkId(int workId) {
    work_.id = workId;
    work_.ChangePhase(WORKPHASE_REGIST_MOVEROUTE);
    DropIcon();
}

std::array<int, 5> Human::GetClerkRoomRecoverTime() const {
    constexpr int SHORTEST = 60;
    // A rest of 120 steps gives 120, 150, 155, 175, 190. With little or nothing to recover the
    // shortest rest counts: 60, 90, 95, 115, 130.
    const int rest = std::max(recovery_.stepsForAll, SHORTEST);
    return {rest, rest + 30, rest + 35, rest + 55, rest + 70}; // rested; the gauge has appeared, fills, is full, goes
}

int Human::GetBakerChargeNum() const {
    constexpr int STEP = 100, MOST = 9;
    // The cap applies before the draw: skill 250 gives 2 to 4, and 900 or more gives 9 to 11.
    // Below 100 a draw of 0 is raised to 1.
    return std::max(std::min(GetGuestData().GetCallingSkill() / STEP, MOST) + RuleMath::Random(3), 1);
}

void Human::AddCommandRestClerkRoom() {
    const GuestData& data = GetGuestData();
    const int strength = data.GetParam(GuestData::PARAM_PHYSICAL), pointTime = data.GetRecoverPhysicalOneTime();
    // Filled in before the command is queued, from the strength of this moment: 20 of 50 at 4
    // steps a point makes 4 * 30 = 120 steps, which GetClerkRoomRecoverTime reads.
    recovery_ = {.state = CLERKRECOVERSTATE_NONE, // ends the meter of a recovery object
                 .stateCount = 0,
                 .from = data.nowPhysical_,
                 .to = recovery_.to, // kept: only recovery objects use it
                 .added = strength,  // at which the gauge of a rest is full
                 .stepsForOne = pointTime,
                 .stepsForAll = pointTime * (strength - data.nowPhysical_)};
    if (!data.clerkRoom_) ChangeSeb(SEB_H_REST_NONE_ROOM);
    queue_.Add(SCR_REST_CLERKROOM);
}

// What the person holds counts only for SCR_BARKER_WAIT; with other scripts the usual distance
// holds.
int Human::GetBarkerAddress(int scrId) const {
    constexpr int USUAL = 2, WITH_MIKE = 3, WITH_LOUDSPEAKER = 4;
    const bool isOutside = scrId == SCR_BARKER_WAIT;
    if (isOutside && haveObj_ == HAVEOBJ_C_SP_MIKE) return WITH_MIKE;
    if (isOutside && haveObj_ == HAVEOBJ_C_SP_LOUDSPEAKER) return WITH_LOUDSPEAKER;
    return USUAL;
}

} // namespace lumistra
