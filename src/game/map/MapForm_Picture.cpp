// The world is drawn at zoom 100 into a picture that is large enough for the smallest zoom; the screen shows the part of it that
// the zoom asks for. Under a window the last picture stays, unless the window leads to another shop or gives this one a new look.

#include "core/Finally.h"
#include "engine/DebugLog.h"
#include "game/draw/WindowDrawing.h"
#include "game/map/GameView.h"
#include "game/map/MapForm.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Offscreen.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/UserData.h"

#include <algorithm>
#include <utility>

namespace lumistra {

// --- Zoom

int MapForm::GetScaleMin() {
    constexpr int NARROW = 240;
    return GameView::GetInstance()->GetGameWidth() <= NARROW ? 60 : 75;
}

void MapForm::SetScale(int scale) {
    look_.scale_ = std::clamp(scale, GetScaleMin(), GetScaleMax());
    pinchScaleValue_ = look_.scale_;
    if (look_.scale_ == 100) pinchScaleValue_ += PINCH_DEAD_ZONE / 2;
    if (look_.scale_ > 100) pinchScaleValue_ += PINCH_DEAD_ZONE;
}

int MapForm::GetGameWidth() const {
    return GameView::GetInstance()->GetGameWidth() * 100 / look_.scale_;
}
int MapForm::GetGameHeight() const {
    return GameView::GetInstance()->GetGameHeight() * 100 / look_.scale_;
}

// --- The picture of the world

void MapForm::Init_offscreen() {
    if (offscreen_) return;
    const auto draw = [this](Graphics& g, Offscreen& offscreen) { return DynamicRender(g, offscreen); };
    const auto layout = [] {
        GameView& view = *GameView::GetInstance();
        const auto largest = [](int size) { return (size + GameView::EDGE) * 100 / GetScaleMin() + 1; };
        return Offscreen::Layout{largest(view.GetGameWidth()), largest(view.GetGameHeight()), Image::Format::ARGB32,
                                 Image::Filter::Point};
    };
    offscreen_ = Offscreen::CreateOffscreen(draw, nullptr, layout, 0, 1);
}
void MapForm::Dispose_offscreen() {
    if (const Ref<Offscreen> offscreen = std::exchange(offscreen_, nullptr)) offscreen->Dispose();
}

namespace {

// While the world is drawn, the view is as large as what it shows of the world.
class WorldView {
public:
    WorldView(MapViewState& look, int width, int height) : look_(look), width_(look.VIEW_W), height_(look.VIEW_H) {
        Set(width, height);
    }
    ~WorldView() { Set(width_, height_); }
    WorldView(const WorldView&) = delete;

private:
    void Set(int width, int height) {
        look_.VIEW_W = width;
        look_.VIEW_H = height;
        Camera::SetDrawCenter(0, 0, width, height);
    }
    MapViewState& look_;
    const int width_, height_;
};

} // namespace

bool MapForm::DynamicRender(Graphics& g, const Offscreen& offscreen) {
    if (!std::exchange(isPictureOld_, false) && !offscreen.IsEmpty() && !Active()) return false;
    const WorldView view(look_, GetGameWidth(), GetGameHeight());
    std::int32_t& quality = apdat_->system.Int(SystemSave::SYSSAVEI_QUALITY);
    const Changed drawn(quality, GetState() == own_.capture ? 1 : quality); // photos have the best one
    g.PushClipEnable(true); // parts of the world are cut off; a picture beside the screen knows no clips otherwise
    g.PushClip(0, 0, offscreen.GetWidth(), offscreen.GetHeight());
    try {
        DrawWorld(g);
    } catch (const std::exception&) {
        Log::Error("drawing the world", std::current_exception());
        engine::Failures::Report("drawing the world");
    }
    g.PopClip();
    g.PopClipEnable();
    return true;
}

// --- The screen

void MapForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (look_.scale_ < GetScaleMin()) SetScale(GetScaleMin());
    look_.VIEW_W = view_->GetGameWidth();
    look_.VIEW_H = view_->GetGameHeight();
    Camera::SetDrawCenter(0, 0, look_.VIEW_W, look_.VIEW_H);
    const int width = look_.VIEW_W + GameView::EDGE, height = look_.VIEW_H + GameView::EDGE;
    if (offscreen_)
        g.DrawScaledImage(offscreen_->GetImage(), 0, 0, width, height, 0, 0, width * 100 / look_.scale_,
                          height * 100 / look_.scale_);
    GameView::AddDelayTouches(g);
    DrawOverlay(g);
    AddCameraTouch(g);
}

// Above the bar at the bottom. Once it is held, a drag goes on wherever the finger moves.
void MapForm::AddCameraTouch(Graphics& g) {
    constexpr int WIDE = 1000, BAR = 20, HOLD = TouchOption::FLAG_TOP_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT;
    if (!WindowDrawing::IsTopForm(*this) || !Traits(look_.state_).takesTouches) return;
    if (view_->CheckFirstTouch(GameView::ID_CAMERA, 0))
        GameView::AddTouch(g, GameView::ID_CAMERA, -WIDE, -WIDE, 2 * WIDE, 2 * WIDE, 0, TouchOption::Drag(1, 1, HOLD));
    else
        GameView::AddTouch(g, GameView::ID_CAMERA, 0, 0, look_.VIEW_W, look_.VIEW_H - BAR, 0, TouchOption::Drag(1, 1));
}

} // namespace lumistra
