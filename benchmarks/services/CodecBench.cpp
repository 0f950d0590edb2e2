// A record of 1 MB with 50,000 fields, against a loop that stores the same fields through a bare pointer, without a check.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "benchmarks/Bench.h"
#include "services/StreamUtil.h"

#include <cstring>
#include <vector>

namespace lumistra::bench {
namespace {

// Ten fields for each of 5,000 visitors make 50,000. The 36 visits count as one field.
constexpr int VISITORS = 5000, VISITS = 36;
// Has to hold the whole record, because Pointer writes without a check. A visitor takes at most 35
// bytes of plain fields, 21 for the name and 148 for the visits: 204 x 5,000 = 1,020,000 of
// 1,048,576. More visitors, more visits or longer names need a new sum.
constexpr int RECORD_SIZE = 1 << 20;

struct Visitor {
    std::int32_t id = 0, shop = 0;
    std::int16_t age = 0;
    bool isHome = false;
    std::int64_t money = 0;
    float x = 0, y = 0;
    double mood = 0;
    std::string name;
    // The inner Array makes VISITS a length. In bare braces it could be taken for a list with the
    // one element 36.
    Array<std::int32_t> visits{Array<std::int32_t>(VISITS)};
};
using Visitors = std::vector<Visitor>;

Visitors MakeVisitors() {
    Visitors visitors(VISITORS);
    for (Visitor& visitor : visitors) {
        // The distance from the first visitor is the index, so ids run from 0 to 4999.
        visitor.id = static_cast<int>(&visitor - visitors.data());
        visitor.name = "お客さん " + std::to_string(visitor.id);
    }
    return visitors;
}

// The order of the fields is the format: Read, WriteDirectly and ReadDirectly have to follow the
// same one. The number of visitors is not written.
void Write(OutputStream& stream, const Visitors& visitors) {
    for (const Visitor& visitor : visitors) {
        StreamUtil::WriteInt(stream, visitor.id);
        StreamUtil::WriteInt(stream, visitor.shop);
        StreamUtil::WriteShort(stream, visitor.age);
        StreamUtil::WriteBoolean(stream, visitor.isHome);
        StreamUtil::WriteLong(stream, visitor.money);
        StreamUtil::WriteFloat(stream, visitor.x);
        StreamUtil::WriteFloat(stream, visitor.y);
        StreamUtil::WriteDouble(stream, visitor.mood);
        StreamUtil::WriteString(stream, visitor.name);
        StreamUtil::WriteArray(stream, visitor.visits);
    }
}

// Fills visitors that exist already, so the list has to be as long as the one that was written.
void Read(InputStream& stream, Visitors& visitors) {
    for (Visitor& visitor : visitors) {
        visitor.id = StreamUtil::ReadInt(stream);
        visitor.shop = StreamUtil::ReadInt(stream);
        visitor.age = StreamUtil::ReadShort(stream);
        visitor.isHome = StreamUtil::ReadBoolean(stream);
        visitor.money = StreamUtil::ReadLong(stream);
        visitor.x = StreamUtil::ReadFloat(stream);
        visitor.y = StreamUtil::ReadFloat(stream);
        visitor.mood = StreamUtil::ReadDouble(stream);
        visitor.name = StreamUtil::ReadText(stream);
        StreamUtil::ReadArray(stream, visitor.visits);
    }
}

// Turns the bytes round, for a little-endian machine: the int 1 then lies in memory as 00 00 00
// 01. Doing it twice gives the value back, so Put and Get share it. Floats pass through integers
// of their size, and single bytes stay as they are.
template <class T>
T BigEndian(T value) {
    if constexpr (sizeof(T) == 2) return std::bit_cast<T>(__builtin_bswap16(std::bit_cast<std::uint16_t>(value)));
    if constexpr (sizeof(T) == 4) return std::bit_cast<T>(__builtin_bswap32(std::bit_cast<std::uint32_t>(value)));
    if constexpr (sizeof(T) == 8) return std::bit_cast<T>(__builtin_bswap64(std::bit_cast<std::uint64_t>(value)));
    return value;
}

// Passed by value: place moves on with each field, but the next run starts at the beginning of the
// record again.
struct Pointer {
    std::uint8_t* place;

    template <class T>
    void Put(T value) {
        value = BigEndian(value);
        // Copied and not stored through a cast, since fields are not aligned: money starts 11
        // bytes into a visitor, after 4 + 4 + 2 + 1.
        std::memcpy(place, &value, sizeof(T));
        place += sizeof(T);
    }
    // Preferred to the template for strings. The length is in bytes, not signs: "お客さん 7" has 14
    // bytes and takes 18 with its length.
    void Put(const std::string& text) {
        Put(static_cast<std::int32_t>(text.size()));
        std::memcpy(place, text.data(), text.size());
        place += text.size();
    }
    void Put(const Array<std::int32_t>& numbers) {
        Put(numbers.Length());
        for (const std::int32_t number : numbers) Put(number);
    }

    // Takes a reference, so the type of the field decides how many bytes are read.
    template <class T>
    void Get(T& value) {
        std::memcpy(&value, place, sizeof(T));
        value = BigEndian(value);
        place += sizeof(T);
    }
    void Get(std::string& text) {
        std::int32_t size;
        Get(size);
        text = std::string(reinterpret_cast<const char*>(place), static_cast<std::size_t>(size));
        place += size;
    }
    void Get(Array<std::int32_t>& numbers) {
        std::int32_t size;
        Get(size);
        // Runs over the length the array already has, not over size, which is read only to get
        // past it. The array therefore needs the written length beforehand, here 36.
        for (std::int32_t& number : numbers) Get(number);
    }
};

void WriteDirectly(Pointer to, const Visitors& visitors) {
    for (const Visitor& visitor : visitors) {
        to.Put(visitor.id);
        to.Put(visitor.shop);
        to.Put(visitor.age);
        to.Put(visitor.isHome);
        to.Put(visitor.money);
        to.Put(visitor.x);
        to.Put(visitor.y);
        to.Put(visitor.mood);
        to.Put(visitor.name);
        to.Put(visitor.visits);
    }
}

void ReadDirectly(Pointer from, Visitors& visitors) {
    for (Visitor& visitor : visitors) {
        from.Get(visitor.id);
        from.Get(visitor.shop);
        from.Get(visitor.age);
        from.Get(visitor.isHome);
        from.Get(visitor.money);
        from.Get(visitor.x);
        from.Get(visitor.y);
        from.Get(visitor.mood);
        from.Get(visitor.name);
        from.Get(visitor.visits);
    }
}

const Measure writing("writing a record of 50,000 fields", 1.5, [] {
    const Visitors visitors = MakeVisitors();
    ByteArrayOutputStream stream;
    Bytes record(RECORD_SIZE);
    return TimeRatio(
        [&] {
            // The stream is used again, and without this each run would add its record to the last
            // one.
            stream.Reset();
            Write(stream, visitors);
            Keep(stream.Data());
        },
        [&] {
            WriteDirectly({record.data()}, visitors);
            Keep(record);
        });
});

const Measure reading("reading a record of 50,000 fields", 1.5, [] {
    Visitors visitors = MakeVisitors();
    ByteArrayOutputStream stream;
    Write(stream, visitors);
    // Both sides read this one record, so the format of StreamUtil and that of Pointer have to
    // agree byte for byte.
    Bytes record = stream.ToByteArray();
    return TimeRatio(
        [&] {
            // A new stream for each run, since the last one has been read to its end.
            ByteArrayInputStream input(record);
            Read(input, visitors);
            Keep(visitors);
        },
        [&] {
            ReadDirectly({record.data()}, visitors);
            Keep(visitors);
        });
});

} // namespace
} // namespace lumistra::bench
