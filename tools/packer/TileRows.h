#pragma once
// The picture of a map in its source: letters for tiles, and rows from the top of the map to its bottom.

#include "tools/packer/DataTable.h"

#include <map>
#include <string>
#include <vector>

namespace lumistra::packer {

class TileRows {
public:
    // Letters stand for rows of this table.
    TileRows(const RowNumbers& numbers, std::string table) : numbers_(numbers), table_(std::move(table)) {}

    bool ReadLine(SourceLine& line); // "tile LETTER NAME" or "row LETTERS"; false: it is something else
    int FindChip(const std::string& name, const SourceLine& line) const;

    int Width() const { return rows_.empty() ? 0 : static_cast<int>(rows_[0].size()); }
    int Height() const { return static_cast<int>(rows_.size()); }
    int At(int x, int y) const { return rows_[Height() - 1 - y][x]; }

private:
    void ReadRow(SourceLine& line);

    const RowNumbers& numbers_;
    std::string table_;
    std::map<char, int> letters_;
    std::vector<std::vector<int>> rows_;
};

} // namespace lumistra::packer
