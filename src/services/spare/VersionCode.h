#pragma once
// The data-format version of whole buffers: each begins with the version that wrote it, and data of a newer program is
// refused. While a buffer is read, its version is the current one, so that readers can ask for it.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "core/Array.h"
#include "core/Ref.h"

#include <memory>
#include <string_view>
#include <vector>

namespace lumistra {

class JarInflater;
class VersionCode;

class VersionOutputStream final : public ByteArrayOutputStream {
public:
    explicit VersionOutputStream(int version);
};

// Its version is the current one until it is closed.
class VersionInputStream final : public ByteArrayInputStream {
public:
    VersionInputStream(VersionCode& version, Bytes data);
    ~VersionInputStream() override { Close(); }
    void Close() override;

private:
    Ptr<VersionCode> version_;
};

class VersionCode {
public:
    int Latest; // the newest that it reads, and what it writes unless an older buffer is being read

    explicit VersionCode(int version) : Latest(version) {}

    int Version() const { return opened_.empty() ? Latest : opened_.back(); }
    operator int() const { return Version(); }
    VersionCode& Push(int version);
    void Pop() {
        if (!opened_.empty()) opened_.pop_back();
    }

    VersionOutputStream OpenWrite() const { return VersionOutputStream(Version()); }
    VersionInputStream OpenRead(Bytes data) { return VersionInputStream(*this, std::move(data)); }
    // None when the archive has no such entry.
    std::unique_ptr<VersionInputStream> OpenRead(const JarInflater& jar, std::string_view file);

private:
    std::vector<int> opened_;
};

} // namespace lumistra
