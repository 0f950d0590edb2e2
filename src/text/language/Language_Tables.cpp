// The tables that the game brings along, and its text resources in the language of a pack.

#include "base/JInteger.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "services/AssetReader.h"
#include "services/JarInflater.h"
#include "services/Log.h"
#include "services/Storage.h"
#include "text/language/Language.h"
#include "text/language/LanguageState.h"

#include <map>

namespace lumistra {

using util::StringUtil;

namespace {

// How the game fills its tables, where it does so itself. No change of the language touches this.
std::function<void()>& Loader() {
    static std::function<void()> loader;
    return loader;
}

// The rows of a table; none when the archive has no such entry. In texts, "\n" stands for a line feed.
std::optional<text::TextRows> ReadRows(const JarInflater& jar, std::string_view entry, bool hasLineFeeds) {
    const auto lines = util::LoadStringArray(jar, entry);
    if (!lines) return std::nullopt;
    text::TextRows rows;
    for (const std::string& line : *lines)
        rows.push_back(StringUtil::Pieces(hasLineFeeds ? StringUtil::Replace(line, "\\n", "\n") : line, "\t"));
    return rows;
}

// The sources whose translation a pack has changed.
void AddDefined(text::TextSet& defined, const text::TextRows& converted, const std::optional<text::TextRows>& plain) {
    for (std::size_t i = 0; plain && i < std::min(converted.size(), plain->size()); ++i)
        if (converted[i].size() > 1 && (*plain)[i].size() > 1 && converted[i][1] != (*plain)[i][1])
            defined.insert(converted[i][0]);
}

} // namespace

void Language::SetTextTable(const text::TextRows& rows) {
    text::ChangeLanguage(
        [&](text::LanguageState& next) { next.texts = New<const text::TranslationTable>(rows, next.base == JAPANESE); });
}
void Language::ClearTextTable() {
    text::ChangeLanguage([](text::LanguageState& next) { next.texts = nullptr; });
}
void Language::SetSoftLabelTable(const text::TextRows& rows) {
    text::ChangeLanguage([&](text::LanguageState& next) { next.softLabels = text::MakeLabels(rows); });
}
void Language::ClearSoftLabelTable() {
    text::ChangeLanguage([](text::LanguageState& next) { next.softLabels = nullptr; });
}
void Language::RegistTranslateTable(std::function<void()> method) {
    Loader() = std::move(method);
}

void text::LoadGameTexts() {
    if (Loader()) return Loader()();
    if (OptBytes tables = Storage::Read(Storage::MEDIA_RESOURCE, false, "xls.dat"))
        Language::LoadTranslateTable(JarInflater(std::move(*tables)));
}

void Language::LoadTranslateTable() {
    try {
        text::LoadGameTexts();
    } catch (const std::exception&) {
        Log::Info("LoadTranslateTable", std::current_exception());
    }
}

// An entry that is missing leaves its table as it was.
void Language::LoadTranslateTable(const JarInflater& jar) {
    text::ChangeLanguage([&](text::LanguageState& next) {
        JarInflater plain = jar;
        plain.UseLanguagePack = false;
        text::TextSet defined;
        if (const auto rows = ReadRows(jar, "softkey.txt", false)) {
            SetSoftLabelTable(*rows);
            if (next.pack) AddDefined(defined, *rows, ReadRows(plain, "softkey.txt", false));
        }
        if (const auto rows = ReadRows(jar, "text.txt", true)) {
            SetTextTable(*rows);
            if (next.pack) AddDefined(defined, *rows, ReadRows(plain, "text.txt", true));
        }
        next.defined = New<const text::TextSet>(std::move(defined));
    });
}

OptBytes Language::ConvertLanguagePack(std::string_view file, std::span<const std::uint8_t> data) {
    const Ref<const text::LanguageState> state = text::CurrentLanguage();
    return state->pack && state->formats ? state->pack->Convert(file, data, *state->formats) : std::nullopt;
}

text::TextMap text::GetBuiltInLanguagePack(std::string_view code, bool isFromJapanese) {
    TextMap texts;
    const Ref<const Bytes> data = AssetReader::GetSharedData("VuvevUvurary.resource.langpack.bytes");
    if (!data) return texts;
    const JarInflater jar(data);
    const std::string language = StringEx::ToLowerCase(code);
    std::string entry = (language == "zh" ? "zh-tw" : language) + ".csv";
    if (!jar.Exist(entry)) entry = language.substr(0, language.find('-')) + ".csv";
    if (!jar.Exist(entry)) return texts;

    // Lines of "number,text". The sources have the same numbers as their translations.
    const auto read = [&](std::string_view name) {
        std::map<int, std::string> column;
        for (const std::string& line : util::LoadStringArray(jar, name).value_or(std::vector<std::string>())) {
            const std::size_t comma = line.find(','); // in the last line, too: no line feed ends these files
            if (comma == line.npos) throw FormatException(std::string(name) + " has a line without a comma");
            column[JInteger::ParseInt(StringUtil::Unquoted(line.substr(0, comma)))] =
                StringUtil::Unquoted(line.substr(comma + 1));
        }
        return column;
    };
    const std::map<int, std::string> translations = read(entry);
    for (const auto& [index, source] : read(isFromJapanese ? "ja.csv" : "en.csv"))
        if (const auto found = translations.find(index); found != translations.end())
            texts.insert_or_assign(source, found->second);
    return texts;
}

} // namespace lumistra
