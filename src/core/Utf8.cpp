#include "core/Utf8.h"

#include <cstdint>
#include <cstring>

namespace lumistra::utf8 {

namespace {

// Characters from FIRST_PAIRED on are two units of UTF-16: a high surrogate with the upper ten bits, then a low one.
constexpr char32_t HIGH_SURROGATES = 0xD800, LOW_SURROGATES = 0xDC00, BEHIND_SURROGATES = 0xE000, FIRST_PAIRED = 0x10000;

bool IsHighSurrogate(char32_t unit) {
    return unit >= HIGH_SURROGATES && unit < LOW_SURROGATES;
}
bool IsLowSurrogate(char32_t unit) {
    return unit >= LOW_SURROGATES && unit < BEHIND_SURROGATES;
}

constexpr char32_t INVALID = 0xFFFFFFFF;

// Like Next, but tells an invalid sequence from a replacement character that stands in the text.
char32_t Decode(std::string_view text, std::size_t& position) {
    const auto peek = [&]() -> char32_t { return position < text.size() ? static_cast<unsigned char>(text[position]) : 0; };
    const char32_t first = peek();
    ++position;
    if (first < 0x80) return first;
    if (first < 0xC2 || first > 0xF4) return INVALID;

    // The second byte's limits rule out overlong forms, surrogates and numbers beyond the last code point.
    const char32_t second = peek();
    const char32_t least = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
    const char32_t most = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
    if (second < least || second > most) return INVALID;
    ++position;
    char32_t codePoint = first << 6 | (second & 0x3F); // the first byte's mark is still in it; each return masks it off
    if (first < 0xE0) return codePoint & 0x7FF;

    const auto isContinued = [&] {
        const char32_t byte = peek();
        if ((byte & 0xC0) != 0x80) return false;
        ++position;
        codePoint = codePoint << 6 | (byte & 0x3F);
        return true;
    };
    if (!isContinued()) return INVALID;
    if (first < 0xF0) return codePoint & 0xFFFF;
    return isContinued() ? codePoint & 0x1FFFFF : INVALID;
}

// The fixed bits of a three-byte character such as E3 81 82, "あ": 1110xxxx 10xxxxxx 10xxxxxx, the first byte lowest, as they are
// read into a number. The mask has the bits that are not x.
constexpr std::uint64_t THREE_BYTES = 0x8080E0, THREE_BYTES_MASK = 0xC0C0F0;
constexpr std::uint64_t Twice(std::uint64_t three) {
    return three << 24 | three;
}

// Lead bytes of three-byte characters whose second byte has no limits of its own: nearly all that Japanese uses.
bool IsPlainLead(std::uint64_t byte) {
    return byte > 0xE0 && byte < 0xED;
}
bool AreTwoPlainCharacters(std::uint64_t bytes) {
    const bool haveMarks = (bytes & Twice(THREE_BYTES_MASK)) == Twice(THREE_BYTES);
    return haveMarks && IsPlainLead(bytes & 0xFF) && IsPlainLead(bytes >> 24 & 0xFF);
}

} // namespace

char32_t Next(std::string_view text, std::size_t& position) {
    if (position >= text.size()) return 0;
    const char32_t codePoint = Decode(text, position);
    return codePoint == INVALID ? REPLACEMENT : codePoint;
}

void Append(std::string& text, char32_t codePoint) {
    if (codePoint > 0x10FFFF || IsHighSurrogate(codePoint) || IsLowSurrogate(codePoint)) codePoint = REPLACEMENT;
    static constexpr char32_t LEADS[] = {0, 0xC0, 0xE0, 0xF0}; // by how many bytes follow
    const int following = (codePoint >= 0x80) + (codePoint >= 0x800) + (codePoint >= 0x10000);
    text += static_cast<char>(LEADS[following] | codePoint >> 6 * following);
    for (int i = following - 1; i >= 0; --i) text += static_cast<char>(0x80 | (codePoint >> 6 * i & 0x3F));
}

// Takes eight bytes at once while they are ASCII or begin with two Japanese characters, and decodes only what is neither.
bool IsValid(std::string_view text) {
    const auto byte = [text](std::size_t position) { return static_cast<unsigned char>(text[position]); };
    const auto isContinued = [byte](std::size_t position) { return (byte(position) & 0xC0) == 0x80; };
    const std::size_t size = text.size();
    for (std::size_t position = 0; position < size;) {
        while (position + 8 <= size) {
            std::uint64_t eight;
            std::memcpy(&eight, text.data() + position, 8);
            if ((eight & 0x8080808080808080) == 0)
                position += 8; // ASCII
            else if (AreTwoPlainCharacters(eight))
                position += 6;
            else
                break;
        }
        // The same one by one, for what is left of them.
        while (position < size && byte(position) < 0x80) ++position;
        while (position + 3 <= size && IsPlainLead(byte(position)) && isContinued(position + 1) && isContinued(position + 2))
            position += 3;
        if (position < size && Decode(text, position) == INVALID) return false;
    }
    return true;
}

std::string Clean(std::string_view text) {
    if (IsValid(text)) return std::string(text);
    std::string clean;
    for (std::size_t position = 0; position < text.size();) Append(clean, Next(text, position));
    return clean;
}

bool IsWhiteSpace(char32_t codePoint) {
    return (codePoint >= 9 && codePoint <= 13) || codePoint == ' ' || codePoint == 0x85 || codePoint == 0xA0 ||
           codePoint == 0x1680 || (codePoint >= 0x2000 && codePoint <= 0x200A) || codePoint == 0x2028 || codePoint == 0x2029 ||
           codePoint == 0x202F || codePoint == 0x205F || codePoint == 0x3000;
}

std::string_view Trim(std::string_view text) {
    std::size_t first = 0, last = 0;
    for (std::size_t position = 0; position < text.size();) {
        const std::size_t start = position;
        if (IsWhiteSpace(Next(text, position))) continue;
        if (last == 0) first = start;
        last = position;
    }
    return text.substr(first, last - first);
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
        if (codePoint < FIRST_PAIRED) {
            result += static_cast<char16_t>(codePoint);
        } else {
            result += static_cast<char16_t>(HIGH_SURROGATES + ((codePoint - FIRST_PAIRED) >> 10));
            result += static_cast<char16_t>(LOW_SURROGATES + ((codePoint - FIRST_PAIRED) & 0x3FF));
        }
    }
    return result;
}

std::string FromUnits(std::u16string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        char32_t codePoint = text[i];
        const bool isPair = IsHighSurrogate(codePoint) && i + 1 < text.size() && IsLowSurrogate(text[i + 1]);
        if (isPair) codePoint = FIRST_PAIRED + ((codePoint - HIGH_SURROGATES) << 10) + (text[++i] - LOW_SURROGATES);
        Append(result, codePoint);
    }
    return result;
}

} // namespace lumistra::utf8
