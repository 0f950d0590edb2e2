// Where a text may be broken into lines.

#include "core/LineSigns.h"
#include "core/Utf8.h"
#include "engine/Gui.h"

namespace lumistra::engine {

namespace {

// Words of letters stay whole, Japanese signs stand each for itself.
bool MayBreakBetween(char32_t before, char32_t after) {
    if (after == ' ') return false;
    if (before == ' ') return true;
    constexpr char32_t FIRST_JAPANESE = 0x2E80;
    const bool isJapanese = before >= FIRST_JAPANESE || after >= FIRST_JAPANESE;
    return isJapanese && MayEndLine(before) && MayBeginLine(after);
}

// The end of the line that begins at the start of the text.
std::size_t LineEnd(std::string_view text, float room, const TextStyle& style) {
    std::size_t lastBreak = 0;
    char32_t before = 0;
    for (std::size_t position = 0, next = 0; position < text.size(); position = next) {
        const char32_t c = utf8::Next(text, next);
        if (c == '\n') return position;
        if (position > 0 && MayBreakBetween(before, c)) lastBreak = position;
        room -= Gui::CharWidth(c, style);
        if (room < 0 && position > 0 && c != ' ') return lastBreak > 0 ? lastBreak : position;
        before = c;
    }
    return text.size();
}

} // namespace

std::vector<std::string_view> Gui::Lines(std::string_view text, float width, const TextStyle& style) {
    std::vector<std::string_view> lines;
    for (;;) {
        const std::size_t end = LineEnd(text, width, style);
        const std::string_view line = text.substr(0, end);
        lines.push_back(line.substr(0, line.find_last_not_of(' ') + 1));
        if (end == text.size()) return lines;
        text.remove_prefix(text[end] == '\n' ? end + 1 : end);
    }
}

} // namespace lumistra::engine
