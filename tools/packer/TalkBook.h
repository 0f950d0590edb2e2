#pragma once
// What people say in talks, page by page in Japanese and English.

#include "tools/packer/DataTable.h"
#include "tools/packer/TextSize.h"

#include <string>
#include <vector>

namespace lumistra::packer {

class TalkBook {
public:
    static constexpr TextBox TALK = {172, 3}, MANUAL = {146, 6};

    // "@name speaker" begins a talk; each line below is a page, a tab and its translation. "or" begins another wording.
    TalkBook(const std::string& file, const TextBox& box);

    void AddNumbers(RowNumbers& numbers) const; // "talk:name"
    int Length() const { return static_cast<int>(talks_.size()); }
    bool IsSpeakerNamedByCode(int talk) const;
    int CountBlanks(int talk) const; // words that somebody must fill in
    std::string Packed(bool isEnglish) const;
    std::string PackedPages(bool isEnglish) const; // as the manual has them, without speakers

private:
    struct Page {
        std::string japanese, english;
    };
    struct Talk {
        std::string name;
        int speaker;
        std::vector<Page> pages;
    };

    void BeginTalk(const SourceRow& row);
    static void CheckPage(const Page& page, const TextBox& box, const SourceLine& place);

    std::vector<Talk> talks_;
};

} // namespace lumistra::packer
