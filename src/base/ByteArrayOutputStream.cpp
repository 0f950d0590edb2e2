/*
 * Grows one continuous heap block for the stream. The used size is the distance from the block's
 * start to memory_, so moving the block means setting memory_ and memoryEnd_ anew. Spans from Data
 * are invalid after that.
 */
#include "base/ByteArrayOutputStream.h"

#include "core/Utf8.h"

#include <algorithm>
#include <cstring>
#include <new>

namespace lumistra {

namespace {
constexpr long long SMALLEST = 256, LARGEST = 0x7FFFFFFF; // capacity in bytes
} // namespace

ByteArrayOutputStream::ByteArrayOutputStream(int bufferSize) {
    if (bufferSize < 0) throw ArgumentException("a stream cannot have room for " + std::to_string(bufferSize) + " bytes");
    if (bufferSize > 0) SetCapacity(bufferSize);
}

void ByteArrayOutputStream::Write(std::span<const std::uint8_t> from) {
    if (!from.empty()) std::memcpy(Reserve(static_cast<long long>(from.size())), from.data(), from.size());
}

std::uint8_t* ByteArrayOutputStream::Grow(long long size) {
    const long long needed = Size() + size;
    if (needed > LARGEST) throw IOException("more than a byte block can hold");
    // A full block of 256 that needs 10 more becomes 512; one that needs 1000 more becomes 1256.
    // The limit cannot cut below needed, which was checked above.
    SetCapacity(std::min(LARGEST, std::max({SMALLEST, needed, 2LL * (memoryEnd_ - buffer_.get())})));
    return Reserve(size);
}

void ByteArrayOutputStream::SetCapacity(long long capacity) {
    const long long used = Size();
    void* larger = std::realloc(buffer_.get(), static_cast<std::size_t>(capacity));
    // The old block is still intact and owned by buffer_ here, so the content survives the
    // exception.
    if (!larger) throw std::bad_alloc();
    static_cast<void>(buffer_.release()); // realloc has freed it
    buffer_.reset(static_cast<std::uint8_t*>(larger));
    memory_ = buffer_.get() + used;
    memoryEnd_ = buffer_.get() + capacity;
}

std::string ByteArrayOutputStream::ToString() const {
    return utf8::Clean({reinterpret_cast<const char*>(buffer_.get()), static_cast<std::size_t>(Size())});
}

} // namespace lumistra
