#pragma once
// The numbers in which a person's life is told: where it is going, what it works on, how it looks, and the commands that it
// carries out. Commands and saves hold them, so their values stay. Human inherits them, so rules write Human::SEB_H_SIT.

#include <algorithm>
#include <array>
#include <cstdint>
#include <tuple>
#include <utility>

namespace lumistra {

class HumanTypes {
public:
    // --- Where a person is heading for
    enum GoState {
        GOSTATE_SHELF,
        GOSTATE_SHELF_GOODS, // one that displays goods, if possible
        GOSTATE_GOHOME,
        GOSTATE_GOHOME_CLERK, // staff come back after a rest
        GOSTATE_ENTRANCE,
        GOSTATE_ENTRANCE_NOTE, // right through the door
        GOSTATE_REGI,
        GOSTATE_BICYCLE_SHED,
        GOSTATE_BICYCLE_SHED_RETURN,
        GOSTATE_PASSER,
        GOSTATE_GO_CLERK_INSTORE,      // a free spot anywhere inside
        GOSTATE_GO_CLERK_INSTORE_IDLY, // one nearby, slowly
        GOSTATE_GO_BACKYARD,           // a free spot there
        GOSTATE_GO_OUTSTORE,
        GOSTATE_CLERK_STOCK,
        GOSTATE_CLERK_BARKER_INSTORE,
        GOSTATE_CLERK_REGI,
        GOSTATE_CLERK_KITCHEN,
        GOSTATE_CLERK_KITCHEN_HERESHELF, // the one it is at, if it is one
        GOSTATE_CLERK_KITCHEN_STOCK,     // where dishes are kept
        GOSTATE_CLERK_KITCHEN_STOCK2,    // to fetch a dish
        GOSTATE_CLERK_BACKYARD,          // an object there
        GOSTATE_CLERK_ROOM,
        GOSTATE_CLERK_TASK_SHELF,
        GOSTATE_CLERK_TASK_HUMAN,
        GOSTATE_GUEST_TALK,
        GOSTATE_USE_WORKSHELF, // what has caught its interest
        GOSTATE_WORK_ADDRESS,  // work_.place
        GOSTATE_END,
    };

    // --- How far a guest's visit has come
    enum ShoppingState {
        SHOPPINGSTATE_GO,         // to the shop, or to an object in it
        SHOPPINGSTATE_GO_BARKER,  // to an object whose hearts have called it
        SHOPPINGSTATE_ARRIVE = 5, // where it wanted to go
        SHOPPINGSTATE_REGI_GO = 10,
        SHOPPINGSTATE_REGI_WAIT,               // first in line, for staff to serve it
        SHOPPINGSTATE_COOKING_WAIT_ORDER = 20, // unused
        SHOPPINGSTATE_COOKING_WAIT_COOKING,    // at the table, for a dish
        SHOPPINGSTATE_COOKING_EAT,
        SHOPPINGSTATE_MINICLASSR_PRIPARE = 30, // in its place, for a lesson
        SHOPPINGSTATE_RETURN = 99,             // has paid, or goes home
    };

    // --- Work. Tasks are handed out by the shop's planners; staff without one do idle work. StaffWork.h tells how it goes.
    enum TaskState { TASKSTATE_NONE, TASKSTATE_ACTING };
    enum WorkId {
        WORKID_TASK_REGI,
        WORKID_TASK_STOCK,
        WORKID_TASK_COOKING_ORDER, // never handed out, like KITCHEN_MOVE and KITCHEN_COOKING
        WORKID_TASK_COOKING_BRINGCOOKING,
        WORKID_TASK_MINICLASSROOM,
        WORKID_TASK_TALK_GUEST,
        WORKID_TASK_TALK_CLERK,
        WORKID_TASK_KITCHEN_MOVE,
        WORKID_TASK_KITCHEN_MOVE_STOCK,
        WORKID_TASK_KITCHEN_COOKING,
        WORKID_TASK_SHUTTER_OPEN,
        WORKID_TASK_SHUTTER_CLOSE,
        WORKID_TASK_GET_TRESURE,
        WORKID_TASK_GET_TRASH,
        WORKID_TASK_RESEARCHSTART,
        WORKID_TASK_GUEST_TALK_GUEST, // the one task of guests

        WORKID_WAIT = 100, // from here on idle work
        WORKID_LOOKAROUND,
        WORKID_LOOKAROUND_OUT,
        WORKID_BARKER,
        WORKID_BARKER_INSTORE,
        WORKID_GREETING,
        WORKID_GREETING_BOW,
        WORKID_CLEAN = 110,
        WORKID_STOCK = 120, // unused
        WORKID_USE_KITCHEN = 130,
        WORKID_USE_BACKYARD = 131,
        WORKID_MOVE_IDLY = 200,
        WORKID_MOVE_LARGE,
        WORKID_TALK_CLERK = 300,
        WORKID_CLERK_REST = 400,
        WORKID_CLERK_RETURN,
        WORKID_USE_KITCHEN_SHELF = 1301, // cooks the dish itself that a table waits for
    };
    enum WorkPhase { // the first and END_ACT are those of every work; each makes of the others what it needs
        WORKPHASE_REGIST_MOVEROUTE,
        WORKPHASE_REGIST_MOVEROUTE2,
        WORKPHASE_REGIST_MOVEROUTE3,
        WORKPHASE_REGIST_MOVEPOS = 5,
        WORKPHASE_REGIST_ACT = 10,
        WORKPHASE_REGIST_ACT2,
        WORKPHASE_REGIST_ACT3,
        WORKPHASE_END_ACT = 15,
        WORKPHASE_TASK_SETMOVEDATA = 20,
        WORKPHASE_TASK_MOVEPOS,
        WORKPHASE_TASK_WAIT1,
        WORKPHASE_TASK_WAIT2,
        WORKPHASE_TASK_FINISH = 29,
    };

    // --- Poses of the body
    enum SebH {
        SEB_H_WALK,
        SEB_H_WALK_CART,
        SEB_H_WALK_HAVE,
        SEB_H_GET,
        SEB_H_SIT,
        SEB_H_SIT_EAT,
        SEB_H_SIT_EAT_NORMALFACE,
        SEB_H_SIT_EAT_MOUTH,
        SEB_H_SIT_GLAD,
        SEB_H_CHEER,
        SEB_H_CHEER_GLAD,
        SEB_H_CHEER_SAD,
        SEB_H_CHEER_SURPRISE,
        SEB_H_JAMP,
        SEB_H_JAMP_GLAD,
        SEB_H_REST_NONE_ROOM,
        SEB_H_CLERK_BOW,
        SEB_H_CLERK_CLEAN,
        SEB_H_CLERK_COOK,
        SEB_H_CLERK_BARKER,
        SEB_H_CLERK_BARKER_GOODS,
        SEB_H_BICYCLE_MOVE,
        SEB_H_END,
    };

    // --- What a person holds
    enum HaveObj {
        HAVEOBJ_NONE = -1,
        HAVEOBJ_SHOPBAG = 401,
        HAVEOBJ_CART,
        HAVEOBJ_SHOPBAG00,
        HAVEOBJ_SHOPBAG01,
        HAVEOBJ_SHOPBAG02,
        HAVEOBJ_SHOPBAG03,
        HAVEOBJ_SHOPBAG04,
        HAVEOBJ_C_BROOM = 420,
        HAVEOBJ_C_CO_FRYPAN,
        HAVEOBJ_C_CO_POT,
        HAVEOBJ_C_CO_KNIFE,
        HAVEOBJ_C_SP_MIKE = 430,
        HAVEOBJ_C_SP_MEGAPHONE,
        HAVEOBJ_C_SP_LOUDSPEAKER,
    };

    enum Flag {
        FLG_NOTDISP = 1 << 0, // away, or hidden
        FLG_ANIME = 1 << 1,   // the pose moves
        FLG_MOVESTOP = 1 << 2,
        FLG_GOHOME = 1 << 3,                    // was sent home, or has given up
        FLG_GOHOME_NOTRETURN = 1 << 4,          // found no way home and waits before the next try
        FLG_AURA = 1 << 5,                      // unused; GuestData::clerkAuraCnt_ tells who glows
        FLG_RETURN = 1 << 6,                    // is on its way out
        FLG_DELETE_REGIST = 1 << 7,             // has left the map; a party goes when all of it has
        FLG_DELETE_REGIST_CLERK = 1 << 8,       // the same for staff, who then rest at home
        FLG_WAIT_TALK_CLERK = 1 << 9,           // for staff to come and talk
        FLG_WAIT_TALK_GUEST = 1 << 10,          // for another guest to do so
        FLG_MOVE_INTEREST_SHELF = 1 << 11,      // is busy with an object that has called it; no other one distracts it
        FLG_WORK_SHUTTER = 1 << 12,             // has a shutter to open or close
        FLG_USE_BICYCLE = 1 << 13,              // came by bicycle
        FLG_REST_CLERKROOM = 1 << 14,           // rests
        FLG_USE_REGI = 1 << 15,                 // unused
        FLG_FINISH_REGI = 1 << 16,              // has paid
        FLG_START_EXP = 1 << 17,                // shows what it takes home, or has shown it
        FLG_RUN = 1 << 18,                      // runs while it is outside
        FLG_DISP_WALLET = 1 << 19,              // its wallet is seen
        FLG_RETURN_CLOSETIME = 1 << 20,         // was sent home when the shop closed
        FLG_DROP_ITEM = 1 << 21,                // has dropped something because its wallet was empty
        FLG_ACT_TALK = 1 << 22,                 // has talked with another guest; once a visit
        FLG_MOVE_SLOW = 1 << 23,                // for a while
        FLG_ENTER_STORE = 1 << 24,              // was counted as a visitor
        FLG_ARRIVE_REGI_REGITYPEREGI = 1 << 25, // has come to pay; no object distracts it any more
        FLG_USE_WAITINGRSHELF = 1 << 26,        // has found another guest to talk with
    };

    // --- Commands. Arguments stand behind the opcode; a command that takes time keeps its counters there, too.
    enum Opcode {
        SCR_WAIT,
        SCR_CHANGE_SEB,
        SCR_CHANGE_DIRECT,
        SCR_FLAG_ON,
        SCR_FLAG_OFF,
        SCR_GO_GOALPOS,
        SCR_EMPTY,
        SCR_SEB_STOP,
        SCR_GOSHELF_REGIST,
        SCR_GOSHELF_UPDATE,
        SCR_USE_SHELF,
        SCR_USE_SHELF_CLERK_STOCK,
        SCR_USE_SHELF_CLERK_KITCHEN,
        SCR_USE_SHELF_CLERK_REST,
        SCR_USE_SHELF_CLERK_COOK,
        SCR_USE_SHELF_CLERK_KITCHEN_GET,
        SCR_USE_SHELF_CLERK_KITCHEN_GET_CLERK,
        SCR_USE_SHELF_CLERK_KITCHEN_PUT,
        SCR_USE_SHELF_CLERK_NORMAL,
        SCR_USE_REGI,
        SCR_USE_TABLE,
        SCR_USE_MINICLASSROOM,
        SCR_USE_WAITINGPLACE_GUEST,
        SCR_USE_WAITINGPLACE_CLERK,
        SCR_ORDER_ENTRANCE,
        SCR_DELETE_SHELF_USERLIST,
        SCR_SHOPPRODUCT_STOCK,
        SCR_SHOPPRODUCT_TAKE,
        SCR_GET_INCOME,
        SCR_GET_HEART,
        SCR_SET_HAVEOBJ,
        SCR_SET_HAVEICONVALUE,
        SCR_BARKER_WAIT,
        SCR_BARKER_WAIT_INSTORE,
        SCR_BARKER_NOTICE2,
        SCR_GREETING,
        SCR_GREETING_BOW,
        SCR_TALK_WAIT,
        SCR_TALK_WAIT_CLERK,
        SCR_CHANGE_WORKPHASE,
        SCR_CHANGE_SHELFSTATE,
        SCR_CHANGE_NORMAL_WORK,
        SCR_MINICLASSROOM_DANCE,
        SCR_COOK_REGIST,
        SCR_EFF_VSTOP,
        SCR_GATHER_GROUP,
        SCR_SMILE,
        SCR_REGIST_FUKIDASHI,
        SCR_SHUTTER_WORK,
        SCR_JAMP,
        SCR_ADD_BICYCLENUM,
        SCR_ITEM_CHANGE_STATE,
        SCR_COUNT_USESHELF,
        SCR_COUNT_WORKPOLICY,
        SCR_DECRESE_PHYSICAL,
        SCR_SUB_HAVEMONEY,
        SCR_PLAYSE,
        SCR_REST_CLERKROOM,
        SCR_STOCK_EXP_EVA,
        SCR_START_EXP,
        SCR_CLERKWORK_COOKBRINGINFO,
        SCR_REGIST_BUYINTERESTMETER,
        SCR_MOVE_NEAR_SHELFADDRESS,
        SCR_CHANGE_SHOPPINGSTATE_GUEST,
        SCR_USESHELF_ORDER,
        SCR_USESHELF_ORDER_MINICLASSROOM_PRI,
        SCR_USESHELF_ORDER_MINICLASSROOM,
        SCR_USESHELF_MOVE_USEPOS_SET,
        SCR_USESHELF_MOVE_USEPOS_SET_SUB,
        SCR_USESHELF_MOVE_USEPOS,
        SCR_USESHELF_USE_SET,
        SCR_USESHELF_USE_SET_CLERK,
        SCR_USESHELF_USE,
        SCR_ACT_SHOP_GO_ENTRANCE,
        SCR_ACT_SHOP_IN,
        SCR_ACT_SHOP_IN_NOTE,
        SCR_ACT_SHELF_USE,
        SCR_ACT_SHELF_FINISH,
        SCR_ACT_REGI_FINISH,
        SCR_ACT_SHOP_RETURN,
        SCR_SUB_FOLLOW_LEADER,
        SCR_SET_SHELF_ITEM,
        SCR_MOVE_TABLE_CHAIR,
        SCR_SET_SHELF_DOORCNT,
        SCR_SET_SHELF_ADDPOINT_KITCHEN,
        SCR_END,
    };
    enum { KITCHENCOOKING_GETMODE_STOCK, KITCHENCOOKING_GETMODE_CLERK };

    // --- Records of a person
    struct TargetShelf { // saved in this order
        int x = 0, y = 0, kind = 0, uid = 0;
    };
    struct HaveIcon { // saved in this order
        int iconId = 0, index = 0, hasTray = 0;
    };

    // What a heart of a shelf can do to a guest: nothing, raise its interest, or also make it act.
    enum { USEINTERESTSHELFMODE_SYSTEM_MISS, USEINTERESTSHELFMODE_NOTADD_SCRIPT, USEINTERESTSHELFMODE_ABLEADD_SCRIPT };

    // The heart of an invited guest, which fills from one value to the other.
    struct InviteHeart { // saved in this order
        int state = 0, stateCount = 0, from = 0, to = 0;
    };
    enum { HEARTSTATE_0_NONE, HEARTSTATE_1_WAIT, HEARTSTATE_2_ADDANIME, HEARTSTATE_3_WAIT };

    // The dish that staff serve just now.
    struct CookBring { // saved in this order
        int state = 0, stateCount = 0, dish = 0, count = 0, time = 0;
    };
    enum { CLERKWORKCOOKBRINGSTATE_NONE, CLERKWORKCOOKBRINGSTATE_DISP };

    // Stamina that comes back to staff.
    struct Recovery { // saved in this order
        int state = 0, stateCount = 0, from = 0, to = 0, added = 0;
        int stepsForOne = 0; // steps for a point of stamina
        int stepsForAll = 0;
    };
    enum { CLERKRECOVERSTATE_NONE, CLERKRECOVERSTATE_RECOVER };

    struct Bubble {    // saved in this order
        int kind = 0;  // MapEffects::EFID_H_FUKIDASHI...
        int count = 0; // below 0: not yet to be seen
        int time = 0, id = 0;
        int index = 0; // which of its texts
        int hop = 0;   // FUKIDASHI_JAMP_MODE_...
    };
    enum { FUKIDASHI_JAMP_MODE_NONE, FUKIDASHI_JAMP_MODE_NORMAL, FUKIDASHI_JAMP_MODE_NOTICE }; // the last one is unused
};

// Up to nine numbers that are saved behind their count.
struct ShortRow {
    static constexpr int MAX = 9;

    std::int8_t length = 0;
    std::int32_t v[MAX] = {};

    constexpr ShortRow() = default;
    template <class... Values>
    requires(sizeof...(Values) <= MAX) constexpr explicit ShortRow(Values... values)
        : length(sizeof...(Values)), v{static_cast<std::int32_t>(values)...} {}

    friend constexpr bool operator==(const ShortRow&, const ShortRow&) = default;
};

// A command of a person's queue: the opcode HumanTypes::SCR_..., then its arguments and counters.
struct Command : ShortRow {
    using ShortRow::ShortRow;

    int Opcode() const { return v[0]; }
    // What stands behind the opcode, to be given names.
    template <std::size_t Count>
    std::array<int, Count> Arguments() const {
        static_assert(Count < MAX);
        std::array<int, Count> copies;
        std::copy_n(v + 1, Count, copies.begin());
        return copies;
    }
    // The same for commands that count on in their own arguments.
    template <std::size_t Count>
    auto ArgumentsInPlace() {
        static_assert(Count < MAX);
        const auto tie = [this]<std::size_t... I>(std::index_sequence<I...>) {
            return std::tie(v[I + 1]...);
        };
        return tie(std::make_index_sequence<Count>());
    }
};

// An effect at a person: its kind MapEffects::EFID_..., steps since its begin, place, then what the kind needs.
struct HumanEffect : ShortRow {
    using ShortRow::ShortRow;
};

} // namespace lumistra
