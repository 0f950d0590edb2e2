#pragma once
// What people say in talks, page by page in Japanese and English.

#include "tools/packer/DataTable.h"

#include <string>
#include <vector>

namespace lumistra::packer {

class TalkBook {
public:
    // "@name speaker" begins a talk; each line below is a page, a tab and its translation.
    explicit TalkBook(const std::string& file);

    void AddNumbers(RowNumbers& numbers) const; // "talk:name"
    std::string Packed(bool isEnglish) const;

private:
    struct Page {
        std::string japanese, english;
    };
    struct Talk {
        std::string name;
        int speaker;
        std::vector<Page> pages;
    };

    std::vector<Talk> talks_;
};

} // namespace lumistra::packer
