#include "services/DisplayMetrics.h"

#include "engine/Screen.h"

namespace lumistra {

void DisplayMetrics::Update() {
    Density = ScaledDensity = XDPI = YDPI = 1.6f;
    DensityDPI = 240;
    WidthPixels = engine::Screen::Width();
    HeightPixels = engine::Screen::Height();
}

} // namespace lumistra
