#include "services/IntentUtil.h"

#include "base/ByteArrayOutputStream.h"
#include "core/Lasting.h"
#include "services/Base64.h"
#include "services/CRC64.h"
#include "services/Compressor.h"
#include "services/EncodeUtil.h"
#include "services/Encrypter.h"

namespace lumistra {

namespace {

// Both applications know it. It hides the data from a casual look and protects nothing.
const Bytes& PayloadKey() {
    static constexpr std::uint32_t WORDS[] = {0x51A3C7E9, 0x2B84D60F, 0x97F01E3C, 0x6D5B28A4, 0xC3E91750, 0x08BF64D2,
                                              0xE47A3B96, 0x1FD08C65, 0xB2564EF3, 0x7A19E20D, 0x3C8FB571};
    static const Bytes& key = Lasting(new Bytes(Encrypter::MakeKey(WORDS)));
    return key;
}

} // namespace

SecureString IntentUtil::PackSendData(const Bytes& data) {
    return EncodeSendData(AddCrcTo(Compressor::Compress(data)));
}

Bytes IntentUtil::UnpackReceivedData(std::string_view text) {
    return Compressor::Expand(RemoveCrcFrom(DecodeReceivedData(text)));
}

Bytes IntentUtil::AddCrcTo(const Bytes& data) {
    ByteArrayOutputStream stream(data.Length() + CRC64::SIZE);
    StreamUtil::WriteLong(stream, CRC64::GetValue(data));
    StreamUtil::Write(stream, data);
    return stream.ToByteArray();
}

Bytes IntentUtil::RemoveCrcFrom(const Bytes& data) {
    const std::int64_t check = EncodeUtil::ByteAryToLong(data, true);
    Bytes rest{std::span(data).subspan(CRC64::SIZE)};
    if (CRC64::GetValue(rest) != check) throw Exception(); // it was changed
    return rest;
}

SecureString IntentUtil::EncodeSendData(Bytes data) {
    Encrypter::Encode(data, PayloadKey());
    return SecureString(Base64::Encode(data));
}

Bytes IntentUtil::DecodeReceivedData(std::string_view text) {
    OptBytes data = Base64::Decode(text);
    if (!data) throw FormatException("the received text is not valid");
    Encrypter::Decode(*data, PayloadKey());
    return std::move(*data);
}

} // namespace lumistra
