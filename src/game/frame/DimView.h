#pragma once
// The ground of menus that leave the shop in sight.

#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"

namespace lumistra {

// Darkens the whole view, unless the player prefers speed to fine pictures.
inline void DimView(Graphics& g) {
    constexpr int DIM = 0x3C000000;
    if (AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_QUALITY) != 1) return;
    GameView& view = *GameView::GetInstance();
    g.PushOrigin(0, 0, false);
    g.FillRect(0, 0, view.GetGameWidth() + GameView::EDGE, view.GetGameHeight() + GameView::EDGE, DIM);
    g.PopOrigin();
}

} // namespace lumistra
