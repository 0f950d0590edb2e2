#pragma once
// Saves the game without being asked.

namespace lumistra {

void AutoSave(); // a failure is told and the save is tried again later; play goes on

// While a talk or notice is open the game cannot be saved: it would not come again. For a player who leaves then, the game is
// kept as it was before.
void KeepMoment(); // in memory
void SaveMoment(); // unless something was saved since

void KeepForNextGame(); // what a new game may take over; a failure is only logged

} // namespace lumistra
