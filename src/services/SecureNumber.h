#pragma once
// Masked numbers of the game and its services: counts, prices, states, times. Where records share one, they hold a Ref to it.

#include "core/Array.h"
#include "core/Ref.h"
#include "services/Masked.h"
#include "services/StreamUtil.h"

#include <cstdint>
#include <string>

namespace lumistra {

template <class T>
class SecureNumber : public Masked<T> {
public:
    using Plain = T;

    SecureNumber() = default;
    SecureNumber(T value) : Masked<T>(value) {}
    template <std::signed_integral U>
    requires(sizeof(U) < sizeof(T)) SecureNumber(const SecureNumber<U>& narrower) : Masked<T>(narrower.Get()) {}

    SecureNumber& Set(T value) {
        Masked<T>::Set(value);
        return *this;
    }
    SecureNumber& operator=(T value) { return Set(value); }
    template <std::signed_integral U>
    requires(sizeof(U) < sizeof(T)) SecureNumber& operator=(const SecureNumber<U>& narrower) { return Set(narrower.Get()); }
    operator T() const { return this->Get(); }

    // For readers and writers that know no width. What is too wide loses its upper bits.
    std::int64_t GetLong() const { return this->Get(); }
    std::int32_t GetInt() const { return static_cast<std::int32_t>(GetLong()); }
    std::int16_t GetShort() const { return static_cast<std::int16_t>(GetLong()); }
    std::uint8_t GetByte() const { return static_cast<std::uint8_t>(GetLong()); }
    SecureNumber& SetLong(std::int64_t value) { return Set(static_cast<T>(value)); }

    SecureNumber& operator++() requires std::signed_integral<T> { return Set(static_cast<T>(this->Get() + 1)); }
    SecureNumber& operator--() requires std::signed_integral<T> { return Set(static_cast<T>(this->Get() - 1)); }
    SecureNumber operator++(int) requires std::signed_integral<T> {
        const SecureNumber before = *this;
        ++*this;
        return before;
    }
    SecureNumber operator--(int) requires std::signed_integral<T> {
        const SecureNumber before = *this;
        --*this;
        return before;
    }

    // Only a number of the same kind can be equal.
    template <class Other>
    bool Equals(const Other& other) const {
        if constexpr (std::is_same_v<Other, SecureNumber>)
            return this->Get() == other.Get();
        else
            return false;
    }
    int GetHashCode() const {
        const auto wide = static_cast<std::int64_t>(this->Get());
        return static_cast<int>(wide ^ wide >> 32);
    }
    std::string ToString() const { return std::to_string(static_cast<std::int64_t>(this->Get())); }

    // New holders of 0, also in rows.
    static lumistra::Array<Ref<SecureNumber>> Array(int count) {
        lumistra::Array<Ref<SecureNumber>> holders(count);
        for (Ref<SecureNumber>& holder : holders) holder = New<SecureNumber>();
        return holders;
    }
    static lumistra::Array<lumistra::Array<Ref<SecureNumber>>> Array(int rows, int columns) {
        lumistra::Array<lumistra::Array<Ref<SecureNumber>>> table(rows);
        for (auto& row : table) row = Array(columns);
        return table;
    }
    // Copies values one after the other, never holders. Every empty place of the target gets a holder first.
    static void Arraycopy(const lumistra::Array<Ref<SecureNumber>>& from, int fromIndex, lumistra::Array<Ref<SecureNumber>>& to,
                          int toIndex, int count) {
        for (Ref<SecureNumber>& holder : to) {
            if (!holder) holder = New<SecureNumber>();
        }
        for (int i = 0; i < count; ++i) to[toIndex + i]->Set(from[fromIndex + i]->Get());
    }
};

using SecureByte = SecureNumber<std::int8_t>;
using SecureShort = SecureNumber<std::int16_t>;
using SecureChar = SecureNumber<char16_t>;
using SecureInt = SecureNumber<std::int32_t>;
using SecureLong = SecureNumber<std::int64_t>;

// Stored as the plain number.
template <class T>
struct Codec<SecureNumber<T>> {
    static void Write(OutputStream& stream, const SecureNumber<T>& value) { Codec<T>::Write(stream, value.Get()); }
    static SecureNumber<T> Read(InputStream& stream) { return Codec<T>::Read(stream); }
};
template <class T>
struct Codec<Ref<SecureNumber<T>>> {
    static void Write(OutputStream& stream, const Ref<SecureNumber<T>>& value) { Codec<T>::Write(stream, value->Get()); }
    static Ref<SecureNumber<T>> Read(InputStream& stream) { return New<SecureNumber<T>>(Codec<T>::Read(stream)); }
};

} // namespace lumistra
