#pragma once
// Reads a row of a table into a record that names its columns once, in their order:
//
//     struct MaterialColumns : BaseData {
//         static constexpr const char* TABLE = "material";
//         std::string name_;
//         int stockCost_ = 0;
//         COLUMNS(id_, name_, stockCost_, flag_);
//     };
//
// The type of a field is the form of its column: numbers, texts, lists and so on. The packer checks tables with the same
// records, so they need neither AppData nor other tables.

#include "core/Array.h"
#include "world/tables/Places.h"
#include "world/tables/Script.h"
#include "world/tables/columns/Range.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

using IntPair = std::array<int, 2>;
struct ZippedPairs : Array<IntPair> {}; // the first numbers stand in one column, the second ones in the next
struct Dropped {};                      // a list that nobody keeps

// `use` gets all fields in the order of the columns. A template, so that only files that read rows pay for it.
#define COLUMNS(...)                                                                                                             \
    decltype(auto) WithColumns(auto use) {                                                                                       \
        return use(__VA_ARGS__);                                                                                                 \
    }                                                                                                                            \
    static constexpr std::string_view COLUMN_NAMES = #__VA_ARGS__

// How many columns a field takes.
template <class Field>
constexpr int COLUMNS_OF = 1;
template <>
inline constexpr int COLUMNS_OF<ZippedPairs> = 2;
template <>
inline constexpr int COLUMNS_OF<CameraPoint> = 2;
template <class Index, int N, class T>
constexpr int COLUMNS_OF<Ints<Index, N, T>> = N* COLUMNS_OF<T>;

class TableRow {
public:
    explicit TableRow(std::string_view line) : rest_(line) {}

    // Fills the columns of a record. What is wrong is a FormatException that begins with the name of the column.
    template <class Record>
    void Read(Record& record) {
        try {
            record.WithColumns([this](auto&... fields) { (Read(fields, 0), ...); });
        } catch (const Exception& failure) {
            Fail(NamesOf<Record>(), failure);
        }
    }
    bool HasMore() const { return hasMore_; }

    // The field that each column belongs to.
    template <class Record>
    static std::vector<std::string> NamesOf() {
        return Record().WithColumns(
            []<class... Fields>(Fields&...) { return Names(Record::COLUMN_NAMES, {COLUMNS_OF<Fields>...}); });
    }

    // Steps of numbers: "3,12&0,500" are [3, 12] and [0, 500].
    static Script ReadScript(std::string_view text);

private:
    // The second argument keeps these apart from the reading of records.
    void Read(int& number, int);
    void Read(std::int64_t& number, int); // an empty column is 0
    void Read(std::string& text, int) { text = Next(); }
    void Read(Array<int>& list, int);
    void Read(Range& range, int);
    void Read(Array<Range>& ranges, int);
    void Read(Array<IntPair>& pairs, int);
    void Read(ZippedPairs& pairs, int);
    void Read(Script& script, int) { script = ReadScript(Next()); }
    void Read(Dropped&, int);
    void Read(CameraPoint& point, int) { Read(point.x, 0), Read(point.y, 0); }
    template <class Index, int N, class T>
    void Read(Ints<Index, N, T>& row, int) {
        for (T& field : row) Read(field, 0);
    }

    std::string_view Next();
    static std::vector<std::string> Names(std::string_view fields, std::initializer_list<int> columns);
    [[noreturn]] void Fail(const std::vector<std::string>& names, const Exception& failure) const;

    std::string_view rest_;
    bool hasMore_ = true;
    int taken_ = 0; // columns
};

} // namespace lumistra
