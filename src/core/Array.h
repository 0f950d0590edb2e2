#pragma once
// Array<T>: a value whose length is set once, with checked access. Ints<Index, N>: a row of numbers that is indexed by the
// constants of its own record.

#include "core/Errors.h"

#include <algorithm>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>

namespace lumistra {

template <class T>
class Array {
public:
    using value_type = T;

    Array() = default;
    // All elements have their default value: zero for numbers.
    explicit Array(int length) : Array(length, Raw{}) { std::fill_n(data(), length_, T()); }
    Array(std::initializer_list<T> values) : Array(std::span<const T>(values.begin(), values.size())) {}
    explicit Array(std::span<const T> values) : Array(static_cast<int>(values.size()), Raw{}) {
        std::copy(values.begin(), values.end(), data());
    }
    // An array whose numbers are not set yet, for callers that write all of them.
    static Array Unset(int length) { return Array(length, Raw{}); }

    Array(const Array& other) : Array(std::span<const T>(other)) {}
    Array(Array&& other) noexcept : data_(std::exchange(other.data_, nullptr)), length_(std::exchange(other.length_, 0)) {}
    ~Array() { delete[] data_; }
    Array& operator=(const Array& other) {
        if (this != &other) *this = Array(other);
        return *this;
    }
    Array& operator=(Array&& other) noexcept {
        Array taken = std::move(other);
        std::swap(data_, taken.data_);
        std::swap(length_, taken.length_);
        return *this;
    }

    int Length() const { return length_; }
    bool IsEmpty() const { return length_ == 0; }

    T& operator[](long long index) {
        CheckIndex(index, length_);
        return data_[index];
    }
    const T& operator[](long long index) const {
        CheckIndex(index, length_);
        return data_[index];
    }

    // The names that ranges and algorithms of the standard library ask for.
    T* data() { return data_; }
    const T* data() const { return data_; }
    std::size_t size() const { return static_cast<std::size_t>(length_); }
    T* begin() { return data(); }
    T* end() { return data() + length_; }
    const T* begin() const { return data(); }
    const T* end() const { return data() + length_; }

    friend bool operator==(const Array& a, const Array& b) { return std::equal(a.begin(), a.end(), b.begin(), b.end()); }

private:
    struct Raw {};
    Array(int length, Raw) : length_(length) {
        if (length < 0) throw ArgumentException("an array cannot have " + std::to_string(length) + " elements");
        if (length > 0) data_ = new T[length];
    }

    T* data_ = nullptr; // a smart pointer would cost each file that sees the tables a third of its time to compile
    int length_ = 0;
};

using Bytes = Array<std::uint8_t>;
using OptBytes = std::optional<Bytes>;

// The bytes of a text and the text in bytes, in place.
inline std::span<const std::uint8_t> AsBytes(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(std::span<const std::uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// A row of N numbers without a heap block. Index is the enumeration of the record's own constants; an index of another
// record does not compile. A plain number, as loops and stored data give it, goes through At. Made of exactly N values or of
// none, which are zeros.
template <class Index, int N, class T = std::int32_t>
class Ints {
public:
    constexpr Ints() = default;
    template <class... Values>
    requires(sizeof...(Values) == N && (std::convertible_to<Values, T> && ...)) constexpr explicit(N == 1) Ints(Values... values)
        : values_{static_cast<T>(values)...} {}

    static constexpr int Length() { return N; }

    constexpr T& operator[](Index index) { return At(static_cast<long long>(index)); }
    constexpr const T& operator[](Index index) const { return At(static_cast<long long>(index)); }
    constexpr T& At(long long index) {
        CheckIndex(index, N);
        return values_[index];
    }
    constexpr const T& At(long long index) const { return const_cast<Ints*>(this)->At(index); }

    constexpr T* begin() { return values_; }
    constexpr T* end() { return values_ + N; }
    constexpr const T* begin() const { return values_; }
    constexpr const T* end() const { return values_ + N; }

    friend constexpr bool operator==(const Ints&, const Ints&) = default;

private:
    T values_[N] = {};
};

} // namespace lumistra
