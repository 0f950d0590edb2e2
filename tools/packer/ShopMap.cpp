#include "tools/packer/ShopMap.h"

#include "tools/packer/Source.h"

#include <algorithm>
#include <set>
#include <utility>

namespace lumistra::packer {

namespace {

constexpr int FACINGS = 4;

std::string Cell(int chip, int frame) {
    return std::to_string(chip) + "&" + std::to_string(frame);
}

} // namespace

ShopMap::ShopMap(SourceBlock& block, const RowNumbers& numbers) : tiles_(numbers, "mapchip_main") {
    doorChip_ = tiles_.FindChip("door", block.head);
    floorChip_ = tiles_.FindChip("floor", block.head);
    backyardChip_ = tiles_.FindChip("backyard", block.head);
    for (SourceLine& line : block.lines) {
        if (tiles_.ReadLine(line)) {
            if (!things_.empty()) line.Fail("the tiles come before what stands on them");
            line.End();
            continue;
        }
        if (things_.empty())
            things_.assign(static_cast<std::size_t>(Height()), std::vector<Thing>(static_cast<std::size_t>(Width() + 1)));
        if (line.Accept("put"))
            ReadThing(line);
        else if (line.Accept("door"))
            ReadDoor(line);
        else if (line.Accept("people"))
            ReadArea(line);
        else
            line.Fail("\"" + line.Text() + "\" is none of tile, row, put, door and people");
        line.End();
    }
    if (areas_.size() < 2) block.head.Fail("people need two places to appear at, to walk from one to the other");
    CheckWays(block.head);
}

ShopMap::Thing& ShopMap::PlaceOf(int x, int y, const SourceLine& line) {
    if (x < -1 || x >= Width() || y < 0 || y >= Height()) line.Fail("this is outside the map");
    Thing& thing = things_[static_cast<std::size_t>(y)][static_cast<std::size_t>(x + 1)];
    if (thing.chip != NOTHING) line.Fail("something stands there already");
    return thing;
}

void ShopMap::ReadThing(SourceLine& line) {
    const int chip = tiles_.FindChip(line.Text(), line);
    const int x = line.Number(0, Width() - 1), y = line.Number(0, Height() - 1);
    PlaceOf(x, y, line) = {chip, line.HasMore() ? line.Number(0, FACINGS - 1) : 0};
}

void ShopMap::ReadDoor(SourceLine& line) {
    const int x = line.Number(-1, Width() - 1), y = line.Number(0, Height() - 1);
    const Way way = line.Accept("down") ? Way::Down : Way::Right;
    if (way == Way::Right && !line.Accept("right")) line.Fail("a door leads right or down");
    const Thing door{doorChip_, static_cast<int>(way)};
    PlaceOf(x, y, line) = door;
    (way == Way::Down ? PlaceOf(x + 1, y, line) : PlaceOf(x, y + 1, line)) = door;
}

void ShopMap::ReadArea(SourceLine& line) {
    const int x1 = line.Number(0, Width() - 1), y1 = line.Number(0, Height() - 1);
    const int x2 = line.Number(0, Width() - 1), y2 = line.Number(0, Height() - 1);
    areas_.push_back({std::min(x1, x2), std::max(y1, y2), std::max(x1, x2), std::min(y1, y2)});
}

int ShopMap::RoomOf(int x, int y) const {
    constexpr int OUTSIDE = -1;
    const int chip = tiles_.At(x / 2, y / 2);
    return chip == floorChip_ || chip == backyardChip_ ? chip : OUTSIDE;
}

bool ShopMap::IsOpen(int x, int y, int nextX, int nextY) const {
    if (nextX < 0 || nextX >= Width() || nextY < 0 || nextY >= Height()) return false;
    const auto thing = [this](int atX, int atY) {
        return things_[static_cast<std::size_t>(atY)][static_cast<std::size_t>(atX + 1)];
    };
    if (thing(nextX, nextY).chip != NOTHING && thing(nextX, nextY).chip != doorChip_) return false;
    if (RoomOf(x, y) == RoomOf(nextX, nextY)) return true;
    const int leftX = std::min(x, nextX), upperY = std::max(y, nextY);
    const Thing door = thing(leftX, upperY);
    return door.chip == doorChip_ && static_cast<Way>(door.frame) == (x == nextX ? Way::Down : Way::Right);
}

void ShopMap::CheckWays(const SourceLine& head) const {
    std::set<std::pair<int, int>> reached{{areas_[0].left, areas_[0].bottom}};
    std::vector<std::pair<int, int>> open(reached.begin(), reached.end());
    while (!open.empty()) {
        const auto [x, y] = open.back();
        open.pop_back();
        for (const auto& [stepX, stepY] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
            const std::pair<int, int> next(x + stepX, y + stepY);
            if (IsOpen(x, y, next.first, next.second) && reached.insert(next).second) open.push_back(next);
        }
    }
    for (int y = 0; y < Height(); ++y) {
        for (int x = 0; x < Width(); ++x) {
            const bool isFree = things_[static_cast<std::size_t>(y)][static_cast<std::size_t>(x + 1)].chip == NOTHING;
            if (isFree && !reached.contains({x, y}))
                head.Fail("nobody gets to the half tile " + std::to_string(x) + " " + std::to_string(y));
        }
    }
}

// Rows from the top, their cells from outside the left edge on. The ground stands in the cell of each tile's lower left half.
std::string ShopMap::Packed() const {
    std::string things, ground;
    for (int y = Height() - 1; y >= 0; --y) {
        for (int x = -1; x < Width(); ++x) {
            const char* const separator = x >= 0 ? "," : y < Height() - 1 ? "\t" : "";
            const Thing& thing = things_[static_cast<std::size_t>(y)][static_cast<std::size_t>(x + 1)];
            const bool isTile = y % 2 == 0 && x >= 0 && x % 2 == 0;
            things += separator + Cell(thing.chip, thing.frame);
            ground += separator + Cell(isTile ? tiles_.At(x / 2, y / 2) : NOTHING, 0);
        }
    }
    std::string areas;
    for (const Area& area : areas_) {
        areas += areas.empty() ? "" : "&";
        areas += std::to_string(area.left + 1) + "," + std::to_string(Height() - 1 - area.top) + "," +
                 std::to_string(area.right + 1) + "," + std::to_string(Height() - 1 - area.bottom);
    }
    return "shop\n" + things + "\n" + ground + "\n0\n" + areas;
}

} // namespace lumistra::packer
