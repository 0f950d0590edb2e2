#pragma once
// Saves the game without being asked. A failure is told and the save is tried again later; play goes on.

namespace lumistra {

void AutoSave();
// For whoever leaves while the game tells something, which has to come again: the game as it was before.
void KeepMoment();      // in memory
void SaveMoment();      // unless something was saved since
void KeepForNextGame(); // what a new game may take over; where this fails, that is all

} // namespace lumistra
