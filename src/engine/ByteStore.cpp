#include "engine/ByteStore.h"

#include "engine/Files.h"

#include <cstdlib>

namespace lumistra::engine {

namespace {

constexpr const char* ENDING = ".value";

bool IsPlain(char sign) {
    return (sign >= '0' && sign <= '9') || (sign >= 'a' && sign <= 'z') || sign == '_' || sign == '-' || sign == '@';
}

// Keys hold any signs, file names only plain ones: every other byte becomes "%" and two digits, capital letters too,
// because some file systems do not tell them apart.
std::string Encode(const std::string& key) {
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

std::string Decode(const std::string& name) {
    std::string key;
    for (std::size_t i = 0; i < name.size(); ++i) {
        if (name[i] == '%' && i + 2 < name.size() + 0) {
            key += static_cast<char>(std::strtol(name.substr(i + 1, 2).c_str(), nullptr, 16));
            i += 2;
        } else {
            key += name[i];
        }
    }
    return key;
}

} // namespace

ByteStore::ByteStore(std::string folder) : folder_(std::move(folder)) {
    for (const std::string& name : Files::List(folder_)) {
        if (!name.ends_with(ENDING) || name.find('/') != std::string::npos) continue;
        if (OptBytes value = Files::Read(folder_ + "/" + name)) {
            values_[Decode(name.substr(0, name.size() - std::char_traits<char>::length(ENDING)))] = std::move(*value);
        }
    }
}

ByteStore& ByteStore::Main() {
    static ByteStore& store = *new ByteStore(Files::DataFolder() + "/store");
    return store;
}

std::string ByteStore::FileOf(const std::string& key) const {
    return folder_ + "/" + Encode(key) + ENDING;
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
    if (!values_.contains(key)) return false;
    Files::Delete(FileOf(key));
    values_.erase(key);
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
