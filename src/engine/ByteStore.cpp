#include "engine/ByteStore.h"

#include "engine/Files.h"

#include <algorithm>
#include <charconv>
#include <string_view>

namespace lumistra::engine {

namespace {

constexpr std::string_view ENDING = ".value";

bool IsPlain(char sign) {
    return (sign >= '0' && sign <= '9') || (sign >= 'a' && sign <= 'z') || sign == '_' || sign == '-' || sign == '@';
}

// Keys hold any signs, file names only plain ones: every other byte becomes "%" and two digits, capital letters too,
// because some file systems do not tell them apart.
std::string Encode(std::string_view key) {
    static constexpr char DIGITS[] = "0123456789abcdef";
    std::string name;
    for (const char sign : key) {
        const auto byte = static_cast<unsigned char>(sign);
        if (IsPlain(sign))
            name += sign;
        else
            (name += '%') += {DIGITS[byte >> 4], DIGITS[byte & 15]};
    }
    return name;
}

std::string Decode(std::string_view name) {
    std::string key;
    for (std::size_t i = 0; i < name.size(); ++i) {
        auto byte = static_cast<unsigned char>(name[i]);
        if (byte == '%') {
            const std::string_view digits = name.substr(i + 1, 2);
            std::from_chars(digits.data(), digits.data() + digits.size(), byte, 16);
            i += digits.size();
        }
        key += static_cast<char>(byte);
    }
    return key;
}

} // namespace

ByteStore::ByteStore(std::string folder) : folder_(std::move(folder)) {
    for (const std::string& name : Files::List(folder_)) {
        const std::string key = Decode(std::string_view(name).substr(0, name.rfind('.')));
        const std::string path = folder_ + "/" + name;
        if (path != FileOf(key)) continue; // not one of ours
        if (OptBytes value = Files::Read(path)) values_[key] = std::move(*value);
    }
}

ByteStore& ByteStore::Main() {
    static ByteStore& store = *new ByteStore(Files::DataFolder() + "/store");
    return store;
}

std::string ByteStore::FileOf(const std::string& key) const {
    return folder_ + "/" + Encode(key) + std::string(ENDING);
}

void ByteStore::Put(const std::string& key, std::span<const std::uint8_t> value) {
    const std::lock_guard guard(lock_);
    const auto known = values_.find(key);
    if (known != values_.end() && std::ranges::equal(known->second, value)) return;
    Files::Write(FileOf(key), value);
    values_[key] = Bytes(value);
}

OptBytes ByteStore::Get(const std::string& key) const {
    const std::lock_guard guard(lock_);
    const auto known = values_.find(key);
    if (known == values_.end()) return std::nullopt;
    return known->second;
}

bool ByteStore::Remove(const std::string& key) {
    const std::lock_guard guard(lock_);
    const auto known = values_.find(key);
    if (known == values_.end()) return false;
    Files::Delete(FileOf(key));
    values_.erase(known);
    return true;
}

std::vector<std::string> ByteStore::Keys() const {
    const std::lock_guard guard(lock_);
    std::vector<std::string> keys;
    keys.reserve(values_.size());
    for (const auto& [key, value] : values_) keys.push_back(key);
    return keys;
}

} // namespace lumistra::engine
