#pragma once
// The rest of a script that waits for its time: where it goes on, with the speaker and the arguments that it had.

#include "world/save/SavedFields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace lumistra {

struct DelayEvent : SavedRecord<DelayEvent> {
    int delayId_ = -1; // which script it is: EventScripts::GetDelayId
    int line_ = 0;
    int wait_ = 0;  // steps
    int hour_ = -1; // only remembered
    int talkCharaType_ = 0, talkCharaIndex_ = 0;
    std::string args_;
    std::vector<std::int32_t> argi_;

    static void SavedFields(auto& io, auto& self) {
        io.Int(self.delayId_), io.Int(self.line_), io.Int(self.wait_), io.Int(self.hour_);
        io.Int(self.talkCharaType_), io.Int(self.talkCharaIndex_);
        io.Text(self.args_);
        constexpr int COUNT_BYTES = 4;
        io.List(
            self.argi_, [](auto& out, auto& argument) { out.Int(argument); }, COUNT_BYTES);
    }
};

} // namespace lumistra
