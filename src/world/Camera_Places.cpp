// One place in its different measures: tile, half-tile, point on the ground, pixel of the map's picture, pixel of the view. And
// where the camera begins on each map.

#include "world/Camera.h"

#include "core/IntMath.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/person/HumanTables.h"
#include "world/shop/Map.h"
#include "world/town/MapTown.h"

#include <utility>

namespace lumistra {

namespace {

constexpr int SMALL_CELL_UNITS = 20; // a fifth of a tile
// A tile of a shop in the picture, from its left corner: so far to the right and up along z, to the right and down along x.
constexpr float TILE_X = 40, TILE_Y = 20;
constexpr float TOWN_TILE_X = 20, TOWN_TILE_Y = 10;

// Undoes ConvertGlobalToScreen for a point on the ground. Sum and difference of the two shares
// part x and z again: in a shop, pixel (40, 20) makes both shares 0.5, thus x = 0 and z = 100.
// Height is lost, so a pixel of something raised is taken for ground farther up the picture.
Vector3D OnGround(const ScreenPoint& screen, float tileX, float tileY) {
    const float right = static_cast<float>(screen.x) / (2 * tileX), up = static_cast<float>(screen.y) / (2 * tileY);
    return {(right - up) * TILE_UNITS, 0, (right + up) * TILE_UNITS};
}

// Places just outside the low edges count as the first row or column.
int CellOf(float position, float cellUnits) {
    // The cut goes towards zero: with 100 units a cell, -99 gives 0 but -100 gives -1. The cell
    // alone can't tell that a place lies just off the map.
    return ToInt(position / cellUnits);
}

} // namespace

// Both ids get the same box; the id is only checked. The box reaches from -STEP to 0 in x and from
// 0 to STEP in z.
std::array<int, 4> Camera::GetCollisionData(int collisionId) {
    CheckIndex(collisionId, COLLISIONID_MAX);
    constexpr int STEP = static_cast<int>(HumanTables::MOVE_SPEED_MAX); // two boxes meet where this is all that is missing
    return {-STEP, STEP, STEP, STEP};
}

std::array<Vector3D, 4> Camera::GetCollisionCorners(int collisionId) {
    const auto [x, z, width, depth] = GetCollisionData(collisionId); // z is its upper end
    const auto corner = [](int cornerX, int cornerZ) {
        return Vector3D(static_cast<float>(cornerX), 0, static_cast<float>(cornerZ));
    };
    // In this order the corners go round the edge, so each shares a side with the next.
    return {corner(x, z), corner(x + width, z), corner(x + width, z - depth), corner(x, z - depth)};
}

Tile Camera::ConvertGlobalToAddress(const Vector3D& global_pos) {
    return {CellOf(global_pos.x_, TILE_UNITS), CellOf(global_pos.z_, TILE_UNITS)};
}

HalfTile Camera::ConvertGlobalToAddress2(const Vector3D& global_pos) {
    return {CellOf(global_pos.x_, HALF_TILE_UNITS), CellOf(global_pos.z_, HALF_TILE_UNITS)};
}

Tile Camera::ConvertGlobalToAddressMN(const Vector3D& global_pos) {
    // What is left beyond the tile's own corner: x = 250 lies in tile 2 with 50 left, which is
    // cell 2 of 0 to 4.
    const Vector3D inTile = global_pos - ConvertAddressToGlobal(ConvertGlobalToAddress(global_pos));
    return {CellOf(inTile.x_, SMALL_CELL_UNITS), CellOf(inTile.z_, SMALL_CELL_UNITS)};
}

// 100 units of x alone lead to (40, -20), 100 of z alone to (40, 20). The height is in pixels
// already, so it is added unscaled.
ScreenPoint Camera::ConvertGlobalToScreen(const Vector3D& global_pos) {
    const float x = global_pos.x_ * TILE_X / TILE_UNITS + global_pos.z_ * TILE_X / TILE_UNITS;
    const float y = global_pos.z_ * TILE_Y / TILE_UNITS + global_pos.x_ * -TILE_Y / TILE_UNITS;
    return {ToInt(x), ToInt(y + static_cast<float>(ToInt(global_pos.y_)))};
}

CameraPoint Camera::ConvertGlobalToCamera(const Vector3D& global_pos) {
    return ConvertScreenToCamera(ConvertGlobalToScreen(global_pos));
}

Vector3D Camera::ConvertAddressToGlobal(const Tile& address) {
    return {static_cast<float>(address.x) * TILE_UNITS, 0, static_cast<float>(address.y) * TILE_UNITS};
}

Vector3D Camera::ConvertAddress2ToGlobal_center(const HalfTile& address2) {
    return {(static_cast<float>(address2.x) + 0.5f) * HALF_TILE_UNITS, 0,
            (static_cast<float>(address2.y) + 0.5f) * HALF_TILE_UNITS};
}

// The picture counts y upwards, the view downwards. With a view 240 high and the camera at y =
// 100, a point at y = 110 comes out at 240 + 100 - 110 - 120 = 110, ten above the middle.
// SetDrawCenter must have set the view before. The camera is cut to whole pixels first, so all
// points shift by the same whole step.
CameraPoint Camera::ConvertScreenToCamera(const ScreenPoint& screen) {
    const ScreenPoint center = ToScreenPoint(camera_pos);
    return {screen.x + DRAW_CENTER_X - center.x, DRAW_VIEW_Y + DRAW_VIEW_H + center.y - screen.y - DRAW_CENTER_Y};
}

Vector3D Camera::ConvertScreenToGlobal(const ScreenPoint& screen) {
    return OnGround(screen, TILE_X, TILE_Y);
}

Tile Camera::ConvertScreenToAddress(const ScreenPoint& screen) {
    return ConvertGlobalToAddress(ConvertScreenToGlobal(screen));
}

HalfTile Camera::ConvertScreenToAddress2(const ScreenPoint& screen) {
    return ConvertGlobalToAddress2(ConvertScreenToGlobal(screen));
}

CameraPoint Camera::ConvertAddressToCamera(const Tile& tile) {
    return ConvertScreenToCamera(Map::MAPCHIP_SPOS(tile));
}

Vector3D Camera::ConvertScreenToGlobal_wm(const ScreenPoint& screen) {
    return OnGround(screen, TOWN_TILE_X, TOWN_TILE_Y);
}

// A town tile is smaller only in the picture. On the ground it measures 100 units too, so the
// shop's division serves here.
Tile Camera::ConvertScreenToAddress_wm(const ScreenPoint& screen) {
    return ConvertGlobalToAddress_wm(ConvertScreenToGlobal_wm(screen));
}

void Camera::SetDrawCenter(int viewX, int viewY, int viewW, int viewH) {
    DRAW_VIEW_X = viewX;
    DRAW_VIEW_Y = viewY;
    DRAW_VIEW_W = viewW;
    DRAW_VIEW_H = viewH;
    DRAW_CENTER_X = (viewX + viewW) / 2;
    DRAW_CENTER_Y = (viewY + viewH) / 2;
}

// --- Where a view begins, and how far it goes

void Camera::Init_camera() {
    camera_pos = camera_old_pos = camera_cursor_pos = camera_v = {};
    camera_spos = camera_gopos = {};
    camera_address = {};
    camera_address2 = {};
}

// The reset comes first, as it would wipe the place set after it. The town map must exist by then,
// since its saved view is written.
void Camera::NewGame_camera() {
    Init_camera();
    SetInitCameraPosTown();
}

void Camera::SetInitCameraPosTown() {
    const ScreenPoint plot = MapTown::MAPCHIP_SPOS(MapTown::MYSTORE_INIT_ADDRESS);
    camera_pos = camera_cursor_pos = OnScreen(plot.x + 20, plot.y - 11); // the middle of the tile
    KeepViewIn(*AppData::GetInstance().world.mapTown_);
}

void Camera::SetInitCameraStore(Map& map) {
    constexpr int HALF_TILE_X = 20, HALF_TILE_Y = 10;
    const int columns = map.MAPCHIP_WNUM, rows = map.MAPCHIP_HNUM;
    // The middle of the ground, 50 units for each column and row, after projection: 10 columns and
    // 6 rows give (320, -40).
    camera_pos = camera_cursor_pos = OnScreen((rows + columns) * HALF_TILE_X, (rows - columns) * HALF_TILE_Y); // the middle
    KeepViewIn(map);
}

void Camera::UpdateCameraRect() {
    // So far beyond the points of the outermost tiles.
    constexpr int LEFT = 60, TOP = 100, RIGHT = 140, BOTTOM = 70;
    const auto span = [](int columns, int rows, auto pointOf) {
        // To the right both column and row grow, upwards the row grows and the column falls, so
        // these four corner tiles hold the extremes.
        const Tile leftmost = {0, 0}, highest = {0, rows - 1}, rightmost = {columns - 1, rows - 1}, lowest = {columns - 1, 0};
        return Limits{pointOf(leftmost).x - LEFT, pointOf(highest).y + TOP, pointOf(rightmost).x + RIGHT,
                      pointOf(lowest).y - BOTTOM};
    };
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    // Depends on isTownField_, which must be up to date before the call. On the floor without a
    // current shop the former limits stay.
    if (isTownField_)
        CAMERA_RECT =
            span(MapTown::MAPCHIP_WNUM, MapTown::MAPCHIP_HNUM, [](const Tile& tile) { return MapTown::MAPCHIP_SPOS(tile); });
    else if (map)
        CAMERA_RECT = span(map->MAPCHIP_WNUM, map->MAPCHIP_HNUM, [](const Tile& tile) { return Map::MAPCHIP_SPOS(tile); });
}

void Camera::ChangeMap(bool isNowTownForm, int next_mapIndex) {
    if (AppData::GetInstance().world.maps_.empty()) return;
    cnt_mapChange_ = MAPCHANGE_TIME;
    const bool isToTown = next_mapIndex == MAPINDEX_TOWN;
    // From town to town only the name slides in again; nowMapIndex_ stays.
    if (isNowTownForm && isToTown) return;
    // The new index is in place before the stage is called, which gets the old one as an argument.
    // The town is stored as 0, so MAPINDEX_TOWN doesn't end up as a shop's index.
    const int shopBefore = std::exchange(nowMapIndex_, isToTown ? 0 : next_mapIndex);
    if (isToTown)
        Stage::Now().ShowTown(shopBefore);
    else
        Stage::Now().ShowShop(shopBefore);
}

bool Camera::ChOpenInfoWindow() const {
    const UserData& player = UserData::GetInstance();
    const bool isAtRest =
        isTownField_ ? townView_.state_ == TownViewState::STATE_MAIN : floorView_.state_ == FloorViewState::STATE_MAIN;
    return isAtRest && (player.report.presents_.state != MonthReport::MRGETITEMSTATE_NONE || player.battle.IsUnderWay());
}

} // namespace lumistra
