#pragma once
// Masked texts of the game's services: hosts, addresses, account ids, receipts. Absent ones are std::optional.

#include "services/MaskedText.h"

namespace lumistra {

class SecureString final : public MaskedTextOf<SecureString> {
public:
    using MaskedTextOf::MaskedTextOf;

    using MaskedTextOf::ValueOf;
    static SecureString ValueOf(std::span<const std::uint8_t> bytes); // UTF-8; a byte-order mark is dropped

    int GetHashCode() const; // the XOR of all UTF-16 units

    static void Arraycopy(const lumistra::Array<std::optional<SecureString>>& from, int fromIndex,
                          lumistra::Array<std::optional<SecureString>>& to, int toIndex, int count);
};

} // namespace lumistra
