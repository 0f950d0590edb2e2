// Runs a person's queue: what is over makes room for the next command in the same step, what lasts keeps its place.

#include "world/person/Commands.h"

#include <algorithm>
#include <array>
#include <utility>

namespace lumistra {

namespace commands {
namespace {

// One row of the table below. A row that gives only an opcode and a function keeps lasts at false,
// so Script takes its command off the queue before it acts. LASTS as the third value leaves it in
// place until its function returns Go.
struct CommandKind {
    int opcode;
    Run run;
    bool lasts = false;
};
constexpr bool LASTS = true;

// Script uses the opcode itself as the index, so the rows have to follow the opcodes without a
// gap, and a new opcode below SCR_END needs its row at that same position. Opcodes may share a
// function; UseShelf then tells them apart by command.Opcode().
constexpr std::array<CommandKind, Human::SCR_END> COMMANDS = {{
    {Human::SCR_WAIT, Wait, LASTS},
    {Human::SCR_CHANGE_SEB, ChangeSeb},
    {Human::SCR_CHANGE_DIRECT, ChangeDirect},
    {Human::SCR_FLAG_ON, FlagOn},
    {Human::SCR_FLAG_OFF, FlagOff},
    {Human::SCR_GO_GOALPOS, GoGoalPos, LASTS},
    {Human::SCR_EMPTY, Block, LASTS},
    {Human::SCR_SEB_STOP, SebStop, LASTS},
    {Human::SCR_GOSHELF_REGIST, GoShelfRegist},
    {Human::SCR_GOSHELF_UPDATE, GoShelfUpdate, LASTS},
    {Human::SCR_USE_SHELF, UseShelf},
    {Human::SCR_USE_SHELF_CLERK_STOCK, UseShelf},
    {Human::SCR_USE_SHELF_CLERK_KITCHEN, UseShelf},
    {Human::SCR_USE_SHELF_CLERK_REST, UseShelf},
    {Human::SCR_USE_SHELF_CLERK_COOK, UseShelf},
    {Human::SCR_USE_SHELF_CLERK_KITCHEN_GET, UseShelf},
    {Human::SCR_USE_SHELF_CLERK_KITCHEN_GET_CLERK, UseShelf},
    {Human::SCR_USE_SHELF_CLERK_KITCHEN_PUT, UseShelf},
    {Human::SCR_USE_SHELF_CLERK_NORMAL, UseShelf},
    {Human::SCR_USE_REGI, UseShelf},
    {Human::SCR_USE_TABLE, UseShelf},
    {Human::SCR_USE_MINICLASSROOM, UseShelf},
    {Human::SCR_USE_WAITINGPLACE_GUEST, UseShelf},
    {Human::SCR_USE_WAITINGPLACE_CLERK, UseShelf},
    {Human::SCR_ORDER_ENTRANCE, OrderEntrance, LASTS},
    {Human::SCR_DELETE_SHELF_USERLIST, DeleteShelfUserList},
    {Human::SCR_SHOPPRODUCT_STOCK, ShopProductStock},
    {Human::SCR_SHOPPRODUCT_TAKE, ShopProductTake},
    {Human::SCR_GET_INCOME, GetIncome},
    {Human::SCR_GET_HEART, GetHeart},
    {Human::SCR_SET_HAVEOBJ, SetHaveObj},
    {Human::SCR_SET_HAVEICONVALUE, SetHaveIconValue},
    {Human::SCR_BARKER_WAIT, BarkerWait, LASTS},
    {Human::SCR_BARKER_WAIT_INSTORE, BarkerWaitInStore, LASTS},
    {Human::SCR_BARKER_NOTICE2, BarkerNotice2, LASTS},
    {Human::SCR_GREETING, Greeting, LASTS},
    {Human::SCR_GREETING_BOW, GreetingBow, LASTS},
    {Human::SCR_TALK_WAIT, Block, LASTS},
    {Human::SCR_TALK_WAIT_CLERK, TalkWaitClerk, LASTS},
    {Human::SCR_CHANGE_WORKPHASE, ChangeWorkPhase},
    {Human::SCR_CHANGE_SHELFSTATE, ChangeShelfState},
    {Human::SCR_CHANGE_NORMAL_WORK, ChangeNormalWork},
    {Human::SCR_MINICLASSROOM_DANCE, MiniClassroomDance, LASTS},
    {Human::SCR_COOK_REGIST, CookRegist},
    {Human::SCR_EFF_VSTOP, EffectVStop},
    {Human::SCR_GATHER_GROUP, GatherGroup},
    {Human::SCR_SMILE, Smile},
    {Human::SCR_REGIST_FUKIDASHI, RegistFukidashi},
    {Human::SCR_SHUTTER_WORK, ShutterWork},
    {Human::SCR_JAMP, Jamp, LASTS},
    {Human::SCR_ADD_BICYCLENUM, AddBicycleNum},
    {Human::SCR_ITEM_CHANGE_STATE, ItemChangeState},
    {Human::SCR_COUNT_USESHELF, CountUseShelf},
    {Human::SCR_COUNT_WORKPOLICY, CountWorkPolicy},
    {Human::SCR_DECRESE_PHYSICAL, DecreasePhysical},
    {Human::SCR_SUB_HAVEMONEY, SubHaveMoney},
    {Human::SCR_PLAYSE, PlaySe},
    {Human::SCR_REST_CLERKROOM, RestClerkRoom, LASTS},
    {Human::SCR_STOCK_EXP_EVA, StockExpEva},
    {Human::SCR_START_EXP, StartExp},
    {Human::SCR_CLERKWORK_COOKBRINGINFO, ClerkWorkCookBringInfo},
    {Human::SCR_REGIST_BUYINTERESTMETER, RegistBuyInterestMeter},
    {Human::SCR_MOVE_NEAR_SHELFADDRESS, MoveNearShelfAddress, LASTS},
    {Human::SCR_CHANGE_SHOPPINGSTATE_GUEST, ChangeShoppingStateGuest},
    {Human::SCR_USESHELF_ORDER, UseShelfOrder, LASTS},
    {Human::SCR_USESHELF_ORDER_MINICLASSROOM_PRI, UseShelfOrderMiniClassroomPri},
    {Human::SCR_USESHELF_ORDER_MINICLASSROOM, UseShelfOrderMiniClassroom, LASTS},
    {Human::SCR_USESHELF_MOVE_USEPOS_SET, UseShelfMoveUsePosSet},
    {Human::SCR_USESHELF_MOVE_USEPOS_SET_SUB, UseShelfMoveUsePosSetSub},
    {Human::SCR_USESHELF_MOVE_USEPOS, UseShelfMoveUsePos, LASTS},
    {Human::SCR_USESHELF_USE_SET, UseShelfUseSet},
    {Human::SCR_USESHELF_USE_SET_CLERK, UseShelfUseSetClerk},
    {Human::SCR_USESHELF_USE, UseShelfUse, LASTS},
    {Human::SCR_ACT_SHOP_GO_ENTRANCE, ActShopGoEntrance},
    {Human::SCR_ACT_SHOP_IN, ActShopIn},
    {Human::SCR_ACT_SHOP_IN_NOTE, ActShopInNote},
    {Human::SCR_ACT_SHELF_USE, ActShelfUse},
    {Human::SCR_ACT_SHELF_FINISH, ActShelfFinish},
    {Human::SCR_ACT_REGI_FINISH, ActRegiFinish},
    {Human::SCR_ACT_SHOP_RETURN, ActShopReturn},
    {Human::SCR_SUB_FOLLOW_LEADER, FollowLeader, LASTS},
    {Human::SCR_SET_SHELF_ITEM, SetShelfItem},
    {Human::SCR_MOVE_TABLE_CHAIR, MoveTableChair},
    {Human::SCR_SET_SHELF_DOORCNT, SetShelfDoorCnt},
    {Human::SCR_SET_SHELF_ADDPOINT_KITCHEN, SetShelfAddPointKitchen, LASTS},
}};
// Comparing with <= makes equal neighbours fail as well: with opcodes 4, 5, 5 the check meets 5 <=
// 5 and stops the build. A forgotten row fails too, because the array then ends in a zeroed entry
// whose opcode 0 is not above the one before it.
static_assert(std::is_sorted(COMMANDS.begin(), COMMANDS.end(),
                             [](const CommandKind& a, const CommandKind& b) { return a.opcode <= b.opcode; }),
              "each command stands at the place of its opcode");

// What staff owe to customers: the sale is booked, the till cleared, the party served.
constexpr std::array OWED = {Human::SCR_GET_INCOME, Human::SCR_SET_SHELF_ITEM, Human::SCR_CHANGE_SHOPPINGSTATE_GUEST};

// Takes the first command off the queue before it acts, so that what it queues in front follows at once and a failing command
// does not fail again in each step.
Next RunOnce(Human& human, Run run) {
    // A copy, because erasing the front of the vector moves the next command into its place. The
    // function works on this local one and may queue or clear without losing its arguments.
    Command command = human.queue_.list_.front();
    human.queue_.list_.erase(human.queue_.list_.begin());
    return run(human, command);
}

Next RunOn(Human& human, Run run) {
    // The function gets the queued command itself, so a counter changed through ArgumentsInPlace
    // is still there in the next step.
    const Next next = run(human, human.queue_.list_.front());
    // Go erases whatever is first at this moment. A function that has cleared or replaced the
    // queue must therefore return Rewritten or Rest, or the first new command would be lost.
    if (next == Next::Go) human.queue_.list_.erase(human.queue_.list_.begin());
    return next;
}

} // namespace

void FinishForOthers(Human& human) {
    // With the list moved out, the owed commands run against an empty queue. What they queue
    // themselves stays there, and the references into left remain valid meanwhile.
    std::vector<Command> left = std::exchange(human.queue_.list_, {});
    human.queue_.Clear();
    // With Wait, GetIncome and ChangeSeb queued, GetIncome alone runs. Results are ignored, which
    // is enough because the opcodes in OWED are all over after one call; one with LASTS would get
    // a single step here and then vanish.
    for (Command& command : left)
        if (std::ranges::count(OWED, command.Opcode()) > 0) COMMANDS[command.Opcode()].run(human, command);
}

} // namespace commands

// One call is one step. A Wait in its last step, followed by ChangeSeb and GoGoalPos, ends,
// changes the pose and begins the walk within the same call.
void Human::Script() {
    while (!queue_.IsEmpty()) {
        const int opcode = queue_.FirstOpcode();
        // This also keeps the index below inside the table.
        if (opcode < 0 || opcode >= SCR_END) return; // waits until somebody rewrites the queue
        const commands::CommandKind& kind = commands::COMMANDS[opcode];
        const commands::Next next = kind.lasts ? commands::RunOn(*this, kind.run) : commands::RunOnce(*this, kind.run);
        if (next == commands::Next::Stay || next == commands::Next::Rest) return;
        // A new first command with the same opcode could rewrite the queue in the same way again,
        // so it gets one try a step. Any other opcode starts at once.
        if (next == commands::Next::Rewritten && queue_.FirstOpcode() == opcode) return; // or a damaged game would hang here
    }
}

} // namespace lumistra
