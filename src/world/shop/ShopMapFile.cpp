// Reads and writes the text of a shop's map: a first line, the things, the ground, a number that nothing uses, the areas. Things
// and ground are rows between tabs, and these are cells "chip&frame" between commas, one for each half-tile.

#include "world/shop/ShopMapFile.h"

#include "base/JInteger.h"
#include "base/StringUtil.h"

namespace lumistra {

using util::StringUtil;

namespace {

// Rows stand from the top of the map; the first cell of a row lies outside the left edge.
constexpr int THINGS_LINE = 1, GROUND_LINE = 2, LINES_AFTER_GROUND = 2;

struct CellText {
    int id, frame;
};

std::vector<std::string> Rows(const std::string& line) {
    return StringUtil::Split(line, "\t");
}

CellText ReadCell(const std::string& cell) {
    const std::vector<std::string> numbers = StringUtil::Split(cell, "&", true);
    if (numbers.size() < 2) throw FormatException("a cell has a chip and a frame: \"" + cell + "\"");
    return {JInteger::ParseInt(numbers[0]), JInteger::ParseInt(numbers[1])};
}

// Calls each(place, cell) from the last row of the text up, so from the smallest y.
void WalkCells(const std::string& line, int height, auto each) {
    const std::vector<std::string> rows = Rows(line);
    for (int row = static_cast<int>(rows.size()) - 1; row >= 0; --row) {
        const std::vector<std::string> cells = StringUtil::Split(rows[row], ",");
        for (int column = 0; column < static_cast<int>(cells.size()); ++column)
            each(HalfTile{column - 1, 2 * height - 1 - row}, cells[column]);
    }
}

void ReadLines(const std::vector<std::string>& lines, ShopMapFile& file) {
    if (lines.size() < GROUND_LINE + 1 + LINES_AFTER_GROUND) throw FormatException("the map ends early");
    const std::vector<std::string> rows = Rows(lines[THINGS_LINE]);
    if (rows.empty()) throw FormatException("the map has no rows");
    file.width = static_cast<int>(StringUtil::Split(rows[0], ",").size()) / 2;
    file.height = static_cast<int>(rows.size()) / 2;
    file.ground = Grid<ShopMapFile::Ground>(file.width, file.height);

    WalkCells(lines[THINGS_LINE], file.height, [&](HalfTile place, const std::string& text) {
        if (const CellText cell = ReadCell(text); cell.id != -1) file.entries.push_back({cell.id, place, cell.frame});
    });
    WalkCells(lines[GROUND_LINE], file.height, [&](HalfTile place, const std::string& text) {
        const CellText cell = ReadCell(text);
        if (place.x >= 0 && place.x % 2 == 0 && place.y % 2 == 0) file.ground.At(place.InTile()) = {cell.id, cell.frame};
    });

    JInteger::ParseInt(lines[lines.size() - 2]); // the unused number: anything else there means a broken file
    if (lines.back().empty()) return;
    for (const std::string& area : StringUtil::Split(lines.back(), "&")) {
        const std::vector<std::int32_t> corners = StringUtil::SplitIntegers(area, ",");
        if (corners.size() < 4) throw FormatException("an area has four numbers: \"" + area + "\"");
        file.areas.push_back({corners[0], corners[1], corners[2], corners[3]});
    }
}

std::string Cell(int id, int frame) {
    return std::to_string(id) + "&" + std::to_string(frame);
}

} // namespace

ShopMapFile ShopMapFile::Read(std::string_view text) {
    constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
    if (text.starts_with(BYTE_ORDER_MARK)) text.remove_prefix(BYTE_ORDER_MARK.size());
    ShopMapFile file;
    try {
        ReadLines(StringUtil::Split(text, "\n"), file);
    } catch (const Exception& e) {
        file.error = e.Message();
    }
    return file;
}

std::string ShopMapFile::Write() const {
    Grid<Ground> things(2 * width + 1, 2 * height);
    for (const ShopMapEntry& entry : entries) things[entry.at.y][entry.at.x + 1] = {entry.id, entry.frame};

    std::string thingsLine, groundLine;
    for (int y = 2 * height - 1; y >= 0; --y) {
        const char* separator = thingsLine.empty() ? "" : "\t"; // before the row, then between its cells
        for (int x = -1; x < 2 * width; ++x) {
            const Ground& thing = things[y][x + 1];
            const bool isTile = y % 2 == 0 && x >= 0 && x % 2 == 0;
            const Ground& tile = isTile ? ground[y / 2][x / 2] : Ground{};
            thingsLine += separator + Cell(thing.id, thing.frame);
            groundLine += separator + Cell(tile.id, tile.frame);
            separator = ",";
        }
    }
    std::string areasLine;
    for (const Area& area : areas) {
        if (!areasLine.empty()) areasLine += "&";
        areasLine += StringUtil::Join(",", area.column1, area.row1, area.column2, area.row2);
    }
    return "shop\n" + thingsLine + "\n" + groundLine + "\n0\n" + areasLine;
}

} // namespace lumistra
