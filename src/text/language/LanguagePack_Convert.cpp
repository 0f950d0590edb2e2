// What a pack does to the game's text resources, and what it tells about itself.

#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "text/language/Language.h"
#include "text/language/LanguagePack.h"

#include <algorithm>

namespace lumistra {

using util::StringUtil;

namespace {

// A separator behind a backslash does not cut. In a line that has one, an empty end is no segment.
std::vector<std::string> Segments(const std::string& line, const std::string& separator) {
    if (line.find("\\" + separator) == line.npos) return StringUtil::Pieces(line, separator);
    std::vector<std::string> segments;
    std::size_t start = 0;
    for (std::size_t i = line.find(separator); i != line.npos; i = line.find(separator, i + separator.size())) {
        // The backslash stays in the segment, so that joining gives it back: a\,b,c cut at the
        // comma yields a\,b and c.
        if (i > 0 && line[i - 1] == '\\') continue;
        segments.push_back(line.substr(start, i - start));
        start = i + separator.size();
    }
    if (start < line.size()) segments.push_back(line.substr(start));
    return segments;
}

// What a header line holds between the outermost quotes around it.
std::string_view BetweenQuotes(std::string_view text) {
    const std::string_view trimmed = utf8::Trim(text);
    // A lone quote is both front and back, hence the size check. Unquoted text comes back
    // untrimmed.
    const bool isQuoted = trimmed.size() >= 2 && trimmed.front() == '"' && trimmed.back() == '"';
    return isQuoted ? trimmed.substr(1, trimmed.size() - 2) : text;
}

std::string FirstVersion(std::string_view text) {
    constexpr std::string_view SIGNS = "0123456789.";
    const std::size_t first = text.find_first_of(SIGNS);
    if (first == text.npos) return {};
    // "1.19 - Do not change" gives 1.19. If the signs run to the end, npos minus first is larger
    // than the rest and substr stops at the end.
    return std::string(text.substr(first, text.find_first_not_of(SIGNS, first) - first));
}

} // namespace

OptBytes LanguagePack::Convert(std::string_view file, std::span<const std::uint8_t> data, const LangPackFormats& formats) const {
    const std::string name = StringUtil::WithoutReturns(file); // lists of names may have Windows line ends
    if (!name.ends_with(".txt")) return std::nullopt;
    const std::size_t folder = name.rfind('/') + 1; // 0 without a folder
    // Data/Item.txt gives item: 13 signs less 5 for the folder and 4 for the ending. As .txt holds
    // no slash, the length cannot fall below 0.
    const std::string key = StringEx::ToLowerCase(std::string_view(name).substr(folder, name.size() - folder - 4));
    const auto index = lines_.find(key);
    const auto format = formats.find(key);
    // Both are needed: the positions say what to replace, the format how the file is cut.
    if (index == lines_.end() || format == formats.end()) return std::nullopt;

    std::vector<std::string> lines = StringUtil::Pieces(StringUtil::GetString(data), format->second.LineCode);
    // Text and template may differ in length; lines beyond the shorter one stay as they are, as do
    // lines without records.
    for (std::size_t i = 0; i < std::min(lines.size(), index->second.size()); ++i)
        if (!index->second[i].empty()) lines[i] = ConvertLine(lines[i], index->second[i], format->second.SegCode);
    std::string result = lines.front();
    for (std::size_t i = 1; i < lines.size(); ++i) result += format->second.LineCode + lines[i];
    return StringEx::GetBytes(result);
}

// From the right to the left, so that a translation with more or fewer segments moves nothing that is still to come.
std::string LanguagePack::ConvertLine(const std::string& line, const std::vector<RecordPosition>& positions,
                                      const std::string& separator) const {
    std::vector<std::string> segments = Segments(line, separator);
    // With records at segments 1 and 3, putting two for one at 1 first would shift the other to 4.
    for (auto position = positions.rbegin(); position != positions.rend(); ++position) {
        const LangPackRecord& record = *position->Record;
        if (record.To->empty()) continue;
        const std::size_t first = static_cast<std::size_t>(position->Segment), end = first + record.From.size();
        // Checked before erase, which must not be given a range beyond the end.
        if (end > segments.size()) throw OutOfRangeException("the language template does not fit its text");
        // The insertion uses the iterator that erase returns, as older ones from there on are no
        // longer valid.
        const auto behind = segments.erase(segments.begin() + static_cast<std::ptrdiff_t>(first),
                                           segments.begin() + static_cast<std::ptrdiff_t>(end));
        segments.insert(behind, record.To->begin(), record.To->end());
    }
    std::string result;
    for (std::size_t i = 0; i < segments.size(); ++i) result += (i ? separator : "") + segments[i];
    return result;
}

LanguagePackInfo LanguagePack::ReadInfo(std::span<const std::uint8_t> data) {
    LanguagePackInfo info;
    // Pairs go first: turning single returns into breaks before that would leave an empty line
    // after each pair, and the loop stops at a line without a comma.
    std::string source = StringUtil::Replace(text::ReadPack(data), "\r\n", "\n");
    std::replace(source.begin(), source.end(), '\r', '\n');
    for (const std::string& line : StringUtil::Pieces(source, "\n")) {
        // Cut at the first comma, so a value may hold further ones.
        const std::size_t comma = line.find(',');
        if (comma == line.npos) break;
        const std::string_view whole = line;
        const std::string key = StringEx::ToLowerCase(utf8::Trim(BetweenQuotes(whole.substr(0, comma)))),
                          value(BetweenQuotes(whole.substr(comma + 1)));
        if (!key.starts_with('@')) break;
        if (key == "@title") info.Title = value;
        if (key == "@scale") info.Scale = value;
        if (key == "@appli") info.Appli = value;
        if (const std::string version = FirstVersion(value); key == "@version" && !version.empty()) info.Version = version;
        if (key == "@language") info.Code = CleanCode(value);
    }
    // Waits for the end because the code may come after the title; a title known for the code
    // beats the pack's own.
    info.Title = Language::GetTitle(info.Code).value_or(info.Title);
    info.Author = "Omvara"; // whoever made it
    return info;
}

} // namespace lumistra
