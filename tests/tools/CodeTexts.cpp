/*
 * Scans C++ source sign by sign and collects the string literals that hold Japanese, each with the
 * line on which it begins. Read picks a step for each position: it skips line comments and
 * directives, reads character literals without keeping them, and hands string literals to
 * AddLiteral and the rest to AddSign. AddSign gathers the words of the statement so far, by which
 * IsShown later decides whether a literal counts. The steps move on through MoveTo, so that the
 * line count stays right.
 */
#include "tests/tools/CodeTexts.h"

#include "core/Utf8.h"

#include <algorithm>

namespace lumistra::test {

namespace {

bool IsJapanese(std::string_view text) {
    constexpr char32_t BULLET = 0x30FB; // English lists have it, too
    const std::u32string signs = utf8::ToCodePoints(text);
    return std::any_of(signs.begin(), signs.end(), [](char32_t sign) {
        return (sign >= 0x3040 && sign <= 0x30FF && sign != BULLET) || (sign >= 0x4E00 && sign <= 0x9FFF) ||
               (sign >= 0xFF61 && sign <= 0xFF9F);
    });
}

class Reader {
public:
    explicit Reader(std::string_view code) : code_(code) {}

    std::vector<CodeText> Read() {
        while (at_ < code_.size()) {
            // Without a further line break find gives npos, which MoveTo cuts to the end of the
            // code. isJoined_ stays as it is, so a comment between two literals does not part
            // them.
            if (Starts("//") || Starts("#"))
                MoveTo(code_.find('\n', at_));
            else if (code_[at_] == '\'' && !IsWordSign(Before()))
                ReadLiteral('\'');
            else if (code_[at_] == '"')
                AddLiteral();
            else
                AddSign();
        }
        return std::move(texts_);
    }

private:
    static bool IsWordSign(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }
    bool Starts(std::string_view word) const { return code_.substr(at_).starts_with(word); }
    char Before() const { return at_ == 0 ? ' ' : code_[at_ - 1]; }
    void MoveTo(std::size_t to) {
        to = std::min(to, code_.size());
        line_ +=
            static_cast<int>(std::count(code_.begin() + static_cast<long>(at_), code_.begin() + static_cast<long>(to), '\n'));
        at_ = to;
    }

    void AddSign() {
        const char c = code_[at_];
        const bool isEnd = c == ';' || c == '{' || c == '}';
        statement_ = isEnd ? "" : statement_ + c;
        // White space keeps the join, and another sign ends it: "a" "b" can be one text, but the
        // comma in "a", "b" parts them.
        isJoined_ &= std::isspace(static_cast<unsigned char>(c)) != 0;
        MoveTo(at_ + 1);
    }

    void AddLiteral() {
        const bool isWide = Before() == 'u' || Before() == 'U'; // a table of characters
        const int line = line_;
        const std::string text = ReadLiteral('"');
        // The join is set only after a text was added, so back() exists here. The continuation is
        // taken even when it holds no Japanese itself.
        if (isJoined_)
            texts_.back().text += text;
        else if (!isWide && IsShown() && IsJapanese(text))
            texts_.push_back({text, line});
        else
            return;
        isJoined_ = true;
    }

    std::string ReadLiteral(char end) {
        std::string text;
        for (MoveTo(at_ + 1); at_ < code_.size() && code_[at_] != end; MoveTo(at_ + 1)) {
            if (code_[at_] != '\\') {
                text += code_[at_];
                continue;
            }
            MoveTo(at_ + 1);
            text += code_[at_] == 'n' ? '\n' : code_[at_] == 't' ? '\t' : code_[at_];
        }
        MoveTo(at_ + 1);
        return text;
    }

    bool IsShown() const {
        for (const char* word : {"throw ", "Exception(", "Log::", "LogTime(", "apanese ?", "apanese() ?"})
            if (statement_.find(word) != statement_.npos) return false;
        return true;
    }

    const std::string_view code_;
    std::size_t at_ = 0;
    int line_ = 1;
    std::string statement_; // so far, without its literals
    bool isJoined_ = false; // the next literal continues the last text
    std::vector<CodeText> texts_;
};

} // namespace

std::vector<CodeText> FindCodeTexts(std::string_view code) {
    return Reader(code).Read();
}

} // namespace lumistra::test
