/*
 * Reads a text of keys and values into a map and hands the values out as texts or numbers. The
 * constructor calls GetBundleString twice for each pair, and the position that one call returns is
 * where the next begins, until it is -1. The getters without a default throw when a key is
 * missing; those with one build on them or look the key up themselves.
 */
#include "app/Bundle.h"

#include "base/JDouble.h"
#include "base/StringUtil.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

namespace {

constexpr std::string_view WIDE_BLANK = "\u3000";

// The length in bytes of the separator at the position, or 0.
std::size_t SeparatorAt(std::string_view text, std::size_t position) {
    // The position has to lie inside the text. The wide blank takes three bytes in UTF-8, so
    // callers must step by the returned length and not by one.
    if (std::string_view(" ,=").find(text[position]) != std::string_view::npos) return 1;
    return text.substr(position).starts_with(WIDE_BLANK) ? WIDE_BLANK.size() : 0;
}

// A missing key ends here as well, since GetString throws for it.
template <class Number, class Read>
Number ReadOr(Number defaultValue, const Read& read) {
    try {
        return read();
    } catch (const Exception&) {
        return defaultValue;
    }
}

} // namespace

// A blank behind the last quote gives one more pair, of empty texts.
Bundle::Bundle(std::string_view data) {
    int position = 0;
    // Runs at least once, so an empty text gives one pair of empty texts. A key at the very end
    // gets an empty value, and a key that comes twice keeps the later one.
    do {
        std::string key, value;
        position = GetBundleString(data, position, key);
        position = GetBundleString(data, position, value);
        data_[key] = std::move(value);
    } while (position != -1);
}

// A quote may stand anywhere among the separators before a token: = "value" and ="value" are the same.
int Bundle::GetBundleString(std::string_view src, int index, std::string& result) {
    result.clear();
    if (index < 0 || static_cast<std::size_t>(index) >= src.size()) return -1;

    auto begin = static_cast<std::size_t>(index);
    bool isQuoted = false;
    // In a=1,b="x y" the calls return 2, 4, 6 and -1. An opening quote is no separator and counts
    // as one byte. Separators right behind it are skipped too, so " x" in quotes gives x.
    for (; begin < src.size(); begin += std::max<std::size_t>(SeparatorAt(src, begin), 1)) {
        const bool isOpening = src[begin] == '"' && !isQuoted;
        if (!isOpening && SeparatorAt(src, begin) == 0) break;
        isQuoted |= isOpening;
    }
    // Writers mark only quotes, so that a backslash before one always belongs to it.
    std::size_t end = begin;
    // Inside quotes separators belong to the text. The look at the byte before is within bounds,
    // because an opening quote has already been passed.
    const auto isEnd = [&] { return isQuoted ? src[end] == '"' && src[end - 1] != '\\' : SeparatorAt(src, end) != 0; };
    while (end < src.size() && !isEnd()) ++end;
    result = util::StringUtil::Replace(util::StringUtil::Replace(src.substr(begin, end - begin), "\\\"", "\""), "\\\\", "\\");
    // Steps over the closing quote or a single separator; the next call skips the rest.
    if (end < src.size()) end += std::max<std::size_t>(SeparatorAt(src, end), 1);
    return end < src.size() ? static_cast<int>(end) : -1;
}

std::vector<std::string> Bundle::Keys() const {
    std::vector<std::string> keys;
    for (const auto& entry : data_) keys.push_back(entry.key);
    return keys;
}

const std::string& Bundle::GetString(std::string_view key) const {
    const std::string* value = data_.Find(key);
    if (!value) throw Exception();
    return *value;
}
std::string Bundle::GetString(std::string_view key, std::string_view defaultValue) const {
    const std::string* value = data_.Find(key);
    return value ? *value : std::string(defaultValue);
}
float Bundle::GetFloat(std::string_view key) const {
    const std::string text(utf8::Trim(GetString(key)));
    // Without an exponent the position becomes the length of the text and the power 0. For 1.5e2
    // it is 3, which leaves 1.5 times 100, or 150.
    const std::size_t exponent = std::min(text.find_first_of("eE"), text.size());
    const int power = exponent < text.size() ? JInteger::ParseInt(text.substr(exponent + 1)) : 0;
    return static_cast<float>(JDouble::ParseDouble(text.substr(0, exponent)) * std::pow(10.0, power));
}
std::int32_t Bundle::GetInt(std::string_view key, std::int32_t defaultValue) const {
    return ReadOr(defaultValue, [&] { return GetInt(key); });
}
std::int64_t Bundle::GetLong(std::string_view key, std::int64_t defaultValue) const {
    return ReadOr(defaultValue, [&] { return GetLong(key); });
}
float Bundle::GetFloat(std::string_view key, float defaultValue) const {
    return ReadOr(defaultValue, [&] { return GetFloat(key); });
}

} // namespace lumistra
