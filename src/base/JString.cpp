#include "base/JString.h"

#include "base/StringEx.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <iterator>
#include <vector>

namespace lumistra {

namespace {

constexpr std::uint8_t BYTE_ORDER_MARK[] = {0xEF, 0xBB, 0xBF};

JString::ByteSpan Part(JString::ByteSpan bytes, int offset, int length) {
    if (offset < 0 || length < 0 || static_cast<std::size_t>(offset) + static_cast<std::size_t>(length) > bytes.size())
        ThrowOutOfRange(static_cast<long long>(offset) + length, static_cast<long long>(bytes.size()));
    return bytes.subspan(static_cast<std::size_t>(offset), static_cast<std::size_t>(length));
}

bool IsLeadByte(std::uint8_t byte) {
    return (byte >= 0x81 && byte <= 0x9F) || (byte >= 0xE0 && byte <= 0xEA);
}

template <class T>
std::string ShortestDigits(T value) {
    char digits[32];
    return std::string(digits, std::to_chars(std::begin(digits), std::end(digits), value).ptr);
}

} // namespace

bool JString::IsShiftJis(std::string_view encoding) {
    if (StringEx::EqualsIgnoreCase(encoding, "Shift_JIS")) return true;
    if (StringEx::EqualsIgnoreCase(encoding, "UTF-8")) return false;
    throw ArgumentException("unknown encoding \"" + std::string(encoding) + "\"");
}

std::string JString::New(ByteSpan bytes) {
    const bool isMarked = std::ranges::equal(bytes.first(std::min<std::size_t>(bytes.size(), 3)), BYTE_ORDER_MARK);
    return utf8::Clean(AsText(isMarked ? bytes.subspan(3) : bytes));
}
std::string JString::New(ByteSpan bytes, int offset, int length) {
    return utf8::Clean(AsText(Part(bytes, offset, length)));
}
std::string JString::New(ByteSpan bytes, std::string_view encoding) {
    return IsShiftJis(encoding) ? GetSJIS(bytes, 0, static_cast<int>(bytes.size())) : New(bytes);
}
std::string JString::New(ByteSpan bytes, int offset, int length, std::string_view encoding) {
    return IsShiftJis(encoding) ? GetSJIS(bytes, offset, length) : New(bytes, offset, length);
}

std::string JString::GetSJIS(ByteSpan bytes, int offset, int length) {
    const ByteSpan part = Part(bytes, offset, length);
    std::string text;
    text.reserve(part.size() * 3 / 2);
    for (std::size_t i = 0; i < part.size(); ++i) {
        int code = part[i];
        if (IsLeadByte(part[i])) {
            if (++i == part.size()) ThrowOutOfRange(length, length);
            code = code << 8 | part[i];
        }
        utf8::Append(text, GetUnicode(static_cast<std::uint16_t>(code)));
    }
    return text;
}

char16_t JString::GetUnicode(std::uint16_t sjis) {
    const auto* after = std::ranges::upper_bound(SJIS_UNICODE, sjis, {}, &CodeRange::first);
    if (after == std::begin(SJIS_UNICODE)) return 0;
    const CodeRange& range = after[-1];
    const std::size_t index = sjis - range.first;
    return index < range.units.size() ? range.units[index] : 0;
}

Bytes JString::ToSJIS(std::string_view text) {
    static const auto& codes = *[] {
        auto* table = new std::array<std::uint16_t, 0x10000>{};
        for (const CodeRange& range : SJIS_UNICODE) {
            for (std::size_t i = 0; i < range.units.size(); ++i) {
                std::uint16_t& code = (*table)[range.units[i]];
                if (code == 0) code = static_cast<std::uint16_t>(range.first + i); // some characters stand there twice
            }
        }
        return table;
    }();
    std::vector<std::uint8_t> bytes;
    for (std::size_t position = 0; position < text.size();) {
        const char32_t character = utf8::Next(text, position);
        const std::uint16_t code = character < codes.size() ? codes[character] : std::uint16_t(0);
        if (code > 0xFF) bytes.push_back(static_cast<std::uint8_t>(code >> 8));
        bytes.push_back(code == 0 && character != 0 ? std::uint8_t('?') : static_cast<std::uint8_t>(code));
    }
    return Bytes(std::span<const std::uint8_t>(bytes));
}

std::string JString::ValueOf(std::u16string_view units, int offset, int count) {
    if (offset < 0 || count < 0 || static_cast<std::size_t>(offset) + static_cast<std::size_t>(count) > units.size())
        ThrowOutOfRange(static_cast<long long>(offset) + count, static_cast<long long>(units.size()));
    return utf8::FromUnits(units.substr(static_cast<std::size_t>(offset), static_cast<std::size_t>(count)));
}
std::string JString::ValueOf(float value) {
    return ShortestDigits(value);
}
std::string JString::ValueOf(double value) {
    return ShortestDigits(value);
}

} // namespace lumistra
