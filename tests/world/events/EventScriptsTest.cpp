/*
 * Runs event scripts against the game's global state and looks at flags, counters, delayed events
 * and what is said. Each test puts its own events into the tables, then starts them by number with
 * ExecEvent or lets StepEvents pick those whose conditions hold. What stands after a delay is
 * parked in delayEvents_ and carried out by later calls of StepEvents.
 */
#include "base/ByteArrayOutputStream.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/events/DelayEvent.h"
#include "world/events/Stage.h"
#include "world/tables/EventData.h"
#include "world/tables/GuestData.h"
#include "world/tables/TownMapData.h"

#include <gtest/gtest.h>

#include <limits>
#include <utility>
#include <vector>

namespace lumistra {
namespace {

class EventScriptsTest : public testing::Test {
protected:
    EventScriptsTest() {
        Language::InitStaticFields();
        game.save.InitSaveData("Shop");
    }
    // Events are known by their index in the vector. ClearEvents comes last, because the counters
    // and delays it resets belong to the events of the test before.
    void SetEvents(std::vector<EventData> events) {
        game.tables.eventData_ = Array<Ref<EventData>>(static_cast<int>(events.size()));
        for (int i = 0; i < game.tables.eventData_.Length(); ++i) game.tables.eventData_[i] = New<EventData>(events[i]);
        game.events.ClearEvents();
    }
    static EventData Event(int type, Script terms, Script commands) {
        EventData event;
        event.type_ = type;
        event.termsScript_ = std::move(terms);
        event.execsScript_ = std::move(commands);
        return event;
    }

    AppData& game = AppData::GetInstance();
};

// Keeps StepEvents from starting an event by itself. ExecEvent does not ask for conditions, so
// tests can still run such events by number.
const Script NEVER = {{0, EventData::TERM_NG}};

TEST_F(EventScriptsTest, WhatFollowsADelayWaitsForItsTurn) {
    SetEvents({Event(EventData::TYPE_SYSTEM, NEVER,
                     {{EventData::SCR_FLAG_OFF, 255}, {EventData::SCR_DELAY, 30}, {EventData::SCR_FLAG_ON, 4}})});
    game.events.ExecEvent(0, "A\tB");
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_FLAG), 0);
    ASSERT_EQ(game.events.delayEvents_.size(), 1u);
    EXPECT_EQ(game.events.delayEvents_[0].line_, 2);
    EXPECT_EQ(game.events.delayEvents_[0].hour_, -1);
    // Visits 1 to 29 only count down; the 30th runs the rest of the script and drops the delay.
    for (int visit = 1; visit < 30; ++visit) EXPECT_FALSE(game.events.StepEvents());
    EXPECT_TRUE(game.events.StepEvents());
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_FLAG), 4);
    EXPECT_TRUE(game.events.delayEvents_.empty());
}

TEST_F(EventScriptsTest, SomebodySpeaksInAllThatAScriptLeadsTo) {
    // Notes each talk with the index of its speaker, so order and speaker are compared together.
    struct Ears : Stage {
        void Talk(int talk, const std::string&, const ScriptSpeaker& somebody) override {
            heard.push_back({talk, somebody.charaIndex});
        }
        std::vector<std::pair<int, int>> heard;
    } ears;
    Stage::Show(ears);
    SetEvents({Event(EventData::TYPE_SYSTEM, NEVER,
                     {{EventData::SCR_TALK, 7}, {EventData::SCR_EVENT, 1}, {EventData::SCR_DELAY, 1}, {EventData::SCR_TALK, 9}}),
               Event(EventData::TYPE_SYSTEM, NEVER, {{EventData::SCR_TALK, 8}})});
    // Speaker 3 is handed on to the nested event, which says 8, and kept over the delay until 9 is
    // said. The second call names nobody, hence the -1 at the end.
    game.events.ExecEvent(0, {}, {}, {ScriptSpeaker::TALK_TYPE_CHARA, 3});
    game.events.StepEvents();
    game.events.ExecEvent(1);
    EXPECT_EQ(ears.heard, (std::vector<std::pair<int, int>>{{7, 3}, {8, 3}, {9, 3}, {8, -1}}));
}

TEST_F(EventScriptsTest, ADelayedEventHasItsBytes) {
    DelayEvent event;
    event.delayId_ = 12, event.line_ = 2, event.wait_ = 30;
    event.talkCharaIndex_ = -1;
    event.args_ = "A\tB";
    ByteArrayOutputStream stream;
    event.Serialize(stream);
    // Whole numbers take four bytes with the highest first, so a wait of 30 is 0, 0, 0, 30, and
    // the text follows its length. Another order or width of fields in Serialize breaks this.
    EXPECT_EQ(stream.ToByteArray(), (Bytes{0, 0, 0,   12,  0,   0,   0, 2, 0, 0, 0,  30, 255, 255, 255, 255, 0, 0,
                                           0, 0, 255, 255, 255, 255, 0, 0, 0, 3, 65, 9,  66,  0,   0,   0,   0}));
}

TEST_F(EventScriptsTest, SomeEventsRunOnceAGame) {
    SetEvents({Event(EventData::TYPE_ROUNDPLAY_ONE, NEVER, {{EventData::SCR_FLAG_ON, 1}}),
               Event(EventData::TYPE_SYSTEM, NEVER, {{EventData::SCR_FLAG_ON, 2}}), Event(EventData::TYPE_SYSTEM, {}, {})});
    // The first event runs once though called twice, the second runs both times, and -1 and 3 lie
    // outside the three events and are passed over.
    for (int id : {0, 0, 1, 1, -1, 3}) game.events.ExecEvent(id);
    EXPECT_EQ(game.events.eventNum_, (Array<std::int32_t>{1, 2, 0}));
    EXPECT_TRUE(game.events.StepEvents()); // the third one has no condition
    EXPECT_FALSE(game.events.StepEvents());
    EXPECT_EQ(game.events.eventNum_[2], 1);
}

TEST_F(EventScriptsTest, ScriptsAreKnownByTheirPlaceInTheTables) {
    SetEvents({Event(EventData::TYPE_SYSTEM, NEVER, {})});
    // Four towns and 41 guests make rows 3 and 40 the last of their tables, so 2004 below is just
    // past the end.
    game.tables.townMapData_ = Array<TownMapData>(4);
    game.tables.guestData_ = Array<Ref<GuestData>>(41);
    for (Ref<GuestData>& guest : game.tables.guestData_) guest = New<GuestData>();
    // The number is made of a base for the kind of script and the row: 2000 + 3 here, 3000 + 40
    // for the guest. A script that lies in no table gives -1.
    EXPECT_EQ(EventScripts::GetDelayId(game.tables.townMapData_[3].execsScript2_), 2003);
    EXPECT_EQ(EventScripts::GetDelayId(game.tables.guestData_[40]->execsScript1_), 3040);
    EXPECT_EQ(EventScripts::GetDelayId(Script()), -1);
    EXPECT_EQ(EventScripts::GetDelayScript(2003).Get(), &game.tables.townMapData_[3].execsScript2_);
    for (const int missing : {-1, 1, 2004, 5000}) EXPECT_EQ(EventScripts::GetDelayScript(missing), nullptr);
}

TEST_F(EventScriptsTest, OperandsMayStandForArguments) {
    // Operands counted up from the smallest int stand for arguments: FIRST + 2 is the third one,
    // 16. FIRST + 3 asks for a fourth that was not given and throws.
    constexpr int FIRST = std::numeric_limits<int>::min();
    game.save.Int(GameSave::SAVEI_FLAG) = 0;
    game.events.ExecuteScript(ScriptLine{EventData::SCR_FLAG_ON, FIRST + 2}, "", {7, 8, 16});
    EXPECT_EQ(game.save.Int(GameSave::SAVEI_FLAG), 16);
    EXPECT_ANY_THROW(game.events.ExecuteScript(ScriptLine{EventData::SCR_FLAG_ON, FIRST + 3}, "", {7, 8, 16}));
}

TEST_F(EventScriptsTest, ConditionsCompareWithBothBounds) {
    // A first number of 1 inverts a condition. A single bound is a minimum, two form a range that
    // includes both ends: with 1000 and 2000, 2000 still holds and 2001 does not.
    const struct {
        ScriptLine term;
        std::int64_t money;
        bool holds;
    } cases[] = {
        {{0, EventData::TERM_MONEY, 1000}, 1000, true},
        {{0, EventData::TERM_MONEY, 1000}, 999, false},
        {{1, EventData::TERM_MONEY, 1000}, 999, true},
        {{0, EventData::TERM_MONEY, 1000, 2000}, 2000, true},
        {{0, EventData::TERM_MONEY, 1000, 2000}, 2001, false},
        {{0, EventData::TERM_NG}, 0, false},
        {{1, EventData::TERM_NG}, 0, true},
        {{0, EventData::TERM_AN_DATES, 1, 5}, 0, false},
        {{1, EventData::TERM_AN_DATES, 1, 5}, 0, true},
        {{0, EventData::TERM_YEAR, 1, 1}, 0, true},
        {{1, EventData::TERM_MONTHLIMIT, 1}, 0, true}, // cannot be inverted
    };
    for (const auto& [term, money, holds] : cases) {
        game.save.Long(GameSave::SAVEL_MONEY) = money;
        EXPECT_EQ(game.events.CheckTermScript(term), holds) << term[0] << "," << term[1] << " with " << money;
    }
}

} // namespace
} // namespace lumistra
