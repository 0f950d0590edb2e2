#pragma once
// The durable store in which all saves live: byte values under text keys, one file each. After a crash at any moment every
// value is whole, the old one or the new one, and values that were put together are all old or all new. A value of no bytes
// exists; a missing one does not.

#include "core/Array.h"

#include <map>
#include <mutex>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace lumistra::engine {

class ByteStore {
public:
    explicit ByteStore(std::string folder);

    // The store in the player's data folder.
    static ByteStore& Main();

    void Put(const std::string& key, std::span<const std::uint8_t> value); // throws when it is not safely stored
    using Entries = std::vector<std::pair<std::string, Bytes>>;
    void Put(const Entries& entries);           // all or none
    OptBytes Get(const std::string& key) const; // a copy
    bool Remove(const std::string& key);
    std::vector<std::string> Keys() const; // sorted

private:
    std::string FileOf(const std::string& key) const;
    std::string CommitFile() const;
    void FinishCommit();

    const std::string folder_;
    mutable std::mutex lock_;
    Entries commit_; // safely stored together, but not yet each in its own file
    std::map<std::string, Bytes> values_;
};

} // namespace lumistra::engine
