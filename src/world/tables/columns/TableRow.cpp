/*
 * Cuts a tab-separated line into columns and turns each into the type of its field. Next() takes
 * the leading column off the remaining text, so the order of the Read calls decides which column a
 * field gets. It also counts the columns asked for, and Fail uses that count to find the column's
 * name in the list from Names. The row holds just a view, so the line's text must outlive it.
 */
#include "world/tables/columns/TableRow.h"

#include "base/JInteger.h"
#include "base/StringUtil.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr std::string_view BETWEEN_VALUES = "&", BETWEEN_NUMBERS = ",";

std::vector<int> Numbers(std::string_view column) {
    return util::StringUtil::SplitIntegers(column, BETWEEN_VALUES);
}

template <class Pair>
Array<Pair> Pairs(std::string_view column) {
    const std::vector<int> numbers = Numbers(column);
    if (numbers.size() % 2 != 0) throw FormatException("a number has no partner");
    Array<Pair> pairs(static_cast<int>(numbers.size() / 2));
    for (std::size_t i = 0; i < pairs.size(); ++i) pairs.data()[i] = {numbers[2 * i], numbers[2 * i + 1]};
    return pairs;
}

} // namespace

std::string_view TableRow::Next() {
    // Counted before the check, so that a missing column has its place too and Fail can name it by
    // taken_ - 1.
    ++taken_;
    if (!hasMore_) throw FormatException("the column is missing");
    const std::size_t end = rest_.find('\t');
    const std::string_view column = rest_.substr(0, end);
    // A tab at the very end still promises one more, empty column: "a\t" gives "a", then "".
    hasMore_ = end != rest_.npos;
    rest_.remove_prefix(hasMore_ ? end + 1 : rest_.size());
    return util::StringUtil::Trim(column);
}

void TableRow::Read(int& number, int) {
    number = JInteger::ParseInt(Next());
}

void TableRow::Read(std::int64_t& number, int) {
    const std::string_view column = Next();
    number = column.empty() ? 0 : JLong::ParseLong(column);
}

void TableRow::Read(Array<int>& list, int) {
    list = Array<int>(Numbers(Next()));
}

void TableRow::Read(Range& range, int) {
    const std::vector<int> ends = Numbers(Next());
    if (ends.size() != 2) throw FormatException("a range has two ends");
    range = {ends[0], ends[1]};
}

void TableRow::Read(Array<Range>& ranges, int) {
    ranges = Pairs<Range>(Next());
}

void TableRow::Read(Array<IntPair>& pairs, int) {
    pairs = Pairs<IntPair>(Next());
}

void TableRow::Read(ZippedPairs& pairs, int) {
    // "5&6" followed by "7&8&9" gives {5, 7} and {6, 8}; surplus numbers in the second column are
    // ignored.
    const std::vector<int> first = Numbers(Next()), second = Numbers(Next());
    if (second.size() < first.size()) throw FormatException("there are fewer numbers than in the column before");
    static_cast<Array<IntPair>&>(pairs) = Array<IntPair>(static_cast<int>(first.size()));
    for (std::size_t i = 0; i < pairs.size(); ++i) pairs.data()[i] = {first[i], second[i]};
}

void TableRow::Read(Dropped&, int) {
    // The column must still be taken, or the next field would read it.
    Numbers(Next());
}

Script TableRow::ReadScript(std::string_view text) {
    const std::vector<std::string> steps = util::StringUtil::Split(text, BETWEEN_VALUES);
    Script script(static_cast<int>(steps.size()));
    std::ranges::transform(steps, script.begin(), [](const std::string& step) {
        const std::vector<std::string> numbers = util::StringUtil::Split(step, BETWEEN_NUMBERS);
        ScriptLine line(static_cast<int>(numbers.size()));
        std::ranges::transform(numbers, line.begin(), [](const std::string& number) { return JInteger::ParseInt(number); });
        return line;
    });
    return script;
}

// Repeats a field's name for each column it takes: "id_, way_[A], zip_" with counts 1, 1, 2 gives
// id_, way_, zip_, zip_.
std::vector<std::string> TableRow::Names(std::string_view fields, std::initializer_list<int> columns) {
    std::vector<std::string> names;
    for (const int count : columns) {
        const std::size_t end = std::min(fields.find(','), fields.size());
        const std::string_view field = util::StringUtil::Trim(fields.substr(0, end));
        names.insert(names.end(), static_cast<std::size_t>(count), std::string(field.substr(0, field.find('['))));
        fields.remove_prefix(std::min(end + 1, fields.size()));
    }
    return names;
}

void TableRow::Fail(const std::vector<std::string>& names, const Exception& failure) const {
    throw FormatException(names[taken_ - 1] + ": " + failure.Message());
}

} // namespace lumistra
