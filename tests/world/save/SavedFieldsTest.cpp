// One list of fields writes a record and reads it back.

#include "world/save/SavedFields.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "core/Array.h"
#include "services/StreamUtil.h"

#include <gtest/gtest.h>

#include <optional>
#include <vector>

namespace lumistra {
namespace {

enum RowIdx { ROW_A, ROW_B, ROW_C };

// The base gives Serialize and Deserialize, which both run SavedFields; io is then the writer or
// the reader. The order of the calls is the stored format, so changing it makes older records
// unreadable.
struct Record : SavedRecord<Record> {
    int state = 0;
    bool isNew = false;
    long long total = 0;
    Ints<RowIdx, 3> row, mixed;
    std::optional<Ints<RowIdx, 3>> maybe, never;
    std::vector<HalfTile> route;
    std::string name;

    static void SavedFields(auto& io, auto& self) {
        // Bytes for each place of mixed, which is why 70000 comes back whole from the last one.
        constexpr std::array WIDTHS = {1, 2, 4};
        const auto shorts = [&io](auto& row) { io.Shorts(row); };
        io.Short(self.state), io.Bool(self.isNew), io.Long(self.total);
        io.Bytes(self.row), io.Row(self.mixed, WIDTHS);
        io.Optional(self.maybe, 3, 0, shorts), io.Optional(self.never, 0, -1, shorts);
        io.List(self.route, [](auto& out, auto& place) { out.Places(place); });
        io.Text(self.name);
    }
};

TEST(SavedFieldsTest, ARecordIsReadBackAsItWasWrittenWithWideNumbersWrapped) {
    Record record;
    record.state = -2;
    record.isNew = true;
    record.total = 1LL << 40;
    record.row = {1, -1, 300};
    record.mixed = {-3, 4000, 70000};
    record.maybe.emplace(7, 8, 9);
    record.route = {{1, 2}, {-1, 40}};
    record.name = "パン";

    ByteArrayOutputStream written;
    record.Serialize(written);
    const Bytes bytes = written.ToByteArray();
    // In the order of SavedFields. The absent never takes one byte, route a count and four bytes a
    // place, and name six bytes of UTF-8 for its two characters.
    EXPECT_EQ(bytes.Length(), 2 + 1 + 8 + 3 + 7 + (1 + 6) + 1 + (2 + 8) + (4 + 6));

    ByteArrayInputStream stream(bytes);
    Record read;
    // Filled beforehand, to show that reading an absent value clears what was there.
    read.never.emplace();
    read.Deserialize(stream);
    EXPECT_EQ(read.state, -2);
    EXPECT_TRUE(read.isNew);
    EXPECT_EQ(read.total, 1LL << 40);
    // One byte keeps 300 as 44, and -1 comes back with its sign.
    EXPECT_EQ(read.row, (Ints<RowIdx, 3>(1, -1, 300 - 256)));
    EXPECT_EQ(read.mixed, record.mixed);
    EXPECT_EQ(read.maybe, record.maybe);
    EXPECT_FALSE(read.never);
    EXPECT_EQ(read.route, record.route);
    EXPECT_EQ(read.name, record.name);
    // The reader took exactly what the writer gave; a byte left over would shift whatever follows
    // in a real record.
    EXPECT_FALSE(stream.HasMore());
}

} // namespace
} // namespace lumistra
