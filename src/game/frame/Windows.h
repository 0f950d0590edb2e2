#pragma once

namespace lumistra {

// From now on whatever the rules tell the stage shows in windows.
void ShowStageInWindows();

} // namespace lumistra
