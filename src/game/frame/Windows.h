#pragma once
// The rules know no screens: they tell the stage what the player is to see (world/events/Stage.h), and here it gets its windows.

namespace lumistra {

// Whatever the stage is told from now on shows in windows.
void ShowStageInWindows();

} // namespace lumistra
