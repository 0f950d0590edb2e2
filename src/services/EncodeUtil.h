#pragma once
// Numbers as bytes and back, big-endian or, without endian, in the machine's own order.

#include "base/BigEndian.h"
#include "core/Array.h"

#include <cstdint>
#include <span>

namespace lumistra {

class EncodeUtil {
public:
    static Bytes ShortToByteAry(std::int16_t data, bool endian) { return ToBytes(data, endian); }
    static Bytes IntToByteAry(std::int32_t data, bool endian) { return ToBytes(data, endian); }
    static Bytes LongToByteAry(std::int64_t data, bool endian) { return ToBytes(data, endian); }
    static Bytes FloatToByteAry(float data, bool endian) { return ToBytes(data, endian); }
    static Bytes DoubleToByteAry(double data, bool endian) { return ToBytes(data, endian); }

    // Into the start of the caller's block.
    static Bytes& ShortToByteAry(std::int16_t data, Bytes& buffer, bool endian) { return PutInto(buffer, data, endian); }
    static Bytes& IntToByteAry(std::int32_t data, Bytes& buffer, bool endian) { return PutInto(buffer, data, endian); }
    static Bytes& LongToByteAry(std::int64_t data, Bytes& buffer, bool endian) { return PutInto(buffer, data, endian); }
    static Bytes& FloatToByteAry(float data, Bytes& buffer, bool endian) { return PutInto(buffer, data, endian); }
    static Bytes& DoubleToByteAry(double data, Bytes& buffer, bool endian) { return PutInto(buffer, data, endian); }

    // From the first bytes.
    using ByteSpan = std::span<const std::uint8_t>;
    static std::int16_t ByteAryToShort(ByteSpan data, bool endian) { return FromBytes<std::int16_t>(data, endian); }
    static std::uint16_t ByteAryToUShort(ByteSpan data, bool endian) { return FromBytes<std::uint16_t>(data, endian); }
    static std::int32_t ByteAryToInt(ByteSpan data, bool endian) { return FromBytes<std::int32_t>(data, endian); }
    static std::uint32_t ByteAryToUInt(ByteSpan data, bool endian) { return FromBytes<std::uint32_t>(data, endian); }
    static std::int64_t ByteAryToLong(ByteSpan data, bool endian) { return FromBytes<std::int64_t>(data, endian); }
    static std::uint64_t ByteAryToULong(ByteSpan data, bool endian) { return FromBytes<std::uint64_t>(data, endian); }
    static float ByteAryToFloat(ByteSpan data, bool endian) { return FromBytes<float>(data, endian); }
    static double ByteAryToDouble(ByteSpan data, bool endian) { return FromBytes<double>(data, endian); }

    // The first bytes of the block, turned around.
    static Bytes ConvertEndian(ByteSpan data, int length) {
        CheckRange(0, std::max(0, length), data.size());
        Bytes bytes(data.first(std::max(0, length)));
        std::ranges::reverse(bytes);
        return bytes;
    }

private:
    template <class T>
    static Bytes& PutInto(Bytes& buffer, T value, bool endian) {
        CheckRange(0, sizeof(T), buffer.size());
        big_endian::Store(endian ? value : big_endian::Reversed(value), buffer.data());
        return buffer;
    }
    template <class T>
    static Bytes ToBytes(T value, bool endian) {
        Bytes bytes(sizeof(T));
        return PutInto(bytes, value, endian);
    }
    template <class T>
    static T FromBytes(ByteSpan data, bool endian) {
        CheckRange(0, sizeof(T), data.size());
        const T value = big_endian::Load<T>(data.data());
        return endian ? value : big_endian::Reversed(value);
    }
};

} // namespace lumistra
