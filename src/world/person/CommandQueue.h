/*
 * Builds the list of commands that a person works through from the front. The named functions pack
 * an opcode and its arguments into a Command and hand it through Add to Put, which chooses the
 * position. Normally that is the end, so callers queue steps in the order in which they shall
 * happen. While an InFront lives, the position starts at the front and moves on with each command,
 * which lets a block of steps cut in without losing its own order. Calling a function here carries
 * nothing out; it only extends the list.
 */
#pragma once
// The queue tells what a person does next. It holds commands with their arguments, and the first one is at work. Nearly each
// command has a function here that queues it; Commands.h has what the commands do. Zeros among the arguments are counters.

#include "world/person/HumanTypes.h"
#include "world/shop/CookEntry.h"

#include <vector>

namespace lumistra {

// The base is inherited privately, so the names it lends to these functions can't be reached
// through a queue from outside.
class CommandQueue : HumanTypes {
public:
    // insertIndex_ counts positions in this list. Taking entries off the front while an InFront
    // lives would leave the index too far back, and new commands would land behind older ones.
    std::vector<Command> list_;

    // While this lives, new commands go before all others instead of behind them. A queue has only one at a time.
    class InFront {
    public:
        // This sets the position to 0 whatever it was. A second one on the same queue would
        // therefore put its commands before those of the first, and its end would send the first
        // one's remaining commands to the back.
        explicit InFront(CommandQueue& queue) : queue_(queue) { queue.insertIndex_ = 0; }
        ~InFront() { queue_.insertIndex_ = -1; }
        // A copy would reset the position when it dies, though the original still lives.
        InFront(const InFront&) = delete;
        InFront& operator=(const InFront&) = delete;

    private:
        // Only a reference is held, so the queue must outlive this object.
        CommandQueue& queue_;
    };

    bool IsEmpty() const { return list_.empty(); }
    // -1 stands for an empty queue, so a caller can compare with an opcode without asking IsEmpty
    // first.
    int FirstOpcode() const { return list_.empty() ? -1 : list_.front().Opcode(); }
    // The position is reset too, as it could lie beyond the end of the emptied list. If an InFront
    // still lives, its further commands are simply appended, which gives the same order in an
    // empty queue.
    void Clear() { list_.clear(), insertIndex_ = -1; }
    // The opcode comes first, then the arguments by position. Whoever reads a command relies on
    // that order, so a change here must be made there too.
    void Add(auto... numbers) { Put(Command(numbers...)); }
    void Put(const Command& command) {
        if (insertIndex_ == -1) return list_.push_back(command);
        list_.insert(list_.begin() + insertIndex_, command);
        // Moving on keeps a block in the order of its calls: with A waiting, putting B and then C
        // in front gives B, C, A. Without this step it would be C, B, A.
        ++insertIndex_;
    }

    // --- Standing, turning, showing
    void Wait(int wait, bool flg_disp = true) { Add(SCR_WAIT, wait, !flg_disp); }
    // These are three separate commands, so the flag changes when the queue reaches them, not
    // during this call. Their order holds in front of the queue as well, because the insert
    // position moves on after each.
    void WaitStop(int wait) { // the pose rests meanwhile
        FlagOff(FLG_ANIME);
        Wait(wait);
        FlagOn(FLG_ANIME);
    }
    void ChangeSeb(int seb) { Add(SCR_CHANGE_SEB, seb); }
    void SebStop(int time, int seb, int sebCnt) { Add(SCR_SEB_STOP, 0, time, seb, sebCnt); } // one frame of the pose stays
    void ChangeDirect(int direct) { Add(SCR_CHANGE_DIRECT, direct); }
    void FlagOn(int bits) { Add(SCR_FLAG_ON, bits); }
    void FlagOff(int bits) { Add(SCR_FLAG_OFF, bits); }
    void EmptyRoop() { Add(SCR_EMPTY); }
    void Jamp(int initPy, int jampH, int jampT) { Add(SCR_JAMP, 0, initPy, jampH, jampT); }
    void Smile(int smileCnt) { Add(SCR_SMILE, smileCnt); }
    void PlaySe(int se) { Add(SCR_PLAYSE, se); }
    void SetHaveObj(int setHaveObj) { Add(SCR_SET_HAVEOBJ, setHaveObj); }
    void SetHaveIconValue(int setHaveIconId, int setHaveIconIndex, bool haveTray) {
        Add(SCR_SET_HAVEICONVALUE, setHaveIconId, setHaveIconIndex, haveTray);
    }
    // There is no opcode for this; it is the ordinary icon command with id -1 and no tray.
    void DropIcon() { SetHaveIconValue(-1, 0, false); }
    // The wait is stored with its sign turned, so 20 is queued as -20. SetShelfAddPoint does the
    // same, while StartExp stores its wait as given.
    void EffectVStop(int effId, int sx, int sy, int wait, int value) { Add(SCR_EFF_VSTOP, effId, sx, sy, -wait, value); }
    void RegistFukidashi(int fukidashiId, int wait = 0, int jampMode = FUKIDASHI_JAMP_MODE_NONE) {
        Add(SCR_REGIST_FUKIDASHI, fukidashiId, wait, jampMode);
    }

    // --- Walking
    void GoGoalPos(int gx, int gy) { Add(SCR_GO_GOALPOS, gx, gy); }  // x and z
    void GoTenantRegist(int mode) { Add(SCR_GOSHELF_REGIST, mode); } // the person chooses a destination and walks there
    void GoShelfUpdate(int mode) { Add(SCR_GOSHELF_UPDATE, mode); }  // the person walks on; the mode is only saved
    void MoveNearShelfAddress(int shelf_uid) { Add(SCR_MOVE_NEAR_SHELFADDRESS, shelf_uid); }
    void FollowLeader() { Add(SCR_SUB_FOLLOW_LEADER); }
    void OrderEntrance() { Add(SCR_ORDER_ENTRANCE, 0); }
    void AddBicycleNum(int shelfUid, int add) { Add(SCR_ADD_BICYCLENUM, shelfUid, add); }

    // --- Using shelves
    void UseShelf() { Add(SCR_USE_SHELF, 0, 0); }
    void UseShelfClerkStock() { Add(SCR_USE_SHELF_CLERK_STOCK, 0, 0); }
    void UseShelfClerkKitchen() { Add(SCR_USE_SHELF_CLERK_KITCHEN, 0, 0); }
    void UseShelfClerkRest() { Add(SCR_USE_SHELF_CLERK_REST); }
    void UseShelfClerkCook() { Add(SCR_USE_SHELF_CLERK_COOK); }
    // Only the stock mode takes the first opcode; every other mode goes to the one for clerks. The
    // mode itself is passed on in both cases.
    void UseShelfClerkKitchenGet(int kitchenCookingGetMode) {
        const bool isStock = kitchenCookingGetMode == KITCHENCOOKING_GETMODE_STOCK;
        Add(isStock ? SCR_USE_SHELF_CLERK_KITCHEN_GET : SCR_USE_SHELF_CLERK_KITCHEN_GET_CLERK, kitchenCookingGetMode);
    }
    void UseShelfClerkKitchenPut() { Add(SCR_USE_SHELF_CLERK_KITCHEN_PUT); }
    void UseShelfClerkNormal() { Add(SCR_USE_SHELF_CLERK_NORMAL); }
    void UseRegi() { Add(SCR_USE_REGI, 0, 0); }
    void UseTable() { Add(SCR_USE_TABLE, 0, 0); }
    void UseMiniClassroom() { Add(SCR_USE_MINICLASSROOM); }
    void UseWaitingPlaceGuest() { Add(SCR_USE_WAITINGPLACE_GUEST); }
    void UseWaitingPlaceClerk() { Add(SCR_USE_WAITINGPLACE_CLERK); }
    void UseShelfOrder() { Add(SCR_USESHELF_ORDER); }
    void UseShelfOrderMiniClassroomPri() { Add(SCR_USESHELF_ORDER_MINICLASSROOM_PRI); }
    void UseShelfOrderMiniClassroom() { Add(SCR_USESHELF_ORDER_MINICLASSROOM); }
    void UseShelfMoveUsePosSet(int guestIndex) { Add(SCR_USESHELF_MOVE_USEPOS_SET, guestIndex); }
    void UseShelfMoveUsePosSetSub() { Add(SCR_USESHELF_MOVE_USEPOS_SET_SUB); }
    void UseShelfMoveUsePos() { Add(SCR_USESHELF_MOVE_USEPOS); }
    void UseShelfUseSet() { Add(SCR_USESHELF_USE_SET); }
    void UseShelfUseSetClerk(int pri_scrId) { Add(SCR_USESHELF_USE_SET_CLERK, pri_scrId); }
    // A counter stands before pri_scrId here, but not in UseShelfUseSetClerk, so the same value is
    // the second argument in this command and the first in that one.
    void UseShelfUse(int pri_scrId) { Add(SCR_USESHELF_USE, 0, pri_scrId); }
    void DeleteShelfUserList(int shelfUid) { Add(SCR_DELETE_SHELF_USERLIST, shelfUid); }
    void CountUseShelf(int shelf_uid) { Add(SCR_COUNT_USESHELF, shelf_uid); }
    void ChangeShelfState(int shelfUid, int state) { Add(SCR_CHANGE_SHELFSTATE, shelfUid, state); }
    // exist1 and exist2 tell whether a dish stands on the near and on the far side of the table.
    void SetShelfItem(int shelf_uid, int itemType, bool exist1 = false, bool exist2 = false, int dataId = 0, int cookNum = 0) {
        // Two zeros lie between exist2 and dataId. Counting shelf_uid as the first argument,
        // dataId is thus the seventh and cookNum the eighth.
        Add(SCR_SET_SHELF_ITEM, shelf_uid, itemType, exist1, exist2, 0, 0, dataId, cookNum);
    }
    void MoveTableChair(int shelfUid, int chairIndex) { Add(SCR_MOVE_TABLE_CHAIR, shelfUid, chairIndex); }
    void SetShelfDoorCnt(int shelfUid, int doorCnt) { Add(SCR_SET_SHELF_DOORCNT, shelfUid, doorCnt); }
    void SetShelfAddPoint(int shelfUid, int addPoint, int wait) {
        Add(SCR_SET_SHELF_ADDPOINT_KITCHEN, shelfUid, addPoint, -wait);
    }

    // --- The visit
    void ActShopGoEntrance() { Add(SCR_ACT_SHOP_GO_ENTRANCE); }
    void ActShopIn() { Add(SCR_ACT_SHOP_IN); }
    void ActShopInNote() { Add(SCR_ACT_SHOP_IN_NOTE); }
    void ActShelfUse() { Add(SCR_ACT_SHELF_USE); }
    void ActShelfFinish() { Add(SCR_ACT_SHELF_FINISH); }
    void ActRegiFinish() { Add(SCR_ACT_REGI_FINISH); }
    void ActShopReturn() { Add(SCR_ACT_SHOP_RETURN); }
    void ChangeShoppingStateGuest(int guest_uid, int shoppingState) {
        Add(SCR_CHANGE_SHOPPINGSTATE_GUEST, guest_uid, shoppingState);
    }
    void Income(int income, int sx, int sy) { Add(SCR_GET_INCOME, income, sx, sy); }
    void GetHeart(int getHeartNum, int sx, int sy, int wait) { Add(SCR_GET_HEART, getHeartNum, sx, sy, wait); } // unused
    void SubHaveMoney(int money) { Add(SCR_SUB_HAVEMONEY, money); }
    void StockExpEva(int service_eva, int wait) { Add(SCR_STOCK_EXP_EVA, service_eva, wait); } // unused
    void StartExp(int wait) { Add(SCR_START_EXP, wait); }
    void RegistBuyInterestMeter(int shelf_uid, int amount, bool dispMeter) {
        Add(SCR_REGIST_BUYINTERESTMETER, shelf_uid, amount, dispMeter);
    }
    void GatherGroup() { Add(SCR_GATHER_GROUP); }
    void MiniClassroomDance() { Add(SCR_MINICLASSROOM_DANCE, 0); }
    void BarkerNotice2() { Add(SCR_BARKER_NOTICE2, 0); }

    // --- Staff
    void ChangeWorkPhase(int workPhase) { Add(SCR_CHANGE_WORKPHASE, workPhase); }
    void ChangeNormalWork() { Add(SCR_CHANGE_NORMAL_WORK); }
    void ShopProductStock(int shelfUid, int num) { Add(SCR_SHOPPRODUCT_STOCK, shelfUid, num); }
    void CookRegist(int shelfUid, const CookEntry& dish) { // the dish is put down there
        // The fields of the dish are written out as single arguments, so the entry need not live
        // until the command runs. The state is fixed: a dish queued here starts as
        // COOKSTATE_P3_ARRIVE.
        Add(SCR_COOK_REGIST, shelfUid, COOKSTATE_P3_ARRIVE, dish.dish, dish.iconId, dish.iconIndex, dish.exp, dish.portions);
    }
    void ClerkWorkCookBringInfo(int dataid, int num, int endTime) { Add(SCR_CLERKWORK_COOKBRINGINFO, dataid, num, endTime); }
    // This and the next three commands share one layout: the counter first, then the limit endCnt.
    void BarkerWait(int endCnt) { Add(SCR_BARKER_WAIT, 0, endCnt); }
    void BarkerWaitInStore(int endCnt) { Add(SCR_BARKER_WAIT_INSTORE, 0, endCnt); }
    void Greeting(int endCnt) { Add(SCR_GREETING, 0, endCnt); }
    void GreetingBow(int endCnt) { Add(SCR_GREETING_BOW, 0, endCnt); }
    // The person talks until endTime. With pattern 0 it speaks first, with 1 second.
    void TalkWaitClerk(int endTime, int talkPattern) { Add(SCR_TALK_WAIT_CLERK, 0, endTime, talkPattern); }
    void ShutterWork(int shutterState, int autoDoorAddressX, int autoDoorAddressY) {
        Add(SCR_SHUTTER_WORK, shutterState, autoDoorAddressX, autoDoorAddressY);
    }
    void ItemChangeState(int state) { Add(SCR_ITEM_CHANGE_STATE, state); }
    void CntWorkPolicy(int workPolicyId) { Add(SCR_COUNT_WORKPOLICY, workPolicyId); }
    void DecreasePhysical(int workId, int workPolicyId = -1) { Add(SCR_DECRESE_PHYSICAL, workId, workPolicyId); } // -1: none

private:
    // Either -1 or a position from 0 up to the size of the list. InFront sets it and takes it
    // back, Put moves it on, and Clear resets it.
    int insertIndex_ = -1; // new commands go there; -1 is the end
};

} // namespace lumistra
