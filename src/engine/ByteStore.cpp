#include "engine/ByteStore.h"

#include "core/Lasting.h"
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

// A commit is one file: lengths of key and value, then both, for each entry. It is whole or not there.
constexpr std::size_t LENGTH_BYTES = 8;

Bytes Pack(const ByteStore::Entries& entries) {
    std::string packed;
    const auto addLength = [&packed](std::size_t length) {
        for (std::size_t i = 0; i < LENGTH_BYTES; ++i) packed += static_cast<char>(length >> 8 * i);
    };
    for (const auto& [key, value] : entries) {
        addLength(key.size()), addLength(value.size());
        packed.append(key).append(AsText(value));
    }
    return Bytes(AsBytes(packed));
}

ByteStore::Entries Unpack(std::string_view packed) {
    ByteStore::Entries entries;
    const auto take = [&packed](std::size_t length) {
        const std::string_view taken = packed.substr(0, length);
        packed.remove_prefix(taken.size());
        return taken;
    };
    const auto takeLength = [&take] {
        std::size_t length = 0, shift = 0;
        for (const char byte : take(LENGTH_BYTES)) length |= std::size_t{static_cast<unsigned char>(byte)} << shift, shift += 8;
        return length;
    };
    while (!packed.empty()) {
        const std::size_t keyLength = takeLength(), valueLength = takeLength();
        std::string key(take(keyLength));
        entries.emplace_back(std::move(key), Bytes(AsBytes(take(valueLength))));
    }
    return entries;
}

} // namespace

ByteStore::ByteStore(std::string folder) : folder_(std::move(folder)) {
    for (const std::string& name : Files::List(folder_)) {
        const std::string key = Decode(std::string_view(name).substr(0, name.rfind('.')));
        const std::string path = folder_ + "/" + name;
        if (path != FileOf(key)) continue; // not one of ours
        if (OptBytes value = Files::Read(path)) values_[key] = std::move(*value);
    }
    if (const OptBytes packed = Files::Read(CommitFile())) {
        commit_ = Unpack(AsText(*packed));
        for (const auto& [key, value] : commit_) values_[key] = value;
        try {
            FinishCommit();
        } catch (const IOException&) { // tried again before the next value is stored
        }
    }
}

ByteStore& ByteStore::Main() {
    static ByteStore& store = Lasting(new ByteStore(Files::DataFolder() + "/store"));
    return store;
}

std::string ByteStore::FileOf(const std::string& key) const {
    return folder_ + "/" + Encode(key) + std::string(ENDING);
}

std::string ByteStore::CommitFile() const {
    return folder_ + "/together.commit";
}

// Brings the values of a commit into their own files. Until then they live in the commit's.
void ByteStore::FinishCommit() {
    if (commit_.empty()) return;
    for (const auto& [key, value] : commit_) Files::Write(FileOf(key), value);
    Files::Delete(CommitFile());
    commit_.clear();
}

void ByteStore::Put(const Entries& entries) {
    const std::lock_guard guard(lock_);
    FinishCommit();
    Files::Write(CommitFile(), Pack(entries));
    commit_ = entries;
    for (const auto& [key, value] : commit_) values_[key] = value;
    try {
        FinishCommit();
    } catch (const IOException&) { // they are safe all the same
    }
}

void ByteStore::Put(const std::string& key, std::span<const std::uint8_t> value) {
    const std::lock_guard guard(lock_);
    const auto known = values_.find(key);
    if (known != values_.end() && std::ranges::equal(known->second, value)) return;
    FinishCommit();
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
    FinishCommit();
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
