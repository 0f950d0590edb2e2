#pragma once
// Packed-image data: an image described as pieces of other images, either by blocks of equal size or by cells of a sprite
// sheet. Graphics draws each block or cell in passes, one piece a pass.

#include <vector>

namespace lumistra {

class InputStream;

class ImageOptimize {
public:
    struct Piece {
        int ref;  // the image that the piece is taken from; -1: this image itself
        int x, y; // its place inside the block
        int srcX, srcY, srcW, srcH;
    };
    struct Cell {
        int u, v, w, h;
    };

    // Fails when the data ends early.
    explicit ImageOptimize(InputStream& stream);

    bool IsCells() const { return blockWidth_ < 0; }
    int BlockWidth() const { return blockWidth_; }
    int BlockHeight() const { return blockHeight_; }
    int Columns() const { return columns_; }
    int Rows() const { return rows_; }
    int Passes() const { return passes_; } // at least 1

    // None where a block has fewer pieces. Of cells, the column is the number and the row 0.
    const Piece* GetPiece(int column, int row, int pass) const;
    const std::vector<Cell>& Cells() const { return cells_; }
    const Cell& GetCell(int index) const;

private:
    std::vector<Piece> ReadPieces(InputStream& stream, int count);

    int blockWidth_ = -1, blockHeight_ = -1, columns_ = 0, rows_ = 1, passes_ = 1;
    std::vector<std::vector<Piece>> blocks_; // row by row
    std::vector<Cell> cells_;
};

} // namespace lumistra
