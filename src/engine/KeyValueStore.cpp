#include "engine/KeyValueStore.h"

#include "core/IntMath.h"
#include "engine/Files.h"

#include <cstdio>
#include <cstdlib>
#include <map>
#include <mutex>
#include <variant>

namespace lumistra::engine {

namespace {

using Value = std::variant<int, float, std::string>;

// The file has one line a setting: the kind (i, f, s), the key and the value, separated by tabs; backslashes hide signs
// that would break a line.
struct Store {
    std::mutex lock;
    std::map<std::string, Value, std::less<>> values;
    bool isChanged = false;

    Store();
};

std::string FileName() {
    return Files::DataFolder() + "/settings.txt";
}

std::string Hide(std::string_view text) {
    std::string hidden;
    for (const char sign : text) {
        if (sign == '\\')
            hidden += "\\\\";
        else if (sign == '\n')
            hidden += "\\n";
        else if (sign == '\t')
            hidden += "\\t";
        else
            hidden += sign;
    }
    return hidden;
}

std::string Unhide(std::string_view hidden) {
    std::string text;
    for (std::size_t i = 0; i < hidden.size(); ++i) {
        if (hidden[i] != '\\' || i + 1 == hidden.size())
            text += hidden[i];
        else
            text += hidden[++i] == 'n' ? '\n' : hidden[i] == 't' ? '\t' : hidden[i];
    }
    return text;
}

Value Parse(char kind, std::string_view text) {
    const std::string value = Unhide(text);
    if (kind == 'i') return static_cast<int>(std::strtol(value.c_str(), nullptr, 10));
    if (kind == 'f') return std::strtof(value.c_str(), nullptr);
    return value;
}

std::string Print(const Value& value) {
    if (const int* number = std::get_if<int>(&value)) return "i\t" + std::to_string(*number);
    if (const float* number = std::get_if<float>(&value)) {
        char text[64];
        std::snprintf(text, sizeof text, "f\t%.9g", static_cast<double>(*number));
        return text;
    }
    return "s\t" + Hide(std::get<std::string>(value));
}

Store::Store() {
    const OptBytes file = Files::Read(FileName());
    if (!file) return;
    std::string_view rest(reinterpret_cast<const char*>(file->data()), file->size());
    while (!rest.empty()) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        rest.remove_prefix(std::min(rest.size(), line.size() + 1));
        const std::size_t first = line.find('\t'), second = line.find('\t', first + 1);
        if (first == std::string_view::npos || second == std::string_view::npos || second == first + 1) continue;
        values[Unhide(line.substr(0, first))] = Parse(line[first + 1], line.substr(second + 1));
    }
}

Store& TheStore() {
    static Store& store = *new Store;
    return store;
}

template <class T>
T Get(std::string_view key, T otherwise) {
    const std::lock_guard guard(TheStore().lock);
    const auto found = TheStore().values.find(key);
    if (found == TheStore().values.end()) return otherwise;
    const T* value = std::get_if<T>(&found->second);
    return value ? *value : otherwise;
}

void Set(std::string_view key, Value value) {
    const std::lock_guard guard(TheStore().lock);
    TheStore().values.insert_or_assign(std::string(key), std::move(value));
    TheStore().isChanged = true;
}

} // namespace

int KeyValueStore::GetInt(std::string_view key, int otherwise) {
    return Get(key, otherwise);
}
float KeyValueStore::GetFloat(std::string_view key, float otherwise) {
    return Get(key, otherwise);
}
std::string KeyValueStore::GetText(std::string_view key, std::string_view otherwise) {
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

bool KeyValueStore::Has(std::string_view key) {
    const std::lock_guard guard(TheStore().lock);
    return TheStore().values.contains(key);
}

void KeyValueStore::Delete(std::string_view key) {
    const std::lock_guard guard(TheStore().lock);
    const auto found = TheStore().values.find(key);
    if (found == TheStore().values.end()) return;
    TheStore().values.erase(found);
    TheStore().isChanged = true;
}

void KeyValueStore::DeleteAll() {
    const std::lock_guard guard(TheStore().lock);
    TheStore().isChanged = !TheStore().values.empty();
    TheStore().values.clear();
}

void KeyValueStore::Save() {
    const std::lock_guard guard(TheStore().lock);
    if (!TheStore().isChanged) return;
    std::string text;
    for (const auto& [key, value] : TheStore().values) text += Hide(key) + "\t" + Print(value) + "\n";
    Files::Write(FileName(), std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()));
    TheStore().isChanged = false;
}

} // namespace lumistra::engine
