#pragma once
// Masked texts of the game's services: hosts, addresses, account ids, receipts. Absent ones are std::optional.

#include "core/Array.h"
#include "services/MaskedText.h"

#include <optional>

namespace lumistra {

class SecureString final : public MaskedTextOf<SecureString> {
public:
    using MaskedTextOf::MaskedTextOf;
    SecureString(std::u16string_view units, int offset, int count) : MaskedTextOf(JString::ValueOf(units, offset, count)) {}
    // Decodes bytes, or a part of them, as JString::New does with the same arguments.
    template <class... Arguments>
    explicit SecureString(const Bytes& bytes, const Arguments&... arguments) : MaskedTextOf(JString::New(bytes, arguments...)) {}

    using MaskedTextOf::ValueOf;
    static std::optional<SecureString> ValueOf(const OptBytes& bytes); // UTF-8; a byte-order mark is dropped

    int GetHashCode() const; // the XOR of all UTF-16 units

    // Empty texts, also in rows.
    static lumistra::Array<std::optional<SecureString>> Array(int count);
    static lumistra::Array<lumistra::Array<std::optional<SecureString>>> Array(int rows, int columns);
    static void Arraycopy(const lumistra::Array<std::optional<SecureString>>& from, int fromIndex,
                          lumistra::Array<std::optional<SecureString>>& to, int toIndex, int count);
};

} // namespace lumistra
