#include "services/StreamUtil.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/FixedFloat.h"
#include "base/Point.h"
#include "base/Size.h"
#include "engine/Files.h"
#include "services/Base64.h"
#include "services/BitArrayStream.h"
#include "services/CRC64.h"
#include "services/EncodeUtil.h"
#include "services/MD5.h"
#include "services/Property.h"
#include "services/SecureString.h"
#include "services/XNumber.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>

namespace lumistra {
namespace {

struct Door {
    int width = 5;
    bool isOpen = false;

    void Serialize(OutputStream& stream) const {
        StreamUtil::WriteInt(stream, width);
        StreamUtil::WriteBoolean(stream, isOpen);
    }
    void Deserialize(InputStream& stream) {
        width = StreamUtil::ReadInt(stream);
        isOpen = StreamUtil::ReadBoolean(stream);
    }
};

template <class F>
Bytes Written(F write) {
    ByteArrayOutputStream stream;
    write(stream);
    return stream.ToByteArray();
}

TEST(StreamUtil, WritesTheFormsByteForByte) {
    const struct {
        const char* name;
        std::function<void(OutputStream&)> write;
        Bytes bytes;
    } forms[] = {
        {"int", [](auto& s) { StreamUtil::WriteInt(s, 1); }, {0, 0, 0, 1}},
        {"short", [](auto& s) { StreamUtil::WriteShort(s, -2); }, {0xFF, 0xFE}},
        {"double", [](auto& s) { StreamUtil::WriteDouble(s, 1.0); }, {0x3F, 0xF0, 0, 0, 0, 0, 0, 0}},
        {"text", [](auto& s) { StreamUtil::WriteString(s, "é"); }, {0, 0, 0, 2, 0xC3, 0xA9}},
        {"no text", [](auto& s) { StreamUtil::WriteString(s, OptText()); }, {0xFF, 0xFF, 0xFF, 0xFF}},
        {"masked text", [](auto& s) { StreamUtil::WriteString(s, SecureString("a")); }, {0, 0, 0, 1, 'a'}},
        {"no block", [](auto& s) { StreamUtil::Write(s, OptBytes(), true); }, {0xFF, 0xFF, 0xFF, 0xFF}},
        {"object",
         [](auto& s) {
             StreamUtil::WriteObject(s, Door{1, true});
         },
         {1, 0, 0, 0, 1, 1}},
        {"no object", [](auto& s) { StreamUtil::WriteObject(s, Ref<Door>()); }, {0}},
        {"array",
         [](auto& s) {
             StreamUtil::WriteArray(s, Array<int>{1, 2}, 1);
         },
         {2, 0, 0, 0, 1, 0, 0, 0, 2}},
        {"no array", [](auto& s) { StreamUtil::WriteArray(s, std::optional<Array<int>>(), 2); }, {0xFF, 0xFF}},
        {"nested",
         [](auto& s) {
             StreamUtil::WriteArray(s, Array<Array<std::int8_t>>{{1}, {}}, 1);
         },
         {2, 1, 1, 0}},
        {"no table", [](auto& s) { StreamUtil::WriteDoubleIntArray(s, std::nullopt); }, {1}},
        // Values have a presence byte only where they are elements, and fixed-point numbers never.
        {"size", [](auto& s) { StreamUtil::WriteSize(s, Size(1, 2)); }, {0, 0, 0, 1, 0, 0, 0, 2}},
        {"empty size", [](auto& s) { StreamUtil::WriteSize(s, Size(1, 2, true)); }, {0, 0, 0, 1, 0, 0, 0, 2}},
        {"sizes",
         [](auto& s) {
             StreamUtil::WriteArray(s, Array<Size>{{1, 2}}, 1);
         },
         {1, 1, 0, 0, 0, 1, 0, 0, 0, 2}},
        {"fixed", [](auto& s) { StreamUtil::WriteArray(s, Array<FixedFloat>{{1}}, 1); }, {1, 0, 0, 0, 0, 0, 0, 0, 100}},
        {"masked", [](auto& s) { StreamUtil::WriteArray(s, Array<XShort>{XShort(3)}, 1); }, {1, 0, 3}},
    };
    for (const auto& [name, write, bytes] : forms) {
        EXPECT_EQ(Written(write), bytes) << name;
        EXPECT_EQ(Written([&](OutputStream& s) { write(*OutputStream::Wrap(s.GetWrappedStream())); }), bytes) << name;
    }
}

TEST(StreamUtil, ReadsBackWhatItWrote) {
    const Bytes data = Written([](OutputStream& s) {
        StreamUtil::WritePointF(s, PointF(1, 2, 3, true));
        StreamUtil::WriteFixedFloat(s, FixedFloat(1, 5));
        StreamUtil::WriteArray(s, Array<float>{0.5f, -1, 3});
        StreamUtil::WriteArray(s, Array<Ref<Door>>{New<Door>(2, true), nullptr}, 2);
        StreamUtil::WriteArray(s, Array<std::optional<SecureString>>{SecureString("a"), std::nullopt});
        Codec<std::optional<Array<int>>>::Write(s, Array<int>{9});
    });
    ByteArrayInputStream memory(data);
    const auto wrapped = InputStream::Wrap(memory.GetWrappedStream());
    for (InputStream* stream : {static_cast<InputStream*>(&memory), wrapped.get()}) {
        memory.SetPosition(0);
        EXPECT_EQ(StreamUtil::ReadPointF(*stream), PointF(1, 2, 3));
        EXPECT_EQ(StreamUtil::ReadFixedFloat(*stream), FixedFloat(1, 5));
        EXPECT_EQ(StreamUtil::ReadArray<float>(*stream), (Array<float>{0.5f, -1, 3}));
        const auto doors = *StreamUtil::ReadArray<Ref<Door>>(*stream, 2);
        EXPECT_TRUE(doors[0]->isOpen && doors[1] == nullptr);
        const auto texts = *StreamUtil::ReadArray<std::optional<SecureString>>(*stream);
        EXPECT_TRUE(texts[0]->Equals("a") && !texts[1]);
        EXPECT_EQ(Codec<std::optional<Array<int>>>::Read(*stream), Array<int>{9});
        EXPECT_EQ(stream->Available(), 0);
    }
}

TEST(StreamUtil, RefusesMoreElementsThanTheCountCanTell) {
    ByteArrayOutputStream stream;
    try {
        StreamUtil::WriteArray(stream, Array<int>(127), 1);
        FAIL();
    } catch (const ArgumentException& e) {
        EXPECT_EQ(e.Message(), "StreamUtil.WriteArray : out of range 127 >= 127");
    }
    EXPECT_EQ(stream.Size(), 0);
}

TEST(StreamUtil, LoadsArraysIntoTheirDefaults) {
    const Bytes data = Written([](OutputStream& s) { StreamUtil::WriteArray(s, Array<int>{1, 2}); });
    for (const auto& [defaults, loaded] : {std::pair<Array<int>, Array<int>>{{7, 8, 9}, {1, 2, 9}}, {{7}, {1}}, {{}, {}}}) {
        Array<int> array = defaults;
        ByteArrayInputStream stream(data);
        EXPECT_TRUE(StreamUtil::ReadArray(stream, array));
        EXPECT_EQ(array, loaded);
        EXPECT_EQ(stream.Available(), 0);
        EXPECT_TRUE(StreamUtil::ReadArray(stream, array)); // the record has ended: everything stays
        EXPECT_EQ(array, loaded);
    }
}

TEST(StreamUtil, EndsInAnErrorWhereTheDataEnds) {
    const Bytes two{0, 0};
    ByteArrayInputStream stream(two);
    try {
        StreamUtil::Read(stream, 4);
        FAIL();
    } catch (const EOFException& e) {
        EXPECT_EQ(e.Message(), "request[4] read[2]");
    }
    Array<std::string> texts{"a", "b"};
    const Bytes oneText{0, 0, 0, 2, 0, 0, 0, 1, 'x', 0, 0, 0, 9};
    ByteArrayInputStream cut(oneText);
    EXPECT_THROW(StreamUtil::ReadArray(cut, texts), EOFException);
    EXPECT_EQ(texts, (Array<std::string>{"a", "b"}));

    const Bytes huge{0x7F, 0xFF, 0xFF, 0xFF, 1, 2, 3};
    ByteArrayInputStream counted(huge);
    EXPECT_THROW(StreamUtil::ReadArray<std::int64_t>(counted), EOFException);
    ByteArrayInputStream text(huge);
    EXPECT_THROW(StreamUtil::ReadString(text), EOFException);
}

TEST(StreamUtil, FindsAVersionOnlyWhereThereIsOne) {
    const auto versionOf = [](const Bytes& data) {
        ByteArrayInputStream stream(data);
        const StreamUtil::VersionObject section = StreamUtil::ReadVersion(stream);
        return std::pair(stream.Version(), stream.Available());
    };
    EXPECT_EQ(versionOf({'V', 'E', 'R', 0, 0, 3, 0xE8}), std::pair(1000, 0));
    EXPECT_EQ(versionOf({'V', 'E', 'R', 0, 0, 3, 0xE9}), std::pair(0, 7));
    EXPECT_EQ(versionOf({'V', 'E', 'R', 255, 255, 255, 255}), std::pair(0, 7));
    EXPECT_EQ(versionOf({'V', 'E', 'X', 0, 0, 0, 1}), std::pair(0, 7));
    EXPECT_EQ(versionOf({'V', 'E', 'R', 0, 0, 3}), std::pair(0, 6));
}

TEST(StreamUtil, TranslatesTheTextsOfSaves) {
    const test::DataFolder folder;
    folder.AddResource("translate_table.txt", "店\tShop\n上\\n下\tup\\ndown\n123\tnumber");
    constexpr const char* COLLECTED = "Assets/Resources/Data/translate_table.txt";
    const auto readBack = [](const std::string& text) {
        ByteArrayOutputStream written;
        StreamUtil::WriteString(written, text);
        ByteArrayInputStream stream(written.Data());
        return StreamUtil::ReadText(stream);
    };
    Config::HOST_EDITOR = false;
    EXPECT_EQ(readBack("店"), "店");
    const std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::current_path(folder.Path());
    engine::Files::Write(COLLECTED, AsBytes("駅\tStation"));
    Config::HOST_EDITOR = true;
    Config::SAVEDATA_LOCALIZE = true;
    const std::pair<const char*, const char*> cases[] = {{"店", "Shop"}, {"上\r\n下", "up\ndown"}, {"123", "123"},
                                                         {"", ""},       {"駅", "Station"},        {"町", "町"}};
    for (const auto& [text, translation] : cases) EXPECT_EQ(readBack(text), translation) << text;
    Property record;
    record.Load(Property({}, {}, {}, Array<OptText>{"店"}, {}).ToByteArray());
    EXPECT_EQ(*record.strs, Array<OptText>{"店"}); // its texts are no words for the player

    for (const char* text : {"町", "店", "Shop", "町", "http://x", "456"}) readBack(text);
    const OptBytes collected = engine::Files::Read(COLLECTED);
    EXPECT_EQ(AsText(*collected), "店\tShop\n上\\n下\tup\\ndown\n123\tnumber\n駅\tStation\n町\t町");
    std::filesystem::current_path(before);
    Config::SAVEDATA_LOCALIZE = false;
}

TEST(StreamUtil, RunsTheFinalStepsOfEachRecord) {
    std::string order;
    StreamUtil::AddFinalDeserialize([&] { order += "outer"; });
    StreamUtil::PushFinalDeserialize();
    StreamUtil::AddFinalDeserialize([&] {
        order += "a";
        StreamUtil::AddFinalDeserialize([&] { order += "b "; });
    });
    StreamUtil::PopFinalDeserialize();
    StreamUtil::ExecuteFinalDeserialize();
    EXPECT_EQ(order, "ab outer");
}

TEST(Checks, GiveTheKnownValues) {
    EXPECT_EQ(CRC64::GetValue({}), 0);
    EXPECT_EQ(CRC64::GetValue(AsBytes("abc")), 0x359A67D0);
    EXPECT_EQ(MD5::GetValue(std::string_view()), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(MD5::GetValue("The quick brown fox jumps over the lazy dog"), "9e107d9d372bb6826bd81d3542a419d6");
    EXPECT_EQ(EncodeUtil::IntToByteAry(1, true), (Bytes{0, 0, 0, 1}));
    EXPECT_EQ(EncodeUtil::ByteAryToInt(Bytes{0, 0, 0, 1, 9}, true), 1);
}

TEST(Base64, DecodesWhatItEncodedAndNothingElse) {
    for (const char* text : {"", "a", "ab", "abc", "abcd"}) {
        const OptBytes decoded = Base64::Decode(Base64::Encode(std::string_view(text)));
        ASSERT_TRUE(decoded);
        EXPECT_EQ(std::string(decoded->begin(), decoded->end()), text);
    }
    EXPECT_EQ(Base64::Encode(std::string_view("ab")), "YWI=");
    for (const char* invalid : {"YWI", "YW=I", "Y===", "Y*I="})
        EXPECT_FALSE(Base64::Decode(std::string_view(invalid))) << invalid;
}

TEST(BitArrayStream, CountsFromTheLowestBit) {
    const Bytes five{5};
    BitArrayInputStream input(five);
    for (const int bit : {1, 0, 1, 0, 0, 0, 0, 0, -1}) EXPECT_EQ(input.Read(), bit);
    BitArrayOutputStream output;
    for (const int bit : {1, 0, 1}) output.Write(bit);
    EXPECT_EQ(output.ToByteArray(), five);
}

} // namespace
} // namespace lumistra
