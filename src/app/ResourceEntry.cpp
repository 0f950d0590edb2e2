/*
 * Reads the rows of resource lists and the entries in them. Row separates the number from the
 * entry; ByNumber uses it to lay out a list, and Missing to compare two lists. ImageEntry and
 * SebEntry then split an entry at its commas into a file name and options.
 */
#include "app/ResourceEntry.h"

#include "base/JInteger.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "services/Config.h"
#include "services/Log.h"
#include "text/language/Language.h"

#include <optional>
#include <set>
#include <utility>

namespace lumistra {

using util::StringUtil;

namespace {

constexpr int HIGHEST_NUMBER = 65535;

// The file of an entry that may name a folder.
std::string FileName(std::string_view path) {
    // Without a folder the search gives npos, and npos + 1 is 0, so the whole path is kept.
    return std::string(utf8::Trim(path.substr(path.find_last_of("/\\") + 1)));
}

// "12<tab>tree.png,bi" or only "tree.png,bi". What stands behind a second tab does not count.
struct Row {
    explicit Row(std::string_view text) {
        const std::size_t tab = text.find('\t');
        if (tab == text.npos) {
            entry = utf8::Trim(text);
            return;
        }
        number = JInteger::ParseInt(utf8::Trim(text.substr(0, tab)));
        // The limit also bounds the list that ByNumber builds: 65535 is accepted and makes 65536
        // entries, 65536 throws.
        if (*number < 0 || *number > HIGHEST_NUMBER)
            throw FormatException("no resource can have the number of " + std::string(text));
        text.remove_prefix(tab + 1);
        // For "5<tab>a.png<tab>note" this leaves "a.png"; without a second tab it takes the rest.
        entry = utf8::Trim(text.substr(0, text.find('\t')));
    }

    std::optional<int> number;
    std::string entry;
};

// Here a row without a number has the one behind the row before it.
template <class Visit>
void EachNumber(const std::vector<std::string>& rows, Visit visit) {
    int number = 0;
    for (const std::string& row : rows) {
        if (row.empty()) continue;
        // The rows "1<tab>a", "b", "7<tab>c", "d" count as 1, 2, 7 and 8. A first row without a
        // number has 0, and empty rows use up none.
        number = Row(row).number.value_or(number);
        visit(number++, row);
    }
}

} // namespace

ImageEntry::ImageEntry(std::string_view entry) {
    const std::vector<std::string> parts = StringUtil::Split(entry, ",");
    file = FileName(parts.at(0));
    for (std::size_t i = 1; i < parts.size(); ++i) {
        // Take stands first because it must run whatever PRINT is. An unknown option is skipped,
        // and the entry stays usable.
        if (Take(parts[i]) || !Config::PRINT) continue;
        Log::Info("ｲﾒｰｼﾞのｵﾌﾟｼｮﾝが[bin][res][pt][bi][tri][24][32][565][4444][*.pal][q][@]のどれにも当てはまりません:" +
                  std::string(entry));
    }
}

// Options are compared in lower case, but a palette keeps the spelling of its file name. The order
// matters: "box.pal" has to be caught as a palette before TakeSize sees its "x" and throws. If an
// option is repeated, the later one wins.
bool ImageEntry::Take(const std::string& option) {
    const std::string word = StringEx::ToLowerCase(option);
    if (word == "bin")
        isKeptEncoded = true;
    else if (word == "res")
        isLoose = true;
    else if (word == "pt")
        filter = Image::Filter::Point;
    else if (word == "bi")
        filter = Image::Filter::Bilinear;
    else if (word == "tri")
        filter = Image::Filter::Trilinear;
    else if (word == "24")
        format = Image::Format::RGB24;
    else if (word == "565")
        format = Image::Format::RGB565;
    else if (word == "32")
        format = Image::Format::ARGB32;
    else if (word == "4444")
        format = Image::Format::ARGB4444;
    else if (word.ends_with(".pal"))
        paletteFile = option;
    else if (word.starts_with("q+"))
        renderQueue = JInteger::ParseInt(word.substr(2));
    else if (word.starts_with("q-"))
        renderQueue = JInteger::ParseInt(word.substr(1)); // with its sign
    else if (word.starts_with('@'))
        atlas = word.size() == 1 ? 0 : JInteger::ParseInt(word.substr(1));
    else
        return TakeSize(word);
    return true;
}

// "48x32", or with an "e" before it for English only. Throws where an "x" stands between anything but numbers.
bool ImageEntry::TakeSize(const std::string& option) {
    const std::size_t cross = option.find('x'), begin = option.starts_with('e') ? 1 : 0;
    if (cross == option.npos) return false;
    // In "e48x32" the width starts behind the "e", and the two characters up to the "x" are 48.
    const int w = JInteger::ParseInt(option.substr(begin, cross - begin)), h = JInteger::ParseInt(option.substr(cross + 1));
    if (begin == 0 || Language::English()) {
        width = w;
        height = h;
    }
    // An English size counts as understood in other languages too, it just changes nothing. It
    // should follow the general size: "48x32,e60x32" gives 60 in English and 48 elsewhere, but in
    // the reverse order the general one overwrites it.
    return true;
}

SebEntry::SebEntry(std::string_view entry) {
    const std::vector<std::string> parts = StringUtil::Split(entry, ",");
    file = FileName(parts.at(0));
    for (std::size_t i = 1; i < parts.size(); ++i) {
        const std::string& option = parts[i];
        reverseU |= option.starts_with('u');
        reverseV |= option.starts_with('v');
        // Digits alone may follow the "c": "c100" sets 100, while "c" and "cat" are passed over
        // without a message.
        const bool isCache = option.size() > 1 && option[0] == 'c' && option.find_first_not_of("0123456789", 1) == option.npos;
        if (isCache) cacheSize = JInteger::ParseInt(option.substr(1));
    }
}

namespace resource_rows {

std::vector<std::string> ByNumber(const std::vector<std::string>& rows) {
    // With at least as many places as rows, there is room for those without a number, however the
    // others are spread.
    std::vector<std::string> entries(rows.size());
    std::vector<std::string> unnumbered;
    std::set<int> taken;
    for (const std::string& text : rows) {
        Row row(text);
        if (!row.number) {
            // These wait until the numbers of all rows are known. An empty row comes here too and
            // takes up a free number with an empty entry.
            unnumbered.push_back(std::move(row.entry));
            continue;
        }
        const auto number = static_cast<std::size_t>(*row.number);
        if (number >= entries.size()) entries.resize(number + 1);
        entries[number] = std::move(row.entry);
        taken.insert(*row.number);
    }
    // From "2<tab>a", "b", "c" come b, c, a: 2 is taken, so b gets 0 and c gets 1. From "5<tab>a",
    // "b" come six entries, of which 1 to 4 are empty.
    int free = 0;
    for (std::string& entry : unnumbered) {
        while (taken.contains(free)) ++free;
        entries.at(free++) = std::move(entry);
    }
    return entries;
}

std::vector<std::string> Missing(const std::vector<std::string>& packRows, const std::vector<std::string>& ownRows) {
    std::set<int> known;
    EachNumber(packRows, [&](int number, const std::string&) { known.insert(number); });
    std::vector<std::string> missing;
    EachNumber(ownRows, [&](int number, const std::string& row) {
        // The row is passed on as it stands, with its number if it has one.
        if (!known.contains(number)) missing.push_back(row);
    });
    return missing;
}

// This has to be asked of the entry as listed, since FileName drops the folder.
bool IsOfOtherArchive(std::string_view entry) {
    return entry.starts_with("../") || entry.starts_with("..\\");
}

} // namespace resource_rows
} // namespace lumistra
