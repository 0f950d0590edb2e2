#pragma once
// What leads from one view to the other. The caller pushes it.

#include "core/Ref.h"
#include "world/tables/Names.h"

namespace lumistra {

// The town goes black, or comes back.
Ref<SubForm> MakeTownFadeOut(int frames);
Ref<SubForm> MakeTownFadeIn(int frames);

// The floor or the town becomes the current view and begins in this state, a GameForm::STATE_ or TownForm::STATE_.
Ref<SubForm> MakeChangeToFloor(int state = 0);
Ref<SubForm> MakeChangeToTown(int state = 0);

} // namespace lumistra
