// Fingers on the world: they move the cursor, drag the camera, change the zoom and tap. Also the touch values that both views
// answer.

#include "game/frame/Screens.h"
#include "game/map/CameraControl.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/MapHud.h"
#include "game/map/TouchEffect.h"
#include "game/map/TownForm.h"
#include "graphics/screen/Canvas.h"
#include "world/UserData.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra {

namespace {

// The mark that was touched swells and fades around its middle.
void AddMarkEffect(GameView& view, const TouchComponent& mark) {
    // DrawCloseMark puts the mark's area at right - 37 and 48. Another 17 on both gives right - 20
    // and 65, the point at which it paints the picture.
    constexpr int HALF = 17; // of the closing mark, which was painted from its corner
    if (mark.id == GameView::ID_BUILD_SELECTMARK)
        view.AddEffect(TouchEffect::ID_BUILD_SELECTMARK, view.buildSelectMark_.x, view.buildSelectMark_.y, -1, &mark);
    else
        view.AddEffect(TouchEffect::ID_BUILD_CLOSEMARK, mark.paintX + HALF, mark.paintY + HALF, -1, &mark);
}

} // namespace

bool MapForm::OnTouchEvent(TouchEvent& e) {
    switch (e.component->id) {
    case GameView::ID_CAMERA: OnTouchCamera(e); return false;
    case GameView::ID_BUILD_SELECTMARK:
    case GameView::ID_BUILD_CLOSEMARK:
        if (e.type == TouchEvent::TYPE_CLICK) AddMarkEffect(*view_, *e.component);
        return true;
    case GameView::ID_TOPBAR: // not used by this game, where the clock sets VALUE_MAPINDEX_TOPBAR
        if (e.type == TouchEvent::TYPE_CLICK) GoAround(1);
        return true;
    default: return true;
    }
}

// --- The camera's area

ScreenPoint MapForm::TouchedWorld(const TouchEvent& e) const {
    // The distance from the middle of the view is divided by the zoom in percent: at a scale of
    // 200, a finger 40 to the right of the middle lies 20 to the right of the camera. y is
    // subtracted, as it grows downwards on the screen and upwards in the world.
    return {ToInt(Camera::camera_pos.x_) + (e.x - view_->GetGameWidth() / 2) * 100 / look_.scale_,
            ToInt(Camera::camera_pos.y_) - (e.y - view_->GetGameHeight() / 2) * 100 / look_.scale_};
}
ScreenPoint MapForm::ToWorldSize(int x, int y) const {
    return {x * 100 / look_.scale_, y * 100 / look_.scale_};
}

void MapForm::OnTouchCamera(TouchEvent& e) {
    // This changes the event itself, so the handlers below see the lifted point.
    e.y += TouchLift();
    switch (e.type) {
    case TouchEvent::TYPE_DOWN: OnDown(e); break;
    case TouchEvent::TYPE_UP: OnUp(); break;
    case TouchEvent::TYPE_GRID_DRAG: OnDrag(e); break;
    case TouchEvent::TYPE_PINCH: OnPinch(e.pinch); break;
    case TouchEvent::TYPE_CLICK:
        if (udat_->camera.ChOpenInfoWindow()) {
            canvas_->KeyClick(Canvas::KEY_SELECT);
        } else {
            udat_->camera.cursorCnt_ = 0;
            if (!HasDragged()) OnTap(TouchedWorld(e));
        }
        break;
    default: break;
    }
}

void MapForm::OnDown(const TouchEvent& e) {
    lastDrag_.reset();
    look_.touchCameraSpeed_ = Vector3D();
    touchDragCamera_ = true;
    touchBuildDrag_ = false;
    buildLock_ = true;
    downPoint_ = {e.x, e.y};
    // Both starting points stay fixed for the whole drag. OnDrag reckons from them and not from
    // its previous step, so rounding doesn't add up.
    touchStart_ = ToWorldSize(e.x, e.y);
    cameraStart_ = Camera::ToScreenPoint(Camera::camera_pos);
    OnTouchDown(TouchedWorld(e));
}

// The camera goes on as the finger moved last, however long that is ago, and slows down.
void MapForm::OnUp() {
    udat_->camera.cursorCnt_ = 0;
    // Asked first, because lastDrag_ is empty until OnDrag has got past its dead zone. After a
    // pinch touchDragCamera_ is false and the camera gets no speed.
    if (!HasDragged() || !touchDragCamera_) return;
    look_.touchCameraSpeed_ = Vector3D(-lastDrag_->x, 0, -lastDrag_->y);
    look_.touchCameraDecimal_ = Vector3D();
}

void MapForm::OnDrag(const TouchEvent& e) {
    constexpr int DEAD_ZONE = 3;
    if (view_->Last().GetPointerCount() > 1) return;
    // Up to 3 in both directions the finger counts as still, and lastDrag_ stays empty. The first
    // move of 4 opens the lock until the next touch, so coming back to the start doesn't stop the
    // drag.
    if (buildLock_ && std::abs(downPoint_.x - e.x) <= DEAD_ZONE && std::abs(downPoint_.y - e.y) <= DEAD_ZONE) return;
    buildLock_ = false;
    if (touchDragCamera_) {
        const ScreenPoint touched = ToWorldSize(e.x, e.y);
        udat_->camera.cursorCnt_ = Camera::CURSOR_MAX;
        CameraControl::StopFollowing(udat_->camera);
        // The world sticks to the finger. At a scale of 100, a finger that went from (100, 100) to
        // (110, 95) puts the camera 10 to the left of its start and 5 lower.
        SetCameraPosition({cameraStart_.x + touchStart_.x - touched.x, cameraStart_.y + touched.y - touchStart_.y});
    }
    // Has to follow the camera's move: SetCameraPosition takes the cursor along to the middle, and
    // TouchedWorld reckons from the camera's new place.
    if (touchBuildDrag_) SetCursorPosition(TouchedWorld(e));
    lastDrag_ = ToWorldSize(e.dx, e.dy);
}

void MapForm::OnPinch(int pinch) {
    const int value = std::clamp(pinchScaleValue_ + pinch, GetScaleMin(), GetScaleMax() + PINCH_DEAD_ZONE);
    // Values from 100 to 100 + PINCH_DEAD_ZONE all give a scale of 100, so the zoom rests there
    // for a while. That is why the upper limit is higher by the zone, and why the value is kept
    // below instead of the scale: small steps could otherwise never leave 100.
    SetScale(value > 100 ? std::max(value - PINCH_DEAD_ZONE, 100) : value);
    pinchScaleValue_ = value;
    // Stays so until the next OnDown, so a finger left over from the pinch moves nothing.
    touchBuildDrag_ = touchDragCamera_ = false;
    IgnoreTap();
}

void MapForm::ZoomByKeys() {
    constexpr int NOTCH = 20; // of the wheel
    if (canvas_->CheckKeyRepeat(Canvas::KEY_1)) OnPinch(-NOTCH);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_3)) OnPinch(NOTCH);
}

void MapForm::SetCursorPosition(const ScreenPoint& world) {
    Camera::camera_cursor_pos = Camera::OnScreen(world.x, world.y);
    CameraControl::SetCameraRect(udat_->camera);
}
void MapForm::SetCameraPosition(const ScreenPoint& world) {
    Camera::camera_pos = Camera::OnScreen(world.x, world.y);
    SetCursorPosition(world);
}

// --- Values of touch areas

int MapForm::GetTouchValue(int type, int index) {
    const Camera& camera = UserData::GetInstance().camera; // also before the view has begun
    switch (GameView::KindOf(type)) {
    case GameView::VALUE_MAPINDEX:
    case GameView::VALUE_MAPINDEX_TOPBAR: return camera.nowMapIndex_;
    case GameView::VALUE_MINIMENU_STATE: return camera.miniMenu_[Camera::MINIMENU_STATE];
    case GameView::VALUE_MINIMENU_INDEX: return camera.miniMenu_[Camera::MINIMENU_INDEX];
    default: return MyFormBase::GetTouchValue(type, index);
    }
}

void MapForm::SetTouchValue(int type, int value) {
    Camera& camera = UserData::GetInstance().camera;
    // Read before ChangeMap, which can switch between town and shop. The cases below compare it
    // with the state afterwards.
    const bool isTown = camera.isTownField_;
    switch (GameView::KindOf(type)) {
    case GameView::VALUE_MAPINDEX: return camera.ChangeMap(isTown, value);
    case GameView::VALUE_MAPINDEX_TOPBAR:
        // The view that comes up goes on where the other one was.
        camera.ChangeMap(isTown, value);
        if (isTown && !camera.isTownField_) Screens::GetInstance().frmGame_->initChangeState_ = STATE_MAIN;
        if (!isTown && camera.isTownField_) Screens::GetInstance().frmTown_->initChangeState_ = STATE_MAIN;
        return;
    case GameView::VALUE_MINIMENU_STATE:
        camera.miniMenu_[Camera::MINIMENU_STATE] = value;
        // DrawMenuStrip adds 1 before it uses the count, so opening is painted with 1 to 4 and
        // closing with -3 to 0.
        camera.miniMenu_[Camera::MINIMENU_STATECNT] = value == Camera::MINIMENUSTATE_DISP ? 0 : -MapHud::MENU_SLIDE;
        return;
    case GameView::VALUE_MINIMENU_INDEX:
        camera.miniMenu_[Camera::MINIMENU_INDEX] = value;
        camera.miniMenu_[Camera::MINIMENU_TOUCH] = 1;
        PushMenu();
        return;
    case GameView::VALUE_RETURN_MAINSTATE: return ChangeState(STATE_MAIN);
    default: MyFormBase::SetTouchValue(type, value);
    }
}

} // namespace lumistra
