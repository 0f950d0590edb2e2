// The cursor on a map, with the frame of what is under it.

#include "game/draw/Panels.h"

#include "ContentIds.h"
#include "game/draw/Town.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/map/BuildMarks.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

namespace lumistra {

using namespace content;

namespace {

// A touch on the mark below the cursor does what the select key does. One on the tiles beside it moves the cursor there.
void AddSelectMark(Graphics& g, const CameraPoint& at) {
    GameView::AddTouchDelay(g, GameView::ID_BUILD_SELECTMARK, at.x + 20, at.y + 39,
                            WindowDrawing::GetComSeb(RESCOM_SEB_BUILD_SELECTMARK), 0, Canvas::KEYID_SELECT,
                            TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY)->Margin(0, 0, 0, 10));
}

// Roads and the like have no frame, except where something may be attracted to.
bool HasFrame(const MapchipTown& mapchip) {
    const TownTenantData* tenant = mapchip.GetTenant();
    return !tenant || tenant->GetCategory().id_ != TownTenantDataCategory::ID_ELSE ||
           tenant->Check(TownTenantData::FLAG_BUILD_ATTRACTION);
}

// Whether the player could look at, or choose between, what stands here.
bool HasThings(const Map& map, const HalfTile& place) {
    const auto shelves = map.ShelvesAt(place);
    return shelves.size() > 1 || (!shelves.empty() && shelves.front()->GetShelfData().HasCard());
}

void DrawTownMarks(Graphics& g, const Tile& cursor, bool isCovered) {
    const MapchipTown* mapchip = MapTown::GetMapchip(cursor);
    if (!mapchip) return;
    if (HasFrame(*mapchip)) DrawTileFrame(g, cursor, RED_CORNERS);
    const int state = Camera::townView_.state_;
    const bool canSelect =
        state == TownViewState::STATE_MAIN || state == TownViewState::STATE_BUILD || state == TownViewState::STATE_FIRST_STORE;
    if (canSelect && !isCovered && WindowDrawing::IsTopForm(*Screens::GetInstance().frmTown_))
        AddSelectMark(g, MapTown::ToCamera(cursor));
}

void DrawFloorMarks(Graphics& g, const Map& map, const HalfTile& cursor, bool isCovered) {
    if (!map.IsInMap2(cursor)) return;
    const int state = Camera::floorView_.state_;
    const bool isPlacing = state == FloorViewState::STATE_BUILD || state == FloorViewState::STATE_ITEMUSE;
    if (isPlacing && !isCovered) AddSelectMark(g, BuildMarks::ToCamera(cursor));
    if (!isPlacing && HasThings(map, cursor)) BuildMarks::Draw_selectRect(g, cursor);
}

// The cursor warns where the chosen object does not fit. In a shop, asking also puts the reason into the help line.
bool IsPlaceRefused(bool isTown, const Tile& cursor) {
    if (!isTown) {
        const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
        return Camera::floorView_.state_ == FloorViewState::STATE_BUILD && map &&
               (!map->IsInMap(cursor) || !Placing::ChBuild_shlef(*map, false));
    }
    switch (Camera::townView_.state_) {
    case TownViewState::STATE_BUILD: return !Plots::ChBuild_townTenant(TownTenantData::townTenantData_attraction, cursor);
    case TownViewState::STATE_FIRST_STORE: return !Plots::ChBuild_townTenant(TownTenantData::townTenantData_myStore, cursor);
    default: return false;
    }
}

} // namespace

void DrawMapCursor(Graphics& g, const Camera& camera) {
    if (camera.cursorCnt_ >= Camera::CURSOR_MAX) return;
    AppData& game = AppData::GetInstance();
    if (camera.isTownField_)
        DrawTownMarks(g, Camera::camera_address, camera.ChOpenInfoWindow());
    else if (const Ref<Map>& map = game.world.GetNowMap())
        DrawFloorMarks(g, *map, Camera::camera_address2, camera.ChOpenInfoWindow());

    const FormBase& view =
        camera.isTownField_ ? static_cast<const FormBase&>(*Screens::GetInstance().frmTown_) : *Screens::GetInstance().frmGame_;
    if (!WindowDrawing::IsTopForm(view)) return;
    constexpr int FLOOR_OFFSET = -10; // the floor's art lies above its plane
    CameraPoint at = Camera::ConvertScreenToCamera(Camera::camera_cursor_pos);
    if (!camera.isTownField_) at.y += FLOOR_OFFSET;
    if (IsPlaceRefused(camera.isTownField_, Camera::camera_address))
        WindowDrawing::DrawComImage(g, RESCOM_IMG_CURSOR_NO, at.x - 11, at.y - 11);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_CURSOR, at.x, at.y);
}

} // namespace lumistra
