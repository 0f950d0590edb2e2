#pragma once
// Saves the game without being asked. A failure is told and the save is tried again later; play goes on.

namespace lumistra {

void AutoSave();

} // namespace lumistra
