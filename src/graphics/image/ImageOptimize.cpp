/*
 * Reads the whole description once, in the constructor, and afterwards only answers lookups by
 * block, pass or cell. The first byte chooses between the two forms, and both end up in the same
 * list of blocks, numbered row by row. For cells, entry i of the cells and entry i of the blocks
 * belong together.
 */
#include "graphics/image/ImageOptimize.h"

#include "services/StreamUtil.h"

#include <algorithm>

namespace lumistra {

constexpr int CELLS_MARK = 255; // where the width of the blocks stands otherwise

ImageOptimize::ImageOptimize(InputStream& stream) {
    const int first = StreamUtil::ReadUnsignedByte(stream);
    if (first == CELLS_MARK) {
        // The block width stays at -1, which is what IsCells tests, and the single row stays too.
        // A negative count becomes 0.
        columns_ = std::max<int>(0, StreamUtil::ReadByte(stream));
    } else {
        blockWidth_ = first;
        blockHeight_ = StreamUtil::ReadUnsignedByte(stream);
        columns_ = std::max<int>(0, StreamUtil::ReadByte(stream));
        rows_ = std::max<int>(0, StreamUtil::ReadByte(stream));
    }
    for (int i = 0; i < columns_ * rows_; ++i) {
        const int count = StreamUtil::ReadByte(stream);
        if (IsCells()) {
            const int u = StreamUtil::ReadUnsignedByte(stream), v = StreamUtil::ReadUnsignedByte(stream);
            const int w = StreamUtil::ReadUnsignedByte(stream), h = StreamUtil::ReadUnsignedByte(stream);
            cells_.push_back({u, v, w, h});
        }
        blocks_.push_back(ReadPieces(stream, count));
        passes_ = std::max(passes_, count);
    }
}

std::vector<ImageOptimize::Piece> ImageOptimize::ReadPieces(InputStream& stream, int count) {
    const auto next = [&stream] { return StreamUtil::ReadShort(stream); };
    std::vector<Piece> pieces;
    for (int i = 0; i < count; ++i) {
        // Braces evaluate from left to right, so the shorts are read in exactly this order.
        pieces.push_back(
            {.ref = next(), .x = next(), .y = next(), .srcX = next(), .srcY = next(), .srcW = next(), .srcH = next()});
    }
    return pieces;
}

const ImageOptimize::Piece* ImageOptimize::GetPiece(int column, int row, int pass) const {
    const long long block = static_cast<long long>(row) * columns_ + column;
    // Column and row are checked separately: with 4 columns, column 4 of row 0 would otherwise
    // pass as block 4, the first of row 1.
    if (column < 0 || column >= columns_ || row < 0 || row >= rows_)
        ThrowOutOfRange(block, static_cast<long long>(blocks_.size()));
    const std::vector<Piece>& pieces = blocks_[block];
    return pass >= 0 && static_cast<std::size_t>(pass) < pieces.size() ? &pieces[pass] : nullptr;
}

const ImageOptimize::Cell& ImageOptimize::GetCell(int index) const {
    CheckIndex(index, std::ssize(cells_));
    return cells_[index];
}

} // namespace lumistra
