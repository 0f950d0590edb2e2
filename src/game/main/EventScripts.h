#pragma once
// Runs the scripts of the tables: events with their conditions, the scripts of towns and guests, prizes. Each command changes
// the game or opens a window. What follows a delay waits as a delayed event and goes on later, also after a load.

#include "core/Ref.h"
#include "core/Utf8.h"
#include "game/data/Names.h"
#include "game/data/Script.h"

#include <cstdint>
#include <string>
#include <vector>

namespace lumistra {

struct DelayEvent;

// Whoever the talks of a script belong to; index -1: nobody.
struct ScriptSpeaker {
    int charaType = 0, charaIndex = -1;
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
    bool StepEvents();

    // These answer the window that the last command opened, or none. args fills the placeholders of texts, separated by tabs;
    // without it an event takes the shop's name.
    Ref<SubForm> ExecEvent(int id, const OptText& args = std::nullopt, const Arguments& argi = {});
    void ExecEventOnce(int id, const OptText& args = std::nullopt); // unless it has run in this game
    Ref<SubForm> ExecuteScript(const Script& script, const std::string& args = {}, const Arguments& argi = {}, int line = 0,
                               const ScriptSpeaker& speaker = {});
    Ref<SubForm> ExecuteScript(const ScriptLine& line, const std::string& args, const Arguments& argi);
    bool CheckAlreadyEvent(int id) const;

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
