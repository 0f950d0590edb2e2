#pragma once
// Masked texts of the framework's own records.

#include "services/MaskedArrays.h"
#include "services/MaskedText.h"

namespace lumistra {

class XString final : public MaskedTextOf<XString>, public MaskedArrays<std::optional<XString>, OptText> {
public:
    using MaskedTextOf::MaskedTextOf;

    int GetHashCode() const;
};

} // namespace lumistra
