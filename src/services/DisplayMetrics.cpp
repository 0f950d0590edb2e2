#include "services/DisplayMetrics.h"

#include "engine/Screen.h"

namespace lumistra {

void DisplayMetrics::Update() {
    WidthPixels = engine::Screen::Width();
    HeightPixels = engine::Screen::Height();
}

} // namespace lumistra
