/*
 * Fills MasterData from the text tables in an archive. LoadTables runs the entries of READERS in
 * their order; those made from ReadTable turn each line into a record and assign the records to
 * the rows, while events, messages, face places, the ranking and the town point texts have readers
 * of their own. A missing table or a line that cannot be read throws and ends the load there, with
 * the tables before it already filled. Rows are overwritten in place wherever the length allows,
 * because others hold pointers to them.
 */
#include "world/tables/MasterData.h"

#include "base/StringUtil.h"
#include "services/JarInflater.h"
#include "world/tables/BillingData.h"
#include "world/tables/ContestData.h"
#include "world/tables/EventData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/RankUpPrizeData.h"
#include "world/tables/RouletteData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"

#include <algorithm>
#include <iterator>
#include <type_traits>

namespace lumistra {

namespace {

const std::string FILE_END = ".txt";

std::vector<std::string> LinesOf(const JarInflater& archive, const std::string& table) {
    std::optional<std::vector<std::string>> lines = util::LoadStringArray(archive, table + FILE_END);
    if (!lines) throw FormatException("there is no table " + table);
    // The move takes the lines out of the optional; without it the whole table would be copied.
    return std::move(*lines);
}

// What `read` makes of each line. Its failures get the place of the line.
template <class Read>
auto ReadLines(const JarInflater& archive, const std::string& table, Read read) {
    std::vector<std::invoke_result_t<Read, const std::string&>> rows;
    for (const std::string& line : LinesOf(archive, table)) {
        try {
            rows.push_back(read(line));
        } catch (const Exception& failure) {
            // A line that fails has not been added yet, so the size counts the lines before it: a
            // failure in the third line finds two rows and reports 3.
            throw FormatException(table + FILE_END + ":" + std::to_string(rows.size() + 1) + ": " + failure.Message());
        }
    }
    return rows;
}
template <class Record>
std::vector<Record> ReadRecords(const JarInflater& archive) {
    return ReadLines(archive, Record::TABLE, [](const std::string& line) { return Record(line); });
}
std::vector<int> ToIntegers(const std::string& line) {
    return util::StringUtil::SplitIntegers(line, "\t");
}

template <class T>
void SetLength(Array<T>& rows, int length) {
    // An array of the right length is kept, so that pointers to its rows stay valid when the
    // tables are read again. Another length replaces the array and its rows.
    if (rows.Length() != length) rows = Array<T>(length);
}
template <class Record>
void Assign(Record& row, Record record) {
    // State kept in the row is overwritten with the rest, such as lv_ of a ShelfData, so it has to
    // be set after the load.
    row = std::move(record);
}
// For tables that hold their rows by reference. An existing record is overwritten behind its
// reference, so whoever shares it sees the new texts; only an empty entry gets a new object.
template <class Record>
void Assign(Ref<Record>& row, Record record) {
    if (row)
        *row = std::move(record);
    else
        row = New<Record>(std::move(record));
}

// Tables whose rows are records.
template <auto ROWS>
void ReadTable(MasterData& data, const JarInflater& archive) {
    auto& rows = data.*ROWS;
    // RowOf sees through a reference, so Array<GuestData> and Array<Ref<GuestData>> would both
    // give GuestData. Inside decltype nothing is evaluated, which is why rows[0] may be named
    // while the array is still empty.
    auto records = ReadRecords<std::remove_reference_t<decltype(RowOf(rows[0]))>>(archive);
    SetLength(rows, static_cast<int>(records.size()));
    for (int i = 0; i < rows.Length(); ++i) Assign(rows[i], std::move(records[i]));
}

void ReadEvents(MasterData& data, const JarInflater& archive) {
    std::vector<EventData> events = ReadRecords<EventData>(archive);
    int length = 0;
    // Events are placed by their id, not by their line, so the array must reach the highest one:
    // ids 0 and 3 need four entries, and 1 and 2 get no event. Of two lines with the same id the
    // later wins.
    for (const EventData& event : events) length = std::max(length, event.id_ + 1);
    SetLength(data.eventData_, length);
    for (EventData& event : events) Assign(data.eventData_[event.id_], std::move(event));
}

void ReadEventMessages(MasterData& data, const JarInflater& archive) {
    const OptBytes text = archive.GetData("evtmsgs" + FILE_END);
    if (!text) throw FormatException("there is no table evtmsgs");
    // The text is cut at "|" and not at line ends, so a message may run over several lines.
    data.eventMsgs_ = Array<std::string>(util::StringUtil::Split(util::StringUtil::GetString(*text), "|"));
}

void ReadFacePlaces(MasterData& data, const JarInflater& archive) {
    const std::vector<std::vector<int>> pairs = ReadLines(archive, "guestDataFaceImgY", ToIntegers);
    int length = 0;
    for (const std::vector<int>& pair : pairs) length = std::max(length, pair.at(0) + 1);
    data.guestDataFaceImgY_ = Array<int>(length);
    // The first loop has already checked with at() that each pair has a first number; the second
    // number is checked here.
    for (const std::vector<int>& pair : pairs) data.guestDataFaceImgY_[pair[0]] = pair.at(1);
}

void ReadYearRanking(MasterData& data, const JarInflater& archive) {
    data.yearRanking_ = Array<MasterData::YearRank>(ReadLines(archive, "yearRanking", [](const std::string& line) {
        const std::vector<int> numbers = ToIntegers(line);
        // Thrown inside ReadLines, so the message gets the table and the line put before it.
        // Numbers after the third are ignored.
        if (numbers.size() < 3) throw FormatException("three numbers are expected");
        return MasterData::YearRank{numbers[0], numbers[1], numbers[2]};
    }));
}

void ReadTownPointTexts(MasterData& data, const JarInflater& archive) {
    data.townPointExplain_ = Array<std::string>(LinesOf(archive, "townPointExplain"));
}

constexpr void (*READERS[])(MasterData&, const JarInflater&) = {
    ReadTable<&MasterData::mapchipData_>,
    ReadTable<&MasterData::mapchipTownData_>,
    ReadTable<&MasterData::shelfData_>,
    ReadTable<&MasterData::guestData_>,
    ReadTable<&MasterData::growTypeData_>,
    ReadTable<&MasterData::contestData_>,
    ReadTable<&MasterData::storeFormData_>,
    ReadTable<&MasterData::itemData_>,
    ReadTable<&MasterData::materialData_>,
    ReadTable<&MasterData::goodsData_>,
    ReadTable<&MasterData::goodsCombiData_>,
    ReadTable<&MasterData::trophyData_>,
    ReadTable<&MasterData::rankUpPrizeData_>,
    ReadTable<&MasterData::layoutData_>,
    ReadTable<&MasterData::townTenantData_>,
    ReadTable<&MasterData::townTenantDataCategory_>,
    ReadTable<&MasterData::townMapData_>,
    ReadTable<&MasterData::policyData_>,
    ReadTable<&MasterData::openingHoursData_>,
    ReadTable<&MasterData::rouletteData_>,
    ReadTable<&MasterData::billingData_>,
    ReadEventMessages,
    ReadFacePlaces,
    ReadYearRanking,
    ReadTownPointTexts,
    ReadEvents,
};
// TABLES tells callers how often onTable will be called without their seeing this list. A new
// reader needs TABLES raised with it, or the build stops here.
static_assert(std::size(READERS) == MasterData::TABLES);

} // namespace

// Defined here because the header only declares the row classes, and the arrays need them complete
// to create and destroy rows.
MasterData::MasterData() = default;
MasterData::~MasterData() = default;

void MasterData::LoadTables(const JarInflater& archive, const std::function<void()>& onTable) {
    for (const auto read : READERS) {
        // The call comes before the reading, so at the nth call n - 1 tables are done, and none
        // follows the last table. An empty function must be skipped, as calling it would throw.
        if (onTable) onTable();
        read(*this, archive);
    }
}

} // namespace lumistra
