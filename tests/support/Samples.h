#pragma once
// Small valid files for tests.

#include "base/ByteArrayOutputStream.h"
#include "services/StreamUtil.h"

#include <string>
#include <utility>
#include <vector>

namespace lumistra::samples {

inline Bytes Archive(const std::vector<std::pair<std::string, std::string>>& entries) {
    ByteArrayOutputStream data;
    std::vector<int> offsets;
    for (const auto& [name, text] : entries) {
        offsets.push_back(static_cast<int>(data.Size()));
        StreamUtil::WriteString(data, text);
    }
    ByteArrayOutputStream archive;
    StreamUtil::WriteInt(archive, 0);
    StreamUtil::WriteInt(archive, static_cast<int>(data.Size()));
    StreamUtil::WriteInt(archive, static_cast<int>(entries.size()));
    for (const auto& [name, text] : entries) StreamUtil::WriteString(archive, name);
    for (const int offset : offsets) StreamUtil::WriteInt(archive, offset);
    for (const auto& [name, text] : entries) StreamUtil::WriteInt(archive, static_cast<int>(text.size()));
    for (std::size_t i = 0; i < entries.size(); ++i) StreamUtil::WriteByte(archive, 0);
    StreamUtil::Write(archive, data.Data());
    return archive.ToByteArray();
}

} // namespace lumistra::samples
