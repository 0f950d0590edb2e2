#pragma once
// For developers: a log that only their builds write, free memory and the time of sections of a frame.

#include <string_view>

namespace lumistra {
class Graphics;
} // namespace lumistra

namespace lumistra::Lib {

void Log(std::string_view str);
void Gc(); // a pause in which the system may tidy up
void ShowDialog(std::string_view str);

void MeasureMemory(int id = 0, std::string_view log = {}); // tells what has gone since the last mark with this id, from 0 to 9

void StartCalTime();
void CheckCalTime(std::string_view tag); // the end of a section, and the begin of the next one
void ShowCalTime(Graphics& g, int x, int y);

} // namespace lumistra::Lib
