#pragma once
// Scrambles bytes with a repeating key. Scrambling twice restores them. The key is one for the whole program; until it is
// set nothing changes.

#include "core/Array.h"

#include <cstdint>
#include <span>

namespace lumistra {

class Encrypter {
public:
    // The bytes of a key that is written down in words: the low one of each word first.
    static Bytes MakeKey(std::span<const std::uint32_t> words);

    static void SetEncryptionKey(const Bytes& key); // forgets pushed keys
    static void PushEncryptionKey(const Bytes& key);
    static void PopEncryptionKey();
    static void BackupKey(); // for RestoreKey, whatever is set in between. Such pairs may lie within each other
    static void RestoreKey();

    static void Encode(std::span<std::uint8_t> data);
    static void Encode(std::span<std::uint8_t> data, std::span<const std::uint8_t> key);
    static void Decode(std::span<std::uint8_t> data) { Encode(data); }
    static void Decode(std::span<std::uint8_t> data, std::span<const std::uint8_t> key) { Encode(data, key); }
};

} // namespace lumistra
