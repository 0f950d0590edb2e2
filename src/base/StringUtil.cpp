/*
 * Decodes bytes of uncertain encoding, splits texts, resolves backslash escapes and fills numbered
 * placeholders. Split is the base for SplitIntegers and for the Replace that takes arguments, and
 * it uses Escape and Trim on its pieces. Apart from the switch SanSanRemove, which that Replace
 * reads, the functions share no state.
 */
#include "base/StringUtil.h"

#include "base/Hooks.h"
#include "base/JInteger.h"
#include "core/Array.h"

namespace lumistra::util {

namespace {

constexpr std::string_view BYTE_ORDER_MARK = "\uFEFF";

// The text, where the bytes are Shift_JIS and not UTF-8. Bytes that end within a character count as damaged UTF-8.
std::optional<std::string> ReadShiftJis(std::span<const std::uint8_t> bytes) {
    // Valid UTF-8 takes precedence, so plain ASCII, which is valid in both encodings, is never
    // treated as Shift_JIS.
    if (utf8::IsValid(AsText(bytes))) return std::nullopt;
    try {
        return JString::GetSJIS(bytes, 0, static_cast<int>(bytes.size()));
    } catch (const OutOfRangeException&) {
        return std::nullopt;
    }
}

bool EndsWithOddBackslashes(std::string_view text) {
    // With nothing but backslashes, other is npos and other + 1 wraps to 0, so the whole length is
    // counted. An odd count means that the last backslash escapes what follows; an even count is
    // made of escaped backslashes only.
    const std::size_t other = text.find_last_not_of('\\');
    return (text.size() - (other + 1)) % 2 == 1;
}

// The second of two honorifics in a row is one too many: さんさん becomes さん, さん</co>さん becomes さん</co>.
constexpr std::string_view SAN = "さん", COLOR_END = "</co>";

std::size_t FindSecondSan(std::string_view text, std::size_t from) {
    for (std::size_t first = text.find(SAN, from); first != text.npos; first = text.find(SAN, first + 1)) {
        std::size_t second = first + SAN.size();
        // The position returned lies behind the colour end, so erasing there removes only the
        // honorific and leaves the markup whole.
        if (text.substr(second).starts_with(COLOR_END)) second += COLOR_END.size();
        if (text.substr(second).starts_with(SAN)) return second;
    }
    return text.npos;
}

bool HasSecondSan(std::string_view text) {
    return FindSecondSan(text, 0) != text.npos;
}

std::string WithoutSecondSans(std::string text) {
    for (std::size_t second = 0; (second = FindSecondSan(text, second)) != text.npos;) text.erase(second, SAN.size());
    return text;
}

} // namespace

// Read anew for each argument, so a change during a Replace can affect the arguments still to
// come.
std::atomic<bool> StringUtil::SanSanRemove{false};

const char* StringUtil::GetCode(std::span<const std::uint8_t> bytes) {
    return ReadShiftJis(bytes) ? "Shift_JIS" : "UTF-8";
}
std::string StringUtil::GetString(std::span<const std::uint8_t> bytes) {
    std::string_view text = AsText(bytes);
    // A byte order mark is dropped only from valid UTF-8. JString::New is evaluated even when
    // Shift_JIS succeeds, as value_or takes a finished value.
    if (!utf8::IsValid(text)) [[unlikely]]
        return ReadShiftJis(bytes).value_or(JString::New(bytes));
    if (text.starts_with(BYTE_ORDER_MARK)) text.remove_prefix(BYTE_ORDER_MARK.size());
    return std::string(text);
}

std::vector<std::string> StringUtil::Split(std::string_view text, std::string_view separator, bool trim, bool excludeZeroLength,
                                           bool escape) {
    std::vector<std::string> pieces;
    // An empty text has no pieces, whatever excludeZeroLength says. An empty separator, in
    // contrast, gives the whole text as one piece.
    if (text.empty()) return pieces;
    std::string piece; // grows over several parts where the separators between them are escaped
    for (bool isLast = false; !isLast;) {
        const std::size_t end = separator.empty() ? text.npos : text.find(separator);
        isLast = end == text.npos;
        const std::string_view part = text.substr(0, end);
        if (!isLast) text.remove_prefix(end + separator.size());
        if (escape && !isLast && EndsWithOddBackslashes(part)) {
            piece.append(part.substr(0, part.size() - 1)).append(separator);
            continue;
        }
        piece += part;
        // Done once the piece is complete and before trimming, so tabs and line breaks written as
        // escapes at its ends are trimmed too.
        if (escape) piece = Escape(piece);
        if (trim) piece = Trim(piece);
        if (!piece.empty() || !excludeZeroLength) pieces.push_back(std::move(piece));
        // Gives the string a known state after the move, and empties it when the piece was left
        // out.
        piece.clear();
    }
    return pieces;
}

// Keeps every piece as it is and returns one empty piece for an empty text, where Split returns
// none. The separator must not be empty, since it would be found at 0 again and again and the loop
// would not end.
std::vector<std::string> StringUtil::Pieces(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + separator.size()))
        pieces.emplace_back(text.substr(0, end));
    pieces.emplace_back(text);
    return pieces;
}

std::string StringUtil::WithoutReturns(std::string_view text) {
    std::string result(text);
    std::erase(result, '\r');
    return result;
}

std::string StringUtil::Unquoted(std::string_view text) {
    const std::size_t first = text.find_first_not_of('"');
    // Removes all quotes at both ends but none inside: ""a"b" becomes a"b.
    return first == text.npos ? "" : std::string(text.substr(first, text.find_last_not_of('"') - first + 1));
}

std::string_view StringUtil::Trim(std::string_view text) {
    // Without the cast, bytes of characters beyond ASCII would be negative where char is signed,
    // and would count as blank. The result is a view into the caller's text and must not outlive
    // it.
    const auto isBlank = [](char character) { return static_cast<unsigned char>(character) <= ' '; };
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    return text;
}

std::vector<std::int32_t> StringUtil::SplitIntegers(std::string_view text, std::string_view separator) {
    std::vector<std::int32_t> numbers;
    for (const std::string& piece : Split(text, separator, true)) numbers.push_back(JInteger::ParseInt(piece));
    return numbers;
}

std::string StringUtil::Escape(std::string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) {
        if (text[i] != '\\') {
            result += text[i++];
            continue;
        }
        // Reads a whole character after the backslash, so an unknown escape disappears completely,
        // without leaving stray bytes of a longer character.
        switch (utf8::Next(text, ++i)) {
        case U't': result += '\t'; break;
        case U'n': result += '\n'; break;
        case U'\\': result += '\\'; break;
        default: break;
        }
    }
    return result;
}

std::string StringUtil::Replace(std::string_view text, std::string_view oldText, std::string_view newText) {
    std::string result;
    // New text goes to result and is not searched again, so newText may contain oldText. An empty
    // oldText skips the loop, as it would match forever.
    while (!oldText.empty()) {
        const std::size_t found = text.find(oldText);
        if (found == text.npos) break;
        result.append(text.substr(0, found)).append(newText);
        text.remove_prefix(found + oldText.size());
    }
    return result.append(text);
}

std::string StringUtil::Replace(std::string_view text, std::string_view arguments) {
    std::string result(text);
    if (text.find('<') == text.npos) return result;
    int number = 0;
    // Empty arguments are kept because the position gives the number: in "a\t\tc" the c belongs to
    // <2>. Each replacement works on the result so far, so a later argument also fills a
    // placeholder brought in by an earlier one.
    for (const std::string& argument : Split(arguments, "\t", false, false, false)) {
        const std::string placeholder = "<" + std::to_string(number++) + ">";
        if (result.find(placeholder) == result.npos) continue;
        const std::string translation = TranslateText(argument, false);
        // Only honorifics that meet now are one too many, not those that were written so.
        const bool mayShorten = SanSanRemove && !HasSecondSan(result) && !HasSecondSan(translation);
        result = Replace(result, placeholder, translation);
        // With the switch on, "<0>さん" and the translation "Aさん" first give "Aさんさん" and then "Aさん".
        if (mayShorten) result = WithoutSecondSans(std::move(result));
    }
    return result;
}

// The width counts UTF-8 bytes, and a longer text is not cut. The flag left puts the text first
// and the filling behind it.
std::string StringUtil::FormatString(std::string_view text, int width, char32_t padding, bool left) {
    const std::string unit = JString::ValueOf(padding);
    std::string fill;
    while (static_cast<int>(text.size() + fill.size()) < width) fill += unit;
    return left ? std::string(text) + fill : fill + std::string(text);
}

std::string StringUtil::ToWideString(std::string_view text) {
    std::string wide;
    for (std::size_t position = 0; position < text.size();) {
        const char32_t character = utf8::Next(text, position);
        // The full-width forms follow the order of ASCII at a fixed distance: A, 0x41, becomes
        // 0xFF21. The space lies outside the range and stays narrow.
        utf8::Append(wide, character >= 0x21 && character <= 0x7E ? character + 0xFEE0 : character);
    }
    return wide;
}

} // namespace lumistra::util
