/*
 * Cuts source text into lines of words that remember their file and line number, so that a mistake
 * found much later can still name its place. ReadBlocks groups such lines under their heads, while
 * ReadRows keeps the cells of a table and uses a SourceLine without words as the place. A reader
 * takes words from the left with Text, Number, Real or Accept and closes with End, which refuses
 * leftovers. Fail throws at once, whereas Faults gathers messages until Tell.
 */
#include "tools/packer/Source.h"

#include "base/StringUtil.h"
#include "core/Array.h"
#include "engine/Files.h"

#include <algorithm>
#include <sstream>

namespace lumistra::packer {

namespace {

constexpr std::string_view BLANKS = " \t";

// A word that begins with "#" and all behind it is a comment.
std::vector<std::string> SplitWords(std::string_view line) {
    std::vector<std::string> words;
    // The search goes on from the end of the last word. At the end of the line find_first_of gives
    // npos, which std::min turns into the line's length. Only a "#" at the start of a word opens a
    // comment: "a#b" stays one word.
    for (std::size_t at = line.find_first_not_of(BLANKS); at != std::string_view::npos; at = line.find_first_not_of(BLANKS, at)) {
        if (line[at] == '#') break;
        const std::size_t end = std::min(line.size(), line.find_first_of(BLANKS, at));
        words.emplace_back(line.substr(at, end - at));
        at = end;
    }
    return words;
}

// Both bounds belong to the range: for whole numbers from 0 to 10, the words 0 and 10 pass, while
// 11 and 3x fail.
template <class T>
T Parse(const SourceLine& line, const std::string& word, T least, T most) {
    const std::optional<T> value = ToNumber<T>(word);
    if (!value) line.Fail("\"" + word + "\" is no number");
    if (*value < least || *value > most) {
        std::ostringstream range;
        range << word << " is not between " << least << " and " << most;
        line.Fail(range.str());
    }
    return *value;
}

} // namespace

void Faults::Add(const std::string& place, std::string_view fault) {
    text_ += (text_.empty() ? "" : "\n") + place + ": " + std::string(fault);
}
void Faults::Tell() const {
    if (!text_.empty()) throw SourceException(text_);
}

SourceLine::SourceLine(std::string file, int number, std::vector<std::string> words)
    : file_(std::move(file)), number_(number), words_(std::move(words)) {}

std::string SourceLine::Text() {
    if (!HasMore()) Fail("a word is missing at the end");
    return words_[next_++];
}

int SourceLine::Number(int least, int most) {
    return Parse(*this, Text(), least, most);
}
double SourceLine::Real(double least, double most) {
    return Parse(*this, Text(), least, most);
}

bool SourceLine::Accept(std::string_view word) {
    // The position moves by one only on a match, so a caller can try several words in turn.
    const bool isNext = HasMore() && words_[next_] == word;
    next_ += isNext;
    return isNext;
}

bool SourceLine::HasName() const {
    return HasMore() && words_[next_][0] >= 'A' && words_[next_][0] <= 'Z';
}

void SourceLine::End() const {
    if (HasMore()) Fail("\"" + words_[next_] + "\" is too much");
}

SourceLine SourceLine::With(const std::function<std::string(const std::string&)>& change, const SourceLine& giver) const {
    // The copy keeps the reading position, so words that were taken stay taken, though change is
    // applied to them too. The giver is noted only if some word really changed. If b:3 gives the
    // words and has its own from c:1, the note is "b:3, c:1".
    SourceLine line = *this;
    std::transform(words_.begin(), words_.end(), line.words_.begin(), change);
    if (line.words_ != words_) line.giver_ = giver.Place() + (giver.giver_.empty() ? "" : ", " + giver.giver_);
    return line;
}

void SourceLine::Fail(const std::string& fault) const {
    throw SourceException(Place() + ": " + fault + (giver_.empty() ? "" : " (with words from " + giver_ + ")"));
}

std::vector<SourceBlock> ReadBlocks(const std::string& file, std::string_view text) {
    std::vector<SourceBlock> blocks;
    for (int number = 1; !text.empty(); ++number) {
        const std::string_view line = text.substr(0, text.find('\n'));
        // The line break goes too; std::min covers a last line that has none.
        text.remove_prefix(std::min(text.size(), line.size() + 1));
        SourceLine words(file, number, SplitWords(line));
        // Blank and comment lines end here but have been counted, so later places stay right. Past
        // this point the line has at least one word, so line[0] exists.
        if (!words.HasMore()) continue;
        const bool isIndented = BLANKS.find(line[0]) != std::string_view::npos;
        if (isIndented && blocks.empty()) words.Fail("an indented line belongs to no block");
        if (isIndented)
            blocks.back().lines.push_back(std::move(words));
        else
            blocks.push_back({std::move(words), {}});
    }
    return blocks;
}

std::vector<SourceRow> ReadRows(const std::string& file) {
    constexpr std::string_view COMMENT = "# ";
    std::vector<SourceRow> rows;
    int number = 0;
    for (const std::string& line : util::StringUtil::Split(ReadSource(file), "\n", false, false, false)) {
        ++number;
        // The number has already risen, so skipped lines do not shift the places of later rows.
        if (line.empty() || line.starts_with(COMMENT)) continue;
        rows.push_back({SourceLine(file, number, {}), util::StringUtil::Split(line, "\t", false, false, false)});
    }
    return rows;
}

std::string ReadSource(const std::string& file) {
    const OptBytes data = engine::Files::Read(file);
    if (!data) throw SourceException(file + ": there is no such file");
    std::string text(AsText(*data));
    std::erase(text, '\r'); // of editors that end lines with two signs
    return text;
}

} // namespace lumistra::packer
