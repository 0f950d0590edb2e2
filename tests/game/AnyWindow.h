#pragma once
// Windows by their numbers, without playing up to them. What they show is taken from the game that runs.

#include "core/Ref.h"
#include "game/frame/SubForm.h"

namespace lumistra::test {

Ref<SubForm> MakeAnyWindow(int type); // the caller pushes it
void GoToShopFloor();                 // closes all windows, and whatever comes instead of the shop floor

} // namespace lumistra::test
