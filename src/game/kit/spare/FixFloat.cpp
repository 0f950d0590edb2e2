/*
 * Calculates with decimal fractions packed into 64 bits. Add, Sub, Mul and Div first bring both
 * operands over one denominator through Pair, work on the numerators and pack the result again.
 * Results are not reduced, so denominators stay or grow: a chain of products uses up the 32 bits
 * quickly.
 */
#include "game/kit/spare/FixFloat.h"

#include "base/JInteger.h"

#include <charconv>
#include <iterator>
#include <string>

namespace lumistra {

namespace {

struct Fraction {
    std::int32_t numerator, denominator;
};
std::int64_t Pack(std::int32_t numerator, std::int32_t denominator) {
    return BitUtil::Join(numerator, denominator);
}
Fraction Unpack(std::int64_t value) {
    const auto [high, low] = BitUtil::Split(value);
    // A bare 7 becomes 70 over 10. ToFloat and SplitValue do not come through here and treat a
    // missing denominator in their own way.
    return low == 0 ? Fraction{high * 10, 10} : Fraction{high, low}; // without a denominator it counts as whole here
}

// Both over the same power of ten.
struct Pair {
    std::int32_t first, second, denominator;

    Pair(std::int64_t value1, std::int64_t value2) {
        Fraction a = Unpack(value1), b = Unpack(value2);
        // At most one of the two loops runs. 1.5 and 2.25 arrive as 15/10 and 225/100, and the
        // first becomes 150/100. They meet only because denominators are powers of ten.
        for (; a.denominator < b.denominator; a.denominator *= 10) a.numerator *= 10;
        for (; b.denominator < a.denominator; b.denominator *= 10) b.numerator *= 10;
        first = a.numerator;
        second = b.numerator;
        denominator = a.denominator;
    }
};

} // namespace

std::int64_t FixFloat::FloatToLong(float value) {
    char text[64]; // more than the longest has
    std::string digits(text, std::to_chars(text, std::end(text), value, std::chars_format::fixed).ptr);
    if (digits.find('.') == digits.npos) digits += ".0";
    const auto point = digits.find('.');
    // One zero for each digit behind the point, counted before the point is erased: "12.5" gives
    // 10 and then 125.
    const std::int32_t denominator = JInteger::ParseInt("1" + std::string(digits.size() - point - 1, '0'));
    return Pack(JInteger::ParseInt(digits.erase(point, 1)), denominator);
}
float FixFloat::ToFloat(std::int64_t value) {
    const auto [numerator, denominator] = BitUtil::Split(value);
    return numerator == 0 || denominator == 0 ? 0 : static_cast<float>(numerator) / static_cast<float>(denominator);
}
std::array<std::int32_t, 2> FixFloat::SplitValue(std::int64_t value) {
    const auto [numerator, denominator] = BitUtil::Split(value);
    if (denominator == 0) return {0, numerator};
    // Both parts carry the sign: -15/10 gives -1 and -5.
    return {numerator / denominator, numerator % denominator};
}

std::int64_t FixFloat::Add(std::int64_t value1, std::int64_t value2) {
    const Pair pair(value1, value2);
    return Pack(pair.first + pair.second, pair.denominator);
}
std::int64_t FixFloat::Sub(std::int64_t value1, std::int64_t value2) {
    const Pair pair(value1, value2);
    return Pack(pair.first - pair.second, pair.denominator);
}
std::int64_t FixFloat::Mul(std::int64_t value1, std::int64_t value2) {
    const Pair pair(value1, value2);
    // 1.5 by 2.25 is 150 * 225 over 100 * 100, that is 33750/10000.
    return Pack(pair.first * pair.second, pair.denominator * pair.denominator);
}
std::int64_t FixFloat::Div(std::int64_t value1, std::int64_t value2) {
    const Pair pair(value1, value2);
    // The equal denominators cancel out: 3.75 by 1.5 is 375 / 150, cut to 2 and stored over 1.
    return Pack(pair.second == 0 ? 0 : pair.first / pair.second, 1);
}

} // namespace lumistra
