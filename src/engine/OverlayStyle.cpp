/*
 * Works out the overlay's words and measures anew at each call; the one thing kept is the function
 * from SetLanguage, which Word asks before it falls back on the device.
 */
#include "engine/OverlayStyle.h"

#include "engine/Device.h"
#include "engine/Screen.h"

#include <algorithm>
#include <cmath>

namespace lumistra::engine::overlay {

namespace {
bool (*isGameJapanese)() = nullptr;
}

void SetLanguage(bool (*isJapanese)()) {
    isGameJapanese = isJapanese;
}
std::string Word(const char* japanese, const char* english) {
    const bool isJapanese = isGameJapanese ? isGameJapanese() : Device::Language().starts_with("ja");
    return isJapanese ? japanese : english;
}

// The division drops the fraction: 1280 x 720 gives 720 / 240 = 3, and a side below 240 gives 0,
// which max lifts to 1.
float Scale() {
    constexpr int SMALLEST_SCREEN = 240;
    return static_cast<float>(std::max(1, std::min(Screen::Width(), Screen::Height()) / SMALLEST_SCREEN));
}

// The proportional font suits both languages.
TextStyle StyleOf(float size, const ColorF& color) {
    return {FontFace::Find("Fonts/default-en"), ToInt(size), FontStyle::Normal, color};
}

float Width(const std::vector<std::string_view>& lines, const TextStyle& style) {
    float width = 0;
    for (const std::string_view line : lines) width = std::max(width, Gui::TextWidth(line, style));
    return width;
}

// Rounded down to a whole number: start 0, room 200 and length 55 give 72.
float Centered(float start, float room, float length) {
    return std::floor(start + (room - length) / 2);
}

} // namespace lumistra::engine::overlay
