#pragma once
// Numbers as bytes and back, big-endian or in the machine's own order.

#include "core/Array.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <span>

namespace lumistra {

class EncodeUtil {
public:
    static Bytes ShortToByteAry(std::int16_t data, bool endian) { return ToBytes(data, endian); }
    static Bytes IntToByteAry(std::int32_t data, bool endian) { return ToBytes(data, endian); }
    static Bytes LongToByteAry(std::int64_t data, bool endian) { return ToBytes(data, endian); }
    static Bytes FloatToByteAry(float data, bool endian) { return ToBytes(data, endian); }
    static Bytes DoubleToByteAry(double data, bool endian) { return ToBytes(data, endian); }
    // The same into the start of the caller's block.
    template <class T>
    static Bytes& ToByteAry(T data, Bytes& buffer, bool endian) {
        const Bytes bytes = ToBytes(data, endian);
        for (int i = 0; i < bytes.Length(); ++i) buffer[i] = bytes[i];
        return buffer;
    }

    static std::int16_t ByteAryToShort(std::span<const std::uint8_t> data, bool endian) {
        return FromBytes<std::int16_t>(data, endian);
    }
    static std::uint16_t ByteAryToUShort(std::span<const std::uint8_t> data, bool endian) {
        return FromBytes<std::uint16_t>(data, endian);
    }
    static std::int32_t ByteAryToInt(std::span<const std::uint8_t> data, bool endian) {
        return FromBytes<std::int32_t>(data, endian);
    }
    static std::uint32_t ByteAryToUInt(std::span<const std::uint8_t> data, bool endian) {
        return FromBytes<std::uint32_t>(data, endian);
    }
    static std::int64_t ByteAryToLong(std::span<const std::uint8_t> data, bool endian) {
        return FromBytes<std::int64_t>(data, endian);
    }
    static std::uint64_t ByteAryToULong(std::span<const std::uint8_t> data, bool endian) {
        return FromBytes<std::uint64_t>(data, endian);
    }
    static float ByteAryToFloat(std::span<const std::uint8_t> data, bool endian) { return FromBytes<float>(data, endian); }
    static double ByteAryToDouble(std::span<const std::uint8_t> data, bool endian) { return FromBytes<double>(data, endian); }

    // Turns the bytes of a number from big-endian into the machine's order, or back.
    static std::span<std::uint8_t> ConvertEndian(std::span<std::uint8_t> data) {
        if constexpr (std::endian::native == std::endian::little) std::ranges::reverse(data);
        return data;
    }

private:
    template <class T>
    static Bytes ToBytes(T value, bool endian) {
        Bytes bytes(static_cast<int>(sizeof(T)));
        std::memcpy(bytes.data(), &value, sizeof(T));
        if (endian) ConvertEndian(bytes);
        return bytes;
    }
    template <class T>
    static T FromBytes(std::span<const std::uint8_t> data, bool endian) {
        if (data.size() < sizeof(T)) ThrowOutOfRange(sizeof(T), static_cast<long long>(data.size()));
        std::uint8_t bytes[sizeof(T)];
        std::copy_n(data.begin(), sizeof(T), bytes);
        if (endian) ConvertEndian(bytes);
        return std::bit_cast<T>(bytes);
    }
};

} // namespace lumistra
