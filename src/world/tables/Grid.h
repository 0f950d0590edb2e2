#pragma once
// The cells of a map: one block, row by row, read as grid[y][x]. Cells never move, so that others may look at them by Ptr as
// long as the grid lives.

#include "core/Errors.h"

#include <utility>
#include <vector>

namespace lumistra {

template <class Cell>
class Grid {
public:
    Grid() = default;
    // Cells are made in the order in which they lie.
    Grid(int width, int height) : width_(width), height_(height), cells_(static_cast<std::size_t>(width) * height) {}
    Grid(Grid&& other) noexcept { *this = std::move(other); }
    Grid& operator=(Grid&& other) noexcept {
        width_ = std::exchange(other.width_, 0);
        height_ = std::exchange(other.height_, 0);
        cells_ = std::exchange(other.cells_, {});
        return *this;
    }

    int Width() const { return width_; }
    int Height() const { return height_; }
    bool IsEmpty() const { return cells_.empty(); }
    bool Contains(int x, int y) const { return x >= 0 && x < width_ && y >= 0 && y < height_; }
    bool Contains(const auto& place) const { return Contains(place.x, place.y); }

    template <class C>
    class Row {
    public:
        Row(C* first, int width) : first_(first), width_(width) {}
        C& operator[](int x) const {
            CheckIndex(x, width_);
            return first_[x];
        }

    private:
        C* first_;
        int width_;
    };
    Row<Cell> operator[](int y) { return {First(*this, y), width_}; }
    Row<const Cell> operator[](int y) const { return {First(*this, y), width_}; }
    Cell& At(const auto& place) { return (*this)[place.y][place.x]; }
    const Cell& At(const auto& place) const { return (*this)[place.y][place.x]; }
    // None outside the map.
    Cell* Find(int x, int y) { return Contains(x, y) ? cells_.data() + CellIndex(x, y) : nullptr; }
    const Cell* Find(int x, int y) const { return const_cast<Grid*>(this)->Find(x, y); }
    Cell* Find(const auto& place) { return Find(place.x, place.y); }
    const Cell* Find(const auto& place) const { return Find(place.x, place.y); }

    // All cells, from row 0 on.
    auto begin() { return cells_.begin(); }
    auto end() { return cells_.end(); }
    auto begin() const { return cells_.begin(); }
    auto end() const { return cells_.end(); }

private:
    std::size_t CellIndex(int x, int y) const { return static_cast<std::size_t>(y) * width_ + x; }
    static auto First(auto& grid, int y) {
        CheckIndex(y, grid.height_);
        return grid.cells_.data() + grid.CellIndex(0, y);
    }

    int width_ = 0, height_ = 0;
    std::vector<Cell> cells_;
};

} // namespace lumistra
