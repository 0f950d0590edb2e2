#include "services/Property.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "services/SecureByteArray.h"
#include "services/StreamUtil.h"

#include <gtest/gtest.h>

#include <thread>

namespace lumistra {
namespace {

Property Sample() {
    Property record;
    record.SetData(Array<std::int32_t>{1, 2, 3});
    record.SetData(Array<std::int64_t>{1LL << 40});
    record.SetData(Array<OptText>{"é"});
    record.SetData(Array<Ref<Bytes>>{nullptr, New<Bytes>(Bytes{7})});
    return record;
}

std::string HexDigits(const Bytes& bytes) {
    std::string digits;
    for (const std::uint8_t byte : bytes) digits += FormatNumber(byte, 1, "x2");
    return digits;
}

TEST(Property, WritesTheStoredForm) {
    EXPECT_EQ(Property().ToByteArray().Length(), 44);
    const Property all(std::nullopt, Array<std::int32_t>{1}, Array<std::int64_t>{2}, Array<OptText>{"é", std::nullopt},
                       Array<Ref<Bytes>>{nullptr, New<Bytes>()});
    EXPECT_EQ(HexDigits(all.ToByteArray()), "00000005"
                                            "0000000000000000"
                                            "000000010000000100000001"
                                            "00000002000000010000000000000002"
                                            "000000030000000200000002c3a9ffffffff"
                                            "0000000400000002ffffffff00000000");
    EXPECT_EQ(Property::GetTypeTag(Property::TYPE_LNG), "lng");
    EXPECT_FALSE(Property::GetTypeTag(Property::TYPE_END));
}

TEST(Property, CopiesWhatItIsGiven) {
    const Ref<Bytes> block = New<Bytes>(Bytes{1});
    const Property record(Array<Ref<Property>>{nullptr}, Array<std::int32_t>{4}, std::nullopt, std::nullopt,
                          Array<Ref<Bytes>>{block, nullptr});
    Property copy = record;
    (*block)[0] = 2;
    copy.DisposeBin();
    (*copy.ints)[0] = 5;
    EXPECT_EQ(*(*record.bins)[0], Bytes{1});
    EXPECT_EQ((*record.ints)[0], 4);
    EXPECT_EQ(copy.ToByteArray().Length(), 44 + 48 + 4 + 2 * 4); // an empty record, an int and two empty blocks
}

TEST(Property, MergesStoredValuesIntoItsDefaults) {
    const Bytes data = Sample().ToByteArray();
    for (const auto& [defaults, loaded] : {std::pair<Array<int>, Array<int>>{{7, 8}, {1, 2}}, {{7, 8, 9, 10}, {1, 2, 3, 10}}}) {
        Property record;
        record.ints = defaults;
        record.Load(data);
        EXPECT_EQ(*record.ints, loaded);
        EXPECT_EQ(*record.strs, (Array<OptText>{"é"}));
        EXPECT_FALSE((*record.bins)[0]);
        EXPECT_EQ(*(*record.bins)[1], Bytes{7});
    }
}

TEST(Property, MergesSubRecordsAndDropsThoseWithoutAPlace) {
    Property stored;
    stored.SetData(Array<Ref<Property>>{New<Property>(Sample()), New<Property>(), New<Property>(Sample())});
    Property record;
    record.SetData(Array<Ref<Property>>{New<Property>(), New<Property>()});
    (*record.pros)[1]->ints = Array<std::int32_t>{5};
    record.Load(stored.ToByteArray());
    EXPECT_EQ(record.pros->Length(), 2);
    EXPECT_EQ(*(*record.pros)[0]->ints, (Array<std::int32_t>{1, 2, 3}));
    EXPECT_EQ(*(*record.pros)[1]->ints, Array<std::int32_t>{5});
}

TEST(Property, EndsInAnErrorUnlessItIsTheTolerantForm) {
    const Bytes whole = Sample().ToByteArray();
    const Bytes twoSections{std::span(whole).subspan(0, 12 + 8 + 12)};
    Property record;
    EXPECT_THROW(record.Load(twoSections), EOFException);
    ByteArrayInputStream stream(twoSections);
    Property tolerant;
    tolerant.Load_iOS_OLD(stream);
    EXPECT_EQ(tolerant.ints->Length(), 3);
}

TEST(Property, PassesOverUnknownSectionsAndRefusesImpossibleOnes) {
    const auto load = [](std::initializer_list<std::int32_t> numbers) {
        ByteArrayOutputStream stream;
        for (const std::int32_t number : numbers) StreamUtil::WriteInt(stream, number);
        SecureProperty record;
        record.Load(stream.ToByteArray());
        return record;
    };
    EXPECT_EQ((*load({2, 9, 3, Property::TYPE_INT, 1, 7}).ints)[0]->Get(), 7);
    EXPECT_THROW(load({1, Property::TYPE_INT, -1}), ArgumentException);
    EXPECT_THROW(load({1, Property::TYPE_PRO, 1, -1}), FormatException);
    EXPECT_THROW(load({1, Property::TYPE_LNG, 0x7FFFFFFF, 1, 2}), EOFException);
}

TEST(Property, LoadsFromStreamsThatDoNotKnowTheirLength) {
    struct Pipe : InputStream {
        using InputStream::Read;
        int Read() override { return place < data.Length() ? data[place++] : -1; }
        Bytes data = Sample().ToByteArray();
        int place = 0;
    } pipe;
    Property record;
    record.Load(pipe);
    EXPECT_EQ(record.ToByteArray(), pipe.data);
    pipe.place = 0;
    EXPECT_EQ(StreamUtil::Read(pipe), pipe.data);
}

TEST(SecureProperty, SharesItsHoldersAndWritesTheSameBytes) {
    SecureProperty record;
    record.Load(Sample().ToByteArray());
    EXPECT_EQ(record.ToByteArray(), Sample().ToByteArray());
    const SecureProperty copy = record;
    (*record.ints)[0]->Set(99);
    EXPECT_EQ((*copy.ints)[0]->Get(), 99);

    SecureProperty other({}, record.ints, record.lngs, record.strs, record.bins);
    (*other.ints)[1]->Set(98);
    EXPECT_EQ((*record.ints)[1]->Get(), 98);
    EXPECT_NE(other.bins->begin()[1], record.bins->begin()[1]);

    const XProperty masked = Sample();
    EXPECT_EQ(Property(masked).ToByteArray(), Sample().ToByteArray());
    const PropertyBase& base = masked;
    EXPECT_EQ(base.ToByteArray(), Sample().ToByteArray());
    EXPECT_EQ(base.ToProperty().ToByteArray(), Sample().ToByteArray());
}

TEST(XProperty, TakesPlainRecords) {
    const XProperty record(Array<Ref<Property>>{New<Property>(Sample()), nullptr}, Array<std::int32_t>{1}, Array<std::int64_t>{2},
                           Array<OptText>{"a"}, Array<Ref<Bytes>>{nullptr});
    EXPECT_EQ((*record.pros)[0]->ToByteArray(), Sample().ToByteArray());
    EXPECT_FALSE((*record.pros)[1]);
    EXPECT_FALSE((*record.Get().pros)[1]);
}

TEST(SecureNumber, WrapsHashesAndCopiesValues) {
    SecureInt largest = 2147483647;
    EXPECT_EQ((++largest).Get(), std::numeric_limits<int>::min());
    EXPECT_EQ(SecureInt(-5).GetHashCode(), 4);
    EXPECT_EQ(SecureLong(1LL << 40).Get(), 1LL << 40);
    EXPECT_EQ(SecureChar(u'A').ToString(), "65");
    EXPECT_FALSE(SecureLong(5).Equals(SecureInt(5)));
    EXPECT_TRUE(SecureLong(5).Equals(SecureLong(SecureInt(5))));
    EXPECT_EQ(SecureShort().SetLong(0x12345).GetLong(), 0x2345);
    EXPECT_EQ(SecureInt(-1).GetByte(), 255);
    SecureInt number = 5;
    EXPECT_EQ((number++).Get() * 10 + number.Get(), 56);
    SecureLong wide;
    wide = number;
    EXPECT_EQ(wide.Get(), 6);
    EXPECT_EQ(number.Generate(number.Generate(7)), 7);
    Array<Ref<SecureInt>> target(3);
    SecureInt::Arraycopy({New<SecureInt>(7)}, 0, target, 1, 1);
    EXPECT_EQ(target[0]->Get() + target[1]->Get() + target[2]->Get(), 7);
}

TEST(XNumber, KeepsWithinItsRangeWhenItIsMadeOfFractions) {
    const struct {
        double fraction;
        std::int32_t asInt;
        std::int16_t asShort;
    } cases[] = {
        {-2.9, -2, -2}, {1e10, 2147483647, -1},     {-1e10, -2147483648, 0},
        {NAN, 0, 0},    {INFINITY, -2147483648, 0}, {40000.0, 40000, -25536},
    };
    for (const auto& [fraction, asInt, asShort] : cases) {
        EXPECT_EQ(XInt(XDouble(fraction)).Get(), asInt) << fraction;
        EXPECT_EQ(XShort(XDouble(fraction)).Get(), asShort) << fraction;
    }
}

TEST(XNumber, ConvertsArraysInBothDirections) {
    using Rows = Array<std::optional<Array<std::int32_t>>>;
    const Rows rows{Array<std::int32_t>{1, 2}, std::nullopt};
    EXPECT_EQ(XInt::ToArray(XInt::ToArray(rows)), rows);
    const Array<OptText> texts{"a", std::nullopt};
    EXPECT_EQ(XString::ToArray(XString::ToArray(texts)), texts);
}

TEST(XNumber, ComparesLikeTheNumberItHolds) {
    EXPECT_EQ(XShort(3).CompareTo(10), -7);
    EXPECT_EQ(XInt(3).CompareTo(10), -1);
    EXPECT_EQ(XInt(3).CompareTo(std::nullopt), 1);
    EXPECT_FALSE(XInt(5).Equals(XShort(5)));
    EXPECT_EQ(XByte(-1).GetHashCode(), 255);
    EXPECT_EQ(XShort(1).GetHashCode(), 65537);
    EXPECT_EQ(XLong(1LL << 32).GetHashCode(), 1);
    EXPECT_EQ(XFloat(-0.0f).GetHashCode(), 0);
    EXPECT_TRUE(XDouble(NAN).Equals(static_cast<double>(NAN)));
    EXPECT_LT(XDouble(NAN).CompareTo(-INFINITY), 0);
}

TEST(XNumber, PrintsInTheFormsThatAreAskedFor) {
    const std::pair<const char*, const char*> cases[] = {{"", "-1234567"},    {"D9", "-001234567"}, {"X", "FFED2979"},
                                                         {"x9", "0ffed2979"}, {"N0", "-1,234,567"}, {"F", "-1234567.00"}};
    for (const auto& [format, text] : cases) EXPECT_EQ(XInt(-1234567).ToString(format), text);
    EXPECT_EQ(XByte(-1).ToString("X"), "FF");
    EXPECT_EQ(XDouble(1234.5678).ToString("N2", JLocale::JAPAN), "1,234.57");
    EXPECT_EQ(XFloat(0.5f).ToString("F0") + XFloat(0.1f).ToString("G"), "00.1");
    for (const char* format : {"Q", "D-2", "F100", "Dx"}) EXPECT_THROW(XInt(1).ToString(format), FormatException) << format;
    EXPECT_THROW(XDouble(1).ToString("D2"), FormatException);
}

template <class T>
void ExpectWholeReads(T a, T b) {
    SecureNumber<T> number = a;
    std::thread writer([&] {
        for (int i = 0; i < 20000; ++i) number.Set(i % 2 == 0 ? b : a);
    });
    for (int i = 0; i < 20000; ++i) {
        const T value = number;
        ASSERT_TRUE(value == a || value == b);
    }
    writer.join();
}

TEST(SecureNumber, IsNeverReadHalfWritten) {
    ExpectWholeReads<std::int32_t>(0x12345678, -2);
    ExpectWholeReads<std::int64_t>(0x123456789ABCDEF0, -2);
}

TEST(SecureString, WorksLikeThePlainText) {
    const SecureString text("abcd");
    EXPECT_EQ(text.SubstringJ(1, 3).Get(), "bc");
    EXPECT_EQ(text.Substring(1, 3).Get(), "bcd");
    EXPECT_EQ(SecureString("abc").GetHashCode(), 96);
    EXPECT_TRUE(text.StartsWith("bc", 1));
    EXPECT_FALSE(text.StartsWith("cde", 2));
    EXPECT_EQ(text, SecureString("ab") + "cd");
    EXPECT_TRUE(text.Equals("abcd") && text.Equals(text.Clone()));
    EXPECT_FALSE(SecureString::ValueOf(OptText()));
    EXPECT_EQ(XString("a,,b").Split(U",").size(), 3u);
    EXPECT_EQ(XString("a,,b").Split(U",", SplitOptions::RemoveEmpty).size(), 2u);
    EXPECT_EQ(XString("　あ ").Trim().Get(), "あ");

    const Bytes marked{0xEF, 0xBB, 0xBF, 'A'};
    EXPECT_EQ(SecureString::ValueOf(marked)->Length(), 1);
    EXPECT_EQ(XString::ValueOf(marked)->Length(), 2);
    char16_t units[2] = {};
    text.GetChars(2, 2, units, 2);
    text.GetChars(1, 3, units, 0);
    EXPECT_EQ(std::u16string_view(units, 2), u"bc");
    EXPECT_THROW(text.GetChars(0, 3, units, 0), OutOfRangeException);
}

TEST(SecureByteArray, GivesCopies) {
    SecureByteArray holder(Bytes{1, 2, 3});
    holder.Get()[0] = 9;
    EXPECT_EQ(holder.Get(), (Bytes{1, 2, 3}));
    EXPECT_EQ(holder[2], 3);
}

} // namespace
} // namespace lumistra
