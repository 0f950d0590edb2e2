/*
 * Adds up the widths of a text's signs in the font of its language, to find its longest line or
 * the lines it fills in a box. Sums stay in the font's fine units times the size, and are set
 * against pixels times EM, so that no rounding piles up along a line.
 */
#include "tools/packer/TextSize.h"

#include "base/StringUtil.h"
#include "core/Utf8.h"
#include "engine/FontFace.h"
#include "text/richtext/Tags.h"

#include <algorithm>

namespace lumistra::packer {

namespace {

constexpr int SIZE = 12;

} // namespace

std::string TextBox::FaultOf(const std::string& text, bool isEnglish) const {
    const int needed = TextSize(isEnglish).CountLines(text, width);
    if (needed <= lines) return "";
    return "\"" + text + "\" needs " + std::to_string(needed) + " lines, and there are " + std::to_string(lines);
}

TextSize::TextSize(bool isEnglish)
    : font_(engine::FontFace::Find(isEnglish ? "Fonts/default-en" : "Fonts/default-ja")), isEnglish_(isEnglish) {}

int TextSize::Width(char32_t sign) const {
    return font_->Width(sign) * SIZE;
}

std::u32string TextSize::WithoutTags(std::string text) const {
    // Both spellings of a line break become real ones before the tags are removed, or they would
    // not count.
    for (const char* lineBreak : {"<br>", "\\n"}) text = util::StringUtil::Replace(text, lineBreak, "\n");
    return utf8::ToCodePoints(text::RemoveTags(text));
}

int TextSize::LongestLine(const std::string& text) const {
    int longest = 0, width = 0;
    for (const char32_t sign : WithoutTags(text)) {
        width = sign == U'\n' ? 0 : width + Width(sign);
        longest = std::max(longest, width);
    }
    return longest / engine::FontFace::EM;
}

int TextSize::CountLines(const std::string& text, int width) const {
    int lines = 1, line = 0, word = 0; // widths of what is in the last line, and of its unfinished word
    for (const char32_t sign : WithoutTags(text)) {
        if (sign == U'\n') {
            ++lines;
            line = word = 0;
            continue;
        }
        line += Width(sign);
        word = isEnglish_ && sign != U' ' ? word + Width(sign) : 0;
        // A blank may stick out at the end of a line without beginning a new one.
        if (line <= width * engine::FontFace::EM || sign == U' ') continue;
        ++lines;
        // The unfinished word moves down whole. With signs of 6 pixels in a box of 50, "aaaa bbbb"
        // passes the edge at 54, and the second line begins with 24. In Japanese the word is 0, so
        // just the sign moves.
        line = std::max(word, Width(sign));
    }
    return lines;
}

} // namespace lumistra::packer
