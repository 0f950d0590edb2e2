#include "services/Encrypter.h"

#include <cstring>
#include <mutex>
#include <vector>

namespace lumistra {

namespace {

using Key = std::shared_ptr<const Bytes>; // never changed, only exchanged whole

struct Keys {
    Key current = std::make_shared<Bytes>(Bytes{0});
    Key stored;
    std::vector<Key> stack;
    std::mutex lock; // for the stack
};

Keys& TheKeys() {
    static Keys& keys = *new Keys;
    return keys;
}

void Use(const Bytes& key) {
    std::atomic_store(&TheKeys().current, Key(std::make_shared<Bytes>(key)));
}

} // namespace

void Encrypter::SetEncryptionKey(const Bytes& key) {
    const std::lock_guard guard(TheKeys().lock);
    TheKeys().stack.clear();
    Use(key);
}

void Encrypter::PushEncryptionKey(const Bytes& key) {
    const std::lock_guard guard(TheKeys().lock);
    TheKeys().stack.push_back(std::atomic_load(&TheKeys().current));
    Use(key);
}

void Encrypter::PopEncryptionKey() {
    const std::lock_guard guard(TheKeys().lock);
    if (TheKeys().stack.empty()) return;
    std::atomic_store(&TheKeys().current, TheKeys().stack.back());
    TheKeys().stack.pop_back();
}

void Encrypter::BackupKey() {
    std::atomic_store(&TheKeys().stored, std::atomic_load(&TheKeys().current));
}

void Encrypter::RestoreKey() {
    if (const Key stored = std::atomic_load(&TheKeys().stored)) std::atomic_store(&TheKeys().current, stored);
}

void Encrypter::Encode(std::span<std::uint8_t> data) {
    Encode(data, *std::atomic_load(&TheKeys().current));
}

void Encrypter::Encode(std::span<std::uint8_t> data, std::span<const std::uint8_t> key) {
    if (key.empty()) throw ArgumentException("a scrambling key without bytes");
    // The key repeated to a whole number of machine words, so that most of the work is done eight bytes at a time.
    std::vector<std::uint8_t> pattern;
    while (pattern.size() < data.size() && (pattern.empty() || pattern.size() % 8 != 0)) {
        pattern.insert(pattern.end(), key.begin(), key.end());
    }
    std::size_t i = 0;
    while (pattern.size() % 8 == 0 && i + pattern.size() <= data.size() && !pattern.empty()) {
        for (std::size_t k = 0; k < pattern.size(); k += 8, i += 8) {
            std::uint64_t word, mask;
            std::memcpy(&word, &data[i], 8);
            std::memcpy(&mask, &pattern[k], 8);
            word ^= mask;
            std::memcpy(&data[i], &word, 8);
        }
    }
    for (std::size_t k = i % key.size(); i < data.size(); ++i) {
        data[i] ^= key[k];
        if (++k == key.size()) k = 0;
    }
}

} // namespace lumistra
