/*
 * Reads a table from text, checks it and packs its rows as lines of values with tabs between them.
 * The constructor checks the shape of the rows and the room for texts; numbers and names of rows
 * are checked when Value packs a cell. Such names may belong to other tables, so AddNumbers has to
 * run for all tables concerned before PackedRows or Packed is called with the shared RowNumbers.
 */
#include "tools/packer/DataTable.h"

#include "base/StringUtil.h"
#include "engine/Files.h"
#include "tools/packer/TextTable.h"

#include <algorithm>
#include <filesystem>
#include <optional>
#include <span>

namespace lumistra::packer {

namespace {

constexpr std::string_view RANGE = "..";
constexpr const char *BETWEEN_NUMBERS = "&", *BETWEEN_ARGUMENTS = ",";

// True for no words at all, which lets empty lists and scripts through.
bool AreNumbers(const std::vector<std::string>& words) {
    return std::all_of(words.begin(), words.end(), [](const std::string& word) { return ToNumber(word).has_value(); });
}

// Those on both sides of the sign between them.
std::optional<std::pair<int, int>> TwoNumbers(std::string_view text, std::string_view between) {
    // If the sign is missing, find gives npos; the two std::min keep substr from starting behind
    // the end, where it would throw. "194x3" gives 194 and 3.
    const std::size_t middle = std::min(text.find(between), text.size());
    const std::optional<int> first = ToNumber<int>(text.substr(0, middle)),
                             second = ToNumber<int>(text.substr(std::min(middle + between.size(), text.size())));
    return first && second ? std::optional(std::pair(*first, *second)) : std::nullopt;
}

// An empty cell holds no words, so it counts as zero numbers.
std::vector<std::string> Split(const std::string& text, const char* separator) {
    return text.empty() ? std::vector<std::string>() : util::StringUtil::Split(text, separator);
}

} // namespace

DataTable::DataTable(const std::string& file) : name_(std::filesystem::path(file).stem().string()) {
    std::vector<SourceRow> lines = ReadRows(file);
    if (lines.size() < 2) throw SourceException(file + ": the names and forms of the columns are missing");

    const std::vector<std::string>&names = lines[0].cells, &forms = lines[1].cells;
    if (names.size() != forms.size()) lines[1].place.Fail("there are more or fewer forms than columns");
    for (std::size_t i = 0; i < names.size(); ++i) columns_.push_back(ReadColumn(names[i], forms[i], lines[1].place));
    // A short row passes if the last column is not a plain number: with five columns ending in a
    // text, a row of four cells gets an empty fifth. More cells than columns are always a mistake.
    for (SourceRow& row : std::span(lines).subspan(2)) {
        // Editors may cut empty cells off at the end.
        const bool isWhole = row.cells.size() == columns_.size() || columns_.back().form != Form::Number;
        if (row.cells.size() > columns_.size() || !isWhole)
            row.place.Fail("there are " + std::to_string(row.cells.size()) + " cells for " + std::to_string(columns_.size()) +
                           " columns; a tab stands between two");
        // From here on a row has a cell for each column, so other methods index cells by column
        // without checking. CheckRoom comes before AddRow because the row is moved away there.
        row.cells.resize(columns_.size());
        CheckRoom(row);
        AddRow(std::move(row));
    }
}

std::vector<DataTable> DataTable::ReadAll(const std::string& folder) {
    std::vector<DataTable> tables;
    for (const std::string& name : engine::Files::List(folder)) {
        if (name.ends_with(".tsv")) tables.emplace_back(folder + "/" + name);
    }
    return tables;
}

// Texts and their translations fit the place in which a window shows them.
void DataTable::CheckRoom(const SourceRow& row) const {
    // The column right behind a text with a box is taken for its translation and must fit the same
    // box. Such a text can't be the last column: at() would throw.
    for (std::size_t i = 0; i < columns_.size(); ++i) {
        const Column& column = columns_[i];
        if (!column.box) continue;
        for (const std::string& fault :
             {column.box->FaultOf(row.cells[i], false), column.box->FaultOf(row.cells.at(i + 1), true)})
            if (!fault.empty()) row.place.Fail(column.name + ": " + fault);
    }
}

// The key "..60" repeats its row until there are 60.
void DataTable::AddRow(SourceRow row) {
    // Without a key column no row is a filler, whatever its first cell says.
    const std::string key = columns_[0].form == Form::Key ? row.cells[0] : "";
    if (!key.starts_with(RANGE)) {
        rows_.push_back(std::move(row));
        return;
    }
    // With 57 rows there, "..60" adds rows 57 to 59. A count that is no number becomes 0 and is
    // refused like one that is too small; without this check resize would cut rows off.
    const long long count = ToNumber(key.substr(RANGE.size())).value_or(0);
    if (count <= std::ssize(rows_))
        row.place.Fail("there are " + std::to_string(rows_.size()) + " rows already: none is free, so this line goes");
    // The copies lose their key, so AddNumbers passes over them instead of finding the same name
    // twice.
    row.cells[0].clear();
    rows_.resize(count, row);
}

// "text", "text 194x3", "number", "0..4", "list", "list 8", "pairs 5" and so on.
DataTable::Column DataTable::ReadColumn(const std::string& name, const std::string& form, const SourceLine& place) {
    // Whole forms are compared first, because "english copy" holds a space and must not be split
    // into word and detail.
    static constexpr std::pair<std::string_view, Form> FORMS[] = {
        {"key", Form::Key},       {"text", Form::Text}, {"english", Form::English}, {"english copy", Form::EnglishCopy},
        {"number", Form::Number}, {"list", Form::List}, {"pairs", Form::Pairs},     {"script", Form::Script}};
    for (const auto& [word, known] : FORMS)
        if (form == word) return {name, known};
    // "list 8" becomes "list" and "8". Where no space follows, the detail is empty. A known word
    // with a detail that can't be read ends at the failure below.
    const std::string word = form.substr(0, form.find(' ')), detail = form.substr(std::min(word.size() + 1, form.size()));
    if (word == "text")
        if (const auto box = TwoNumbers(detail, "x"))
            return {.name = name, .form = Form::Text, .box = TextBox{box->first, box->second}};
    if (word == "list" || word == "pairs")
        if (const std::optional<int> length = ToNumber<int>(detail))
            return {.name = name, .form = word == "list" ? Form::List : Form::Pairs, .length = length};
    // "0..4" allows 0 and 4 themselves too.
    if (const auto limits = TwoNumbers(form, RANGE))
        return {.name = name, .form = Form::Number, .limits = Limits{limits->first, limits->second}};
    place.Fail("column " + name + " has the unknown form \"" + form + "\"");
}

// A key notebook in row 3 of the table goods becomes "goods:notebook" with the number 3. The
// table's name in front keeps equal keys of different tables apart in the shared map. Reserved
// rows have no key and get no name.
void DataTable::AddNumbers(RowNumbers& numbers) const {
    if (columns_[0].form != Form::Key) return;
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        const std::string& key = rows_[i].cells[0];
        if (!key.empty() && !numbers.emplace(name_ + ":" + key, static_cast<int>(i)).second)
            rows_[i].place.Fail("there are two rows " + key);
    }
}

void DataTable::AddTexts(TextTable& texts) const {
    // An English text belongs to the column before it, so the first column can't be one and the
    // count starts at 1.
    for (std::size_t i = 1; i < columns_.size(); ++i) {
        if (columns_[i].form != Form::English) continue;
        for (const SourceRow& row : rows_) {
            if (!row.cells[i - 1].empty()) texts.Add(row.cells[i - 1], row.cells[i], row.place);
        }
    }
}

bool DataTable::HasEnglishCopy() const {
    return std::any_of(columns_.begin(), columns_.end(), [](const Column& column) { return column.form == Form::EnglishCopy; });
}

std::string DataTable::Packed(const RowNumbers& numbers, bool isEnglish) const {
    return util::StringUtil::Join("\n", PackedRows(numbers, isEnglish));
}

// Must leave out the same columns as PackedRows, or names and values would no longer line up.
std::vector<std::string> DataTable::PackedColumns() const {
    std::vector<std::string> names;
    for (const Column& column : columns_)
        if (column.form != Form::English && column.form != Form::EnglishCopy) names.push_back(column.name);
    return names;
}

std::vector<std::string> DataTable::PackedRows(const RowNumbers& numbers, bool isEnglish) const {
    std::vector<std::string> rows;
    for (std::size_t index = 0; index < rows_.size(); ++index) {
        std::vector<std::string> values;
        // A key is packed as the number of its row. An "english copy" adds no value of its own but
        // replaces the one before it, so it can't be the first column, and rows have the same
        // number of values in both languages. With key, text, english copy and number there are
        // three values either way.
        for (std::size_t i = 0; i < columns_.size(); ++i) {
            const Form form = columns_[i].form;
            if (form == Form::Key)
                values.push_back(std::to_string(index));
            else if (form == Form::EnglishCopy && isEnglish)
                values.back() = rows_[index].cells[i];
            else if (form != Form::English && form != Form::EnglishCopy)
                values.push_back(Value(rows_[index], i, numbers));
        }
        std::string& row = rows.emplace_back();
        for (std::size_t i = 0; i < values.size(); ++i) row += (i > 0 ? "\t" : "") + values[i];
    }
    return rows;
}

std::string DataTable::Value(const SourceRow& row, std::size_t index, const RowNumbers& numbers) const {
    const Column& column = columns_[index];
    // Texts are packed as they stand; a colon in them names no row.
    if (column.form == Form::Text) return row.cells[index];
    // Names of rows are replaced before the checks, so limits and counts apply to the numbers the
    // game will read. Failures still quote the cell as it was written.
    const std::string value = WithNumbers(row, row.cells[index], numbers);
    const auto fail = [&](const std::string& fault) { row.place.Fail(column.name + ": \"" + row.cells[index] + "\" " + fault); };

    if (column.form == Form::Number) {
        const std::optional<long long> number = ToNumber(value);
        if (!number) fail("is no number");
        if (const auto& limits = column.limits; limits && (*number < limits->least || *number > limits->most))
            fail("is not between " + std::to_string(limits->least) + " and " + std::to_string(limits->most));
        return value;
    }
    const std::vector<std::string> words = Split(value, BETWEEN_NUMBERS);
    // A script has two levels: "1,2&3" is a step with the numbers 1 and 2 and a step with 3.
    if (column.form == Form::Script) {
        for (const std::string& word : words)
            if (!AreNumbers(Split(word, BETWEEN_ARGUMENTS))) fail("has a step that is no row of numbers");
        return value;
    }
    if (!AreNumbers(words)) fail("is no row of numbers");
    // Lengths are counted in entries, not numbers: "pairs 5" needs 5 * 2 = 10 numbers, and 7
    // numbers fail for the missing partner. Without a length an empty cell is an empty list.
    const int size = column.form == Form::Pairs ? 2 : 1, count = static_cast<int>(words.size());
    if (count % size != 0) fail("has a number without its partner");
    if (column.length && count != *column.length * size)
        fail("has " + std::to_string(count) + " numbers instead of " + std::to_string(*column.length * size));
    return value;
}

// "goods:notebook" is the number of that row.
std::string DataTable::WithNumbers(const SourceRow& row, const std::string& cell, const RowNumbers& numbers) const {
    static constexpr std::string_view ENDS = "&,";
    std::string result;
    // Goes from sign to sign and keeps the signs: if goods:notebook is row 7, "goods:notebook&3"
    // becomes "7&3". Words without a colon pass unchanged, and Value judges them afterwards.
    for (std::size_t at = 0; at < cell.size();) {
        const std::size_t end = std::min(cell.find_first_of(ENDS, at), cell.size());
        const std::string word = cell.substr(at, end - at);
        if (word.find(':') == word.npos) {
            result += word;
        } else {
            const auto number = numbers.find(word);
            if (number == numbers.end()) {
                const std::size_t mark = word.find(':');
                // The names are sorted, so the first one not below "goods:" starts with it if that
                // table has any named row. This tells a wrong key from a wrong table; a table
                // without named rows counts as missing here.
                const auto first = numbers.lower_bound(word.substr(0, mark + 1));
                const bool isTableThere = first != numbers.end() && first->first.starts_with(word.substr(0, mark + 1));
                row.place.Fail("there is no " + word + (isTableThere ? "" : ", since there is no table " + word.substr(0, mark)));
            }
            result += std::to_string(number->second);
        }
        if (end < cell.size()) result += cell[end];
        at = end + 1;
    }
    return result;
}

} // namespace lumistra::packer
