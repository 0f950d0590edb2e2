#include "core/Utf8.h"

namespace lumistra::utf8 {

namespace {

bool IsContinuation(std::string_view text, std::size_t position) {
    return position < text.size() && (static_cast<unsigned char>(text[position]) & 0xC0) == 0x80;
}

bool IsSurrogate(char32_t codePoint) {
    return codePoint >= 0xD800 && codePoint < 0xE000;
}

// Smallest and largest second byte after the given first byte: this rules out overlong forms, surrogates and numbers
// beyond the last code point.
bool IsSecondByte(unsigned char first, unsigned char second) {
    switch (first) {
    case 0xE0: return second >= 0xA0 && second < 0xC0;
    case 0xED: return second >= 0x80 && second < 0xA0;
    case 0xF0: return second >= 0x90 && second < 0xC0;
    case 0xF4: return second >= 0x80 && second < 0x90;
    default: return second >= 0x80 && second < 0xC0;
    }
}

// Like Next, but tells an invalid sequence from a replacement character that stands in the text.
std::optional<char32_t> Decode(std::string_view text, std::size_t& position) {
    const auto first = static_cast<unsigned char>(text[position++]);
    if (first < 0x80) return first;
    const int more = first >= 0xC2 && first < 0xE0   ? 1
                     : first >= 0xE0 && first < 0xF0 ? 2
                     : first >= 0xF0 && first < 0xF5 ? 3
                                                     : 0;
    if (more == 0) return std::nullopt;
    char32_t codePoint = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        if (!IsContinuation(text, position)) return std::nullopt;
        const auto byte = static_cast<unsigned char>(text[position]);
        if (i == 0 && !IsSecondByte(first, byte)) return std::nullopt;
        codePoint = codePoint << 6 | (byte & 0x3F);
        ++position;
    }
    return codePoint;
}

} // namespace

char32_t Next(std::string_view text, std::size_t& position) {
    if (position >= text.size()) return 0;
    return Decode(text, position).value_or(REPLACEMENT);
}

void Append(std::string& text, char32_t codePoint) {
    if (codePoint > 0x10FFFF || IsSurrogate(codePoint)) codePoint = REPLACEMENT;
    const auto byte = [&text](char32_t value) { text += static_cast<char>(value); };
    if (codePoint < 0x80) {
        byte(codePoint);
    } else if (codePoint < 0x800) {
        byte(0xC0 | codePoint >> 6);
        byte(0x80 | (codePoint & 0x3F));
    } else if (codePoint < 0x10000) {
        byte(0xE0 | codePoint >> 12);
        byte(0x80 | (codePoint >> 6 & 0x3F));
        byte(0x80 | (codePoint & 0x3F));
    } else {
        byte(0xF0 | codePoint >> 18);
        byte(0x80 | (codePoint >> 12 & 0x3F));
        byte(0x80 | (codePoint >> 6 & 0x3F));
        byte(0x80 | (codePoint & 0x3F));
    }
}

bool IsValid(std::string_view text) {
    for (std::size_t position = 0; position < text.size();) {
        if (static_cast<unsigned char>(text[position]) < 0x80)
            ++position;
        else if (!Decode(text, position))
            return false;
    }
    return true;
}

std::string Clean(std::string_view text) {
    if (IsValid(text)) return std::string(text);
    std::string clean;
    for (std::size_t position = 0; position < text.size();) Append(clean, Next(text, position));
    return clean;
}

std::u32string ToCodePoints(std::string_view text) {
    std::u32string result;
    result.reserve(text.size());
    for (std::size_t position = 0; position < text.size();) result += Next(text, position);
    return result;
}

std::string FromCodePoints(std::u32string_view text) {
    std::string result;
    result.reserve(text.size());
    for (const char32_t codePoint : text) Append(result, codePoint);
    return result;
}

std::u16string ToUnits(std::string_view text) {
    std::u16string result;
    result.reserve(text.size());
    for (std::size_t position = 0; position < text.size();) {
        const char32_t codePoint = Next(text, position);
        if (codePoint < 0x10000) {
            result += static_cast<char16_t>(codePoint);
        } else {
            result += static_cast<char16_t>(0xD800 + ((codePoint - 0x10000) >> 10));
            result += static_cast<char16_t>(0xDC00 + ((codePoint - 0x10000) & 0x3FF));
        }
    }
    return result;
}

std::string FromUnits(std::u16string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        char32_t codePoint = text[i];
        const bool paired =
            codePoint >= 0xD800 && codePoint < 0xDC00 && i + 1 < text.size() && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000;
        if (paired) codePoint = 0x10000 + ((codePoint - 0xD800) << 10) + (text[++i] - 0xDC00);
        Append(result, codePoint);
    }
    return result;
}

} // namespace lumistra::utf8
