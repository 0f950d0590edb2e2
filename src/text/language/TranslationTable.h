#pragma once
// Source texts and their translations. A text is found in each of the forms in which code writes it: with colours in hex or in
// decimal, with its tags closed or left open, with either kind of wave dash. The row
//     <co=FF0000>はい～    <co=FF0000>Yes!
// serves the texts "<co=ff0000>はい～", "<co=255,0,0>はい～</co>" and "<co=255,0,0>はい〜</co>".

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace lumistra::text {

using TextRow = std::vector<std::string>; // the source first, then its translation
using TextRows = std::vector<TextRow>;

struct TextHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
using TextMap = std::unordered_map<std::string, std::string, TextHash, std::equal_to<>>;

class TranslationTable {
public:
    // Passes over rows without a translation. The others get "¥" for the backslash, but not in Japanese: there it is never found.
    TranslationTable(const TextRows& rows, bool isJapanese);
    // Another table with further texts, as they stand. Its own come first.
    TranslationTable(const TranslationTable& table, const TextMap& further);

    // The first row's translation, or none, for a source after YenForBackslash and WithoutPosition, with colours in lower case.
    const std::string* Find(std::string_view source) const;
    std::size_t Size() const { return rows_.size(); }

private:
    void Add(std::string source, const std::string& translation, bool isJapanese);

    TextMap rows_;
};

// The text with the size, colour and style tags closed that it leaves open.
std::string AdjustMacroScope(std::string_view text);
// Without the position tag in front of it.
std::string_view WithoutPosition(std::string_view text);
// "¥" for every backslash.
std::string YenForBackslash(std::string_view text);

} // namespace lumistra::text
