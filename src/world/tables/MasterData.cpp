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

namespace lumistra {

namespace {

const std::string FILE_END = ".txt";

std::vector<std::string> LinesOf(const JarInflater& archive, const std::string& table) {
    std::optional<std::vector<std::string>> lines = util::LoadStringArray(archive, table + FILE_END);
    if (!lines) throw FormatException("there is no table " + table);
    return std::move(*lines);
}

// Reads each line with `read`, whose failures get the place of the line.
void ForEachLine(const JarInflater& archive, const std::string& table, const auto& begin, const auto& read) {
    const std::vector<std::string> lines = LinesOf(archive, table);
    begin(static_cast<int>(lines.size()));
    for (int i = 0; i < static_cast<int>(lines.size()); ++i) {
        try {
            read(i, lines[i]);
        } catch (const Exception& failure) {
            throw FormatException(table + FILE_END + ":" + std::to_string(i + 1) + ": " + failure.Message());
        }
    }
}

template <class T>
void SetLength(Array<T>& rows, int length) {
    if (rows.Length() != length) rows = Array<T>(length);
}
template <class Record>
void Assign(Record& row, Record record) {
    row = std::move(record);
}
template <class Record>
void Assign(Ref<Record>& row, Record record) {
    if (row)
        *row = std::move(record);
    else
        row = New<Record>(std::move(record));
}

// Tables whose rows are records.
template <auto ROWS>
void ReadRecords(MasterData& data, const JarInflater& archive) {
    auto& rows = data.*ROWS;
    using Record = std::remove_reference_t<decltype(RowOf(rows[0]))>;
    ForEachLine(
        archive, Record::TABLE, [&](int count) { SetLength(rows, count); },
        [&](int i, const std::string& line) { Assign(rows[i], Record(line)); });
}

void ReadEvents(MasterData& data, const JarInflater& archive) {
    std::vector<EventData> events;
    ForEachLine(
        archive, EventData::TABLE, [](int) {}, [&](int, const std::string& line) { events.emplace_back(line); });
    int length = 0;
    for (const EventData& event : events) length = std::max(length, event.id_ + 1);
    SetLength(data.eventData_, length);
    for (EventData& event : events) Assign(data.eventData_[event.id_], std::move(event));
}

void ReadEventMessages(MasterData& data, const JarInflater& archive) {
    const OptBytes text = archive.GetData("evtmsgs" + FILE_END);
    if (!text) throw FormatException("there is no table evtmsgs");
    data.eventMsgs_ = Array<std::string>(util::StringUtil::Split(util::StringUtil::GetString(*text), "|"));
}

void ReadFacePlaces(MasterData& data, const JarInflater& archive) {
    std::vector<std::vector<int>> pairs;
    int length = 0;
    ForEachLine(
        archive, "guestDataFaceImgY", [](int) {},
        [&](int, const std::string& line) {
            pairs.push_back(util::StringUtil::SplitIntegers(line, "\t"));
            length = std::max(length, pairs.back().at(0) + 1);
        });
    data.guestDataFaceImgY_ = Array<int>(length);
    for (const std::vector<int>& pair : pairs) data.guestDataFaceImgY_[pair[0]] = pair.at(1);
}

void ReadYearRanking(MasterData& data, const JarInflater& archive) {
    ForEachLine(
        archive, "yearRanking", [&](int count) { data.yearRanking_ = Array<Ints<int, 3>>(count); },
        [&](int i, const std::string& line) {
            const std::vector<int> numbers = util::StringUtil::SplitIntegers(line, "\t");
            if (numbers.size() < 3) throw FormatException("three numbers are expected");
            std::copy_n(numbers.begin(), 3, data.yearRanking_[i].begin());
        });
}

void ReadTownPointTexts(MasterData& data, const JarInflater& archive) {
    data.townPointExplain_ = Array<std::string>(LinesOf(archive, "townPointExplain"));
}

constexpr void (*READERS[])(MasterData&, const JarInflater&) = {
    ReadRecords<&MasterData::mapchipData_>,
    ReadRecords<&MasterData::mapchipTownData_>,
    ReadRecords<&MasterData::shelfData_>,
    ReadRecords<&MasterData::guestData_>,
    ReadRecords<&MasterData::growTypeData_>,
    ReadRecords<&MasterData::contestData_>,
    ReadRecords<&MasterData::storeFormData_>,
    ReadRecords<&MasterData::itemData_>,
    ReadRecords<&MasterData::materialData_>,
    ReadRecords<&MasterData::goodsData_>,
    ReadRecords<&MasterData::goodsCombiData_>,
    ReadRecords<&MasterData::trophyData_>,
    ReadRecords<&MasterData::rankUpPrizeData_>,
    ReadRecords<&MasterData::layoutData_>,
    ReadRecords<&MasterData::townTenantData_>,
    ReadRecords<&MasterData::townTenantDataCategory_>,
    ReadRecords<&MasterData::townMapData_>,
    ReadRecords<&MasterData::policyData_>,
    ReadRecords<&MasterData::openingHoursData_>,
    ReadRecords<&MasterData::rouletteData_>,
    ReadRecords<&MasterData::billingData_>,
    ReadEventMessages,
    ReadFacePlaces,
    ReadYearRanking,
    ReadTownPointTexts,
    ReadEvents,
};
static_assert(std::size(READERS) == MasterData::TABLES);

} // namespace

MasterData::MasterData() = default;
MasterData::~MasterData() = default;

void MasterData::LoadTables(const JarInflater& archive, const std::function<void()>& onTable) {
    for (const auto read : READERS) {
        if (onTable) onTable();
        read(*this, archive);
    }
}

} // namespace lumistra
