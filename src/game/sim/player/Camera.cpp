/*
 * Moves the cursor and the picture over the shop floor or the town, once per frame. On the shop
 * floor the state picks the movement: free steering, a glide to a goal or the chase of a person;
 * the town knows only free steering. Afterwards the positions are held inside the map and turned
 * into a screen point, and from that into a tile address, so each step needs the one before it. A
 * rest counter, set back by movement, decides whether a person under the cursor may be picked up.
 * Held direction keys break off a glide or chase in the same frame.
 */
#include "game/sim/player/Camera.h"

#include "base/JSystem.h"
#include "core/IntMath.h"
#include "game/main/AppData.h"
#include "game/main/RuleMath.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"
#include "graphics/screen/Canvas.h"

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
    // Outside of building, or without a finger on the object, no edge counts as touched.
    if (view.state_ != FloorViewState::STATE_BUILD || !view.buildDragTouch_) return {};
    const CameraPoint touch = *view.buildDragTouch_;
    return {touch.y<EDGE, touch.y> view.VIEW_H - BOTTOM_EDGE, touch.x<EDGE, touch.x> view.VIEW_W - EDGE};
}

// The longer a direction is held, the faster it goes.
ScreenPoint StepToward(const Directions& to, float accel, int pressCnt) {
    struct Speed {
        int straight, diagonal;
    };
    // With accel 1 the speed rises after 3 and after 20 steps. With accel 2 the second change
    // already comes after 10 steps and each step is twice as long, so slow frames cover about the
    // same way in the same time.
    const Speed speed = pressCnt <= ToInt(3 / accel) ? Speed{3, 4} : pressCnt <= ToInt(20 / accel) ? Speed{6, 8} : Speed{12, 10};
    const int straight = ToInt(accel * static_cast<float>(speed.straight));
    const int diagonal = ToInt(accel * static_cast<float>(speed.diagonal));
    // Up is positive here, and a diagonal step climbs half as far as it goes sideways, at first 4
    // and 2. Where opposite directions are held, up wins over down and right over left.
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
    // Small speeds become 0, otherwise the slide would creep on for long. From 3 it goes to about
    // 1.71, 0.98 and 0.56, and then stops.
    return std::abs(slower) < 0.5f ? 0 : slower;
}

// Takes the whole pixels out of a way.
int TakePixels(float& way) {
    const int pixels = ToInt(way);
    // The fraction stays in the way for the next frame: 2.6 gives 2 pixels and keeps 0.6, so slow
    // slides do not lose distance.
    way -= static_cast<float>(pixels);
    return pixels;
}

} // namespace

// --- Each frame

void Camera::Update_CameraPos() {
    CountIdleTime();
    // Read after the keys may have ended a glide or chase, but before Glide and Chase run. A glide
    // that arrives now therefore leaves free steering to the next frame.
    const bool isFree = camera_state_ == CAMERASTATE_NORMAL;
    if (camera_state_ == CAMERASTATE_MOVE) Glide();
    if (camera_state_ == CAMERASTATE_CHASE) Chase();
    if (isFree) Update_normal_camera(false);
    SetCameraRect();
    camera_spos = ToScreenPoint(camera_cursor_pos);
    if (isFree) {
        // The hold is counted before the search, so a person let go now can be picked up again at
        // once if still under the cursor.
        HoldSubPlayer();
        Collision(camera_spos.x, camera_spos.y);
    }
    camera_address = ConvertScreenToAddress(camera_spos);
    camera_address2 = ConvertScreenToAddress2(camera_spos);
    const Ref<Map>& map = AppData::GetInstance().GetNowMap();
    // Without a map the list is empty, which also clears the shelf remembered from before.
    const auto shelves = map ? map->ShelvesAt(camera_address2) : std::span<Shelf* const>();
    camera_subShelf_ = shelves.empty() ? nullptr : ThisRef(shelves.front());
}

void Camera::Update_CameraPos_town() {
    CountIdleTime();
    Update_normal_camera(true); // nobody is followed there
    SetCameraRect();
    camera_spos = ToScreenPoint(camera_cursor_pos);
    camera_address = ConvertScreenToAddress_wm(camera_spos);
}

void Camera::StopFollowing() {
    camera_subPlayer_ = nullptr;
    ChangeState_camera(CAMERASTATE_NORMAL);
}

// The cursor counts its rest by two; a held direction ends it.
void Camera::CountIdleTime() {
    const std::int64_t now = JSystem::CurrentTimeMillis();
    // The limits keep a long pause, or a clock that was set back, from causing a wild step.
    const std::int64_t passed = RuleMath::Clamp(now - std::exchange(lastKeyTime_, now), 0, 1000);
    // Frames of up to 50 milliseconds count as 1, those of 75 as 1.5, and from 100 on the factor
    // stays at 2.
    cursorAccel_ = RuleMath::Clamp(static_cast<float>(passed) / 50, 1, 2);
    camera_old_pos = camera_pos;
    cursorCnt_ = std::min(cursorCnt_ + 2, CURSOR_MAX);
    if (!HeldKeys().Any()) return;
    cursorCnt_ = 0;
    camera_subShelf_ = nullptr;
    StopFollowing();
}

void Camera::Glide() {
    const Vector3D goal = OnScreen(camera_gopos.x, camera_gopos.y), way = goal - camera_cursor_pos;
    const float distance = std::hypot(way.x_, way.y_);
    // The glide slows down near its goal: 80 pixels away it moves 30, and from 10 pixels on 10.
    const float speed = RuleMath::RateConvert(distance, 10, 150, 10, 50, true);
    // A step longer than the rest of the way lands exactly on the goal. This also covers a
    // distance of 0, which must not reach the division below.
    if (speed > distance) {
        camera_cursor_pos = goal;
        ChangeState_camera(CAMERASTATE_NORMAL);
    } else {
        camera_v = way * (speed / distance);
        camera_cursor_pos = camera_cursor_pos + camera_v;
    }
    camera_pos = camera_cursor_pos;
}

void Camera::Chase() {
    // The person is held weakly and may already be gone, so the reference is tested before use.
    const Ref<Human> human = camera_subPlayer_.Lock();
    const Ref<Map>& map = AppData::GetInstance().GetNowMap();
    if (human) {
        const ScreenPoint screen = ConvertGlobalToScreen(human->GetShadowPos());
        camera_pos = camera_cursor_pos = OnScreen(screen.x, screen.y);
    }
    if (human && map && map->humans_.ContainsFast(human)) return;
    // This sets the normal state, so the switch to gliding must come after it or be lost.
    StopFollowing();
    if (!map) return;
    ChangeState_camera(CAMERASTATE_MOVE); // back from the edge of the map, where people leave
    camera_gopos = MiddleOf(*map);
}

void Camera::HoldSubPlayer() {
    if (camera_subPlayer_) ++subCursorCnt_;
    // A person is held for a limited number of frames, then let go and the count starts again.
    if (subCursorCnt_ < SUBCURSOR_MAX) return;
    camera_subPlayer_ = nullptr;
    subCursorCnt_ = 0;
}

void Camera::Update_normal_camera(bool isTown) {
    const Directions keys = HeldKeys(), edges = TouchedEdges();
    const ScreenPoint step =
        StepToward({keys.up || edges.up, keys.down || edges.down, keys.left || edges.left, keys.right || edges.right},
                   cursorAccel_, cursorPressCnt_);
    camera_v = OnScreen(step.x, step.y);
    camera_cursor_pos = camera_cursor_pos + camera_v;
    if (step != ScreenPoint{}) {
        ++cursorPressCnt_;
        // Steering normally brings the picture back to the cursor. At a touched edge it only
        // shifts by the same step, so it does not jump during a drag.
        camera_pos = edges.Any() ? camera_pos + camera_v : camera_cursor_pos;
        cursorCnt_ = 0;
        return;
    }
    cursorPressCnt_ = 0;
    MapViewState& view = isTown ? static_cast<MapViewState&>(townView_) : floorView_;
    // Runs only when no direction is active. Shop and town keep separate leftovers of a drag.
    SlideOn(view.touchCameraSpeed_, view.touchCameraDecimal_);
}

// What a drag has left behind moves the picture until it has slowed down.
void Camera::SlideOn(Vector3D& speed, Vector3D& way) {
    if (speed.x_ == 0 && speed.z_ == 0) return;
    way = way + speed;
    speed = {Slowed(speed.x_), Slowed(speed.y_), Slowed(speed.z_)};
    const int right = TakePixels(way.x_), down = TakePixels(way.z_);
    // A drag's z grows downward, while OnScreen counts upward, hence the minus sign.
    camera_pos = camera_cursor_pos = camera_cursor_pos + OnScreen(right, -down);
    ++cursorPressCnt_;
    // At the end of the slide the rest counter starts anew, which lets Collision search again.
    // During a slide over the shop floor it is kept at its maximum, so people passing under the
    // cursor are not picked up.
    if (speed.x_ == 0 && speed.z_ == 0)
        cursorCnt_ = 0;
    else if (floorView_.state_ == FloorViewState::STATE_MAIN)
        cursorCnt_ = CURSOR_MAX;
}

void Camera::Collision(int cursor_sx, int cursor_sy) {
    const Ref<Map>& map = AppData::GetInstance().GetNowMap();
    if (cursorCnt_ >= CURSOR_MAX || isTownField_ || floorView_.state_ != FloorViewState::STATE_MAIN || !map) return;
    constexpr int WIDTH = 24, HEIGHT = 30, CURSOR = 4;
    for (const Ref<Human>& human : map->humans_) {
        if ((human->flag_ & Human::FLG_NOTDISP) != 0) continue;
        const ScreenPoint at = human->screen_pos_;
        // A box of 4 by 4 around the cursor is tested against one of 24 by 30 that stands on the
        // person's point. The first hit in the map's order wins.
        if (!RuleMath::ChRectHitRect(cursor_sx - CURSOR / 2, cursor_sy + CURSOR / 2, CURSOR, CURSOR, at.x - WIDTH / 2,
                                     at.y + HEIGHT, WIDTH, HEIGHT, true))
            continue;
        camera_subPlayer_ = human;
        return;
    }
}

// --- Limits

// Each side by itself, so that the later one holds where a map is smaller than the margins.
void Camera::SetCameraRect() {
    if (!CAMERA_LIMIT) return;
    const auto within = [](float& value, int least, int most) {
        // The upper limit is applied last. If 0 to 200 is the whole width, the picture's limits
        // are 120 and 80, and the result is 80.
        value = std::min(std::max(value, static_cast<float>(least)), static_cast<float>(most));
    };
    const auto [left, top, right, bottom] = CAMERA_RECT;
    within(camera_pos.x_, left + 120, right - 120);
    within(camera_pos.y_, bottom + 100, top - 100);
    // The cursor may go much closer to the edge than the picture, so near a border the two part.
    within(camera_cursor_pos.x_, left, right - CURSOR_MARGIN);
    within(camera_cursor_pos.y_, bottom + CURSOR_MARGIN, top);
}

// Uses the same bounds as the cursor in SetCameraRect, so the two must be changed together. It
// tests them even when the limit is switched off.
bool Camera::IsInCameraRect(const Vector3D& pos) const {
    const auto [left, top, right, bottom] = CAMERA_RECT;
    const auto isWithin = [](float value, int least, int most) {
        return value >= static_cast<float>(least) && value <= static_cast<float>(most);
    };
    return isWithin(pos.x_, left, right - CURSOR_MARGIN) && isWithin(pos.y_, bottom + CURSOR_MARGIN, top);
}

bool Camera::ChOpenInfoWindow() const {
    const UserData& player = UserData::GetInstance();
    const int state = isTownField_ ? townView_.state_ : floorView_.state_;
    // The states of both views are compared with the plain number 0, so that value must keep its
    // meaning in both enums.
    return state == 0 && (player.mrGetItemParam_[UserData::MRGETITEM_STATE] != UserData::MRGETITEMSTATE_NONE ||
                          player.mrRivalCommon_[UserData::MRRIVALCOMMON_STATE] != UserData::MRRIVALCOMMONSTATE_NONE);
}

} // namespace lumistra
