#pragma once
// The one camera of both map views: where it looks, the cursor and what is under it, and the ways between places in the world, on
// the grid, in the world picture and on the screen.

#include "base/Vector3D.h"
#include "core/Array.h"
#include "core/IntMath.h"
#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <array>
#include <cstdint>
#include <optional>

namespace lumistra {

// What a map view tells the world about itself. The view writes it; rules, camera and drawing read it.
struct MapViewState {
    int state_ = 0;                                  // the view's STATE_ number
    int scale_ = 100;                                // zoom in percent
    int VIEW_W = 0, VIEW_H = 0;                      // the visible part of the picture, which begins at (0, 0)
    Vector3D touchCameraSpeed_, touchCameraDecimal_; // what a drag left behind, in x and z
};
struct FloorViewState : MapViewState {
    enum { STATE_MAIN = 0, STATE_BUILD = 1, STATE_ITEMUSE = 6 };
    int inStoreAlpha_ = 255, outStoreAlpha_ = 255; // brightness inside the shop and outside
    std::optional<CameraPoint> buildDragTouch_;    // the finger that drags a new object, which scrolls at the edges
};
struct TownViewState : MapViewState {
    enum {
        STATE_MAIN = 0,
        STATE_BUILD = 1,
        STATE_CHANGE_MAP = 6,
        STATE_WITHDRAWAL = 7,
        STATE_COMPANYTRIP_CLEAR = 13,
        STATE_FIRST_STORE = 15
    };
};

class Camera {
public:
    static constexpr int MAPINDEX_TOWN = 99;   // the town as the goal of a change of map
    static constexpr int CURSOR_MAX = 80;      // marker and pick-up rest when the cursor has been idle for so long
    static constexpr int SUBCURSOR_MAX = 100;  // after so many steps the person under the cursor is let go
    static constexpr bool CAMERA_LIMIT = true; // the view ends at CAMERA_RECT
    enum { CAMERASTATE_NORMAL, CAMERASTATE_CHASE, CAMERASTATE_MOVE };

    inline static FloorViewState floorView_;
    inline static TownViewState townView_;
    MapViewState& ShownView() const { return isTownField_ ? static_cast<MapViewState&>(townView_) : floorView_; }

    // --- Where the camera looks, in the world picture: x and y, y up. What is static stays until Init_camera, all else is new
    // with each game.
    inline static Vector3D camera_pos;        // what the middle of the view shows
    inline static Vector3D camera_old_pos;    // the same a frame ago, for saved games
    inline static Vector3D camera_cursor_pos; // the camera may leave it behind
    inline static ScreenPoint camera_spos;    // the cursor in whole pixels
    inline static ScreenPoint camera_gopos;   // the goal of a glide
    inline static Tile camera_address;        // under the cursor
    inline static HalfTile camera_address2;
    int camera_state_ = CAMERASTATE_NORMAL;
    Weak<Human> camera_subPlayer_; // under the cursor, or followed
    Weak<Shelf> camera_subShelf_;  // under the cursor
    Vector3D camera_v;             // the cursor's last step
    int cursorCnt_ = 0;            // steps of rest
    int subCursorCnt_ = 0;         // steps for which the person under the cursor has been held

    // --- What the views remember
    // The strip of icons at the left edge: its state, frames since that began, the icon that was touched, and 1 until the main
    // menu has opened at it.
    enum MiniMenuIndex { MINIMENU_STATE, MINIMENU_STATECNT, MINIMENU_INDEX, MINIMENU_TOUCH, MINIMENU_MAX };
    enum { MINIMENUSTATE_HIDE, MINIMENUSTATE_DISP };
    int nowMapIndex_ = 0;                     // the shop that the floor shows
    bool isTownField_ = false;                // the town is the current view, not the floor
    static constexpr int MAPCHANGE_TIME = 38; // steps for which the name of a new map slides in and out
    int cnt_mapChange_ = 0;                   // that are left of them
    Ints<MiniMenuIndex, MINIMENU_MAX> miniMenu_ = {MINIMENUSTATE_DISP, 0, 0, 0};

    // --- The world: 100 units a tile along x and z, y is a height in pixels
    static Tile ConvertGlobalToAddress(const Vector3D& global_pos);
    static HalfTile ConvertGlobalToAddress2(const Vector3D& global_pos);
    static Tile ConvertGlobalToAddressMN(const Vector3D& global_pos); // the fifth of a tile inside it. Unused
    static ScreenPoint ConvertGlobalToScreen(const Vector3D& global_pos);
    static CameraPoint ConvertGlobalToCamera(const Vector3D& global_pos);
    static Vector3D ConvertAddressToGlobal(const Tile& address);
    static Vector3D ConvertAddress2ToGlobal_center(const HalfTile& address2);

    // --- The world picture
    // Cut to whole pixels.
    static ScreenPoint ToScreenPoint(const Vector3D& screen) { return {ToInt(screen.x_), ToInt(screen.y_)}; }
    static Vector3D OnScreen(int x, int y) { return {static_cast<float>(x), static_cast<float>(y), 0}; }
    static CameraPoint ConvertScreenToCamera(const ScreenPoint& screen);
    static CameraPoint ConvertScreenToCamera(int sx, int sy) { return ConvertScreenToCamera(ScreenPoint{sx, sy}); }
    static CameraPoint ConvertScreenToCamera(const Vector3D& screen) { return ConvertScreenToCamera(ToScreenPoint(screen)); }
    static Vector3D ConvertScreenToGlobal(const ScreenPoint& screen);
    static Tile ConvertScreenToAddress(const ScreenPoint& screen);
    static HalfTile ConvertScreenToAddress2(const ScreenPoint& screen);
    static CameraPoint ConvertAddressToCamera(const Tile& tile); // the drawing point of a shop's tile

    // --- The town, whose tiles are half as large
    static Vector3D ConvertScreenToGlobal_wm(const ScreenPoint& screen);
    static Tile ConvertGlobalToAddress_wm(const Vector3D& global_pos) { return ConvertGlobalToAddress(global_pos); }
    static Tile ConvertScreenToAddress_wm(const ScreenPoint& screen);

    // The view that the following conversions to the camera are for. Its place is always 0, 0.
    static void SetDrawCenter(int viewX, int viewY, int viewW, int viewH);
    inline static int DRAW_VIEW_X = 0, DRAW_VIEW_Y = 0, DRAW_VIEW_W = 0, DRAW_VIEW_H = 0;
    inline static int DRAW_CENTER_X = 0, DRAW_CENTER_Y = 0;

    // --- Boxes that meet when a person has reached its goal: x, z, width, depth. Unused: Human::Proc_move compares places
    enum { COLLISIONID_PLAYER, COLLISIONID_MOVEPOINT, COLLISIONID_MAX };
    static std::array<int, 4> GetCollisionData(int collisionId);
    static std::array<Vector3D, 4> GetCollisionCorners(int collisionId); // of the box, on the ground

    // --- Where it begins, and how far it goes
    void Init_camera();
    void NewGame_camera();
    void SetInitCameraPosTown();       // over the player's first plot
    void SetInitCameraStore(Map& map); // in the middle of a shop

    struct Limits {
        int left = 0, top = 420, right = 1380, bottom = -330;
    };
    Limits CAMERA_RECT;
    void UpdateCameraRect(); // the limits of the current map

    // A shop, or the town, keeps camera and cursor until the next visit.
    static void KeepViewIn(auto& map) {
        map.saveCameraPos_ = camera_pos;
        map.saveCursorPos_ = camera_cursor_pos;
    }
    static void TakeViewFrom(const auto& map) {
        camera_pos = map.saveCameraPos_;
        camera_cursor_pos = map.saveCursorPos_;
    }
    void ChangeMap(bool isNowTownForm, int next_mapIndex);
    void ChangeState_camera(int state) { camera_state_ = state; }
    bool ChOpenInfoWindow() const; // the month's treasures or battles cover the view

    // --- The pace of the keys
    std::int64_t lastKeyTime_ = 0;
    float cursorAccel_ = 1;  // 1 to 2: makes up for slow frames
    int cursorPressCnt_ = 0; // frames for which a direction has been held
};

} // namespace lumistra
