// Photo mode: the world at the best quality, without the windows. Taking a photo hides the prompt for a moment and saves the
// game; nothing is shared any more.

#include "app/ResourceManager.h"
#include "core/Rgb.h"
#include "game/draw/PictureSets.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/frame/WindowTools.h"
#include "game/map/GameView.h"
#include "game/map/MapForm.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "services/SNSShareUtil.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/MyConfig.h"

namespace lumistra {

// Entering photo mode clears the flag and switches to the view's own capture state, whose steps
// poll StepCapture until select or the back key arrives. Select starts the share, and its callback
// returns to the main state; the back key returns there directly. The flag captured_ ties steps
// and drawing together: while it is set, no key is read and no prompt drawn.
void MapForm::CaptureMode() {
    captured_ = false;
    ChangeState(own_.capture);
}

MapForm::Next MapForm::StepCapture() {
    if (captured_) return Next::Common;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT))
        Capture();
    else if (Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU))
        FinishCapture();
    return Next::Common;
}

void MapForm::Capture() {
    // Set before the call, because the callback clears it; set afterwards, it would stay true if
    // the callback had already run.
    captured_ = true;
    SNSShareUtil::ShareScreenshot(LT("ルミナ通りSPでステキなお店をつくっているんだよ\n#オムヴァラ\n"), MyConfig::GetShareUrl(),
                                  [this] {
                                      // Leaves photo mode first, so the save window opens over the
                                      // main state.
                                      FinishCapture();
                                      Screens::Push(SubForm::Make(SubForm::TYPE_SAVE));
                                  });
}
void MapForm::FinishCapture() {
    captured_ = false;
    ChangeState(STATE_MAIN);
    formMan_->DrawAllForms();
}

void MapForm::DrawCapturePrompt(Graphics& g) {
    constexpr int BUTTON = 1, LIT = 1, BELOW = 12, INK = Rgb(0x1414FF);
    // This also leaves out the button's touch area.
    if (captured_) return;
    const ResourceManager& pictures = *PictureSets::GetInstance().resFreePlay_;
    const Rect size = pictures.seb[BUTTON]->GetBoundingRect(0);
    // In a view 240 by 320, a button 100 by 40 lands at x 70, y 268.
    const int middle = view_->GetGameWidth() / 2, x = middle - size.Width / 2, y = view_->GetGameHeight() - size.Height - BELOW;
    pictures.DrawSeb(g, x, y, BUTTON, LIT);
    g.DrawString("撮影", middle, y + size.Height / 2, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, INK);
    AddTouch(g, {x, y, size.Width, size.Height}, Click(Canvas::KEYID_SELECT, false, true));
    const auto say = [&](std::string_view text, int top) {
        WindowTools::DrawStringBold_colorAndFontSize(g, text, middle, top, WindowTools::SC_WINDOW_WHITE,
                                                     WindowTools::SC_WINDOW_BLACK, 11, WindowTools::CENTERED);
    };
    say("店内の写真を撮って", 49);
    say("SNSでシェアしよう!", 63);
}

} // namespace lumistra
