/*
 * Cuts a picture sheet into equal cells and turns words such as "0-3m" into frames of an animation
 * with one layer. ReadCells and ReadAnchor change the grid that ReadFrames works with, so they
 * have to run before it. Without them the whole sheet is cell 0, anchored at its top left corner.
 */
#include "tools/packer/CellGrid.h"

#include "tools/packer/Source.h"

#include <charconv>

namespace lumistra::packer {

namespace {

constexpr int FARTHEST_ANCHOR = 2000;
constexpr std::string_view EMPTY_FRAME = "-";

void AddFrame(SebFile& animation, Sprite frame) {
    frame.FrameNo = animation.frameCount++;
    animation.layers[0].push_back(frame);
}

} // namespace

void CellGrid::ReadCells(SourceLine& line) {
    width_ = line.Number(1, sheet_.Width);
    height_ = line.Number(1, sheet_.Height);
    x_ = line.HasMore() ? line.Number(0, sheet_.Width - width_) : 0;
    y_ = line.HasMore() ? line.Number(0, sheet_.Height - height_) : 0;
    // Whole cells count, and a rest at the edge is left out: a sheet 100 wide with cells of 32
    // from x 4 has (100 - 4) / 32 = 3 columns. Numbers on the line can lower these counts but not
    // raise them.
    columns_ = (sheet_.Width - x_) / width_;
    rows_ = (sheet_.Height - y_) / height_;
    if (line.HasMore()) columns_ = line.Number(1, columns_);
    if (line.HasMore()) rows_ = line.Number(1, rows_);
}

void CellGrid::ReadAnchor(SourceLine& line) {
    anchorX_ = line.Number(-FARTHEST_ANCHOR, FARTHEST_ANCHOR);
    anchorY_ = line.Number(-FARTHEST_ANCHOR, FARTHEST_ANCHOR);
}

SebFile CellGrid::ReadFrames(SourceLine& line, int image) const {
    SebFile animation;
    animation.layers.emplace_back();
    if (!line.HasMore()) {
        for (int cell = 0; cell < Count(); ++cell) AddFrame(animation, Frame(cell, image, false, false));
    }
    while (line.HasMore()) AddFrames(line, line.Text(), image, animation);
    return animation;
}

void CellGrid::AddFrames(const SourceLine& line, const std::string& word, int image, SebFile& animation) const {
    if (word == EMPTY_FRAME) {
        AddFrame(animation, Sprite());
        return;
    }
    // from_chars takes a minus sign too, so the first character must be a digit, or "-3" would
    // pass as a number.
    const bool isNumber = word[0] >= '0' && word[0] <= '9';
    int first = 0;
    const char* const end = word.data() + word.size();
    const char* at = std::from_chars(word.data(), end, first).ptr;
    // A single cell is a range of one: "2" gives 2 to 2, "0-3m" gives 0 to 3 mirrored. With both
    // signs "m" comes first, as in "1mv".
    int last = first;
    if (at != end && *at == '-') at = std::from_chars(at + 1, end, last).ptr;
    const bool isMirrored = at != end && *at == 'm';
    at += isMirrored;
    const bool isFlipped = at != end && *at == 'v';
    at += isFlipped;
    if (!isNumber || at != end) line.Fail("\"" + word + "\" names no cells, as 2, 0-3 or 1m do");
    if (first > last || last >= Count())
        line.Fail("cells " + word + " are not among the " + std::to_string(Count()) + " of the sheet");
    for (int cell = first; cell <= last; ++cell) AddFrame(animation, Frame(cell, image, isMirrored, isFlipped));
}

Sprite CellGrid::Frame(int cell, int image, bool isMirrored, bool isFlipped) const {
    Sprite frame;
    frame.TexId = image;
    // Cell 5 in 3 columns is column 2 of row 1.
    frame.U = x_ + cell % columns_ * width_;
    frame.V = y_ + cell / columns_ * height_;
    frame.W = width_;
    frame.H = height_;
    // Mirroring moves the anchor to the other side of the cell. With width 32 and anchor 10 the
    // frame spans -10 to 22, mirrored -22 to 10, so the anchor stays where it is drawn.
    frame.X = isMirrored ? anchorX_ - width_ : -anchorX_;
    frame.Y = isFlipped ? anchorY_ - height_ : -anchorY_;
    frame.ReverseU = isMirrored;
    frame.ReverseV = isFlipped;
    return frame;
}

} // namespace lumistra::packer
