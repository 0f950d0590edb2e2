/*
 * Checks a store that keeps values in memory, writes them to one file per key in the background
 * and stays consistent through crashes and full disks. Values put together first go into a commit
 * file, from which a newly opened store can complete them, so they count together or not at all.
 * Finish waits for the disk and reports its errors, and the destructor also waits for the writing.
 * Many tests therefore open a second store on the same folder to see what really reached the disk.
 */
#include "engine/ByteStore.h"

#include "engine/Files.h"
#include "tests/support/DataFolder.h"
#include "tests/support/SlowDisk.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstring>
#include <optional>
#include <random>
#include <thread>
#include <utility>

#include <sched.h>
#include <sys/mount.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace lumistra::engine {
namespace {

class ByteStoreTest : public testing::Test {
protected:
    const test::DataFolder parent_;
    const std::string folder_ = parent_.Path() + "/store";
};

TEST_F(ByteStoreTest, KeepsAnyKeyAndAlsoEmptyValues) {
    // These keys would be awkward as plain file names, and some differ only in case or look like
    // an escape. They stand in byte order, the order in which Keys returns them.
    const std::vector<std::string> keys{"", "%41", ".", "../a/b", "0005", "A", "a", "a\nb", "\xE5\xBA\x97"};
    {
        ByteStore store(folder_);
        for (const std::string& key : keys) store.Put(key, AsBytes(key));
        store.Put("gone", {});
        EXPECT_TRUE(store.Remove("gone"));
        EXPECT_FALSE(store.Remove("gone"));
    }
    // A foreign file in the folder must not turn up as a key.
    Files::Write(folder_ + "/Notes.txt", {});
    const ByteStore store(folder_);
    EXPECT_EQ(store.Keys(), keys);
    for (const std::string& key : keys) EXPECT_EQ(AsText(*store.Get(key)), key);
    EXPECT_FALSE(store.Get("gone"));
}

TEST_F(ByteStoreTest, WritesOnlyWhatChanged) {
    ByteStore store(folder_);
    store.Put({{"a", {1}}, {"b", {1}}});
    store.Finish();
    // With the folder gone, any write would bring it back. Equal values must not do so, and Get
    // still answers from memory.
    Files::DeleteFolder(folder_);
    store.Put({{"a", {1}}, {"b", {1}}});
    store.Finish();
    EXPECT_FALSE(Files::IsFolder(folder_));
    EXPECT_EQ(store.Get("a"), Bytes{1});
    store.Put({{"a", {2}}, {"b", {1}}});
    store.Finish();
    // Only a changed, so b gets no file, although both were put together.
    EXPECT_EQ(Files::List(folder_), std::vector<std::string>{"a.value"});
}

TEST_F(ByteStoreTest, NobodyWaitsForASlowDisk) {
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::milliseconds WAIT(200);
    const test::SlowDisk disk(WAIT);
    {
        ByteStore store(folder_);
        const auto begin = Clock::now();
        for (std::uint8_t number = 1; number <= 100; ++number) {
            store.Put({{"save", {number}}, {"twin", {number}}});
            EXPECT_EQ(store.Get("twin"), Bytes{number});
        }
        EXPECT_FALSE(store.IsWritten());
        // A hundred rounds must take less than a single wait of the disk, so neither Put nor Get
        // may wait for it.
        EXPECT_LT(Clock::now() - begin, WAIT);
    }
    EXPECT_EQ(ByteStore(folder_).Get("save"), Bytes{100}) << "it was written before the store went";
}

TEST_F(ByteStoreTest, AnUnreadableValueFailsAlone) {
    ByteStore(folder_).Put({{"game", {1}}, {"other", {2}}});
    // 3 << 30 is 3221225472, more than an int can hold, hence the LL. Extending the file this way
    // leaves a hole that takes hardly any disk space.
    constexpr off_t TOO_LARGE = 3LL << 30;
    ASSERT_EQ(::truncate((folder_ + "/game.value").c_str(), TOO_LARGE), 0);
    ByteStore store(folder_);
    EXPECT_EQ(store.Get("other"), Bytes{2});
    EXPECT_THROW(store.Get("game"), IOException);
    EXPECT_EQ(store.Keys(), (std::vector<std::string>{"game", "other"})) << "its place is taken";
    store.Put("game", Bytes{3});
    EXPECT_EQ(store.Get("game"), Bytes{3});
}

TEST_F(ByteStoreTest, ADamagedCommitReplacesNothing) {
    const std::string commitFile = folder_ + "/together.commit";
    // Each call sets both values back to 1 before it places the commit, so a 2 can only come from
    // the commit, and a mixed pair would show half a commit.
    const auto valuesWith = [&](std::span<const std::uint8_t> commit) {
        for (const char* file : {"/a.value", "/b.value"}) Files::Write(folder_ + file, Bytes{1});
        Files::Write(commitFile, commit);
        const ByteStore store(folder_);
        return std::pair<int, int>(store.Get("a").value()[0], store.Get("b").value()[0]);
    };
    Files::MakeFolder(folder_ + "/c.value"); // which keeps the commit from its end
    ByteStore(folder_).Put({{"a", {2}}, {"b", {2}}, {"c", {2}}});
    // With the obstacle gone, the stores opened below can carry the commit through.
    Files::DeleteFolder(folder_ + "/c.value");
    const Bytes commit = Files::Read(commitFile).value();
    EXPECT_EQ(valuesWith(commit), std::pair(2, 2));
    constexpr int MARK_AND_CHECK_VALUE = 16;
    EXPECT_EQ(valuesWith(std::span(commit).subspan(MARK_AND_CHECK_VALUE)), std::pair(1, 1)) << "nothing vouches for it";
    // Tries each shorter length, and one flipped bit in each byte. Neither may let even one of the
    // two values through.
    for (int i = 0; i < commit.Length(); ++i) {
        EXPECT_EQ(valuesWith(std::span(commit).first(i)), std::pair(1, 1)) << "cut at " << i;
        Bytes changed(commit);
        changed[i] ^= 4;
        EXPECT_EQ(valuesWith(changed), std::pair(1, 1)) << "changed at " << i;
    }
}

// The value with the number in its first bytes, and a length that depends on it.
Bytes NumberedValue(int number) {
    // Lengths run from 20,000 to 140,000 bytes; number 3 gives 20,000 + 3 * 30,000 = 110,000.
    // Neighbouring numbers differ in length and filling, so a mixture of two values cannot pass
    // for either.
    Bytes value(20'000 + number % 5 * 30'000);
    std::ranges::fill(value, static_cast<std::uint8_t>(number));
    std::memcpy(value.data(), &number, sizeof number);
    return value;
}

// Reports each number that is safely stored, while the next ones are written beside it.
[[noreturn]] void WriteUntilKilled(const std::string& folder, int last, int report) {
    constexpr int AT_ONCE = 3;
    ByteStore store(folder);
    for (int number = last;; ++number) {
        if ((number - last) % AT_ONCE == 0) {
            // Finish must come before the report: a number in the pipe is a promise that its value
            // survives the kill.
            store.Finish();
            if (::write(report, &number, sizeof number) < 0) std::_Exit(1);
        }
        const Bytes value = NumberedValue(number + 1);
        // An odd number stores an even value under "save" alone, an even number stores an odd
        // value under both keys. So "twin" holds odd values only.
        if (number % 2 == 1)
            store.Put("save", value);
        else
            store.Put({{"save", value}, {"twin", value}});
    }
}

TEST_F(ByteStoreTest, SurvivesBeingKilledWhileItWrites) {
    std::mt19937 random(std::random_device{}());
    int last = 0, unfinished = 0;
    ByteStore(folder_).Put("save", NumberedValue(last));
    for (int i = 0; i < 60; ++i) {
        int report[2];
        ASSERT_EQ(::pipe(report), 0);
        const pid_t writer = ::fork();
        if (writer == 0) {
            ::close(report[0]);
            WriteUntilKilled(folder_, last, report[1]);
        }
        ::close(report[1]);

        // The first values tell how long they take here and now. The kill comes during the next.
        const auto readReport = [&] { return ::read(report[0], &last, sizeof last) == ssize_t{sizeof last}; };
        ASSERT_TRUE(readReport());
        const auto begin = std::chrono::steady_clock::now();
        ASSERT_TRUE(readReport());
        const std::chrono::duration<double> duration = std::chrono::steady_clock::now() - begin;
        // Waiting for a random part of one measured batch spreads the kills over the stages of
        // writing.
        std::this_thread::sleep_for(duration * std::uniform_real_distribution(0.0, 1.0)(random));
        ::kill(writer, SIGKILL);
        ::waitpid(writer, nullptr, 0);
        // Reads the reports still in the pipe. The loop ends because the writer is dead and this
        // process has closed its own writing end.
        while (readReport()) {
        }
        ::close(report[0]);

        // Leftover partial files prove that a kill struck in the middle of a write; without any,
        // the test would have shown little.
        for (const char* file : {"/save.value", "/twin.value", "/together.commit"})
            unfinished += Files::Exists(folder_ + file + ".part");
        const ByteStore store(folder_);
        const Bytes value = store.Get("save").value();
        int number = 0;
        std::memcpy(&number, value.data(), sizeof number);
        // Values after the last report may have reached the disk too, so the number can be higher
        // but not lower.
        ASSERT_GE(number, last) << "after " << i << " kills";
        ASSERT_EQ(value, NumberedValue(number)) << "after " << i << " kills";
        last = number; // stored, but perhaps not yet reported
        // Finds the last odd number up to the stored one: 8 gives 7, and 7 stays 7. At 0 nothing
        // has been put under "twin" yet.
        if (const int twin = last - (last + 1) % 2; twin > 0) {
            ASSERT_EQ(store.Get("twin"), NumberedValue(twin)) << "what is put together is stored together";
        }
    }
    EXPECT_GT(unfinished, 0) << "no kill came during a write";
}

// Leaves room for so many bytes below the folder: on a disk of its own that only this process sees, or by a limit for files.
class SmallDisk {
public:
    SmallDisk(const std::string& folder, long bytes) : folder_(folder) {
        Files::MakeFolder(folder_);
        const std::string size = "size=" + std::to_string(bytes);
        // The mounts are made private first, so that the small disk does not appear in other
        // processes. Where the rights for this are lacking, a limit on file size takes its place.
        isMounted_ = ::unshare(CLONE_NEWNS) == 0 && ::mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
                     ::mount("tmpfs", folder_.c_str(), "tmpfs", 0, size.c_str()) == 0;
        if (!isMounted_) Limit(static_cast<rlim_t>(bytes));
    }
    ~SmallDisk() { isMounted_ ? void(::umount(folder_.c_str())) : Limit(RLIM_INFINITY); }

private:
    static void Limit(rlim_t bytes) {
        // Only the soft limit is lowered, so the destructor can raise it again. Ignoring SIGXFSZ
        // makes an oversized write fail with an error instead of ending the process.
        const rlimit limit{bytes, RLIM_INFINITY};
        ::signal(SIGXFSZ, SIG_IGN);
        ::setrlimit(RLIMIT_FSIZE, &limit);
    }

    const std::string folder_;
    bool isMounted_ = false;
};

TEST_F(ByteStoreTest, TellsThatTheDiskIsFullUntilThereIsRoom) {
    std::optional<SmallDisk> disk(std::in_place, folder_, 64 << 10);
    ByteStore store(folder_);
    // Where only the commit itself has room, its values count, and reach their own files when there is room again.
    const std::string other = folder_ + "/other things";
    // On the mounted disk, 20 KiB here and a commit of over 24 leave less than 20 of the 64. That
    // is room for one value of 12 KiB but not for both.
    Files::Write(other, Bytes(20 << 10));
    store.Put({{"a", Bytes(12 << 10)}, {"b", Bytes(12 << 10)}});
    store.Finish();
    EXPECT_EQ(ByteStore(folder_).Get("b"), Bytes(12 << 10));
    Files::Delete(other);
    for (const char* key : {"a", "b"}) store.Remove(key);

    store.Put("save", Bytes{1});
    store.Finish();
    store.Put({{"save", Bytes(100 << 10)}, {"twin", {2}}});
    EXPECT_THROW(store.Finish(), IOException);
    EXPECT_THROW(store.IsWritten(), IOException);
    // Putting a value does not throw here, but neither does it clear the failure that the next
    // question reports.
    store.Put("twin", Bytes{3});
    EXPECT_THROW(store.IsWritten(), IOException) << "whoever saves next can tell at once";
    EXPECT_EQ(store.Get("twin"), Bytes{3});
    {
        // While this object lives, Put itself reports the failure and the store keeps its former
        // values. A successful Put is on the disk when it returns, as the second store shows.
        const ByteStore::Safely safely;
        ByteStore purchases(folder_);
        EXPECT_THROW(purchases.Put({{"coins", Bytes(100 << 10)}, {"save", {2}}}), IOException);
        EXPECT_EQ(purchases.Get("save"), Bytes{1});
        purchases.Put("coins", Bytes{4});
        EXPECT_EQ(ByteStore(folder_).Get("coins"), Bytes{4});
    }
    {
        const ByteStore after(folder_);
        EXPECT_EQ(after.Get("save"), Bytes{1});
        EXPECT_FALSE(after.Get("twin")) << "all or none";
    }
    // Takes the small disk or the limit away. The store still holds the values that failed, so
    // Finish alone can write them.
    disk.reset();
    store.Finish(); // the player has made room, and nothing is put anew
    EXPECT_EQ(ByteStore(folder_).Get("save"), Bytes(100 << 10));
    EXPECT_EQ(ByteStore(folder_).Get("twin"), Bytes{3});
}

} // namespace
} // namespace lumistra::engine
