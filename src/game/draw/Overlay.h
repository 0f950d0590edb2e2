#pragma once
// What the scenes have in common that the simulation plays over a map view: where the view's edges are, when it is undisturbed,
// and where a tap skips them.

#include "world/tables/Names.h"

namespace lumistra {

// In units of the view; zeros without a window.
struct OverlayArea {
    int width = 0, height = 0;
    int side = 0; // what the soft keys cover at each side

    int Left() const { return side; }
    int Right() const { return width - side; }
};
OverlayArea GetOverlayArea();

bool IsMapViewAtRest(); // one is on top, in its main state

// A tap there, or within the margins, acts as the select key, which leads to the next mark of a scene.
struct TouchMargin {
    int left, right, top, bottom;
};
void AddSkipTouch(Graphics& g, int x, int y, int w, int h, const TouchMargin& margin);

} // namespace lumistra
