/*
 * Hands out numbers for registered texts, saves and restores them, and reads the fixed texts from
 * an archive. The current tag is set first and decides under which name a text is registered and
 * what Clear removes. The table is static, so the order of the calls within the test matters.
 */
#include "text/widgets/TextTable.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "services/JarInflater.h"
#include "services/StreamUtil.h"
#include "tests/support/DataFolder.h"
#include "tests/support/Samples.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(TextTableTest, RegisteredTextsKeepTheirNumbers) {
    constexpr int FIRST = TextTable::USERHEAD;
    TextTable::SetTag("a");
    EXPECT_EQ(TextTable::Regist("x"), FIRST);
    EXPECT_EQ(TextTable::Regist("x"), FIRST);
    TextTable::SetTag("b");
    // Tag and text together identify an entry: the same x under another tag gets a new number. An
    // absent text takes a number as well.
    EXPECT_EQ(TextTable::Regist("x"), FIRST + 1);
    EXPECT_EQ(TextTable::Regist(std::nullopt), FIRST + 2);

    ByteArrayOutputStream saved;
    TextTable::Serialize(saved);
    TextTable::Clear();
    EXPECT_EQ(TextTable::Get(FIRST + 1), std::nullopt);
    ByteArrayInputStream stream(saved.ToByteArray());
    TextTable::Deserialize(stream);
    EXPECT_EQ(TextTable::Get(FIRST + 1), "x");
    TextTable::SetTag("a");
    TextTable::Clear();
    EXPECT_EQ(TextTable::Get(FIRST + 1), "x") << "it has another tag";

    // The stream holds the count, then number, tag and text of each entry.
    ByteArrayOutputStream gap; // one text, with the number 1
    StreamUtil::WriteInt(gap, 1);
    StreamUtil::WriteInt(gap, 1);
    StreamUtil::WriteString(gap, "b");
    StreamUtil::WriteString(gap, "y");
    ByteArrayInputStream gapStream(gap.ToByteArray());
    TextTable::Deserialize(gapStream);
    // Number 0 was left free by the stream, and the next text fills that gap.
    EXPECT_EQ(TextTable::Regist("z"), FIRST);
    ByteArrayInputStream nothing{Bytes()};
    TextTable::Deserialize(nothing);
    // An empty stream is read as an empty table and not as a failure.
    EXPECT_EQ(TextTable::Get(FIRST), std::nullopt);
}

TEST(TextTableTest, TheSystemsTextsComeFromAFile) {
    const test::DataFolder folder;
    TextTable::Load(
        JarInflater(samples::Archive({{"strtbl.txt", "12\tmenu\tOK\\n\tthen\nx\tbad\tline\n-1\ta\tb\nshort\n 3 \t\tlast"}})));
    EXPECT_EQ(TextTable::Get(12), "OK\n\tthen");
    EXPECT_EQ(TextTable::Get(3), "last");
    for (const int id : {-5, 0, 13, 999999}) EXPECT_EQ(TextTable::Get(id), std::nullopt) << id;
}

} // namespace
} // namespace lumistra
