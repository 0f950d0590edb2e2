#pragma once
// Carries out the lines of a drawing: shapes, other drawings put into it, isometric solids with their light, outlines.

#include "tools/art/Drawings.h"

#include <string>

namespace lumistra::art {

class Painter {
public:
    // For the line that asks for it.
    static Raster Draw(const Drawings& drawings, const std::string& name, const Arguments& arguments,
                       const packer::SourceLine& line, int depth);

private:
    // Where a pixel goes: on the flat picture, or on the left or right face of a solid.
    enum class Plane { Flat, Left, Right };
    using Words = packer::SourceLine;

    Painter(const Drawings& drawings, int depth) : drawings_(drawings), palette_(drawings.Colors()), depth_(depth) {}

    void Run(const std::string& name, const Arguments& arguments, const Words& caller);
    void Run(Words& line);

    void Begin(int width, int height, const Words& line); // an empty picture
    void ReadSize(Words& line);
    void ReadCells(Words& line);
    void ReadCell(Words& line);
    template <Plane PLANE>
    void ReadPlane(Words& line);
    void ReadOnly(Words& line);
    void Repeat(Words& line);
    void Do(Words& line);
    void Put(Words& line);
    void PutPart(Words& line);
    void Write(Words& line);
    void Strew(Words& line);
    void Recolor(Words& line);

    void Rect(Words& line);
    void Oval(Words& line);
    void Line(Words& line);
    void Dots(Words& line);
    void Tile(Words& line);
    void Box(Words& line);
    void Roof(Words& line);

    void Outline(Words& line);
    void Shade(Words& line);
    void Turn(Words& line);
    void Enlarge(Words& line);

    int Coordinate(Words& line);
    char Letter(Words& line);
    std::string Letters(Words& line);
    const Raster& Drawing(const std::string& name, const Arguments& arguments, const Words& line) const;
    int Slope(int x) const; // how far a line of the plane leads down on its way so far to the right
    void Plot(int x, int y, char letter);
    void PutRaster(const Raster& raster, int x, int y, bool isMirrored, bool isFlipped);
    // What is beside a pixel, in the same cell.
    char Beside(const Raster& raster, int x, int y, int dx, int dy) const;
    template <class Change>
    void ForAll(Change change);

    const Drawings& drawings_;
    const Palette& palette_;
    int depth_; // how many drawings wait for this one
    Raster raster_;
    int cellWidth_ = 0, cellHeight_ = 0;
    int left_ = 0, top_ = 0, width_ = 0, height_ = 0; // where it is painted: the whole picture or one cell
    int originX_ = 0, originY_ = 0;                   // in there
    Plane plane_ = Plane::Flat;
    std::string only_; // letters that may be painted over; empty: all
};

} // namespace lumistra::art
