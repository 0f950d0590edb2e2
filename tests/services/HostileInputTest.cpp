// No input brings a reader down. Every reader of stored, packed or received data belongs into this list, or into one like
// it where its library is tested.

#include "tests/support/HostileInput.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "services/Base64.h"
#include "services/Compressor.h"
#include "services/Config.h"
#include "services/IntentUtil.h"
#include "services/JarInflater.h"
#include "services/Property.h"
#include "services/StreamUtil.h"
#include "tests/support/Samples.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

// Nests records, one of them empty, and adds numbers and a missing byte array, so that damage can
// hit lengths, kinds and marks for null at several depths.
Bytes PropertySample() {
    Property inner;
    inner.SetData(Array<OptText>{"text", "テキスト"});
    Property record;
    record.SetData(Array<Ref<Property>>{New<Property>(inner), New<Property>()});
    record.SetData(Array<std::int32_t>{1, 2, 3});
    record.SetData(Array<Ref<Bytes>>{nullptr, New<Bytes>(Bytes{7, 8})});
    return record.ToByteArray();
}

// Writes a version, a nested array with an empty row and an array with a missing text. The
// "arrays" reader below has to take them in the same order and with the same depth of 2.
Bytes ArraySample() {
    ByteArrayOutputStream stream;
    StreamUtil::WriteVersion(stream, 3);
    StreamUtil::WriteArray(stream, Array<Array<std::int64_t>>{{1, 2}, {}}, 2);
    StreamUtil::WriteArray(stream, Array<OptText>{"a", std::nullopt});
    return stream.ToByteArray();
}

// Each entry has a name for messages, an undamaged sample and the code that reads it. The readers
// need not check what they get, since only the way they end matters.
std::vector<test::Reader> Readers() {
    // One record serves several readers: as it is, masked, compressed, and packed for another
    // application.
    const Bytes plain = PropertySample();
    return {
        {"archive", samples::Archive({{"a.txt", "hello"}, {"folder/b.txt", "there"}}),
         [](const Bytes& data) {
             const JarInflater jar{Bytes(data)};
             const std::optional<std::vector<std::string>> files = jar.GetFiles();
             // Reads the contents too, as a damaged size or offset may show only there.
             for (const std::string& name : *files) jar.GetData(name);
         }},
        {"record", plain, [](const Bytes& data) { Property().Load(data); }},
        {"masked record", plain, [](const Bytes& data) { SecureProperty().Load(data); }},
        {"compressed", Compressor::Compress(plain), [](const Bytes& data) { Compressor::Expand(data); }},
        {"arrays", ArraySample(),
         [](const Bytes& data) {
             ByteArrayInputStream stream(data);
             // The value is not used, but reading it moves the stream on to the first array.
             const auto version = StreamUtil::ReadVersion(stream);
             StreamUtil::ReadArray<Array<std::int64_t>>(stream, 2);
             StreamUtil::ReadArray<OptText>(stream);
         }},
        {"text table", Bytes(AsBytes("はい\tYes\r\nいいえ\tNo\n")),
         [](const Bytes& data) {
             ByteArrayInputStream stream(data);
             util::LoadStringArray(stream);
         }},
        {"another application's data", Bytes(AsBytes(IntentUtil::PackSendData(plain).Get())),
         [](const Bytes& data) { IntentUtil::UnpackReceivedData(AsText(data)); }},
        {"base64", Bytes{'Q', 'U', 'J', 'D'}, [](const Bytes& data) { Base64::Decode(data); }},
    };
}

TEST(HostileInput, EndsInAValueOrAnException) {
    // Damaged input is expected here, so its errors need not fill the output.
    Config::PRINT = false;
    for (const test::Reader& reader : Readers()) test::ExpectBearsDamage(reader);
}

} // namespace
} // namespace lumistra
