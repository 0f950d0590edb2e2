#include "services/Encrypter.h"

#include "core/Lasting.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <memory>
#include <mutex>
#include <vector>

namespace lumistra {

namespace {

using Key = std::shared_ptr<const Bytes>; // never changed, only exchanged whole

struct Keys {
    Key current = std::make_shared<Bytes>(Bytes{0});
    std::vector<Key> stack, backups;
    std::mutex lock; // for both lists
};

constexpr auto& TheKeys = Only<Keys>;

void Use(const Bytes& key) {
    std::atomic_store(&TheKeys().current, Key(std::make_shared<Bytes>(key)));
}

// With a mask as long as the data.
void Scramble(std::span<std::uint8_t> data, const std::uint8_t* mask) {
    using Block = std::uint64_t __attribute__((vector_size(16)));
    std::size_t done = 0;
    for (; done + sizeof(Block) <= data.size(); done += sizeof(Block)) {
        Block block, maskBlock;
        std::memcpy(&block, &data[done], sizeof(Block));
        std::memcpy(&maskBlock, mask + done, sizeof(Block));
        block ^= maskBlock;
        std::memcpy(&data[done], &block, sizeof(Block));
    }
    for (; done < data.size(); ++done) data[done] ^= mask[done];
}

} // namespace

Bytes Encrypter::MakeKey(std::span<const std::uint32_t> words) {
    Bytes key(static_cast<int>(words.size_bytes()));
    for (int i = 0; i < key.Length(); ++i) key[i] = static_cast<std::uint8_t>(words[i / 4] >> i % 4 * 8);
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
    const std::lock_guard guard(TheKeys().lock);
    TheKeys().backups.push_back(std::atomic_load(&TheKeys().current));
}

void Encrypter::RestoreKey() {
    const std::lock_guard guard(TheKeys().lock);
    if (TheKeys().backups.empty()) return;
    std::atomic_store(&TheKeys().current, TheKeys().backups.back());
    TheKeys().backups.pop_back();
}

void Encrypter::Encode(std::span<std::uint8_t> data) {
    Encode(data, *std::atomic_load(&TheKeys().current));
}

void Encrypter::Encode(std::span<std::uint8_t> data, std::span<const std::uint8_t> key) {
    if (key.empty()) throw ArgumentException("a scrambling key without bytes");
    // A short key is repeated, so that most of the work is done in long strides. A longer one is used as it is.
    std::array<std::uint8_t, 512> repeated;
    std::size_t length = 0;
    for (; length < data.size() && length + key.size() <= repeated.size(); length += key.size())
        std::ranges::copy(key, &repeated[length]);
    const std::span<const std::uint8_t> mask = length == 0 ? key : std::span(repeated).first(length);
    while (!data.empty()) {
        const std::size_t stride = std::min(data.size(), mask.size());
        Scramble(data.first(stride), mask.data());
        data = data.subspan(stride);
    }
}

} // namespace lumistra
