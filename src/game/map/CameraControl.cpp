#include "game/map/CameraControl.h"

#include "base/JSystem.h"
#include "core/IntMath.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace lumistra {

namespace {

struct Directions {
    bool up, down, left, right;
    bool Any() const { return up || down || left || right; }
};

Directions HeldKeys() {
    Canvas& canvas = Canvas::GetInstance();
    return {canvas.CheckKeyState(Canvas::KEY_UP), canvas.CheckKeyState(Canvas::KEY_DOWN), canvas.CheckKeyState(Canvas::KEY_LEFT),
            canvas.CheckKeyState(Canvas::KEY_RIGHT)};
}

// While an object is dragged to its place, the picture scrolls at its edges.
Directions TouchedEdges() {
    constexpr int EDGE = 24, BOTTOM_EDGE = 46;
    const FloorViewState& view = Camera::floorView_;
    if (view.state_ != FloorViewState::STATE_BUILD || !view.buildDragTouch_) return {};
    const CameraPoint touch = *view.buildDragTouch_;
    return {.up = EDGE > touch.y,
            .down = touch.y > view.VIEW_H - BOTTOM_EDGE,
            .left = EDGE > touch.x,
            .right = touch.x > view.VIEW_W - EDGE};
}

// The longer a direction is held, the faster it goes.
ScreenPoint StepToward(const Directions& to, float accel, int pressCnt) {
    struct Speed {
        int straight, diagonal;
    };
    const Speed speed = pressCnt <= ToInt(3 / accel) ? Speed{3, 4} : pressCnt <= ToInt(20 / accel) ? Speed{6, 8} : Speed{12, 10};
    const int straight = ToInt(accel * static_cast<float>(speed.straight));
    const int diagonal = ToInt(accel * static_cast<float>(speed.diagonal));
    if (to.up && to.right) return {diagonal, diagonal / 2};
    if (to.down && to.right) return {diagonal, -(diagonal / 2)};
    if (to.up && to.left) return {-diagonal, diagonal / 2};
    if (to.down && to.left) return {-diagonal, -(diagonal / 2)};
    if (to.up) return {0, straight};
    if (to.down) return {0, -straight};
    if (to.right) return {straight, 0};
    if (to.left) return {-straight, 0};
    return {};
}

float Slowed(float speed) {
    const float slower = speed / 1.75f;
    return std::abs(slower) < 0.5f ? 0 : slower;
}

// Takes the whole pixels out of a way.
int TakePixels(float& way) {
    const int pixels = ToInt(way);
    way -= static_cast<float>(pixels);
    return pixels;
}

constexpr int CURSOR_MARGIN = 5;

// The cursor counts its rest by two; a held direction ends it.
void CountIdleTime(Camera& it) {
    const std::int64_t now = JSystem::CurrentTimeMillis();
    const std::int64_t passed = RuleMath::Clamp(now - std::exchange(it.lastKeyTime_, now), 0, 1000);
    it.cursorAccel_ = RuleMath::Clamp(static_cast<float>(passed) / 50, 1, 2);
    Camera::camera_old_pos = Camera::camera_pos;
    it.cursorCnt_ = std::min(it.cursorCnt_ + 2, Camera::CURSOR_MAX);
    if (!HeldKeys().Any()) return;
    it.cursorCnt_ = 0;
    it.camera_subShelf_ = nullptr;
    CameraControl::StopFollowing(it);
}

void Glide(Camera& it) {
    const Vector3D goal = Camera::OnScreen(Camera::camera_gopos.x, Camera::camera_gopos.y),
                   way = goal - Camera::camera_cursor_pos;
    const float distance = std::hypot(way.x_, way.y_);
    const float speed = RuleMath::RateConvert(distance, 10, 150, 10, 50);
    if (speed > distance) {
        Camera::camera_cursor_pos = goal;
        it.ChangeState_camera(Camera::CAMERASTATE_NORMAL);
    } else {
        it.camera_v = way * (speed / distance);
        Camera::camera_cursor_pos = Camera::camera_cursor_pos + it.camera_v;
    }
    Camera::camera_pos = Camera::camera_cursor_pos;
}

void Chase(Camera& it) {
    const Ref<Human> human = it.camera_subPlayer_.Lock();
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    if (human) {
        const ScreenPoint screen = Camera::ConvertGlobalToScreen(human->GetShadowPos());
        Camera::camera_pos = Camera::camera_cursor_pos = Camera::OnScreen(screen.x, screen.y);
    }
    if (!human || !map || !map->humans_.ContainsFast(human)) CameraControl::StopFollowing(it);
}

void HoldSubPlayer(Camera& it) {
    if (it.camera_subPlayer_) ++it.subCursorCnt_;
    if (it.subCursorCnt_ < Camera::SUBCURSOR_MAX) return;
    it.camera_subPlayer_ = nullptr;
    it.subCursorCnt_ = 0;
}

// What a drag has left behind moves the picture until it has slowed down.
void SlideOn(Camera& it, Vector3D& speed, Vector3D& way) {
    if (speed.x_ == 0 && speed.z_ == 0) return;
    way = way + speed;
    speed = {Slowed(speed.x_), Slowed(speed.y_), Slowed(speed.z_)};
    const int right = TakePixels(way.x_), down = TakePixels(way.z_);
    Camera::camera_pos = Camera::camera_cursor_pos = Camera::camera_cursor_pos + Camera::OnScreen(right, -down);
    ++it.cursorPressCnt_;
    if (speed.x_ == 0 && speed.z_ == 0)
        it.cursorCnt_ = 0;
    else if (Camera::floorView_.state_ == FloorViewState::STATE_MAIN)
        it.cursorCnt_ = Camera::CURSOR_MAX;
}

void MoveFreely(Camera& it) {
    const Directions keys = HeldKeys(), edges = TouchedEdges();
    const ScreenPoint step =
        StepToward({keys.up || edges.up, keys.down || edges.down, keys.left || edges.left, keys.right || edges.right},
                   it.cursorAccel_, it.cursorPressCnt_);
    it.camera_v = Camera::OnScreen(step.x, step.y);
    Camera::camera_cursor_pos = Camera::camera_cursor_pos + it.camera_v;
    if (step != ScreenPoint{}) {
        ++it.cursorPressCnt_;
        Camera::camera_pos = edges.Any() ? Camera::camera_pos + it.camera_v : Camera::camera_cursor_pos;
        it.cursorCnt_ = 0;
        return;
    }
    it.cursorPressCnt_ = 0;
    MapViewState& view = it.ShownView();
    SlideOn(it, view.touchCameraSpeed_, view.touchCameraDecimal_);
}

} // namespace

void CameraControl::Update_CameraPos(Camera& it) {
    CountIdleTime(it);
    const bool isFree = it.camera_state_ == Camera::CAMERASTATE_NORMAL;
    if (it.camera_state_ == Camera::CAMERASTATE_MOVE) Glide(it);
    if (it.camera_state_ == Camera::CAMERASTATE_CHASE) Chase(it);
    if (isFree) MoveFreely(it);
    SetCameraRect(it);
    Camera::camera_spos = Camera::ToScreenPoint(Camera::camera_cursor_pos);
    if (isFree) {
        HoldSubPlayer(it);
        Collision(it, Camera::camera_spos.x, Camera::camera_spos.y);
    }
    Camera::camera_address = Camera::ConvertScreenToAddress(Camera::camera_spos);
    Camera::camera_address2 = Camera::ConvertScreenToAddress2(Camera::camera_spos);
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    const auto shelves = map ? map->ShelvesAt(Camera::camera_address2) : std::span<Shelf* const>();
    it.camera_subShelf_ = shelves.empty() ? nullptr : ThisRef(shelves.front());
}

void CameraControl::Update_CameraPos_town(Camera& it) {
    CountIdleTime(it);
    MoveFreely(it); // nobody is followed there
    SetCameraRect(it);
    Camera::camera_spos = Camera::ToScreenPoint(Camera::camera_cursor_pos);
    Camera::camera_address = Camera::ConvertScreenToAddress_wm(Camera::camera_spos);
}

void CameraControl::StopFollowing(Camera& it) {
    it.camera_subPlayer_ = nullptr;
    it.ChangeState_camera(Camera::CAMERASTATE_NORMAL);
}

void CameraControl::Collision(Camera& it, int cursor_sx, int cursor_sy) {
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    if (it.cursorCnt_ >= Camera::CURSOR_MAX || it.isTownField_ || Camera::floorView_.state_ != FloorViewState::STATE_MAIN || !map)
        return;
    constexpr int WIDTH = 24, HEIGHT = 30, CURSOR = 4;
    for (const Ref<Human>& human : map->humans_) {
        if ((human->flag_ & Human::FLG_NOTDISP) != 0) continue;
        const ScreenPoint at = human->screen_pos_;
        if (!RuleMath::ChRectHitRect(cursor_sx - CURSOR / 2, cursor_sy + CURSOR / 2, CURSOR, CURSOR, at.x - WIDTH / 2,
                                     at.y + HEIGHT, WIDTH, HEIGHT, true))
            continue;
        it.camera_subPlayer_ = human;
        return;
    }
}

// Each side by itself, so that the later one holds where a map is smaller than the margins.
void CameraControl::SetCameraRect(const Camera& it) {
    if (!Camera::CAMERA_LIMIT) return;
    const auto within = [](float& value, int least, int most) {
        value = std::min(std::max(value, static_cast<float>(least)), static_cast<float>(most));
    };
    const auto [left, top, right, bottom] = it.CAMERA_RECT;
    within(Camera::camera_pos.x_, left + 120, right - 120);
    within(Camera::camera_pos.y_, bottom + 100, top - 100);
    within(Camera::camera_cursor_pos.x_, left, right - CURSOR_MARGIN);
    within(Camera::camera_cursor_pos.y_, bottom + CURSOR_MARGIN, top);
}

bool CameraControl::IsInCameraRect(const Camera& it, const Vector3D& pos) {
    const auto [left, top, right, bottom] = it.CAMERA_RECT;
    const auto isWithin = [](float value, int least, int most) {
        return value >= static_cast<float>(least) && value <= static_cast<float>(most);
    };
    return isWithin(pos.x_, left, right - CURSOR_MARGIN) && isWithin(pos.y_, bottom + CURSOR_MARGIN, top);
}

} // namespace lumistra
