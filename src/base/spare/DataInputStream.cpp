/*
 * Builds the wider integers from single unsigned bytes, high part first, so that a source that
 * ends too early raises the exception of ReadUnsignedByte. Fractions and texts are fetched as one
 * block instead.
 */
#include "base/spare/DataInputStream.h"

#include "base/BigEndian.h"
#include "core/Utf8.h"
#include "services/Config.h"
#include "services/StreamUtil.h"

namespace lumistra {

namespace {

template <class T>
T ReadFraction(InputStream& source) {
    std::uint8_t bytes[sizeof(T)] = {};
    source.Read(bytes);
    return big_endian::Load<T>(bytes);
}

} // namespace

std::uint8_t DataInputStream::ReadUnsignedByte() {
    const int value = source_->Read();
    if (value < 0) throw EndOfStreamException("the data ends here");
    return static_cast<std::uint8_t>(value);
}

int DataInputStream::ReadUnsignedShort() {
    // The high part is read in a statement of its own, because the operands of | have no fixed
    // order of evaluation.
    const int high = ReadUnsignedByte();
    return high << 8 | ReadUnsignedByte();
}

int DataInputStream::ReadInt() {
    const int high = ReadUnsignedShort();
    return high << 16 | ReadUnsignedShort();
}

long long DataInputStream::ReadLong() {
    const long long high = ReadInt();
    // Without the cast a negative low half would be sign-extended and set all the upper 32 bits.
    return high << 32 | static_cast<std::uint32_t>(ReadInt());
}

float DataInputStream::ReadFloat() {
    return ReadFraction<float>(*source_);
}

double DataInputStream::ReadDouble() {
    return ReadFraction<double>(*source_);
}

std::string DataInputStream::ReadUTF() {
    // The prefix counts bytes, not characters.
    Bytes bytes(ReadUnsignedShort());
    source_->Read(bytes);
    std::string text = utf8::Clean(AsText(bytes));
    return Config::SAVEDATA_LOCALIZE ? StreamUtil::ReadTranslate(std::move(text)) : text;
}

void DataInputStream::Close() {
    if (source_) source_->Close();
    source_ = nullptr;
}

} // namespace lumistra
