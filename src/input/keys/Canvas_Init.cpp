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

void Canvas::Init() {
    for (const char* word : {"戻る", "Back", "中止", "Cancel", "ｷｬﾝｾﾙ"}) RegistBackSoftLabel(word);
    for (const char* word : {"メニュー", "ﾒﾆｭｰ", "Menu"}) RegistMenuSoftLabel(word);
    InitJoystick();
    SetScreenPointer(static_cast<float>(engine::Screen::Width() / 2), static_cast<float>(engine::Screen::Height() / 2));
    UpdateAdMobView();
    if (const Ptr<IApplication> app = IApplication::GetCurrentApp()) app->RunOnUpdate(ProbeDepth);
}

void Canvas::ProbeDepth() {}

} // namespace lumistra
