// What a finger does on the shop floor: it points, follows people, and drags what is being built.

#include "game/map/CameraControl.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TouchEffect.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/ItemUse.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

// Picks up the person under the point. If the camera follows that very person, it goes on.
void GameForm::PickPerson(const ScreenPoint& world) {
    const Weak<Human> before = udat_->camera.camera_subPlayer_;
    const int cameraState = udat_->camera.camera_state_;
    CameraControl::StopFollowing(udat_->camera);
    CameraControl::Collision(udat_->camera, world.x, world.y);
    if (before && udat_->camera.camera_subPlayer_ == before) udat_->camera.ChangeState_camera(cameraState);
}

namespace {

// What stands in the shop is taller than its place: a touch on its picture means it, too.
constexpr int STEP = 10, HEIGHT = 20;

ScreenPoint FindTouchedPlace(const ScreenPoint& world) {
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    if (!map) return world;
    for (int below = 0; below <= HEIGHT; below += STEP) {
        const ScreenPoint point = {world.x, world.y - below};
        if (!map->ShelvesAt(Camera::ConvertScreenToAddress2(point)).empty()) return point;
    }
    return world;
}

} // namespace

// The object in hand lies at the cursor; its picture also hides what is behind it. With empty hands the object counts that stands
// at the cursor.
bool GameForm::IsCovered(const ScreenPoint& world, bool withPicture) {
    const HalfTile cursor = Camera::camera_address2;
    if (const Ptr<ShelfData> type = Placing::GetObjectInHand()) {
        const std::vector<HalfTile> cells = ShelfData::GetFootprint(*type, ShelfData::buildMapchipDirect, cursor);
        // Its picture is higher than its place, and a finger may lie a little below it.
        const int least = withPicture ? -STEP : 0, most = withPicture ? HEIGHT : 0;
        for (int below = least; below <= most; below += STEP)
            if (std::ranges::find(cells, Camera::ConvertScreenToAddress2({world.x, world.y - below})) != cells.end()) return true;
        return false;
    }
    const HalfTile place = Camera::ConvertScreenToAddress2(FindTouchedPlace(world));
    const Map& map = *AppData::GetInstance().world.GetNowMap();
    const auto touched = map.ShelvesAt(place), standing = map.ShelvesAt(cursor);
    return place == cursor || (!touched.empty() && !standing.empty() && touched.front() == standing.front());
}

void GameForm::OnTouchDown(const ScreenPoint& world) {
    touchBuildDragFrame_ = 0;
    udat_->camera.cursorCnt_ = 0;
    switch (GetState()) {
    case STATE_MAIN:
        PickPerson(world);
        SetCursorPosition(udat_->camera.camera_subPlayer_ ? world : FindTouchedPlace(world));
        if (udat_->camera.camera_subPlayer_)
            if (const Ptr<TouchEffect> effect = view_->AddEffect(TouchEffect::ID_HUMAN, 0, 0, -1, nullptr))
                effect->human_ = udat_->camera.camera_subPlayer_;
        break;
    case STATE_ITEMUSE: SetCursorPosition(FindTouchedPlace(world)); break;
    case STATE_BUILD:
        if (IsCovered(world, true)) BeginBuildDrag();
        break;
    default: break;
    }
}

// A path begins where the finger comes down, and an object that is to be moved is taken up there.
void GameForm::BeginBuildDrag() {
    touchDragCamera_ = false;
    touchBuildDrag_ = true;
    const int mode = ShelfData::buildMode;
    if (mode != ShelfData::TBMODE_B_ROAD1 && mode != ShelfData::TBMODE_M_TENANT1) return;
    canvas_->KeyClick(Canvas::KEY_SELECT);
    IgnoreTap();
}

// A tap on something is the select key. While the player builds, one beside the cursor only brings the cursor there.
void GameForm::OnTap(const ScreenPoint& world) {
    const Ref<Map>& map = apdat_->world.GetNowMap();
    const int state = GetState();
    const bool isOutside = map && !map->IsInMap2(Camera::camera_address2); // from where a tap can fetch what is being built
    if (!map || (isOutside && state != STATE_BUILD)) return;
    PickPerson(world);
    if (state == STATE_BUILD) {
        const bool isAtCursor = !isOutside && IsCovered(world, false); // not behind a high object, which can be seen through
        if (isAtCursor)
            canvas_->KeyClick(Canvas::KEY_SELECT);
        else
            GlideCursorTo(world);
        return;
    }
    const bool hitsPerson = static_cast<bool>(udat_->camera.camera_subPlayer_);
    const bool hitsSomething = hitsPerson || !map->ShelvesAt(Camera::camera_address2).empty();
    const bool usesItem = !hitsSomething && state == STATE_ITEMUSE && ItemUse::IsPutItemUse(GetItemUseData());
    if (hitsSomething || usesItem) canvas_->KeyClick(Canvas::KEY_SELECT);
}

void GameForm::GlideCursorTo(const ScreenPoint& world) {
    if (!CameraControl::IsInCameraRect(udat_->camera, Vector3D(world.x, world.y, 0))) return;
    udat_->camera.ChangeState_camera(Camera::CAMERASTATE_MOVE);
    Camera::camera_gopos = Placing::GetObjectInHand() ? world : FindTouchedPlace(world);
}

bool GameForm::IsDraggingObject() const {
    return touchBuildDrag_ && view_->CheckFirstTouch(GameView::ID_CAMERA, 0);
}

// At the edges of the view, what is dragged takes the camera along.
void GameForm::MoveCamera() {
    Camera::floorView_.buildDragTouch_.reset();
    if (IsDraggingObject()) Camera::floorView_.buildDragTouch_ = CameraPoint{view_->lastTouchX, view_->lastTouchY};
    CameraControl::Update_CameraPos(udat_->camera);
}

} // namespace lumistra
