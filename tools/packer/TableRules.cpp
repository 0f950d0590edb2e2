/*
 * Reads the packed tables into records and tests them against rules that span rows and tables. The
 * constructor fills rows_, one vector for each record type, and Check then runs the rules one
 * after another. A rule states what must hold through Expect or ExpectRow, which pass a failure on
 * to Add, and Add finds the source line for it. Faults gather in faults_ until Tell throws them as
 * one exception. Tables, talks and row numbers are held by reference and must outlive the object.
 */
#include "tools/packer/TableRules.h"

#include "base/StringUtil.h"
#include "tools/packer/TableRecords.h"
#include "world/tables/EventData.h"

#include <algorithm>
#include <limits>
#include <map>
#include <set>

namespace lumistra::packer {

// --- Reading

TableRules::TableRules(const std::vector<DataTable>& tables, const TalkBook& talks, const RowNumbers& numbers)
    : tables_(tables), talks_(talks), numbers_(numbers) {
    // The tuple is passed only so that its record types can be deduced; the fold then calls Read
    // once for each. A type added to RowsOf is therefore read without a change here.
    std::apply([&]<class... Records>(std::vector<Records>&...) { (Read<Records>(numbers), ...); }, rows_);
}

const DataTable* TableRules::Find(std::string_view table) const {
    const auto found = std::ranges::find(tables_, table, &DataTable::Name);
    return found == tables_.end() ? nullptr : &*found;
}

// Without the table the vector stays empty. Loops over Rows then do nothing, and ExpectRow refuses
// every number that points into it, except a permitted -1.
template <class Record>
void TableRules::Read(const RowNumbers& numbers) {
    if (const DataTable* const table = Find(Record::TABLE))
        std::get<std::vector<Record>>(rows_) = ReadRecords<Record>(*table, numbers);
}

// The table must be one of tables_, because the result of Find is used at once. A rule that blames
// a row of rows_ meets this, as the row came from that table. The message reads like "file:7:
// type_: fault".
void TableRules::Add(std::string_view table, int row, std::string_view column, std::string_view fault) {
    faults_.Add(Find(table)->Place(row).Place() + ": " + std::string(column), fault);
}

// Talks are counted by their own book. A missing table has length 0, so FaultOf refuses each row
// number of it that is not an argument.
int TableRules::Length(std::string_view table) const {
    if (table == "talk") return talks_.Length();
    const DataTable* const found = Find(table);
    return found ? found->Length() : 0;
}

std::vector<std::vector<int>> TableRules::NumbersOf(std::string_view table) const {
    std::vector<std::vector<int>> rows;
    if (const DataTable* const found = Find(table))
        for (const std::string& line : found->PackedRows({}, false)) rows.push_back(util::StringUtil::SplitIntegers(line, "\t"));
    return rows;
}

// Tell must stay last, since a fault added after it would not be thrown. CheckScripts collects
// broughtGoods_ on its way, so a rule that uses this set has to run later.
void TableRules::Check() {
    CheckCounts();
    CheckAmounts();
    CheckScripts();
    CheckEvents();
    CheckShopChips();
    CheckShelves();
    CheckPeople();
    CheckItems();
    CheckGoods();
    CheckWaysToGoods();
    CheckRecipes();
    CheckMaterials();
    CheckForms();
    CheckTown();
    CheckPolicies();
    CheckGoals();
    CheckRanking();
    CheckWantedRows();
    CheckWantedPeople();
    CheckWantedBuildings();
    faults_.Tell();
}

// Saved games have as many rows, or fewer where some were added at the end.
void TableRules::CheckCounts() {
    std::apply(
        [&]<class... Records>(const std::vector<Records>&...) {
            // Each record type in RowsOf needs an entry here, because at() throws for a name it
            // does not find, even if the table is empty. The 0 of billingData means that any row
            // in it is a fault.
            static const std::map<std::string_view, std::size_t> counts = {
                {"mapchip_main", 100}, {"mapchip_town", 160}, {"shelfData", 60},      {"guestData", 60},
                {"growTypeData", 9},   {"contestData", 12},   {"storeFormData", 6},   {"item", 60},
                {"material", 10},      {"goods", 80},         {"goodsCombiData", 40}, {"trophy", 40},
                {"rankUpPrize", 29},   {"layoutData", 6},     {"townTenant", 70},     {"townTenantCategory", 12},
                {"townMapData", 3},    {"policyData", 25},    {"openingHours", 6},    {"rouletteData", 15},
                {"events", 263},       {"billingData", 0}};
            const auto check = [&]<class Record>(const std::vector<Record>& rows) {
                const std::size_t count = counts.at(Record::TABLE);
                // No rows at all is how a missing table looks, so it is not counted as a wrong
                // length.
                if (rows.empty() || rows.size() == count) return;
                // The last row takes the blame, as its place is nearest to where rows are to be
                // added or removed.
                Add(Record::TABLE, static_cast<int>(rows.size()) - 1, "key",
                    "there are " + std::to_string(rows.size()) + " rows instead of " + std::to_string(count) +
                        ": saved games know them by number. New rows go above the line \"..\", which stands for those that are "
                        "free. A full table grows at its end, and so does its length in tools/packer/TableRules.cpp");
            };
            (check(Rows<Records>()), ...);
        },
        rows_);
}

// What something costs, or what its levels make of it, is never less than nothing.
void TableRules::CheckAmounts() {
    // The words are sought anywhere in the column name and with regard to case, which is why Cost_
    // and cost_ are both listed.
    const auto isAmount = [](std::string_view column) {
        constexpr std::string_view WORDS[] = {"Cost_", "cost_", "Price_", "price_", "xlsInitParam_"};
        return std::ranges::any_of(WORDS, [column](std::string_view word) { return column.find(word) != column.npos; });
    };
    // This goes through the packed text and not through rows_, so it also covers tables that have
    // no record type.
    for (const DataTable& table : tables_) {
        const std::vector<std::string> columns = table.PackedColumns(), rows = table.PackedRows(numbers_, false);
        for (std::size_t row = 0; row < rows.size(); ++row) {
            const std::vector<std::string> cells = util::StringUtil::Split(rows[row], "\t", false, false, false);
            // A minus sign anywhere in the cell counts, so a list such as 10,-5 is caught as well
            // as a plain -5.
            for (std::size_t i = 0; i < columns.size(); ++i)
                if (isAmount(columns[i]) && cells[i].find('-') != cells[i].npos)
                    Add(table.Name(), static_cast<int>(row), columns[i], "\"" + cells[i] + "\" is less than 0");
        }
    }
}

// --- Scripts

namespace {

// How many numbers a step needs behind its code, of which table the first one is a row, and how many there may be.
struct Operands {
    // The defaults ask for nothing: no numbers needed, no table, and no upper limit.
    int count = 0;
    const char* table = nullptr;
    int most = std::numeric_limits<int>::max();
};
// A code that is not listed passes with whatever numbers follow it. SCR_TALK takes exactly one
// number, a row of talk; SCR_TALK_CHARA needs at least three, of which only the first is looked
// up. An entry that names a table must have a count of 1 or more, because FaultOf then reads the
// first number.
const std::map<int, Operands> ACTIONS = {
    {EventData::SCR_MONEY, {1}},
    {EventData::SCR_HEART, {1}},
    {EventData::SCR_COIN, {1}},
    {EventData::SCR_EVENT, {1, EventColumns::TABLE}},
    {EventData::SCR_TALK, {1, "talk", 1}},
    {EventData::SCR_TALK_CHARA, {3, "talk"}},
    {EventData::SCR_DELAY, {1}},
    {EventData::SCR_WAIT, {1}},
    {EventData::SCR_FLAG_ON, {1}},
    {EventData::SCR_FLAG_OFF, {1}},
    {EventData::SCR_CHANGE_MAINFORM, {1}},
    {EventData::SCR_CHANGE_TOWNFORM, {1}},
    {EventData::SCR_MENUOPEN, {1}},
    {EventData::SCR_DISCOVEROPENINGHOURS, {1, OpeningHoursColumns::TABLE}},
    {EventData::SCR_FULLCUSTOMER, {1}},
    {EventData::SCR_SELLSTART_RANK, {1}},
    {EventData::SCR_INVITE_START_WINDOW, {1, GuestColumns::TABLE}},
    {EventData::SCR_FADEOUT_TOWN, {1}},
    {EventData::SCR_FADEIN_TOWN, {1}},
    {EventData::SCR_STAFF_BUDGE, {1}},
    {EventData::SCR_EVENT_COINGET, {1}},
    {EventData::SCR_DISCOVER_SHELF, {1, ShelfColumns::TABLE}},
    {EventData::SCR_DISCOVER_SHELFKEY, {1, ShelfColumns::TABLE}},
    {EventData::SCR_DISCOVER_TOWNTENANT, {1, TownTenantColumns::TABLE}},
    {EventData::SCR_DISCOVER_GOODS, {1, GoodsColumns::TABLE}},
    {EventData::SCR_DISCOVER_ITEM, {1, ItemColumns::TABLE}},
    {EventData::SCR_DISCOVER_ITEM_MULTIPLE, {2, ItemColumns::TABLE}},
    {EventData::SCR_DISCOVER_MATERIAL, {1, MaterialColumns::TABLE}},
    {EventData::SCR_DISCOVER_GUEST, {1, GuestColumns::TABLE}},
    {EventData::SCR_DISCOVER_CLERK, {1, GuestColumns::TABLE}},
    {EventData::SCR_DISCOVER_GOODSCOMBI, {1, GoodsCombiColumns::TABLE}},
    {EventData::SCR_DISCOVER_STOREFORM, {1, StoreFormColumns::TABLE}},
    {EventData::SCR_DISCOVER_LAYOUT, {1, LayoutColumns::TABLE}},
    {EventData::SCR_DISCOVER_POLICY, {1, PolicyColumns::TABLE}},
    {EventData::SCR_DISCOVER_TROPHY, {1, TrophyColumns::TABLE}},
};
// The same form for conditions. Their code stands second in the line, behind a 0 or 1, so
// CheckTerms passes 1 as codeAt where CheckActions passes 0.
const std::map<int, Operands> TERMS = {
    {EventData::TERM_EVENT, {1, EventColumns::TABLE}},
    {EventData::TERM_CONTESTCLEAR, {1, ContestColumns::TABLE}},
    {EventData::TERM_MANAGESTORE_ROOT, {1, StoreFormColumns::TABLE}},
    {EventData::TERM_GOODS_SET, {1, GoodsColumns::TABLE}},
    {EventData::TERM_ATTRACTION, {1, TownTenantColumns::TABLE}},
    {EventData::TERM_POLICY_ACT, {1, PolicyColumns::TABLE}},
    {EventData::TERM_OPENINGHOURS_ACT, {1, OpeningHoursColumns::TABLE}},
};

// Numbers up to ARGUMENT_LAST are accepted where a row is wanted, without a look at the table.
bool IsArgument(int number) {
    return number <= EventData::ARGUMENT_LAST;
}

// What is wrong with the numbers behind a code, or nothing.
std::string FaultOf(const ScriptLine& step, int codeAt, int codes, const std::map<int, Operands>& known, const auto& countRows) {
    // The text stays empty if the line ends before its code, as a term of the single number 0
    // does. This is tested first because the next lines read step[codeAt].
    const std::string code = codeAt < step.Length() ? std::to_string(step[codeAt]) : "";
    if (code.empty()) return "a step is empty";
    if (step[codeAt] < 0 || step[codeAt] >= codes) return "there is no code " + code;
    const auto found = known.find(step[codeAt]);
    const Operands wanted = found == known.end() ? Operands() : found->second;
    // What is left behind the code: a term 1, code, 7 has length 3 and codeAt 1, so 3 - 1 - 1 = 1
    // number.
    const int count = step.Length() - codeAt - 1;
    if (count < wanted.count) return "code " + code + " needs " + std::to_string(wanted.count) + " more numbers";
    if (count > wanted.most) return "code " + code + " takes no more than " + std::to_string(wanted.most) + " numbers";
    if (!wanted.table) return "";
    // The number exists, because the count was tested above and each entry with a table wants at
    // least one. Numbers after the first are not compared with the table.
    const int row = step[codeAt + 1];
    if (IsArgument(row) || (row >= 0 && row < countRows(wanted.table))) return "";
    return std::to_string(row) + " is no row of " + wanted.table;
}

} // namespace

template <class Record>
void TableRules::CheckActions(const Record& row, const Script& script, std::string_view column) {
    for (const ScriptLine& step : script) {
        const std::string fault =
            FaultOf(step, 0, EventData::SCR_END, ACTIONS, [this](std::string_view table) { return Length(table); });
        Expect(row, fault.empty(), column, fault);
        // Only a step without fault is sure to have a number behind its code, so the test must
        // come before step[1] is read.
        if (fault.empty() && step[0] == EventData::SCR_DISCOVER_GOODS) broughtGoods_.insert(step[1]);
    }
}

template <class Record>
void TableRules::CheckTerms(const Record& row, const Script& script, std::string_view column) {
    for (const ScriptLine& term : script) {
        const std::string fault =
            FaultOf(term, 1, EventData::TERM_END, TERMS, [this](std::string_view table) { return Length(table); });
        // The first number is read only when FaultOf found nothing, which proves that the line
        // reaches at least to its code. Its own fault goes before the one about 0 or 1.
        Expect(row, fault.empty() && (term[0] == 0 || term[0] == 1), column, fault.empty() ? "a term begins with 0 or 1" : fault);
    }
}

// True only for a single term made up of exactly 0 and TERM_NG. With a second term beside it the
// answer is false, and so it is for an empty script.
bool TableRules::IsNever(const Script& terms) {
    return terms.Length() == 1 && terms[0] == ScriptLine{0, EventData::TERM_NG};
}

void TableRules::CheckScripts() {
    for (const EventColumns& event : Rows<EventColumns>()) {
        CheckActions(event, event.execsScript_, "execsScript_");
        CheckTerms(event, event.termsScript_, "termsScript_");
        // CheckTerms finds no fault in an empty script, since its loop has nothing to visit, so
        // emptiness needs a rule of its own.
        Expect(event, !event.termsScript_.IsEmpty(), "termsScript_", "an event without terms would start at once");
    }
    for (const GuestColumns& guest : Rows<GuestColumns>()) {
        CheckActions(guest, guest.execsScript1_, "execsScript1_");
        CheckActions(guest, guest.execsScript2_, "execsScript2_");
    }
    for (const TownMapColumns& town : Rows<TownMapColumns>()) {
        CheckActions(town, town.execsScript1_, "execsScript1_");
        CheckActions(town, town.execsScript2_, "execsScript2_");
    }
    for (const RouletteColumns& line : Rows<RouletteColumns>()) {
        CheckActions(line, line.execsScript_, "execsScript_");
        CheckTerms(line, line.termsScript_, "termsScript_");
        // This binds reserved lines only: either the line has a real name, or its terms can never
        // be met.
        Expect(line, !IsReserved(line) || IsNever(line.termsScript_), "termsScript_", "a reserved line is never drawn: 0,0");
    }
    for (const ContestColumns& contest : Rows<ContestColumns>()) CheckTerms(contest, contest.termsScript_, "termsScript_");

    // The kinds of prize that the rank windows can put into words. A code may be valid in ACTIONS
    // and still be refused for a prize, as SCR_TALK is.
    static const std::set<int> announced = {EventData::SCR_MONEY,
                                            EventData::SCR_HEART,
                                            EventData::SCR_COIN,
                                            EventData::SCR_DISCOVER_TOWNTENANT,
                                            EventData::SCR_DISCOVER_GOODS,
                                            EventData::SCR_DISCOVER_ITEM,
                                            EventData::SCR_DISCOVER_ITEM_MULTIPLE,
                                            EventData::SCR_DISCOVER_CLERK,
                                            EventData::SCR_DISCOVER_STOREFORM};
    for (const RankUpPrizeColumns& prize : Rows<RankUpPrizeColumns>()) {
        CheckActions(prize, prize.execsScript_, "execsScript_");
        // The test for emptiness must come first, as it keeps step[0] from being read in a step
        // without numbers. Such a step is reported twice, here and by CheckActions.
        for (const ScriptLine& step : prize.execsScript_)
            Expect(prize, !step.IsEmpty() && announced.contains(step[0]), "execsScript_",
                   "the windows have no line for this prize");
    }
}

// What the game's code counts on when it starts an event itself.
void TableRules::CheckEvents() {
    static const std::set<std::string_view> changesView = {"congrats_newopen", "change_layout1", "invite_guest_come"};
    // Code starts the first ones and fills their talks: with the name of the player's shop, or with this many words.
    constexpr int FIRST_OWN = 200;
    static const std::map<std::string_view, int> words = {{"policy_build_acting_start", 2},
                                                          {"policy_reduction_acting_start", 2},
                                                          {"policy_event_acting_finish", 2},
                                                          {"policy_acting_start_buildtechnology", 2},
                                                          {"policy_buildtechnology_not_enough", 2},
                                                          {"change_openninghour", 3},
                                                          {"not_enough_material", 2},
                                                          {"save_growtype", 2},
                                                          {"growtype_notbudge", 2},
                                                          {"init_discover_getchance1", 2},
                                                          {"init_explain_quota", 3}};
    // How many blanks the code can fill for an event. From row 200 on it is 0, whatever the name.
    // Below that the listed number applies, or 1 for the shop's name: save_growtype gives 2, an
    // unlisted event 1.
    const auto countFilled = [](const EventColumns& event) {
        if (event.id_ >= FIRST_OWN) return 0;
        const auto found = words.find(event.name_);
        return found == words.end() ? 1 : found->second;
    };
    // What is not handed on to a game that takes an earlier one over.
    static const std::set<int> forgotten = {EventData::SCR_MENUOPEN,          EventData::SCR_DISCOVER_TOWNTENANT,
                                            EventData::SCR_DISCOVER_MATERIAL, EventData::SCR_DISCOVER_GUEST,
                                            EventData::SCR_DISCOVER_LAYOUT,   EventData::SCR_DISCOVER_POLICY,
                                            EventData::SCR_DISCOVER_TROPHY};
    for (const EventColumns& event : Rows<EventColumns>()) {
        const Script& steps = event.execsScript_;
        // Only events of TYPE_SYSTEM may hold a step from the forgotten list; in any other type a
        // single one is enough for a fault.
        Expect(event,
               event.type_ == EventData::TYPE_SYSTEM ||
                   std::ranges::none_of(steps, [](const ScriptLine& step) { return forgotten.contains(step[0]); }),
               "type_", "the next game begins without what this brings: 0");
        // An event on this list that has no steps at all fails too.
        if (changesView.contains(event.name_))
            Expect(event, !steps.IsEmpty() && steps[0][0] == EventData::SCR_DELAY, "execsScript_",
                   "the view changes meanwhile: it begins with a delay");
        // The whole script is compared, so a further step before or after this one is a fault as
        // well.
        if (event.name_ == "return_statemain")
            Expect(event, steps == Script{{EventData::SCR_RETURN_MAINSTATE}}, "execsScript_", "the view stays dark without 14");
        for (int i = 0; i < steps.Length(); ++i) {
            // Talks are looked up by number below, so steps without one are passed over, and so
            // are those with a negative number, which names no row.
            if (steps[i][0] != EventData::SCR_TALK || steps[i].Length() < 2 || steps[i][1] < 0) continue;
            // A talk whose speaker is named by code may only stand at the end: in a script of
            // three steps, i must be 2.
            Expect(event, !talks_.IsSpeakerNamedByCode(steps[i][1]) || i + 1 == steps.Length(), "execsScript_",
                   "the game names the speaker of the last step");
            // Fewer blanks than words are fine, more are not. A talk with 2 blanks suits
            // policy_build_acting_start, but fails in an unlisted event below row 200, where only
            // 1 is filled, and in any event from row 200 on.
            Expect(event, talks_.CountBlanks(steps[i][1]) <= countFilled(event), "execsScript_",
                   "nobody fills in the blanks of this talk");
        }
    }
}

} // namespace lumistra::packer
