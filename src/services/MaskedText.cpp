#include "services/MaskedText.h"

#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "core/Errors.h"
#include "services/Masked.h"

#include <algorithm>

namespace lumistra {

namespace {

int Position(std::size_t found) {
    return found == std::u16string::npos ? -1 : static_cast<int>(found);
}

// It may lie behind the last unit, where nothing is found.
std::size_t StartOfSearch(int index, int length) {
    CheckIndex(index, length + 1);
    return static_cast<std::size_t>(index);
}

} // namespace

std::string MaskedText::Get() const {
    std::u16string plain = masked_;
    for (char16_t& unit : plain) unit ^= mask_;
    return utf8::FromUnits(plain);
}

void MaskedText::Set(std::string_view text) {
    std::u16string units = utf8::ToUnits(text);
    mask_ = static_cast<char16_t>(NextMask());
    for (char16_t& unit : units) unit ^= mask_;
    masked_ = std::move(units);
}

char16_t MaskedText::CharAt(int index) const {
    CheckIndex(index, Length());
    return masked_[index] ^ mask_;
}

void MaskedText::Generate(std::span<const char16_t> from, std::span<char16_t> to) const {
    CheckRange(0, from.size(), to.size());
    std::ranges::transform(from, to.begin(), [this](char16_t unit) { return Generate(unit); });
}

bool MaskedText::StartsWith(std::string_view prefix, int offset) const {
    return StringEx::StartsWith(Get(), prefix, offset);
}

bool MaskedText::RegionMatches(bool ignoreCase, int offset, std::string_view other, int otherOffset, int length) const {
    const std::string mine = Cut(Get(), offset, offset + length), theirs = Cut(other, otherOffset, otherOffset + length);
    return ignoreCase ? StringEx::EqualsIgnoreCase(mine, theirs) : mine == theirs;
}

int MaskedText::IndexOf(std::string_view text, int fromIndex) const {
    return Position(ToCharArray().find(utf8::ToUnits(text), StartOfSearch(fromIndex, Length())));
}

int MaskedText::LastIndexOf(std::string_view text) const {
    return Position(ToCharArray().rfind(utf8::ToUnits(text)));
}

int MaskedText::IndexOfAny(std::u16string_view units, int fromIndex) const {
    return Position(ToCharArray().find_first_of(units, StartOfSearch(fromIndex, Length())));
}

int MaskedText::LastIndexOfAny(std::u16string_view units) const {
    return Position(ToCharArray().find_last_of(units));
}

void MaskedText::GetChars(int begin, int end, std::span<char16_t> to, int toBegin) const {
    for (int i = begin; i < end; ++i) {
        const long long place = static_cast<long long>(toBegin) + i - begin;
        CheckIndex(place, to.size());
        to[place] = CharAt(i);
    }
}

std::string MaskedText::Cut(std::string_view text, int beginIndex, int endIndex) {
    return StringEx::SubstringJ(text, beginIndex, endIndex);
}

std::string MaskedText::Without(std::string text, int beginIndex, int count) {
    const std::size_t length = Cut(text, beginIndex, beginIndex + count).size();
    return text.erase(Cut(text, 0, beginIndex).size(), length);
}

std::string MaskedText::Pad(std::string_view text, int width, char32_t padding, bool isInFront) {
    std::string fill;
    for (int i = StringEx::Length(text); i < width; ++i) utf8::Append(fill, padding);
    return isInFront ? fill.append(text) : std::string(text) + fill;
}

std::string MaskedText::TrimText(std::string_view text, std::u32string_view signs, bool start, bool end) {
    const auto isTrimmed = [signs](char32_t sign) {
        return signs.empty() ? utf8::IsWhiteSpace(sign) : signs.find(sign) != std::u32string_view::npos;
    };
    const std::u32string plain = utf8::ToCodePoints(text);
    std::size_t first = 0, last = plain.size();
    while (start && first < last && isTrimmed(plain[first])) ++first;
    while (end && last > first && isTrimmed(plain[last - 1])) --last;
    return utf8::FromCodePoints(std::u32string_view(plain).substr(first, last - first));
}

std::string MaskedText::Replaced(std::string_view text, std::string_view from, std::string_view to) {
    return util::StringUtil::Replace(text, from, to);
}

std::u16string MaskedText::Replaced(std::u16string units, char16_t from, char16_t to) {
    std::ranges::replace(units, from, to);
    return units;
}

} // namespace lumistra
