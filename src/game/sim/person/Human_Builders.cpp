// Queueing commands: one function for each kind, which puts its arguments behind the opcode. Zeros that follow are the counters
// of the command.

#include "game/data/GuestData.h"
#include "game/data/MapchipData.h"
#include "game/main/AppData.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"

namespace lumistra {

// Fills a person's script with commands that are carried out later. Each builder packs an opcode
// and its arguments in the order which that command expects, and all of them end in AddCommand. It
// appends while insertScriptIndex_ is -1 and otherwise inserts at that index, so the same builders
// serve for adding at the end and for slipping steps in between. Two builders also change the
// person at once: AddCommandMoveMovablePos sets the goal, and AddCommandRestClerkRoom sets up the
// recovery.
void Human::AddCommand(const Command& script) {
    if (insertScriptIndex_ == -1) {
        script_.push_back(script);
    } else {
        // An index equal to the length is allowed and means the end, hence the + 1 in the reported
        // bound: a script of four commands accepts 0 to 4.
        if (insertScriptIndex_ < 0 || insertScriptIndex_ > std::ssize(script_))
            ThrowOutOfRange(insertScriptIndex_, std::ssize(script_) + 1);
        // The index moves on after each insertion, so a run of calls keeps its order: starting
        // from 2, three commands land at 2, 3 and 4. Without the increment they would end up
        // reversed.
        script_.insert(script_.begin() + insertScriptIndex_++, script);
    }
}

void Human::ClearScript() {
    script_.clear();
    // An old index would point past the end of the emptied script, and the next AddCommand would
    // run into the range check. Back at -1, it appends.
    insertScriptIndex_ = -1;
}

// --- Standing, turning, showing
void Human::AddCommandWait(int wait, bool flg_disp) {
    // The flag is stored the other way round: flg_disp true puts false behind the time.
    AddCommand(Command(SCR_WAIT, wait, !flg_disp));
}
// Puts three commands in the script that belong together. FLG_ANIME is switched off when the
// script gets there, not now, and without the last command it would stay off after the wait.
void Human::AddCommandWaitStop(int wait) {
    AddCommandFlagOff(FLG_ANIME);
    AddCommandWait(wait, true);
    AddCommandFlagOn(FLG_ANIME);
}
void Human::AddCommandChangeSeb(int seb) {
    AddCommand(Command(SCR_CHANGE_SEB, seb));
}
void Human::AddCommandSebStop(int time, int seb, int sebCnt) {
    // The counter comes first here, so time is the second value and not the first.
    AddCommand(Command(SCR_SEB_STOP, 0, time, seb, sebCnt));
}
void Human::AddCommandChangeDirect(int direct) {
    AddCommand(Command(SCR_CHANGE_DIRECT, direct));
}
void Human::AddCommandFlagOn(int bits) {
    AddCommand(Command(SCR_FLAG_ON, bits));
}
void Human::AddCommandFlagOff(int bits) {
    AddCommand(Command(SCR_FLAG_OFF, bits));
}
void Human::AddCommandEmptyRoop() {
    AddCommand(Command(SCR_EMPTY));
}
void Human::AddCommandJamp(int initPy, int jampH, int jampT) {
    // Laid out like the command for SCR_SEB_STOP, with the counter in front and the three
    // arguments behind it.
    AddCommand(Command(SCR_JAMP, 0, initPy, jampH, jampT));
}
void Human::AddCommandSmile(int smileCnt) {
    AddCommand(Command(SCR_SMILE, smileCnt));
}
void Human::AddCommandPlaySe(int se) {
    AddCommand(Command(SCR_PLAYSE, se));
}
void Human::AddCommandSetHaveObj(int setHaveObj) {
    AddCommand(Command(SCR_SET_HAVEOBJ, setHaveObj));
}
void Human::AddCommandSetHaveIconValue(int setHaveIconId, int setHaveIconIndex, bool haveTray) {
    AddCommand(Command(SCR_SET_HAVEICONVALUE, setHaveIconId, setHaveIconIndex, haveTray));
}
void Human::AddCommandEffectVStop(int effId, int sx, int sy, int wait, int value) {
    // The wait is stored as its negative, 30 as -30, so callers pass it as a positive number.
    // AddCommandSetShelfAddPoint does the same, while AddCommandGetHeart and
    // AddCommandRegistFukidashi store theirs unchanged.
    AddCommand(Command(SCR_EFF_VSTOP, effId, sx, sy, -wait, value));
}
void Human::AddCommandRegistFukidashi(int fukidashiId, int wait, int jampMode) {
    AddCommand(Command(SCR_REGIST_FUKIDASHI, fukidashiId, wait, jampMode));
}

// --- Walking
void Human::AddCommandGoGoalPos(int gx, int gy) {
    // The goal is given in whole global coordinates, not in tiles; AddCommandMoveMovablePos shows
    // the conversion from a place on the map.
    AddCommand(Command(SCR_GO_GOALPOS, gx, gy));
}
void Human::AddCommandGoTenantRegist(int mode) {
    AddCommand(Command(SCR_GOSHELF_REGIST, mode));
}
void Human::AddCommandGoShelfUpdate(int mode) {
    AddCommand(Command(SCR_GOSHELF_UPDATE, mode));
}
void Human::AddCommandMoveNearShelfAddress(int shelf_uid) {
    AddCommand(Command(SCR_MOVE_NEAR_SHELFADDRESS, shelf_uid));
}
void Human::AddCommandFollowLeader() {
    AddCommand(Command(SCR_SUB_FOLLOW_LEADER));
}
void Human::AddCommandOrderEntrance() {
    AddCommand(Command(SCR_ORDER_ENTRANCE, 0));
}
void Human::AddCommandAddBicycleNum(int shelfUid, int add) {
    AddCommand(Command(SCR_ADD_BICYCLENUM, shelfUid, add));
}

// Sends the person to a walkable place close by. If none of the four neighbours is walkable,
// nothing is queued and goalPos_ keeps its value, so callers cannot count on a command having been
// added.
void Human::AddCommandMoveMovablePos() {
    // Tries the steps in the order of the table and returns the first that fits, so that order
    // decides which of several free places is taken. The steps are added to the present place in
    // half tiles, while the floor is looked up by whole tile.
    const auto firstWalkable = [this](std::span<const Tile> steps) -> std::optional<HalfTile> {
        for (const Tile& step : steps) {
            const HalfTile place = address2_ + step;
            // Has to come before the floor is looked up, so that no place outside the map is asked
            // for.
            if (!map_->IsInMap2(place)) continue;
            const MapchipData* floor = map_->GetMapchipData(place.InTile());
            // A place without floor data counts as not walkable, just like one that lacks the
            // flag.
            if (floor && floor->Check(MapchipData::FLAG_GROUND_ABLE_MOVE)) return place;
        }
        return std::nullopt;
    };
    // Only asks whether there is a way out at all; the place found is dropped. A free place
    // further off does not help when all four neighbours are blocked.
    if (!firstWalkable(AppData::DIRECT)) return;
    // Since the larger table contains the neighbours, this search finds something whenever the
    // first did, and the value can be used without a test. It may well be another place than the
    // first search found.
    const std::optional<HalfTile> place = firstWalkable(AppData::DIRECT_PYRAMID); // these contain the four neighbours
    // The goal changes now, whereas the command that walks there waits for its turn in the script.
    goalPos_ = UserData::ConvertAddress2ToGlobal_center(*place);
    AddCommandGoGoalPos(ToInt(goalPos_.x_), ToInt(goalPos_.z_));
}

// --- Using shelves
void Human::AddCommandUseShelf() {
    // Both zeros are counters, so the command starts from the beginning each time it is queued.
    AddCommand(Command(SCR_USE_SHELF, 0, 0));
}
void Human::AddCommandUseShelfClerkStock() {
    AddCommand(Command(SCR_USE_SHELF_CLERK_STOCK, 0, 0));
}
void Human::AddCommandUseShelfClerkKitchen() {
    AddCommand(Command(SCR_USE_SHELF_CLERK_KITCHEN, 0, 0));
}
void Human::AddCommandUseShelfClerkRest() {
    AddCommand(Command(SCR_USE_SHELF_CLERK_REST));
}
void Human::AddCommandUseShelfClerkCook() {
    AddCommand(Command(SCR_USE_SHELF_CLERK_COOK));
}
// The mode picks the opcode and is passed along as its argument as well. With any mode other than
// these two nothing is queued, and no error is reported.
void Human::AddCommandUseShelfClerkKitchenGet(int kitchenCookingGetMode) {
    if (kitchenCookingGetMode == KITCHENCOOKING_GETMODE_STOCK)
        AddCommand(Command(SCR_USE_SHELF_CLERK_KITCHEN_GET, kitchenCookingGetMode));
    else if (kitchenCookingGetMode == KITCHENCOOKING_GETMODE_CLERK)
        AddCommand(Command(SCR_USE_SHELF_CLERK_KITCHEN_GET_CLERK, kitchenCookingGetMode));
}
void Human::AddCommandUseShelfClerkKitchenPut() {
    AddCommand(Command(SCR_USE_SHELF_CLERK_KITCHEN_PUT));
}
void Human::AddCommandUseShelfClerkNormal() {
    AddCommand(Command(SCR_USE_SHELF_CLERK_NORMAL));
}
void Human::AddCommandUseRegi() {
    AddCommand(Command(SCR_USE_REGI, 0, 0));
}
void Human::AddCommandUseTable() {
    AddCommand(Command(SCR_USE_TABLE, 0, 0));
}
void Human::AddCommandUseMiniClassroom() {
    AddCommand(Command(SCR_USE_MINICLASSROOM));
}
void Human::AddCommandUseWaitingPlaceGuest() {
    AddCommand(Command(SCR_USE_WAITINGPLACE_GUEST));
}
void Human::AddCommandUseWaitingPlaceClerk() {
    AddCommand(Command(SCR_USE_WAITINGPLACE_CLERK));
}
void Human::AddCommandUseShelfOrder() {
    AddCommand(Command(SCR_USESHELF_ORDER));
}
void Human::AddCommandUseShelfOrderMiniClassroomPri() {
    AddCommand(Command(SCR_USESHELF_ORDER_MINICLASSROOM_PRI));
}
void Human::AddCommandUseShelfOrderMiniClassroom() {
    AddCommand(Command(SCR_USESHELF_ORDER_MINICLASSROOM));
}
void Human::AddCommandUseShelfMoveUsePosSet(int guestIndex) {
    AddCommand(Command(SCR_USESHELF_MOVE_USEPOS_SET, guestIndex));
}
void Human::AddCommandUseShelfMoveUsePosSetSub() {
    AddCommand(Command(SCR_USESHELF_MOVE_USEPOS_SET_SUB));
}
void Human::AddCommandUseShelfMoveUsePos() {
    AddCommand(Command(SCR_USESHELF_MOVE_USEPOS));
}
void Human::AddCommandUseShelfUseSet() {
    AddCommand(Command(SCR_USESHELF_USE_SET));
}
void Human::AddCommandUseShelfUseSetClerk(int pri_scrId) {
    AddCommand(Command(SCR_USESHELF_USE_SET_CLERK, pri_scrId));
}
void Human::AddCommandUseShelfUse(int pri_scrId) {
    // Here pri_scrId stands behind a counter, while AddCommandUseShelfUseSetClerk puts it first;
    // the two layouts are not interchangeable.
    AddCommand(Command(SCR_USESHELF_USE, 0, pri_scrId));
}
void Human::AddCommandDeleteShelfUserList() {
    // Reads the shelf in use now, at the time of queueing. If the person turns to another shelf
    // before the command runs, it still names the old one.
    AddCommandDeleteShelfUserList(useShelf_[USET_TUID]);
}
void Human::AddCommandDeleteShelfUserList(int shelfUid) {
    AddCommand(Command(SCR_DELETE_SHELF_USERLIST, shelfUid));
}
void Human::AddCommandCountUseShelf(int shelf_uid) {
    AddCommand(Command(SCR_COUNT_USESHELF, shelf_uid));
}
void Human::AddCommandChangeShelfState(int shelfUid, int state) {
    AddCommand(Command(SCR_CHANGE_SHELFSTATE, shelfUid, state));
}
void Human::AddCommandSetShelfItem(int shelf_uid, int itemType, int exist1, int exist2, int cnt1, int cnt2, int dataId,
                                   int cookNum) {
    // All eight values are plain integers, so the compiler would not notice two of them swapped;
    // the order here has to match what reads SCR_SET_SHELF_ITEM.
    AddCommand(Command(SCR_SET_SHELF_ITEM, shelf_uid, itemType, exist1, exist2, cnt1, cnt2, dataId, cookNum));
}
void Human::AddCommandMoveTableChair(int shelfUid, int chairIndex) {
    AddCommand(Command(SCR_MOVE_TABLE_CHAIR, shelfUid, chairIndex));
}
void Human::AddCommandSetShelfDoorCnt(int shelfUid, int doorCnt) {
    AddCommand(Command(SCR_SET_SHELF_DOORCNT, shelfUid, doorCnt));
}
void Human::AddCommandSetShelfAddPoint(int shelfUid, int addPoint, int wait) {
    // The wait is negated again: 20 is stored as -20, in third place.
    AddCommand(Command(SCR_SET_SHELF_ADDPOINT_KITCHEN, shelfUid, addPoint, -wait));
}

// --- The visit
void Human::AddCommandActShopGoEntrance() {
    AddCommand(Command(SCR_ACT_SHOP_GO_ENTRANCE));
}
void Human::AddCommandActShopIn() {
    AddCommand(Command(SCR_ACT_SHOP_IN));
}
void Human::AddCommandActShopInNote() {
    AddCommand(Command(SCR_ACT_SHOP_IN_NOTE));
}
void Human::AddCommandActShelfUse() {
    AddCommand(Command(SCR_ACT_SHELF_USE));
}
void Human::AddCommandActShelfFinish() {
    AddCommand(Command(SCR_ACT_SHELF_FINISH));
}
void Human::AddCommandActRegiFinish() {
    AddCommand(Command(SCR_ACT_REGI_FINISH));
}
void Human::AddCommandActShopReturn() {
    AddCommand(Command(SCR_ACT_SHOP_RETURN));
}
void Human::AddCommandChangeShoppingStateGuest(int guest_uid, int shoppingState) {
    AddCommand(Command(SCR_CHANGE_SHOPPINGSTATE_GUEST, guest_uid, shoppingState));
}
void Human::AddCommandIncome(int income, int sx, int sy) {
    AddCommand(Command(SCR_GET_INCOME, income, sx, sy));
}
void Human::AddCommandSubHaveMoney(int money) {
    AddCommand(Command(SCR_SUB_HAVEMONEY, money));
}
void Human::AddCommandGetHeart(int getHeartNum, int sx, int sy, int wait) {
    // Unlike the effect and kitchen commands, this one keeps the sign of the wait, although it
    // also comes behind a position.
    AddCommand(Command(SCR_GET_HEART, getHeartNum, sx, sy, wait));
}
void Human::AddCommandStockExpEva(int service_eva, int wait) {
    AddCommand(Command(SCR_STOCK_EXP_EVA, service_eva, wait));
}
void Human::AddCommandStartExp(int wait) {
    AddCommand(Command(SCR_START_EXP, wait));
}
void Human::AddCommandRegistBuyInterestMeter(int shelf_uid, int amount, bool dispMeter) {
    // The flag is stored as a number like the other arguments, 1 for showing the meter and 0 for
    // not.
    AddCommand(Command(SCR_REGIST_BUYINTERESTMETER, shelf_uid, amount, dispMeter));
}
void Human::AddCommandGatherGroup() {
    AddCommand(Command(SCR_GATHER_GROUP));
}
void Human::AddCommandMiniClassroomDance() {
    AddCommand(Command(SCR_MINICLASSROOM_DANCE, 0));
}
void Human::AddCommandBarkerNotice2() {
    AddCommand(Command(SCR_BARKER_NOTICE2, 0));
}

// --- Staff
void Human::AddCommandChangeWorkPhase(int workPhase) {
    AddCommand(Command(SCR_CHANGE_WORKPHASE, workPhase));
}
void Human::AddCommandChangeNormalWork() {
    AddCommand(Command(SCR_CHANGE_NORMAL_WORK));
}
void Human::AddCommandShopProductStock(int shelfUid, int num) {
    AddCommand(Command(SCR_SHOPPRODUCT_STOCK, shelfUid, num));
}
void Human::AddCommandCookRegist(int shelfUid, int cookState, int cookData, int cookIconId, int cookIconIndex, int cookAddExp,
                                 int cookNumber) {
    // Seven integers in the order of the parameters, with the same risk of swapping them unnoticed
    // as in AddCommandSetShelfItem.
    AddCommand(Command(SCR_COOK_REGIST, shelfUid, cookState, cookData, cookIconId, cookIconIndex, cookAddExp, cookNumber));
}
void Human::AddCommandClerkWorkCookBringInfo(int dataid, int num, int endTime) {
    AddCommand(Command(SCR_CLERKWORK_COOKBRINGINFO, dataid, num, endTime));
}
void Human::AddCommandBarkerWait(int endCnt) {
    // The counter starts at 0 and its end follows as the second value. The next three builders use
    // the same layout and differ only in the opcode.
    AddCommand(Command(SCR_BARKER_WAIT, 0, endCnt));
}
void Human::AddCommandBarkerWaitInStore(int endCnt) {
    AddCommand(Command(SCR_BARKER_WAIT_INSTORE, 0, endCnt));
}
void Human::AddCommandGreeting(int endCnt) {
    AddCommand(Command(SCR_GREETING, 0, endCnt));
}
void Human::AddCommandGreetingBow(int endCnt) {
    AddCommand(Command(SCR_GREETING_BOW, 0, endCnt));
}
void Human::AddCommandTalkWaitClerk(int endTime, int talkPattern) {
    // Extends the layout of counter and end by the pattern, which is the third value.
    AddCommand(Command(SCR_TALK_WAIT_CLERK, 0, endTime, talkPattern));
}
void Human::AddCommandShutterWork(int shutterState, int autoDoorAddressX, int autoDoorAddressY) {
    // The door's address is split into two numbers, since a command carries no tile; x goes before
    // y.
    AddCommand(Command(SCR_SHUTTER_WORK, shutterState, autoDoorAddressX, autoDoorAddressY));
}
void Human::AddCommandItemChangeState(int state) {
    AddCommand(Command(SCR_ITEM_CHANGE_STATE, state));
}
void Human::AddCommandCntWorkPolicy(int workPolicyId) {
    AddCommand(Command(SCR_COUNT_WORKPOLICY, workPolicyId));
}
void Human::AddCommandDecreasePhysical(int workId, int workPolicyId) {
    AddCommand(Command(SCR_DECRESE_PHYSICAL, workId, workPolicyId));
}
// Prepares the recovery at once and queues only the resting itself. The meter and the picture
// therefore change on the call, even if earlier commands are still waiting in the script.
void Human::AddCommandRestClerkRoom() {
    const GuestData& data = GetGuestData();
    const int stamina = data.GetParam(GuestData::PARAM_PHYSICAL);
    const int pointTime = data.GetRecoverPhysicalOneTime();
    // Replaces the whole record but carries the old goal over; the list is complete before the
    // assignment, so the goal is read in time. The last value is the time for all missing points:
    // with a stamina of 100, 40 left and 6 for each point it is 6 * (100 - 40) = 360, and at full
    // stamina it is 0.
    clerkRecover_ = {CLERKRECOVERSTATE_NONE, // ends the meter of a recovery object
                     0,
                     data.nowPhysical_,
                     clerkRecover_[CLERKRECOVER_GOAL],
                     stamina,
                     pointTime,
                     pointTime * (stamina - data.nowPhysical_)};
    // Calls ChangeSeb directly rather than queueing it, so a person without a room changes before
    // the rest begins.
    if (!data.clerkRoom_) ChangeSeb(SEB_H_REST_NONE_ROOM);
    AddCommand(Command(SCR_REST_CLERKROOM));
}

} // namespace lumistra
