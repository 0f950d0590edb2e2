/*
 * Turns text into whole numbers and fractions, and whole numbers into digits. Decimal text is
 * first trimmed and its sign checked by hand, since std::from_chars accepts neither blanks nor a
 * plus; from_chars then does the conversion. The untouched text travels along beside the trimmed
 * digits, so that errors quote what the caller passed.
 */
#include "base/BoxedNumber.h"

#include "core/Errors.h"

#include <charconv>
#include <iterator>

namespace lumistra {

namespace {

// Of ASCII alone: a text with any other one is no number.
bool IsBlank(char character) {
    return character == ' ' || (character >= '\t' && character <= '\r');
}
bool IsDigit(char character) {
    return character >= '0' && character <= '9';
}

std::string_view WithoutBlanks(std::string_view text) {
    while (!text.empty() && IsBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && IsBlank(text.back())) text.remove_suffix(1);
    return text;
}

[[noreturn]] void ThrowFormat(std::string_view text) {
    throw FormatException("\"" + std::string(text) + "\" is not a number");
}
[[noreturn]] void ThrowOverflow(std::string_view text) {
    throw OverflowException("\"" + std::string(text) + "\" is too large");
}

template <class T>
T ParseWhole(std::string_view digits, int radix, std::string_view text) {
    T value{};
    const char* end = digits.data() + digits.size();
    const auto [stop, error] = std::from_chars(digits.data(), end, value, radix);
    // A bad character wins over a bad size, as from_chars reads to the end of the digits even when
    // they overflow: for std::int8_t "300" is an overflow, but "300x" a format error.
    if (error == std::errc::invalid_argument || stop != end) ThrowFormat(text);
    if (error == std::errc::result_out_of_range) ThrowOverflow(text);
    return value;
}

} // namespace

template <class T>
T ParseInteger(std::string_view text, int radix) {
    if (radix == 16) {
        if (text.starts_with('-')) ThrowFormat(text);
        // Read as unsigned, since the digits are a bit pattern: "FF" as std::int8_t is 255 and
        // becomes -1, while "100" overflows. Nothing is trimmed here, so a blank is a format
        // error.
        return static_cast<T>(ParseWhole<std::make_unsigned_t<T>>(text, 16, text));
    }
    std::string_view digits = WithoutBlanks(text);
    // Without this, dropping the plus would let "+-5" pass as -5.
    if (digits.starts_with("+-")) ThrowFormat(text);
    if (digits.starts_with('+')) digits.remove_prefix(1);
    return ParseWhole<T>(digits, 10, text);
}
// The template bodies are visible only in this file, so a further type needs its own line here to
// link.
template std::int8_t ParseInteger<std::int8_t>(std::string_view, int);
template std::int16_t ParseInteger<std::int16_t>(std::string_view, int);
template std::int32_t ParseInteger<std::int32_t>(std::string_view, int);
template std::int64_t ParseInteger<std::int64_t>(std::string_view, int);

template <class T>
T ParseFraction(std::string_view text) {
    const auto isSign = [](char character) { return character == '-' || character == '+'; };
    std::string_view number = WithoutBlanks(text);
    char sign = '+';
    if (!number.empty() && isSign(number.front())) {
        sign = number.front();
        number.remove_prefix(1);
    } else if (!number.empty() && isSign(number.back())) {
        sign = number.back();
        number.remove_suffix(1);
    }

    std::string plain;
    bool hasDigits = false, hasPoint = false;
    for (const char character : number) {
        // "1,234.5" becomes "1234.5". A comma before the first digit or after the point falls
        // through to the next line and throws.
        if (character == ',' && hasDigits && !hasPoint) continue;
        if (!IsDigit(character) && (character != '.' || hasPoint)) ThrowFormat(text);
        hasDigits |= IsDigit(character);
        hasPoint |= character == '.';
        plain += character;
    }
    if (!hasDigits) ThrowFormat(text);

    T value{};
    // Out of range are numbers that are too large, and those too close to 0.
    if (std::from_chars(plain.data(), plain.data() + plain.size(), value).ec == std::errc::result_out_of_range) {
        // For "0.00…01" both searches stop at index 1, so the result is 0. A "1" with hundreds of
        // zeros gives 0 and npos, an overflow.
        const bool isTiny = plain.find_first_not_of("0") == plain.find('.'); // only zeros before the point
        if (!isTiny) ThrowOverflow(text);
        value = 0;
    }
    return sign == '-' ? -value : value;
}
template float ParseFraction<float>(std::string_view);
template double ParseFraction<double>(std::string_view);

std::string ToDigits(std::int64_t value, int radix) {
    if (radix < 2 || radix > 36) throw ArgumentException("there are no digits of base " + std::to_string(radix));
    // Enough for the longest result: a minus and 64 binary digits. to_chars writes no closing
    // zero, so its end pointer sets the length.
    char digits[65];
    return std::string(digits, std::to_chars(std::begin(digits), std::end(digits), value, radix).ptr);
}

} // namespace lumistra
