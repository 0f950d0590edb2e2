#pragma once
// Green light around the chosen one of several pictures.

#include "game/frame/WindowTools.h"

namespace lumistra {

inline void DrawChoiceRing(Graphics& g, int x, int y, int width, int height) {
    int in = 0;
    for (const int color : {0x64C93D, 0xA7FF4E, 0xD8FFAE, 0xA7FF4E, 0x64C93D}) {
        WindowTools::OutlineBox(g, x + in, y + in, width - 2 * in, height - 2 * in, color);
        ++in;
    }
}

} // namespace lumistra
