/*
 * Keeps the settings in one map in memory, guarded by one mutex, and mirrors them in settings.txt
 * in the data folder. The constructor of Store reads that file into the map. After that the
 * getters and setters work on the map alone, through Get and Set, and Save turns the whole map
 * back into text. The map is sorted by key, so equal settings give equal text, and Save can tell
 * by comparing whether there is anything to write.
 */
#include "engine/KeyValueStore.h"

#include "core/Lasting.h"
#include "engine/Files.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <map>
#include <mutex>
#include <variant>

namespace lumistra::engine {

namespace {

using Value = std::variant<int, float, std::string>;
// The index of the variant picks the letter: 0 gives i, 1 gives f, 2 gives s. A new kind of value
// needs its letter here and its branch in the constructor of Store.
constexpr std::string_view KINDS = "ifs"; // in the order of the variant

struct Store {
    std::mutex lock;
    std::map<std::string, Value, std::less<>> values;
    std::string file; // as it stands on the disk

    Store();
};

std::string FileName() {
    return Files::DataFolder() + "/settings.txt";
}

// Backslashes stand before signs that would break a line of the file.
std::string Hide(std::string_view text) {
    std::string hidden;
    for (const char sign : text) {
        switch (sign) {
        case '\n': hidden += "\\n"; break;
        case '\t': hidden += "\\t"; break;
        case '\\': hidden += "\\\\"; break;
        default: hidden += sign;
        }
    }
    return hidden;
}

// Undoes Hide from left to right, one pair at a time. A doubled backslash before an n therefore
// becomes one backslash and a plain n, not a line break. A single backslash at the very end stays
// as it is.
std::string Unhide(std::string_view hidden) {
    std::string text;
    for (std::size_t i = 0; i < hidden.size(); ++i) {
        const bool isHidden = hidden[i] == '\\' && i + 1 < hidden.size();
        const char sign = isHidden ? hidden[++i] : hidden[i];
        if (isHidden && sign == 'n')
            text += '\n';
        else if (isHidden && sign == 't')
            text += '\t';
        else
            text += sign;
    }
    return text;
}

// The same in every language, and exact.
template <class T>
std::string Print(T number) {
    // Long enough for an int with its sign, 11 characters at most, and for the shortest form of a
    // float that reads back to the same value.
    char text[32];
    return {text, std::to_chars(text, std::end(text), number).ptr};
}
std::string Print(const std::string& text) {
    return Hide(text);
}

// Text without a number at its start, or with one out of range, gives 0. What follows the number
// is ignored, so "12abc" gives 12.
template <class T>
T Parse(std::string_view text) {
    T number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// One line a setting: key, kind and value, separated by tabs.
std::string FileText(const std::map<std::string, Value, std::less<>>& values) {
    std::string text;
    for (const auto& [key, value] : values) {
        text += Hide(key) + '\t' + KINDS[value.index()] + '\t';
        text += std::visit([](const auto& plain) { return Print(plain); }, value) + '\n';
    }
    return text;
}

Store::Store() {
    file = AsText(Files::Read(FileName()).value_or(Bytes()));
    for (std::string_view rest = file; !rest.empty();) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        // A last line without a line break takes all that is left; the minimum keeps the step from
        // going past the end.
        rest.remove_prefix(std::min(rest.size(), line.size() + 1));
        const std::size_t tab = line.find('\t');
        // In "volume", tab, "f", tab, "0.5" the first tab is at 6, the kind at 7 and the value
        // begins at 9. An empty text ends exactly at tab + 3 and is kept; shorter lines are
        // skipped.
        if (tab == std::string_view::npos || line.size() < tab + 3) continue;
        const char kind = line[tab + 1];
        const std::string_view value = line.substr(tab + 3);
        // Hide has masked the tabs within a key, so the first tab ends it. Of two lines with the
        // same key the later one wins.
        Value& setting = values[Unhide(line.substr(0, tab))];
        if (kind == 'i')
            setting = Parse<int>(value);
        else if (kind == 'f')
            setting = Parse<float>(value);
        else
            setting = Unhide(value);
    }
}

constexpr auto& TheStore = Only<Store>;

// There is no conversion between the kinds: after SetInt a GetFloat of the same key returns the
// fallback. The value is copied while the lock is held.
template <class T>
T Get(std::string_view key, T otherwise) {
    const std::lock_guard guard(TheStore().lock);
    const auto found = TheStore().values.find(key);
    if (found == TheStore().values.end()) return otherwise;
    const T* value = std::get_if<T>(&found->second);
    return value ? *value : otherwise;
}

// Replaces the kind together with the value, so a key can change from number to text.
void Set(std::string_view key, Value value) {
    const std::lock_guard guard(TheStore().lock);
    TheStore().values.insert_or_assign(std::string(key), std::move(value));
}

} // namespace

int KeyValueStore::GetInt(std::string_view key, int otherwise) {
    return Get(key, otherwise);
}
float KeyValueStore::GetFloat(std::string_view key, float otherwise) {
    return Get(key, otherwise);
}
std::string KeyValueStore::GetText(std::string_view key, std::string_view otherwise) {
    // The fallback decides the T of Get, and the variant holds std::string, not std::string_view.
    return Get(key, std::string(otherwise));
}
void KeyValueStore::SetInt(std::string_view key, int value) {
    Set(key, value);
}
void KeyValueStore::SetFloat(std::string_view key, float value) {
    Set(key, value);
}
void KeyValueStore::SetText(std::string_view key, std::string_view value) {
    Set(key, std::string(value));
}

// True for a value of whatever kind, even where a getter for another kind would return its
// fallback.
bool KeyValueStore::Has(std::string_view key) {
    const std::lock_guard guard(TheStore().lock);
    return TheStore().values.contains(key);
}

void KeyValueStore::Delete(std::string_view key) {
    const std::lock_guard guard(TheStore().lock);
    TheStore().values.erase(std::string(key));
}

// Empties only the map; the file keeps its settings until the next Save.
void KeyValueStore::DeleteAll() {
    const std::lock_guard guard(TheStore().lock);
    TheStore().values.clear();
}

void KeyValueStore::Save() {
    const std::lock_guard guard(TheStore().lock);
    std::string text = FileText(TheStore().values);
    if (text == TheStore().file) return;
    // The remembered text changes only after the write. If Write throws, the difference remains
    // and the next Save tries again.
    Files::Write(FileName(), AsBytes(text));
    TheStore().file = std::move(text);
}

} // namespace lumistra::engine
