#pragma once
// Builds a byte block. Its content stays readable after Close.

#include "base/OutputStream.h"
#include "core/Array.h"

#include <cstdint>
#include <cstdlib>
#include <memory>
#include <span>
#include <string>

namespace lumistra {

class ByteArrayOutputStream : public OutputStream {
public:
    explicit ByteArrayOutputStream(int bufferSize = 0);

    using OutputStream::Write;
    void Write(int value) override { *Reserve(1) = static_cast<std::uint8_t>(value); }
    void Write(std::span<const std::uint8_t> from) override;
    void Close() override {}

    long long Size() const { return memory_ - buffer_.get(); }
    // Until the next write.
    std::span<const std::uint8_t> Data() const { return {buffer_.get(), static_cast<std::size_t>(Size())}; }
    Bytes ToByteArray() const { return Bytes(Data()); }
    std::string ToString() const;             // the content as UTF-8
    void Reset() { memory_ = buffer_.get(); } // empty again, with room for as much as before

private:
    std::uint8_t* Grow(long long size) override;
    void SetCapacity(long long capacity);

    // From realloc, which moves the pages of a large block instead of copying them.
    struct Free {
        void operator()(std::uint8_t* block) const { std::free(block); }
    };
    std::unique_ptr<std::uint8_t[], Free> buffer_;
};

} // namespace lumistra
