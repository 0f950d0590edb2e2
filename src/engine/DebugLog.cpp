#include "engine/DebugLog.h"

#include "core/Errors.h"

#include <cstdio>
#include <string>

namespace lumistra::engine {

void DebugLog::Write(std::string_view line) {
    std::string text(line);
    text += '\n';
    std::fwrite(text.data(), 1, text.size(), stderr); // one call, so that lines of several threads do not mix
}

void Failures::Report(std::string_view where, const std::exception_ptr& error) {
    ++count_;
    DebugLog::Write(std::string(where) + ": " + ErrorText(error));
}

} // namespace lumistra::engine
