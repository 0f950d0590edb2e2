#pragma once
// Masked texts of the framework's own records, with every operation that a plain text has. Letters are mapped and texts are
// ordered alike on every machine, so a language that is given changes nothing.

#include "base/JLocale.h"
#include "base/Normalizer.h"
#include "core/Array.h"
#include "core/Utf8.h"
#include "services/MaskedArrays.h"
#include "services/MaskedText.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

enum class ComparisonType { Exact, IgnoreCase };
enum class SplitOptions { None, RemoveEmpty };

class XString final : public MaskedTextOf<XString>, public MaskedArrays<std::optional<XString>, OptText> {
public:
    using MaskedTextOf::MaskedTextOf;
    XString(char16_t unit, int count) : MaskedTextOf(std::u16string(static_cast<std::size_t>(count), unit)) {}
    XString(std::u16string_view units, int startIndex, int length) : MaskedTextOf(JString::ValueOf(units, startIndex, length)) {}

    using MaskedTextOf::ValueOf;
    static std::optional<XString> ValueOf(const OptBytes& bytes); // UTF-8; a byte-order mark stays

    std::string Value() const { return Get(); }
    void SetValue(std::string_view text) { Set(text); }
    using MaskedTextOf::ToString;
    std::string ToString(const JLocale&) const { return Get(); }

    // --- Comparing

    using MaskedTextOf::EndsWith;
    using MaskedTextOf::Equals;
    using MaskedTextOf::StartsWith;
    bool Equals(std::string_view text, ComparisonType comparison) const;
    bool StartsWith(std::string_view text, ComparisonType comparison) const;
    bool StartsWith(std::string_view text, bool ignoreCase, const JLocale&) const { return StartsWith(text, Case(ignoreCase)); }
    bool EndsWith(std::string_view text, ComparisonType comparison) const;
    bool EndsWith(std::string_view text, bool ignoreCase, const JLocale&) const { return EndsWith(text, Case(ignoreCase)); }

    // --- Searching among count units: from startIndex on, or up to and with it. What is found lies wholly among them.

    using MaskedTextOf::IndexOf;
    using MaskedTextOf::IndexOfAny;
    using MaskedTextOf::LastIndexOf;
    using MaskedTextOf::LastIndexOfAny;
    int IndexOf(char16_t unit, int startIndex, int count) const;
    int IndexOf(std::string_view text, int startIndex, int count, ComparisonType comparison = ComparisonType::Exact) const;
    int IndexOf(std::string_view text, int startIndex, ComparisonType comparison) const {
        return IndexOf(text, startIndex, Length() - startIndex, comparison);
    }
    int IndexOf(std::string_view text, ComparisonType comparison) const { return IndexOf(text, 0, comparison); }
    int IndexOfAny(std::u16string_view anyOf, int startIndex, int count) const;

    int LastIndexOf(char16_t unit, int startIndex, int count) const;
    int LastIndexOf(std::string_view text, int startIndex, int count, ComparisonType comparison = ComparisonType::Exact) const;
    int LastIndexOf(std::string_view text, int startIndex, ComparisonType comparison = ComparisonType::Exact) const {
        return LastIndexOf(text, startIndex, startIndex + 1, comparison);
    }
    int LastIndexOf(std::string_view text, ComparisonType comparison) const {
        return LastIndexOf(text, Length() - 1, comparison);
    }
    int LastIndexOfAny(std::u16string_view anyOf, int startIndex) const {
        return LastIndexOfAny(anyOf, startIndex, startIndex + 1);
    }
    int LastIndexOfAny(std::u16string_view anyOf, int startIndex, int count) const;

    // --- Other texts

    XString Normalize(NormalizationForm form = NormalizationForm::C) const { return XString(Normalizer::Normalize(Get(), form)); }
    bool IsNormalized(NormalizationForm form = NormalizationForm::C) const { return Normalize(form) == *this; }
    XString ToLower() const { return ToLowerCase(); }
    XString ToLower(const JLocale&) const { return ToLowerCase(); }
    XString ToLowerInvariant() const { return ToLowerCase(); }
    XString ToUpper() const { return ToUpperCase(); }
    XString ToUpper(const JLocale&) const { return ToUpperCase(); }
    XString ToUpperInvariant() const { return ToUpperCase(); }

    // At every one of the separators; without any, at white space. At most count parts, the last with all that is left: "a,b,c"
    // in two parts is "a" and "b,c".
    static constexpr int ALL = 0x7FFFFFFF;
    std::vector<XString> Split(std::span<const std::string> separators, int count, SplitOptions options) const;
    std::vector<XString> Split(std::span<const std::string> separators, SplitOptions options) const {
        return Split(separators, ALL, options);
    }
    std::vector<XString> Split(std::u32string_view separators, int count, SplitOptions options = SplitOptions::None) const;
    std::vector<XString> Split(std::u32string_view separators, SplitOptions options = SplitOptions::None) const {
        return Split(separators, ALL, options);
    }

    // --- Units

    void CopyTo(int sourceIndex, std::span<char16_t> destination, int destinationIndex, int count) const {
        GetChars(sourceIndex, sourceIndex + count, destination, destinationIndex);
    }
    using MaskedTextOf::ToCharArray;
    std::u16string ToCharArray(int startIndex, int length) const;
    std::u16string GetEnumerator() const { return ToCharArray(); } // to walk through

    int GetHashCode() const;
    static constexpr int GetTypeCode() { return 18; } // of texts, among the platform's kinds of values

private:
    static ComparisonType Case(bool isIgnored) { return isIgnored ? ComparisonType::IgnoreCase : ComparisonType::Exact; }
};

} // namespace lumistra
