// The tasks that the planners of a shop hand to its people. TASKS at the end of the file is the outline: the steps of each task
// in their order. A task lasts until one of its steps returns the person to idle work.

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/person/StaffWork.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/IconIds.h"
#include "world/tables/ItemData.h"
#include "world/time/GameClock.h"

namespace lumistra {
namespace staffwork {
namespace {

using enum Human::WorkId;
using enum Human::WorkPhase;
using enum Human::GoState;

// --- Racks and kitchens

void StockShelf(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_REGIST_ACT2);
    clerk.queue_.UseShelfClerkStock();
}
void FinishStocking(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    clerk.queue_.CntWorkPolicy(GuestData::CLERKW_STOCK);
    clerk.queue_.DecreasePhysical(WORKID_TASK_STOCK, GuestData::CLERKW_STOCK);
    const Ref<Shelf> shelf = TaskShelf(clerk);
    clerk.queue_.MoveNearShelfAddress(shelf ? shelf->uid_ : -1);
}

void TakeDish(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_REGIST_ACT2);
    clerk.queue_.UseShelfClerkKitchenGet(Human::KITCHENCOOKING_GETMODE_STOCK);
}
void PutDish(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    clerk.queue_.UseShelfClerkKitchenPut();
    clerk.queue_.DecreasePhysical(clerk.work_.id);
}
void Cook(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    clerk.queue_.UseShelfClerkCook();
    clerk.queue_.DecreasePhysical(WORKID_TASK_KITCHEN_COOKING, GuestData::CLERKW_COOKING);
}

void GoToDishWithTray(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_REGIST_MOVEROUTE2);
    clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
    clerk.queue_.SetHaveIconValue(IconIds::ICON_COOKING_TRAY_ONLY, -1, true);
    clerk.queue_.GoTenantRegist(GOSTATE_CLERK_KITCHEN_STOCK2);
}
void TakeDishToServe(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_REGIST_MOVEROUTE3);
    clerk.queue_.DropIcon();
    clerk.queue_.UseShelfClerkKitchenGet(Human::KITCHENCOOKING_GETMODE_CLERK);
}

// --- The small classroom. The teacher waits for pupils; its shelf (Shelf_Update.cpp) begins the lesson and moves the phase.

void ApproachClass(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_TASK_MOVEPOS);
    if (const Ref<Shelf> classroom = TaskShelf(clerk))
        clerk.goalPos_ = Human::GetShelfUsePos(Human::FOR_STAFF, *classroom, false);
}
void OpenClass(Human& clerk) {
    if (!Walk(clerk)) return;
    clerk.work_.ChangePhase(WORKPHASE_REGIST_ACT);
    const Ref<Shelf> classroom = TaskShelf(clerk);
    if (!classroom) return;
    clerk.direct_ = Opposite(classroom->GetUseDirect(false));
    classroom->ChangeState(Shelf::STATE_MINICLASSROOM_RECRUIT);
}
void RecruitForClass(Human& clerk) {
    clerk.sebCnt_ = 0;
    const Ref<Shelf> classroom = TaskShelf(clerk);
    if (classroom && classroom->state_ == Shelf::STATE_MINICLASSROOM_RECRUIT)
        clerk.Regist_charaFukidashi(Human::CF_ID_MCLASS_RECRUIT);
}
void DanceInClass(Human& clerk) {
    clerk.Regist_charaFukidashi(Human::CF_ID_MCLASS_DANCE);
}
void CloseClass(Human& clerk) {
    constexpr int PRESENT_CHANCE = 30;
    if (Happens(PRESENT_CHANCE)) Item::DropTreasure(clerk);
    clerk.DropTask();
}

// --- Guests who have talked go on shopping

void LeaveTalk(Human& guest) {
    guest.queue_.ActShelfFinish();
    guest.work_.ChangeTaskState(Human::TASKSTATE_NONE);
}

// --- Shutters

void TurnToDoor(Human& clerk) {
    const AutoDoor* door = clerk.map_->FindAutoDoor(clerk.work_.place);
    if (!door) return;
    if (door->frame == AutoDoor::ALONG_X) clerk.queue_.ChangeDirect(GameConstants::DIRECT_RIGHT);
    if (door->frame == AutoDoor::ALONG_Y) clerk.queue_.ChangeDirect(GameConstants::DIRECT_DOWN);
}
void WorkShutter(Human& clerk) {
    const bool closes = clerk.work_.id == WORKID_TASK_SHUTTER_CLOSE;
    clerk.work_.ChangePhase(WORKPHASE_REGIST_ACT2);
    TurnToDoor(clerk);
    clerk.queue_.WaitStop(10);
    clerk.queue_.ChangeSeb(Human::SEB_H_GET);
    clerk.queue_.Wait(Human::GET_LENGTH);
    clerk.queue_.ShutterWork(closes, clerk.work_.place.x, clerk.work_.place.y);
    clerk.queue_.ChangeSeb(Human::SEB_H_GET);
    clerk.queue_.Wait(Human::GET_LENGTH);
    clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
    clerk.queue_.WaitStop(10);
    clerk.queue_.DecreasePhysical(WORKID_TASK_SHUTTER_OPEN);
    clerk.queue_.GoTenantRegist(GOSTATE_GO_CLERK_INSTORE_IDLY);
}
void LeaveShutter(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    clerk.queue_.FlagOff(Human::FLG_WORK_SHUTTER);
}

// --- Things on the floor

void GoToItem(Human& clerk) {
    const Ref<Item> item = clerk.work_.item.Lock();
    if (!item) return clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    clerk.work_.place = item->address2_;
    Go<WORKPHASE_REGIST_ACT, GOSTATE_WORK_ADDRESS>(clerk);
}
void StepOntoItem(Human& clerk) {
    const Ref<Item> item = clerk.work_.item.Lock();
    if (!item) return clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    clerk.work_.ChangePhase(WORKPHASE_REGIST_ACT2);
    clerk.queue_.GoGoalPos(ToInt(item->pos_.x_), ToInt(item->pos_.z_));
}
void PickUpTreasure(Human& clerk) {
    constexpr int TIME = MapEffects::EFTIME_GETTRESURE.back();
    constexpr int ARMS_UP = 4;
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    const Ref<Item> item = clerk.work_.item.Lock();
    if (!item) return;
    AppData::GetInstance().effects.AddEffectVStop(MapEffects::EFID_GET_TRESURE, clerk.map_->mapIndex_, clerk.screen_pos_.x,
                                                  clerk.screen_pos_.y + 30, 0, item->type_ == Item::TYPE_HEART);
    clerk.FaceViewer();
    clerk.queue_.ItemChangeState(Item::STATE_GET);
    clerk.queue_.Smile(TIME);
    clerk.queue_.SebStop(TIME, Human::SEB_H_CHEER, ARMS_UP);
    clerk.queue_.ItemChangeState(Item::STATE_DELETE);
    clerk.queue_.ChangeSeb(Human::SEB_H_WALK);
    clerk.queue_.DecreasePhysical(WORKID_TASK_GET_TRESURE);
}
void PickUpTrash(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    SweepFloor(clerk);
    clerk.queue_.ItemChangeState(Item::STATE_DELETE);
}

// --- Leaving for a research trip, once the shop has closed

void StartResearch(Human& clerk) {
    clerk.work_.ChangePhase(WORKPHASE_END_ACT);
    UserData& player = UserData::GetInstance();
    if (!GameClock::IsResearchTime() || player.research.project_.state != Research::RESEARCHPSTATE_WAIT) return;
    player.research.Change_researchState(Research::RESEARCHPSTATE_APPEAR);
    Human::DeleteClerk(clerk);
}

constexpr Step TASKS[] = {
    {WORKID_TASK_REGI, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_TASK_SETMOVEDATA, GOSTATE_CLERK_REGI>},
    {WORKID_TASK_REGI, WORKPHASE_TASK_SETMOVEDATA, StandBehindRegister},
    {WORKID_TASK_REGI, WORKPHASE_TASK_MOVEPOS, WalkToRegister},
    {WORKID_TASK_REGI, WORKPHASE_TASK_WAIT1, ServeRegister},
    {WORKID_TASK_REGI, WORKPHASE_TASK_WAIT2, ServeRegister},
    {WORKID_TASK_REGI, WORKPHASE_END_ACT, LeaveRegister},

    {WORKID_TASK_STOCK, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_CLERK_TASK_SHELF>},
    {WORKID_TASK_STOCK, WORKPHASE_REGIST_ACT, StockShelf},
    {WORKID_TASK_STOCK, WORKPHASE_REGIST_ACT2, FinishStocking},
    {WORKID_TASK_STOCK, WORKPHASE_END_ACT, End},

    {WORKID_TASK_COOKING_BRINGCOOKING, WORKPHASE_REGIST_MOVEROUTE, GoToDishWithTray},
    {WORKID_TASK_COOKING_BRINGCOOKING, WORKPHASE_REGIST_MOVEROUTE2, TakeDishToServe},
    {WORKID_TASK_COOKING_BRINGCOOKING, WORKPHASE_REGIST_MOVEROUTE3, Go<WORKPHASE_TASK_SETMOVEDATA, GOSTATE_CLERK_TASK_SHELF>},
    {WORKID_TASK_COOKING_BRINGCOOKING, WORKPHASE_TASK_SETMOVEDATA, ChooseSideOfTable},
    {WORKID_TASK_COOKING_BRINGCOOKING, WORKPHASE_TASK_MOVEPOS, WalkToTable},
    {WORKID_TASK_COOKING_BRINGCOOKING, WORKPHASE_REGIST_ACT, ServeDish},
    {WORKID_TASK_COOKING_BRINGCOOKING, WORKPHASE_END_ACT, End},

    {WORKID_TASK_MINICLASSROOM, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_TASK_SETMOVEDATA, GOSTATE_CLERK_TASK_SHELF>},
    {WORKID_TASK_MINICLASSROOM, WORKPHASE_TASK_SETMOVEDATA, ApproachClass},
    {WORKID_TASK_MINICLASSROOM, WORKPHASE_TASK_MOVEPOS, OpenClass},
    {WORKID_TASK_MINICLASSROOM, WORKPHASE_REGIST_ACT, RecruitForClass},
    {WORKID_TASK_MINICLASSROOM, WORKPHASE_REGIST_ACT2, DanceInClass},
    {WORKID_TASK_MINICLASSROOM, WORKPHASE_TASK_FINISH, CloseClass},

    {WORKID_TASK_TALK_GUEST, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_MOVEPOS, GOSTATE_CLERK_TASK_HUMAN>},
    {WORKID_TASK_TALK_GUEST, WORKPHASE_REGIST_MOVEPOS, JoinWaitingGuest},
    {WORKID_TASK_TALK_GUEST, WORKPHASE_REGIST_ACT, TalkWithGuest},
    {WORKID_TASK_TALK_GUEST, WORKPHASE_END_ACT, End},

    {WORKID_TASK_TALK_CLERK, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_MOVEPOS, GOSTATE_CLERK_TASK_HUMAN>},
    {WORKID_TASK_TALK_CLERK, WORKPHASE_REGIST_MOVEPOS, JoinColleague},
    {WORKID_TASK_TALK_CLERK, WORKPHASE_REGIST_ACT, TalkWithColleague},
    {WORKID_TASK_TALK_CLERK, WORKPHASE_END_ACT, GrowTogether},

    // No planner hands this out.
    {WORKID_TASK_KITCHEN_MOVE, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_CLERK_TASK_SHELF>},
    {WORKID_TASK_KITCHEN_MOVE, WORKPHASE_REGIST_ACT, TakeDish},
    {WORKID_TASK_KITCHEN_MOVE, WORKPHASE_REGIST_ACT2, Go<WORKPHASE_REGIST_ACT3, GOSTATE_CLERK_KITCHEN>},
    {WORKID_TASK_KITCHEN_MOVE, WORKPHASE_REGIST_ACT3, PutDish},
    {WORKID_TASK_KITCHEN_MOVE, WORKPHASE_END_ACT, End},

    // Begins with the dish in reach, see FetchDish in Commands_ShelfStaff.cpp.
    {WORKID_TASK_KITCHEN_MOVE_STOCK, WORKPHASE_REGIST_ACT, TakeDish},
    {WORKID_TASK_KITCHEN_MOVE_STOCK, WORKPHASE_REGIST_ACT2, Go<WORKPHASE_REGIST_ACT3, GOSTATE_CLERK_KITCHEN_STOCK>},
    {WORKID_TASK_KITCHEN_MOVE_STOCK, WORKPHASE_REGIST_ACT3, PutDish},
    {WORKID_TASK_KITCHEN_MOVE_STOCK, WORKPHASE_END_ACT, End},

    // Nor this: staff cook as idle work, WORKID_USE_KITCHEN.
    {WORKID_TASK_KITCHEN_COOKING, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_CLERK_TASK_SHELF>},
    {WORKID_TASK_KITCHEN_COOKING, WORKPHASE_REGIST_ACT, Cook},
    {WORKID_TASK_KITCHEN_COOKING, WORKPHASE_END_ACT, End},

    {WORKID_TASK_SHUTTER_OPEN, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_WORK_ADDRESS>},
    {WORKID_TASK_SHUTTER_OPEN, WORKPHASE_REGIST_ACT, WorkShutter},
    {WORKID_TASK_SHUTTER_OPEN, WORKPHASE_REGIST_ACT2, LeaveShutter},
    {WORKID_TASK_SHUTTER_OPEN, WORKPHASE_END_ACT, End},
    {WORKID_TASK_SHUTTER_CLOSE, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_WORK_ADDRESS>},
    {WORKID_TASK_SHUTTER_CLOSE, WORKPHASE_REGIST_ACT, WorkShutter},
    {WORKID_TASK_SHUTTER_CLOSE, WORKPHASE_REGIST_ACT2, LeaveShutter},
    {WORKID_TASK_SHUTTER_CLOSE, WORKPHASE_END_ACT, End},

    {WORKID_TASK_GET_TRESURE, WORKPHASE_REGIST_MOVEROUTE, GoToItem},
    {WORKID_TASK_GET_TRESURE, WORKPHASE_REGIST_ACT, StepOntoItem},
    {WORKID_TASK_GET_TRESURE, WORKPHASE_REGIST_ACT2, PickUpTreasure},
    {WORKID_TASK_GET_TRESURE, WORKPHASE_END_ACT, End},
    {WORKID_TASK_GET_TRASH, WORKPHASE_REGIST_MOVEROUTE, GoToItem},
    {WORKID_TASK_GET_TRASH, WORKPHASE_REGIST_ACT, StepOntoItem},
    {WORKID_TASK_GET_TRASH, WORKPHASE_REGIST_ACT2, PickUpTrash},
    {WORKID_TASK_GET_TRASH, WORKPHASE_END_ACT, End},

    {WORKID_TASK_RESEARCHSTART, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_ACT, GOSTATE_GOHOME_CLERK>},
    {WORKID_TASK_RESEARCHSTART, WORKPHASE_REGIST_ACT, StartResearch},
    {WORKID_TASK_RESEARCHSTART, WORKPHASE_END_ACT, End},

    {WORKID_TASK_GUEST_TALK_GUEST, WORKPHASE_REGIST_MOVEROUTE, Go<WORKPHASE_REGIST_MOVEPOS, GOSTATE_CLERK_TASK_HUMAN>},
    {WORKID_TASK_GUEST_TALK_GUEST, WORKPHASE_REGIST_MOVEPOS, JoinRestingGuest},
    {WORKID_TASK_GUEST_TALK_GUEST, WORKPHASE_REGIST_ACT, TalkAmongGuests},
    {WORKID_TASK_GUEST_TALK_GUEST, WORKPHASE_END_ACT, LeaveTalk},
};

} // namespace
} // namespace staffwork

void Human::Update_taskWork() {
    if (queue_.IsEmpty()) staffwork::Act(staffwork::TASKS, *this);
}

} // namespace lumistra
