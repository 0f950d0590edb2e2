#include "services/Property.h"

#include "base/ByteArrayInputStream.h"
#include "services/SecureByteArray.h"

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

TEST(Property, WritesTheStoredForm) {
    EXPECT_EQ(Property().ToByteArray().Length(), 44);
    Property one;
    one.SetData(Array<std::int32_t>{1});
    const Bytes data = one.ToByteArray();
    EXPECT_EQ(data.Length(), 48);
    EXPECT_EQ(Bytes(std::span(data).subspan(12, 12)), (Bytes{0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1}));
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

TEST(SecureProperty, SharesItsHoldersAndWritesTheSameBytes) {
    SecureProperty record;
    record.Load(Sample().ToByteArray());
    EXPECT_EQ(record.ToByteArray(), Sample().ToByteArray());
    const SecureProperty copy = record;
    (*record.ints)[0]->Set(99);
    EXPECT_EQ((*copy.ints)[0]->Get(), 99);

    XProperty masked;
    masked.Load(Sample().ToByteArray());
    EXPECT_EQ(masked.ToByteArray(), Sample().ToByteArray());
    EXPECT_EQ(masked.Get().ToByteArray(), Sample().ToByteArray());
}

TEST(SecureNumber, WrapsHashesAndCopiesValues) {
    SecureInt largest = 2147483647;
    EXPECT_EQ((++largest).Get(), std::numeric_limits<int>::min());
    EXPECT_EQ(SecureInt(-5).GetHashCode(), 4);
    EXPECT_EQ(SecureLong(1LL << 40).Get(), 1LL << 40);
    EXPECT_EQ(SecureChar(u'A').ToString(), "65");
    Array<Ref<SecureInt>> target(3);
    SecureInt::Arraycopy({New<SecureInt>(7)}, 0, target, 1, 1);
    EXPECT_EQ(target[0]->Get() + target[1]->Get() + target[2]->Get(), 7);
}

TEST(XNumber, ComparesLikeTheNumberItHolds) {
    EXPECT_EQ(XShort(3).CompareTo(10), -7);
    EXPECT_EQ(XInt(3).CompareTo(10), -1);
    EXPECT_FALSE(XInt(5).Equals(XShort(5)));
    EXPECT_EQ(XByte(-1).GetHashCode(), 255);
    EXPECT_EQ(XShort(1).GetHashCode(), 65537);
    EXPECT_EQ(XLong(1LL << 32).GetHashCode(), 1);
    EXPECT_EQ(XFloat(-0.0f).GetHashCode(), 0);
    EXPECT_TRUE(XDouble(NAN).Equals(static_cast<double>(NAN)));
    EXPECT_LT(XDouble(NAN).CompareTo(-INFINITY), 0);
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
    EXPECT_FALSE(SecureString::ValueOf(std::nullopt));
    EXPECT_EQ(XString("a,,b").Split(U",").size(), 3u);
    EXPECT_EQ(XString("a,,b").Split(U",", true).size(), 2u);
    EXPECT_EQ(XString("　あ ").Trim().Get(), "あ");
}

TEST(SecureByteArray, GivesCopies) {
    SecureByteArray holder(Bytes{1, 2, 3});
    holder.Get()[0] = 9;
    EXPECT_EQ(holder.Get(), (Bytes{1, 2, 3}));
    EXPECT_EQ(holder[2], 3);
}

} // namespace
} // namespace lumistra
