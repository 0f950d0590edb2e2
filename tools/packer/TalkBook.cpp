#include "tools/packer/TalkBook.h"

#include "tools/packer/Source.h"
#include "tools/packer/TextSize.h"
#include "tools/packer/TextTable.h"

#include <algorithm>

namespace lumistra::packer {

namespace {

constexpr std::string_view COMMENT = "# ";

struct Speaker {
    std::string_view name;
    int number;
};
// "somebody" is whom the game names at that moment, or nobody.
constexpr Speaker SPEAKERS[] = {{"secretary", -1}, {"somebody", 0}, {"wholesaler", 2}, {"committee", 3},
                                {"mortan", 4},     {"mayor", 5},    {"polka", 6}};

int ReadSpeaker(const std::string& name, const SourceLine& place) {
    const auto speaker =
        std::find_if(std::begin(SPEAKERS), std::end(SPEAKERS), [&](const Speaker& one) { return one.name == name; });
    if (speaker == std::end(SPEAKERS)) place.Fail("nobody is called \"" + name + "\"");
    return speaker->number;
}

void CheckRoom(const std::string& page, const TalkBox& box, bool isEnglish, const SourceLine& place) {
    const int lines = TextSize(isEnglish).CountLines(page, box.width);
    if (lines > box.lines)
        place.Fail("\"" + page + "\" needs " + std::to_string(lines) + " lines, and there are " + std::to_string(box.lines));
}

} // namespace

TalkBook::TalkBook(const std::string& file, const TalkBox& box) {
    const std::string content = ReadSource(file);
    std::string_view rest = content;
    TextTable rules;
    for (int number = 1; !rest.empty(); ++number) {
        const std::string line(rest.substr(0, rest.find('\n')));
        rest.remove_prefix(std::min(rest.size(), line.size() + 1));
        if (line.empty() || line.starts_with(COMMENT)) continue;
        const SourceLine place(file, number, {});
        if (line[0] == '@') {
            const std::size_t blank = std::min(line.find(' '), line.size());
            talks_.push_back({line.substr(1, blank - 1), ReadSpeaker(line.substr(std::min(blank + 1, line.size())), place), {}});
            continue;
        }
        const std::size_t tab = line.find('\t');
        if (talks_.empty() || tab == line.npos || line.find_first_of("\t|", tab + 1) != line.npos)
            place.Fail("a page, a tab and its translation are expected");
        const Page page{line.substr(0, tab), line.substr(tab + 1)};
        CheckRoom(page.japanese, box, false, place);
        CheckRoom(page.english, box, true, place);
        rules.Add(page.japanese, page.english, place);
        talks_.back().pages.push_back(page);
    }
    rules.Check();
}

void TalkBook::AddNumbers(RowNumbers& numbers) const {
    for (std::size_t i = 0; i < talks_.size(); ++i) {
        if (!numbers.emplace("talk:" + talks_[i].name, static_cast<int>(i)).second)
            throw SourceException("there are two talks " + talks_[i].name);
    }
}

// Entries are cut at "|"; each has an unused column, the kind and number of its speaker, and what follows it.
std::string TalkBook::Packed(bool isEnglish) const {
    std::string text;
    for (const Talk& talk : talks_) {
        text += (text.empty() ? "" : "|") + talk.name + "\t0\t" + std::to_string(talk.speaker) + "\t-1";
        for (const Page& page : talk.pages) text += '\t' + (isEnglish ? page.english : page.japanese);
    }
    return text;
}

std::string TalkBook::PackedPages(bool isEnglish) const {
    std::string text;
    for (const Talk& talk : talks_) {
        for (const Page& page : talk.pages) text += (text.empty() ? "" : "|") + (isEnglish ? page.english : page.japanese);
    }
    return text;
}

} // namespace lumistra::packer
