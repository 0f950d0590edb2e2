#pragma once
// The physical figures of the screen. The densities are the same on every machine; the size is refreshed now and then and
// after every change.

#include "engine/Screen.h"

namespace lumistra {

class DisplayMetrics {
public:
    static constexpr float Density = 1.6f, ScaledDensity = 1.6f, XDPI = 1.6f, YDPI = 1.6f;
    static constexpr int DensityDPI = 240;
    inline static constinit int WidthPixels = 0, HeightPixels = 0;

    static void Update() {
        WidthPixels = engine::Screen::Width();
        HeightPixels = engine::Screen::Height();
    }
};

} // namespace lumistra
