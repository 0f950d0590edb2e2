#pragma once
// A table of the game's data. Its first line names the columns, the second one tells what they hold, and each further line is a
// row. Rows with a key can be named in other tables; the game knows them by their numbers. Saved games count on how many rows a
// table has, so there are reserved ones.

#include "tools/packer/Source.h"
#include "tools/packer/TextSize.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace lumistra::packer {

class TextTable;

// The numbers of rows by their names: "goods:notebook".
using RowNumbers = std::map<std::string, int, std::less<>>;

class DataTable {
public:
    explicit DataTable(const std::string& file);
    static std::vector<DataTable> ReadAll(const std::string& folder);

    const std::string& Name() const { return name_; }
    void AddNumbers(RowNumbers& numbers) const;
    void AddTexts(TextTable& texts) const; // that are shown in English by the text table
    // Some texts are filled in before they are looked up; these need a copy of the whole table in English.
    bool HasEnglishCopy() const;
    std::string Packed(const RowNumbers& numbers, bool isEnglish) const;
    std::vector<std::string> PackedRows(const RowNumbers& numbers, bool isEnglish) const;
    std::vector<std::string> PackedColumns() const; // the names of the columns that the game reads
    int Length() const { return static_cast<int>(rows_.size()); }
    const SourceLine& Place(int row) const { return rows_.at(row).place; }

private:
    void AddRow(SourceRow row);
    void CheckRoom(const SourceRow& row) const;

    enum class Form { Key, Text, English, EnglishCopy, Number, List, Pairs, Script };
    struct Limits {
        int least, most;
    };
    struct Column {
        std::string name;
        Form form;
        std::optional<Limits> limits{}; // of a number
        std::optional<int> length{};    // of a list, in numbers or pairs
        std::optional<TextBox> box{};   // of a text
    };
    static Column ReadColumn(const std::string& name, const std::string& form, const SourceLine& place);
    // A cell as the game reads it; a wrong one is a SourceException.
    std::string Value(const SourceRow& row, std::size_t column, const RowNumbers& numbers) const;
    std::string WithNumbers(const SourceRow& row, const std::string& cell, const RowNumbers& numbers) const;

    std::string name_;
    std::vector<Column> columns_;
    std::vector<SourceRow> rows_;
};

} // namespace lumistra::packer
