#pragma once
// What stands behind each command of a person's queue: one function a command, of which most are over at once and some last.

#include "world/person/Human.h"

namespace lumistra::commands {

// How the queue goes on after a command.
enum class Next {
    Go,        // it is over; the next one begins in the same step
    Stay,      // it goes on in the next step
    Rewritten, // it lasted and has replaced the queue, which begins at once
    Rest,      // it is over; the queue goes on in the next step
};
using Run = Next (*)(Human& human, Command& command);

// Ends the queue of somebody who is called away, but for what others count on, which happens at once.
void FinishForOthers(Human& human);

constexpr int STAFF_CHECK_TIME = 100; // how often those who wait look whether anybody serves at all

// Plain ones
Next Wait(Human& human, Command& command);
Next ChangeSeb(Human& human, Command& command);
Next ChangeDirect(Human& human, Command& command);
Next FlagOn(Human& human, Command& command);
Next FlagOff(Human& human, Command& command);
Next Block(Human& human, Command& command); // until somebody rewrites the queue
Next SebStop(Human& human, Command& command);
Next Jamp(Human& human, Command& command);
Next Smile(Human& human, Command& command);
Next PlaySe(Human& human, Command& command);
Next SetHaveObj(Human& human, Command& command);
Next SetHaveIconValue(Human& human, Command& command);
Next EffectVStop(Human& human, Command& command);
Next RegistFukidashi(Human& human, Command& command);
Next BarkerNotice2(Human& human, Command& command);
Next ChangeWorkPhase(Human& human, Command& command);
Next ChangeNormalWork(Human& human, Command& command);
Next ChangeShelfState(Human& human, Command& command);
Next SetShelfItem(Human& human, Command& command);
Next MoveTableChair(Human& human, Command& command);
Next SetShelfDoorCnt(Human& human, Command& command);
Next AddBicycleNum(Human& human, Command& command);

// Walking
Next GoGoalPos(Human& human, Command& command);
Next GoShelfRegist(Human& human, Command& command);
Next GoShelfUpdate(Human& human, Command& command);
Next MoveNearShelfAddress(Human& human, Command& command);
Next FollowLeader(Human& human, Command& command);
Next OrderEntrance(Human& human, Command& command);

// The course of a visit
Next ActShopGoEntrance(Human& human, Command& command);
Next ActShopIn(Human& human, Command& command);
Next ActShopInNote(Human& human, Command& command);
Next ActShelfUse(Human& human, Command& command);
Next ActShelfFinish(Human& human, Command& command);
Next ActRegiFinish(Human& human, Command& command);
Next ActShopReturn(Human& human, Command& command);
Next ChangeShoppingStateGuest(Human& human, Command& command);
Next ShopProductTake(Human& human, Command& command);
Next GetIncome(Human& human, Command& command);
Next GetHeart(Human& human, Command& command);
Next SubHaveMoney(Human& human, Command& command);
Next StockExpEva(Human& human, Command& command);
Next StartExp(Human& human, Command& command);
Next RegistBuyInterestMeter(Human& human, Command& command);
Next GatherGroup(Human& human, Command& command);
Next MiniClassroomDance(Human& human, Command& command);

// Using a shelf: line up, take a place, use it
Next UseShelf(Human& human, Command& command);
Next UseShelfOrder(Human& human, Command& command);
Next UseShelfOrderMiniClassroomPri(Human& human, Command& command);
Next UseShelfOrderMiniClassroom(Human& human, Command& command);
Next UseShelfMoveUsePosSet(Human& human, Command& command);
Next UseShelfMoveUsePosSetSub(Human& human, Command& command);
Next UseShelfMoveUsePos(Human& human, Command& command);
Next UseShelfUseSet(Human& human, Command& command);
Next UseShelfUseSetClerk(Human& human, Command& command);
Next UseShelfUse(Human& human, Command& command);
Next DeleteShelfUserList(Human& human, Command& command);
Next CountUseShelf(Human& human, Command& command);

// Staff
Next ShopProductStock(Human& human, Command& command);
Next CookRegist(Human& human, Command& command);
Next SetShelfAddPointKitchen(Human& human, Command& command);
Next ClerkWorkCookBringInfo(Human& human, Command& command);
Next BarkerWait(Human& human, Command& command);
Next BarkerWaitInStore(Human& human, Command& command);
Next Greeting(Human& human, Command& command);
Next GreetingBow(Human& human, Command& command);
Next TalkWaitClerk(Human& human, Command& command);
Next ShutterWork(Human& human, Command& command);
Next ItemChangeState(Human& human, Command& command);
Next CountWorkPolicy(Human& human, Command& command);
Next DecreasePhysical(Human& human, Command& command);
Next RestClerkRoom(Human& human, Command& command);

} // namespace lumistra::commands
