/*
 * Marks buffers with a version and keeps the versions of those being read on a stack. Opening an
 * input stream pushes its version and closing it pops the top one, whichever that is, so nested
 * streams must close in reverse order.
 */
#include "services/spare/VersionCode.h"

#include "services/JarInflater.h"
#include "services/StreamUtil.h"

namespace lumistra {

VersionOutputStream::VersionOutputStream(int version) {
    StreamUtil::WriteInt(*this, version);
}

VersionInputStream::VersionInputStream(VersionCode& version, Bytes data)
    : ByteArrayInputStream(std::move(data)), version_(&version) {
    const int found = StreamUtil::ReadInt(*this);
    if (found > version.Latest) {
        throw Exception("書き込まれているバージョンが新しすぎるため読み込めません。アップデートが必要です。データバージョン[" +
                        std::to_string(found) + "] > アプリバージョン[" + std::to_string(version.Latest) + "]");
    }
    // Only after the check, so a refused buffer leaves the stack unchanged.
    version.Push(found);
}

void VersionInputStream::Close() {
    if (version_) version_->Pop();
    // Makes a second Close, such as the destructor's, pop nothing.
    version_ = nullptr;
}

VersionCode& VersionCode::Push(int version) {
    opened_.push_back(version);
    return *this;
}

std::unique_ptr<VersionInputStream> VersionCode::OpenRead(const JarInflater& jar, std::string_view file) {
    if (!jar.Exist(file)) return nullptr;
    return std::make_unique<VersionInputStream>(*this, *jar.GetData(file));
}

} // namespace lumistra
