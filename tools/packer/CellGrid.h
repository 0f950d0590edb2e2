#pragma once
// The cells of a picture sheet, counted row by row, and animations whose frames are such cells.

#include "base/Size.h"
#include "graphics/sprite/SebFile.h"

#include <string>

namespace lumistra::packer {

class SourceLine;

class CellGrid {
public:
    // The whole sheet is one cell until another size is read.
    explicit CellGrid(const Size& sheet) : sheet_(sheet), width_(sheet.Width), height_(sheet.Height) {}

    void ReadCells(SourceLine& line);  // width, height, maybe the corner of the first one, maybe columns and rows
    void ReadAnchor(SourceLine& line); // the point of a cell that stands where it is drawn
    // Cells and ranges of them, "m" behind mirrors, "v" turns upside down, "-" is an empty frame. None: every cell.
    SebFile ReadFrames(SourceLine& line, int image) const;

private:
    int Count() const { return columns_ * rows_; }
    void AddFrames(const SourceLine& line, const std::string& word, int image, SebFile& animation) const;
    Sprite Frame(int cell, int image, bool isMirrored, bool isFlipped) const;

    Size sheet_;
    int width_, height_, x_ = 0, y_ = 0;
    int columns_ = 1, rows_ = 1;
    int anchorX_ = 0, anchorY_ = 0;
};

} // namespace lumistra::packer
