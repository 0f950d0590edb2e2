#include "tests/support/DataFolder.h"

#include "engine/Files.h"
#include "engine/Resources.h"

#include <filesystem>
#include <span>

namespace lumistra::test {

DataFolder::DataFolder() : resources_(engine::Resources::Folder()) {
    std::string name = (std::filesystem::temp_directory_path() / "lumistra-test-XXXXXX").string();
    if (!::mkdtemp(name.data())) throw IOException("no folder for the test");
    path_ = name;
    engine::Files::SetDataFolder(path_ + "/player");
    engine::Resources::SetFolder(path_ + "/program");
}

DataFolder::~DataFolder() {
    engine::Resources::SetFolder(resources_);
    engine::Files::DeleteFolder(path_);
}

void DataFolder::AddResource(std::string_view name, const Bytes& data) const {
    engine::Files::Write(path_ + "/program/Data/" + std::string(name), data);
}

void DataFolder::AddResource(std::string_view name, std::string_view text) const {
    AddResource(name, Bytes(AsBytes(text)));
}

} // namespace lumistra::test
