/*
 * Writes whole numbers and fractions as text in the form that a short format names. Both versions
 * of FormatNumber let NumberForm split the format into a letter and a count, make the bare digits,
 * and only then add zeros, commas or decimals to that text. Whole numbers never pass through
 * floating point, so a large one keeps all its digits. An empty format counts as G, which is
 * refused for fractions here, so XNumber::ToString answers those two cases itself.
 */
#include "services/XNumber.h"

#include "base/JInteger.h"
#include "core/Errors.h"

#include <charconv>
#include <iterator>

namespace lumistra {

namespace {

constexpr int MOST_PLACES = 99;

struct NumberForm {
    char letter = 'G';
    int places = -1; // none were given

    explicit NumberForm(std::string_view format) {
        if (format.empty()) return;
        letter = format[0];
        if (format.size() > 1) places = JInteger::ParseInt(format.substr(1));
        if (places < -1 || places > MOST_PLACES) Refuse();
    }
    [[noreturn]] static void Refuse() { throw FormatException("numbers have no such form"); }
};

// The digits with zeros in front, behind the sign.
std::string Filled(std::string digits, int places) {
    // 1 for a minus sign, else 0, so that the zeros go behind it: "-5" with 3 places becomes
    // "-005".
    const std::size_t sign = digits.starts_with('-');
    const std::size_t length = digits.size() - sign, wanted = static_cast<std::size_t>(std::max(0, places));
    return digits.insert(sign, wanted > length ? wanted - length : 0, '0');
}

std::string WithThousands(std::string number) {
    const std::size_t begin = number.starts_with('-');
    // Goes left from the point, or from the end when there is none: "-1234567" becomes
    // "-1234,567", then "-1,234,567". The bound keeps a comma from following the sign, as in
    // "-123".
    for (std::size_t at = std::min(number.size(), number.find('.')); at > begin + 3;) {
        at -= 3;
        number.insert(at, 1, ',');
    }
    return number;
}

std::string WithDecimals(std::string whole, int places) {
    return places == 0 ? whole : whole + "." + std::string(static_cast<std::size_t>(places < 0 ? 2 : places), '0');
}

std::string BitPattern(std::int64_t value, int bytes, bool isSmall) {
    // Shifting by 64 is undefined, hence the separate case for 8 bytes. The mask cuts off the
    // widened sign: -1 in 1 byte gives "ff", not sixteen digits.
    const std::uint64_t mask = bytes == 8 ? ~std::uint64_t(0) : (std::uint64_t(1) << 8 * bytes) - 1;
    char digits[16];
    std::string text(digits,
                     std::to_chars(std::begin(digits), std::end(digits), static_cast<std::uint64_t>(value) & mask, 16).ptr);
    if (isSmall) return text;
    for (char& digit : text) digit = digit >= 'a' ? static_cast<char>(digit - 'a' + 'A') : digit;
    return text;
}

} // namespace

std::string FormatNumber(std::int64_t value, int bytes, std::string_view format) {
    const NumberForm form(format);
    const std::string digits = std::to_string(value);
    switch (form.letter) {
    case 'G': return digits;
    case 'D': return Filled(digits, form.places);
    case 'X':
    case 'x': return Filled(BitPattern(value, bytes, form.letter == 'x'), form.places);
    case 'F': return WithDecimals(digits, form.places);
    case 'N': return WithDecimals(WithThousands(digits), form.places);
    default: NumberForm::Refuse();
    }
}

std::string FormatNumber(double value, std::string_view format) {
    const NumberForm form(format);
    if (form.letter != 'F' && form.letter != 'N') NumberForm::Refuse();
    char digits[512]; // the largest number has 309 of them before the point
    const int places = form.places < 0 ? 2 : form.places;
    const std::string text(digits,
                           std::to_chars(std::begin(digits), std::end(digits), value, std::chars_format::fixed, places).ptr);
    // Infinity and not-a-number come as words, which take no commas.
    return form.letter == 'N' && std::isfinite(value) ? WithThousands(text) : text;
}

} // namespace lumistra
