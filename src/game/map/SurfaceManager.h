#pragma once
// The two surfaces of the game: the picture, and around or over it the pad with the soft keys. Lays them out for every shape of
// the window and draws them, with the glow of touches on top.

#include "core/Ref.h"
#include "input/surface/SurfaceManagerBase.h"

namespace lumistra {

class GamePad;
class GameView;

class SurfaceManager : public SurfaceManagerBase {
public:
    static constexpr int VIEW_SIZE = 240; // units that the picture has at least in each direction

    SurfaceManager();
    static void Setup(); // gives the canvas its surfaces

    void Draw(Graphics& g) override;
    void DrawComponents(Graphics& g) override;

    // The height of the picture follows the viewport.
    void SetLayoutMode(bool enable) { layoutMode_ = enable; }
    bool IsLayoutMode() const { return layoutMode_; }

protected:
    void AdjustSurfaceLayout() override;

private:
    int ChoosePad(int width, int height); // answers the height of its strip
    Box AbovePad(int width, int free) const;
    static void Place(SurfaceBase& surface, const Box& place);

    Ptr<GameView> view_;
    Ptr<GamePad> pad_;
    bool wide_ = false; // at the start the orientation contradicted the shape of the window
    bool layoutMode_ = false;
};

} // namespace lumistra
