// Shortening a pack.

#include "base/JLocale.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "services/Config.h"
#include "services/JarInflater.h"
#include "services/Log.h"
#include "services/Storage.h"
#include "text/language/LangPackRecord.h"
#include "text/language/LanguagePackMaker.h"

#include <algorithm>
#include <map>
#include <regex>

namespace lumistra {

namespace {

using util::StringUtil;

// The pointer to the first name leads into the vector of entries, so that vector must not grow or
// be reordered once JoinNumberedNames has run. OptimizeLanguagePack follows it at the end to see
// whether the first name was taken.
struct Entry {
    Ref<LangPackRecord> record;
    Ptr<const Entry> first; // that has the same name, but for its number
    bool isTaken = false;   // its translation is another pack's
};
using Entries = std::vector<Entry>;

int Length(const std::vector<std::string>& segments) {
    int length = 0;
    for (const std::string& segment : segments) length += StringEx::Length(segment);
    return length;
}

// The pack's records with what the template knows of them.
Entries ReadEntries(std::string_view data, const LangPackTemplate& source) {
    Entries entries;
    for (const Ref<LangPackRecord>& record : ReadLangPackRecords(data)) {
        if (!record) continue;
        const auto index = static_cast<std::size_t>(record->Id);
        // The template supplies the source text and its places; the translation stays as read. A
        // number that the template does not know leaves the record as it is.
        if (index < source.records.size() && source.records[index]) {
            record->File = source.records[index]->File;
            record->Positions = source.records[index]->Positions;
            record->From = source.records[index]->From;
        }
        entries.push_back({record, nullptr});
    }
    return entries;
}

// "Sword 2" becomes the text of "Sword 1" without its number, and a 2. Nothing may be translated yet.
void JoinNumberedNames(Entries& entries) {
    std::map<std::string, std::pair<NameElement, Ptr<const Entry>>> names;
    for (Entry& entry : entries) {
        const LangPackRecord& record = *entry.record;
        if (record.From.size() != 1 || record.To->size() != 1) continue;
        const NameElement name(std::to_string(record.Id), record.From.front());
        if (name.Text.empty()) continue;
        // An existing key is left alone, so Sword 3 refers to Sword 1 as well and no formula
        // builds on another.
        const auto [known, isNew] = names.try_emplace(name.Text, name, &entry);
        if (isNew) continue;
        const auto& [firstName, first] = known->second;
        const std::string reference = "#" + text::PackId(first->record->Id);
        const int digits = StringEx::Length(firstName.Footer); // of the first name's number, which are cut off
        std::string& translation = record.To->front();
        // With Sword 10 as #00012, two digits go and Sword 11 becomes =MID(#00012,1,-2)&'11'. If
        // the first name has no number, the -2 is left out; if neither has one, the plain
        // reference will do.
        if (digits == 0 && name.Footer.empty())
            translation = "=" + reference;
        else
            translation = "=MID(" + reference + ",1" + (digits ? ",-" + std::to_string(digits) : "") + ")&'" + name.Footer + "'";
        entry.first = first;
    }
}

std::string HeaderValue(const std::string& source, const char* key) {
    std::smatch match;
    // The quotes are optional, but the value needs at least one character and ends at a quote or a
    // line end. Without a match the result is empty.
    const std::regex pattern("\"?" + std::string(key) + "\"?,\"?([^\"\r\n]+)\"?");
    return std::regex_search(source, match, pattern) ? match[1].str() : "";
}

// The pack of a folder that suits the device best, or none.
std::string ChoosePack(const JarInflater& archive, const std::vector<std::string>& files) {
    const std::string language = StringEx::ToLowerCase(JLocale::GetDefault().GetLanguage()),
                      locale = StringEx::ToLowerCase(JLocale::GetDefault().ToString());
    std::string chosen;
    int best = 0;
    for (const std::string& file : files) {
        if (!file.ends_with(".csv")) continue;
        const std::string code = StringEx::ToLowerCase(HeaderValue(JString::New(archive.GetData(file).value()), "@language"));
        int score = 0;
        if (!code.empty() && code == language) score = 1;
        if (!code.empty() && code == locale) score = 2;
        // The full locale beats the bare language, and a tie keeps the earlier file. A score of 0
        // chooses nothing, so the caller passes over a folder without a match.
        if (score <= best) continue;
        best = score;
        chosen = file;
    }
    return chosen;
}

// What the other pack says about itself, in place of what the header says.
void TakeHeader(const std::string& source, std::string& header) {
    for (const char* key : {"@title", "@language", "@author"}) {
        const std::string old = HeaderValue(header, key), begin = std::string(key) + "\",\"";
        // The key is part of what is replaced, so the same word elsewhere in the header stays. An
        // absent old value is left alone; a key that the other pack lacks leaves an empty value.
        if (!old.empty()) header = StringUtil::Replace(header, begin + old, begin + HeaderValue(source, key));
    }
}

// The template that lies beside the pack, with the pack's translations. Formulas are of no use elsewhere.
LangPackTemplate ReadTranslated(const JarInflater& archive, const std::string& folder, const std::string& source) {
    const OptBytes data = archive.GetData(folder + "/language_pack_template_ja.txt");
    // Nothing up to OptimizeLanguagePack catches this, so one chosen folder without a template
    // ends the whole shortening.
    if (!data) throw IOException(folder + " has no language template");
    LangPackTemplate known = LangPackTemplate::Read(StringUtil::WithoutReturns(StringUtil::GetString(*data)));
    for (const Ref<LangPackRecord>& translated : ReadLangPackRecords(source)) {
        if (!translated) continue;
        const auto index = static_cast<std::size_t>(translated->Id);
        // A formula names records by the numbers of its own pack, which may stand for other texts
        // here. One formula among the segments rules out the record.
        const bool hasFormula = std::ranges::any_of(*translated->To, [](const auto& text) { return text.starts_with('='); });
        if (!hasFormula && index < known.records.size() && known.records[index]) known.records[index]->To = translated->To;
    }
    return known;
}

// Takes the translations that the pack has for the same texts, and what it says about itself.
void TakeFrom(const JarInflater& archive, const std::string& folder, const std::string& file, Entries& entries,
              std::string& header) {
    const std::string source = StringUtil::WithoutReturns(JString::New(archive.GetData(file).value()));
    TakeHeader(source, header);
    const LangPackTemplate known = ReadTranslated(archive, folder, source);
    for (Entry& entry : entries) {
        const auto group = known.files.find(entry.record->File);
        // A joined name keeps its formula, which builds on the first name's translation. isTaken
        // is not asked, so a later folder replaces what an earlier one gave.
        if (entry.first || group == known.files.end()) continue;
        // Compares source texts within one file and not numbers, because two templates may number
        // the same text differently.
        const auto same = std::ranges::find_if(group->second, [&](const Ref<LangPackRecord>& other) {
            return !other->To->empty() && other->From == entry.record->From;
        });
        if (same == group->second.end()) continue;
        entry.record->To = (*same)->To;
        entry.isTaken = true;
    }
}

// From each folder that suits the device. The header and the ending of the new file's name are those of the last one.
OptText TakeKnownTranslations(Entries& entries, std::string& header) {
    OptBytes data = Storage::Read(Storage::MEDIA_RESOURCE, false, "language.dat");
    if (!data) return std::nullopt;
    const JarInflater archive(std::move(*data));
    std::vector<std::pair<std::string, std::vector<std::string>>> folders;
    for (const std::string& file : archive.GetFiles().value_or(std::vector<std::string>())) {
        const std::size_t slash = file.rfind('/');
        if (slash == file.npos) continue;
        const std::string folder = file.substr(0, slash);
        // Folders stay in the order in which the archive first names them, not sorted: this
        // decides which one comes last and so gives the header.
        auto known = std::ranges::find(folders, folder, [](const auto& entry) { return entry.first; });
        if (known == folders.end()) known = folders.insert(folders.end(), {folder, {}});
        known->second.push_back(file);
    }
    OptText footer;
    for (const auto& [folder, files] : folders) {
        const std::string file = ChoosePack(archive, files);
        if (file.empty()) continue;
        TakeFrom(archive, folder, file, entries, header);
        std::smatch match;
        // pack_fr.csv gives fr and pack_pt_BR.csv gives BR. A name that does not fit keeps the
        // ending found before.
        if (std::regex_search(file, match, std::regex("_([a-zA-Z]+)\\.csv$"))) footer = match[1].str();
    }
    return footer;
}

} // namespace

LanguagePackMaker::Optimized LanguagePackMaker::OptimizeLanguagePack(std::string_view data, std::string_view templateSource,
                                                                     bool separate) {
    // The header is cut before its last line break, so the lines added later bring their own in
    // front.
    const std::size_t end = data.find("\n\"#");
    if (end == data.npos) throw FormatException("the language pack has no records");
    std::string header(data.substr(0, end));
    Entries entries = ReadEntries(data, LangPackTemplate::Read(templateSource));
    int total = 0, remaining = 0; // to translate
    // The order counts: the total is measured before formulas replace the translations, and names
    // are joined before others are taken, since TakeFrom skips joined ones. Sword 1 and Sword 2
    // count 14 in total and, with the first not taken, 7 remaining.
    for (const Entry& entry : entries) total += Length(*entry.record->To);
    JoinNumberedNames(entries);
    Optimized result;
    result.fileFooter = TakeKnownTranslations(entries, header);
    for (const Entry& entry : entries)
        if (!entry.first && !entry.isTaken) remaining += Length(*entry.record->To);

    result.originalText = header;
    for (const Entry& entry : entries) {
        // A joined name goes where its first one goes, so that the formula and the record it names
        // stay in one text.
        const bool isTranslated = entry.first ? entry.first->isTaken : entry.isTaken;
        std::string& target = separate && isTranslated ? result.copyText : result.originalText;
        std::string start = "\"#" + text::PackId(entry.record->Id) + "\"";
        for (const std::string& segment : *entry.record->To) {
            target += (target.empty() ? "" : "\n") + start + ",\"" + segment + "\"";
            start.clear();
        }
    }
    // Stays empty without separated records, and MakeLangPackTemplate then gives no copy.
    if (!result.copyText.empty()) result.copyText = header + "\n" + result.copyText;
    if (Config::PRINT)
        Log::Info("言語パックの最適化:" + std::to_string(total) + " => " + std::to_string(remaining) + " 文字 (-" +
                  std::to_string(total ? (total - remaining) * 100 / total : 0) + "%)");
    return result;
}

} // namespace lumistra
