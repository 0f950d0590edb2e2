/*
 * Turns records into requests to the game data service and its answers back into records. The
 * prefix of a column's name decides the form of its value: text becomes a quoted literal, binary
 * data gets a leading byte and may be compressed, and the rest goes as a plain expression.
 * ConnectGameData writes and fetches given rows and matches the answers to them by key, while the
 * search and the ranking build new rows from what comes. In offline mode none of them connects.
 */
#include "online/GameDataTable.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "online/ZelunBase.h"
#include "services/Compressor.h"
#include "services/Config.h"
#include "services/StreamUtil.h"

#include <algorithm>
#include <numeric>

namespace lumistra {

using util::StringUtil;

namespace {

constexpr std::string_view TABLE = "t_gamedata", NOW = "CURRENT_TIMESTAMP()";
constexpr const char* USUAL_COLUMNS = "friendid,number,v0";
constexpr std::uint8_t PLAIN = 0, COMPRESSED = 1; // the first byte of a binary value

std::string UsualRows() {
    return "pid=" + std::to_string(Config::PID) + ",ban=0,is_alive=1";
}

// One of the names by which the columns of a kind begin: "s", "str", "s1".
bool IsColumnOf(std::string_view prefix, std::string_view letter, std::string_view word) {
    return prefix == letter || prefix == word ||
           (prefix.starts_with(letter) && JInteger::TryParseInt(prefix.substr(letter.size())));
}

std::string Query(std::string_view name, const auto& value) {
    return ZelunBase::MakeQuery(name, value);
}
// The parts of the answer.
std::vector<Bytes> Ask(const std::string& query, const OptBytes& body = std::nullopt) {
    // Names for two bare flags of Connect, so that the call can be read.
    constexpr bool SPLIT = true, LOGS_IN = true;
    return ZelunBase::Connect("gamedata.php" + query, body, SPLIT, LOGS_IN);
}

// As they travel: only ConnectGameData unpacks binary ones.
void ReadValues(InputStream& stream, GameDataRecord& record, std::string_view get) {
    // The values come without names, so get must be the very list that was sent, in the same
    // order. Add with a value marks the entries as to be written; the getters find them that way,
    // but a row passed on to ConnectGameData would write them back.
    for (const std::string& name : StringUtil::Split(get, ",", true)) record.Add(name, StreamUtil::Read(stream, true));
}

} // namespace

// --- The forms of values

int GameDataTable::GetColumnType(std::string_view table, std::string_view column) {
    column = StringUtil::Trim(column);
    if (table.empty() || column.empty()) return COLUMN_UNKNOWN;
    if (table == "t_user") return column == "name" ? COLUMN_TEXT : COLUMN_UNKNOWN;
    if (table != TABLE) return COLUMN_UNKNOWN;
    for (const std::string_view text : {"country", "ins_date", "login", "upload"})
        if (column == text) return COLUMN_TEXT;
    // The part before the first "_" decides, or the whole name if there is none: "s1_title" gives
    // "s1" and is text, "dat_save" gives "dat" and is binary. "score" begins with "s" too, but
    // "core" is no number, so it is plain.
    const std::string_view prefix = column.substr(0, column.find('_'));
    if (IsColumnOf(prefix, "s", "str")) return COLUMN_TEXT;
    return IsColumnOf(prefix, "d", "dat") ? COLUMN_BINARY : COLUMN_PLAIN;
}

namespace {

// The server puts it into its query, so nothing in it may end the literal.
Bytes Literal(const Bytes& value) {
    const std::string cleaned = utf8::Clean(AsText(value));
    const std::string_view text = StringUtil::Trim(cleaned);
    // The one text that goes unquoted, so that the database evaluates it instead of storing the
    // words.
    if (text == NOW) return Bytes(AsBytes(text));
    // Backslashes and quotes are doubled inside the outer quotes: it's becomes 'it''s'. Blanks at
    // either end are already gone by then.
    return Bytes(AsBytes("'" + StringUtil::Replace(StringUtil::Replace(text, "\\", "\\\\"), "'", "''") + "'"));
}

// An expression over the table's own columns.
Bytes Expression(const Bytes& value) {
    static constexpr std::string_view SIGNS = " _.+-*/()";
    // The unsigned type matters, as isalnum is undefined for negative values. The exception leaves
    // through Pack while the request is still being built, so nothing has been sent by then.
    for (const std::uint8_t sign : value)
        if (!std::isalnum(sign) && SIGNS.find(static_cast<char>(sign)) == SIGNS.npos)
            throw ArgumentException("a plain column takes numbers and expressions only");
    return value;
}

Bytes Packed(const Bytes& value) {
    Bytes shorter;
    // A failure leaves shorter empty, and the value then goes out uncompressed.
    try {
        shorter = Compressor::Compress(value);
    } catch (const std::exception&) { // some data has no shorter form
    }
    // The first byte is added in both cases: 100 bytes that shrink to 60 travel as 61, and 100
    // that do not shrink travel as 101. An empty value becomes the single byte PLAIN.
    const bool isShorter = !shorter.IsEmpty() && shorter.Length() < value.Length();
    ByteArrayOutputStream stream;
    stream.Write(isShorter ? COMPRESSED : PLAIN);
    stream.Write(isShorter ? shorter : value);
    return stream.ToByteArray();
}

} // namespace

// Null stays null for each type of column; Pack relies on this for entries that are only to be
// fetched.
OptBytes GameDataTable::ToDBValue(std::string_view table, std::string_view name, const OptBytes& value) {
    if (!value) return std::nullopt;
    switch (GetColumnType(table, name)) {
    case COLUMN_TEXT: return Literal(*value);
    case COLUMN_BINARY: return Packed(*value);
    default: return Expression(*value);
    }
}

// Expects values as the table holds them, so there are no quotes to remove from a text. Only
// binary values change their form, by losing the first byte that Packed put there.
OptBytes GameDataTable::FromDBValue(std::string_view table, std::string_view name, const OptBytes& value) {
    // An empty value has no first byte, which the binary case below would read.
    if (!value || value->IsEmpty()) return value;
    switch (GetColumnType(table, name)) {
    case COLUMN_TEXT: return Bytes(AsBytes(utf8::Clean(AsText(*value))));
    case COLUMN_BINARY: {
        const auto data = std::span<const std::uint8_t>(*value).subspan(1);
        return (*value)[0] == COMPRESSED ? Compressor::Expand(data) : Bytes(data);
    }
    default: return value;
    }
}

std::string GameDataTable::CorrectGetGameData(std::string_view get) {
    return StringUtil::Join(",", StringUtil::Split(get, ","));
}

// "s0=Tom,v0=3" becomes "s0='Tom',v0=3". A text must have no comma, and only numbers compare with "<" and ">".
std::string GameDataTable::CorrectWhereGameData(std::string_view where) {
    // The order matters, because "=" is also part of "<=>" and "!=". Were it tried first,
    // "s0!=Tom" would give the column "s0!", which is not a text column, and Tom would stay
    // unquoted.
    constexpr std::string_view OPERATORS[] = {"<=>", "<>", "!=", "="};
    std::vector<std::string> items = StringUtil::Split(where, ",", false, false, false);
    for (std::string& item : items) {
        for (const std::string_view sign : OPERATORS) {
            const std::size_t at = item.find(sign);
            // Without a column before the sign or a value after it there is nothing to quote, and
            // the item stays as it is.
            if (at == item.npos || at == 0 || at + sign.size() >= item.size()) continue;
            const std::string column = item.substr(0, at);
            if (GetColumnType(TABLE, column) != COLUMN_TEXT) continue;
            // Literal trims the value and GetColumnType the column, so "s0 <> Tom" becomes "s0
            // <>'Tom'".
            item = column + std::string(sign) + std::string(AsText(Literal(Bytes(AsBytes(item.substr(at + sign.size()))))));
            break;
        }
    }
    return StringUtil::Join(",", items);
}

// --- Rows

namespace {

struct Request {
    std::string mode; // what the parts of the body ask for; empty: nothing
    Bytes body;
};

// Values to store stand before those to ask for, and each kind is sorted by friend and number.
Request MakeRequest(const std::vector<GameDataRecord>& dataList) {
    std::vector<Ptr<const GameDataRecord>> sorted;
    for (const GameDataRecord& record : dataList) sorted.push_back(&record);
    // Friend 12 with number 3 sorts as 12003. The 64 bits keep the product from overflowing with
    // large ids, and the stable sort leaves records of the same key in the caller's order.
    std::ranges::stable_sort(sorted, {}, [](const Ptr<const GameDataRecord>& record) {
        return std::int64_t{record->GetFriendId()} * 1000 + record->GetNumber(); // a friend has fewer rows
    });

    // The groups are indexed by these values and named by NAMES, so both must keep the same order.
    enum Group { SET, UPDATE, GET };
    constexpr std::array NAMES = {"set", "upd", "get"};
    std::array<std::vector<GameDataRecord>, NAMES.size()> groups;
    for (const Ptr<const GameDataRecord>& record : sorted) {
        // A record with both kinds of entries is sent twice, once among the rows to write and once
        // among those to fetch. The insert flag matters only for the first.
        GameDataRecord toWrite = record->Copy(true), toFetch = record->Copy(false);
        if (!toWrite.IsEmpty()) groups[record->IsInsert() ? SET : UPDATE].push_back(std::move(toWrite));
        if (!toFetch.IsEmpty()) groups[GET].push_back(std::move(toFetch));
    }
    std::string mode;
    ByteArrayOutputStream body;
    for (std::size_t i = 0; i < groups.size(); ++i) {
        if (groups[i].empty()) continue;
        // The body does not name its sections, so mode has to list them in the order in which they
        // are written: "set,get" means a count and the rows to set, then a count and the rows to
        // get. An empty group appears in neither.
        mode += (mode.empty() ? "" : ",") + std::string(NAMES[i]);
        StreamUtil::WriteInt(body, static_cast<std::int32_t>(groups[i].size()));
        for (const GameDataRecord& record : groups[i]) record.Pack(body);
    }
    return {std::move(mode), body.ToByteArray()};
}

// None where nobody asked for it.
Ptr<GameDataRecord> FindAnswered(InputStream& stream, std::vector<GameDataRecord>& answers) {
    // The key must be read even if no record matches. Separate declarations keep the three reads
    // in order, which arguments of a function call would not.
    const int user = StreamUtil::ReadInt(stream), friendId = StreamUtil::ReadInt(stream), number = StreamUtil::ReadInt(stream);
    const auto answer = std::ranges::find_if(answers, [&](const GameDataRecord& record) {
        // -1 means that the id is not given. Without this test, records that leave the user out
        // would match any answer that does so too.
        const bool isOfUser = user != -1 && record.GetUserId() == user;
        const bool isOfFriend = friendId != -1 && record.GetFriendId() == friendId;
        return (isOfUser || isOfFriend) && record.GetNumber() == number;
    });
    return answer == answers.end() ? nullptr : &*answer;
}

} // namespace

// Returns the given records in their order, with the answers filled in. If there is nothing to
// send, or in offline mode, they come back unchanged, and Exist then still says what it said
// before.
std::vector<GameDataRecord> GameDataTable::ConnectGameData(std::string_view tbname, const std::vector<GameDataRecord>& dataList) {
    if (dataList.empty() || ZelunBase::OfflineMode()) return dataList;
    const Request request = MakeRequest(dataList);
    if (request.mode.empty()) return dataList;
    const std::vector<Bytes> reply = Ask(Query("mode", request.mode) + Query("tbname", tbname), request.body);

    std::vector<GameDataRecord> answers = dataList;
    // Exist is to speak of this answer and not of an earlier one, so a row that the server does
    // not mention ends up as missing.
    for (GameDataRecord& answer : answers) answer.SetExist(false);
    for (const Bytes& part : reply) {
        if (part.IsEmpty()) continue;
        ByteArrayInputStream stream(part);
        const Ptr<GameDataRecord> answer = FindAnswered(stream, answers);
        if (!answer) continue;
        answer->SetExist(true);
        for (int left = StreamUtil::ReadInt(stream); left > 0; --left) {
            const std::string name = StreamUtil::ReadText(stream);
            // The type follows from the usual table, whatever tbname is, just as in Pack. Acquire
            // drops a name that the record did not ask for.
            answer->Acquire(name, FromDBValue(TABLE, name, StreamUtil::Read(stream, true)));
        }
    }
    return answers;
}

std::vector<GameDataRecord> GameDataTable::ConnectGameDataSearch(std::string_view tbname, const Search& search) {
    if (ZelunBase::OfflineMode()) return {};
    const std::string get = CorrectGetGameData(search.get.value_or(USUAL_COLUMNS));
    // The columns of the usual condition are all plain, so it passes through without quotes.
    const std::string where = CorrectWhereGameData(search.where.value_or(UsualRows() + ",reg_friend=1"));
    std::string query = Query("tbname", tbname) + Query("mode", "search") + Query("get", get) + Query("where", where) +
                        Query("order", search.order);
    if (!search.column.empty()) {
        const bool beginsInTheMiddle = (search.logic == 1 || search.logic == 2) && search.low < search.high;
        // Without a value of its own, such a search starts halfway: low 10 and high 20 give 15.
        // midpoint does this without overflowing where the sum of both would.
        const std::int64_t value =
            search.value == NO_VALUE && beginsInTheMiddle ? std::midpoint(search.low, search.high) : search.value;
        // If there is still no value, the column is sent alone, without a comma. Without a column,
        // value, low and high are left out altogether.
        query += Query("value", search.column + (value == NO_VALUE ? "" : "," + std::to_string(value))) +
                 Query("low", search.low) + Query("high", search.high);
    }
    query += Query("count", search.count) + Query("logic", std::max(search.logic, 0));

    std::vector<GameDataRecord> rows;
    for (const Bytes& part : Ask(query)) {
        ByteArrayInputStream stream(part);
        const int friendId = StreamUtil::ReadInt(stream), number = StreamUtil::ReadInt(stream);
        ReadValues(stream, rows.emplace_back(friendId, number), get);
    }
    return rows;
}

GameDataTable::RankingRows GameDataTable::ConnectGameDataRanking(std::string_view tbname, const Ranking& ranking) {
    RankingRows rows;
    if (ZelunBase::OfflineMode()) {
        // Each list is present but empty here, whereas online a list for which no part came stays
        // unset.
        rows.fill(std::vector<GameDataRecord>());
        return rows;
    }
    const std::string get = CorrectGetGameData(ranking.get.value_or(USUAL_COLUMNS));
    const std::vector<Bytes> reply =
        Ask(Query("tbname", tbname) + Query("mode", "rank") + Query("friendid", ranking.friendId) + Query("get", get) +
            Query("where", CorrectWhereGameData(ranking.where.value_or(UsualRows()))) + Query("column", ranking.column) +
            Query("top", ranking.top.value_or("0")) + Query("self", ranking.self ? 1 : 0) +
            Query("order", ranking.order.value_or("DESC")));
    // Each part of the reply is one list, in the order of rows; parts beyond its size are ignored.
    for (std::size_t i = 0; i < std::min(rows.size(), reply.size()); ++i) {
        ByteArrayInputStream stream(reply[i]);
        std::vector<GameDataRecord>& list = rows[i].emplace();
        for (int left = StreamUtil::ReadInt(stream); left > 0; --left) {
            const int friendId = StreamUtil::ReadInt(stream), number = StreamUtil::ReadInt(stream);
            GameDataRecord& row = list.emplace_back(friendId, number);
            // The rank stands before the columns in the stream and is not named in get, so it has
            // to be read first.
            row.Add("_rank", std::int64_t{StreamUtil::ReadInt(stream)});
            ReadValues(stream, row, get);
        }
    }
    return rows;
}

// The answer is a single text of numbers, so this goes through ConnectText instead of Ask: "1,2,5"
// gives three numbers.
std::vector<int> GameDataTable::ConnectGameDataNumbers(std::string_view tbname) {
    if (ZelunBase::OfflineMode()) return {};
    return StringUtil::SplitIntegers(ZelunBase::ConnectText("gamedata.php" + Query("mode", "num") + Query("tbname", tbname)),
                                     ",");
}

} // namespace lumistra
