/*
 * Tests the byte streams in memory, the big-endian coding of numbers and texts on top of them, and
 * the wrapping of streams as system streams and back. Layers such as DataInputStream pass marks
 * down to their source, so going back works there as well, even if the source has no position of
 * its own.
 */
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/ByteListOutputStream.h"
#include "base/spare/DataInputStream.h"
#include "base/spare/DataOutputStream.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(ByteArrayInputStream, ReadsMarksAndSkips) {
    const Bytes data{1, 2, 3, 4, 5};
    // The stream sees three bytes from index 1 on: 2, 3 and 4.
    ByteArrayInputStream stream(data, 1, 3);
    EXPECT_EQ(stream.Available(), 3);
    EXPECT_EQ(stream.Read(), 2);
    // The argument sets no limit here: after two more reads Reset still returns to the mark.
    stream.Mark(0);
    stream.Read();
    stream.Read();
    stream.Reset();
    EXPECT_EQ(stream.Read(), 3);
    EXPECT_EQ(stream.Skip(-5), 0);
    EXPECT_EQ(stream.Skip(10), 1);
    EXPECT_EQ(stream.Read(), -1);
    std::uint8_t byte = 0;
    EXPECT_EQ(stream.Read(std::span(&byte, 1)), -1);
    // Three bytes from index 3 would end at 6, beyond the five there are.
    EXPECT_THROW(ByteArrayInputStream(data, 3, 3), OutOfRangeException);
}

TEST(InputStream, KeepsTheVersionOfTheRecordAtWork) {
    ByteArrayInputStream stream(Bytes{});
    stream.PushVersion(3);
    stream.PushVersion(7);
    stream.PopVersion();
    EXPECT_EQ(stream.Version(), 3);
    stream.PopVersion();
    // The second pop empties the stack; this one finds nothing and does no harm, and the version
    // is 0.
    stream.PopVersion();
    EXPECT_EQ(stream.Version(), 0);
}

TEST(DataStreams, WriteAndReadBigEndian) {
    ByteArrayOutputStream memory;
    DataOutputStream output(memory);
    // The low 16 bits are written, 23 45, and the leading 1 is lost.
    output.WriteShort(0x12345);
    output.WriteInt(1);
    output.WriteFloat(1.0f);
    output.WriteLong(-2);
    output.WriteUTF("abc");
    // One byte more than a 16-bit length can tell. Nothing of the refused text is written, or the
    // input below would not end right after "abc".
    EXPECT_THROW(output.WriteUTF(std::string(65536, 'a')), ArgumentException);
    output.Close();
    const Bytes data = memory.ToByteArray();
    EXPECT_EQ(Bytes(std::span(data).subspan(0, 10)), (Bytes{0x23, 0x45, 0, 0, 0, 1, 0x3F, 0x80, 0, 0}));

    ByteArrayInputStream source(data);
    DataInputStream input(source);
    EXPECT_EQ(input.ReadShort(), 0x2345);
    EXPECT_EQ(input.ReadInt(), 1);
    EXPECT_EQ(input.ReadFloat(), 1.0f);
    EXPECT_EQ(input.ReadLong(), -2);
    EXPECT_EQ(input.ReadUTF(), "abc");
    EXPECT_EQ(input.Available(), 0);
    // At the end of the data ReadByte throws, whereas ReadFloat gives 0.
    EXPECT_THROW(input.ReadByte(), EndOfStreamException);
    EXPECT_EQ(input.ReadFloat(), 0.0f);

    const Bytes little{1, 0, 0, 0};
    ByteArrayInputStream littleSource(little);
    EXPECT_EQ(DataInputStream(littleSource).ReadIntLE(), 1);
}

// Counts from 1 on. It has no position, but can go back to a mark.
class Counter final : public InputStream {
public:
    using InputStream::Read;
    int Read() override { return ++last_; }
    // Ignores the limit and keeps the last number given out, so the read after Reset gives the one
    // that follows it.
    void Mark(int) override { marked_ = last_; }
    void Reset() override { last_ = marked_; }

private:
    int last_ = 0, marked_ = 0;
};

TEST(WrappedSystemStream, PassesBytesThroughAndGoesBackToItsMark) {
    const Bytes data{1, 2, 3};
    ByteArrayInputStream memory(data);
    Counter counter;
    // One source has a position and the other just a mark. Both are wrapped as a system stream and
    // then back into an InputStream, and must behave alike.
    for (InputStream* source : {static_cast<InputStream*>(&memory), static_cast<InputStream*>(&counter)}) {
        const std::shared_ptr<SystemStream> wrapped = source->GetWrappedStream();
        const auto input = InputStream::Wrap(wrapped);
        EXPECT_EQ(input->Read(), 1);
        input->Mark(1);
        EXPECT_EQ(input->Read(), 2);
        EXPECT_EQ(input->Read(), 3);
        input->Reset();
        EXPECT_EQ(input->Read(), 2);
        EXPECT_THROW(wrapped->Length(), NotSupportedException);
    }
    ByteArrayOutputStream output;
    const std::shared_ptr<SystemStream> written = output.GetWrappedStream();
    written->WriteByte(1);
    EXPECT_THROW(written->SetPosition(0), NotSupportedException);
}

TEST(DataInputStream, GoesBackToTheMarkOfItsSource) {
    Counter counter;
    DataInputStream data(counter);
    data.Mark(4);
    // The counter gives 1, 2, 3 and 4, which make up the four bytes of the int. Reset brings the
    // same four again.
    EXPECT_EQ(data.ReadInt(), 0x01020304);
    data.Reset();
    EXPECT_EQ(data.ReadInt(), 0x01020304);
}

TEST(ByteListOutputStream, GrowsInBlocksAndKeepsTheFirst) {
    ByteListOutputStream stream;
    for (int i = 0; i < 300; ++i) stream.Write(i);
    EXPECT_EQ(stream.Size(), 300);
    // Write keeps the low eight bits, so 256, at index 250 + 6, is stored as 0 and 257 as 1.
    EXPECT_EQ(stream.ToByteArray(250, 20)[6], 0);
    EXPECT_EQ(stream.ToByteArray(250, 20)[7], 1);
    stream.Reset();
    EXPECT_EQ(stream.Size(), 0);
    // Reset sets the size to 0 but leaves the bytes, and ToByteArray can still read them past that
    // size.
    EXPECT_EQ(stream.ToByteArray(0, 4), (Bytes{0, 1, 2, 3}));
}

} // namespace
} // namespace lumistra
