#include "engine/DebugLog.h"

#include "core/Errors.h"

#include <atomic>
#include <cstdio>
#include <string>

namespace lumistra::engine {

namespace {
std::atomic<int> swallowed{0};
}

void DebugLog::Write(std::string_view line) {
    std::string text(line);
    text += '\n';
    std::fwrite(text.data(), 1, text.size(), stderr); // one call, so that lines of several threads do not mix
}

void Failures::Report(std::string_view where, const std::exception_ptr& error) {
    ++swallowed;
    DebugLog::Write(std::string(where) + ": " + ErrorText(error));
}

int Failures::Count() {
    return swallowed;
}
void Failures::Reset() {
    swallowed = 0;
}

} // namespace lumistra::engine
