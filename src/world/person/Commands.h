#pragma once
// What stands behind each command of a person's queue: one function a command, of which most are over at once and some last.
// CommandQueue.h queues them and tells their arguments. Commands_Visit.cpp begins with how they make up a guest's visit.

#include "core/Ref.h"
#include "world/person/Human.h"

namespace lumistra::commands {

// How the queue goes on after a command. One that is over at once has left the queue before it acts. One that lasts is still the
// first there, and `command` refers to that place: it must not be touched after something was queued.
enum class Next {
    Go,        // it is over; the next one begins in the same step. One that lasts must still be the first then
    Stay,      // it goes on in the next step
    Rewritten, // it lasted and has replaced the queue, which begins at once
    Rest,      // the queue goes on in the next step, as it is now
};
using Act = Next(Human& human, Command& command);
using Run = Act*;

// Ends the queue of somebody who is called away, but for what others count on, which happens at once.
void FinishForOthers(Human& human);

// Shared by the commands at shelves
Ref<Shelf> LeadersShelf(const Human& human); // of the one who leads the party; none when it has gone
bool StandsAtShelf(const Human& human, const Shelf& shelf);
bool IsWaitingPlace(const Shelf& shelf);
bool HasRoomFor(const Group& party, const Shelf& shelf); // at once; in a classroom everybody takes a place
Next LookElsewhere(Human& human);                        // the whole party chooses anew

constexpr int STAFF_CHECK_TIME = 100; // how often those who wait look whether anybody serves at all

// Plain ones
Act Wait, ChangeSeb, ChangeDirect, FlagOn, FlagOff, Block, SebStop, Jamp, Smile, PlaySe, SetHaveObj, SetHaveIconValue,
    EffectVStop, RegistFukidashi, BarkerNotice2, ChangeWorkPhase, ChangeNormalWork, ChangeShelfState, SetShelfItem,
    MoveTableChair, SetShelfDoorCnt, AddBicycleNum;

// Walking
Act GoGoalPos, GoShelfRegist, GoShelfUpdate, MoveNearShelfAddress, FollowLeader, OrderEntrance;

// The course of a visit; ShopProductTake, GetHeart and StockExpEva are unused
Act ActShopGoEntrance, ActShopIn, ActShopInNote, ActShelfUse, ActShelfFinish, ActRegiFinish, ActShopReturn,
    ChangeShoppingStateGuest, ShopProductTake, GetIncome, GetHeart, SubHaveMoney, StockExpEva, StartExp, RegistBuyInterestMeter,
    GatherGroup, MiniClassroomDance;

// Using a shelf: line up, take a place, use it
Act UseShelf, UseShelfOrder, UseShelfOrderMiniClassroomPri, UseShelfOrderMiniClassroom, UseShelfMoveUsePosSet,
    UseShelfMoveUsePosSetSub, UseShelfMoveUsePos, UseShelfUseSet, UseShelfUseSetClerk, UseShelfUse, DeleteShelfUserList,
    CountUseShelf;

// Staff
Act ShopProductStock, CookRegist, SetShelfAddPointKitchen, ClerkWorkCookBringInfo, BarkerWait, BarkerWaitInStore, Greeting,
    GreetingBow, TalkWaitClerk, ShutterWork, ItemChangeState, CountWorkPolicy, DecreasePhysical, RestClerkRoom;

} // namespace lumistra::commands
