/*
 * Moves the camera and the map cursor once a frame: by held keys, by a dragged object near an
 * edge, by the rest of a touch drag, by a glide or by a chase. Both update functions take the pace
 * in BeginFrame, move camera_pos and camera_cursor_pos, limit both in SetCameraRect, and then
 * derive the screen point and the tile addresses from the limited cursor. The positions are static
 * members shared through Camera, while the state, the counters and the followed person belong to
 * the object passed in.
 */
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

// All in units of the view: VIEW_W and VIEW_H are in pixels of the world only while that is painted.
Directions TouchedEdges() {
    constexpr int EDGE = CameraControl::EDGE;
    const FloorViewState& view = Camera::floorView_;
    // An object must be dragged in build mode for the edges to count; the touch is tested here
    // before it is read below.
    if (view.state_ != FloorViewState::STATE_BUILD || !view.buildDragTouch_) return {};
    const CameraPoint touch = *view.buildDragTouch_;
    // Touch y grows downward, unlike the y of the camera, so a small y means up. The lower band
    // starts above the bar: with 22 and 24 units a touch scrolls down once it lies beyond VIEW_H -
    // 46.
    return {.up = EDGE > touch.y,
            .down = touch.y > view.VIEW_H - CameraControl::BAR - EDGE,
            .left = EDGE > touch.x,
            .right = touch.x > view.VIEW_W - EDGE};
}

// The longer a direction is held, the faster it goes.
ScreenPoint StepToward(const Directions& to, float accel, int pressCnt) {
    struct Speed {
        int straight, diagonal;
    };
    // The diagonal value is the x part, and y gets half of it. At accel 1 a slow diagonal step is
    // (4, 2) and a fast one (10, 5).
    constexpr Speed SLOW = {3, 4}, BRISK = {6, 8}, FAST = {12, 10};
    constexpr int SLOW_STEPS = 3, BRISK_STEPS = 20;
    Speed speed = FAST;
    // A larger accel means bigger steps, so fewer of them are needed to reach the next speed:
    // brisk lasts up to count 20 at accel 1 and up to 10 at accel 2. The slow test must come
    // second, because a count of 1 meets both.
    if (pressCnt <= ToInt(BRISK_STEPS / accel)) speed = BRISK;
    if (pressCnt <= ToInt(SLOW_STEPS / accel)) speed = SLOW;
    const int straight = ToInt(accel * static_cast<float>(speed.straight));
    const int diagonal = ToInt(accel * static_cast<float>(speed.diagonal));
    // Diagonals come before single directions, or up and right together would end as plain up. If
    // opposite directions are held, up wins over down and right over left.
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
    constexpr float SLOWING = 1.75f, SLOWEST = 0.5f;
    const float slower = speed / SLOWING;
    // Cutting off at 0.5 makes the speed exactly 0, which SlideOn compares with. A speed of 10
    // goes 5.71, 3.27, 1.87, 1.07, 0.61 and then 0, as 0.35 is below the limit.
    return std::abs(slower) < SLOWEST ? 0 : slower;
}

// Takes the whole pixels out of a way.
int TakePixels(float& way) {
    const int pixels = ToInt(way);
    // The rest stays in the caller's variable and joins the way of the next frame, so that
    // fractions of a pixel add up instead of being lost.
    way -= static_cast<float>(pixels);
    return pixels;
}

// Kept free at the right and lower limits of the map. SetCameraRect and IsInCameraRect must share
// it, or a place that passes the check would still be pushed aside by the limit.
constexpr int CURSOR_MARGIN = 5;

// Takes the pace of the keys from the time since the last frame. The cursor's rest counts two steps a frame until a direction is
// held.
void BeginFrame(Camera& camera) {
    const std::int64_t now = JSystem::CurrentTimeMillis();
    // The exchange reads the last time and stores the new one in one go. The limits catch a clock
    // that was set back and a long pause.
    const std::int64_t passed = RuleMath::Clamp(now - std::exchange(camera.lastKeyTime_, now), 0, 1000);
    // A frame of 50 ms or less gives 1, one of 100 ms or more gives 2, so slow frames cover more
    // ground.
    camera.cursorAccel_ = RuleMath::Clamp(static_cast<float>(passed) / 50, 1, 2);
    // Must be taken before anything moves, as it holds where the camera stood in the last frame.
    Camera::camera_old_pos = Camera::camera_pos;
    camera.cursorCnt_ = std::min(camera.cursorCnt_ + 2, Camera::CURSOR_MAX);
    // A held direction takes the view back from a glide or a chase. This comes before the caller
    // looks at the camera state, so the same frame already moves freely.
    if (!HeldKeys().Any()) return;
    camera.cursorCnt_ = 0;
    camera.camera_subShelf_ = nullptr;
    CameraControl::StopFollowing(camera);
}

void Glide(Camera& camera) {
    constexpr int SLOW = 10, FAST = 50;
    const Vector3D goal = Camera::OnScreen(Camera::camera_gopos.x, Camera::camera_gopos.y);
    // No step means that the goal is nearer than one step: the cursor is then put exactly on it,
    // so it can't overshoot and swing back.
    if (const auto step = CameraControl::GlideStep(goal - Camera::camera_cursor_pos, SLOW, FAST)) {
        camera.camera_v = *step;
        Camera::camera_cursor_pos = Camera::camera_cursor_pos + *step;
    } else {
        Camera::camera_cursor_pos = goal;
        camera.ChangeState_camera(Camera::CAMERASTATE_NORMAL);
    }
    Camera::camera_pos = Camera::camera_cursor_pos;
}

void Chase(Camera& camera) {
    const Ref<Human> human = camera.camera_subPlayer_.Lock();
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    if (human) {
        const ScreenPoint screen = Camera::ConvertGlobalToScreen(human->GetShadowPos());
        Camera::camera_pos = Camera::camera_cursor_pos = Camera::OnScreen(screen.x, screen.y);
    }
    // Tested after the view has moved: if the person has just left the map, the view still goes to
    // where they are and stays there.
    if (!human || !map || !map->humans_.ContainsFast(human)) CameraControl::StopFollowing(camera);
}

// After a while the person who was picked up is let go. To pick up another one does not make it longer.
void LetGoInTime(Camera& camera) {
    if (camera.camera_subPlayer_) ++camera.subCursorCnt_;
    if (camera.subCursorCnt_ < Camera::SUBCURSOR_MAX) return;
    camera.camera_subPlayer_ = nullptr;
    camera.subCursorCnt_ = 0;
}

// What a drag has left behind moves the picture until it has slowed down.
void SlideOn(Camera& camera, Vector3D& speed, Vector3D& way) {
    // The speed of a drag is read from x_ and z_, where z_ counts downward; hence the minus where
    // it becomes a screen offset.
    if (speed.x_ == 0 && speed.z_ == 0) return;
    way = way + speed;
    speed = {Slowed(speed.x_), Slowed(speed.y_), Slowed(speed.z_)};
    const int right = TakePixels(way.x_), down = TakePixels(way.z_);
    Camera::camera_pos = Camera::camera_cursor_pos = Camera::camera_cursor_pos + Camera::OnScreen(right, -down);
    ++camera.cursorPressCnt_;
    // At rest the cursor counts as just moved, so Collision may pick up whoever stands there.
    // During the slide the full counter keeps Collision from doing so.
    if (speed.x_ == 0 && speed.z_ == 0)
        camera.cursorCnt_ = 0;
    else if (Camera::floorView_.state_ == FloorViewState::STATE_MAIN)
        camera.cursorCnt_ = Camera::CURSOR_MAX;
}

void MoveFreely(Camera& camera) {
    const Directions keys = HeldKeys(), edges = TouchedEdges();
    // Keys and edges are joined for each direction, so both share one speed table and one press
    // counter, and a key and an edge together can make a diagonal.
    const ScreenPoint step =
        StepToward({keys.up || edges.up, keys.down || edges.down, keys.left || edges.left, keys.right || edges.right},
                   camera.cursorAccel_, camera.cursorPressCnt_);
    camera.camera_v = Camera::OnScreen(step.x, step.y);
    Camera::camera_cursor_pos = Camera::camera_cursor_pos + camera.camera_v;
    if (step != ScreenPoint{}) {
        // What is dragged lies off the middle of the view, and stays under the finger.
        ++camera.cursorPressCnt_;
        // At an edge, camera and cursor move by the same step and keep their distance; with keys
        // alone the camera jumps onto the cursor.
        Camera::camera_pos = edges.Any() ? Camera::camera_pos + camera.camera_v : Camera::camera_cursor_pos;
        camera.cursorCnt_ = 0;
        return;
    }
    // With nothing held the next press starts slowly again. The slide runs only from here, so a
    // held direction leaves its speed as it is.
    camera.cursorPressCnt_ = 0;
    MapViewState& view = camera.ShownView();
    SlideOn(camera, view.touchCameraSpeed_, view.touchCameraDecimal_);
}

} // namespace

void CameraControl::Update_CameraPos(Camera& camera) {
    BeginFrame(camera);
    // Read once, after BeginFrame may have ended a glide and before Glide or Chase can do so. A
    // frame that starts as a glide thus moves no further and picks up nobody, even when it
    // arrives.
    const bool isFree = camera.camera_state_ == Camera::CAMERASTATE_NORMAL;
    if (camera.camera_state_ == Camera::CAMERASTATE_MOVE) Glide(camera);
    if (camera.camera_state_ == Camera::CAMERASTATE_CHASE) Chase(camera);
    if (isFree) MoveFreely(camera);
    SetCameraRect(camera);
    Camera::camera_spos = Camera::ToScreenPoint(Camera::camera_cursor_pos);
    if (isFree) {
        // Letting go comes before the pick-up, so a person still under the cursor can be taken
        // again in the same frame.
        LetGoInTime(camera);
        Collision(camera, Camera::camera_spos.x, Camera::camera_spos.y);
    }
    Camera::camera_address = Camera::ConvertScreenToAddress(Camera::camera_spos);
    Camera::camera_address2 = Camera::ConvertScreenToAddress2(Camera::camera_spos);
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    const auto shelves = map ? map->ShelvesAt(Camera::camera_address2) : std::span<Shelf* const>();
    // Found anew each frame at the limited cursor; without a map the span is empty and the
    // reference is cleared.
    camera.camera_subShelf_ = shelves.empty() ? nullptr : ThisRef(shelves.front());
}

void CameraControl::Update_CameraPos_town(Camera& camera) {
    BeginFrame(camera);
    MoveFreely(camera); // nobody is followed there
    SetCameraRect(camera);
    Camera::camera_spos = Camera::ToScreenPoint(Camera::camera_cursor_pos);
    Camera::camera_address = Camera::ConvertScreenToAddress_wm(Camera::camera_spos);
}

void CameraControl::StopFollowing(Camera& camera) {
    camera.camera_subPlayer_ = nullptr;
    camera.ChangeState_camera(Camera::CAMERASTATE_NORMAL);
}

std::optional<Vector3D> CameraControl::GlideStep(const Vector3D& way, int slow, int fast) {
    constexpr int NEAR = 10, FAR = 150;
    const float distance = std::hypot(way.x_, way.y_);
    // The speed follows the distance left: with slow 10 and fast 50, a way of 80, halfway between
    // NEAR and FAR, gives 30.
    const float speed = RuleMath::RateConvert(distance, NEAR, FAR, slow, fast);
    // Also catches a way of length 0, which would otherwise divide by zero below, as long as the
    // speed is positive.
    if (speed > distance) return std::nullopt;
    return way * (speed / distance);
}

void CameraControl::Collision(Camera& camera, int cursor_sx, int cursor_sy) {
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    // cursorCnt_ grows by two a frame from the last movement, so a cursor that has rested long
    // enough no longer catches people walking through it.
    if (camera.cursorCnt_ >= Camera::CURSOR_MAX || camera.isTownField_ ||
        Camera::floorView_.state_ != FloorViewState::STATE_MAIN || !map)
        return;
    constexpr int WIDTH = 24, HEIGHT = 30, CURSOR = 4;
    for (const Ref<Human>& human : map->humans_) { // y grows upward
        if ((human->flag_ & Human::FLG_NOTDISP) != 0) continue;
        const ScreenPoint at = human->screen_pos_;
        // Boxes are given by their left and top edges. A person at (100, 50) covers x from 88 to
        // 112 and y from 50 to 80; the cursor is a box of 4 by 4 around its point. The first hit
        // in the list wins.
        if (!RuleMath::ChRectHitRect(cursor_sx - CURSOR / 2, cursor_sy + CURSOR / 2, CURSOR, CURSOR, at.x - WIDTH / 2,
                                     at.y + HEIGHT, WIDTH, HEIGHT, true))
            continue;
        camera.camera_subPlayer_ = human;
        return;
    }
}

// Not by std::clamp: where a map is smaller than the margins, the second limit holds.
void CameraControl::SetCameraRect(const Camera& camera) {
    constexpr int HALF_WIDTH = 120, HALF_HEIGHT = 100; // of the smallest view, which shows nothing beyond the map
    if (!Camera::CAMERA_LIMIT) return;
    const auto within = [](float& value, int least, int most) {
        // With limits of 120 and 80 a value of 100 becomes 120 and then 80; std::clamp is
        // undefined for limits in that order.
        value = std::min(std::max(value, static_cast<float>(least)), static_cast<float>(most));
    };
    const auto [left, top, right, bottom] = camera.CAMERA_RECT;
    // The camera stops half a view before the border, but the cursor may go on nearly to it, so
    // near a border the two lie apart. On a map from 0 to 1000 the camera keeps to 120 to 880, the
    // cursor to 0 to 995.
    within(Camera::camera_pos.x_, left + HALF_WIDTH, right - HALF_WIDTH);
    within(Camera::camera_pos.y_, bottom + HALF_HEIGHT, top - HALF_HEIGHT);
    within(Camera::camera_cursor_pos.x_, left, right - CURSOR_MARGIN);
    within(Camera::camera_cursor_pos.y_, bottom + CURSOR_MARGIN, top);
}

bool CameraControl::IsInCameraRect(const Camera& camera, const Vector3D& pos) {
    // Uses the limits of the cursor, not the narrower ones of the camera, with both ends inside.
    // It does not ask for CAMERA_LIMIT, so the answer is the same while the limiting is switched
    // off.
    const auto [left, top, right, bottom] = camera.CAMERA_RECT;
    const auto isWithin = [](float value, int least, int most) {
        return value >= static_cast<float>(least) && value <= static_cast<float>(most);
    };
    return isWithin(pos.x_, left, right - CURSOR_MARGIN) && isWithin(pos.y_, bottom + CURSOR_MARGIN, top);
}

} // namespace lumistra
