#include "base/ByteArrayOutputStream.h"

#include "core/Utf8.h"

#include <algorithm>
#include <cstring>

namespace lumistra {

namespace {
constexpr long long SMALLEST = 256;
constexpr long long LARGEST = 0x7FFFFFFF;
} // namespace

ByteArrayOutputStream::ByteArrayOutputStream(int bufferSize) {
    if (bufferSize < 0) throw ArgumentException("a stream cannot have room for " + std::to_string(bufferSize) + " bytes");
    if (bufferSize == 0) return;
    buffer_ = std::make_unique_for_overwrite<std::uint8_t[]>(static_cast<std::size_t>(bufferSize));
    memory_ = buffer_.get();
    memoryEnd_ = memory_ + bufferSize;
}

void ByteArrayOutputStream::Write(std::span<const std::uint8_t> from) {
    if (from.empty()) return;
    if (from.size() > static_cast<std::size_t>(LARGEST)) throw IOException("more than a byte block can hold");
    std::memcpy(Reserve(static_cast<int>(from.size())), from.data(), from.size());
}

std::uint8_t* ByteArrayOutputStream::Grow(int size) {
    const long long used = Size();
    if (used + size > LARGEST) throw IOException("more than a byte block can hold");
    const long long capacity = std::min(LARGEST, std::max({SMALLEST, used + size, 2LL * (memoryEnd_ - buffer_.get())}));
    auto larger = std::make_unique_for_overwrite<std::uint8_t[]>(static_cast<std::size_t>(capacity));
    if (used > 0) std::memcpy(larger.get(), buffer_.get(), static_cast<std::size_t>(used));
    buffer_ = std::move(larger);
    memory_ = buffer_.get() + used + size;
    memoryEnd_ = buffer_.get() + capacity;
    return buffer_.get() + used;
}

std::string ByteArrayOutputStream::ToString() const {
    return utf8::Clean({reinterpret_cast<const char*>(buffer_.get()), static_cast<std::size_t>(Size())});
}

void ByteArrayOutputStream::Reset() {
    buffer_.reset();
    memory_ = memoryEnd_ = nullptr;
}

} // namespace lumistra
