/*
 * Tests how tab-separated tables and talk files are turned into packed text, and which message a
 * faulty file brings. The tests write their sources into a SourceFolder and pack them from there.
 * Faults come as a SourceException, whose message FailureOf returns without the folder, so that
 * the expected text starts with the file name. References such as goods:cake are resolved through
 * RowNumbers, which AddNumbers has to fill before Packed needs them.
 */
#include "tools/packer/DataTable.h"
#include "tests/tools/SourceFolder.h"
#include "tools/packer/Source.h"
#include "tools/packer/TalkBook.h"
#include "tools/packer/TextTable.h"

#include <gtest/gtest.h>

namespace lumistra::packer {
namespace {

// First come the column names, then the form of each column, then the rows. The cake's price
// refers to its own row.
constexpr const char* GOODS = "key\tname_\tname_en\tprice_\tparam_\tterms_\n"
                              "key\ttext\tenglish\t0..99\tpairs 1\tscript\n"
                              "# what a shop sells\n"
                              "pen\tペン\tPen\t5\t1&2\t4,talk:hello&8,30\n"
                              "cake\tケーキ\tCake\tgoods:cake\t3&goods:cake\n";

template <class Read>
std::string FailureOf(const test::SourceFolder& folder, Read&& read) {
    try {
        read();
    } catch (const SourceException& e) {
        return e.Message().substr(folder.PathOf("").size());
    }
    return "";
}

TEST(DataTable, PacksRowsWithTheirNumbersAndTranslations) {
    const test::SourceFolder folder;
    const DataTable goods(folder.Add("goods.tsv", GOODS));
    // talk:hello is not in this table, so its number is given by hand; AddNumbers adds pen as 0
    // and cake as 1. In the pen's terms talk:hello thus becomes 7, and in the cake's param
    // 3&goods:cake becomes 3&1.
    RowNumbers numbers{{"talk:hello", 7}};
    goods.AddNumbers(numbers);
    EXPECT_EQ(goods.Packed(numbers, false), "0\tペン\t5\t1&2\t4,7&8,30\n1\tケーキ\t1\t3&1\t");
    TextTable texts;
    goods.AddTexts(texts);
    EXPECT_EQ(texts.Packed(), "ペン\tPen\nケーキ\tCake");
    EXPECT_FALSE(goods.HasEnglishCopy());

    const DataTable reserved(folder.Add("reserved.tsv", "key\tflag\nkey\tnumber\na\t1\n..3\t0\nz\t1\n"));
    // The line ..3 fills the free numbers below 3, here 1 and 2, with its own cells, so that z
    // gets number 3.
    EXPECT_EQ(reserved.Packed({}, false), "0\t1\n1\t0\n2\t0\n3\t1");

    const DataTable rules(folder.Add("rules.tsv", "rule\trule_en\r\ntext\tenglish copy\r\n三日\tthree days\r\n"));
    EXPECT_TRUE(rules.HasEnglishCopy());
    EXPECT_EQ(rules.Packed({}, false), "三日");
    EXPECT_EQ(rules.Packed({}, true), "three days");
}

TEST(DataTable, TellsFileLineAndColumnOfWhatIsWrong) {
    const test::SourceFolder folder;
    const std::pair<const char*, const char*> cases[] = {
        {"a\nnumber\nx\n", "a.tsv:3: a: \"x\" is no number"},
        {"a\n0..4\n5\n", "a.tsv:3: a: \"5\" is not between 0 and 4"},
        {"a\nlist 3\n1&2\n", "a.tsv:3: a: \"1&2\" has 2 numbers instead of 3"},
        {"a\npairs\n1&2&3\n", "a.tsv:3: a: \"1&2&3\" has a number without its partner"},
        {"a\nscript\n1,b\n", "a.tsv:3: a: \"1,b\" has a step that is no row of numbers"},
        {"a\nnumber\ngoods:tea\n", "a.tsv:3: there is no goods:tea, since there is no table goods"},
        {"a\nnumber\n1\t2\n", "a.tsv:3: there are 2 cells for 1 columns; a tab stands between two"},
        {"a\tb\nnumber\tnumber\n1  2\n", "a.tsv:3: there are 1 cells for 2 columns; a tab stands between two"},
        {"a\nnumbr\n", "a.tsv:2: column a has the unknown form \"numbr\""},
        {"key\nkey\ntea\n..1\n", "a.tsv:4: there are 1 rows already: none is free, so this line goes"},
        {"key\nkey\ntea\ntea\n", "a.tsv:4: there are two rows tea"},
    };
    for (const auto& [text, fault] : cases) {
        // Reading, numbering and packing stand in one lambda, so that a fault from any of the
        // three is caught.
        const auto pack = [&, text = text] {
            const DataTable table(folder.Add("a.tsv", text));
            RowNumbers numbers;
            table.AddNumbers(numbers);
            table.Packed(numbers, false);
        };
        EXPECT_EQ(FailureOf(folder, pack), fault) << text;
    }
}

TEST(TalkBook, PacksTalksOfBothLanguages) {
    const test::SourceFolder folder;
    const TalkBook talks(folder.Add("talk.txt", "@hello secretary\n<town>へ\tTo <town>\nはい\tYes\n\n@bye mayor\nまた\tBye\n"
                                                "or\nじゃあね\tSee you\n"),
                         TalkBook::TALK);
    // The line "or" becomes an empty page, seen as two tabs in a row between また and じゃあね.
    EXPECT_EQ(talks.Packed(false), "hello\t0\t-1\t-1\t<town>へ\tはい|bye\t0\t5\t-1\tまた\t\tじゃあね");
    EXPECT_EQ(talks.Packed(true), "hello\t0\t-1\t-1\tTo <town>\tYes|bye\t0\t5\t-1\tBye\t\tSee you");
    const TalkBook manual(folder.Add("manual.txt", "@manual somebody\nはい\tYes\nまた\tBye\n"), TalkBook::MANUAL);
    EXPECT_EQ(manual.PackedPages(true), "Yes|Bye");
    RowNumbers numbers;
    talks.AddNumbers(numbers);
    // A missing key would read as 0 here, which is also the number of the first talk, so only the
    // second one proves that the talks were entered.
    EXPECT_EQ(numbers["talk:bye"], 1);
}

TEST(TalkBook, TellsPagesThatDoNotFitTheirBox) {
    const test::SourceFolder folder;
    const std::pair<const char*, const char*> cases[] = {
        {"@a nobody\n", "talk.txt:1: nobody is called \"nobody\""},
        {"@a mayor\n@a mayor\n", "talk.txt:2: there are two talks a"},
        {"@a mayor\nはい\n", "talk.txt:2: a page, a tab and its translation are expected"},
        {"@a mayor\nはい<br>はい<br>はい<br>はい\tYes\n",
         "talk.txt:2: \"はい<br>はい<br>はい<br>はい\" needs 4 lines, and there are 3"},
    };
    for (const auto& [text, fault] : cases)
        EXPECT_EQ(FailureOf(folder, [&, text = text] { TalkBook(folder.Add("talk.txt", text), TalkBook::TALK); }), fault);
}

} // namespace
} // namespace lumistra::packer
