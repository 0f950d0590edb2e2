#pragma once
// Something that happens by itself once its conditions hold: talks, windows, presents. Also the words of which all scripts of the
// tables are made.

#include "world/tables/columns/EventColumns.h"

#include <limits>
#include <span>
#include <string_view>

namespace lumistra {

class EventData : public EventColumns {
public:
    // What a step does. Its number comes first, then the operands.
    enum {
        SCR_MONEY,
        SCR_HEART,
        SCR_COIN,
        SCR_EVENT,
        SCR_TALK,
        SCR_TALK_CHARA,
        SCR_NEWS,
        SCR_EVTMSG,
        SCR_DELAY,
        SCR_WAIT,
        SCR_FLAG_ON,
        SCR_FLAG_OFF,
        SCR_CHANGE_MAINFORM,
        SCR_CHANGE_TOWNFORM,
        SCR_RETURN_MAINSTATE,
        SCR_NEWOPEN,
        SCR_CLERKMANAGE,
        SCR_MOVE_REMOVAL,
        SCR_BREAKING_NEWS,
        SCR_RIVAL_APPEAR,
        SCR_CH_NEWCUSTOMERCOME,
        SCR_RIVALMANAGER_APPEAR,
        SCR_TAX_WINDOW,
        SCR_MENUOPEN,
        SCR_DISCOVEROPENINGHOURS,
        SCR_FULLCUSTOMER,
        SCR_SELLSTART_RANK,
        SCR_STORE_GUIDELINE_WINDOW,
        SCR_RANKUP_PRIZE_WINDOW,
        SCR_MENU_PROVIDE_WINDOW,
        SCR_INVITE_START_WINDOW,
        SCR_CHANGE_LAYOUT,
        SCR_SELECT_GETCHANCE,
        SCR_FADEOUT_TOWN,
        SCR_FADEIN_TOWN,
        SCR_FADEOUTRELEASE_TOWN,
        SCR_STAFF_BUDGE,
        SCR_EVENT_REVIEW,
        SCR_EVENT_COINGET,
        SCR_DISCOVER_SHELF,
        SCR_DISCOVER_SHELFKEY,
        SCR_DISCOVER_TOWNTENANT,
        SCR_DISCOVER_GOODS,
        SCR_DISCOVER_ITEM,
        SCR_DISCOVER_ITEM_MULTIPLE,
        SCR_DISCOVER_MATERIAL,
        SCR_DISCOVER_GUEST,
        SCR_DISCOVER_CLERK,
        SCR_DISCOVER_GOODSCOMBI,
        SCR_DISCOVER_STOREFORM,
        SCR_DISCOVER_LAYOUT,
        SCR_DISCOVER_POLICY,
        SCR_DISCOVER_TROPHY,
        SCR_END,
    };
    // What a condition looks at. A condition is {invert, one of these, operands...}; with invert = 1 it must not hold. Those in
    // TESTS (events/EventScripts_Terms.cpp) ignore invert. TERM_NG never holds.
    enum {
        TERM_NG,
        TERM_MONEY,
        TERM_HEART,
        TERM_COIN,
        TERM_EVENT,
        TERM_YEAR,
        TERM_MONTH,
        TERM_WEEK,
        TERM_HOUR,
        TERM_MONTHLIMIT,
        TERM_CONTESTCLEAR,
        TERM_AN_DATES,
        TERM_AN_DAY_WEEK,
        TERM_AN_DATES_1DIGIT,
        TERM_AN_MONTH_END,
        TERM_AN_DAY_WEEK_ANY,
        TERM_AN_MONTH,
        TERM_AN_YEAR,
        TERM_MANAGESTORE_ROOT,
        TERM_MANAGESTORE_NUM,
        TERM_PARTJOB_NUM,
        TERM_MANAGECLERK_NUM,
        TERM_MAYOR_EXIST,
        TERM_YEAR_RANKING,
        TERM_REPUTATION,
        TERM_ITEM_NUM,
        TERM_GOODS_NUM,
        TERM_GOODS_SET,
        TERM_TOP_SELL,
        TERM_TOP_COMENUM,
        TERM_SHELF_NUM,
        TERM_CUSTOMERGUST_NUM,
        TERM_ATTRACTION,
        TERM_CONTEST_WINNUM,
        TERM_POLICY_ACT,
        TERM_DEFICIT_CONTINUEMONTH,
        TERM_OPENINGHOURS_ACT,
        TERM_TRESURE_APPEAR_NUM,
        TERM_EXIST_RIVAL,
        TERM_BPHYSICAL_RATE,
        TERM_END,
    };
    // Operands up to ARGUMENT_LAST stand for a number that whoever runs the script passes along.
    static constexpr int ARGUMENT_FIRST = std::numeric_limits<int>::min(), ARGUMENT_LAST = ARGUMENT_FIRST + 99;

    EventData() = default;
    explicit EventData(std::string_view line) { TableRow(line).Read(*this); }

    static Script ReadScript(std::string_view source) { return TableRow::ReadScript(source); }
    static bool CheckScript(const Script& script, int scrId);     // some step does this
    static int Search(std::span<const EventData> events, int id); // -1: there is none
};

} // namespace lumistra
