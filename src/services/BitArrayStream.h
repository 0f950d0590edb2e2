#pragma once
// Single bits, the lowest of each byte first. The bytes that are read must outlive their stream.

#include "base/ByteListOutputStream.h"
#include "core/Array.h"

#include <cstdint>
#include <span>

namespace lumistra {

class BitArrayInputStream {
public:
    explicit BitArrayInputStream(std::span<const std::uint8_t> data, int offset = 0)
        : data_(data), index_(static_cast<std::size_t>(offset)) {}

    int Read(); // 0, 1, or -1 at the end
    long long Skip(long long count);
    void Close() { data_ = {}; }

private:
    std::span<const std::uint8_t> data_;
    std::size_t index_;
    int bit_ = 0;
};

class BitArrayOutputStream {
public:
    void Write(int bit);
    int Size() const { return bytes_.Size(); } // whole bytes
    int BitCount() const { return bytes_.Size() * 8 + pending_; }
    // A last, unfinished byte is filled up with zeros.
    Bytes ToByteArray() { return ToByteArray(0, (BitCount() + 7) / 8); }
    Bytes ToByteArray(int index, int length);
    Bytes& ToByteArray(int index, int length, Bytes& to);
    void Flush() {}
    void Reset();
    void Close() { Reset(); }

private:
    ByteListOutputStream bytes_;
    int buffer_ = 0, pending_ = 0;
};

} // namespace lumistra
