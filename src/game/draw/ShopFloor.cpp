// The picture of a shop: the sky at once, all else as records in the draw list. Depths are heights on the screen: what stands
// lower is in front.

#include "game/draw/ShopFloor.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/DrawList.h"
#include "game/draw/MapLand.h"
#include "game/draw/MapPicture.h"
#include "game/draw/PictureSets.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/shop/Walls.h"
#include "world/tables/MapchipData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

namespace lumistra {

using namespace content;

namespace {

AppData& App() {
    return AppData::GetInstance();
}

// The id is used as an index without a test. Callers must first sort out the -1 or NO_WALL that
// stands for nothing.
const MapchipData& ChipOf(int id) {
    return App().tables.mapchipData_[id];
}

// The player may want it so, and always sees the whole floor while building: only the foot of the walls is left.
bool AreWallsHidden() {
    return Camera::floorView_.state_ == FloorViewState::STATE_BUILD || App().system.Int(SystemSave::SYSSAVEI_WALL) == 0;
}

// Both the image and the sprite of the chip go into the record. An image of -1 means that the chip
// is drawn from its sprite.
void Insert(int type, int depth, const MapchipData& chip, int frame, CameraPoint at, int brightness) {
    DrawList::GetInstance().InsertDrawObject(type, 0, depth, {chip.img_, chip.seb_, frame}, at, brightness);
}

// A chip without an image of its own takes the image used by the first sprite of the given frame.
// The result is the height of that whole image, so the frame must exist in the sprite.
int PictureHeight(const MapchipData& chip, int frame) {
    const ResourceManager& pictures = *PictureSets::GetInstance().resMapChip_;
    const int image = chip.img_ != -1 ? chip.img_ : pictures.seb[chip.seb_]->GetSprite(frame, 0).TexId;
    return pictures.GetImage(image)->GetHeight();
}

// --- Tiles

constexpr int BELOW_POINT = 29; // so far the picture of a tile reaches below its drawing point

// Walls are inserted only if their tile passes this test. A tile with walls is therefore taken as
// 100 high, from 71 above its point to 29 below, or walls reaching into the view from a tile under
// it would vanish.
bool IsTileInView(const Mapchip& tile, const MapchipData& chip, CameraPoint at) {
    constexpr int WITH_WALLS = 100;
    const int height = tile.HasWalls() && chip.img_ != -1 ? WITH_WALLS : PictureHeight(chip, tile.mapchipFrame_);
    return IsInView(Camera::floorView_, at.x, at.y - height + BELOW_POINT, Map::STEP_W, height);
}

// The roof's first two frames are for plain walls, the others for doorways and the ends of walls; each pair has one for each
// side.
int RoofFrame(int slot, int wallFrame) {
    // The frame passed in already includes the shift for edges, so the end of a plain wall is no
    // longer 2 or 3 and gets the roof for ends.
    constexpr int PLAIN_RIGHT = 2, PLAIN_LEFT = 3;
    if (wallFrame == PLAIN_RIGHT) return 0;
    if (wallFrame == PLAIN_LEFT) return 1;
    return SideOfWallSlot(slot) == 1 ? 2 : 3;
}

// The depth given is that of the wall without its addition for edges. Ten more puts the roof in
// front of the wall and of its edge, and the night picture lies one further in front, on the same
// spot.
void InsertRoof(const Map& map, int slot, int wallFrame, int wallDepth, CameraPoint at, int brightness) {
    const MapchipData& roof = ChipOf(map.layout_[Map::LAYOUT_ROOF]);
    const int frame = RoofFrame(slot, wallFrame);
    const CameraPoint point = at + WALL_SLOTS[slot].roof;
    Insert(DrawList::GOBJTYPE_MAPCHIP_ROOF, wallDepth + 10, roof, frame, point, brightness);
    if (App().system.HasFinePictures() && brightness != DrawList::FULL_BRIGHTNESS && roof.Check(MapchipData::FLAG_NIGHT_EFFECT))
        Insert(DrawList::GOBJTYPE_MAPCHIP_ROOF_NIGHT, wallDepth + 11, roof, frame, point, brightness);
}

// Hidden walls are replaced and not dropped. The foot is drawn with the frame of the wall it
// stands for, so its frames must follow the same order.
const MapchipData& ShownWall(const MapchipData& wall) {
    if (!AreWallsHidden()) return wall;
    return wall.type_ == MapchipData::TYPE_WALL_IN ? *MapchipData::mapchipData_wallInBase : *MapchipData::mapchipData_wallOutBase;
}

// One tile can carry several walls, one in each slot. The slot decides the offset, the depth and
// whether the wall faces inwards, which selects the brightness of the shop or of the outdoors.
void InsertWalls(const Map& map, const Mapchip& tile, CameraPoint at) {
    constexpr int EDGE_FRAMES = 4;
    for (int slot = 0; slot < tile.wallData_.Length(); ++slot) {
        if (tile.wallData_[slot] == Mapchip::NO_WALL) continue;
        const WallSlot& place = WALL_SLOTS[slot];
        const MapchipData& wall = ShownWall(ChipOf(tile.wallData_[slot]));
        const bool isEdge = tile.wallFlag_[slot] & Mapchip::FLAG_WALL_EDGE;
        // An edge uses the second group of four frames and stands 2 further in front: wall frame 2
        // becomes 6.
        const int frame = tile.wallFrame_[slot] + (isEdge ? EDGE_FRAMES : 0);
        const int brightness = place.isInner ? Camera::floorView_.inStoreAlpha_ : Camera::floorView_.outStoreAlpha_;
        const int depth = at.y + place.depth;
        Insert(DrawList::GOBJTYPE_MAPCHIP_WALL, depth + (isEdge ? 2 : 0), wall, frame, at + place.at, brightness);
        // Only outer walls carry a roof, and it goes away together with the walls when they are
        // hidden.
        if (!place.isInner && !AreWallsHidden() && !wall.Check(MapchipData::FLAG_NONEROOF_WALL))
            InsertRoof(map, slot, frame, depth, at, brightness);
    }
}

// The four flags are neighbouring bits, one for each quarter of the tile, in the order of the
// offsets. The marks are sorted as if they stood 101 lower, which brings them in front of what is
// nearby.
void InsertBuildMarks(const Mapchip& tile, CameraPoint at) {
    constexpr std::array<CameraPoint, 4> QUARTERS = {{{20, -10}, {40, 0}, {20, 10}, {0, 0}}};
    for (std::size_t quarter = 0; quarter < QUARTERS.size(); ++quarter) {
        if (!(tile.flag_ & Mapchip::FLAG_BUILD_ABLE0 << quarter)) continue;
        const CameraPoint point = at + QUARTERS[quarter];
        DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB, 0, point.y + 101,
                                                 {RESCOM_IMG_BUILDRECT02, RESCOM_SEB_BUILDRECT02, 1}, point);
    }
}

void InsertTile(const Map& map, const Mapchip& tile) {
    const MapchipData* chip = tile.GetMapchipData();
    if (!chip) return;
    // The ground chosen for the shop replaces the tile's own before the test of the view, because
    // that test depends on the height of the picture.
    if (chip->Check(MapchipData::FLAG_INSTOREGROUND_CHANGE)) chip = &ChipOf(map.layout_[Map::LAYOUT_GROUND]);
    const CameraPoint at = Camera::ConvertAddressToCamera(tile.address_);
    if (!IsTileInView(tile, *chip, at)) return;
    InsertGround(tile.address_, *chip, at, BrightnessAt(map, tile.address_));
    InsertWalls(map, tile, at);
    const int state = Camera::floorView_.state_;
    if (state == FloorViewState::STATE_BUILD || state == FloorViewState::STATE_ITEMUSE) InsertBuildMarks(tile, at);
}

void InsertTiles(const Map& map) {
    constexpr int REACH = 4; // of pictures over the edges of their tiles
    // Addresses in y grow towards the top of the view, so the loop runs downwards. Places where
    // the map has no tile are filled by the land around the shop, which is set up once for the
    // whole pass.
    const VisibleTiles visible = GetVisibleTiles(Camera::floorView_, Camera::ConvertScreenToAddress);
    const MapLand land(map);
    for (int y = visible.top + REACH; y >= visible.bottom - REACH; --y) {
        for (int x = visible.left - REACH; x <= visible.right + REACH; ++x) {
            if (const Mapchip* const tile = map.GetMapchip(x, y))
                InsertTile(map, *tile);
            else
                land.InsertTile({x, y});
        }
    }
}

// --- Roads and doors

void InsertRoad(const MiniNode& node) {
    constexpr int BELOW_ROAD = 19; // a piece of road lies on a half-tile
    const CameraPoint at = Camera::ConvertScreenToCamera(Map::PointOf(node.address2_));
    const MapchipData& chip = ChipOf(node.roadDataId_);
    // Only roads with an image of their own are tested against the view; those drawn from a sprite
    // are always inserted.
    if (chip.img_ != -1) {
        const int height = PictureHeight(chip, 0);
        if (!IsInView(Camera::floorView_, at.x, at.y - height + BELOW_ROAD, Map::STEP_W, height)) return;
    }
    // The upper quarter of a tile lies 10 higher than the tile, and is sorted as if it did not.
    const bool isUpper = node.address2_.x % 2 == 0 && node.address2_.y % 2 != 0;
    // If the tile lies at 200, the upper quarter lies at 190 and both get the depth 151. The other
    // quarters are sorted by their own height.
    Insert(DrawList::GOBJTYPE_MAPCHIP_INSTORE, at.y - (isUpper ? 39 : 49), chip, 0, at, Camera::floorView_.inStoreAlpha_);
}

// An offset from the point of the half-tile, and what is added to the height of that point for
// sorting.
struct LeafPlace {
    int x, y, depth;
};
// For each frame of a door and each of its leaves.
constexpr LeafPlace DOOR_OFFPOS_CLOSE[2][2] = {{{2, 0, 25}, {1, 0, 25}}, {{-1, 0, 26}, {-1, 0, 26}}};
// The leaves move apart: with frame 0 the first goes from x = 2 to -17 and the second from 1 to
// 20.
constexpr LeafPlace DOOR_OFFPOS_OPEN[2][2] = {{{-17, 10, 27}, {20, -9, 15}}, {{-19, -8, 13}, {17, 9, 25}}};

// 0 open to AUTODOOR_OPENTIME shut.
int ShownDoorCount(const AutoDoor& door) {
    // The mode can override the state of every door for drawing; any other value shows the door as
    // it is.
    enum { AS_IT_IS, ALWAYS_OPEN, ALWAYS_SHUT };
    switch (Map::CH_AUTODOOR_MODE) {
    case ALWAYS_OPEN: return 0;
    case ALWAYS_SHUT: return AutoDoor::AUTODOOR_OPENTIME;
    default: return door.shut;
    }
}

// The first frame of the shutter.
constexpr int UP = 0, HALF = 2, DOWN = 4, NONE = -1;
// The count is divided into pictures of equal length. Opening runs through down, half and up, then
// shows nothing; closing runs the other way and stays down. The frames are two apart because the
// caller adds the direction of the door.
int ShutterFrame(const AutoDoor& door) {
    const int picture = door.shutterCount / AutoDoor::AD_SHUTTER_ANIME_ONETIME;
    switch (door.shutterState) {
    case AutoDoor::AD_SHUTTERSTATE_OPEN: return UP;
    case AutoDoor::AD_SHUTTERSTATE_CLOSE: return DOWN;
    case AutoDoor::AD_SHUTTERSTATE_TO_OPEN: return picture == 0 ? DOWN : picture == 1 ? HALF : picture == 2 ? UP : NONE;
    case AutoDoor::AD_SHUTTERSTATE_TO_CLOSE: return picture == 0 ? UP : picture == 1 ? HALF : DOWN;
    default: return NONE;
    }
}

// The position lies between the two tables: a count of 0 gives the open place, AUTODOOR_OPENTIME
// the shut one. The depth does not slide but changes only when the door is fully shut.
void InsertLeaf(const AutoDoor& door, int leaf, HalfTile place, bool isFoodstand) {
    const int frame = door.frame, count = ShownDoorCount(door);
    const LeafPlace &shut = DOOR_OFFPOS_CLOSE[frame][leaf], &open = DOOR_OFFPOS_OPEN[frame][leaf];
    const auto moved = [count](int from, int to) {
        return RuleMath::RateConvert(count, 0, AutoDoor::AUTODOOR_OPENTIME, from, to);
    };
    const CameraPoint base = Camera::ConvertScreenToCamera(Map::PointOf(place));
    const CameraPoint at = {base.x + moved(open.x, shut.x), base.y + moved(open.y, shut.y)};
    const int depth = base.y + (count == AutoDoor::AUTODOOR_OPENTIME ? shut.depth : open.depth) - 2;
    const int brightness = Camera::floorView_.outStoreAlpha_;
    // A food stand has no leaves, only shutters.
    if (!isFoodstand) Insert(DrawList::GOBJTYPE_MAPCHIP_AUTODOOR, depth, *MapchipData::mapchipData_door, frame, at, brightness);

    const int shutter = ShutterFrame(door);
    if (shutter == NONE || (shutter == UP && isFoodstand)) return;
    // One more in depth keeps the shutter in front of its leaf. The direction is added to its
    // frame, so a half shutter with direction 1 is frame 3.
    DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB2_DARK, 0, depth + 1,
                                             {isFoodstand ? RESCOM_IMG_SHOP_SHUTTER01 : RESCOM_IMG_SHOP_SHUTTER,
                                              isFoodstand ? RESCOM_SEB_SHOP_SHUTTER01 : RESCOM_SEB_SHOP_SHUTTER, shutter + frame},
                                             at, brightness);
}

// Two mats lie side by side along the door. Both use the depth of the first half-tile, so the
// offset changes where they are drawn but not how they are sorted.
void InsertMats(const AutoDoor& door) {
    const CameraPoint at = Camera::ConvertScreenToCamera(Map::PointOf(door.First()));
    const auto insert = [&at](int frame, CameraPoint offset) {
        DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB2, 0, at.y - 7,
                                                 {RESCOM_IMG_GROUND_ENTRANCE2, RESCOM_SEB_GROUND_ENTRANCE2, frame}, at + offset,
                                                 Camera::floorView_.outStoreAlpha_);
    };
    if (door.frame == AutoDoor::ALONG_X) {
        insert(1, {40, 0});
        insert(3, {0, 0});
    } else {
        insert(2, {0, 20});
        insert(0, {0, 0});
    }
}

// With hidden walls the leaves and shutters go too, while the mats still show where the entrance
// is. A second place with x = -1 means a door with one leaf.
void InsertEntrance(const AutoDoor& door, bool isFoodstand) {
    if (!AreWallsHidden()) {
        InsertLeaf(door, 0, door.First(), isFoodstand);
        if (door.Second().x != -1) InsertLeaf(door, 1, door.Second(), isFoodstand);
    }
    if (!isFoodstand) InsertMats(door);
}

// Doors between rooms have one leaf, which vanishes as they open.
void InsertInnerDoor(const Map& map, const AutoDoor& door) {
    // Any count short of fully shut already hides the leaf. The test for -1 must come before the
    // chip is looked up.
    if (ShownDoorCount(door) != AutoDoor::AUTODOOR_OPENTIME || map.doorInData_ == -1) return;
    const int frame = door.frame;
    const LeafPlace& shut = DOOR_OFFPOS_CLOSE[frame][0];
    const CameraPoint base = Camera::ConvertScreenToCamera(Map::PointOf(door.First()));
    // Together with the shut offsets, this puts the leaf at (0, 1) from the base for frame 0 and
    // exactly on it for frame 1. The depth is 22 below the base in both cases.
    const CameraPoint at = {base.x + (frame == 0 ? -2 : 1), base.y + (frame == 0 ? 2 : 1)};
    Insert(DrawList::GOBJTYPE_MAPCHIP_INSTORE, at.y + shut.depth - 5, ChipOf(map.doorInData_), frame,
           {at.x + shut.x, at.y + shut.y - 1}, Camera::floorView_.inStoreAlpha_);
}

// Food stands have no doors between rooms, and such doors are left out with the walls as well.
// Entrances are always passed on, since their mats do not depend on the walls.
void InsertDoors(const Map& map) {
    const bool isFoodstand = map.store_ && map.store_->GetStoreFormData().regiType_ == StoreFormData::REGITYPE_FOODSTAND;
    for (const AutoDoor& door : map.autoDoorList_)
        if (door.IsEntrance())
            InsertEntrance(door, isFoodstand);
        else if (!isFoodstand && !AreWallsHidden())
            InsertInnerDoor(map, door);
}

} // namespace

// Where there is no chip, full brightness applies. Otherwise the chip itself tells whether it
// belongs to the outdoors or to the shop.
int BrightnessAt(const Map& map, Tile tile) {
    const MapchipData* chip = map.GetMapchipData(tile);
    if (!chip) return DrawList::FULL_BRIGHTNESS;
    return chip->Check(MapchipData::FLAG_OUT_MAPCHIP) ? Camera::floorView_.outStoreAlpha_ : Camera::floorView_.inStoreAlpha_;
}

// The sky is painted directly and first, so that the records, which are drawn later, cover it. The
// rest only fills the draw list, where depth and not the order of these calls decides what is in
// front.
void DrawShopFloor(Graphics& g, const Map& map) {
    DrawSky(g, Camera::floorView_, map.MAPCHIP_TOP_SPOS().y, map.MAPCHIP_BTM_SPOS().y);
    // If a tile fails, the tiles after it are missing, but what was inserted before it stays in
    // the list. Objects, roads and doors lie outside this guard.
    Log::ErrorOnFailure("■Map draw_coat()", [&] { InsertTiles(map); }); // the rest of the shop is shown
    for (const Ref<Shelf>& shelf : map.shelfList_) InsertObject(map, *shelf);
    for (const MiniNode& node : map.miniNode_)
        if (node.roadDataId_ != -1) InsertRoad(node);
    InsertDoors(map);
}

// Adds only tiles marked as offscreen whose pictures reach into the given border. They come
// without walls or marks, so the height of the picture alone is used for the test.
void InsertBorderOfShop(const Map& map, const Border& border) {
    for (const Mapchip& tile : map.mapchip_) {
        const MapchipData* chip = tile.GetMapchipData();
        if (!chip || !chip->Check(MapchipData::FLAG_OFFSCREEN)) continue;
        const CameraPoint at = Camera::ConvertAddressToCamera(tile.address_);
        const int height = PictureHeight(*chip, tile.mapchipFrame_);
        if (IsInBorder(Camera::floorView_, border, at.x, at.y - height + BELOW_POINT, Map::STEP_W, height))
            Insert(DrawList::GOBJTYPE_MAPCHIP_INSTORE, at.y, *chip, tile.mapchipFrame_, at, BrightnessAt(map, tile.address_));
    }
}

} // namespace lumistra
