#pragma once
// The durable store in which all saves live: byte values under text keys, one file each. What is put counts at once; a thread
// of the store writes it while the program goes on. After a crash at any moment every value is whole, an old one or the new
// one, and values that were put together are all old or all new. A value of no bytes exists; a missing one does not.

#include "core/Array.h"

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <exception>
#include <map>
#include <mutex>
#include <set>
#include <span>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace lumistra::engine {

class ByteStore {
public:
    explicit ByteStore(std::string folder);
    ~ByteStore(); // after a last attempt to write what is left

    // The store in the player's data folder.
    static ByteStore& Main();

    // The values count also while the disk is full. After a failed write this returns when all was tried again, and IsWritten
    // tells how that went.
    void Put(const std::string& key, std::span<const std::uint8_t> value) { Put({{key, Bytes(value)}}); }
    using Entries = std::vector<std::pair<std::string, Bytes>>;
    void Put(const Entries& entries);           // all or none
    OptBytes Get(const std::string& key) const; // a copy; throws when its file could not be read
    bool Remove(const std::string& key);        // when all that was put before is on the disk
    std::vector<std::string> Keys() const;      // sorted

    // For what others rely on, such as purchases: while one lives, Put returns when the values are on the disk, or throws
    // without taking them.
    class Safely {
    public:
        Safely() { ++count; }
        ~Safely() { --count; }
        Safely(const Safely&) = delete;

    private:
        friend class ByteStore;
        inline static std::atomic<int> count{0};
    };

    bool IsWritten() const; // whether all that was put is on the disk; throws what kept it from there
    void Finish();          // returns when it is, or throws

private:
    using Guard = std::unique_lock<std::mutex>;

    std::string FileOf(const std::string& key) const;
    std::string CommitFile() const { return folder_ + "/together.commit"; }
    void ReadValues();
    void ReadCommit();

    Entries Changed(const Entries& entries) const; // without those that the store has as they are

    void Work(const std::stop_token& end);
    void Finish(Guard& guard);
    void WriteWaiting(Guard& guard);
    // With isWriting_ set, or with the lock held after Finish.
    void Write(Entries entries);
    void FinishCommit();

    const std::string folder_;
    mutable std::mutex lock_;
    std::map<std::string, Bytes> values_;
    std::map<std::string, std::exception_ptr> unreadable_; // why

    std::set<std::string> waiting_; // keys of values that are not on the disk
    std::exception_ptr failure_;    // of the last write
    bool isWriting_ = false;        // some thread, which alone uses the files and the commit meanwhile
    bool hasCommit_ = false;        // the commit's file exists, perhaps damaged
    Entries commit_;                // its values, which are not all in their own files yet
    std::condition_variable_any hasWork_;
    std::condition_variable isDone_;
    std::jthread writer_;
};

} // namespace lumistra::engine
