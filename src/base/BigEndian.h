#pragma once
// Numbers in the byte order of all stored forms: the highest byte first.

#include "core/IntMath.h"

#include <bit>
#include <cstdint>
#include <cstring>
#include <span>

namespace lumistra::big_endian {

static_assert(std::endian::native == std::endian::little, "the functions below always swap the bytes");

template <class T>
T Reversed(T value) {
    const auto bits = std::bit_cast<BitsOf<T>>(value);
    if constexpr (sizeof(T) == 2) return std::bit_cast<T>(__builtin_bswap16(bits));
    if constexpr (sizeof(T) == 4) return std::bit_cast<T>(__builtin_bswap32(bits));
    if constexpr (sizeof(T) == 8) return std::bit_cast<T>(__builtin_bswap64(bits));
    return value;
}

template <class T>
T Load(const std::uint8_t* from) {
    BitsOf<T> bits;
    std::memcpy(&bits, from, sizeof(T));
    return std::bit_cast<T>(Reversed(bits));
}
template <class T>
void Store(T value, std::uint8_t* to) {
    const auto bits = Reversed(std::bit_cast<BitsOf<T>>(value));
    std::memcpy(to, &bits, sizeof(T));
}

// Whole arrays. Numbers of 4 bytes, of which most records are made, go two at a time: read as one of 8 bytes they come out in the
// wrong order, and rotl exchanges them.
template <class T>
void Copy(const std::uint8_t* from, std::uint8_t* to, std::size_t count) {
    if constexpr (sizeof(T) == 4) {
        for (; count >= 2; count -= 2, from += 8, to += 8) {
            const std::uint64_t two = std::rotl(Load<std::uint64_t>(from), 32);
            std::memcpy(to, &two, 8);
        }
    }
    for (; count > 0; --count, from += sizeof(T), to += sizeof(T)) {
        const auto one = Load<BitsOf<T>>(from);
        std::memcpy(to, &one, sizeof(T));
    }
}
template <class T>
void LoadAll(const std::uint8_t* from, std::span<T> to) {
    Copy<T>(from, reinterpret_cast<std::uint8_t*>(to.data()), to.size());
}
template <class T>
void StoreAll(std::span<const T> from, std::uint8_t* to) {
    Copy<T>(reinterpret_cast<const std::uint8_t*>(from.data()), to, from.size());
}

} // namespace lumistra::big_endian
