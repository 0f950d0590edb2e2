#include "engine/Files.h"

#include "core/Errors.h"

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <mutex>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace lumistra::engine {

namespace fs = std::filesystem;

namespace {

[[noreturn]] void Fail(int error, const std::string& path) {
    const std::string message = path + ": " + std::strerror(error);
    if (error == EACCES || error == EPERM || error == EROFS) throw AccessDeniedException(message);
    throw IOException(message);
}

class Descriptor {
public:
    Descriptor(const std::string& path, int flags) : number_(::open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
    ~Descriptor() {
        if (number_ >= 0) ::close(number_);
    }
    Descriptor(const Descriptor&) = delete;
    operator int() const { return number_; }

private:
    const int number_;
};

void WriteAll(int file, std::span<const std::uint8_t> data, const std::string& path) {
    while (!data.empty()) {
        const ssize_t written = ::write(file, data.data(), data.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) Fail(written < 0 ? errno : EIO, path);
        data = data.subspan(static_cast<std::size_t>(written));
    }
    if (::fsync(file) != 0) Fail(errno, path);
}

// After this the new name of a file in the folder survives a power cut.
void SyncFolder(const std::string& folder) {
    const Descriptor file(folder, O_RDONLY | O_DIRECTORY);
    if (file >= 0) ::fsync(file);
}

std::string FolderOf(const std::string& path) {
    const fs::path folder = fs::path(path).parent_path();
    return folder.empty() ? "." : folder.string();
}

std::string FromEnvironment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string HomeFolder(const char* variable, const char* below) {
    const std::string set = FromEnvironment(variable);
    if (!set.empty() && set[0] == '/') return set;
    const std::string home = FromEnvironment("HOME");
    return (home.empty() ? fs::temp_directory_path().string() : home) + below;
}

std::string& TheDataFolder() {
    static std::string& folder = *new std::string;
    return folder;
}

} // namespace

OptBytes Files::Read(const std::string& path) {
    const Descriptor file(path, O_RDONLY);
    if (file < 0) {
        if (errno == ENOENT || errno == ENOTDIR || errno == ENAMETOOLONG) return std::nullopt;
        Fail(errno, path);
    }
    struct stat status {};
    if (::fstat(file, &status) != 0) Fail(errno, path);
    if (S_ISDIR(status.st_mode)) return std::nullopt;
    if (status.st_size > 0x7FFFFFFF) throw IOException(path + ": too large");
    Bytes data = Bytes::Unset(static_cast<int>(status.st_size));
    std::size_t done = 0;
    while (done < data.size()) {
        const ssize_t count = ::read(file, data.data() + done, data.size() - done);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) Fail(errno, path);
        if (count == 0) throw IOException(path + ": shorter than it was");
        done += static_cast<std::size_t>(count);
    }
    return data;
}

void Files::Write(const std::string& path, std::span<const std::uint8_t> data) {
    const std::string folder = FolderOf(path);
    MakeFolder(folder);
    const std::string temporary = path + ".new";
    try {
        const Descriptor file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
        if (file < 0) Fail(errno, path);
        WriteAll(file, data, path);
    } catch (...) {
        ::unlink(temporary.c_str());
        throw;
    }
    if (::rename(temporary.c_str(), path.c_str()) != 0) {
        const int error = errno;
        ::unlink(temporary.c_str());
        Fail(error, path);
    }
    SyncFolder(folder);
}

bool Files::Exists(const std::string& path) {
    return ::access(path.c_str(), F_OK) == 0;
}

bool Files::IsFolder(const std::string& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

long long Files::Length(const std::string& path) {
    struct stat status {};
    return ::stat(path.c_str(), &status) == 0 && !S_ISDIR(status.st_mode) ? status.st_size : -1;
}

bool Files::Delete(const std::string& path) {
    if (::unlink(path.c_str()) == 0) {
        SyncFolder(FolderOf(path));
        return true;
    }
    if (errno == ENOENT || errno == ENOTDIR) return false;
    Fail(errno, path);
}

void Files::DeleteFolder(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    if (error) Fail(error.value(), path);
}

void Files::MakeFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    if (error && !fs::is_directory(path)) Fail(error.value(), path);
}

std::vector<std::string> Files::List(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error)) {
        if (!at->is_directory(error)) names.push_back(at->path().lexically_relative(folder).string());
    }
    if (error && error.value() != ENOENT && error.value() != ENOTDIR) Fail(error.value(), folder);
    std::sort(names.begin(), names.end());
    return names;
}

const std::string& Files::DataFolder() {
    static std::once_flag once;
    std::call_once(once, [] {
        if (TheDataFolder().empty()) TheDataFolder() = HomeFolder("XDG_DATA_HOME", "/.local/share") + "/lumistra";
    });
    return TheDataFolder();
}

void Files::SetDataFolder(std::string folder) {
    TheDataFolder() = std::move(folder);
}

bool Files::LockDataFolder() {
    static int lock = -1; // held until the process ends
    MakeFolder(DataFolder());
    const std::string path = DataFolder() + "/lock";
    if (lock >= 0) ::close(lock);
    lock = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (lock < 0) Fail(errno, path);
    return ::flock(lock, LOCK_EX | LOCK_NB) == 0;
}

std::string Files::CacheFolder() {
    return HomeFolder("XDG_CACHE_HOME", "/.cache") + "/lumistra";
}

std::string Files::PicturesFolder() {
    return HomeFolder("XDG_PICTURES_DIR", "/Pictures");
}

} // namespace lumistra::engine
