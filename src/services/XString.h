#pragma once
// Masked texts of the framework's own records.

#include "services/MaskedText.h"
#include "services/StreamUtil.h"

namespace lumistra {

class XString final : public MaskedTextOf<XString> {
public:
    using MaskedTextOf::MaskedTextOf;

    int GetHashCode() const;
};

template <>
struct Codec<std::optional<XString>> {
    static void Write(OutputStream& stream, const std::optional<XString>& text) {
        StreamUtil::WriteString(stream, text ? OptText(text->Get()) : std::nullopt);
    }
    static std::optional<XString> Read(InputStream& stream) { return XString::ValueOf(StreamUtil::ReadString(stream)); }
};

} // namespace lumistra
