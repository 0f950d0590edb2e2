#pragma once
// Saves the game without being asked. A failure is told and the save is tried again later; play goes on.

namespace lumistra {

void AutoSave();
void KeepForNextGame(); // what a new game may take over; where this fails, that is all

} // namespace lumistra
