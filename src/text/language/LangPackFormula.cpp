// Formulas of language packs: =MID(#12,1,-1)&'s' is the text of record 12 without its last character, and an s behind it.

#include "base/JInteger.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "text/language/LangPackRecord.h"

namespace lumistra::text {

using util::StringUtil;

namespace {

// A few lines that double each other would fill the memory.
constexpr std::size_t MAX_UNITS = 65536;

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

std::string StripSigns(std::string_view token) {
    constexpr std::string_view SIGNS = "()'\""; // a literal loses parentheses, too
    token = utf8::Trim(token);
    const std::size_t first = token.find_first_not_of(SIGNS), last = token.find_last_not_of(SIGNS);
    return first == token.npos ? "" : std::string(token.substr(first, last - first + 1));
}

// The first translated segment of the record that the argument names, or the argument itself.
std::string TextArgument(const std::string& argument, const LangPackRecords& records) {
    std::size_t digits = argument.find('#');
    while (digits != argument.npos && !IsDigit(argument[digits + 1])) digits = argument.find('#', digits + 1);
    if (digits == argument.npos) return argument;
    std::size_t id = 0;
    for (std::size_t i = digits + 1; IsDigit(argument[i]) && id < records.size(); ++i)
        id = id * 10 + static_cast<std::size_t>(argument[i] - '0');
    if (id >= records.size() || !records[id] || records[id]->To->empty()) return argument;
    return records[id]->To->front();
}

std::string Middle(const std::string& token, const LangPackRecords& records) {
    const std::vector<std::string> arguments = StringUtil::Pieces(token, ",");
    if (arguments.size() < 2) throw FormatException("a formula of the language pack lacks its start");
    const std::string text = TextArgument(std::string(utf8::Trim(arguments[0])), records);
    const int length = StringEx::Length(text), start = JInteger::ParseInt(arguments[1]);
    const int begin = start < 0 ? length + start : start - 1;
    int end = length;
    if (arguments.size() > 2) {
        const int count = JInteger::ParseInt(arguments[2]);
        end = utf8::Trim(arguments[2]).starts_with('-') ? length + count : begin + count;
    }
    if (begin < 0 || end < begin || end > length)
        throw OutOfRangeException("a formula of the language pack reaches outside its text");
    return StringEx::SubstringJ(text, begin, end);
}

bool IsMid(std::string_view token) {
    return StringEx::EqualsIgnoreCase(token, "MID");
}

} // namespace

// Collects signs in a token until it means something, and begins the next one. =MID(#12,1,-1)&'s' has the tokens
//     MID           a part of another record follows, up to ")"
//     (#12,1,-1)    this part is added to the result
//     &             a literal follows, up to the "'" that closes it
//     's'           it is added too
// Anything else adds nothing.
std::string EvaluateFormula(std::string_view formula, const LangPackRecords& records) {
    enum class State { Neutral, Literal, Substring } state = State::Neutral;
    std::string result, token;
    std::size_t position = std::min(formula.find_first_not_of('='), formula.size());
    while (position < formula.size()) {
        const char32_t sign = utf8::Next(formula, position);
        if (token.empty() && (sign == ' ' || sign == 0x3000)) continue;
        const bool hasBegun = !token.empty();
        utf8::Append(token, sign);
        if (state == State::Neutral) {
            if (token != "&" && !IsMid(token)) continue;
            state = token == "&" ? State::Literal : State::Substring;
        } else if (hasBegun && sign == (state == State::Literal ? U'\'' : U')')) {
            const std::string content = StripSigns(token);
            result += state == State::Literal ? content : Middle(content, records);
            if (result.size() > MAX_UNITS) throw FormatException("a text of the language pack is too long");
            state = State::Neutral;
        } else {
            continue;
        }
        token.clear();
    }
    return result;
}

} // namespace lumistra::text
