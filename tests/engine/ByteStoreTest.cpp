#include "engine/ByteStore.h"

#include "engine/Files.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstring>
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
    const std::vector<std::string> keys{"", "%41", ".", "../a/b", "0005", "A", "a", "a\nb", "\xE5\xBA\x97"};
    {
        ByteStore store(folder_);
        for (const std::string& key : keys) store.Put(key, AsBytes(key));
        store.Put("gone", {});
        EXPECT_TRUE(store.Remove("gone"));
        EXPECT_FALSE(store.Remove("gone"));
    }
    Files::Write(folder_ + "/Notes.txt", {});
    const ByteStore store(folder_);
    EXPECT_EQ(store.Keys(), keys);
    for (const std::string& key : keys) EXPECT_EQ(AsText(*store.Get(key)), key);
    EXPECT_FALSE(store.Get("gone"));
}

TEST_F(ByteStoreTest, WritesOnlyWhatChanged) {
    ByteStore store(folder_);
    store.Put("a", Bytes{1});
    Files::DeleteFolder(folder_);
    store.Put("a", Bytes{1});
    EXPECT_FALSE(Files::IsFolder(folder_));
    EXPECT_EQ(store.Get("a"), Bytes{1});
    store.Put("a", Bytes{2});
    EXPECT_EQ(Files::List(folder_).size(), 1u);
}

// The value with the number in its first bytes, and a length that depends on it.
Bytes NumberedValue(int number) {
    Bytes value(20'000 + number % 5 * 30'000);
    std::ranges::fill(value, static_cast<std::uint8_t>(number));
    std::memcpy(value.data(), &number, sizeof number);
    return value;
}

// Reports each number that is stored, and the one before the first when it begins.
[[noreturn]] void WriteUntilKilled(const std::string& folder, int last, int report) {
    ByteStore store(folder);
    for (int number = last;; ++number) {
        if (::write(report, &number, sizeof number) < 0) std::_Exit(1);
        const Bytes value = NumberedValue(number + 1);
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

        // The first value tells how long one takes here and now. The kill comes during the next.
        const auto readReport = [&] { return ::read(report[0], &last, sizeof last) == ssize_t{sizeof last}; };
        ASSERT_TRUE(readReport());
        const auto begin = std::chrono::steady_clock::now();
        ASSERT_TRUE(readReport());
        const std::chrono::duration<double> duration = std::chrono::steady_clock::now() - begin;
        std::this_thread::sleep_for(duration * std::uniform_real_distribution(0.0, 1.0)(random));
        ::kill(writer, SIGKILL);
        ::waitpid(writer, nullptr, 0);
        while (readReport()) {
        }
        ::close(report[0]);

        for (const char* file : {"/save.value", "/twin.value", "/together.commit"})
            unfinished += Files::Exists(folder_ + file + ".part");
        const Bytes value = ByteStore(folder_).Get("save").value();
        if (value == NumberedValue(last + 1)) ++last; // stored, but not yet reported
        if (const int twin = last - (last + 1) % 2; twin > 0) {
            ASSERT_EQ(ByteStore(folder_).Get("twin"), NumberedValue(twin)) << "what is put together is stored together";
        }
        ASSERT_EQ(value, NumberedValue(last)) << "after " << i << " kills";
    }
    EXPECT_GT(unfinished, 0) << "no kill came during a write";
}

// Leaves room for so many bytes below the folder: on a disk of its own that only this process sees, or by a limit for files.
class SmallDisk {
public:
    SmallDisk(const std::string& folder, long bytes) : folder_(folder) {
        Files::MakeFolder(folder_);
        const std::string size = "size=" + std::to_string(bytes);
        isMounted_ = ::unshare(CLONE_NEWNS) == 0 && ::mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
                     ::mount("tmpfs", folder_.c_str(), "tmpfs", 0, size.c_str()) == 0;
        if (!isMounted_) Limit(static_cast<rlim_t>(bytes));
    }
    ~SmallDisk() { isMounted_ ? void(::umount(folder_.c_str())) : Limit(RLIM_INFINITY); }

private:
    static void Limit(rlim_t bytes) {
        const rlimit limit{bytes, RLIM_INFINITY};
        ::signal(SIGXFSZ, SIG_IGN);
        ::setrlimit(RLIMIT_FSIZE, &limit);
    }

    const std::string folder_;
    bool isMounted_ = false;
};

TEST_F(ByteStoreTest, KeepsTheOldValueWhenTheDiskIsFull) {
    const SmallDisk disk(folder_, 64 << 10);
    ByteStore store(folder_);
    store.Put("save", Bytes{1});
    for (const char* key : {"save", "other"}) EXPECT_THROW(store.Put(key, Bytes(100 << 10)), IOException);
    const ByteStore after(folder_);
    for (const ByteStore* now : {&std::as_const(store), &after}) {
        EXPECT_EQ(now->Get("save"), Bytes{1});
        EXPECT_FALSE(now->Get("other"));
    }
    EXPECT_THROW(store.Put({{"save", Bytes{2}}, {"other", Bytes(100 << 10)}}), IOException);
    EXPECT_EQ(ByteStore(folder_).Get("save"), Bytes{1}) << "all or none";
    // Where only the commit itself has room, its values count, and reach their own files when there is room again.
    const std::string other = folder_ + "/other things";
    Files::Write(other, Bytes(20 << 10));
    store.Put({{"a", Bytes(12 << 10)}, {"b", Bytes(12 << 10)}});
    EXPECT_EQ(ByteStore(folder_).Get("b"), Bytes(12 << 10));
    Files::Delete(other);
    for (const char* key : {"a", "b"}) store.Remove(key);
    store.Put("save", Bytes(40 << 10)); // the failed writes left nothing behind
}

} // namespace
} // namespace lumistra::engine
