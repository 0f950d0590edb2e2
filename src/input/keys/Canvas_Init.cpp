// The start of the canvas, and the question how fine the depth buffer is.

#include "app/IApplication.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "graphics/screen/Offscreen.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"

namespace lumistra {

namespace {

constexpr int COARSE = 16, FINE = 24; // bits of a depth buffer

// Draws 32 images over each other, each one row lower and in another colour than the last. Where two neighbouring rows are
// alike, an image got the depth of the one below it.
bool TellsNeighboursApart() {
    constexpr int SIDE = 32;
    const auto makeImage = [](int color) {
        const Ref<Image> image = Image::CreateImage(SIDE, SIDE);
        image->EraseColor(color);
        return image;
    };
    const Ref<Image> target = makeImage(Graphics::BLACK), even = makeImage(Graphics::RED), odd = makeImage(Graphics::LIME);
    Offscreen::Render(target, [&](Graphics& g, Offscreen& offscreen) {
        offscreen.Clear(Graphics::BLACK);
        for (int row = 0; row < SIDE; ++row) g.DrawImage(row % 2 == 0 ? even : odd, 0, static_cast<float>(row));
        return true;
    });
    bool isFine = true;
    for (int row = 1; row < SIDE; ++row) isFine &= target->GetPixel(SIDE / 2, row) != target->GetPixel(SIDE / 2, row - 1);
    for (const Ref<Image>& image : {target, even, odd}) image->Dispose();
    return isFine;
}

} // namespace

void Canvas::Init() {
    for (const char* word : {"戻る", "Back", "中止", "Cancel", "ｷｬﾝｾﾙ"}) RegistBackSoftLabel(word);
    for (const char* word : {"メニュー", "ﾒﾆｭｰ", "Menu"}) RegistMenuSoftLabel(word);
    InitJoystick();
    InitScreenCursor();
    SetScreenPointer(static_cast<float>(engine::Screen::Width() / 2), static_cast<float>(engine::Screen::Height() / 2));
    InitTouchEffect();
    keyStateSelectToAButton_ = Config::USE_FORMEDITOR || Config::FRAMEWORK;
    if (Config::HOST_EDITOR) editorPad_ = EditorPad::Load();
    UpdateAdMobView();
    if (const Ptr<IApplication> app = IApplication::GetCurrentApp()) app->RunOnUpdate(ProbeDepth);
}

void Canvas::ProbeDepth() {
    const bool mayBeFine = ZelunPlugin::SupportsDepth24() && !Config::LOWDEPTH_TEST;
    Offscreen::DepthBits = Graphics::DepthBits = mayBeFine ? FINE : COARSE;
    if (mayBeFine && !TellsNeighboursApart()) Offscreen::DepthBits = Graphics::DepthBits = COARSE;
}

} // namespace lumistra
