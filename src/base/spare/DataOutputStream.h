/*
 * Puts typed values into another stream, each as a fixed number of bytes except for texts.
 * Integers are halved until bytes remain, and fractions take the same path as the integer of their
 * size.
 */
#pragma once
// Typed big-endian writes to another stream.

#include "base/OutputStream.h"
#include "core/Ref.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <span>
#include <string_view>

namespace lumistra {

class DataOutputStream final : public OutputStream {
public:
    // The inherited writes go through wrapped_.
    explicit DataOutputStream(OutputStream& target) : target_(&target) { wrapped_ = target.GetWrappedStream(); }

    void Close() override;

    void WriteBoolean(bool value) { target_->Write(value ? 1 : 0); }
    void WriteByte(int value) { target_->Write(value); }
    void WriteChar(int value) { WriteShort(value); }
    void WriteShort(int value);
    void WriteUnsignedShort(int value) { WriteShort(value); }
    void WriteInt(int value);
    void WriteLong(long long value);
    // The bit pattern is kept, not the rounded value: 1.0f goes out as 0x3F800000.
    void WriteFloat(float value) { WriteInt(std::bit_cast<int>(value)); }
    void WriteDouble(double value) { WriteLong(std::bit_cast<long long>(value)); }
    void WriteUTF(std::string_view text); // at most 65535 bytes

    static void Reverse(std::span<std::uint8_t> bytes) { std::ranges::reverse(bytes); }

private:
    // The typed writes use it unchecked, so they must come before Close.
    Ptr<OutputStream> target_; // none after Close
};

} // namespace lumistra
