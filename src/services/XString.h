#pragma once
// Masked texts of the framework's own records.

#include "services/MaskedArrays.h"
#include "services/MaskedText.h"

namespace lumistra {

class XString final : public MaskedTextOf<XString>, public MaskedArrays<std::optional<XString>, OptText> {
public:
    using MaskedTextOf::MaskedTextOf;

    using MaskedTextOf::ValueOf;
    static XString ValueOf(std::span<const std::uint8_t> bytes); // UTF-8; a byte-order mark stays

    int GetHashCode() const;
};

} // namespace lumistra
