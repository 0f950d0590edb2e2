#pragma once
// Requests on the table of game data: write and fetch rows, search and rank them. Values travel in the form that their column
// has there: texts as quoted literals, binary ones compressed, all others as expressions.

#include "core/Array.h"
#include "core/Utf8.h"
#include "online/GameDataRecord.h"

#include <array>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class GameDataTable {
public:
    enum ColumnType { COLUMN_UNKNOWN = -1, COLUMN_PLAIN, COLUMN_TEXT, COLUMN_BINARY };
    static constexpr std::int64_t NO_VALUE = std::numeric_limits<std::int64_t>::min();

    // The records as the server answered, in their order. Without a table's name it takes its usual one.
    static std::vector<GameDataRecord> ConnectGameData(std::string_view tbname, const std::vector<GameDataRecord>& dataList);
    static GameDataRecord ConnectGameData(const GameDataRecord& gameData) { return ConnectGameData("", {gameData}).at(0); }

    // Rows that fit all conditions of where ("pid=7,ban=0"), with the columns of get ("v0,t_user.name"). With a column only
    // those whose value there lies around the given one. Missing texts have usual values.
    struct Search {
        OptText get{}, where{};
        std::string order{}, column{};
        std::int64_t value = NO_VALUE, low = 0, high = 0;
        std::string count{}; // how many; "50,50" around a value
        int logic = 0;       // how the server looks around the value; for 1 and 2 it is the middle of low and high, unless told
    };
    static std::vector<GameDataRecord> ConnectGameDataSearch(std::string_view tbname, const Search& search);

    // The first rows by a column, and those around the player; "_rank" is their place.
    struct Ranking {
        std::string friendId{};
        OptText get{}, where{};
        std::string column{};
        OptText top{};
        bool self = false;
        OptText order{};
    };
    using RankingRows = std::array<std::optional<std::vector<GameDataRecord>>, 2>;
    static RankingRows ConnectGameDataRanking(std::string_view tbname, const Ranking& ranking);

    static std::vector<int> ConnectGameDataNumbers(std::string_view tbname);

    static std::string CorrectGetGameData(std::string_view get);     // without blanks around the names
    static std::string CorrectWhereGameData(std::string_view where); // with quotes around texts
    static OptBytes ToDBValue(std::string_view table, std::string_view name, const OptBytes& value);
    static OptBytes FromDBValue(std::string_view table, std::string_view name, const OptBytes& value);
    static int GetColumnType(std::string_view table, std::string_view column);
};

} // namespace lumistra
