#pragma once
// A small picture that TextLayout draws within a line of text. Its measures are those of a text of size 12 and grow with the
// text.

#include "core/Ref.h"
#include "graphics/context/Matrix.h"

#include <algorithm>
#include <string>
#include <utility>

namespace lumistra {

class Seb;

struct Pictograph {
    static constexpr int ANIMATED = -1;

    Pictograph(std::string key, Ref<lumistra::Seb> seb, int frame, int wait, int x, int y, int margin, int scale,
               bool enableColor)
        : Key(std::move(key)), Seb(std::move(seb)), Frame(frame), Wait(std::max(wait, 1)), X(x), Y(y), Margin(margin),
          Scale(scale), EnableColor(enableColor) {}

    std::string Key;
    Ref<lumistra::Seb> Seb;
    int Frame; // or ANIMATED: the next one after so many draws
    int Wait;
    int X, Y;
    int Margin; // behind it
    Matrix Transform;
    int Scale;        // percent
    bool EnableColor; // it takes the colour of the text
};

} // namespace lumistra
