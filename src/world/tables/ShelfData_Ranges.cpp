// How far an object reaches over the half-tiles of its shop: where it stands, whom its hearts meet, and what has to stay
// free in front of it.

#include "world/shop/Map.h"
#include "world/tables/Footprint.h"
#include "world/tables/ShelfData.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra {

namespace {

constexpr Tile operator*(int count, const Tile& step) {
    return {count * step.x, count * step.y};
}

// The steps from an object to its front and along it. Its facing tells where its back is: people use it from the other side.
struct Axes {
    explicit Axes(int direct) : front(FACING_STEPS[Opposite(direct)]), along{std::abs(front.y), std::abs(front.x)} {}
    Tile front, along;
};

std::vector<HalfTile> FrontCells(const std::vector<HalfTile>& footprint, const Axes& axes) {
    std::vector<HalfTile> cells;
    for (const HalfTile& cell : footprint) {
        const HalfTile before = cell + axes.front;
        if (std::ranges::find(footprint, before) == footprint.end()) cells.push_back(before);
    }
    return cells;
}

// Collects half-tiles of the map, each once.
class Reach {
public:
    explicit Reach(const Map& map) : map_(map) {}

    void Add(HalfTile cell) {
        if (map_.IsInMap2(cell) && std::ranges::find(cells_, cell) == cells_.end()) cells_.push_back(cell);
    }
    void AddRay(HalfTile from, const Tile& step, int length) {
        for (int i = 1; i <= length; ++i) Add(from + i * step);
    }
    // The cells between two corners, row by row, as far as they pass a test.
    void AddBox(HalfTile corner1, HalfTile corner2, const auto& isPartOf) {
        const auto [x1, x2] = std::minmax(corner1.x, corner2.x);
        const auto [y1, y2] = std::minmax(corner1.y, corner2.y);
        for (int y = y1; y <= y2; ++y)
            for (int x = x1; x <= x2; ++x)
                if (isPartOf(HalfTile{x, y})) Add({x, y});
    }
    void Remove(HalfTile cell) { std::erase(cells_, cell); }

    const std::vector<HalfTile>& Cells() const { return cells_; }

private:
    const Map& map_;
    std::vector<HalfTile> cells_;
};

// Everything around the object, or only the outermost ring.
void AddSurroundings(Reach& range, const Corners& object, int size, bool isRing) {
    const HalfTile low = object.low + Tile{-size, -size}, high = object.high + Tile{size, size};
    range.AddBox(low, high, [&](const HalfTile& cell) {
        const bool isOnEdge = cell.x == low.x || cell.x == high.x || cell.y == low.y || cell.y == high.y;
        const bool isObject =
            cell.x >= object.low.x && cell.x <= object.high.x && cell.y >= object.low.y && cell.y <= object.high.y;
        return (!isRing || isOnEdge) && !isObject;
    });
}

// With size 2, and the front above. Also of a long object, only the half-tile before the first one belongs to it.
//
//     x . . . x
//     . x . x .
//     . . x . .
//     . . o . .
void AddFrontDiagonals(Reach& range, HalfTile address2, const std::vector<HalfTile>& footprint, const Axes& axes, int size) {
    for (const HalfTile& cell : footprint)
        for (const Tile& step : {axes.front + axes.along, axes.front - axes.along}) range.AddRay(cell + axes.front, step, size);
    range.Add(address2 + axes.front);
}

// The shapes that are the union of the same shape around each half-tile of the object. With size 2, and the front above:
//
//     PYRAMID    CROSS      DIAGONAL   FRONT_3LINE  FRONT_PYRAMID  FRONT_PYRAMID_OUT
//     . . x . .  . . x . .  x . . . x  . x x x .    . x x x .      . x x x .
//     . x x x .  . . x . .  . x . x .  . x x x .    . . x . .      . . . . .
//     x x o x x  x x o x x  . . o . .  . . o . .    . . o . .      . . o . .
//     . x x x .  . . x . .  . x . x .
//     . . x . .  . . x . .  x . . . x
void AddAround(Reach& range, HalfTile cell, const Axes& axes, int type, int size) {
    const auto addRow = [&](int depth) {
        for (int i = 1 - depth; i < depth; ++i) range.Add(cell + depth * axes.front + i * axes.along);
    };
    switch (type) {
    case ShelfData::EFFRANGE_TYPE_FRONT_3LINE:
        if (size > 0)
            range.AddBox(cell + axes.front + axes.along, cell + size * axes.front + -1 * axes.along,
                         [](const HalfTile&) { return true; });
        return;
    case ShelfData::EFFRANGE_TYPE_PYRAMID:
        return range.AddBox(cell + Tile{-size, -size}, cell + Tile{size, size}, [&](const HalfTile& other) {
            const int distance = StepsBetween(other, cell);
            return distance >= 1 && distance <= size;
        });
    case ShelfData::EFFRANGE_TYPE_CROSS:
        for (const Tile& step : FACING_STEPS) range.AddRay(cell, step, size);
        return;
    case ShelfData::EFFRANGE_TYPE_DIAGONAL:
        for (const Tile& step : {Tile{1, 1}, Tile{1, -1}, Tile{-1, 1}, Tile{-1, -1}}) range.AddRay(cell, step, size);
        return;
    case ShelfData::EFFRANGE_TYPE_FRONT_PYRAMID:
        for (int depth = 1; depth <= size; ++depth) addRow(depth);
        return;
    case ShelfData::EFFRANGE_TYPE_FRONT_PYRAMID_OUT: return addRow(size);
    }
}

std::vector<MiniNode*> NodesOf(Map& map, const Reach& range) {
    std::vector<MiniNode*> nodes;
    for (const HalfTile& cell : range.Cells()) nodes.push_back(&map.miniNode_.At(cell));
    return nodes;
}

} // namespace

std::vector<HalfTile> ShelfData::GetFootprint(const ShelfData& shelfData, int shelfDirect, HalfTile address2) {
    return FootprintOf(shelfData, shelfDirect, address2);
}

std::vector<MiniNode*> ShelfData::GetEffRangeList(const ShelfData& shelfData, int shelfDirect, HalfTile address2, Map& map) {
    const std::vector<HalfTile> footprint = GetFootprint(shelfData, shelfDirect, address2);
    const Axes axes(shelfDirect);
    const Corners corners = CornersOf(shelfData, shelfDirect, address2);
    const int size = shelfData.effRangeValue_;
    Reach range(map);
    switch (shelfData.effRangeType_) {
    case EFFRANGE_TYPE_FRONT:
        for (int i = 0; i < size; ++i)
            for (const HalfTile& cell : FrontCells(footprint, axes)) range.Add(cell + i * axes.front);
        break;
    case EFFRANGE_TYPE_SURROUND: AddSurroundings(range, corners, size, false); break;
    case EFFRANGE_TYPE_SURROUND_OUT: AddSurroundings(range, corners, size, true); break;
    case EFFRANGE_TYPE_DIAGONAL_FRONT: AddFrontDiagonals(range, address2, footprint, axes, size); break;
    default:
        for (const HalfTile& cell : footprint) AddAround(range, cell, axes, shelfData.effRangeType_, size);
    }
    return NodesOf(map, range);
}

std::vector<MiniNode*> ShelfData::GetDifficultPassesList(const ShelfData& shelfData, int shelfDirect, HalfTile address2,
                                                         Map& map) {
    Reach range(map);
    for (const HalfTile& cell : FrontCells(GetFootprint(shelfData, shelfDirect, address2), Axes(shelfDirect))) range.Add(cell);
    return NodesOf(map, range);
}

std::vector<HalfTile> ShelfData::GetNeighbours(const ShelfData& shelfData, int shelfDirect, HalfTile address2, const Map& map) {
    const std::vector<HalfTile> footprint = GetFootprint(shelfData, shelfDirect, address2);
    Reach range(map);
    for (const HalfTile& cell : footprint)
        for (const Tile& step : FACING_STEPS) range.Add(cell + step);
    for (const HalfTile& cell : footprint) range.Remove(cell);
    return range.Cells();
}

} // namespace lumistra
