#include "game/map/SurfaceManager.h"

#include "app/IApplication.h"
#include "base/Graph.h"
#include "base/StringUtil.h"
#include "core/IntMath.h"
#include "game/frame/FormManager.h"
#include "game/map/GamePad.h"
#include "game/map/GameView.h"
#include "game/map/TouchEffect.h"
#include "game/service/Offers.h"
#include "graphics/screen/Canvas.h"
#include "native/ZelunPlugin.h"
#include "services/AssetReader.h"
#include "services/Config.h"
#include "services/JarInflater.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/MyConfig.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int PAD_WIDTH = 320; // units of the pad, whose sheets are finer

int ToPixels(float scaleRatio, int units) {
    return ToInt(scaleRatio * static_cast<float>(units) / 100 + 0.01f);
}

// Earlier systems than the tenth need to be asked for the whole screen. The release "9.1" counts as 910.
bool IsOldSystem() {
    constexpr int TENTH = 1000;
    int release = 0, weight = 100;
    for (const std::int32_t part : util::StringUtil::SplitIntegers(ZelunPlugin::GetReleaseNumber(), ".")) {
        release += part * weight;
        weight /= 10;
    }
    return release < TENTH;
}

} // namespace

SurfaceManager::SurfaceManager() {
    auto view = std::make_unique<GameView>();
    auto pad = std::make_unique<GamePad>();
    view_ = view;
    pad_ = pad;
    GetSurfaceList().push_back(std::move(view)); // first: the pad is drawn over it
    GetSurfaceList().push_back(std::move(pad));
    const IApplication& app = *IApplication::GetCurrentApp();
    wide_ = app.IsSide() ? app.GetWidth() < app.GetHeight() : app.GetWidth() > app.GetHeight();
    Log::ErrorOnFailure("the pictures of the pad", [] {
        const JarInflater jar(AssetReader::GetSharedData("system.dat"));
        GameView::Load(jar);
        GamePad::Load(jar);
    });
}

void SurfaceManager::Setup() {
    Canvas::GetInstance().SetSurfaceManager(std::make_unique<SurfaceManager>());
}

void SurfaceManager::AdjustSurfaceLayout() {
    if (FormManagerBase::GetInstance()->GetFormsNum() == 0) return;
    Config::ADMOB_ENABLE = Offers::Adverts() && !FormManagerBase::GetInstance()->IsCapturing();
    Canvas::GetInstance().UpdateAdMobView();
    const IApplication& app = *IApplication::GetCurrentApp();
    pad_->SetScaleRatio(app.GetScaleRatio(true) * VIEW_SIZE / PAD_WIDTH);
    view_->SetScaleRatio(app.GetScaleRatio(false));
    const int width = Canvas::GetWidth(), height = Canvas::GetHeight(), strip = ChoosePad(width, height);
    const bool isOverView = pad_->GetMode() == GamePad::MODE_OVERLAP, wantsFullscreen = isOverView && IsOldSystem();
    if (Canvas::IsFullscreen() != wantsFullscreen) Canvas::Fullscreen(wantsFullscreen);
    Place(*view_, isOverView ? Box{0, 0, width, height} : AbovePad(width, height - strip));
    Place(*pad_, {0, 0, width, height});
}

// What the pad gets depends on the room that a square picture leaves: nothing but keys over the picture, a strip of soft keys,
// or as much as the player wants.
int SurfaceManager::ChoosePad(int width, int height) {
    // Where the orientation contradicted the shape at the start, it means the opposite.
    const bool isTall = wide_ == IApplication::GetCurrentApp()->IsSide();
    const auto [shorter, longer] = std::minmax({width, height});
    const int trueHeight = isTall ? longer : shorter, trueWidth = isTall ? shorter : longer;
    const auto padPixels = [this](int units) { return ToPixels(pad_->GetScaleRatio(), units); };
    const int room = trueHeight - ToPixels(view_->GetScaleRatio(), VIEW_SIZE),
              full = padPixels(GamePad::SIZE_FULL + MyConfig::PAD_AD_OFF_H);
    if (room < padPixels(GamePad::SIZE_PLAIN_MIN)) {
        pad_->SetMode(GamePad::MODE_OVERLAP);
        return 0;
    }
    pad_->SetMode(room < full ? GamePad::MODE_PLAIN : AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_PADMODE));
    if (pad_->GetMode() == GamePad::MODE_FULL) return full;
    // The strip gets lower, down to LOW units, as the width grows from NARROW percent of the height by STEPS.
    constexpr int NARROW = 55, STEPS = 10, LOW = 65;
    const int plain =
        Graph::Easing(padPixels(GamePad::SIZE_PLAIN), padPixels(LOW), STEPS, DivOrZero(trueWidth * 100, trueHeight) - NARROW, 0);
    return std::min(room - Canvas::GetStatusBarHeight(), plain);
}

// In the middle, and down to the strip of the pad.
Box SurfaceManager::AbovePad(int width, int free) const {
    const float ratio = view_->GetScaleRatio();
    const int limit = layoutMode_ ? ToPixels(ratio, (*IApplication::GetCurrentApp()->GetViewport())[1]) : 0;
    const int viewWidth = ToPixels(ratio, VIEW_SIZE), viewHeight = limit > 0 ? std::min(free, limit) : free;
    return {(width - viewWidth) / 2, std::max(free - viewHeight, 0), viewWidth, viewHeight};
}

// A surface of another size has other places for what is glowing.
void SurfaceManager::Place(SurfaceBase& surface, const Box& place) {
    const bool isResized = surface.GetWidth() != place.width || surface.GetHeight() != place.height;
    surface.SetLocation(place.x, place.y);
    surface.SetSize(place.width, place.height);
    if (isResized) TouchEffectManager::GetInstance().RemoveSurface(&surface);
}

void SurfaceManager::Draw(Graphics& g) {
    SurfaceManagerBase::Draw(g);
    TouchEffectManager::GetInstance().Draw(g);
    TouchEffectManager::GetInstance().Frame();
}
void SurfaceManager::DrawComponents(Graphics& g) {
    if (pad_->visibleTouchRange_ && (pad_->IsTouch() || view_->IsTouch())) SurfaceManagerBase::DrawComponents(g);
}

} // namespace lumistra
