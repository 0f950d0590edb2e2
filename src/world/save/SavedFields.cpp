/*
 * Moves single numbers and texts between fields and a stream. The templates in the header bring
 * each number down to these few calls, with its width in bytes.
 */
#include "world/save/SavedFields.h"

#include "services/StreamUtil.h"

namespace lumistra {

void SaveWriter::Write(std::int64_t value, int bytes) {
    switch (bytes) {
    case 1: return StreamUtil::WriteByte(stream_, static_cast<int>(value));
    case 2: return StreamUtil::WriteShort(stream_, static_cast<int>(value));
    case 4: return StreamUtil::WriteInt(stream_, static_cast<std::int32_t>(value));
    // Any width other than 1, 2 and 4 is written as 8 bytes, and Read must choose likewise, or all
    // later fields shift.
    default: return StreamUtil::WriteLong(stream_, value);
    }
}

void SaveWriter::Float(const float& field) {
    StreamUtil::WriteFloat(stream_, field);
}

void SaveWriter::Text(const std::string& field) {
    StreamUtil::WriteString(stream_, field);
}

std::int64_t SaveReader::Read(int bytes) {
    switch (bytes) {
    case 1: return StreamUtil::ReadByte(stream_);
    case 2: return StreamUtil::ReadShort(stream_);
    case 4: return StreamUtil::ReadInt(stream_);
    default: return StreamUtil::ReadLong(stream_);
    }
}

void SaveReader::Float(float& field) {
    field = StreamUtil::ReadFloat(stream_);
}

void SaveReader::Text(std::string& field) {
    field = StreamUtil::ReadText(stream_);
}

} // namespace lumistra
