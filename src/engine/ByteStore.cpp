#include "engine/ByteStore.h"

#include "core/CheckValue.h"
#include "core/Lasting.h"
#include "engine/DebugLog.h"
#include "engine/Files.h"

#include <algorithm>
#include <charconv>
#include <iterator>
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
            name.append({'%', DIGITS[byte >> 4], DIGITS[byte & 15]});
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

// A commit is one file: a mark, a check value of the rest, and for each entry the lengths of key and value, then both.
constexpr std::string_view MARK = "together";
constexpr std::size_t NUMBER_BYTES = 8;

void Append(std::string& packed, std::uint64_t number) {
    for (std::size_t i = 0; i < NUMBER_BYTES; ++i) packed += static_cast<char>(number >> 8 * i);
}

Bytes Pack(const ByteStore::Entries& entries) {
    std::string lengthsAndTexts, packed(MARK);
    for (const auto& [key, value] : entries) {
        Append(lengthsAndTexts, key.size());
        Append(lengthsAndTexts, static_cast<std::uint64_t>(value.Length()));
        lengthsAndTexts.append(key).append(AsText(value));
    }
    Append(packed, CheckValue(lengthsAndTexts));
    return Bytes(AsBytes(packed += lengthsAndTexts));
}

std::string_view Take(std::string_view& packed, std::uint64_t length) {
    if (length > packed.size()) throw EndOfStreamException("values that were stored together are damaged");
    const std::string_view taken = packed.substr(0, length);
    packed.remove_prefix(length);
    return taken;
}

std::uint64_t TakeNumber(std::string_view& packed) {
    std::uint64_t number = 0, shift = 0;
    for (const char byte : Take(packed, NUMBER_BYTES)) {
        number |= std::uint64_t{static_cast<unsigned char>(byte)} << shift;
        shift += 8;
    }
    return number;
}

ByteStore::Entries Unpack(std::string_view packed) {
    if (Take(packed, MARK.size()) != MARK || TakeNumber(packed) != CheckValue(packed))
        throw IOException("values that were stored together are damaged");
    ByteStore::Entries entries;
    while (!packed.empty()) {
        const std::uint64_t keyLength = TakeNumber(packed), valueLength = TakeNumber(packed);
        std::string key(Take(packed, keyLength));
        entries.emplace_back(std::move(key), Bytes(AsBytes(Take(packed, valueLength))));
    }
    return entries;
}

} // namespace

ByteStore::ByteStore(std::string folder) : folder_(std::move(folder)) {
    ReadValues();
    try {
        ReadCommit();
    } catch (const IOException&) { // every value is the last whole one all the same
        Failures::Report(CommitFile());
    }
}

ByteStore::~ByteStore() {
    writer_ = {}; // ends the thread
    Failures::Contain("saving", [this] { Finish(); });
}

ByteStore& ByteStore::Main() {
    static ByteStore& store = Lasting(new ByteStore(Files::DataFolder() + "/store"));
    return store;
}

std::string ByteStore::FileOf(const std::string& key) const {
    return folder_ + "/" + Encode(key) + std::string(ENDING);
}

void ByteStore::ReadValues() {
    for (const std::string& name : Files::List(folder_)) {
        const std::string key = Decode(std::string_view(name).substr(0, name.rfind('.')));
        const std::string path = folder_ + "/" + name;
        if (path != FileOf(key)) continue; // not one of ours
        try {
            if (OptBytes value = Files::Read(path)) values_[key] = std::move(*value);
        } catch (const IOException&) {
            unreadable_[key] = std::current_exception();
        }
    }
}

// What was stored together just before the program was killed. The next write brings it into its own files.
void ByteStore::ReadCommit() {
    hasCommit_ = Files::Exists(CommitFile());
    if (!hasCommit_) return;
    commit_ = Unpack(AsText(Files::Read(CommitFile()).value_or(Bytes())));
    for (const auto& [key, value] : commit_) {
        values_[key] = value;
        unreadable_.erase(key);
    }
}

// --- Writing

void ByteStore::Work(const std::stop_token& end) {
    Guard guard(lock_);
    while (hasWork_.wait(guard, end, [this] { return !waiting_.empty() && !failure_; })) WriteWaiting(guard);
}

// Writes all values that wait, in one commit, so that the disk always holds a state that the program had. Others read and put
// values meanwhile.
void ByteStore::WriteWaiting(Guard& guard) {
    isDone_.wait(guard, [this] { return !isWriting_; });
    if (waiting_.empty()) return;
    Entries entries;
    for (const std::string& key : waiting_) entries.emplace_back(key, values_.at(key));
    std::set<std::string> keys = std::exchange(waiting_, {});
    isWriting_ = true;
    guard.unlock();
    std::exception_ptr failure;
    try {
        Write(std::move(entries));
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    guard.lock();
    isWriting_ = false;
    failure_ = failure;
    if (failure_) waiting_.merge(keys);
    isDone_.notify_all();
}

// A single value goes straight into its file. Several go into the commit's file first, so that a crash leaves all or none of
// them, and then each into its own.
void ByteStore::Write(Entries entries) {
    FinishCommit();
    if (entries.size() == 1) return Files::Write(FileOf(entries.front().first), entries.front().second);
    hasCommit_ = true; // already now: a failed write may leave the file behind
    Files::Write(CommitFile(), Pack(entries));
    commit_ = std::move(entries);
    try {
        FinishCommit();
    } catch (const IOException&) { // the commit has them safely; the next write tries this again
    }
}

// Brings the values of a commit into their own files and deletes the commit's. A damaged commit has given no values and is only
// deleted.
void ByteStore::FinishCommit() {
    if (!hasCommit_) return;
    for (const auto& [key, value] : commit_) Files::Write(FileOf(key), value);
    Files::Delete(CommitFile());
    commit_.clear();
    hasCommit_ = false;
}

bool ByteStore::IsWritten() const {
    const Guard guard(lock_);
    if (failure_) std::rethrow_exception(failure_);
    return waiting_.empty() && !isWriting_;
}

void ByteStore::Finish() {
    Guard guard(lock_);
    Finish(guard);
}
void ByteStore::Finish(Guard& guard) {
    WriteWaiting(guard);
    if (failure_) std::rethrow_exception(failure_);
}

// --- Values

ByteStore::Entries ByteStore::Changed(const Entries& entries) const {
    Entries changed;
    std::ranges::copy_if(entries, std::back_inserter(changed), [this](const auto& entry) {
        const auto known = values_.find(entry.first);
        return known == values_.end() || known->second != entry.second;
    });
    return changed;
}

void ByteStore::Put(const Entries& entries) {
    Guard guard(lock_);
    const bool isSafe = Safely::count > 0; // written here and now, not by the store's thread
    if (isSafe) Finish(guard);
    Entries changed = Changed(entries);
    if (isSafe && !changed.empty()) Write(changed);
    for (auto& [key, value] : changed) {
        values_.insert_or_assign(key, std::move(value));
        unreadable_.erase(key);
        if (!isSafe) waiting_.insert(key);
    }
    if (failure_) return WriteWaiting(guard); // the store's thread rests after a failed write, so this tries again
    if (!waiting_.empty() && !writer_.joinable()) writer_ = std::jthread([this](const std::stop_token& end) { Work(end); });
    hasWork_.notify_all();
}

OptBytes ByteStore::Get(const std::string& key) const {
    const Guard guard(lock_);
    if (const auto reason = unreadable_.find(key); reason != unreadable_.end()) std::rethrow_exception(reason->second);
    const auto known = values_.find(key);
    if (known == values_.end()) return std::nullopt;
    return known->second;
}

bool ByteStore::Remove(const std::string& key) {
    Guard guard(lock_);
    if (!values_.contains(key) && !unreadable_.contains(key)) return false;
    Finish(guard);
    FinishCommit(); // or it would bring the value back
    Files::Delete(FileOf(key));
    values_.erase(key);
    unreadable_.erase(key);
    waiting_.erase(key); // another thread may have put it while Finish wrote
    return true;
}

std::vector<std::string> ByteStore::Keys() const {
    const Guard guard(lock_);
    std::set<std::string> keys;
    for (const auto& [key, value] : values_) keys.insert(key);
    for (const auto& [key, reason] : unreadable_) keys.insert(key);
    return {keys.begin(), keys.end()};
}

} // namespace lumistra::engine
