#pragma once
// Japanese texts and their English, a row each, with the rules that rows must keep so that the game finds and shows them.

#include <string>
#include <vector>

namespace lumistra::packer {

class SourceLine;

class TextTable {
public:
    // Rows of a text, a tab and its translation.
    void Read(const std::string& file);
    void Add(const std::string& source, const std::string& translation, const SourceLine& place);
    // All that is wrong with the rows, in one SourceException.
    void Check() const;
    // Translations that need much more room than their texts, one a line, for a look at their places on the screen.
    std::string TooWide() const;
    // One row a line, as the game reads them.
    std::string Packed() const;

private:
    struct Row {
        std::string source, translation;
        std::string place; // file and line
    };
    std::string FaultOf(const Row& row) const;

    std::vector<Row> rows_;
};

} // namespace lumistra::packer
