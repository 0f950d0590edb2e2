/*
 * Reads the talks of the game from a file of rows, checks them, and packs them into one text per
 * language. A row with "@" begins a talk, and the pages after it go to the talk begun last. The
 * position of a talk is its number: AddNumbers gives it out, the questions about a talk take it,
 * and the packed texts keep the same order, so reordering the file renumbers the talks.
 */
#include "tools/packer/TalkBook.h"

#include "tools/packer/Source.h"
#include "tools/packer/TextTable.h"

#include <algorithm>

namespace lumistra::packer {

namespace {

struct Speaker {
    std::string_view name;
    int number;
};
// "somebody" is whom the game names at that moment, or nobody.
constexpr int SOMEBODY = 0;
constexpr Speaker SPEAKERS[] = {{"secretary", -1}, {"somebody", SOMEBODY}, {"wholesaler", 2}, {"committee", 3},
                                {"mortan", 4},     {"mayor", 5},           {"polka", 6}};

// Fail must not return, or the end of the list would be read as a speaker.
int ReadSpeaker(const std::string& name, const SourceLine& place) {
    const auto speaker =
        std::find_if(std::begin(SPEAKERS), std::end(SPEAKERS), [&](const Speaker& one) { return one.name == name; });
    if (speaker == std::end(SPEAKERS)) place.Fail("nobody is called \"" + name + "\"");
    return speaker->number;
}

} // namespace

TalkBook::TalkBook(const std::string& file, const TextBox& box) {
    TextTable rules;
    for (const SourceRow& row : ReadRows(file)) {
        if (row.cells[0].starts_with('@')) {
            BeginTalk(row);
        } else if (!talks_.empty() && row.cells == std::vector<std::string>{"or"}) {
            // The empty page stays in the list and later becomes an empty column: pages a, "or", b
            // are packed as a, nothing, b.
            talks_.back().pages.push_back({}); // parts the wordings of a talk
        } else {
            if (talks_.empty() || row.cells.size() != 2) row.place.Fail("a page, a tab and its translation are expected");
            const Page page{row.cells[0], row.cells[1]};
            CheckPage(page, box, row.place);
            rules.Add(page.japanese, page.english, row.place);
            talks_.back().pages.push_back(page);
        }
    }
    rules.Check();
}

void TalkBook::BeginTalk(const SourceRow& row) {
    const std::string& text = row.cells[0];
    // "@greeting mayor" has its blank at 9, which gives "greeting" and "mayor". Without a blank
    // the speaker is empty, and ReadSpeaker refuses it. The second min keeps substr from starting
    // past the end.
    const std::size_t blank = std::min(text.find(' '), text.size());
    const std::string name = text.substr(1, blank - 1), speaker = text.substr(std::min(blank + 1, text.size()));
    if (std::ranges::find(talks_, name, &Talk::name) != talks_.end()) row.place.Fail("there are two talks " + name);
    talks_.push_back({name, ReadSpeaker(speaker, row.place), {}});
}

void TalkBook::CheckPage(const Page& page, const TextBox& box, const SourceLine& place) {
    // Packed and PackedPages join their entries with this sign, so one inside a page would cut it
    // in two.
    if ((page.japanese + page.english).find('|') != std::string::npos) place.Fail("a page cannot hold \"|\"");
    for (const std::string& fault : {box.FaultOf(page.japanese, false), box.FaultOf(page.english, true)})
        if (!fault.empty()) place.Fail(fault);
}

void TalkBook::AddNumbers(RowNumbers& numbers) const {
    for (std::size_t i = 0; i < talks_.size(); ++i) numbers.emplace("talk:" + talks_[i].name, static_cast<int>(i));
}

bool TalkBook::IsSpeakerNamedByCode(int talk) const {
    return talks_.at(talk).speaker == SOMEBODY;
}

int TalkBook::CountBlanks(int talk) const {
    constexpr std::string_view BLANKS[] = {"<0>", "<1>", "<2>"};
    int count = 0;
    for (const Page& page : talks_.at(talk).pages)
        for (int i = 0; i < std::ssize(BLANKS); ++i)
            if (page.japanese.find(BLANKS[i]) != page.japanese.npos) count = std::max(count, i + 1);
    // This is the highest blank plus one, not how many occur: a talk with only "<2>" gives 3. Only
    // the Japanese pages are searched.
    return count;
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

// All pages stand in one row here, without names, speakers or borders between talks.
std::string TalkBook::PackedPages(bool isEnglish) const {
    std::string text;
    for (const Talk& talk : talks_) {
        for (const Page& page : talk.pages) text += (text.empty() ? "" : "|") + (isEnglish ? page.english : page.japanese);
    }
    return text;
}

} // namespace lumistra::packer
