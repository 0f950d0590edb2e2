// Texts in saves that were written in another language. The editor collects what saves contain; a translator fills in the
// second column of that list, which the program then reads from its resources.

#include "base/Hooks.h"
#include "base/OrderedMap.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "core/Lasting.h"
#include "engine/Files.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Storage.h"
#include "services/StreamUtil.h"

#include <mutex>
#include <optional>
#include <unordered_set>

namespace lumistra {

using util::StringUtil;

namespace {

constexpr std::string_view FILE_NAME = "translate_table.txt";

struct Table {
    OrderedMap<std::string> translations; // both in the form of keys
    std::unordered_set<std::string> results;

    void Add(const std::string& key, const std::string& result) {
        translations[key] = result;
        results.insert(result);
    }
};

std::mutex tableLock;
constexpr auto& TheTable = Only<std::optional<Table>>; // none before its first use

// The list that the editor collects.
std::string ListPath() {
    return "Assets/Resources/Data/" + Config::ROOT_FOLDER + std::string(FILE_NAME);
}

void ReadLines(Table& table, const OptBytes& file) {
    if (!file) return;
    for (const std::string& line : StringUtil::Split(utf8::Clean(AsText(*file)), "\n", false, false, false)) {
        const std::vector<std::string> fields = StringUtil::Split(line, "\t", false, false, false);
        if (fields.size() >= 2) table.Add(fields[0], fields[1]);
    }
}

Table LoadTable() {
    Table table;
    try {
        ReadLines(table, Storage::Read(Storage::MEDIA_RESOURCE, false, FILE_NAME));
        if (Config::HOST_EDITOR) ReadLines(table, engine::Files::Read(ListPath())); // which SaveTable replaces
    } catch (const std::exception&) {
        // Without a table the texts stay as they are.
    }
    return table;
}

// Neither numbers nor addresses nor the numbers of orders.
bool IsTranslatable(std::string_view text) {
    constexpr int LONGEST = 127;
    for (const std::string_view begin : {"http://", "https://", "GPA."})
        if (text.starts_with(begin)) return false;
    const bool hasWords = text.find_first_not_of("0123456789") != text.npos; // an empty text has none either
    return hasWords && StringEx::Length(text) <= LONGEST;
}

// On one line, with tabs and line feeds written out.
std::string ToKey(std::string_view text) {
    std::string key = StringUtil::Replace(text, "\r\n", "\n");
    std::erase(key, '\b');
    return StringUtil::Replace(StringUtil::Replace(key, "\n", "\\n"), "\t", "\\t");
}

void SaveTable(const Table& table) {
    std::string text;
    for (const auto& [key, result] : table.translations) text += (text.empty() ? "" : "\n") + key + "\t" + result;
    engine::Files::Write(ListPath(), AsBytes(text));
}

void EnsureTable() {
    const bool isLoaded = [] {
        const std::lock_guard guard(tableLock);
        return TheTable().has_value();
    }();
    if (isLoaded) return;
    Table table = OnUiThread(&LoadTable); // without the lock, for which the UI thread may wait
    const std::lock_guard guard(tableLock);
    if (!TheTable()) TheTable() = std::move(table);
}

} // namespace

std::string StreamUtil::ReadTranslate(std::string text) {
    if (!TranslateEnable) return text;
    EnsureTable();
    if (!IsTranslatable(text)) return text;
    const std::lock_guard guard(tableLock);
    const std::string* result = TheTable()->translations.Find(ToKey(text));
    return result ? StringUtil::Replace(StringUtil::Replace(*result, "\\n", "\n"), "\\t", "\t") : text;
}

void StreamUtil::WriteTranslate(std::string_view text) {
    if (!Config::HOST_EDITOR || !TranslateEnable || !IsTranslatable(text)) return;
    EnsureTable(); // what translators have written stays in the file
    const std::string key = ToKey(text);
    const std::lock_guard guard(tableLock);
    Table& table = *TheTable();
    if (table.translations.Contains(key) || table.results.contains(key)) return;
    Log::Info(std::to_string(StringEx::Length(text)) + ":" + key);
    table.Add(key, key);
    SaveTable(table);
}

} // namespace lumistra
