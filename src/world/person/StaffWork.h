#pragma once
// How the work of staff is written down: a table of steps, one for each phase of each work (StaffTasks.cpp, StaffIdle.cpp).
// A work begins in WORKPHASE_REGIST_MOVEROUTE, mostly with a walk. Whenever the person's commands are done, the step of its
// phase runs: it queues the next commands and names the phase that follows them, or walks the person on and keeps the phase.
// After WORKPHASE_END_ACT the next idle work is drawn.

#include "core/Ref.h"
#include "world/person/Human.h"
#include "world/tables/Names.h"

#include <span>

namespace lumistra::staffwork {

struct Step {
    int workId, phase;
    void (*act)(Human& human);
};
// Does what the table says for the person's work and phase, if anything.
void Act(std::span<const Step> steps, Human& human);

// --- Steps that many works share
template <int NEXT_PHASE, int GOSTATE>
void Go(Human& human) {
    human.work_.ChangePhase(NEXT_PHASE);
    human.queue_.GoTenantRegist(GOSTATE);
}
template <int NEXT_PHASE>
void Skip(Human& human) {
    human.work_.ChangePhase(NEXT_PHASE);
}
void End(Human& human); // draws the next idle work

constexpr int PATIENCE = 300; // steps for which staff wait for a colleague; a talk ends the wait by setting the count to it

// --- Parts of steps
Ref<Shelf> TaskShelf(const Human& human);   // none when it has gone
Ref<Human> FirstInLine(const Shelf& shelf); // the leader of the party that came first, or none
bool Walk(Human& human);                    // one step toward the goal; true on the spot
// How long something takes that the most deft staff do in `percent` of the time.
int WorkTime(const Human& clerk, int time, int percent);
// Queues a pose that is held, and answers its length.
int Hold(Human& human, int time, int seb, int frame);
void SmileMostly(Human& clerk, int time);
void AimInHalfTile(Human& human, float inside); // its own one, so far from the corner along x and z
void SweepFloor(Human& clerk);
void RestAwhile(Human& clerk); // until all strength is back
void StepBack(Human& clerk);   // stands still, then makes room for the next user of the shelf

// --- The longer tasks, step by step
void StandBehindRegister(Human& clerk);
void WalkToRegister(Human& clerk);
void ServeRegister(Human& clerk);
void LeaveRegister(Human& clerk);

void ChooseSideOfTable(Human& clerk);
void WalkToTable(Human& clerk);
void ServeDish(Human& clerk);

void JoinWaitingGuest(Human& clerk);
void JoinColleague(Human& clerk);
void JoinRestingGuest(Human& guest);
void TalkWithGuest(Human& clerk);
void TalkWithColleague(Human& clerk);
void TalkAmongGuests(Human& guest);
void GrowTogether(Human& clerk);

} // namespace lumistra::staffwork
