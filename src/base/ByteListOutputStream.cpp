/*
 * Stores a growing byte sequence in a list of fixed blocks. count_ is both the size and the write
 * position: divided by BUFFER_SIZE it gives the block, and the remainder is the offset in it.
 * Close drops the content, so it must be fetched before.
 */
#include "base/ByteListOutputStream.h"

#include <algorithm>

namespace lumistra {

ByteListOutputStream::ByteListOutputStream(int size) {
    // Rounds up, with one block at least: 300 bytes take 2 blocks, 0 bytes take 1.
    const int blocks = std::max(1, size / BUFFER_SIZE + (size % BUFFER_SIZE > 0));
    for (int i = 0; i < blocks; ++i) blocks_.push_back(std::make_unique<Block>());
}

void ByteListOutputStream::Write(int value) {
    const std::uint8_t byte = static_cast<std::uint8_t>(value);
    Write(std::span(&byte, 1));
}

void ByteListOutputStream::Write(std::span<const std::uint8_t> from) {
    while (!from.empty()) {
        const auto block = static_cast<std::size_t>(count_ / BUFFER_SIZE);
        const int offset = count_ % BUFFER_SIZE;
        if (block == blocks_.size()) blocks_.push_back(std::make_unique<Block>());
        // With count_ at 250, 20 bytes are split into 6 for this block and 14 for the next.
        const std::size_t length = std::min(from.size(), static_cast<std::size_t>(BUFFER_SIZE - offset));
        std::copy_n(from.begin(), length, blocks_[block]->begin() + offset);
        count_ += static_cast<int>(length);
        from = from.subspan(length);
    }
}

void ByteListOutputStream::Close() {
    blocks_.clear();
    count_ = 0;
}

Bytes ByteListOutputStream::ToByteArray(int index, int length) const {
    Bytes to(length);
    ToByteArray(index, length, to);
    return to;
}

Bytes& ByteListOutputStream::ToByteArray(int index, int length, Bytes& to) const {
    if (index < 0) ThrowOutOfRange(index, count_);
    // With one block, index 200 and length 100 leave 56 bytes to copy. An index past the blocks
    // makes this negative, and nothing is copied.
    length = std::min(length, static_cast<int>(blocks_.size()) * BUFFER_SIZE - index);
    if (length > to.Length()) ThrowOutOfRange(length, to.Length());
    for (int done = 0; done < length;) {
        const int offset = (index + done) % BUFFER_SIZE, count = std::min(length - done, BUFFER_SIZE - offset);
        std::copy_n(blocks_[(index + done) / BUFFER_SIZE]->begin() + offset, count, to.begin() + done);
        done += count;
    }
    return to;
}

void ByteListOutputStream::Reset() {
    // After Close the list is empty, and resize(1) would then add a null block that Write would
    // use.
    if (blocks_.size() > 1) blocks_.resize(1);
    count_ = 0;
}

} // namespace lumistra
