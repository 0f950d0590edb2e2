#include "tools/packer/TableRules.h"
#include "engine/Files.h"
#include "tests/tools/SourceFolder.h"
#include "tools/packer/Source.h"
#include "tools/packer/TalkBook.h"

#include <gtest/gtest.h>

namespace lumistra::packer {
namespace {

const std::string TEXTS = LUMISTRA_SOURCE "/content/text";

// What the checks say about the game's own tables when one line of one table reads otherwise.
std::string FaultsWith(const std::string& changed, const std::string& line, const std::string& instead) {
    const test::SourceFolder folder;
    std::vector<DataTable> tables;
    RowNumbers numbers;
    TalkBook(TEXTS + "/talk.txt", TalkBook::TALK).AddNumbers(numbers);
    for (const std::string& name : engine::Files::List(TEXTS + "/tables")) {
        std::string text = ReadSource(TEXTS + "/tables/" + name);
        if (name == changed) {
            const std::size_t at = text.find(line);
            if (at == text.npos) return "the table has no \"" + line + "\"";
            text.replace(at, line.size(), instead);
        }
        tables.emplace_back(folder.Add(name, text)).AddNumbers(numbers);
    }
    try {
        TableRules(tables, numbers).Check();
    } catch (const SourceException& failure) {
        const std::string& faults = failure.Message();
        return faults.substr(faults.rfind('/', faults.find(".tsv")) + 1);
    }
    return "";
}

TEST(TableRules, AcceptTheGamesOwnTables) {
    EXPECT_EQ(FaultsWith("", "", ""), "");
}

TEST(TableRules, TellFileLineAndColumnOfWhatTheGameCouldNotUse) {
    const struct {
        const char *table, *line, *instead, *fault;
    } cases[] = {
        {"material.tsv", "\tFlour\t0\t1000", "\tFlour\t0\t4000000000", "material.tsv:3: stockCost_: \"4000000000\" is too large"},
        {"openingHours.tsv", "open_hour_\tclose_hour_", "close_hour_\topen_hour_",
         "openingHours.tsv: column 2 should be open_hour_"},
        {"policyData.tsv", "townTenant:fountain\t1&1\t", "townTenant:fountain\t1\t",
         "policyData.tsv:13: attractionGetTenant_: there are fewer numbers than in the column before"},
        {"events.tsv", "&24,openingHours:always", "&42", "execsScript_: code 42 needs 1 more numbers"},
        {"events.tsv", "&24,openingHours:always", "&24,6", "execsScript_: 6 is no row of openingHours"},
        {"events.tsv", "&24,openingHours:always", "&53", "execsScript_: there is no code 53"},
    };
    for (const auto& [table, line, instead, fault] : cases) {
        const std::string faults = FaultsWith(table, line, instead);
        EXPECT_NE(faults.find(fault), faults.npos) << fault << "\n but: " << faults;
    }
}

} // namespace
} // namespace lumistra::packer
