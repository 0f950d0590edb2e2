/*
 * Gives a test a new temporary folder and points the whole program at it, with "player" for its
 * data and "program" for its resources. The constructor remembers the resource folder in use
 * before it changes anything, and the destructor puts that one back before it deletes the files.
 */
#include "tests/support/DataFolder.h"

#include "engine/ByteStore.h"
#include "engine/Files.h"
#include "engine/Resources.h"

#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <unistd.h>

namespace lumistra::test {

namespace {

namespace fs = std::filesystem;

constexpr std::string_view PREFIX = "lumistra-test-of-"; // then comes the process

// A test that crashes or is killed leaves its folder to the next one.
void RemoveAbandoned() {
    std::error_code ignored;
    for (const fs::directory_entry& entry : fs::directory_iterator(fs::temp_directory_path(), ignored)) {
        const std::string name = entry.path().filename();
        if (!name.starts_with(PREFIX)) continue;
        // Reading stops at the first character that is no digit, so "123-abcdef" gives process
        // 123, and a name without a number gives 0.
        const pid_t process = std::atoi(name.c_str() + PREFIX.size());
        // Signal 0 sends nothing and just asks whether the process exists. ESRCH means that it is
        // gone; with another error, such as missing permission, the folder stays.
        if (process > 0 && ::kill(process, 0) != 0 && errno == ESRCH) fs::remove_all(entry, ignored);
    }
}

} // namespace

DataFolder::DataFolder() : resources_(engine::Resources::Folder()) {
    RemoveAbandoned();
    // mkdtemp replaces the X's in place, so the name must be a string that can be written to.
    std::string name = fs::temp_directory_path() / (std::string(PREFIX) + std::to_string(::getpid()) + "-XXXXXX");
    if (!::mkdtemp(name.data())) throw IOException("no folder for the test");
    path_ = name;
    engine::Files::SetDataFolder(path_ + "/player");
    UseOwnResources();
}

DataFolder::~DataFolder() {
    try {
        // This comes before the folder is deleted. An exception that left the destructor would end
        // the program, so it is caught here.
        engine::ByteStore::Main().Finish();
    } catch (const IOException&) { // the test has its reasons
    }
    UsePackedContent();
    engine::Files::DeleteFolder(path_);
}

void DataFolder::UsePackedContent() const {
    engine::Resources::SetFolder(resources_);
}
void DataFolder::UseOwnResources() const {
    engine::Resources::SetFolder(path_ + "/program");
}

void DataFolder::AddResource(std::string_view name, const Bytes& data) const {
    engine::Files::Write(path_ + "/program/Data/" + std::string(name), data);
}

void DataFolder::AddResource(std::string_view name, std::string_view text) const {
    AddResource(name, Bytes(AsBytes(text)));
}

} // namespace lumistra::test
