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

Bytes Encrypter::MakeKey(std::span<const std::uint32_t> words) {
    Bytes key(static_cast<int>(words.size_bytes()));
    for (int i = 0; i < key.Length(); ++i)
        key[i] = static_cast<std::uint8_t>(words[static_cast<std::size_t>(i / 4)] >> i % 4 * 8);
    return key;
}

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
    // Most of the work is done in blocks of 16 bytes, with the key repeated until it fills whole ones.
    using Block = std::uint64_t __attribute__((vector_size(16)));
    std::vector<std::uint8_t> pattern;
    if (data.size() >= key.size() * sizeof(Block))
        for (std::size_t i = 0; i < sizeof(Block); ++i) pattern.insert(pattern.end(), key.begin(), key.end());
    std::size_t done = 0;
    while (!pattern.empty() && done + pattern.size() <= data.size()) {
        for (std::size_t k = 0; k < pattern.size(); k += sizeof(Block), done += sizeof(Block)) {
            Block block, mask;
            std::memcpy(&block, &data[done], sizeof(Block));
            std::memcpy(&mask, &pattern[k], sizeof(Block));
            block ^= mask;
            std::memcpy(&data[done], &block, sizeof(Block));
        }
    }
    for (std::size_t k = 0; done < data.size(); ++done) { // a whole number of keys is done
        data[done] ^= key[k];
        if (++k == key.size()) k = 0;
    }
}

} // namespace lumistra
