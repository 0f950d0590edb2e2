/*
 * Keeps a grid of letters in one string, row after row, and checks bounds on access, so that
 * painting may run over the edges.
 */
#pragma once
// A picture whose pixels are letters of the palette, the first row on top.

#include "tools/art/Palette.h"

#include <string>

namespace lumistra::art {

class Raster {
public:
    Raster() = default;
    Raster(int width, int height)
        : width_(width), height_(height), pixels_(static_cast<std::size_t>(width * height), Palette::NONE) {}

    int Width() const { return width_; }
    int Height() const { return height_; }
    bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < width_ && y < height_; }
    char Get(int x, int y) const { return Contains(x, y) ? pixels_[Index(x, y)] : Palette::NONE; }
    // A pixel outside is dropped without an error, just as Get answers NONE there.
    void Set(int x, int y, char letter) {
        if (Contains(x, y)) pixels_[Index(x, y)] = letter;
    }

private:
    // Holds for places inside alone: x = -1 would land in the row above.
    std::size_t Index(int x, int y) const { return static_cast<std::size_t>(y * width_ + x); }

    int width_ = 0, height_ = 0;
    std::string pixels_;
};

} // namespace lumistra::art
