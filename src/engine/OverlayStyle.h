#pragma once
// What dialogs, text entry and notices have in common: language, colours, font, and measures that grow with the screen.

#include "engine/Gui.h"

#include <string>
#include <string_view>
#include <vector>

namespace lumistra::engine::overlay {

constexpr ColorF INK{0.1f, 0.1f, 0.12f, 1}, PAPER{0.96f, 0.96f, 0.94f, 1}, WHITE{1, 1, 1, 1}, GRAY{0.7f, 0.7f, 0.7f, 1};

constexpr int TEXT_SIZE = 12;
constexpr float TEXT_LINE = 16, TEXT_WIDTH = 200; // the distance of lines, and their room

// The game knows which language its player has chosen. Without it the overlay speaks as the device does.
void SetLanguage(bool (*isJapanese)());
std::string Word(const char* japanese, const char* english);

// Measures are pixels on a screen whose shorter side has 240 to 479, and whole multiples of them on a larger one.
float Scale();
TextStyle StyleOf(float size, const ColorF& color);

float Width(const std::vector<std::string_view>& lines, const TextStyle& style);
// Where something begins that lies in the middle of a room.
float Centered(float start, float room, float length);

} // namespace lumistra::engine::overlay
