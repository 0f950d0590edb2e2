#pragma once
// Dresses a person as the mayor for as long as the answer lives, and draws the mayor on stage.

#include "core/Ref.h"
#include "game/draw/Disguise.h"
#include "game/frame/WindowTools.h"

namespace lumistra {

Disguise DressAsMayor(GuestData& person);
void DrawMayor(Graphics& g, int x, int y, const Ref<GuestData>& person, const PersonPose& pose); // between two badges

} // namespace lumistra
