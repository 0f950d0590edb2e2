/*
 * Parses language packs and their template into records that are found by number. ReadPack decodes
 * the saved bytes, NextEntry walks through the entries with a position that its caller keeps, and
 * ReadLangPackRecords collects the translations in To. LangPackTemplate::Read fills the other
 * side, From and the positions, and also groups the records by file. NameElement stands apart and
 * splits a numbering from the end of a name.
 */
#include "text/language/LangPackRecord.h"

#include "base/JInteger.h"
#include "base/JString.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"

#include <algorithm>

namespace lumistra {

using util::StringUtil;

namespace text {

namespace {

// More than any game has; a larger number is a damaged template.
constexpr int MAX_ID = 1 << 20;

// Takes off one pair of quotes, and only if both are there. The check of the size keeps a lone
// quote from counting as both.
std::string Unquote(std::string_view text) {
    if (text.size() >= 2 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
    return std::string(text);
}

// Puts each sign together from its bytes, highest first. It gives nothing unless the first sign is
// the byte order mark, nor if no sign follows it. Bytes at the end that do not fill a sign are
// ignored.
template <class Sign>
std::optional<std::basic_string<Sign>> ReadSigns(std::span<const std::uint8_t> data, bool isLittleEndian) {
    constexpr Sign MARK = 0xFEFF;
    constexpr std::size_t SIZE = sizeof(Sign);
    std::basic_string<Sign> signs;
    for (std::size_t at = 0; at + SIZE <= data.size(); at += SIZE) {
        Sign sign = 0;
        for (std::size_t i = 0; i < SIZE; ++i)
            sign = static_cast<Sign>(sign << 8 | data[at + (isLittleEndian ? SIZE - 1 - i : i)]);
        if (at == 0 && sign != MARK) return std::nullopt;
        if (at > 0) signs += sign;
    }
    return signs.empty() ? std::nullopt : std::optional(signs);
}

} // namespace

std::string ReadPack(std::span<const std::uint8_t> data) {
    for (const bool isLittleEndian : {true, false}) {
        // The wider form is tried first, because FF FE 00 00 would also pass as a mark of UTF-16
        // with a zero sign behind it.
        if (const auto signs = ReadSigns<char32_t>(data, isLittleEndian)) return utf8::FromCodePoints(*signs);
        if (const auto units = ReadSigns<char16_t>(data, isLittleEndian)) return utf8::FromUnits(*units);
    }
    return JString::New(data);
}

bool NextEntry(std::string_view source, std::size_t& position, PackEntry& entry) {
    if (position >= source.size()) return false;
    const std::size_t comma = source.find(',', position);
    if (comma == source.npos) throw FormatException("the language pack ends within an entry");
    // The line's end is sought behind the comma, so the value may contain further commas:
    // "#00003","a,b" gives a,b.
    const std::size_t end = std::min(source.find('\n', comma), source.size());
    entry.key = Unquote(source.substr(position, comma - position));
    entry.value = Unquote(source.substr(comma + 1, end - comma - 1));
    // May lie one past the end of the source, which the first check of the next call allows for.
    position = end + 1;
    return true;
}

std::string_view TakeField(std::string_view& line) {
    const std::size_t comma = line.find(',');
    if (comma == line.npos) throw FormatException("a line of the language template has too few fields");
    // A view into the caller's text, valid only as long as that text is.
    const std::string_view field = line.substr(0, comma);
    line.remove_prefix(comma + 1);
    return field;
}

// The range is not checked here; whoever uses the number as an index must do so.
std::optional<int> RecordNumber(std::string_view key) {
    if (!key.starts_with('#')) return std::nullopt;
    return JInteger::TryParseInt(key.substr(1));
}

std::string PackId(int id) {
    return StringUtil::FormatString(id, 5, U'0');
}

} // namespace text

namespace {

// "0-1&4-0": line and segment of each place.
void AddPositions(LangPackRecord& record, std::string_view places) {
    for (const std::string& place : StringUtil::Pieces(utf8::Trim(places), "&")) {
        const std::size_t dash = std::min(place.find('-'), place.size());
        const int line = JInteger::ParseInt(place.substr(0, dash)),
                  segment = JInteger::ParseInt(place.substr(std::min(dash + 1, place.size())));
        if (line < 0 || line > text::MAX_ID || segment < 0) throw FormatException("a position of the language template is wrong");
        record.AddPosition(line, segment);
    }
}

} // namespace

// A line without a number is a further segment of the record before it.
LangPackTemplate LangPackTemplate::Read(std::string_view source) {
    constexpr int GROWTH = 512; // packs may have a few records that the template lacks
    LangPackTemplate result;
    Ref<LangPackRecord> record;
    while (!source.empty()) {
        const std::string_view number = text::TakeField(source);
        const std::string_view file = text::TakeField(source);
        const std::string_view places = text::TakeField(source);
        const std::size_t end = std::min(source.find('\n'), source.size());
        // The text is what remains of the line after three commas, so it may contain commas
        // itself.
        const std::string text(source.substr(0, end));
        source.remove_prefix(std::min(end + 1, source.size()));

        // Such a line still needs its three commas: ",,,Shield" after the line of "Sword" adds a
        // second segment to From. Its file and places are not used, and before the first record it
        // is skipped.
        if (utf8::Trim(number).empty()) {
            if (record) record->From.push_back(text);
            continue;
        }
        const int id = JInteger::ParseInt(number);
        if (id < 0 || id > text::MAX_ID) throw FormatException("the language template has a record " + JString::ValueOf(id));
        record = New<LangPackRecord>(id, StringEx::ToLowerCase(file));
        record->From.push_back(text);
        AddPositions(*record, places);
        // Grows in whole steps of 512: record 3 makes room for 512 and record 512 for 1024. Unused
        // places stay null.
        if (id >= static_cast<int>(result.records.size()))
            result.records.resize(static_cast<std::size_t>(id / GROWTH + 1) * GROWTH);
        // The list and the map share the record. If a number occurs twice, the later record takes
        // the place here, while the map keeps both.
        result.records[id] = record;
        result.files[record->File].push_back(record);
    }
    return result;
}

bool NameElement::IsLocalize(char32_t c) {
    return !(c == '+' || c == '-' || (c >= '0' && c <= '9') || (c >= 0x2160 && c <= 0x2169));
}

// Looks from the end only, so "Potion+2" gives "Potion" and "+2", but digits further in front stay
// in Text. A name of digits alone leaves Text empty.
NameElement::NameElement(std::string_view id, std::string_view src) : Id(id) {
    const std::u32string signs = utf8::ToCodePoints(src);
    std::size_t end = signs.size();
    while (end > 0 && !IsLocalize(signs[end - 1])) --end;
    Text = utf8::FromCodePoints(std::u32string_view(signs).substr(0, end));
    Footer = utf8::FromCodePoints(std::u32string_view(signs).substr(end));
}

LangPackRecords ReadLangPackRecords(std::string_view langSource) {
    // A "\r" before the line's end would be the value's last sign, and Unquote would then leave
    // the quotes on.
    const std::string source = StringUtil::WithoutReturns(langSource);
    LangPackRecords records;
    Ref<LangPackRecord> record;
    text::PackEntry entry;
    for (std::size_t position = 0; text::NextEntry(source, position, entry);) {
        // An entry with an empty key is a further segment of the record before it.
        if (entry.key.empty()) {
            if (record) record->To->push_back(entry.value);
            continue;
        }
        const std::optional<int> id = text::RecordNumber(entry.key);
        // Entries without a usable number are passed over, not treated as errors. The upper limit
        // also bounds how far the list can grow.
        if (!id || *id < 0 || *id > text::MAX_ID) continue;
        const std::size_t index = static_cast<std::size_t>(*id);
        if (index >= records.size()) records.resize(index + 1);
        // A number that comes again adds its segments to the record already there. File stays
        // empty, as a pack does not name it.
        if (!records[index]) records[index] = New<LangPackRecord>(*id, "");
        record = records[index];
        record->To->push_back(entry.value);
    }
    return records;
}

} // namespace lumistra
