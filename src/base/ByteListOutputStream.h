#pragma once
// Collects bytes in blocks of 256 that never move, so that growing copies nothing.

#include "base/OutputStream.h"
#include "core/Array.h"

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace lumistra {

class ByteListOutputStream final : public OutputStream {
public:
    static constexpr int BUFFER_SIZE = 256;

    explicit ByteListOutputStream(int size = BUFFER_SIZE);

    using OutputStream::Write;
    void Write(int value) override;
    void Write(std::span<const std::uint8_t> from) override;
    void Close() override;

    int Size() const { return count_; }
    Bytes ToByteArray() const { return ToByteArray(0, count_); }
    // Bytes from index on, as far as the blocks reach. Behind Size stand zeros or what was written before a Reset.
    Bytes ToByteArray(int index, int length) const;
    Bytes& ToByteArray(int index, int length, Bytes& to) const;
    void Reset(); // keeps the first block for the next use

private:
    using Block = std::array<std::uint8_t, BUFFER_SIZE>;

    std::vector<std::unique_ptr<Block>> blocks_;
    int count_ = 0;
};

} // namespace lumistra
