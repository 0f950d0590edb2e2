/*
 * Turns the lines of a map's picture into numbers of table rows, one for each letter. Letters are
 * looked up as soon as a row is read, so a tile line must stand above the rows that use it.
 */
#include "tools/packer/TileRows.h"

#include "tools/packer/Source.h"

namespace lumistra::packer {

bool TileRows::ReadLine(SourceLine& line) {
    if (line.Accept("tile")) {
        const std::string letter = line.Text();
        if (letter.size() != 1) line.Fail("\"" + letter + "\" is no single letter");
        // A second tile line for a letter counts for the rows below it; those above keep their
        // numbers.
        letters_[letter[0]] = FindChip(line.Text(), line);
    } else if (line.Accept("row")) {
        ReadRow(line);
    } else {
        return false;
    }
    return true;
}

int TileRows::FindChip(const std::string& name, const SourceLine& line) const {
    const auto number = numbers_.find(table_ + ":" + name);
    if (number == numbers_.end()) line.Fail("there is no " + table_ + ":" + name);
    return number->second;
}

void TileRows::ReadRow(SourceLine& line) {
    std::vector<int> row;
    while (line.HasMore()) {
        for (const char letter : line.Text()) {
            const auto tile = letters_.find(letter);
            if (tile == letters_.end()) line.Fail(std::string("no tile line explains \"") + letter + "\"");
            row.push_back(tile->second);
        }
    }
    // The first row sets the width. Width and At rely on all rows being equally long.
    if (row.empty() || (!rows_.empty() && row.size() != rows_[0].size())) line.Fail("the row is not as long as the first one");
    rows_.push_back(std::move(row));
}

} // namespace lumistra::packer
