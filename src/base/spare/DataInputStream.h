#pragma once
// Typed big-endian reads from another stream, byte for byte as they are asked for.

#include "base/BigEndian.h"
#include "base/InputStream.h"
#include "core/Ref.h"

#include <algorithm>
#include <cstdint>
#include <span>
#include <string>

namespace lumistra {

class DataInputStream final : public InputStream {
public:
    explicit DataInputStream(InputStream& source) : source_(&source) { wrapped_ = source.GetWrappedStream(); }

    void Mark(int readLimit) override { source_->Mark(readLimit); }
    void Reset() override { source_->Reset(); }
    void Close() override;

    bool ReadBoolean() { return ReadUnsignedByte() != 0; }
    std::int8_t ReadByte() { return static_cast<std::int8_t>(ReadUnsignedByte()); }
    std::uint8_t ReadUnsignedByte();
    char16_t ReadChar() { return static_cast<char16_t>(ReadUnsignedShort()); }
    std::int16_t ReadShort() { return static_cast<std::int16_t>(ReadUnsignedShort()); }
    int ReadUnsignedShort();
    int ReadInt();
    int ReadIntLE() { return big_endian::Reversed(ReadInt()); }
    long long ReadLong();
    // These three take what there is: missing bytes count as 0.
    float ReadFloat();
    double ReadDouble();
    std::string ReadUTF();
    int SkipBytes(int count) { return static_cast<int>(source_->Skip(count)); }
    void ReadFully(std::span<std::uint8_t> to) { source_->Read(to); } // bytes that are missing stay as they were

    static void Reverse(std::span<std::uint8_t> bytes) { std::reverse(bytes.begin(), bytes.end()); }

private:
    Ptr<InputStream> source_; // for the typed reads, none after Close; what is inherited reads through wrapped_
};

} // namespace lumistra
