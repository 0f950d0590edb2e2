#pragma once
// A picture that shows what the engine can draw, as long as there is no game to start. The arrow keys, the mouse and fingers
// move a lantern; Escape asks whether to end.

#include "engine/Host.h"
#include "engine/RenderTexture.h"

namespace lumistra::engine {

class TestCard : public IHost {
public:
    void OnCreated() override;
    void OnFrame() override;
    void OnGuiEvent(GuiEvent event) override;

private:
    void DrawPictures(float left, float top, float unit) const;
    void DrawDialog(const BoxF& place) const;

    Ref<Texture> lantern_;
    Ref<RenderTexture> dialog_;
    float x_ = 0.94f, y_ = 0.92f; // of the moving lantern, as a part of the screen
};

} // namespace lumistra::engine
