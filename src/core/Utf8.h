#pragma once
// Text is UTF-8 in std::string everywhere. These functions take it apart and put it together.

#include <optional>
#include <string>
#include <string_view>

namespace lumistra {

// Only where a missing text differs from an empty one.
using OptText = std::optional<std::string>;

namespace utf8 {

constexpr char32_t REPLACEMENT = 0xFFFD;

// The code point at position, which moves behind it. An invalid sequence gives REPLACEMENT and is passed over as far as
// it is invalid. Past the end it gives 0.
char32_t Next(std::string_view text, std::size_t& position);
void Append(std::string& text, char32_t codePoint);
bool IsValid(std::string_view text);
// The text with every invalid sequence replaced.
std::string Clean(std::string_view text);

// Blanks of every kind, the wide one of Japanese texts too. Trim takes them from both ends.
bool IsWhiteSpace(char32_t codePoint);
std::string_view Trim(std::string_view text);

std::u32string ToCodePoints(std::string_view text);
std::string FromCodePoints(std::u32string_view text);
std::u16string ToUnits(std::string_view text);
std::string FromUnits(std::u16string_view text);

} // namespace utf8
} // namespace lumistra
