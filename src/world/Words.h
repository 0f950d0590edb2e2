#pragma once
// Texts without their pictures: the translation of what stands in code in Japanese, and numbers with separators and units.

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

namespace lumistra {

class Words {
public:
    static bool Jp();
    static bool En();

    // Translated, with the placeholders <0>, <1> ... filled from a list that tabs separate, translated as well.
    static std::string LT(std::string_view text);
    static std::string LT(std::string_view text, std::string_view arg);
    static std::string LT(std::string_view text, std::int64_t arg) { return LT(text, std::to_string(arg)); }
    static std::string Replace(std::string_view text, std::string_view arg); // the same without a translation
    static std::string Replace(std::string_view text, std::string_view oldStr, std::string_view newStr);

    static std::string CommaSeparate(std::int64_t value); // 1,234,567
    static std::string Unit(std::int64_t value, bool cs);
    static std::string YearsAndMonths(int months); // "2年3ヶ月", "2 yr 3 mo"; without what is 0
    static std::string Comma(std::int64_t value) { return CommaSeparate(value); }
    // Filled up in front to len bytes; nothing is cut.
    static std::string Format(std::string_view str, int len, char32_t padding = ' ');
    static std::string Format(std::int64_t v, int len, char32_t padding = ' ') { return Format(std::to_string(v), len, padding); }

    // Money, in every language without "円", and tens of thousands as thousands: "120k". Other units stay.
    static std::string YEN(std::string_view text, std::int64_t value, bool comma = true);
    static std::string YEN(std::int64_t value, std::string_view text, bool comma = true) { return YEN(text, value, comma); }
    static std::string YEN(std::int64_t value) { return YEN("円", value, true); }
    static std::string YEN(std::int64_t value, std::same_as<bool> auto comma) { return YEN("円", value, comma); }
    static std::string UNI(std::string_view text, std::int64_t value, bool comma = true); // a count; only Japanese shows its unit
};

} // namespace lumistra
