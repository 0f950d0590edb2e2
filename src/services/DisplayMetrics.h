#pragma once
// The physical figures of the screen, refreshed now and then and after every change of its size.

namespace lumistra {

class DisplayMetrics {
public:
    inline static constinit float Density = 1.6f, ScaledDensity = 1.6f, XDPI = 1.6f, YDPI = 1.6f;
    inline static constinit int DensityDPI = 240, WidthPixels = 0, HeightPixels = 0;

    static void Update();
};

} // namespace lumistra
