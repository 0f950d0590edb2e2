/*
 * Checks the rules for the game's tables against the real tables in the source tree. FaultsWith
 * takes a copy of them, changes one piece of text in one table, collects the row numbers anew and
 * returns what TableRules objects to, or nothing. The first test expects no objection to the
 * unchanged tables, and the second goes through a list of changes, each with a part of the fault
 * it must bring.
 */
#include "tools/packer/TableRules.h"
#include "tests/tools/SourceFolder.h"
#include "tools/packer/Source.h"
#include "tools/packer/TalkBook.h"

#include <gtest/gtest.h>

namespace lumistra::packer {
namespace {

const std::string TEXTS = LUMISTRA_SOURCE "/content/text";

// What the checks say about the game's own tables when one line of one table reads otherwise.
std::string FaultsWith(const std::string& changed, const std::string& line, const std::string& instead) {
    // Tables and talks are read once and kept for the later calls. Each call works on a copy, so a
    // change does not reach the next case.
    static const std::vector<DataTable> own = DataTable::ReadAll(TEXTS + "/tables");
    static const TalkBook talks(TEXTS + "/talk.txt", TalkBook::TALK);
    const test::SourceFolder folder;
    std::vector<DataTable> tables = own;
    for (DataTable& table : tables) {
        // An empty name matches no table, which is how the unchanged tables are checked.
        if (table.Name() + ".tsv" != changed) continue;
        std::string text = ReadSource(TEXTS + "/tables/" + changed);
        const std::size_t at = text.find(line);
        // Reached when the real table was edited and no longer holds the text of a case. The
        // answer then fails that case with a message that says so, instead of checking an
        // unchanged table.
        if (at == text.npos) return "the table has no \"" + line + "\"";
        // The table is read from a file, so the changed text is written under the same name and
        // faults still name the right table. Just the first place where the text occurs is
        // replaced.
        table = DataTable(folder.Add(changed, text.replace(at, line.size(), instead)));
    }
    // The numbers are gathered after the change, since a case may add or rename rows. All tables
    // must be in before the check, because rows refer to rows of other tables by name, such as
    // openingHours:always in the events.
    RowNumbers numbers;
    talks.AddNumbers(numbers);
    for (const DataTable& table : tables) table.AddNumbers(numbers);
    try {
        TableRules(tables, talks, numbers).Check();
    } catch (const SourceException& failure) {
        const std::string& faults = failure.Message();
        // Cuts the folders before the first table named, so ".../content/events.tsv:3: ..."
        // becomes "events.tsv:3: ...". Paths in later faults of the same message stay as they are.
        return faults.substr(faults.rfind('/', faults.find(".tsv")) + 1);
    }
    return "";
}

TEST(TableRules, AcceptTheGamesOwnTables) {
    EXPECT_EQ(FaultsWith("", "", ""), "");
}

TEST(TableRules, TellFileLineAndColumnOfWhatTheGameCouldNotUse) {
    // The texts to replace carry tabs and line ends, so that they match one column and not a part
    // of another. Where a case adds a whole row, its replacement ends with the piece it matched,
    // which keeps the following row intact: one waffles row more makes 41 of the 40 recipes. A
    // change must leave the rest of the table in order, or another fault may be told first.
    const struct {
        const char *table, *line, *instead, *fault;
    } cases[] = {
        {"material.tsv", "\tFlour\t0\t", "\tFlour\t0\t4000000000", "material.tsv:3: stockCost_: \"4000000000"},
        {"openingHours.tsv", "open_hour_\tclose_hour_", "close_hour_\topen_hour_",
         "openingHours.tsv: column 2 should be open_hour_"},
        {"policyData.tsv", "townTenant:fountain\t1&1\t", "townTenant:fountain\t1\t",
         "policyData.tsv:13: attractionGetTenant_: there are fewer numbers than in the column before"},
        {"events.tsv", "&24,openingHours:always", "&42", "execsScript_: code 42 needs 1 more numbers"},
        {"events.tsv", "&24,openingHours:always", "&24,6", "execsScript_: 6 is no row of openingHours"},
        {"events.tsv", "&24,openingHours:always", "&99", "execsScript_: there is no code 99"},
        {"events.tsv", "4,talk:open_attractions", "4,talk:open_attractions,0", "code 4 takes no more than 1 numbers"},
        {"events.tsv", "open_coins\t0", "open_coins\t1", "type_: the next game begins without what this brings"},
        {"events.tsv", "8,2&15&4,talk:congrats_newopen", "15&4,talk:congrats_newopen",
         "execsScript_: the view changes meanwhile"},
        {"events.tsv", "\t14\n", "\t0,1\n", "execsScript_: the view stays dark without 14"},
        {"events.tsv", "4,talk:open_attractions", "4,talk:now_researching",
         "execsScript_: nobody fills in the blanks of this talk"},
        {"events.tsv", "4,talk:select_material", "4,talk:growtype_notbudge",
         "execsScript_: nobody fills in the blanks of this talk"},
        {"events.tsv", "4,talk:open_attractions", "4,talk:research_comment1",
         "execsScript_: the game names the speaker of the last step"},
        {"openingHours.tsv", "\t0\t24\t", "\t1\t24\t", "open_hour_: the last row is the one around the clock"},
        {"mapchip_main.tsv", "\t-1\t0\t41", "\t-1\t0\t57", "flag_: only the street has both 16 and 32"},
        {"shelfData.tsv", "\tBargain table\t1\t", "\tBargain table\t5\t", "category_: the build menu has the tabs 0 to 4"},
        {"shelfData.tsv", "\tTill\t0\t11", "\tTill\t0\t2", "setIcon_: a till has icon 11"},
        {"shelfData.tsv", "mapchip_main:wagon", "mapchip_main:register", "mapchipDataId_: another kind has this chip"},
        {"layoutData.tsv", "mapchip_main:wall_outer", "mapchip_main:wall_inner",
         "mapchipDataList_: roof, floor, outer and inner wall are expected"},
        {"guestData.tsv", "1&1&1&1&1&1&1&1", "0&0&0&0&0&0&0&0", "appearKindW_: a guest likes something"},
        {"guestDataFaceImgY.tsv", "40\t", "3\t", "bodyImg_: the last row of guestDataFaceImgY is the highest body"},
        {"item.tsv", "\tEnergy drink\t0\t0\t1", "\tEnergy drink\t0\t0\t0", "currencyType_: business goods cost hearts or coins"},
        {"item.tsv", "\tFruit\t1\t0", "\tFruit\t1\t3", "type_: 0 to 2 are expected"},
        {"goods.tsv", "goodsCombiData:bear", "-1", "goods_product_: the goods must name this recipe"},
        {"goods.tsv", "\n..80",
         "\nbeer\tビール\tBeer\t1\t0&3&100&3\tstoreFormData:general\t\t0\t\t\t\t0\t1&1&1&1&1&1&1&1&1&1\t"
         "0&0&0&0&0&0&0&0\t1\t1\tgoodsCombiData:bear\t\t\t0\t1&1\t2&1&3\t1\t2\t泡\tFoam\t0\n..80",
         "discoverGoodsCombi_: the recipe makes other goods"},
        {"goods.tsv", "2\t-1\tgoods:soap\t3", "2\t-1\t\t", "hideTermGoods_: nobody finds these goods"},
        {"goods.tsv", "\tMug\t1\t", "\tMug\t77\t", "setGoodsType_: nothing in shops shows goods of kind 77"},
        {"goods.tsv", "\t720&6400&", "\t-720&6400&", "&0&20\" is less than 0"},
        {"goodsCombiData.tsv", "\nwaffle\t",
         "\nwaffles\tワッフル\tWaffle\tgoods:waffle\tgoods:ice_cone\titem:sugar\t甘い\tSweet\t0"
         "\nwaffle\t",
         "key: there are 41 rows instead of 40: saved games know them by number"},
        {"townTenant.tsv", "townTenantCategory:homes\t1\t", "townTenantCategory:homes\t4\t",
         "typeRank_: there is nothing that it could grow into"},
        {"townTenant.tsv", "mapchip_town:house_1", "mapchip_town:house_2", "mapchip_: another building has this chip"},
        {"policyData.tsv", "\tBuild homes\t0\t", "\tBuild homes\t4\t", "type_: there is another policy of this type"},
        {"policyData.tsv", "\tFireworks Night\t5\t72", "\tFireworks Night\t5\t0", "pripareTime_: it takes some hours to prepare"},
        {"trophy.tsv", "\t3\t3\t100\t36", "\t3\t3\t0\t36", "termModeValue_3: percent of 0 make every goal 0"},
        {"contestData.tsv", "\t0&0&0&0&0&0&0&0&0&0&1&3&3", "\t9&0&0&0&0&0&0&0&0&0&0&0&0",
         "evaRate_: the weights that count are all 0"},
        {"rankUpPrize.tsv", "0,10000", "36,1", "execsScript_: the windows have no line for this prize"},
        {"events.tsv", "research_comment1\tresearch_comment1", "research_comment9\tresearch_comment9",
         "key: event 100 is research_comment1"},
        {"goods.tsv", "\tLandscape\t2\t3&", "\tLandscape\t2\t4&", "icon_: its place in the shop draws another kind of picture"},
        {"goods.tsv", "\tCap\t7\t7&", "\tCap\t7\t5&", "icon_: its place in the shop draws another kind of picture"},
        {"policyData.tsv", "\tTax cut\t11\t", "\tTax cut\t0\t", "type_: there is no policy of type 11"},
        {"townTenant.tsv", "townTenantCategory:factory\t1\t", "townTenantCategory:factory\t2\t",
         "typeRank_: nothing could grow into it"},
        {"guestData.tsv", "\t65\n", "\t1\n", "guestData.tsv:4: flag_: there is no hero: 64"},
        {"townTenant.tsv", "townTenantCategory:own_shop\t3\t", "townTenantCategory:own_shop\t1\t",
         "type_: there is no own shop of size 3"},
        {"goods.tsv", "material:coffee&material:milk", "material:milk&material:milk", "key: no dish is made of it"},
        {"goods.tsv", "\t2&1\t9\t", "\t2&1\t7\t", "setIcon_: no dish is made there"},
        {"yearRanking.tsv", "200\t", "500\t", "yearRanking.tsv:6: rank: ranks fall from row to row"},
    };
    for (const auto& [table, line, instead, fault] : cases) {
        const std::string faults = FaultsWith(table, line, instead);
        // A part of the message is enough, since one change can break several rules and many cases
        // leave out file and line. The real faults are printed beside the expected one.
        EXPECT_NE(faults.find(fault), faults.npos) << fault << "\n but: " << faults;
    }
}

} // namespace
} // namespace lumistra::packer
