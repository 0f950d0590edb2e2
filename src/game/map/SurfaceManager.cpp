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

constexpr int VIEW_SIZE = 240; // units that the picture has at least in each direction

int ToPixels(float scaleRatio, int units) {
    return ToInt(scaleRatio * static_cast<float>(units) / 100 + 0.01f);
}

// Earlier systems than the tenth need to be asked for the whole screen.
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
    try {
        const JarInflater jar(AssetReader::GetSharedData("system.dat"));
        GameView::Load(jar);
        GamePad::Load(jar);
    } catch (const std::exception&) {
        Log::Error("the pictures of the pad", std::current_exception());
    }
}
SurfaceManager::~SurfaceManager() = default;

void SurfaceManager::Setup() {
    Canvas::GetInstance().SetSurfaceManager(std::make_unique<SurfaceManager>());
}

// What the pad gets depends on the room that a square picture leaves: nothing but keys over the picture, a strip of soft keys,
// or as much as the player wants.
void SurfaceManager::AdjustSurfaceLayout() {
    if (FormManagerBase::GetInstance()->GetFormsNum() == 0) return;
    Config::ADMOB_ENABLE = Offers::Adverts() && !FormManagerBase::GetInstance()->IsCapturing();
    Canvas::GetInstance().UpdateAdMobView();
    const IApplication& app = *IApplication::GetCurrentApp();
    const int width = Canvas::GetWidth(), height = Canvas::GetHeight();
    const float autoRatio = app.GetScaleRatio(true);
    pad_->SetScaleRatio(autoRatio * 240 / 320);
    view_->SetScaleRatio(app.GetScaleRatio(false));

    const bool isTurned =
        wide_ ? (app.IsSide() ? width > height : width < height) : (app.IsSide() ? width < height : width > height);
    const int across = isTurned ? height : width, along = isTurned ? width : height;
    const int room = along - ToPixels(view_->GetScaleRatio(), VIEW_SIZE);
    const auto padPixels = [this](int units) { return ToPixels(pad_->GetScaleRatio(), units); };
    const int full = padPixels(GamePad::SIZE_FULL + MyConfig::PAD_AD_OFF_H), least = padPixels(GamePad::SIZE_PLAIN_MIN);
    int strip = 0;
    if (room < least) {
        pad_->SetMode(GamePad::MODE_OVERLAP);
    } else {
        const int wanted = AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_PADMODE);
        pad_->SetMode(room < full ? GamePad::MODE_PLAIN : wanted);
        // Lower in wide windows.
        constexpr int NARROW = 55, STEPS = 10, LOW = 65;
        const int plain =
            Graph::Easing(padPixels(GamePad::SIZE_PLAIN), padPixels(LOW), STEPS, DivOrZero(across * 100, along) - NARROW, 0);
        strip = pad_->GetMode() == GamePad::MODE_FULL ? full : std::min(room - Canvas::GetStatusBarHeight(), plain);
    }
    const bool wantsFullscreen = pad_->GetMode() == GamePad::MODE_OVERLAP && IsOldSystem();
    if (Canvas::IsFullscreen() != wantsFullscreen) Canvas::Fullscreen(wantsFullscreen);

    if (pad_->GetMode() == GamePad::MODE_OVERLAP) {
        Place(*view_, {0, 0, width, height});
    } else {
        const int free = height - strip, limit = layoutMode_ ? ToPixels(view_->GetScaleRatio(), (*app.GetViewport())[1]) : 0;
        const int viewWidth = ToPixels(view_->GetScaleRatio(), VIEW_SIZE), viewHeight = free > limit && limit > 0 ? limit : free;
        Place(*view_, {(width - viewWidth) / 2, std::max(free - viewHeight, 0), viewWidth, viewHeight});
    }
    Place(*pad_, {0, 0, width, height});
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
