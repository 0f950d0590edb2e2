/*
 * Runs scripts command by command and carries them across delays. StartEvent looks for an event
 * that may begin, and ExecEvent counts it and passes its script to ExecuteScript. At a delay the
 * rest is stored as a DelayEvent, with the script as a number from GetDelayId; ResumeDelayed turns
 * that number back into a script and goes on at the stored line.
 */
#include "world/events/EventScripts.h"

#include "services/Log.h"
#include "world/AppData.h"
#include "world/events/DelayEvent.h"
#include "world/tables/EventData.h"
#include "world/tables/GuestData.h"
#include "world/tables/TownMapData.h"

#include <utility>

namespace lumistra {

// Defined here because the header only declares DelayEvent, and its vector needs the whole type.
EventScripts::EventScripts() = default;
EventScripts::~EventScripts() = default;

void EventScripts::ClearEvents() {
    eventNum_ = Array<std::int32_t>(AppData::GetInstance().tables.eventData_.Length());
    delayEvents_.clear();
}

bool EventScripts::StartEvent() {
    const auto& events = AppData::GetInstance().tables.eventData_;
    for (int id = 0; id < events.Length(); ++id) {
        // The missing row is ruled out first, since the conditions are read through it. An event
        // that has run does not start from here again.
        if (!events[id] || CheckAlreadyEvent(id) || !CheckTermScript(events[id]->termsScript_)) continue;
        ExecEvent(id);
        return true;
    }
    return false;
}
// Each step visits those that wait, up to the first one that is due.
bool EventScripts::ResumeDelayed() {
    for (auto event = delayEvents_.begin(); event != delayEvents_.end(); ++event) {
        // A wait of 3 is due on the third visit: 3 and 2 are passed over, 1 is not. A wait of 0 or
        // 1 is due on the first.
        if (event->wait_-- > 1) continue;
        // Taken out of the list before it runs: the script may reach another delay and append to
        // delayEvents_, which can make the iterator and references to its elements invalid.
        const DelayEvent due = std::move(*event);
        delayEvents_.erase(event);
        if (const Ptr<const Script> script = GetDelayScript(due.delayId_))
            ExecuteScript(*script, due.args_, due.argi_, due.line_, {due.talkCharaType_, due.talkCharaIndex_});
        else
            Log::Error("A delayed event has no script: " + std::to_string(due.delayId_));
        return true;
    }
    return false;
}

void EventScripts::ExecEvent(int id, const OptText& args, const Arguments& argi, const ScriptSpeaker& speaker) {
    AppData& game = AppData::GetInstance();
    if (id < 0 || id >= game.tables.eventData_.Length()) return;
    const Ref<EventData>& event = game.tables.eventData_[id];
    if (!event) {
        Log::Error("ID[" + std::to_string(id) + "] のイベントは存在しません");
        return;
    }
    // Events of this type run once even when called directly; other types may repeat.
    if (event->type_ == EventData::TYPE_ROUNDPLAY_ONE && CheckAlreadyEvent(id)) return;
    // Counted before the script runs, so CheckAlreadyEvent is already true for commands within it.
    ++eventNum_[id];
    ExecuteScript(event->execsScript_, args ? *args : game.save.Text(GameSave::SAVES_NAME), argi, 0, speaker);
}
void EventScripts::ExecEventOnce(int id, const OptText& args) {
    if (!CheckAlreadyEvent(id)) ExecEvent(id, args);
}
void EventScripts::ExecuteScript(const Script& script, const std::string& args, const Arguments& argi, int line,
                                 const ScriptSpeaker& speaker) {
    while (line < script.Length()) {
        const ScriptLine& command = script[line++];
        if (command[0] != EventData::SCR_DELAY) {
            ExecuteScript(command, args, argi, speaker);
            continue;
        }
        DelayEvent& rest = delayEvents_.emplace_back();
        rest.delayId_ = GetDelayId(script);
        rest.line_ = line;
        rest.wait_ = command[1];
        rest.hour_ = command.Length() > 2 ? command[2] : -1;
        rest.talkCharaType_ = speaker.charaType;
        rest.talkCharaIndex_ = speaker.charaIndex;
        rest.args_ = args;
        rest.argi_ = argi;
        return;
    }
}

namespace {

// The tables whose scripts may wait, each with its part of the numbers.
constexpr int TABLE_ROWS = 1000;
struct ScriptTable {
    int (*rows)(const AppData& game);
    const Script* (*script)(const AppData& game, int row); // none where the row is missing
};
template <auto Table, auto Member>
constexpr ScriptTable ScriptsOf() {
    return {[](const AppData& game) { return (game.tables.*Table).Length(); },
            [](const AppData& game, int row) -> const Script* {
                const auto& record = (game.tables.*Table)[row];
                // Some tables hold references, which may be empty, others the records themselves.
                if constexpr (requires { record.Get(); })
                    return record ? &((*record).*Member) : nullptr;
                else
                    return &(record.*Member);
            }};
}
// The order is part of the saves, as a script's number is its table's position times 1000 plus the
// row: row 12 of execsScript1_ of the towns is 1012. New tables belong at the end.
constexpr ScriptTable SCRIPT_TABLES[] = {
    ScriptsOf<&MasterData::eventData_, &EventData::execsScript_>(),
    ScriptsOf<&MasterData::townMapData_, &TownMapData::execsScript1_>(),
    ScriptsOf<&MasterData::townMapData_, &TownMapData::execsScript2_>(),
    ScriptsOf<&MasterData::guestData_, &GuestData::execsScript1_>(),
    ScriptsOf<&MasterData::guestData_, &GuestData::execsScript2_>(),
};

} // namespace

int EventScripts::GetDelayId(const Script& script) {
    const AppData& game = AppData::GetInstance();
    int first = 0;
    for (const ScriptTable& table : SCRIPT_TABLES) {
        // The numbers are unambiguous only while no table has more than 1000 rows.
        for (int row = 0; row < table.rows(game); ++row)
            if (table.script(game, row) == &script) return first + row;
        first += TABLE_ROWS;
    }
    return -1;
}
Ptr<const Script> EventScripts::GetDelayScript(int delayId) {
    const AppData& game = AppData::GetInstance();
    // Five tables allow 0 to 4999; the -1 of an unknown script ends here too.
    if (delayId < 0 || delayId / TABLE_ROWS >= static_cast<int>(std::size(SCRIPT_TABLES))) return nullptr;
    const ScriptTable& table = SCRIPT_TABLES[delayId / TABLE_ROWS];
    const int row = delayId % TABLE_ROWS;
    return row < table.rows(game) ? table.script(game, row) : nullptr;
}

} // namespace lumistra
