#pragma once
// Reads a byte block in place: the block must outlive the stream, unless the stream takes it over.

#include "base/InputStream.h"
#include "core/Array.h"

#include <cstdint>
#include <span>

namespace lumistra {

class ByteArrayInputStream : public InputStream {
public:
    explicit ByteArrayInputStream(std::span<const std::uint8_t> data) { Use(data); }
    explicit ByteArrayInputStream(const Bytes& data) { Use(data); }
    explicit ByteArrayInputStream(Bytes&& data) : owned_(std::move(data)) { Use(owned_); }
    // The part of the block; positions count from its start.
    ByteArrayInputStream(const Bytes& data, int offset, int length) {
        CheckRange(offset, length, data.Length());
        Use(std::span(data).subspan(offset, static_cast<std::size_t>(length)));
    }

private:
    void Use(std::span<const std::uint8_t> data) {
        static constexpr std::uint8_t NOTHING = 0; // without an address the stream would count as one that is not in memory
        memory_ = memoryBegin_ = data.empty() ? &NOTHING : data.data();
        memoryEnd_ = memory_ + data.size();
    }

    Bytes owned_;
};

} // namespace lumistra
