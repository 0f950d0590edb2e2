#pragma once
// The rows of a table as the records in which the game keeps them.

#include "core/Errors.h"
#include "tools/packer/DataTable.h"
#include "world/tables/columns/TableRow.h"

#include <string>
#include <vector>

namespace lumistra::packer {

// The columns stand in the order in which the game reads them, and every row is read to its end; anything else is a
// SourceException.
template <class Record>
std::vector<Record> ReadRecords(const DataTable& table, const RowNumbers& numbers) {
    const std::vector<std::string> fields = TableRow::NamesOf<Record>(), columns = table.PackedColumns();
    for (std::size_t i = 0; i < fields.size(); ++i) {
        const std::string wanted = fields[i] == "id_" ? "key" : fields[i];
        if (i >= columns.size() || !columns[i].starts_with(wanted))
            throw SourceException(table.Name() + ".tsv: column " + std::to_string(i + 1) + " should be " + wanted);
    }
    std::vector<Record> records;
    for (const std::string& line : table.PackedRows(numbers, false)) {
        try {
            TableRow row(line);
            row.Read(records.emplace_back());
            if (row.HasMore()) throw FormatException("the game reads fewer columns");
        } catch (const FormatException& failure) {
            table.Place(static_cast<int>(records.size()) - 1).Fail(failure.Message());
        }
    }
    return records;
}

} // namespace lumistra::packer
