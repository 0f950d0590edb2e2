#include "services/JarWriter.h"

#include "base/StringEx.h"
#include "core/Errors.h"
#include "services/StreamUtil.h"

#include <algorithm>

namespace lumistra {

void JarWriter::Add(std::string_view name, std::span<const std::uint8_t> content) {
    const std::string key = StringEx::ToLowerCase(name);
    const bool isKnown = std::any_of(entries_.begin(), entries_.end(),
                                     [&](const Entry& entry) { return StringEx::ToLowerCase(entry.name) == key; });
    if (isKnown) throw ArgumentException("an archive cannot hold \"" + std::string(name) + "\" twice");
    entries_.push_back({std::string(name), static_cast<int>(data_.Size()), static_cast<int>(content.size())});
    StreamUtil::WriteInt(data_, static_cast<int>(content.size()));
    data_.Write(content);
}

Bytes JarWriter::Write() const {
    ByteArrayOutputStream archive;
    StreamUtil::WriteInt(archive, 0); // not used
    StreamUtil::WriteInt(archive, static_cast<int>(data_.Size()));
    StreamUtil::WriteInt(archive, static_cast<int>(entries_.size()));
    for (const Entry& entry : entries_) StreamUtil::WriteString(archive, entry.name);
    for (const Entry& entry : entries_) StreamUtil::WriteInt(archive, entry.offset);
    for (const Entry& entry : entries_) StreamUtil::WriteInt(archive, entry.size);
    for (std::size_t i = 0; i < entries_.size(); ++i) StreamUtil::WriteByte(archive, 0); // not compressed
    archive.Write(data_.Data());
    return archive.ToByteArray();
}

} // namespace lumistra
