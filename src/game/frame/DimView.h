#pragma once
// Darkness over the view, as the ground of menus that leave the shop in sight, and over what cannot be chosen.

#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"

namespace lumistra {

inline void DimView(Graphics& g) {
    constexpr int DIM = 0x3C000000;
    if (!AppData::GetInstance().system.HasFinePictures()) return;
    GameView& view = *GameView::GetInstance();
    g.PushOrigin(0, 0);
    g.FillRect(0, 0, view.GetGameWidth() + GameView::EDGE, view.GetGameHeight() + GameView::EDGE, DIM);
    g.PopOrigin();
}

// A darkness of 0 leaves the box as it is, 255 makes it black.
inline void DimBox(Graphics& g, int x, int y, int width, int height, int darkness) {
    g.SetRenderMode(Graphics::OP_ADD, darkness, 255 - darkness);
    g.FillRect(x, y, width, height, Graphics::BLACK);
    g.SetRenderMode();
}

} // namespace lumistra
