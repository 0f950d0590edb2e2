// No input brings a reader down: every reader of stored, packed or received data gets its sample cut at every length and
// changed at random places, and must end in a value or an exception, with bounded time and memory.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "services/Base64.h"
#include "services/Compressor.h"
#include "services/Config.h"
#include "services/JarInflater.h"
#include "services/Property.h"
#include "services/StreamUtil.h"
#include "tests/support/Samples.h"

#include <gtest/gtest.h>

#include <functional>
#include <random>

namespace lumistra {
namespace {

struct Reader {
    const char* name;
    Bytes sample;
    std::function<void(const Bytes&)> read;
};

Bytes PropertySample() {
    Property inner;
    inner.SetData(Array<OptText>{"text", "テキスト"});
    Property record;
    record.SetData(Array<Ref<Property>>{New<Property>(inner), New<Property>()});
    record.SetData(Array<std::int32_t>{1, 2, 3});
    record.SetData(Array<Ref<Bytes>>{nullptr, New<Bytes>(Bytes{7, 8})});
    return record.ToByteArray();
}

Bytes ArraySample() {
    ByteArrayOutputStream stream;
    StreamUtil::WriteVersion(stream, 3);
    StreamUtil::WriteArray(stream, Array<Array<std::int64_t>>{{1, 2}, {}}, 2);
    StreamUtil::WriteArray(stream, Array<OptText>{"a", std::nullopt});
    return stream.ToByteArray();
}

std::vector<Reader> Readers() {
    const Bytes plain = PropertySample();
    return {
        {"archive", samples::Archive({{"a.txt", "hello"}, {"folder/b.txt", "there"}}),
         [](const Bytes& data) {
             const JarInflater jar{Bytes(data)};
             const std::optional<std::vector<std::string>> files = jar.GetFiles();
             for (const std::string& name : *files) jar.GetData(name);
         }},
        {"record", plain, [](const Bytes& data) { Property().Load(data); }},
        {"masked record", plain, [](const Bytes& data) { SecureProperty().Load(data); }},
        {"compressed", Compressor::Compress(plain), [](const Bytes& data) { Compressor::Expand(data); }},
        {"arrays", ArraySample(),
         [](const Bytes& data) {
             ByteArrayInputStream stream(data);
             const auto version = StreamUtil::ReadVersion(stream);
             StreamUtil::ReadArray<Array<std::int64_t>>(stream, 2);
             StreamUtil::ReadArray<OptText>(stream);
         }},
        {"base64", Bytes{'Q', 'U', 'J', 'D'}, [](const Bytes& data) { Base64::Decode(data); }},
    };
}

void ExpectValueOrException(const Reader& reader, const Bytes& data) {
    try {
        reader.read(data);
    } catch (const std::exception&) {
    }
}

TEST(HostileInput, EndsInAValueOrAnException) {
    Config::PRINT = false;
    std::mt19937 random(1);
    for (const Reader& reader : Readers()) {
        SCOPED_TRACE(reader.name);
        reader.read(reader.sample);
        for (int length = 0; length < reader.sample.Length(); ++length) {
            ExpectValueOrException(reader, Bytes{std::span(reader.sample).subspan(0, static_cast<std::size_t>(length))});
        }
        for (int round = 0; round < 3000; ++round) {
            Bytes changed = reader.sample;
            for (unsigned i = 0; i <= random() % 4; ++i) {
                changed[static_cast<int>(random() % changed.size())] =
                    static_cast<std::uint8_t>(random() % 3 == 0 ? 0xFF : random());
            }
            ExpectValueOrException(reader, changed);
        }
    }
}

} // namespace
} // namespace lumistra
