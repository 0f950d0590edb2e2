/*
 * Reads, replaces, deletes and lists files through POSIX calls and std::filesystem. Failures
 * become exceptions by way of Fail, while an absent path is an ordinary answer wherever IsMissing
 * is asked. Write makes the folder, fills and syncs the temporary file, renames it and syncs the
 * folder, in that order, so that the final name does not point at data that has not reached the
 * disk. The state that lasts between calls is the mutexes of Write and the descriptor that holds
 * the lock on the data folder.
 */
#include "engine/Files.h"

#include "core/Errors.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <functional>
#include <iterator>
#include <mutex>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace lumistra::engine {

namespace fs = std::filesystem;

namespace {

// Ends the name of a file that is still being written. A killed program leaves such a file; the next write takes it over.
constexpr const char* UNFINISHED = ".part";

// Takes the error as a number, since building the message may itself change errno.
[[noreturn]] void Fail(int error, const std::string& path) {
    const std::string message = path + ": " + std::strerror(error);
    if (error == EACCES || error == EPERM || error == EROFS) throw AccessDeniedException(message);
    throw IOException(message);
}

// ENOTDIR means that a file stands where the path needs a folder, and ENAMETOOLONG that no such
// name can exist, so both count as absent.
bool IsMissing(int error) {
    return error == ENOENT || error == ENOTDIR || error == ENAMETOOLONG;
}

// Closes the descriptor on every way out, exceptions included. The constructor does not throw:
// callers test for a negative number and read errno at once.
class Descriptor {
public:
    Descriptor(const std::string& path, int flags) : number_(::open(path.c_str(), flags | O_CLOEXEC, 0666)) {}
    ~Descriptor() {
        if (number_ >= 0) ::close(number_);
    }
    Descriptor(const Descriptor&) = delete;
    operator int() const { return number_; }

private:
    const int number_;
};

void WriteSynced(const std::string& path, std::span<const std::uint8_t> data) {
    const Descriptor file(path, O_WRONLY | O_CREAT | O_TRUNC);
    if (file < 0) Fail(errno, path);
    // One call may take only a part: if 4 of 10 bytes are written, the span shrinks to the other
    // 6. Empty data skips the loop and leaves an empty file.
    while (!data.empty()) {
        const ssize_t written = ::write(file, data.data(), data.size());
        if (written < 0 && errno == EINTR) continue;
        // A result of 0 sets no errno, hence EIO; going on would loop forever.
        if (written <= 0) Fail(written < 0 ? errno : EIO, path);
        data = data.subspan(written);
    }
    if (::fsync(file) != 0) Fail(errno, path);
}

// After this, new names in the folder survive a power cut. Some file systems cannot promise it.
void SyncFolder(const std::string& folder) {
    const Descriptor file(folder, O_RDONLY | O_DIRECTORY);
    if (file >= 0 && ::fsync(file) != 0 && errno != EINVAL && errno != ENOTSUP) Fail(errno, folder);
}

// "a.txt" gives ".", and "/" gives itself, which is where the recursion of MakeFolder ends.
std::string FolderOf(const std::string& path) {
    const fs::path folder = fs::path(path).parent_path();
    return folder.empty() ? "." : folder.string();
}

} // namespace

OptBytes Files::Read(const std::string& path) {
    const Descriptor file(path, O_RDONLY);
    if (file < 0) {
        if (IsMissing(errno)) return std::nullopt;
        Fail(errno, path);
    }
    // The size comes from the open descriptor, so a rename over the path meanwhile does not mix
    // two files.
    struct stat status {};
    if (::fstat(file, &status) != 0) Fail(errno, path);
    // Opening a folder for reading succeeds, so it has to be told apart here.
    if (S_ISDIR(status.st_mode)) return std::nullopt;
    if (status.st_size > 0x7FFFFFFF) throw IOException(path + ": too large");
    Bytes data = Bytes::Unset(static_cast<int>(status.st_size));
    std::size_t done = 0;
    while (done < data.size()) {
        const ssize_t count = ::read(file, data.data() + done, data.size() - done);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) Fail(errno, path);
        // The end came before the size that fstat gave. Without this the loop would not finish.
        if (count == 0) throw IOException(path + ": shorter than it was");
        done += static_cast<std::size_t>(count);
    }
    return data;
}

void Files::Write(const std::string& path, std::span<const std::uint8_t> data) {
    // Writers of one file take turns, since they share its unfinished form.
    static std::mutex turns[8];
    // One path always gives the same mutex. Different paths may share one of the eight, which
    // costs only waiting.
    const std::lock_guard turn(turns[std::hash<std::string>()(path) % std::size(turns)]);

    const std::string folder = FolderOf(path), unfinished = path + UNFINISHED;
    MakeFolder(folder);
    try {
        WriteSynced(unfinished, data);
        if (::rename(unfinished.c_str(), path.c_str()) != 0) Fail(errno, path);
    } catch (...) {
        ::unlink(unfinished.c_str());
        // The old file is still in place here, as the rename is the last step that can fail inside
        // the try.
        throw;
    }
    // If this throws, the new content already stands under its final name.
    SyncFolder(folder);
}

bool Files::Exists(const std::string& path) {
    struct stat status {};
    if (::stat(path.c_str(), &status) == 0) return true;
    // With other errors, such as a refused access, nobody knows whether the file exists, so
    // neither answer would be true.
    if (!IsMissing(errno)) Fail(errno, path);
    return false;
}

bool Files::IsFolder(const std::string& path) {
    struct stat status {};
    return ::stat(path.c_str(), &status) == 0 && S_ISDIR(status.st_mode);
}

// Also -1 for a folder and for any failure of stat; an empty file gives 0.
long long Files::Length(const std::string& path) {
    struct stat status {};
    return ::stat(path.c_str(), &status) == 0 && !S_ISDIR(status.st_mode) ? status.st_size : -1;
}

bool Files::Delete(const std::string& path) {
    if (::unlink(path.c_str()) != 0) {
        if (IsMissing(errno)) return false;
        Fail(errno, path);
    }
    // Without this a power cut could bring the deleted name back.
    SyncFolder(FolderOf(path));
    return true;
}

void Files::DeleteFolder(const std::string& path) {
    std::error_code error;
    // A folder that is missing is no error to remove_all.
    fs::remove_all(path, error);
    if (error) Fail(error.value(), path);
}

// Makes parents first: for "a/b/c" it goes down to the first folder that exists, then makes "a",
// "a/b" and "a/b/c", and syncs the parent after each.
void Files::MakeFolder(const std::string& path) {
    if (IsFolder(path)) return;
    const std::string parent = FolderOf(path);
    if (parent != path) MakeFolder(parent);
    // The error is kept because IsFolder calls stat, which may overwrite errno.
    const int error = ::mkdir(path.c_str(), 0777) == 0 ? 0 : errno;
    if (error != 0 && !IsFolder(path)) Fail(error, path); // another thread may have made it meanwhile
    SyncFolder(parent);
}

std::vector<std::string> Files::List(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    // A failed step sets the error and ends the loop, and the check below reports it. A missing
    // folder gives an empty list.
    for (fs::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error)) {
        std::error_code ignored;
        if (at->is_directory(ignored) || at->path().extension() == UNFINISHED) continue;
        names.push_back(at->path().lexically_relative(folder).string());
    }
    if (error && !IsMissing(error.value())) Fail(error.value(), folder);
    std::sort(names.begin(), names.end());
    return names;
}

bool Files::LockDataFolder() {
    static int lock = -1; // open until the process ends
    if (!IsFolder(DataFolder())) {
        MakeFolder(DataFolder());
        ::chmod(DataFolder().c_str(), 0700); // saves are nobody else's business
    }
    const std::string path = DataFolder() + "/lock";
    // A lock of flock belongs to the opened file, so a second call would collide with this
    // process's own lock if the old descriptor stayed open.
    if (lock >= 0) ::close(lock);
    lock = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (lock < 0) Fail(errno, path);
    // LOCK_NB answers at once instead of waiting. The system drops the lock when the process ends,
    // even a killed one, so a leftover lock file blocks nobody.
    return ::flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; // some file systems have no locks
}

} // namespace lumistra::engine
