/*
 * Carries out the lines of a drawing on one raster. Run fills in the $words of a line and hands it
 * to the method that its first word selects. Steps such as cell, left and only set a state that
 * lasts for the steps after them, and Plot applies it to every pixel: it shifts, slants, clips and
 * filters. Steps that rework the whole picture go through ForAll and ignore that state except for
 * the size of the cells. Finished pictures of other drawings come from Drawings, one level deeper.
 */
#include "tools/art/Painter.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra::art {

namespace {

// 4096 * 4096 is 16777216 and fits an int, so ReadCells may multiply two such numbers before Begin
// checks the size.
constexpr int FARTHEST = 4096;

// Half of a step along a ground line, always rounded down: two pixels to the side are one up or down.
int Half(int steps) {
    // Division in C++ rounds towards zero, so negative steps are lowered by one first: -3 gives -4
    // / 2 = -2. Otherwise -1, 0 and 1 would share a row and the line would have a bump at its
    // origin.
    return steps >= 0 ? steps / 2 : (steps - 1) / 2;
}

// The rows of a diamond's column above and below its left corner. Its sides lead a pixels down and b pixels up from there.
struct Span {
    int top, bottom;
};
Span DiamondColumn(int column, int a, int b) {
    // The top climbs for b columns and then falls, and the bottom falls for a columns and then
    // climbs. With a = b = 4 the tops of columns 0 to 7 are 0 0 -1 -1 -1 -1 0 0, and the bottoms
    // are 0 0 1 1 1 1 0 0.
    return {column < b ? -Half(column) : Half(column - b) - Half(b - 1),
            column < a ? Half(column) : Half(a - 1) - Half(column - a)};
}

std::string Fill(const std::string& word, const Arguments& arguments, const packer::SourceLine& line) {
    const std::size_t mark = word.find('$');
    if (mark == std::string::npos) return word;
    // The name ends at the first character that is no small letter: with hair=curls, "$hair_1"
    // becomes "curls_1".
    std::size_t end = mark + 1;
    while (end < word.size() && word[end] >= 'a' && word[end] <= 'z') ++end;
    const auto found = arguments.find(word.substr(mark + 1, end - mark - 1));
    if (found == arguments.end()) line.Fail("\"" + word + "\" has no value");
    // Starts again with the result, so a word may hold several marks, and a value may bring in
    // another one.
    return Fill(word.substr(0, mark) + found->second + word.substr(end), arguments, line);
}

// The values behind the name of another drawing, like "hair=curls".
Arguments ReadArguments(packer::SourceLine& line) {
    Arguments arguments;
    while (line.HasMore()) {
        const std::string word = line.Text();
        const std::size_t sign = word.find('=');
        if (sign == std::string::npos) line.Fail("\"" + word + "\" is no value");
        // Only the first equals sign divides the word, so a value may contain more of them. If a
        // name comes twice, the last value counts.
        arguments[word.substr(0, sign)] = word.substr(sign + 1);
    }
    return arguments;
}

} // namespace

Raster Painter::Draw(const Drawings& drawings, const std::string& name, const Arguments& arguments, const Words& line,
                     int depth) {
    Painter painter(drawings, depth);
    painter.Run(name, arguments, line);
    // A member is not moved on return by itself. Without std::move the whole picture would be
    // copied.
    return std::move(painter.raster_);
}

void Painter::Run(const std::string& name, const Arguments& arguments, const Words& caller) {
    constexpr int DEEPEST = 30;
    for (const Words& source : drawings_.Lines(name)) {
        // A drawing that leads back to itself would never end. Both Do and Drawing raise the
        // depth, so a circle through either of them is stopped here.
        if (depth_ > DEEPEST) source.Fail("the drawing is a part of itself");
        // The stored line keeps its $words and only a copy is filled in, because the same drawing
        // can be run again with other arguments.
        Words line = source.With([&](const std::string& word) { return Fill(word, arguments, source); }, caller);
        Run(line);
        // Catches words that the step has left unread. This is why a step must read all of its
        // words even if it draws nothing.
        line.End();
    }
}

void Painter::Run(Words& line) {
    using Step = void (Painter::*)(Words&);
    // Built at the first call and then shared by all painters.
    static const std::map<std::string, Step, std::less<>> STEPS = {
        {"size", &Painter::ReadSize},
        {"cells", &Painter::ReadCells},
        {"cell", &Painter::ReadCell},
        {"flat", &Painter::ReadPlane<Plane::Flat>},
        {"left", &Painter::ReadPlane<Plane::Left>},
        {"right", &Painter::ReadPlane<Plane::Right>},
        {"only", &Painter::ReadOnly},
        {"repeat", &Painter::Repeat},
        {"do", &Painter::Do},
        {"put", &Painter::Put},
        {"part", &Painter::PutPart},
        {"write", &Painter::Write},
        {"strew", &Painter::Strew},
        {"rect", &Painter::Rect},
        {"oval", &Painter::Oval},
        {"line", &Painter::Line},
        {"dots", &Painter::Dots},
        {"tile", &Painter::Tile},
        {"box", &Painter::Box},
        {"roof", &Painter::Roof},
        {"recolor", &Painter::Recolor},
        {"shade", &Painter::Shade},
        {"outline", &Painter::Outline},
        {"turn", &Painter::Turn},
        {"enlarge", &Painter::Enlarge},
    };
    const std::string word = line.Text();
    const auto step = STEPS.find(word);
    if (step == STEPS.end()) line.Fail("\"" + word + "\" is no way to draw");
    // "do" may stand first because the drawing that it runs can set the size.
    const bool mayBegin = word == "size" || word == "cells" || word == "do";
    if (cellWidth_ == 0 && !mayBegin) line.Fail("the picture has no size yet");
    (this->*step->second)(line);
}

void Painter::Begin(int width, int height, const Words& line) {
    // ReadSize has kept to the limit already. The products of ReadCells and Enlarge can go beyond
    // it: 100 cells of 64 pixels are 6400.
    if (width > FARTHEST || height > FARTHEST) line.Fail("the picture is too large");
    raster_ = Raster(width, height);
}

void Painter::ReadSize(Words& line) {
    width_ = cellWidth_ = line.Number(1, FARTHEST);
    height_ = cellHeight_ = line.Number(1, FARTHEST);
    Begin(width_, height_, line);
}

void Painter::ReadCells(Words& line) {
    cellWidth_ = line.Number(1, FARTHEST);
    cellHeight_ = line.Number(1, FARTHEST);
    const int columns = line.Number(1, FARTHEST), rows = line.Number(1, FARTHEST);
    // Until a cell is chosen, the steps draw on the whole sheet. The cell size already holds for
    // Turn, Shade and Outline.
    width_ = cellWidth_ * columns;
    height_ = cellHeight_ * rows;
    Begin(width_, height_, line);
}

void Painter::ReadCell(Words& line) {
    const int columns = raster_.Width() / cellWidth_, cell = line.Number(0, columns * (raster_.Height() / cellHeight_) - 1);
    // Cells are counted row by row. With 4 columns of cells 16 wide and 20 high, cell 6 lies in
    // column 2 and row 1, so it begins at 32, 20.
    left_ = cell % columns * cellWidth_;
    top_ = cell / columns * cellHeight_;
    width_ = cellWidth_;
    height_ = cellHeight_;
    // A new cell starts without the origin, plane and letters that were set for the one before.
    originX_ = originY_ = 0;
    plane_ = Plane::Flat;
    only_.clear();
}

template <Painter::Plane PLANE>
void Painter::ReadPlane(Words& line) {
    plane_ = PLANE;
    // An origin that is left out becomes 0 and does not keep its old value.
    originX_ = line.HasMore() ? Coordinate(line) : 0;
    originY_ = line.HasMore() ? Coordinate(line) : 0;
}

void Painter::ReadOnly(Words& line) {
    // Without letters the limit is lifted, since Plot takes an empty only_ as no limit.
    only_ = line.HasMore() ? Letters(line) : "";
}

void Painter::Repeat(Words& line) {
    const int count = line.Number(0, FARTHEST), dx = Coordinate(line), dy = Coordinate(line);
    const int x = originX_, y = originY_;
    // The rest of the words is the step to repeat. Reading uses them up, so every round begins
    // with this copy.
    const Words step = line;
    while (line.HasMore()) line.Text(); // in case that it is never carried out
    for (int i = 0; i < count; ++i) {
        line = step;
        // Each origin is reckoned from the first one and not from the last, so that the rounding
        // does not add up. With dx = 1 on a slanted plane the slopes are 0, 0, 1, 1, while adding
        // Half(1) = 0 each time would never leave the row.
        originX_ = x + i * dx;
        originY_ = y + i * dy + Slope(i * dx);
        Run(line);
    }
    originX_ = x;
    originY_ = y;
}

void Painter::Do(Words& line) {
    const std::string name = line.Text();
    if (!drawings_.Has(name)) line.Fail("there is no drawing " + name);
    // The other drawing paints on this same raster, starting from this origin. It may change
    // origin, plane and letters, so they are put back afterwards. The cell is not: one that is
    // chosen inside stays chosen.
    const int x = originX_, y = originY_;
    const Plane plane = plane_;
    const std::string only = only_;
    ++depth_;
    Run(name, ReadArguments(line), line);
    --depth_;
    originX_ = x;
    originY_ = y;
    plane_ = plane;
    only_ = only;
}

void Painter::Put(Words& line) {
    const std::string name = line.Text();
    const int x = Coordinate(line), y = Coordinate(line);
    // These two words must stand before the values, because ReadArguments takes all that is left
    // and rejects a word without an equals sign.
    const bool isMirrored = line.Accept("mirror"), isFlipped = line.Accept("flip");
    PutRaster(Drawing(name, ReadArguments(line), line), x, y, isMirrored, isFlipped);
}

// A rectangle out of another drawing, and where it goes.
void Painter::PutPart(Words& line) {
    const std::string name = line.Text();
    const int left = Coordinate(line), top = Coordinate(line);
    const int width = line.Number(1, FARTHEST), height = line.Number(1, FARTHEST);
    const int x = Coordinate(line), y = Coordinate(line);
    const Raster& source = Drawing(name, ReadArguments(line), line);
    // The part is cut out first, so PutRaster can treat it like a whole picture and leave the
    // ground alone where it is empty.
    Raster part(width, height);
    for (int v = 0; v < height; ++v) {
        for (int u = 0; u < width; ++u) part.Set(u, v, source.Get(left + u, top + v));
    }
    PutRaster(part, x, y, false, false);
}

// A word in small capitals: the drawings glyph_A and so on give their shapes.
void Painter::Write(Words& line) {
    const std::string text = line.Text();
    int x = Coordinate(line);
    const int y = Coordinate(line);
    const char letter = Letter(line);
    for (const char character : text) {
        const Raster& glyph = Drawing(std::string("glyph_") + character, {}, line);
        for (int v = 0; v < glyph.Height(); ++v) {
            for (int u = 0; u < glyph.Width(); ++u) {
                // Only the shape of the glyph counts. Each pixel that is not empty gets the letter
                // of this step, whatever colour it has itself.
                if (glyph.Get(u, v) != Palette::NONE) Plot(x + u, y + v, letter);
            }
        }
        // One empty column separates the glyphs: three of them, each 3 wide, begin at x, x + 4 and
        // x + 8.
        x += glyph.Width() + 1;
    }
}

// Puts a small picture wherever chance leads and it lies wholly on the colour named. The same number gives the same places.
void Painter::Strew(Words& line) {
    const Raster& picture = Drawing(line.Text(), {}, line);
    // If there is too little room, the search ends after 50 tries for each picture asked for, and
    // fewer of them are put.
    const int count = line.Number(1, FARTHEST), mostTries = count * 50;
    const char ground = Letter(line);
    // A small generator of random numbers. Another one would strew the pictures that are there anew.
    std::uint32_t chance = static_cast<std::uint32_t>(line.Number(0, FARTHEST)) * 2654435761u + 1;
    const auto draw = [&chance](int limit) {
        chance = chance * 1664525u + 1013904223u;
        // The lowest 8 bits are dropped, since in a generator of this kind they repeat after a
        // short while.
        return static_cast<int>((chance >> 8) % static_cast<std::uint32_t>(limit));
    };
    const auto fits = [&](int left, int top) {
        // The ring of one pixel around the picture must be ground too: a picture of 3 by 2 needs 5
        // by 4 free pixels. This keeps pictures apart from each other and from other colours.
        for (int y = -1; y <= picture.Height(); ++y) {
            for (int x = -1; x <= picture.Width(); ++x) {
                if (raster_.Get(left + x, top + y) != ground) return false;
            }
        }
        return true;
    };
    for (int put = 0, tries = 0; put < count && tries < mostTries; ++tries) {
        const int x = left_ + draw(width_), y = top_ + draw(height_);
        if (!fits(x, y)) continue;
        for (int v = 0; v < picture.Height(); ++v) {
            for (int u = 0; u < picture.Width(); ++u) {
                // Written straight to the raster, in the coordinates that fits has tested. Plot
                // would add the origin and the slope and miss that place.
                if (picture.Get(u, v) != Palette::NONE) raster_.Set(x + u, y + v, picture.Get(u, v));
            }
        }
        ++put;
    }
}

// All at once: a colour that has been replaced is not replaced again.
void Painter::Recolor(Words& line) {
    std::vector<std::pair<std::string, std::string>> changes;
    while (line.HasMore()) {
        const std::string word = line.Text();
        // Without a ">" find gives npos, and npos + 1 wraps round to 0, so "red" would pass as a
        // change from red to red. Taking the smaller value cuts before the last letter and leaves
        // the second colour empty.
        const std::size_t sign = std::min(word.find('>'), word.size() - 1);
        const auto& [from, to] = changes.emplace_back(word.substr(0, sign), word.substr(sign + 1));
        // A single letter can only be changed into a letter, and a ramp only into a ramp.
        const bool isSameKind = (from.size() == 1) == (to.size() == 1);
        if (!isSameKind || !palette_.KnowsRampOrLetter(from) || !palette_.KnowsRampOrLetter(to))
            line.Fail("\"" + word + "\" are no two colours");
    }
    ForAll([&](int x, int y) {
        const char letter = raster_.Get(x, y);
        // The first change that alters the letter wins: with "a>b a>c" an a becomes b.
        for (const auto& [from, to] : changes) {
            const char replaced = palette_.Replace(letter, from, to);
            if (replaced != letter) return replaced;
        }
        return letter;
    });
}

void Painter::Rect(Words& line) {
    const int left = Coordinate(line), top = Coordinate(line), width = Coordinate(line), height = Coordinate(line);
    const char letter = Letter(line);
    for (int y = top; y < top + height; ++y) {
        for (int x = left; x < left + width; ++x) Plot(x, y, letter);
    }
}

void Painter::Oval(Words& line) {
    const int left = Coordinate(line), top = Coordinate(line), width = Coordinate(line), height = Coordinate(line);
    const char letter = Letter(line);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Twice the distance from the centre, which lies between two pixels if the width is
            // even: a width of 4 gives -3, -1, 1, 3. The condition is that of an ellipse,
            // multiplied out to stay in whole numbers. In an oval of 4 by 4 the corner gives 288,
            // which is more than 256, and is left out.
            const int dx = 2 * x + 1 - width, dy = 2 * y + 1 - height;
            if (dx * dx * height * height + dy * dy * width * width <= width * width * height * height)
                Plot(left + x, top + y, letter);
        }
    }
}

void Painter::Line(Words& line) {
    const int fromX = Coordinate(line), fromY = Coordinate(line), toX = Coordinate(line), toY = Coordinate(line);
    const char letter = Letter(line);
    // One pixel for each step along the longer direction, so the line has no gaps.
    const int steps = std::max(std::abs(toX - fromX), std::abs(toY - fromY));
    const auto between = [steps](int from, int to, int step) {
        // Rounds to the nearest pixel: one row in 4 steps gives 0 0 1 1 1. A line from a point to
        // itself has no steps and must not divide by them.
        return steps == 0 ? from : from + Half(2 * (to - from) * step / steps + 1);
    };
    for (int i = 0; i <= steps; ++i) Plot(between(fromX, toX, i), between(fromY, toY, i), letter);
}

void Painter::Dots(Words& line) {
    const char letter = Letter(line);
    while (line.HasMore()) {
        // x is read on its own first. C++ does not fix the order in which arguments are evaluated,
        // so two reads within one call could swap x and y.
        const int x = Coordinate(line);
        Plot(x, Coordinate(line), letter);
    }
}

void Painter::Tile(Words& line) {
    const int left = Coordinate(line), middle = Coordinate(line), a = line.Number(2, FARTHEST), b = line.Number(2, FARTHEST);
    const char letter = Letter(line);
    for (int column = 0; column < a + b; ++column) {
        const Span span = DiamondColumn(column, a, b);
        for (int y = span.top; y <= span.bottom; ++y) Plot(left + column, middle + y, letter);
    }
}

// The letter is the colour of the left face, which the light grazes; it falls on the top and leaves the right face dark.
void Painter::Box(Words& line) {
    const int left = Coordinate(line), middle = Coordinate(line), a = line.Number(2, FARTHEST), b = line.Number(2, FARTHEST);
    const int height = line.Number(0, FARTHEST);
    const char letter = Letter(line);
    const char top = palette_.Lighter(letter, 1), edge = palette_.Lighter(letter, 2), dark = palette_.Lighter(letter, -1);
    for (int column = 0; column < a + b; ++column) {
        const Span span = DiamondColumn(column, a, b);
        // The row in which the top meets the walls. With a = b = 4, height 3 and middle 10, column
        // 2 has the top in rows 6 and 7, the edge in row 8 and the wall in rows 9 to 11. Row 11 is
        // also where Tile would end for the same numbers.
        const int front = middle + span.bottom - height;
        for (int y = middle + span.top - height; y < front; ++y) Plot(left + column, y, top);
        Plot(left + column, front, column < a ? edge : top);
        for (int y = front + 1; y <= front + height; ++y) Plot(left + column, y, column < a ? letter : dark);
    }
}

// A gable roof whose ridge runs to the lower right: the slope with its rows of tiles, and the gable wall in its own colour.
void Painter::Roof(Words& line) {
    const int left = Coordinate(line), middle = Coordinate(line), a = line.Number(2, FARTHEST), b = line.Number(2, FARTHEST);
    const int height = line.Number(1, FARTHEST);
    const char letter = Letter(line), wall = Letter(line);
    const int half = b / 2, rowOfTiles = 3;
    // Climbs from 0 at the eaves to the full height at the ridge and falls again: b = 8 and height
    // = 6 give 0 1 3 4 6 4 3 1. As b is at least 2, half is not 0.
    const auto rise = [&](int step) { return height * std::min(step, b - step) / half; };
    const auto foot = [&](int column) { return middle + a / 2 - 1 - Half(column); };
    const auto edge = [&](int column) { return foot(column) - rise(column) - 1; }; // two rows high

    for (int column = 0; column < b; ++column) {
        // The gable is painted before the slope, so the slope covers it wherever they meet. Its
        // two upper rows are the dark border of the roof, and the rest is wall.
        for (int y = edge(column); y <= foot(column); ++y)
            Plot(left + a + column, y, y < edge(column) + 2 ? palette_.Lighter(letter, -1) : wall);
    }
    for (int column = 0; column < a + b - 1; ++column) {
        // Only steps whose place along the ridge, column - step, lies between 0 and a - 1 belong
        // to this column.
        const int first = std::max(0, column - a + 1), last = std::min(b - 1, column);
        int above = 0; // the highest row that the steps before have filled
        // Goes from the nearest step to the farthest. Each one paints only the rows above those
        // already filled, so what lies hidden behind a nearer step is not painted.
        for (int step = first; step <= last; ++step) {
            const bool isFar = step > half; // that slope shows where the roof is low, and lies in shade
            const int top = middle + Half(column - step) - Half(step) - rise(step);
            // The first step has no nearer one to join. On the near slope it paints at least one
            // row, and beyond column a it reaches down to the border of the gable so that no gap
            // remains. On the far slope it paints nothing.
            if (step == first) above = isFar ? top : std::max(top + 1, column < a ? top : edge(column - a));
            int light = isFar || step % rowOfTiles == 0 ? -1 : 0;
            // Set after the rows of tiles, because the ridge may fall on a multiple of 3, as with
            // b = 12, and must still be light.
            if (step == half) light = 1; // the ridge
            const char color = palette_.Lighter(letter, light);
            for (int y = top; y < above; ++y) Plot(left + column, y, color);
            above = std::min(above, top);
        }
    }
}

// A line around everything but shadows, in the colour named or in the darkest one of what it borders on.
void Painter::Outline(Words& line) {
    const char letter = line.HasMore() ? Letter(line) : Palette::NONE;
    // Neighbours are read from a copy. In the raster itself a pixel just painted would count as
    // solid, and the line would spread to the right and downwards.
    const Raster before = raster_;
    const auto isSolid = [](char pixel) { return pixel != Palette::NONE && pixel != Palette::SHADOW; };
    ForAll([&](int x, int y) {
        if (isSolid(before.Get(x, y))) return before.Get(x, y);
        // The order decides the colour if none is named: the pixel below comes first, then right,
        // left and above.
        const int sides[4][2] = {{0, 1}, {1, 0}, {-1, 0}, {0, -1}};
        for (const auto& side : sides) {
            const char neighbour = Beside(before, x, y, side[0], side[1]);
            if (isSolid(neighbour)) return letter != Palette::NONE ? letter : palette_.Darkest(neighbour);
        }
        return before.Get(x, y);
    });
}

// The light comes from the left: where a colour begins it is a step lighter, and where it ends a step darker; with "rim" only
// where the whole figure does.
void Painter::Shade(Words& line) {
    const std::string letters = Letters(line);
    const bool isRim = line.Accept("rim");
    const Raster before = raster_;
    const auto ends = [&](int x, int y, int dx) {
        const char beside = Beside(before, x, y, dx, 0);
        // Colours are compared by their darkest shade, so two shades of one ramp do not end each
        // other.
        return beside == Palette::NONE || (!isRim && palette_.Darkest(beside) != palette_.Darkest(before.Get(x, y)));
    };
    ForAll([&](int x, int y) {
        const char letter = before.Get(x, y);
        if (letters.find(letter) == std::string::npos) return letter;
        // The right side is asked first, so a part that is one pixel wide becomes darker and not
        // lighter.
        if (ends(x, y, 1)) return palette_.Lighter(letter, -1);
        return ends(x, y, -1) ? palette_.Lighter(letter, 1) : letter;
    });
}

// Mirrors every cell in its place.
void Painter::Turn(Words&) {
    const Raster before = raster_;
    // The start of the cell plus the distance from its other end: in cells of 16, pixel 18 takes
    // its colour from 16 + 15 - 2 = 29.
    ForAll([&](int x, int y) { return before.Get(x / cellWidth_ * cellWidth_ + cellWidth_ - 1 - x % cellWidth_, y); });
}

// For pictures that the game shows at a fraction of their size.
void Painter::Enlarge(Words& line) {
    const int scale = line.Number(2, 8);
    // Begin replaces the raster by a new one, so the old picture must be kept before. The cells
    // grow along with it, so their numbers stay the same.
    const Raster before = raster_;
    Begin(before.Width() * scale, before.Height() * scale, line);
    cellWidth_ *= scale;
    cellHeight_ *= scale;
    ForAll([&](int x, int y) { return before.Get(x / scale, y / scale); });
}

int Painter::Coordinate(Words& line) {
    return line.Number(-FARTHEST, FARTHEST);
}

char Painter::Letter(Words& line) {
    const std::string word = line.Text();
    if (word.size() != 1 || !palette_.Knows(word[0])) line.Fail("\"" + word + "\" is no colour");
    return word[0];
}

std::string Painter::Letters(Words& line) {
    const std::string letters = line.Text();
    palette_.Check(letters, line);
    return letters;
}

const Raster& Painter::Drawing(const std::string& name, const Arguments& arguments, const Words& line) const {
    // The depth goes along to the painter that may be started for the other drawing, so circles
    // across several painters are counted too.
    return drawings_.Get(name, arguments, line, depth_ + 1);
}

int Painter::Slope(int x) const {
    // On the left plane things sink to the right, on the right plane they rise: x = 4 lies 2 rows
    // lower or higher.
    if (plane_ == Plane::Flat) return 0;
    return plane_ == Plane::Left ? Half(x) : -Half(x);
}

void Painter::Plot(int x, int y, char letter) {
    // The slope must be taken before the origin is added to x, because Repeat has already put the
    // slope of its shift into originY_.
    y += originY_ + Slope(x);
    x += originX_;
    // Clipped while the point still counts from the corner of the cell, so nothing spills into the
    // cell beside it.
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return;
    x += left_;
    y += top_;
    const char ground = raster_.Get(x, y);
    if (!only_.empty() && only_.find(ground) == std::string::npos) return;
    // A shadow darkens what is painted by one step. On empty ground it stays a shadow, and a
    // second one on top does not deepen it.
    const bool isShadowed = letter == Palette::SHADOW && ground != Palette::NONE && ground != Palette::SHADOW;
    raster_.Set(x, y, isShadowed ? palette_.Lighter(ground, -1) : letter);
}

void Painter::PutRaster(const Raster& raster, int left, int top, bool isMirrored, bool isFlipped) {
    for (int y = 0; y < raster.Height(); ++y) {
        for (int x = 0; x < raster.Width(); ++x) {
            const char letter = raster.Get(isMirrored ? raster.Width() - 1 - x : x, isFlipped ? raster.Height() - 1 - y : y);
            // Through Plot a picture is slanted with the plane, column by column, and keeps to the
            // cell and to the letters allowed.
            if (letter != Palette::NONE) Plot(left + x, top + y, letter);
        }
    }
}

char Painter::Beside(const Raster& raster, int x, int y, int dx, int dy) const {
    const int sideX = x + dx, sideY = y + dy;
    // The signs are tested first because -1 / 16 is 0, which would pass as the first cell. A pixel
    // of another cell counts as empty, so the pictures of a sheet do not affect each other.
    const bool isSameCell =
        sideX >= 0 && sideY >= 0 && sideX / cellWidth_ == x / cellWidth_ && sideY / cellHeight_ == y / cellHeight_;
    return isSameCell ? raster.Get(sideX, sideY) : Palette::NONE;
}

template <class Change>
void Painter::ForAll(Change change) {
    // Writes in place, row by row. A change that looks at pixels other than its own must read them
    // from a copy made before.
    for (int y = 0; y < raster_.Height(); ++y) {
        for (int x = 0; x < raster_.Width(); ++x) raster_.Set(x, y, change(x, y));
    }
}

} // namespace lumistra::art
