#pragma once
// Dresses a person as the mayor for as long as the answer lives, and draws the mayor on stage.

#include "core/Ref.h"
#include "game/draw/Disguise.h"
#include "game/frame/WindowTools.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

namespace lumistra {

inline Disguise DressAsMayor(GuestData& person) {
    const Mayor::Term& mayor = UserData::GetInstance().mayor.mayor_;
    return Disguise(person, mayor.face, mayor.body, mayor.gender);
}

// Between two badges (WindowTools_Figures.cpp).
void DrawMayor(Graphics& g, int x, int y, const Ref<GuestData>& person, const PersonPose& pose);

} // namespace lumistra
