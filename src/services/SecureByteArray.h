#pragma once
// A byte block that memory holds only under a mask. Reads give a copy.

#include "core/Array.h"

#include <cstdint>
#include <optional>
#include <span>

namespace lumistra {

class SecureByteArray {
public:
    SecureByteArray() = default;
    SecureByteArray(const Bytes& bytes) { Set(bytes); }
    SecureByteArray(const SecureByteArray& other) { Set(other.Get()); }
    SecureByteArray& operator=(const SecureByteArray& other) { return Set(other.Get()); }

    static std::optional<SecureByteArray> ValueOf(const OptBytes& bytes) {
        return bytes ? std::optional<SecureByteArray>(*bytes) : std::nullopt;
    }

    SecureByteArray& Set(const Bytes& bytes);
    Bytes Get() const;
    Bytes ToArray() const { return Get(); }
    static OptBytes ToArray(const std::optional<SecureByteArray>& holder) {
        return holder ? OptBytes(holder->Get()) : std::nullopt;
    }
    operator Bytes() const { return Get(); }
    // Bytes under the mask of this moment.
    std::uint8_t Generate(std::uint8_t byte) const { return byte ^ mask_; }
    void Generate(std::span<const std::uint8_t> from, std::span<std::uint8_t> to) const;
    int Length() const { return masked_.Length(); }
    std::uint8_t operator[](int index) const { return static_cast<std::uint8_t>(masked_[index] ^ mask_); }

    static void Arraycopy(const SecureByteArray& from, int fromIndex, SecureByteArray& to, int toIndex, int count);

private:
    Bytes masked_;
    std::uint8_t mask_ = 0;
};

} // namespace lumistra
