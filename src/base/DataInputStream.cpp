/*
 * Decodes numbers and texts stored highest byte first from another stream. Whole numbers are put
 * together from ReadUnsignedByte, which throws at the end of the data; fractions and texts are
 * fetched as blocks. Nothing may be read after Close, which lets go of the source.
 */
#include "base/DataInputStream.h"

#include "core/Utf8.h"
#include "services/Config.h"
#include "services/StreamUtil.h"

#include <algorithm>
#include <bit>

namespace lumistra {

std::uint8_t DataInputStream::ReadUnsignedByte() {
    const int value = source_->Read();
    if (value < 0) throw EndOfStreamException("the data ends here");
    return static_cast<std::uint8_t>(value);
}

int DataInputStream::ReadUnsignedShort() {
    // A statement of its own, because the operands of | have no fixed order and the high byte must
    // be read first.
    const int high = ReadUnsignedByte();
    return high << 8 | ReadUnsignedByte();
}

int DataInputStream::ReadInt() {
    const int high = ReadUnsignedShort();
    return high << 16 | ReadUnsignedShort();
}

int DataInputStream::ReadIntLE() {
    return static_cast<int>(__builtin_bswap32(static_cast<std::uint32_t>(ReadInt())));
}

long long DataInputStream::ReadLong() {
    const long long high = ReadInt();
    // Without the cast a low half of FF FF FF FF would be -1 and overwrite the high half.
    return high << 32 | static_cast<std::uint32_t>(ReadInt());
}

float DataInputStream::ReadFloat() {
    std::uint8_t bytes[4] = {};
    source_->Read(bytes);
    std::uint32_t bits = 0;
    for (const std::uint8_t byte : bytes) bits = bits << 8 | byte;
    return std::bit_cast<float>(bits);
}

double DataInputStream::ReadDouble() {
    std::uint8_t bytes[8] = {};
    source_->Read(bytes);
    std::uint64_t bits = 0;
    for (const std::uint8_t byte : bytes) bits = bits << 8 | byte;
    return std::bit_cast<double>(bits);
}

std::string DataInputStream::ReadUTF() {
    // The length counts bytes, not characters, and is at most 65535.
    Bytes bytes(ReadUnsignedShort());
    source_->Read(bytes);
    std::string text = utf8::Clean(AsText(bytes));
    return Config::SAVEDATA_LOCALIZE ? StreamUtil::ReadTranslate(std::move(text)) : text;
}

void DataInputStream::Close() {
    if (source_) source_->Close();
    source_ = nullptr;
}

void DataInputStream::Reverse(std::span<std::uint8_t> bytes) {
    std::reverse(bytes.begin(), bytes.end());
}

} // namespace lumistra
