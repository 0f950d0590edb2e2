/*
 * Converts between bytes, UTF-16 units, numbers and the program's UTF-8 text. The functions that
 * take an encoding let IsShiftJis choose between the UTF-8 path, which ends in utf8::Clean, and
 * the Shift_JIS path. The latter works in both directions with two tables that are filled through
 * iconv on first use and only read after that.
 */
#include "base/JString.h"

#include "base/StringEx.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <iconv.h>
#include <iterator>
#include <vector>

namespace lumistra {

namespace {

constexpr std::uint8_t BYTE_ORDER_MARK[] = {0xEF, 0xBB, 0xBF};

JString::ByteSpan Part(JString::ByteSpan bytes, int offset, int length) {
    // Has to come first: subspan does not check its arguments, and a negative offset would turn
    // into a huge one.
    CheckRange(offset, length, bytes.size());
    return bytes.subspan(offset, static_cast<std::size_t>(length));
}

// Of a character of two bytes in Shift_JIS. Those from 0xEB on, 髙 among them, are written, but read as two characters, the
// first of them U+0000. That is known and stays so.
bool IsLeadByte(std::uint8_t byte) {
    return (byte >= 0x81 && byte <= 0x9F) || (byte >= 0xE0 && byte <= 0xEA);
}

// The characters of the Shift_JIS codes and the way back, without the codes that each user gives a meaning. Asked of the
// system once.
class ShiftJis {
public:
    // In both tables 0 stands for "no counterpart".
    std::array<char16_t, 0x10000> characters{}; // by code
    std::array<std::uint16_t, 0x10000> codes{}; // by character

    ShiftJis() {
        const iconv_t converter = ::iconv_open("UTF-16LE", "CP932");
        if (converter == iconv_t(-1)) throw NotSupportedException("this system cannot read Shift_JIS");
        // Code 0 is left out, as its entry is already U+0000.
        for (std::size_t code = 1; code < characters.size(); ++code) {
            const char16_t character = Convert(converter, code);
            if (character == 0 || IsPrivate(character)) continue;
            characters[code] = character;
            // Codes are visited in rising order, so the lowest one for a character is used for
            // writing.
            if (codes[character] == 0) codes[character] = static_cast<std::uint16_t>(code); // some stand there twice
        }
        ::iconv_close(converter);
    }

private:
    static bool IsPrivate(char16_t character) { return character >= 0xE000 && character < 0xF900; }
    static char16_t Convert(iconv_t converter, std::size_t code) {
        char bytes[] = {static_cast<char>(code >> 8), static_cast<char>(code)};
        // Codes up to 0xFF are passed as one byte, the others high byte first: 0x82A0 goes in as
        // 0x82, 0xA0.
        char* from = code > 0xFF ? bytes : bytes + 1;
        std::size_t left = code > 0xFF ? 2 : 1;
        char16_t character = 0;
        char* to = reinterpret_cast<char*>(&character);
        // Room for a single unit. A code that is really two characters, such as 0x4142, fails on
        // the second one and so gets no entry.
        std::size_t room = sizeof character;
        ::iconv(converter, nullptr, nullptr, nullptr, nullptr);
        // iconv returns -1 on failure and otherwise the number of inexact conversions, so 0 admits
        // only exact ones.
        return ::iconv(converter, &from, &left, &to, &room) == 0 && left == 0 ? character : char16_t(0);
    }
};

const ShiftJis& Codes() {
    // Built by the first caller, while other threads wait. If the constructor throws, the next
    // call tries again.
    static const ShiftJis codes;
    return codes;
}

// Without an exponent, which ParseFraction does not read.
std::string ShortestDigits(auto value) {
    char digits[400]; // the longest text has 327
    // to_chars writes no closing zero, so ptr marks the end. It gives just the digits needed to
    // read the same value back: 1.0 becomes "1".
    return std::string(digits, std::to_chars(std::begin(digits), std::end(digits), value, std::chars_format::fixed).ptr);
}

} // namespace

bool JString::IsShiftJis(std::string_view encoding) {
    if (StringEx::EqualsIgnoreCase(encoding, "Shift_JIS")) return true;
    if (StringEx::EqualsIgnoreCase(encoding, "UTF-8")) return false;
    // Just these two names are known, in any case of letters; another one is an error rather than
    // a guess.
    throw ArgumentException("unknown encoding \"" + std::string(encoding) + "\"");
}

std::string JString::New(ByteSpan bytes) {
    constexpr std::size_t MARK_SIZE = std::size(BYTE_ORDER_MARK);
    // Fewer than three bytes can hold no mark; min keeps first() within the span, and the unequal
    // lengths then compare as different.
    const bool isMarked = std::ranges::equal(bytes.first(std::min(bytes.size(), MARK_SIZE)), BYTE_ORDER_MARK);
    return utf8::Clean(AsText(isMarked ? bytes.subspan(MARK_SIZE) : bytes));
}
// Looks for no byte order mark, unlike the overload for whole arrays, since a part may begin
// anywhere.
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
    // Two bytes of Shift_JIS become up to three of UTF-8. Single-byte katakana need more, and then
    // the string grows.
    text.reserve(part.size() * 3 / 2);
    for (std::size_t i = 0; i < part.size(); ++i) {
        int code = part[i];
        if (IsLeadByte(part[i])) {
            // A lead byte at the very end lacks its second half.
            if (++i == part.size()) ThrowOutOfRange(length, length);
            code = code << 8 | part[i];
        }
        // A code without a character adds U+0000, so nothing is dropped silently.
        utf8::Append(text, GetUnicode(static_cast<std::uint16_t>(code)));
    }
    return text;
}

char16_t JString::GetUnicode(std::uint16_t sjis) {
    return Codes().characters[sjis];
}

Bytes JString::ToSJIS(std::string_view text) {
    const auto& codes = Codes().codes;
    std::vector<std::uint8_t> bytes;
    for (std::size_t position = 0; position < text.size();) {
        const char32_t character = utf8::Next(text, position);
        // Characters above U+FFFF lie outside the table and count as having no code.
        const std::uint16_t code = character < codes.size() ? codes[character] : std::uint16_t(0);
        if (code > 0xFF) bytes.push_back(static_cast<std::uint8_t>(code >> 8));
        // Writes the low byte, or the only one. Code 0 means '?' except for U+0000 itself, which
        // is written as a zero byte.
        bytes.push_back(code == 0 && character != 0 ? std::uint8_t('?') : static_cast<std::uint8_t>(code));
    }
    return Bytes(std::span<const std::uint8_t>(bytes));
}

std::string JString::ValueOf(std::u16string_view units, int offset, int count) {
    // substr alone would quietly shorten a count that is too large.
    CheckRange(offset, count, units.size());
    return utf8::FromUnits(units.substr(static_cast<std::size_t>(offset), static_cast<std::size_t>(count)));
}
// Not passed on to the double version: 0.1f gives "0.1" here, but widened first it would give
// "0.10000000149011612".
std::string JString::ValueOf(float value) {
    return ShortestDigits(value);
}
std::string JString::ValueOf(double value) {
    return ShortestDigits(value);
}

} // namespace lumistra
