#pragma once
// Runs the scripts of the tables: events with their conditions, the scripts of towns and guests, prizes. Each command changes
// the game or shows something. What follows a delay waits as a delayed event and goes on later, also after a load.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "world/tables/Names.h"
#include "world/tables/Script.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace lumistra {

struct DelayEvent;

// Who says what the talks of a script give to somebody; index -1: nobody.
struct ScriptSpeaker {
    enum TalkTypes { TALK_TYPE_SPCHARA, TALK_TYPE_CHARA, TALK_TYPE_CHARA_UID }; // a special one, a row of guests, staff by uid

    int charaType = TALK_TYPE_SPCHARA, charaIndex = -1;
};

class EventScripts {
public:
    using Arguments = std::vector<std::int32_t>; // that operands may refer to

    EventScripts();
    ~EventScripts();

    Array<std::int32_t> eventNum_; // how often each event has run
    std::vector<DelayEvent> delayEvents_;
    Array<std::string> talks_; // the texts of all talks while they are kept in memory

    // Of a new game.
    void ClearEvents();

    // Once a simulation step: starts the first event whose conditions hold, or else goes on with the first delayed script that
    // is due. True: something started, and the step ends.
    bool StepEvents() { return StartEvent() || ResumeDelayed(); }

    // args fills the placeholders of texts, separated by tabs; without it an event takes the shop's name.
    void ExecEvent(int id, const OptText& args = std::nullopt, const Arguments& argi = {}, const ScriptSpeaker& speaker = {});
    void ExecEventOnce(int id, const OptText& args = std::nullopt); // unless it has run in this game
    void ExecuteScript(const Script& script, const std::string& args = {}, const Arguments& argi = {}, int line = 0,
                       const ScriptSpeaker& speaker = {});
    void ExecuteScript(const ScriptLine& line, const std::string& args, const Arguments& argi, const ScriptSpeaker& speaker = {});
    bool CheckAlreadyEvent(int id) const { return id >= 0 && id < eventNum_.Length() && eventNum_[id] > 0; }

    bool CheckTermScript(const Script& terms) const; // all of them hold
    bool CheckTermScript(const ScriptLine& term) const;

    // The place of a script in the tables as one number, for saves; -1: in none. The script is known by its address.
    static int GetDelayId(const Script& script);
    static Ptr<const Script> GetDelayScript(int delayId);

private:
    bool StartEvent();
    bool ResumeDelayed();
};

} // namespace lumistra
