#pragma once
// Mostly for developers: a log that only their builds write, free memory, the time of sections of a frame, and steps that make
// up for slow machines.

#include "core/Ref.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace lumistra {
class Graphics;
class SubForm;
} // namespace lumistra

namespace lumistra::Lib {

void Log(std::string_view str = {});
inline void Log(std::int64_t val) {
    Log(std::to_string(val));
}
void Gc();                                          // a pause in which the system may tidy up
void ShowDialog(std::string_view str);              // an error, for the player
Ref<SubForm> CreateTutorial(std::string_view text); // an explanation, for the player

// Tells what has gone since the last mark with this id, from 0 to 9, and sets it anew. Without a text it only sets the mark.
void MeasureMemory(int id = 0, std::string_view log = {});

// Only in developers' builds
void StartCalTime();
void CheckCalTime(std::string_view tag);     // the end of a section, and the begin of the next one
void ShowCalTime(Graphics& g, int x, int y); // ends the present section, too

// A pace beside that of the game (UserData::pace), for loops of their own; up to four steps a frame.
void InitFpsBoost();
bool CheckFpsBoost(); // once a frame; whether the machine is slow
int GetFpsSkipNum();  // steps for this frame

} // namespace lumistra::Lib
